using Engine;
using Engine.Content;
using Engine.Ui;
using Pb;
using Protocol;
using VX.Core.QmCore.Data.TableHelper;

namespace Bench;

/// <summary>
/// Lets a new player come for some weeks: they play some levels a day, use all that these bring, and their finger hits whatever is there. Sometimes
/// they stay away for three days, the clock jumps forth and back, also while they play, or the program dies. Tells what they earn and spend,
/// whether game and server agree on it, and whether a day's gift came twice.
/// </summary>
static class Month
{
    const int Taps = 30, TapsALife = 100, TapsAJump = 50, TapsAtHome = 12, LevelsADay = 3;
    const int JumpAtPlay = 2;   // days
    const float BetweenTaps = 0.3f;

    static readonly Random random = new(1);

    /// <summary>The requests that told of a day's gift, by their numbers.</summary>
    static readonly HashSet<long> gifts = [];

    static int coins, earned, spent;   // what the player had in the last frame, and what has come and gone since the day began

    static PlayerController Player => PlayerController.Instance;

    [Word("month 30", Purpose.Fault, "a new player comes every day")]
    public static void Live(int days)
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-month-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        (OwnServer.IsWanted, Assets.Steady) = (true, true);
        var faults = 0;
        var (first, latest) = (DateTime.MaxValue, DateTime.MinValue);
        Console.WriteLine("day  level  coins  earned  by levels  spent  stars  boosters  tools  merged  furniture  fame  party");
        for (var day = 1; day <= days; day++)
        {
            if (day > 1) World.Renew();
            Come();
            faults += CompareBooks(day);
            (first, latest) = (TimeUtil.Now < first ? TimeUtil.Now : first, TimeUtil.Now > latest ? TimeUtil.Now : latest);
            if (gifts.Count > (latest - first).TotalDays + 2 + JumpAtPlay)   // both ends count
            {
                faults++;
                Console.WriteLine($"  day {day}: {gifts.Count} daily gifts within {(latest - first).TotalDays:0} days");
            }
            (coins, earned, spent) = (Player.Money, 0, 0);
            TapAround();
            var before = earned;
            for (var i = 0; i < LevelsADay && GameLevelExport.GetReachedIndex() <= GameLevelExport.GetLastLevelIndex(); i++) _ = Road.Play(GameLevelExport.GetReachedIndex());
            var won = earned - before;
            var merged = Veteran.UseAll();
            TapAround();
            var purse = Purse.Now;
            Console.WriteLine($"{day,3}{GameLevelExport.GetReachedIndex(),7}{purse.Coins,7}{earned,8}{won,11}{spent,7}{Player.Star,7}{purse.Boosters,10}{purse.Tools,7}"
                + $"{merged,8}{purse.Furniture,11}{PopularityExport.GetCurLevel(),6}{CollectService.Now.dqCollectId,7}");
            Road.Sleep(random.Next(10) switch
            {
                0 => TimeSpan.FromDays(3),
                1 => TimeSpan.FromHours(-30),
                2 => TimeSpan.FromDays(5),
                3 => TimeSpan.FromDays(-5),
                _ => TimeSpan.FromHours(24 - LevelsADay),
            });
        }
        Console.WriteLine($"{days} days, {faults} faults in the books");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        Bars.Keep(faults == 0);
    }

    /// <summary>Presses anything that can be pressed, and comes back to the garden from wherever that leads.</summary>
    static void TapAround()
    {
        for (var tap = 0; tap < Taps; tap++)
        {
            Thread.Sleep(5);   // the server answers in its own time
            Button[] buttons = [.. Scenes.FindAll<Button>().Where(static button => button.IsInteractable && !Presses.Avoided.Contains(button.Object.Name) && Person.Shows(button.Object))];
            if (buttons.Length > 0) Person.Click(Person.PlaceOf(buttons[random.Next(buttons.Length)].Object));
            Person.Wait(BetweenTaps);
            if (LevelManager.Instance.InSwitching) Person.WaitUntil("the player is there", static () => !LevelManager.Instance.InSwitching);
            if (LevelManager.Instance.currentProcedureName() == "Login") Road.GoToGarden();
            else if (!LevelManager.Instance.IsInGarden() && (LevelManager.Instance.currentProcedureName() != "Home" || random.Next(TapsAtHome) == 0)) Road.ComeBack();
            if (random.Next(TapsAJump) == 0) Road.Sleep(TimeSpan.FromDays(random.Next(-JumpAtPlay, JumpAtPlay + 1)));
            if (random.Next(TapsALife) == 0) Die();
        }
        Person.Wait(3);   // rewards that are still shown take their time
        for (; Person.Sees("Thanks"); Person.Wait(1)) Road.Escape();   // something else may lie before them
    }

    /// <summary>The program is killed, whatever is under way, and starts again.</summary>
    static void Die()
    {
        PlayerFiles.Current.Save();
        var folder = DataSyncController.LOCAL_DATA_ROOT;
        var left = Directory.GetFiles(folder, "*", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllBytes);
        World.Renew();
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories)) File.Delete(file);   // nothing came after that
        foreach (var (file, content) in left) File.WriteAllBytes(file, content);
        Come();
    }

    static void Come()
    {
        Road.Come();
        coins = Player.Money;
        World.Current.Each(FrameMoment.End, Count);
        NetworkTalker.Instance.Sending = static (_, message) =>
        {
            if (message is GameFetchRewardReq { SignDay: not 0 } gift) gifts.Add(gift.BaseInfo.Syncid);
        };
    }

    static void Count()
    {
        var change = Player.Money - coins;
        coins += change;
        if (change > 0) earned += change;
        else spent -= change;
    }

    /// <summary>What the server keeps, against what the game has.</summary>
    /// <returns>How many items differ.</returns>
    static int CompareBooks(int day)
    {
        var faults = 0;
        Person.WaitUntil("the server knows all", static () =>
        {
            Thread.Sleep(5);
            return !DataSyncController.Instance.AnyValidationData();
        }, 600);
        var asked = NetworkTalker.Instance.SendRpc((int)MSGID.CsGameBaseBagReq, new GameBaseBagReq(), (int)MSGID.ScGameBaseBagRsp);
        Person.WaitUntil("the server tells what it keeps", () =>
        {
            Thread.Sleep(5);
            return asked.IsCompleted;
        }, 600);
        foreach (var item in ((GameBaseBagRsp)asked.Result.MsgData!).Data)
        {
            var here = item.ItemId switch
            {
                ItemTableHelper.AvionItemID => Player.Avion,
                ItemTableHelper.BombItemID => Player.Bomb,
                ItemTableHelper.RainbowItemID => Player.Rainbow,
                ItemTableHelper.FansCountItemID => Player.FansCount,
                _ => Player.BagData.GetItemCountWithId(item.ItemId),
            };
            if (here == item.ItemNum || QmPlayerBagDataService.LastsADay(item.ItemId)) continue;
            faults++;
            Console.WriteLine($"  day {day}: the game has {here} of item {item.ItemId}, the server {item.ItemNum}");
        }
        return faults;
    }

    readonly record struct Purse(int Coins, int Stars, int Boosters, int Tools, int Furniture)
    {
        public static Purse Now => new(Player.Money, Player.Star, Player.Avion + Player.Bomb + Player.Rainbow, Player.SpotRemove + Player.CrossRemove + Player.Exchange,
            Player.BagData.GetItemsByType((int)ItemTableHelper.ItemType.FreeBuildFurniture).Sum(static piece => piece.count));
    }
}
