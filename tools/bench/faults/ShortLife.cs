using System.Text;
using Engine;
using Pb;
using Protocol;
using VX.Game.LevelGuide;

namespace Bench;

/// <summary>The game with a bot that plays it in a process of its own, until <see cref="Deaths"/> kills it. It tells what the disk is given and has taken.</summary>
static class ShortLife
{
    public const string Alive = "deaths-live", Seen = "deaths-look";

    /// <summary>What a line begins with: the player was found so on the disk, is being written, has been written, is as the server knows; and there are no more levels.</summary>
    public const string Found = "found ", Writes = "writes ", Kept = "kept ", Agreed = "agreed ", Finished = "finished";

    const int FramesToRest = 3;   // a server needs time to answer, and frames take hardly any

    static readonly Lock speaking = new();
    static readonly Stream output = Console.OpenStandardOutput();

    static DataSyncController Sync => DataSyncController.Instance;

    [Word(Alive)]
    public static void Live(string home, int seed)
    {
        using var host = Begin(home);
        var random = new Random(seed);
        World.Current.Each(FrameMoment.Input, () =>
        {
            if (LevelManager.IsCreated && LevelManager.Instance.currentProcedureName() is "Garden" or "Battle" && random.Next(150) == 0) Act(random);
        });
        Road.WaitFor("Login");
        Person.Click("Play");
        Road.WaitFor("Garden");
        while (GameLevelExport.GetReachedIndex() is var next && next <= GameLevelExport.GetLastLevelIndex()) Road.Play(next);
        Say(Finished, "");
    }

    /// <summary>Tells how the player stands as soon as the server has heard everything, and ends as a game should.</summary>
    [Word(Seen)]
    public static void Look(string home)
    {
        using var host = Begin(home);
        Person.WaitUntil("the player is in and the server knows everything", static () => LoginModule.IsCreated && LoginModule.Instance.IsPlaying && !Sync.AnyValidationData(), 1000);
        Say(Agreed, State());
        World.Renew();
    }

    static Host Begin(string home)
    {
        Folders.Persistent = home;
        var host = new Host(new HostOptions(HostMode.None));
        PlayerFiles.Current.Disk = new TellingDisk();
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnAllClientDataLoaded, static _ => Say(Found, State()));
        World.Current.Each(FrameMoment.End, static () =>
        {
            if (!LoginModule.IsCreated || !LoginModule.Instance.IsPlaying || Time.Frame % FramesToRest == 0) Thread.Sleep(1);
        });
        Preferences.SetString(GuideService.First_Guide, "Finish");
        _ = Scenes.Load("Boot");
        return host;
    }

    /// <summary>Whatever else changes what the player owns, at any moment.</summary>
    static void Act(Random random)
    {
        var player = PlayerController.Instance;
        switch (random.Next(6))
        {
            case 0: player.UseInsideItemByid(random.Next(1, 4)); break;
            case 1 when player.Money > 200: LuaGamePlayExport.BuyInsideItemStep(random.Next(1, 4)); break;
            case 2: LuaRewardExport.ReqLevelReward(10030, new(), needSend: true); break;
            case 3: DataSyncController.Instance.GetLogicData<LevelGuideClientData>().AddLevelGuide(101, LevelGuideClientData.Inside, complete: true); break;
            case 4:
                player.PlayerDataService.PlayerName = "Ida " + random.Next(100);
                player.PlayerDataService.SendOfflineDataForPlayerNameOrSelectRole();
                break;
            default:
                PlayerHeartService.Instance.RequestFillUpHeart(1, 0);
                NetworkTalker.Instance.SendOffline((int)MSGID.CsGameContinueReq, new GameContinueReq());
                break;
        }
    }

    /// <summary>All that the records hold and a server knows, in one line.</summary>
    static string State()
    {
        var all = new GamePlayerUploadReq { BaseInfo = new() { Syncid = Sync.syncId, UserData = PlayerController.Instance.PlayerDataService.Snapshot() } };
        foreach (var tag in Enum.GetValues<kDataLogicTag>()) Sync.GetLogicData(tag)?.Upload(all);
        all.Streak = null;    // only the server counts it yet
        all.Clothes = null;   // the record fills with what characters come in, which nobody has to keep
        if (all.Player?.Name == TextsExport.Of("Nickname_First")) all.Player.Name = "";   // it is from a letter: the server hears of names that players have chosen
        if (all.EasterEggs is { } eggs) all.EasterEggs = new() { Data = { eggs.Data.Where(static egg => egg.State != 0) } };   // known once the garden has been there, but not found
        if (all.Bag is { } bag) all.Bag = new() { Data = { bag.Data.OrderBy(static item => item.ItemId) } };                   // servers sort it
        return all.ToString();
    }

    /// <summary>A line at a time, and whole: death may come right after.</summary>
    static void Say(string what, string state)
    {
        lock (speaking) output.Write(Encoding.UTF8.GetBytes($"{what}{state}\n"));
    }

    /// <summary>Tells of each frame's changes before they are written, and when the disk has them.</summary>
    sealed class TellingDisk : Disk
    {
        public override Task Start(Action work)
        {
            if (!Sync.LoadedAll) return base.Start(work);   // carries out what an earlier life has begun
            var state = State();
            Say(Writes, state);
            return base.Start(() =>
            {
                work();
                Say(Kept, state);
            });
        }
    }
}
