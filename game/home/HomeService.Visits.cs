using System.Numerics;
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

    /// <summary>Takes the player to somebody else. Until the server has said to whom, they stay where they are.</summary>
    public async Task<bool> FreeEnterHome()
    {
        if (HomeScene.Instance is not { } home) return false;
        await home.SetSelected(null);
        while (!lastChange.IsCompleted) await lastChange;   // what the player has just placed is at home when they return
        var found = await Call<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq, new GameJumpSceneReq());
        if (!home.Alive()) return false;   // the player has gone elsewhere meanwhile
        if (found is not { } visited)
        {
            LuaService.Instance.FireEvent("OnVisitFailed");
            return false;
        }
        KeepLayout();
        (freehomeInfo, isOtherHome) = (visited, true);
        await home.InitFreeScene(visited);
        if (!home.Alive()) return false;
        SetMainAgentOnDoor();
        await BringHost(home, visited);
        if (!home.Alive()) return false;
        LuaService.Instance.FireEvent("JumpSceneReq");
        return true;
    }

    async Task BringHost(HomeScene home, GameJumpSceneRsp visited)
    {
        DestoryFreeEnter();
        var outfit = visited.Items.FirstOrDefault() ?? new GameAvataClothData { AvataId = VisitedCharacter };
        if (outfit.AvataId != VisitedCharacter) VXDebug.Log("随机互访服务器传来的数据不是主角2004 传递过来的是：" + outfit.AvataId);
        MakeUpService.Instance.OnRspFreeEnterMakeUpData(outfit, 0);
        visitNpcGo = await Bring(VisitedCharacter, Visited, visited.Name, isVisited: true);
        if (!home.Alive()) return;
        visitNpcGo?.Get<Agent>()?.SetWorldPosition(home.FreeSpot(Host));
        visitNpcGo?.Transform.Forward = -Vector3.UnitZ;
    }

    /// <summary>Who is visited waves, and has a word about their home.</summary>
    public void Greet()
    {
        const int anybody = 1;
        if (visitNpcGo.OrNone() is not { } host || (HomeScene.Instance?.Host ?? TableHomeOfUtility.Instance.Get(anybody)) is not { } home) return;
        host.GetOrAdd<NPCAnimationState>().TriggerAnimation("Wave", false, 1, "", "", 0);
        if (AIUnitUtility.Instance.Get(home.greeting) is { } unit) host.Get<PopupChat>()?.ShowPopup(unit);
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
        await home.InitScene(homeInfo);
        SetMainAgentOnDoor();
    }
}
