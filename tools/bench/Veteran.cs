using Engine;
using Engine.Content;
using tbl;
using VX.Game.LevelGuide;

namespace Bench;

/// <summary>Makes a player who has come for some weeks until now, for trials with what the game shows to such people.</summary>
static class Veteran
{
    public const string Argument = "player";

    const int LevelsADay = 4, Row = 12;   // so many wins, until one level is lost
    const float Furnished = 0.1f;   // of the floor
    const int Patience = 8;   // times that the server may refuse to merge
    const int Shown = 60, Quiet = 6;   // seconds in which presents come one after the other, at most, and in which no other one comes after the last

    /// <summary>All that the market stall has and the player can pay.</summary>
    const string Buys = "local packs = require('packs') for _, pack in pairs(packs.all()) do if packs.isLeft(pack) and packs.missing(pack) == 0 then StoreExport.Pay(pack.id, pack.type, 0) end end";

    /// <summary>What the stall gives each day for nothing.</summary>
    const string Takes = "local packs = require('packs') local gift = packs.named('handful') if packs.isLeft(gift) then packs.buy(gift) end";

    /// <param name="folder">Where everything is kept that the player has.</param>
    public static void Make(string folder, int levels)
    {
        if (Directory.Exists(folder))
        {
            if (Directory.EnumerateFileSystemEntries(folder).Any() && !File.Exists(Path.Combine(folder, "preferences.json"))) throw new ArgumentException($"{folder} holds something else than a player.");
            Directory.Delete(folder, recursive: true);
        }
        Folders.Persistent = folder;
        using var host = new Host(new HostOptions(HostMode.None, Width: 1280, Height: 720));
        Road.Sleep(-TimeSpan.FromDays(levels / LevelsADay + 0.5));
        Come();
        while (GameLevelExport.GetReachedIndex() <= levels)
        {
            var level = GameLevelExport.GetReachedIndex();
            UsualPlay.Do($"level {level}", () => _ = Road.Play(level));
            if (UsualPlay.Wish is { } wish) UsualPlay.Do(wish.name, () => UsualPlay.Restore(wish.id));
            if (level % Row == 0) Road.Run("LuaGamePlayExport.ClearRepeatWinNum() PlayerNotesExport.Set('Streak_Length', '0')");
            if (level % LevelsADay > 0) continue;
            foreach (var offer in (ReadOnlySpan<string>)["LuaGamePlayExport.ReqTreasureChest()", "SystemUnlockExport.CheckSystemUnlockReward()"])
                UsualPlay.Do(offer, () =>
                {
                    Road.Run(offer);
                    Unwrap();
                });
            UsualPlay.Do("the market stall", () =>
            {
                Road.Run(level % (2 * LevelsADay) == 0 ? Buys : Takes);
                Unwrap();
            });
            var merged = 0;
            UsualPlay.Do("at home", () => merged = Furnish());
            UsualPlay.Do("a visit", Visit);
            UsualPlay.Do("the road", () =>
            {
                Road.Run("require('map'):open()");   // somebody may welcome the player on new ground
                Unwrap();
            });
            Console.WriteLine($"{TimeUtil.Now:g}: level {level}, {PlayerController.Instance.Money} coins, fame {PopularityExport.GetCurLevel()}, {merged} pairs merged");
            World.Renew();
            Road.Sleep(TimeSpan.FromHours(24 - LevelsADay));
            Come();
        }
        foreach (var guide in TableOutsideLevelGuideUtility.Instance.Data.Keys)   // the bot was shown none
            if (OuesideLevelGuideExport.CheckOutLevelGuide(guide)) OuesideLevelGuideExport.AddLevelGuide(guide, LevelGuideClientData.Outside, complete: true);
        Unwrap();   // meanwhile the server hears of it
        PlayerFiles.Current.Save();
        World.Renew();
    }

    static void Come()
    {
        Assets.Steady = true;   // frames pass faster than files come
        Road.Come();
        UsualPlay.Do("the day's gift", Unwrap);
    }

    /// <summary>Takes whatever is offered.</summary>
    static void Unwrap()
    {
        for (var (passed, quiet) = (0, 0); passed < Shown && quiet < Quiet; passed++, quiet++)
        {
            Thread.Sleep(20);   // the server answers in its own time
            Person.Wait(1);
            if (Array.Find(["Thanks", "Sheet/Buttons/All", "Sheet/Buttons/Open", "Sheet/Take"], Person.Sees) is not { } button) continue;
            Person.Click(button);
            quiet = 0;
        }
        Road.ComeBack();
    }

    /// <summary>Merges what there are two of, and puts up one of each piece, the finest first, as long as there is room to walk around.</summary>
    /// <returns>How many pairs there were, with those that came of others.</returns>
    static int Furnish()
    {
        Homes.Enter();
        var (home, player) = (HomeScene.Instance!, PlayerController.Instance);
        foreach (var piece in home.GetFurnitureInfos().Keys.ToArray()) Homes.Await(home.RemoveFurniture(piece));
        var bag = player.PlayerDataService.OnlineBag;
        var (merged, refused) = (0, 0);
        while (refused < Patience && bag.GetCanMergeItems().Find(item => bag.GetNotUseItemCountByItemID(item.id) > 1) is { id: var pair })
        {
            if (Homes.Await(HomeService.Instance.Merge(new() { ItemId = pair }, new() { ItemId = pair })).Count > 0) merged++;
            else Person.Wait(++refused);   // the server hasn't heard of all that has come today
        }
        var finest = player.GetHomeFurniture().Select(item => (Item: item.id, Row: player.GetFreeBuildFurnitureByItemId(item.id))).OrderByDescending(static one => one.Row.popularity);
        foreach (var (item, row) in finest)
        {
            var kind = (kFurnitureTypeFlag)row.furnitureType;
            if (kind is 0 or kFurnitureTypeFlag.StackBase && home.GetFurnitureInfos().Values.Where(static piece => !piece.Is(kFurnitureTypeFlag.Carpet)).Sum(static piece => piece.Footprint.Width * piece.Footprint.Depth) > home.BorderRect.Z * home.BorderRect.W * Furnished) continue;
            if (home.TryPlaceFurniture(item, out var place, out var degree)) Homes.Await(HomeScene.PutFurniture(item, place, degree));
        }
        Person.Click("Doings/Furnish");   // what waits in the bag has been seen
        Person.WaitUntil("the bag is open", static () => Person.Sees("Sheet/Things"));
        Person.Wait(1);
        Road.ComeBack();
        return merged;
    }

    /// <summary>Looks at somebody else's home.</summary>
    static void Visit()
    {
        Homes.Enter();
        Homes.Await(HomeService.Instance.FreeEnterHome());
        Homes.Await(HomeService.Instance.BackHome());
        Road.ComeBack();
    }
}
