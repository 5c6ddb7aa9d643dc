using System.Collections;
using System.Numerics;
using Engine.Drawing;
using Pb;
using Protocol;
using QmCore.Data;
using tbl;

// What they would like to see. When it stands in the home they come in for it, and now and then somebody comes in just so.
public sealed partial class HomeFan
{
    [RowOf(typeof(TableRewardGroup))] const int Thanks = 36108;

    bool isPassing;   // they have come in without a wish

    /// <summary>How many fans come with somebody whose wish has come true, beside those of the piece itself.</summary>
    public static int Friends => int.Parse(TableRewardGroupUtility.Instance.Get(Thanks)!.ItemCounts[0]);

    bool IsInside => visit is { IsDone: false };

    /// <summary>Nothing that looks like an item is to be seen: neither in the home nor beside those outside.</summary>
    public static bool IsMissed(int item) => HomeScene.Instance is { } home && !home.HasLike(item) && !Waiting.Exists(fan => fan.HasBrought(HomeScene.MeshesOf(item)));

    bool HasBrought(List<Mesh?> meshes)
    {
        foreach (var part in Transform.Children)
            if (part != Guest.Transform && part.Object.GetAllBelow<MeshRenderer>().Exists(brought => meshes.Contains(brought.Mesh))) return true;
        return false;
    }

    /// <summary>Somebody outside asks for a piece that waits in the player's bag. Others keep their own wishes, but one of them is content as it is.</summary>
    public static void Wish(int item)
    {
        var fans = Waiting.FindAll(IsSeen);
        if (fans.Count == 0 && Waiting.Count > 0) HomeInputManager.Instance?.worldController.ShowWhole();   // they ask the next time
        if (fans.Count == 0 || Scenes.FindAll<HomeFan>().Exists(static fan => fan is { IsInside: true, isPassing: false })) return;
        var content = fans.FindAll(static fan => fan.wish == 0);
        var able = content.Count > 1 || content.Count == fans.Count ? content : fans.FindAll(static fan => fan.wish != 0);
        var asking = able[Random.Shared.Next(able.Count)];
        foreach (var fan in Scenes.FindAll<HomeFan>())
            if (fan.wish == item) fan.wish = 0;   // the player has gone to the other room since
        asking.wish = item;
        asking.Ask();
    }

    /// <summary>Somebody has asked for it elsewhere, and the player is about to show it: one of those outside waits for it without a word.</summary>
    public static void Promise(int item)
    {
        Greet();   // the player may come home only for that
        if (!IsWished(item) && Scenes.FindAll<HomeFan>().FindAll(static fan => fan.IsWelcome && fan.Since <= Greeted && Greeted < fan.Until) is { Count: > 0 } fans) (fans.Find(static fan => fan.wish == 0) ?? fans[0]).wish = item;
    }

    /// <summary>Somebody outside has asked for it, and hasn't seen it yet.</summary>
    public static bool IsWished(int item) => Scenes.FindAll<HomeFan>().Exists(fan => fan.wish == item);

    /// <summary>The player furnishes: neither people nor their words hide the room.</summary>
    public static void Hush()
    {
        foreach (var fan in Waiting) fan.FallSilent();
        foreach (var fan in Scenes.FindAll<HomeFan>())
            if (fan.IsInside) fan.GoOut();
    }

    void Ask()
    {
        if (ItemBaseUtility.Instance.Get(wish) is not { } thing) return;
        foreach (var fan in Waiting) fan.FallSilent();   // one is heard at a time
        LuaService.Instance.FireEvent("WishHeard", wish);
        var words = Remarks.Next("Home_Wished").Replace("{thing}", thing.name);
        Say(Texts.Of("Home_Wish_Brings").Replace("{wish}", words).Replace("{count}", $"{LuaGamePlayExport.CountFansOf(wish) + Friends}"), thing.icon);
        Play("Wave");
    }

    void Say(string words, string picture = "", string before = "") => Guest.Shown?.Get<PopupChat>()?.ShowAnew(HomeService.Words(before, words), picture);

    /// <summary>Whoever has wished for something that stands in the home by now comes in for it. Once somebody does so for each great thing, too.</summary>
    /// <param name="shown">What has just come to stand there.</param>
    /// <returns>Whether there is anybody.</returns>
    public static bool Grant(params ReadOnlySpan<FurnitureInfo?> shown)
    {
        if (HomeScene.Instance?.GetFurnitureInfos().Values is not { } pieces || Waiting is not { Count: > 0 } fans) return false;
        var granted = pieces.LastOrDefault(piece => fans.Exists(fan => fan.wish == piece.itemId));
        foreach (var piece in shown)
            if (piece is not null && IsTalkOfTheTown(piece)) granted ??= piece;
        if (granted is null) return false;
        var happy = fans.Find(fan => fan.wish == granted.itemId) ?? fans.Find(static fan => fan.wish == 0) ?? fans[Random.Shared.Next(fans.Count)];
        foreach (var fan in fans) fan.Play("Pleased");
        var friends = happy.wish == granted.itemId ? Friends : 0;
        if (friends > 0) happy.Thank();
        happy.isPassing = false;
        happy.visit = happy.StartRoutine(happy.Visit(granted, LuaGamePlayExport.CountFansOf(granted.itemId) + friends));
        return true;
    }

