using Engine;
using Engine.Content;
using tbl;

namespace Bench;

/// <summary>Lets a bot walk the whole road of levels as a new player: with hearts, boosters and coins, through wins and defeats, and back after a restart.</summary>
static class WholeRoad
{
    static PlayerController Player => PlayerController.Instance;

    [Word("road", Purpose.Fault, "a new player walks the whole road of levels")]
    public static void Walk()
    {
        var errors = new List<string>();
        Engine.Log.Written += (level, text) =>
        {
            if (level == LogLevel.Error) errors.Add(text);
        };
        using var host = new Host(new HostOptions(HostMode.None));
        if (Directory.Exists(Folders.Persistent)) Directory.Delete(Folders.Persistent, recursive: true);
        (OwnServer.IsWanted, Assets.Steady) = (false, true);   // frames pass faster than it answers
        Road.Come();

        var story = new Story();
        Console.WriteLine("level  tries  bought  moves left  coins  presents  hearts  errors  stars left  scene");
        for (var number = 1; number <= GameLevelExport.GetLastLevelIndex(); number++)
        {
            var (tries, bought, before) = (0, 0, errors.Count);
            while (GameLevelExport.GetReachedIndex() == number) (tries, bought) = (tries + 1, bought + Road.Play(number));
            var scenes = story.GoOn(number, Player.Star);
            Console.WriteLine($"{number,5}{tries,7}{bought,8}{Player.WinRemainSteps,12}{Player.Money,7}{PresentsOf(number),10}"
                + $"{PlayerHeartService.Instance.Heart,8}{errors.Count - before,8}{story.Left,12}  {scenes}");
        }
        Console.WriteLine(story);
        var packs = TableStoreUtility.Instance.Data.Values.Where(static pack => pack.TimeLimitType == 1 && pack.Price is not (null or ""));
        Console.WriteLine($"Coins: {Player.Money} are left, and the stall sells something for {packs.Min(static pack => int.Parse(pack.Price))} each day.");

        var purse = Purse;
        World.Renew();
        Road.Come();
        Console.WriteLine($"After a restart the player {(purse == Purse ? "has the same" : $"had {purse} and has {Purse}")}.");
        foreach (var error in errors.CountBy(static line => line)) Console.WriteLine($"  {error.Value} x {error.Key}");
        Bars.Keep(errors.Count == 0 && purse == Purse && story.IsSteady);
    }

    static (int Level, int Coins, int Stars, int Planes, int Bombs, int Rainbows, int Hearts) Purse =>
        (Player.CurrentLevel, Player.Money, Player.Star, Player.Avion, Player.Bomb, Player.Rainbow, PlayerHeartService.Instance.Heart);

    /// <summary>How many things a win brings beside its star, coins and fans.</summary>
    static int PresentsOf(int number)
    {
        const int coins = 1, fans = 9;
        return NormalMapSequenceBaseUtility.Instance.Get(number)!.rewardid.Chunk(2).Where(static won => won[0] is not (coins or fans)).Sum(static won => won[1]);
    }

    /// <summary>Spends all stars on the story, in its order, as soon as they suffice, and hears what neighbours tell meanwhile.</summary>
    sealed class Story
    {
        const int Patience = 5;   // levels without a scene

        readonly Queue<TableTask> scenes = new(TableTaskUtility.Instance.Data.Values);
        int spent, latest, longest;

        /// <summary>Stars, while there is something to pay for.</summary>
        public int Left { get; private set; }
        public bool IsSteady => scenes.Count == 0 && longest <= Patience;

        /// <returns>What can be done now.</returns>
        public string GoOn(int level, int stars)
        {
            if (scenes.Count == 0) return "";
            var begun = new List<string>();
            while (scenes.TryPeek(out var next) && spent + next.consume_star <= stars)
            {
                spent += scenes.Dequeue().consume_star;
                begun.Add(next.name);
                longest = Math.Max(longest, level - latest);
                latest = level;
            }
            Left = stars - spent;
            return string.Join(", ", begun);
        }

        public override string ToString() =>
            $"Story: {spent} stars for its scenes, the last with level {latest}; never more than {longest} levels from one to the next (bar: {Patience}), {scenes.Count} scenes are out of reach.";
    }
}
