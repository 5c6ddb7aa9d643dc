/*
 * Plays levels with several kinds of players and prints one line for each, with remarks where the
 * figures miss what the level is meant to be. Print goes through a folder and PrintOne takes a
 * single file; both leave the verdict to PrintLine, whose answer decides the exit code. PrintRow
 * judges nothing and just sets two ways of starting side by side. All of them read levels with the
 * Kinds table held here.
 */
using MatchCore;

/// <summary>Prints how levels are played, and which are not what they are meant to be.</summary>
static class Reports
{
    const int Sure = 500;   // games; with fewer of them chance alone puts some levels in a wrong light

    const double LeastMatched = 0.97;   // of the games that beginners play before they know any better

    /// <summary>
    /// Handed to every Load here, as the form of Load with one argument would take
    /// StandardKinds.Table, which has more points.
    /// </summary>
    static readonly KindTable Kinds = KindTable.Read(StandardKinds.Bytes);   // as players see them: no more points than there are pictures

    /// <summary>The exit code: 0 when every level is as it is meant to be.</summary>
    public static int Print(string folder, int games)
    {
        // Sorted as numbers, so 10 comes after 9. A name that is no number counts as 0 and comes
        // first.
        var files = Directory.GetFiles(folder, "*.txt").OrderBy(Number).ToList();
        PrintHead();
        // PrintLine both prints and judges, and ToList makes it run once for each file, in order.
        var amiss = files.Where(file => !PrintLine(file, games)).Select(Path.GetFileNameWithoutExtension).ToList();
        Console.WriteLine(amiss.Count == 0
            ? $"All {files.Count} levels are as they are meant to be."
            : $"{amiss.Count} of {files.Count} levels are not as they are meant to be: {string.Join(", ", amiss)}");
        // A folder without levels gives 1, so a wrong path does not pass as success.
        return amiss.Count == 0 && files.Count > 0 ? 0 : 1;
    }

    /// <summary>Adds what a designer asks next: which cells nobody reaches, and how many steps would make the level how hard.</summary>
    public static int PrintOne(string file, int games)
    {
        PrintHead();
        var isSound = PrintLine(file, games);
        var map = LevelPicture.Load(file, Kinds);
        var (greedy, careful) = (new Pace(map, Kinds, "greedy", games), new Pace(map, Kinds, "careful", games));
        // Six steps fewer to six more: a level of 20 steps is shown for 14 to 26, and one of 4 for
        // 1 to 10, as counts below 1 are dropped. Both paces are made once and asked for every
        // row.
        foreach (var steps in Enumerable.Range(map.MaxStep - 6, 13).Where(static steps => steps > 0))
            Console.WriteLine($"       {steps,3} steps {greedy.WonIn(steps),7:0%} {careful.WonIn(steps),7:0%}");
        var unused = LevelCheck.Play(map, Kinds, "greedy", games).NeverCleared;
        // Draws the board row by row: a dot for a void cell, x for one that was never cleared in
        // these games, o for the rest.
        for (var y = 0; y < map.Row; y++)
            Console.WriteLine("       " + string.Join(' ', Enumerable.Range(y * map.Column, map.Column).Select(cell => map.Board[cell] == PieceIds.Void ? '.' : unused.Contains(cell) ? 'x' : 'o')));
        return isSound ? 0 : 1;
    }

    /// <summary>Levels give more to whoever wins three in a row, and are harder for whoever needs to buy nothing (content/tables/GameConstConfig.txt).</summary>
    public static int PrintRow(string folder, int games, int change)
    {
        Console.WriteLine($"Won by those who make the move that the hint shows, and steps left then: usually, and after three wins in a row, with their gifts and the colours of {change}\n");
        foreach (var file in Directory.GetFiles(folder, "*.txt").OrderBy(Number))
        {
            var map = LevelPicture.Load(file, Kinds);
            // Coin levels, and those with so many steps that they hardly limit anything, have no
            // win rate worth comparing.
            if (map.LevelModel == Pace.ForCoins || map.MaxStep >= Pace.MostSteps) continue;
            // The same player and number of games on both sides, so the start order makes the
            // difference.
            var (usual, row) = (LevelCheck.Play(map, Kinds, "greedy", games), LevelCheck.Play(map, Kinds, "greedy", games, new StartOrder(0, 0) { HelpsPlayer = true, Change = change }));
            Console.WriteLine($"{map.Id,6}  {Difficulty.Of(file).Name,-10} {map.MaxStep,3} steps {usual.WinRate,5:0%} {usual.StepsLeft,5:0.0} {row.WinRate,7:0%} {row.StepsLeft,5:0.0}");
        }
        return 0;
    }