    /// <summary>They bring their friends, who fly to the home's sign.</summary>
    void Thank()
    {
        wish = 0;
        PlayerController.Instance.AddRewardGroup(TableRewardGroupUtility.Instance.Get(Thanks)!, PlayerDataOpType.ReciveReward);
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = Thanks });
        DataSyncController.Instance.PushValidationDatas();
        GameEventManager.Instance.RaiseEvent(LuaEventDefine.GAME_PLAYER_FANS_CHANGED);   // by now the server knows them, too
        LuaService.Instance.FireEvent("OnShowPopularityItem", Friends);
    }

    /// <summary>Dear things have words of their own, which somebody has yet to say.</summary>
    static bool IsTalkOfTheTown(FurnitureInfo piece) => Remarks.HasNews(WordsFor(piece));

    static string WordsFor(FurnitureInfo piece) => "Home_Dear_" + piece.itemId;

    /// <summary>Somebody who has no wish comes in to a piece that stands there, and goes again.</summary>
    public static void DropIn(FurnitureInfo piece)
    {
        if (Scenes.FindAll<HomeFan>().Exists(static fan => fan.IsInside)) return;
        if (Waiting.FindAll(static fan => fan.wish == 0) is not { Count: > 0 } fans) return;
        var guest = fans[Random.Shared.Next(fans.Count)];
        guest.FallSilent();
        guest.isPassing = true;
        guest.visit = guest.StartRoutine(guest.LookIn(piece));
    }

    IEnumerator LookIn(FurnitureInfo piece)
    {
        const float staying = 8;   // seconds
        if (Guest.Shown is not { } person || person.Get<Agent>() is not { } agent || HomeScene.Instance?.PlaceBeside(piece, agent) is not { } place) yield break;
        yield return ComeIn(person, agent, place);
        yield return HomeService.Enjoy(agent, place, piece);
        Say(Remarks.Next("Home_Dropped_In"));
        yield return Wait.Seconds(staying);
        yield return Leave(person, agent);
    }

    /// <summary>They go to the piece, use it, tell all their friends, and go back to their place.</summary>
    IEnumerator Visit(FurnitureInfo piece, int friends)
    {
        const float flying = 3, staying = 9;   // seconds, the first for the fame that this brings
        if (Guest.Shown is not { } person || person.Get<Agent>() is not { } agent) yield break;
        Say(Remarks.Next("Home_Granted"));
        Cheer("effects/home/Hearts");
        yield return Wait.Seconds(flying);
        while (AgentService.Instance.IsQuiet) yield return null;   // a panel hides the room
        var place = HomeScene.Instance?.PlaceBeside(piece, agent);
        if (place is { } beside)
        {
            yield return ComeIn(person, agent, beside);
            yield return HomeService.Instance.EnjoyInSight(agent, beside, piece);
        }
        Say(Remarks.Next("Home_Told").Replace("{count}", friends.ToString()), before: IsTalkOfTheTown(piece) ? Remarks.Next(WordsFor(piece)) : "");
        Cheer("effects/home/Stars");
        SoundEngineAudioService.Instance.Play("Win");
        yield return Wait.Seconds(staying);
        if (place is null)   // they have looked at it from outside
        {
            GoOut();
            yield break;
        }

        yield return Leave(person, agent);
    }

    /// <summary>They set out for a place in the home.</summary>
    IEnumerator ComeIn(SceneObject person, Agent agent, Vector3 place)
    {
        if (IsBehindWall) yield return Go(person, Corner);
        Live(agent, true);
        agent.MoveInClickFloor(place, isPassing ? "Walk" : "Run");   // nobody waits long for what they have wished for
    }

    /// <summary>They walk back to their place.</summary>
    IEnumerator Leave(SceneObject person, Agent agent)
    {
        agent.MoveInClickFloor(IsBehindWall ? Corner : Transform.Position, "Walk");
        while (HomeService.IsWalking(agent)) yield return null;
        Live(agent, false);
        yield return Go(person, Transform.Position);
        GoOut();
    }

    /// <summary>The wall on the right ends at the terrace.</summary>
    bool IsBehindWall => Transform.Position is { X: > 0, Z: > -12 };

    static Vector3 Corner => new(6.6f, 0, -10);

    /// <summary>Outside people walk straight ahead.</summary>
    IEnumerator Go(SceneObject person, Vector3 to)
    {
        const float speed = 2.2f;   // units a second
        Play("Walk");
        for (var left = to - person.Transform.Position; left.Length() > speed * Time.Delta; left = to - person.Transform.Position)
        {
            person.Transform.Position += Vector3.Normalize(left) * speed * Time.Delta;
            person.Transform.Forward = left with { Y = 0 };
            yield return null;
        }
    }

    /// <summary>They stand in their place again, whatever they were doing.</summary>
    void GoOut()
    {
        visit?.Stop();
        visit = null;
        if (Guest.Shown is not { } person || person.Get<Agent>() is not { } agent) return;
        Live(agent, false);
        (person.Transform.LocalPosition, person.Transform.LocalRotation) = (default, Quaternion.Identity);
        Play("Idle");
    }

    /// <summary>Who only stands there does nothing by themselves: see <see cref="Agent"/>.</summary>
    static void Live(Agent agent, bool isAlive)
    {
        agent.Brain.RemoveAllSubgoals();
        if (isAlive) agent.Brain.ChangeEvaluator(new HomeService.AtHome());
        agent.EnableUpdate = isAlive;
        agent.navMeshAgent?.Enabled = isAlive;
    }

    void Cheer(string effect)
    {
        if (Guest.Shown is { } person) HomeScene.Instance?.StartRoutine(HomeScene.Show(Engine.Content.Assets.Load<SceneObject>(effect)!, person.Transform.Position + Height * Vector3.UnitY, EffectLife));
    }
}
