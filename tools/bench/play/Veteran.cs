using Engine;
using Engine.Content;
using tbl;
using VX.Game.LevelGuide;

namespace Bench;

/// <summary>Makes a player who has come for some weeks until now, for trials with what the game shows to such people.</summary>
static class Veteran
{
    const int LevelsADay = 4, Row = 12;   // so many wins, until one level is lost
    const float Furnished = 0.1f;   // of the floor
    const int Patience = 8;   // times that the server may refuse to merge
    const int Shown = 60, Quiet = 6;   // seconds in which presents come one after the other, at most, and in which no other one comes after the last

    /// <summary>The first thing at the market stall that the player can pay; nothing for no coins.</summary>
    const string Buys = """
        local activities, packs, purses = require "activities", require "packs", require "purses"
        if not activities.isThere(activities.SHOP) then return end
        for _, pack in ipairs(packs.all()) do
            if packs.isLeft(pack) and (tonumber(pack.Price) or 0) <= purses.owned().Coins then return packs.buy(pack) end
        end
        """;

    /// <summary>What the garden's button for something wanted leads to, if that has news.</summary>
    const string Opens = """
        local activities = require "activities"
        for _, side in ipairs { activities.all() } do
            for _, activity in ipairs(side) do
                if activity.ActivityType == activities[wanted] and activity.screen.hasNews() then return activity.screen.open(activity) end
            end
        end
        """;

    /// <param name="folder">Where everything is kept that the player has.</param>
    [Word("player FOLDER 60", Purpose.Player, "makes a player who has won so many levels")]
    public static void Make(string folder, int levels)
    {
        if (Directory.Exists(folder))
        {
            var isPlayers = !Directory.EnumerateFileSystemEntries(folder).Any() || File.Exists(Path.Combine(folder, "preferences.json"));
            if (!isPlayers) throw new ArgumentException($"{folder} holds something else than a player.");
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
            if (level % Row == 0) Road.Run("LuaGamePlayExport.ClearRepeatWinNum()");
            if (level % LevelsADay > 0) continue;
            var merged = UseAll();
            UsualPlay.Do("a visit", Visit);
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
        UsualPlay.Do("the day's gift", static () => Unwrap());
    }

    /// <summary>Takes, opens, buys, merges and puts up all that there is for the player.</summary>
    /// <returns>How many pairs were merged.</returns>
    public static int UseAll()
    {
        var merged = 0;
        UsualPlay.Do("a new tool", static () => Unwrap("SystemUnlockExport.CheckSystemUnlockReward()"));
        UsualPlay.Do("the market stall", static () =>
        {
            while (Unwrap(Buys)) { }
        });
        foreach (var button in (ReadOnlySpan<string>)["SIGN_IN", "INCOME", "COLLECTING", "CHESTS"]) UsualPlay.Do(button, () => Unwrap($"local wanted = '{button}' {Opens}"));
        UsualPlay.Do("at home", () => merged = Furnish());
        return merged;
    }

    /// <summary>Takes whatever is offered then.</summary>
    /// <returns>Whether there was anything.</returns>
    static bool Unwrap(string offer = "")
    {
        Road.Run(offer);
        var isOffered = false;
        for (var (passed, quiet) = (0, 0); passed < Shown && quiet < Quiet; passed++, quiet++)
        {
            Thread.Sleep(20);   // the server answers in its own time
            Person.Wait(1);
            if (Array.Find(["Thanks", "Sheet/Take", "Sheet/Stage/Take", "Sheet/Open"], Person.Sees) is not { } button) continue;
            Person.Click(button);
            (isOffered, quiet) = (true, 0);
        }
        Road.ComeBack();
        return isOffered;
    }

    /// <summary>Merges what there are two of, and puts up one of each piece, the finest first, as long as there is room to walk around.</summary>
    /// <returns>How many pairs there were, with those that came of others.</returns>
    static int Furnish()
    {
        Road.GoHome();
        var (home, player) = (HomeScene.Instance!, PlayerController.Instance);
        foreach (var piece in home.GetFurnitureInfos().Keys.ToArray()) Road.Await(home.RemoveFurniture(piece));
        var bag = player.PlayerDataService.OnlineBag;
        var (merged, refused) = (0, 0);
        while (refused < Patience && bag.GetCanMergeItems().Find(item => bag.GetNotUseItemCountByItemID(item.id) > 1) is { id: var pair })
        {
            if (Road.Await(HomeService.Instance.Merge(new() { ItemId = pair }, new() { ItemId = pair })).Count > 0) merged++;
            else Person.Wait(++refused);   // the server hasn't heard of all that has come today
        }
        var finest = player.GetHomeFurniture().Select(item => (Item: item.id, Row: player.GetFreeBuildFurnitureByItemId(item.id))).OrderByDescending(static one => one.Row.popularity);
        foreach (var (item, row) in finest)
        {
            var kind = (kFurnitureTypeFlag)row.furnitureType;
            if (kind is 0 or kFurnitureTypeFlag.StackBase && IsFurnished(home)) continue;
            if (home.TryPlaceFurniture(item, out var place, out var degree)) Road.Await(HomeScene.PutFurniture(item, place, degree));
        }
        for (Person.Wait(2); Person.Sees("Thanks"); Person.Wait(2)) Person.ClickAway("Thanks");   // people have brought something
        Person.Click("Doings/Furnish");   // what waits in the bag has been seen
        Person.WaitUntil("the bag is open", static () => Person.Sees("Sheet/Things"));
        Person.Wait(1);
        Road.ComeBack();
        return merged;
    }

    static bool IsFurnished(HomeScene home)
    {
        var standing = home.GetFurnitureInfos().Values.Where(static piece => !piece.Is(kFurnitureTypeFlag.Carpet));
        return standing.Sum(static piece => piece.Footprint.Width * piece.Footprint.Depth) > home.BorderRect.Z * home.BorderRect.W * Furnished;
    }

    /// <summary>Looks at somebody else's home.</summary>
    static void Visit()
    {
        Road.GoHome();
        Road.Await(HomeService.Instance.FreeEnterHome());
        Road.Await(HomeService.Instance.BackHome());
        Road.ComeBack();
    }
}
