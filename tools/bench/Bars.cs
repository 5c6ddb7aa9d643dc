namespace Bench;

/// <summary>Prints figures with what they may be at most, and knows whether all of them were.</summary>
static class Bars
{
    static bool isMissed;

    /// <summary>The program's exit code after all measurements.</summary>
    public static int ExitCode => isMissed ? 1 : 0;

    public static void Tell(string what, double figure, string unit, double bar)
    {
        var isMissedHere = figure > bar;
        isMissed |= isMissedHere;
        Console.WriteLine($"  {what,-44} {figure,8:0.0} {unit,-10} (bar: {bar}){(isMissedHere ? "  MISSED" : "")}");
    }
}
