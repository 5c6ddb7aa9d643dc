using MatchCore;

/// <summary>Prints how the bots fared on levels.</summary>
static class Reports
{
    static readonly string[] Grades = ["normal", "hard", "very hard"];

    /// <summary>The exit code: 0 when no level has a problem.</summary>
    public static int Print(string folder, string player, int games)
    {
        var files = Directory.GetFiles(folder, "*.txt").OrderBy(file => int.TryParse(Path.GetFileNameWithoutExtension(file), out var number) ? number : 0).ToList();
        PrintHead();
        return files.Count(file => PrintLine(file, player, games)) == files.Count && files.Count > 0 ? 0 : 1;
    }

    /// <summary>Adds what a designer asks next: which cells nobody reaches, and how many steps would make the level how hard.</summary>
    public static int PrintOne(string file, string player, int games)
    {
        PrintHead();
        if (!PrintLine(file, player, games)) return 1;

        var map = LevelPicture.Load(file);
        map.MaxStep = 300;
        var free = LevelCheck.Play(map, StandardKinds.Table, player, games);
        var shares = new[] { 0.2, 0.35, 0.4, 0.6, 0.7, 0.8, 0.9 }.Where(share => share * games < free.StepsTaken.Count).Select(share => $"{share:0%} {free.StepsTaken[(int)(share * games)]}");
        Console.WriteLine($"       steps for a share of wins: {string.Join(", ", shares)}");
        for (var y = 0; y < map.Row; y++)
            Console.WriteLine("       " + string.Join(' ', Enumerable.Range(y * map.Column, map.Column).Select(cell => map.Board[cell] == PieceIds.Void ? '.' : free.NeverCleared.Contains(cell) ? 'x' : 'o')));
        return 0;
    }

    static void PrintHead() => Console.WriteLine($"{"level",5}  {"grade",-9} {"steps",5}  {string.Join(' ', LevelCheck.Players.Keys.Select(name => $"{name,7}"))}  {"left",10}  {"waves",5} {"shuffled",8}  targets, and how often they were open at a loss");

    static bool PrintLine(string file, string player, int games)
    {
        MapRow map;
        try
        {
            map = LevelPicture.Load(file);
        }
        catch (LevelException mistake)
        {
            Console.WriteLine(mistake.Message);
            return false;
        }
        var reports = LevelCheck.Players.Keys.ToDictionary(name => name, name => LevelCheck.Play(map, StandardKinds.Table, name, games));
        var (report, won) = (reports[player], string.Join(' ', reports.Values.Select(each => $"{each.WinRate,7:0%}")));
        var losses = Math.Max(report.Games - report.Wins, 1);
        var goals = map.Target.Select((goal, number) => $"{StandardKinds.Table.WordOfTarget(goal.Id)} {goal.Count} ({100 * report.OpenAtLoss[number] / losses}%)");
        Console.WriteLine($"{map.Id,5}  {Grades[map.Diff],-9} {map.MaxStep,5}  {won}  {report.StepsLeft,4:0.0} ±{report.StepsLeftSpread,4:0.0}  {report.LongestMove,5} {report.Shuffles,8}  {string.Join(", ", goals)}");
        if (report.NeverCleared.Count > 0) Console.WriteLine($"       {report.NeverCleared.Count} cells were never cleared");
        foreach (var problem in report.Problems) Console.WriteLine($"       {problem}");
        return report.Problems.Count == 0;
    }
}
