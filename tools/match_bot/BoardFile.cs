/*
 * Reads the file line by line, skips blank lines and those that start with #, and hands the others
 * through Play to BoardCheck.Run; an empty list of differences means that the board passed.
 */
using MatchCore;

/// <summary>Runs a file of board checks, one a line.</summary>
static class BoardFile
{
    /// <summary>The exit code: 0 when every outcome is as expected.</summary>
    public static int Check(string file)
    {
        var (checks, failures, number) = (0, 0, 0);
        foreach (var line in File.ReadLines(file))
        {
            number++;
            if (string.IsNullOrWhiteSpace(line) || line.TrimStart().StartsWith('#')) continue;
            checks++;
            var differences = Play(line);
            if (differences.Count == 0) continue;
            failures++;
            Console.WriteLine($"{file}({number}): {line.Trim()}");
            foreach (var difference in differences) Console.WriteLine($"     {difference}");
        }
        Console.WriteLine($"{checks - failures} of {checks} boards came out as expected");
        // Without a single check the result is 1, so an empty file doesn't count as success.
        return failures == 0 && checks > 0 ? 0 : 1;
    }

    static List<string> Play(string line)
    {
        try
        {
            return BoardCheck.Run(line);
        }
        catch (LevelException mistake)
        {
            // A LevelException becomes the difference of its line, and the lines after it still
            // run.
            return [mistake.Message];
        }
    }
}
