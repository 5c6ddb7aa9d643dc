/*
 * Plays every level of a folder at each of the paces and compares the quicker ones with waiting.
 * Play gives the figures of one level at one pace, Mean averages them over levels, and Print holds
 * these averages against the bars. The exit code is 0 when all bars hold.
 */
using MatchCore;

/// <summary>Plays all levels at several paces: does haste cost wins, and do rows of three lie there without bursting?</summary>
static class Haste
{
    /// <summary>Ticks from one swipe to the next; who waits makes a move when all rests.</summary>
    static readonly (string Name, int Ticks)[] Paces = [("waits", int.MaxValue), ("each second", 60), ("each half", 30)];

    const double MostTorn = 1 / 12.0, MostLying = 1.5, MostLost = 5, MostLostWithFollowers = 7;   // games, groups a game, and wins in points

    public static int Print(string folder, int games)
    {
        var maps = Directory.GetFiles(folder, "*.txt").Select(static file => LevelPicture.Load(file)).ToList();
        var levels = maps.ConvertAll(map => Paces.Select(pace => Play(map, pace.Ticks, games)).ToArray());
        // Levels keep the order of their maps, so a position in one list fits the other.
        var followed = levels.Where((_, number) => HasFollowers(maps[number])).ToList();
        Console.WriteLine($"{games} games of each of {levels.Count} levels, played as the hints say:");
        Console.WriteLine($"{"",-12} {"won",6} {"with belts and their like",28} {"games with a torn group",26} {"groups that lie, a game",26}");
        var isGood = true;
        for (var pace = 0; pace < Paces.Length; pace++)
        {
            var (won, torn, lying) = Mean(levels, pace);
            var wonFollowed = Mean(followed, pace).Won;
            Console.WriteLine($"{Paces[pace].Name,-12} {won,6:0.0} {wonFollowed,28:0.0} {torn,26:0.0 %} {lying,26:0.00}");
            // Pace 0 is the measure for lost wins, so the one that waits must stay first in Paces.
            // If it wins 80 % and another 74 %, 6 points are lost: too many over all levels, but
            // allowed over those with followers.
            isGood &= torn <= MostTorn && lying <= MostLying && Mean(levels, 0).Won - won <= MostLost && Mean(followed, 0).Won - wonFollowed <= MostLostWithFollowers;
        }
        // Levels that lose most to haste come first: 80, 78 and 71 % make a drop of 9.
        foreach (var (map, played) in maps.Zip(levels).OrderByDescending(static level => level.Second[0].Won - level.Second.Min(static pace => pace.Won)).Take(8))
            Console.WriteLine($"{map.Id,6}: {string.Join(", ", played.Select(static pace => $"{pace.Won:0} %"))}");
        Console.WriteLine(isGood ? "All bars hold" : "A bar is missed");
        return isGood ? 0 : 1;
    }

    static bool HasFollowers(MapRow map) => new Level(map, StandardKinds.Table, new StartOrder(map.Id, 1)).IsFollowed;

    static (double Won, double Torn, double Lying) Mean(List<(double Won, double Torn, double Lying)[]> levels, int pace) =>
        (levels.Average(level => level[pace].Won), levels.Average(level => level[pace].Torn), levels.Average(level => level[pace].Lying));

    static (double Won, double Torn, double Lying) Play(MapRow map, int pace, int games)
    {
        var played = new HastyGame[games];
        // Seeds run from 1 at every pace, so all paces meet the same starts.
        Parallel.For(0, games, game => (played[game] = new HastyGame(map, (uint)game + 1)).Play(pace));
        // Won is in percent, from 0 to 100, but Torn is a share from 0 to 1, as MostTorn is.
        return (100 * played.Average(static game => game.IsWon ? 1 : 0), played.Average(static game => game.Groups.Torn > 0 ? 1 : 0), played.Average(static game => game.Groups.Lying));
    }
}