    static int Number(string file) => int.TryParse(Path.GetFileNameWithoutExtension(file), out var number) ? number : 0;

    /// <summary>The first level on which specials lie ready teaches them.</summary>
    static bool KnowsSpecials(string file) => Directory.GetFiles(Path.GetDirectoryName(file)!, "*.txt").Where(each => Number(each) <= Number(file)).OrderBy(Number)
        .Any(static each => LevelPicture.Load(each, Kinds).Pieces.Exists(static piece => int.TryParse(piece, out var id) && Kinds.Of(id).Special != Special.None));

    static void PrintHead() => Console.WriteLine($"""
        Won by players who match whatever they see and never set off specials, by those who make the move that the hint shows, and by careful ones who try each move in their head; how many steps the careful ones save;
        how many of the others' defeats lacked {Pace.Near} steps at most; steps left after a win; shuffles; targets, and how often they were open after a defeat.

        {"level",6}  {"meant as",-10} {"steps",5} {"matches",7} {"greedy",7} {"careful",7} {"saved",6} {"near",5}  {"left",10} {"shuffled",8}  targets
        """);

    /// <summary>
    /// Gives true when there is nothing to remark. A level that cannot be read prints its mistake
    /// in place of the line and counts as amiss, so the rest of the folder is still played.
    /// </summary>
    static bool PrintLine(string file, int games)
    {
        MapRow map;
        try
        {
            map = LevelPicture.Load(file, Kinds);
        }
        catch (LevelException mistake)
        {
            Console.WriteLine(mistake.Message);
            return false;
        }
        var meant = Difficulty.Of(file);
        var report = LevelCheck.Play(map, Kinds, "greedy", games);
        var (greedy, careful) = (new Pace(map, Kinds, "greedy", games), new Pace(map, Kinds, "careful", games));
        // If careful players need 18 steps on average where greedy ones need 24, they save 1 - 18
        // / 24, or 25%.
        var (won, saved, near) = (report.WinRate, 1 - careful.Average / greedy.Average, greedy.NearShare(map.MaxStep));
        var matched = LevelCheck.Play(map, Kinds, "matching", games).WinRate;
        List<string> remarks = [.. report.Problems];
        // The cheap comparison stands first, because KnowsSpecials may load many files.
        if (matched < LeastMatched && !KnowsSpecials(file)) remarks.Add($"too hard for those who only match: nobody has told them of specials yet, so {LeastMatched:0%} should win");
        if (map.MaxStep < Pace.MostSteps && map.LevelModel != Pace.ForCoins)
        {
            if (won < meant.Least || won > meant.Most) remarks.Add($"too {(won < meant.Least ? "hard" : "easy")}: {meant.Least:0%} to {meant.Most:0%} should win");
            // Levels meant as gifts may be won without thinking.
            if (saved < Pace.LeastSaved && !meant.IsGift) remarks.Add($"thinking hardly helps: it should save {Pace.LeastSaved:0%} of the steps");
            // The share of near defeats says little when there are hardly any, so it is judged
            // from FewDefeats on: with 500 games and 90% won there are 50.
            if (near < Pace.LeastNear && (1 - won) * games >= Pace.FewDefeats) remarks.Add($"too many defeats are far from a win: {Pace.LeastNear:0%} should lack {Pace.Near} steps at most");
        }
        // Few games can blame a level by chance, so it is played again with 500 before anything is
        // printed. The second call has games equal to Sure and cannot call itself again, so each
        // level still gets one line.
        if (remarks.Count > 0 && games < Sure) return PrintLine(file, Sure);

        var losses = report.Games - report.Wins;
        // OpenAtLoss is in the order of the targets. A target open after 30 of 40 defeats shows
        // 75%; without defeats the share is left out, as there is nothing to divide by.
        var goals = map.Target.Select((goal, number) => $"{Kinds.WordOfTarget(goal.Id)} {goal.Count}{(losses > 0 ? $" ({(double)report.OpenAtLoss[number] / losses:0%})" : "")}");
        Console.WriteLine($"{map.Id,6}  {meant.Name,-10} {map.MaxStep,5} {matched,7:0%} {won,7:0%} {careful.WonIn(map.MaxStep),7:0%} {saved,6:0%} {near,5:0%}  "
            + $"{report.StepsLeft,4:0.0} ±{report.StepsLeftSpread,4:0.0} {report.Shuffles,8}  {string.Join(", ", goals)}");
        foreach (var remark in remarks) Console.WriteLine($"        ^ {remark}");
        return remarks.Count == 0;
    }
}
