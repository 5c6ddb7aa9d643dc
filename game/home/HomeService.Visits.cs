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
    TableHomeOf? news;   // what the host has to show and to give
    Task<GameJumpSceneRsp?>? invitation;   // the server says whose it is

    /// <summary>Somebody invites the player, who is asked whether they want to go there. Whoever says no is invited by somebody else the next time.</summary>
    public async Task Invite()
    {
        if (invitation is { IsCompleted: false }) return;
        invitation = FindHost();
        if (await invitation is { } host)
        {
            var about = Hosts.NewsOf(host.Name) ?? Hosts.Find(host.Name);
            CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum("", "Free_Enter_Tips", new ButtonInfo(EventFreeOnEnterConfirm), new ButtonInfo("")) with
            {
                replacementMap = new() { ["name"] = host.Name, ["words"] = about?.invitation ?? "" },
                picture = about?.pieces is [.., var newest] ? ItemBaseUtility.Instance.Get(newest.item)?.icon : null,
            });
            return;
        }
        invitation = null;
        LuaService.Instance.FireEvent("OnVisitFailed");
    }

    /// <summary>The server lets all take turns, and doesn't know what the player has seen: who has something new comes first.</summary>
    async Task<GameJumpSceneRsp?> FindHost()
    {
        const int most = 12;   // requests, in case the server never names whom this game knows
        for (var i = 1; ; i++)
        {
            var host = await Call<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq, new GameJumpSceneReq());
            if (host is null || i == most || !Hosts.HaveNews || Hosts.NewsOf(host.Name) is not null) return host;
        }
    }

    /// <summary>Takes the player to somebody else. Until the server has said to whom, they stay where they are.</summary>
    public async Task<bool> FreeEnterHome()
    {
        if (HomeScene.Instance is not { } home) return false;
        await home.SetSelected(null);
        while (!lastChange.IsCompleted) await lastChange;   // what the player has just placed is at home when they return
        var inviting = invitation ?? FindHost();
        invitation = null;
        if (await inviting is not { } visited || !home.Alive())
        {
            LuaService.Instance.FireEvent("OnVisitFailed");
            return false;
        }
        KeepLayout();
        (freehomeInfo, isOtherHome, news) = (visited, true, Hosts.NewsOf(visited.Name));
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

    /// <summary>The host welcomes the player, and leads them to what is new.</summary>
    public void Welcome()
    {
        if (news is null) Chat();
        else Say(news.greeting);
    }

    /// <summary>The host goes to what is new there, and the player's character comes along unless the player has sent it elsewhere.</summary>
    public void ShowNews()
    {
        if (news?.pieces is not [.., var newest] || HomeScene.Instance is not { } home || visitNpcGo.OrNone()?.Get<Agent>() is not { } host) return;
        if (home.GetFurnitureInfos().Values.LastOrDefault(piece => piece.itemId == newest.item) is not { } shown || home.PlaceBeside(shown) is not { } place) return;
        host.MoveInClickFloor(place, "Walk");
        host.Brain.AddSubgoal(new GoalRotateToDirection(host, AgentDirection.GetDirection(AgentDirectionType.Camera)));
        const float near = 0.6f, apart = 1.9f;
        if (AgentService.Instance.MainAgent is { } guest && Vector3.Distance(guest.GetWorldPosition(), AsGuest) < near) guest.MoveInClickFloor(place + new Vector3(place.X < shown.Obj.Transform.Position.X ? -apart : apart, 0, -near), "Walk");   // below the host's words
    }

    /// <summary>The host has something for the way home, as long as there was anything new, and a word with it.</summary>
    /// <returns>A row of <see cref="TableRewardGroup"/>; 0 for nothing.</returns>
    public int TakeLeave()
    {
        if (news is not { } given) return 0;
        Hosts.Give(given.owner);
        news = null;
        visitNpcGo.OrNone()?.Get<PopupChat>()?.HidePopup();   // whatever they were saying
        Say(given.parting);
        return given.present;
    }

    /// <summary>Who is visited has a word about this and that.</summary>
    void Chat() => Say(Hosts.Find(freehomeInfo!.Name)?.chat ?? 0);

    /// <param name="words">A row of <see cref="AIUnit"/>.</param>
    void Say(int words)
    {
        if (visitNpcGo.OrNone() is not { } host || AIUnitUtility.Instance.Get(words) is not { } unit) return;
        host.GetOrAdd<NPCAnimationState>().TriggerAnimation("Wave", false, 1, "", "", 0);
        host.Get<PopupChat>()?.ShowPopup(unit);
    }

    /// <summary>Who is visited has another word for whoever taps on them.</summary>
    /// <returns>False when the tap has met somebody or something else.</returns>
    public bool AnswerTap(in Ray ray)
    {
        if (visitNpcGo.OrNone() is not { } host || !Rays.Cast(ray, out var met, 1 << LayerUtil.NPC) || met.Collider.Object != host) return false;
        Chat();
        return true;
    }

    /// <summary>Who was visited is left behind.</summary>
    void DestoryFreeEnter()
    {
        visitNpcGo.OrNone()?.DestroyNow();
        visitNpcGo = null;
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
