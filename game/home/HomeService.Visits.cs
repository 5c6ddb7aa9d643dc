using System.Collections;
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Pb;
using tbl;
using Vxf.UI;

// The homes of others.
public sealed partial class HomeService
{
    const int VisitedCharacter = 2004;
    const string Visited = "Visited";   // visitors may have the name of somebody who is there

    static readonly Vector3 Host = new(1.6f, 0, 5.2f);

    SceneObject? visitNpcGo;
    int reminded;   // how many stars were left when the player heard of them
    TableHomeOf? news, invited;   // what the host has to show and to give, and what the player was invited to see

    /// <summary>Takes the player to somebody else. Until the server has said to whom, they stay where they are.</summary>
    public async Task<bool> FreeEnterHome()
    {
        var home = HomeScene.Instance;
        if (home is not null) await home.SetSelected(null);
        while (home.Alive() && home.IsTidying) await Frames.Next;
        while (!lastChange.IsCompleted) await lastChange;   // what the player has just placed is at home when they return
        var host = inviting;
        inviting = null;
        if (!home.Alive() || (host ?? await FindHost()) is not { } visited || !home.Alive())
        {
            LuaService.Instance.FireEvent("OnVisitFailed");
            return false;
        }
        KeepLayout();
        Hosts.Arrange(visited);
        Hosts.Last = visited.Name;
        (freehomeInfo, isOtherHome, news, invited, refused, reminded, hasMet, HasCheered) = (visited, true, Hosts.NewsOf(visited.Name), Hosts.ShownBy(visited.Name), "", 0, false, false);
        SetMainAgentOnDoor();
        await Task.WhenAll(home.InitFreeScene(visited), BringHost(visited));
        Watch(FindSights(home));
        Post(home);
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

    /// <summary>The piece that the host is fondest of.</summary>
    FurnitureInfo? Favourite => Hosts.Find(freehomeInfo!.Name)?.favourite is { } item ? HomeScene.Instance?.GetFurnitureInfos().Values.FirstOrDefault(piece => piece.itemId == item) : null;

    void Post(HomeScene home)
    {
        if (pride is { } piece && visitNpcGo.OrNone()?.Get<Agent>() is { } host && home.PlaceBeside(piece, host, leaving: AgentService.Instance.MainAgent) is { } spot) host.SetWorldPosition(spot);
    }

    void Watch(Sights? seen)
    {
        if (sights is not null) PopChatTextController.FindFaces -= sights.FindStars;
        sights?.End();
        if (seen is not null) PopChatTextController.FindFaces += seen.FindStars;
        sights = seen;
    }

    /// <summary>What the host has for the way home, a row of <see cref="TableRewardGroup"/>; 0 for nothing.</summary>
    public int Gift => news?.present ?? 0;
    public bool HasPresent => Gift != 0;

    /// <summary>While there is nothing new, hosts still have something for who touches everything: a row of <see cref="TableRewardGroup"/>; 0 when it was given today.</summary>
    public int Treat => invited is not null && news is null ? Hosts.TreatOf(freehomeInfo!.Name) : 0;

    /// <summary>All that had a mark was touched, and what came of it is over.</summary>
    public bool HasCheered { get; private set; }

    /// <summary>The host cooks for the guest: the pot stands in the place of their favourite piece, and answers like that one.</summary>
    FurnitureInfo? PutOn(string? pot)
    {
        const float large = 1.35f;
        if (pot is null || Favourite is not { } piece || piece.Obj.Get<Furniture>() is not { } thing) return null;
        foreach (var part in thing.Look.Object.GetAllBelow<MeshRenderer>()) part.Enabled = false;
        Assets.Load<SceneObject>(pot)!.Copy(thing.Look).Transform.LocalScale *= large;
        return piece;
    }

    /// <summary>The soup is done. Guest and host come to the pot, one on each side of it; the host stirs it once more, and hands out a bowl.</summary>
    IEnumerator Serve(FurnitureInfo pot, Agent host, Agent guest, string soup)
    {
        const float patience = 4, stirring = 1.1f, eating = 2.6f, near = 9;   // seconds; the last is how long the camera stays there
        const float hands = 1, small = 0.6f, flying = 0.9f;                    // a height, the size of a bowl, and seconds
        if (HomeScene.Instance is not { } home || pot.Obj.Get<Furniture>() is not { } thing) yield break;
        host.Get<PopupChat>()?.HidePopup();
        if (home.PlaceBeside(pot, host, leaving: guest) is { } place)
        {
            host.MoveInClickFloor(place, "Walk");
            guest.MoveInClickFloor(place with { X = 2 * pot.Obj.Transform.Position.X - place.X }, "Walk");
        }
        var since = Time.Now;
        do yield return null; while (Time.Now < since + patience && (IsWalking(host) || IsWalking(guest)));
        if (!host.Alive() || !guest.Alive() || invited is null) yield break;

        View?.Show(new Bounds(pot.Obj.Transform.Position, thing.Top).Join(Figure(host.GetWorldPosition())).Join(Figure(guest.GetWorldPosition())), near);
        thing.OnTapped();
        foreach (var who in (Agent[])[host, guest])
        {
            who.Brain.RemoveAllSubgoals();
            who.Brain.AddSubgoal(new GoalRotateToDirection(who, AgentDirection.GetDirection(AgentDirectionType.Camera)));
        }
        host.Object.GetOrAdd<NPCAnimationState>().TriggerAnimation("S_MakingCoffee02", false, 1, "", "", 0);
        for (var turn = 0; turn < 3; turn++)
        {
            yield return Wait.Seconds(stirring);
            if (!host.Alive() || !thing.Alive()) yield break;
            sights?.Cheer(thing.Top);
            SoundEngineAudioService.Instance.Play("Splash");
        }
        var bowl = Assets.Load<SceneObject>(soup)!.Copy(home.Transform);
        (bowl.Transform.LocalScale, bowl.GetOrAdd<TweenBezier>().duration) = (new Vector3(small), flying);
        yield return HomeScene.Fly(bowl, thing.Top, guest.GetWorldPosition() with { Y = hands });
        if (!guest.Alive() || invited is null) yield break;
        guest.Rejoice(1);
        guest.Get<PopupChat>()?.ShowPopup(Words(Remarks.Next(sights?.Pastime.Words + "_Tasted")));
        yield return Wait.Seconds(eating);
        guest.OrNone()?.Get<PopupChat>()?.HidePopup();
    }

    /// <summary>The stars that are left appear anew for who is about to miss what they bring, and again after touching more.</summary>
    /// <returns>Whether the player should hear of it: not twice of the same ones.</returns>
    public bool RemindOfStars()
    {
        if (!HasPresent && Treat == 0 || sights is not { } all || all.Touched == all.All || all.All - all.Touched == reminded) return false;
        reminded = all.All - all.Touched;
        if (all.HaveAppeared) all.Appear();
        else ShowNews();
        return true;
    }

    /// <summary>The host has something for the way home, and a word with it.</summary>
    /// <returns>A row of <see cref="TableRewardGroup"/>; 0 for nothing.</returns>
    public int TakeLeave()
    {
        if (news is not { } given) return TakeTreat();
        Hosts.Give(given.owner);
        news = invited = null;   // nothing interrupts the parting words
        Tell(AIUnitUtility.Instance.Get(given.parting));
        return given.present;
    }

    int TakeTreat()
    {
        if (Treat is not (not 0 and var treat) || Seen is not { All: > 0 } seen || seen.Touched < seen.All) return 0;
        Hosts.GiveTreat(freehomeInfo!.Name);
        invited = null;
        Tell(Words(Remarks.Next($"Host_{freehomeInfo.Name}_Treat")));
        return treat;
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
        if (Seen is { Touched: > 0 } seen && seen.Touched < seen.All) Hosts.Resume(freehomeInfo!.Name);
        DestoryFreeEnter();
        Watch(null);
        isOtherHome = false;
        SetMainAgentOnDoor();
        await home.InitScene(homeInfo);
        if (AgentService.Instance.MainAgent is { } walker) WalkIn(walker);   // past what stands there now
    }
}
