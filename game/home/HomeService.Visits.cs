using System.Numerics;
using Engine.Physics;
using Pb;
using Protocol;
using tbl;

// The homes of others.
public sealed partial class HomeService
{
    const int VisitedCharacter = 2004;
    const string Visited = "Visited";   // visitors may have the name of somebody who is there

    static readonly Vector3 Host = new(1.6f, 0, 5.2f);

    SceneObject? visitNpcGo;
    int greeting;
    Task<GameJumpSceneRsp?>? invitation;   // the server says whose it is; it holds until the player comes

    /// <summary>Somebody invites the player, who is asked whether they want to go there.</summary>
    public async Task Invite()
    {
        if (invitation is { IsCompleted: false }) return;
        invitation ??= Call<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq, new GameJumpSceneReq());
        if (await invitation is { } host)
        {
            CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum("", "Free_Enter_Tips", new ButtonInfo(EventFreeOnEnterConfirm), new ButtonInfo("")) with { replacementMap = new() { ["name"] = host.Name } });
            return;
        }
        invitation = null;
        LuaService.Instance.FireEvent("OnVisitFailed");
    }

    /// <summary>Takes the player to somebody else. Until the server has said to whom, they stay where they are.</summary>
    public async Task<bool> FreeEnterHome()
    {
        if (HomeScene.Instance is not { } home) return false;
        await home.SetSelected(null);
        while (!lastChange.IsCompleted) await lastChange;   // what the player has just placed is at home when they return
        var inviting = invitation ?? Call<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq, new GameJumpSceneReq());
        invitation = null;
        if (await inviting is not { } visited || !home.Alive())
        {
            LuaService.Instance.FireEvent("OnVisitFailed");
            return false;
        }
        KeepLayout();
        (freehomeInfo, isOtherHome) = (visited, true);
        SetMainAgentOnDoor();
        await Task.WhenAll(home.InitFreeScene(visited), BringHost(visited));
        LuaService.Instance.FireEvent("JumpSceneReq");
        return true;
    }

    async Task BringHost(GameJumpSceneRsp visited)
    {
        DestoryFreeEnter();
        if (visited.Items is [var outfit, ..])
        {
            if (outfit.AvataId != VisitedCharacter) VXDebug.Log("随机互访服务器传来的数据不是主角2004 传递过来的是：" + outfit.AvataId);
            MakeUpService.Instance.OnRspFreeEnterMakeUpData(outfit, 0);
        }
        visitNpcGo = await Bring(VisitedCharacter, Visited, visited.Name, isVisited: true);
        visitNpcGo?.Get<Agent>()?.SetWorldPosition(Host);
        visitNpcGo?.Transform.Forward = -Vector3.UnitZ;
    }

    /// <summary>Who is visited waves, and has a word about their home.</summary>
    /// <param name="words">A row of <see cref="AIUnit"/>.</param>
    public void Greet(int words)
    {
        var isNews = greeting != words;
        greeting = words;
        if (visitNpcGo.OrNone() is not { } host || AIUnitUtility.Instance.Get(words) is not { } unit) return;
        host.GetOrAdd<NPCAnimationState>().TriggerAnimation("Wave", false, 1, "", "", 0);
        if (isNews) host.Get<PopupChat>()?.HidePopup();
        host.Get<PopupChat>()?.ShowPopup(unit);
    }

    /// <summary>Who is visited has another word for whoever taps on them.</summary>
    /// <returns>False when the tap has met somebody or something else.</returns>
    public bool AnswerTap(in Ray ray)
    {
        if (visitNpcGo.OrNone() is not { } host || !Rays.Cast(ray, out var met, 1 << LayerUtil.NPC) || met.Collider.Object != host) return false;
        Greet(greeting);
        return true;
    }

    /// <summary>Who was visited is left behind.</summary>
    void DestoryFreeEnter()
    {
        visitNpcGo.OrNone()?.DestroyNow();
        (visitNpcGo, greeting) = (null, 0);
    }

    /// <summary>Comes home, where all is as it was.</summary>
    public async Task BackHome()
    {
        if (!isOtherHome || HomeScene.Instance is not { } home) return;
        DestoryFreeEnter();
        isOtherHome = false;
        SetMainAgentOnDoor();
        await home.InitScene(homeInfo);
    }
}
