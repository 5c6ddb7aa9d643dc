/*
 * Picks a measurement by the words of the command line and runs it. Measurements are the public
 * static methods marked with WordAttribute, found by reflection; the first whose word fits and
 * whose parameters Read can fill is invoked, and Bars.ExitCode becomes the exit code. Without
 * words MeasureAll starts this program again for each measurement of Purpose.Always, one after
 * another.
 */
using System.Diagnostics;
using System.Reflection;
using Bench;
using Engine;

UsedMethods.NoteIfWanted();
Folders.Persistent = Path.Combine(AppContext.BaseDirectory, "persistent");   // not the player's own
Log.ToConsole = false;                                                       // only figures

var words = from type in typeof(WordAttribute).Assembly.GetTypes()
            where !type.IsNested
            from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public)
            let word = method.GetCustomAttribute<WordAttribute>()
            where word is not null
            select (Told: word, Method: method);
if (args is []) return MeasureAll();
if (args is ["--help" or "-h" or "help"])
{
    Console.WriteLine(Help());
    return 0;
}
foreach (var (told, method) in words)
{
    // Methods may share a word and differ in their parameters: when the words don't fit one, the
    // search goes on with the next.
    if (told.Word != args[0] || Read(args[1..], method.GetParameters()) is not { } values) continue;
    // An exception leaves the measurement as it is, not wrapped in a TargetInvocationException.
    method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, values, null);
    return Bars.ExitCode;
}
Console.Error.WriteLine($"There is no such measurement: {string.Join(' ', args)}\n\n{Help()}");
return 2;

// Each in a process of its own: what one leaves behind would change the figures of the next.
int MeasureAll() => List(Purpose.Always).Max(static told =>
{
    using var measurement = Process.Start(Environment.ProcessPath!, told.Usage);
    measurement.WaitForExit();
    // Max over these makes the result 1 as soon as one measurement fails, whatever its own code
    // was, and the rest still run.
    return measurement.ExitCode == 0 ? 0 : 1;
});

// A word without Help is left out of the lists, and so out of MeasureAll, but can still be called
// by name.
IEnumerable<WordAttribute> List(Purpose purpose) =>
    words.Select(static word => word.Told).Where(told => told.Help is not null && told.Purpose == purpose).OrderBy(static told => told.Usage, StringComparer.Ordinal);

string Help()
{
    string Lines(Purpose purpose) => string.Join('\n', List(purpose).Select(static told => $"  {told.Usage,-27} {told.Help}"));
    return $"""
        Measures the game, and lets bots look for faults in it. A display isn't needed.

          dotnet run -c Release --project tools/bench [-- WORDS]

        Figures stand beside their bars and what stands for the limit. The first seconds are those of players only in a program that
        is made as theirs: "dotnet publish tools/bench" puts it into artifacts/. Without words it tells all of these:

        {Lines(Purpose.Always)}

        With one of these it tells

        {Lines(Purpose.Cost)}

        and with these whether a bot finds faults, so many times, moves or days long:

        {Lines(Purpose.Fault)}

        These show the game as it is after some weeks:

        {Lines(Purpose.Player)}

        The exit code is 0 when nothing is wrong, 1 when something is, 2 when there are no such words.
        """;
}

// Nothing when these words aren't for such parameters.
static object?[]? Read(string[] words, ParameterInfo[] parameters)
{
    if (words.Length > parameters.Length || parameters.Skip(words.Length).Any(static parameter => !parameter.HasDefaultValue)) return null;
    var given = words.Zip(parameters, static (word, parameter) => ReadWord(word, parameter.ParameterType)).ToArray();
    // A null among the given words means that one couldn't be read. Defaults are added after that
    // check, since null is a good default: no words for (string? only = null) give [null].
    return given.Contains(null) ? null : [.. given, .. parameters.Skip(words.Length).Select(static parameter => parameter.DefaultValue)];
}

static object? ReadWord(string word, Type type)
{
    if (type == typeof(string)) return word;
    // Counts start at 1, so "0" and "-3" don't fit, just as "abc" doesn't.
    if (type == typeof(int)) return int.TryParse(word, out var count) && count > 0 ? count : null;
    if (type == typeof(float)) return float.TryParse(word, out var number) ? number : null;
    // What is left has to be an enum, because TryParse throws for another type.
    return Enum.TryParse(type, word, ignoreCase: true, out var choice) ? choice : null;
}
