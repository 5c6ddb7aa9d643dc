using System.Globalization;
using Engine;

namespace Bench;

/// <summary>Prints figures, each beside its bar and what stands for the limit, and knows whether all bars were kept.</summary>
static class Bars
{
    static bool isMissed;

    /// <summary>The program's exit code where a bar was missed.</summary>
    public const int Missed = 1;

    /// <summary>The program's exit code after all measurements.</summary>
    public static int ExitCode => isMissed ? Missed : 0;

    /// <summary>This program was compiled beforehand, as the one that players get: only then are the figures of the first seconds theirs.</summary>
    public static bool IsPublished { get; } = Directory.Exists(Path.Combine(Folders.Program, "content"));

    /// <param name="bar">What the figure may be at most.</param>
    /// <param name="limit">What stands for the limit, such as the same by bare calls.</param>
    public static void Tell(string what, double figure, string unit = "", double bar = double.PositiveInfinity, (string What, double Figure)? limit = null, string more = "")
    {
        var isMissedHere = !(figure <= bar);   // no number keeps no bar
        isMissed |= isMissedHere;
        var beside = (double.IsFinite(bar), limit) switch
        {
            (true, { } other) => $"   (bar: {Text(bar)}, {other.What}: {Text(other.Figure)})",
            (true, null) => $"   (bar: {Text(bar)})",
            (false, { } other) => $"   ({other.What}: {Text(other.Figure)})",
            _ => "",
        };
        Console.WriteLine($"  {what,-44} {Text(figure),8} {unit,-3}{beside}{(isMissedHere ? "  MISSED" : "")}{(more == "" ? "" : $"  {more}")}".TrimEnd());
    }

    /// <summary>Counts what was printed in another way.</summary>
    public static void Keep(bool isKept) => isMissed |= !isKept;

    /// <summary>A bar that only the published program can keep; any other one shows it.</summary>
    public static void TellPublished(string what, double figure, string unit, double bar, (string What, double Figure)? limit = null)
    {
        if (IsPublished) Tell(what, figure, unit, bar, limit);
        else Tell(what, figure, unit, limit: limit, more: $"(bar when published: {Text(bar)})");
    }

    /// <summary>Three digits say enough.</summary>
    static string Text(double value) => value.ToString(Math.Abs(value) switch { >= 100 => "0", >= 10 => "0.#", _ => "0.##" }, CultureInfo.InvariantCulture);
}
