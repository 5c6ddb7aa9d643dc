using System.Numerics;
using System.Text.Json;
using Engine.Physics;
using Pb;
using tbl;

// The homes of others.
public sealed partial class HomeService
{
    const int VisitedCharacter = 2004;
    const string Visited = "Visited";   // visitors may have the name of somebody who is there

    static readonly Vector3 Host = new(1.6f, 0, 5.2f);

    SceneObject? visitNpcGo;
    TableHomeOf? news, invited;   // what the host has to show and to give, and what the player was invited to see
    AIUnit? aboutPiece;   // the host's last word about something that was tapped

    /// <summary>Takes the player to somebody else. Until the server has said to whom, they stay where they are.</summary>
    public async Task<bool> FreeEnterHome()
    {
        var home = HomeScene.Instance;
        if (home is not null) await home.SetSelected(null);
        while (!lastChange.IsCompleted) await lastChange;   // what the player has just placed is at home when they return
        var host = inviting;
        inviting = null;
        if (!home.Alive() || (host ?? await FindHost()) is not { } visited || !home.Alive())
        {
            LuaService.Instance.FireEvent("OnVisitFailed");
            return false;
        }
        KeepLayout();
        invited = Hosts.NewsOf(visited.Name) ?? Hosts.Find(visited.Name);
        (freehomeInfo, isOtherHome, news, refused) = (visited, true, Hosts.NewsOf(visited.Name), "");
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

    /// <summary>The host has a word for who comes in: about what is new, if there is anything.</summary>
    public void Welcome()
    {
        if (news is null) Chat();
        else Tell(news.greeting);
    }

    /// <summary>The host goes to what is new there, and the player's character comes along unless the player has sent it elsewhere.</summary>
    public void ShowNews()
    {
        if (news?.pieces is not [.., var newest] || HomeScene.Instance is not { } home || visitNpcGo.OrNone()?.Get<Agent>() is not { } host) return;
        const float near = 0.6f, apart = 1.9f, before = 0.6f;   // before the host, below whose words the guest would stand
        var guest = AgentService.Instance.MainAgent is { } main && Vector3.Distance(main.GetWorldPosition(), AsGuest) <= near ? main : null;
        if (home.GetFurnitureInfos().Values.LastOrDefault(piece => piece.itemId == newest.item) is not { } shown || home.PlaceBeside(shown, host, leaving: guest) is not { } place) return;
        host.MoveInClickFloor(place, "Walk");
        host.Brain.AddSubgoal(new GoalRotateToDirection(host, AgentDirection.GetDirection(AgentDirectionType.Camera)));

        var away = place.X < shown.Obj.Transform.Position.X ? -apart : apart;   // from the piece
        guest?.MoveInClickFloor(place + new Vector3(away, 0, -before), "Walk");
    }

    /// <summary>The host has something for the way home, as long as there was anything new, and a word with it.</summary>
    /// <returns>A row of <see cref="TableRewardGroup"/>; 0 for nothing.</returns>
    public int TakeLeave()
    {
        if (news is not { } given) return 0;
        Hosts.Give(given.owner);
        news = null;
        Tell(given.parting);
        return given.present;
    }

    /// <summary>What the player has to hear comes before all else that the host says.</summary>
    void Tell(int words)
    {
        visitNpcGo.OrNone()?.Get<PopupChat>()?.HidePopup();
        Say(words);
    }

    /// <summary>Who is visited has a word about this and that.</summary>
    void Chat() => Say(Hosts.Find(freehomeInfo!.Name)?.chat ?? 0);

    /// <param name="words">A row of <see cref="AIUnit"/>.</param>
    void Say(int words)
    {
        if (visitNpcGo.OrNone() is not { } host || AIUnitUtility.Instance.Get(words) is not { } unit) return;
        if (host.Get<Agent>()?.navMeshAgent is not { HasPath: true }) host.GetOrAdd<NPCAnimationState>().TriggerAnimation("Wave", false, 1, "", "", 0);   // nobody waves while walking
        host.Get<PopupChat>()?.ShowPopup(unit);
    }

    /// <summary>Whatever the guest taps, the host has a word about it. What the guest was invited to see also sparkles.</summary>
    public void TellOf(FurnitureInfo piece)
    {
        if (!isOtherHome || visitNpcGo.OrNone()?.Get<PopupChat>() is not { } chat) return;
        if (invited?.pieces is [.., var newest] && newest.item == piece.itemId) HomeScene.Instance?.PlayEffect(HomeScene.Sparkles, piece.Obj.Transform.Position);
        if (ItemBaseUtility.Instance.Get(piece.itemId) is not { item_des: { Length: > 0 } words }) return;
        if (aboutPiece is not null) chat.HidePopup(aboutPiece);   // what the player has to hear goes on
        aboutPiece = new() { order_popup_text_json = JsonSerializer.Serialize<string[]>([words]) };
        chat.ShowPopup(aboutPiece);
    }

    /// <summary>Who is visited has another word for whoever taps on them; at home fans do.</summary>
    /// <returns>False when the tap has met somebody or something else.</returns>
    public bool AnswerTap(in Ray ray)
    {
        if (visitNpcGo.OrNone() is not { } host) return HomeFan.AnswerTap(ray);
        if (!Rays.Cast(ray, out var met, 1 << LayerUtil.NPC) || met.Collider.Object != host) return false;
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
