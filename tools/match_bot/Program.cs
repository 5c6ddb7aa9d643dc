/*
 * Turns the words of the command line into one of the bot's commands and gives back its exit code.
 * The arms of the switch are tried from top to bottom, and the first whose shape and guard both
 * fit runs its report, check or measurement. The small functions at the end read the folder and
 * the options out of the remaining words. A bad option value throws a LevelException, which the
 * catch turns into a message on the error stream and code 2.
 */
using MatchCore;

const string Help = """
    MatchBot plays the match core without a screen.

      MatchBot levels [FOLDER] [--games 500]   tells how all levels (content/levels) are played, and names those that are not what they are meant to be
      MatchBot level FILE [--games 500]        the same for one level, with what more or fewer steps would change, and the cells that nobody clears
      MatchBot row [FOLDER] [--games 500] [--change 30]   tells how levels are played after three wins in a row, with what that gives and takes
      MatchBot bonus [FOLDER] [--games 400]    tells how long the bonus after a win lasts, and fails when one takes more than 20 s
      MatchBot haste [FOLDER] [--games 20]     tells whether who swipes on while pieces fall wins as often as who waits, and sees what matches burst
      MatchBot boards FILE                     runs board checks, one a line; without FILE it explains how to write them
      MatchBot fuzz [GAMES] | fuzz game NUMBER whole games on all levels and on random boards with all kinds; one with a fault can be shown again
      MatchBot speed                           measures moves a second, ticks and what they allocate

    The exit code is 0 when nothing is wrong, 1 when a level or board is, 2 when the command is.
    """;

try
{
    // Order matters: the help arm for boards stands above the one that takes any second word as a
    // file. An unknown option or a fuzz count that is no number fails its guard and falls through
    // to the last arm.
    return args switch
    {
        [] or ["--help" or "-h" or "help"] => Say(Help),
        ["boards"] or ["boards", "--help" or "-h" or "help"] => Say(BoardCheck.Notation),
        ["boards", var file] => BoardFile.Check(file),
        ["levels", .. var rest] when KnowsOptions(rest) => Reports.Print(Folder(rest), Games(rest)),
        ["level", var file, .. var rest] when KnowsOptions(rest) => Reports.PrintOne(file, Games(rest)),
        ["row", .. var rest] when KnowsOptions(rest) => Reports.PrintRow(Folder(rest), Games(rest), Change(rest)),
        ["bonus", .. var rest] when KnowsOptions(rest) => BonusTimes.Print(Folder(rest), Games(rest, 400)),
        ["haste", .. var rest] when KnowsOptions(rest) => Haste.Print(Folder(rest), Games(rest, 20)),
        ["speed"] => Speed.Measure(),
        ["fuzz"] => Fuzz.Run(20_000),
        ["fuzz", var text] when int.TryParse(text, out var games) => Fuzz.Run(games),
        ["fuzz", "game", var text] when int.TryParse(text, out var number) => Fuzz.Show(number),
        _ => Say($"There is no such command: {string.Join(' ', args)}\n\n{Help}", exitCode: 2),
    };
}
catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or LevelException)
{
    Console.Error.WriteLine(problem.Message);
    return 2;
}

static bool KnowsOptions(string[] rest) => rest.Where(static word => word.StartsWith("--")).All(static word => word is "--games" or "--change");

// A folder counts when it is the first word after the command, so "levels --games 50" uses
// content/levels, relative to the working directory.
static string Folder(string[] rest) => rest is [var first, ..] && !first.StartsWith("--") ? first : "content/levels";

static int Games(string[] rest, int usual = 500) => Option(rest, "--games", usual, least: 1);

// The lowest int as least value lets negative changes through.
static int Change(string[] rest) => Option(rest, "--change", 30, least: int.MinValue);

// An absent option gives the usual value. "--games 0" throws because 0 is below the least of 1,
// and so does "--games" as the last word, where the length check keeps the index inside the array.
static int Option(string[] rest, string name, int usual, int least)
{
    var at = Array.IndexOf(rest, name);
    if (at < 0) return usual;
    return at + 1 < rest.Length && int.TryParse(rest[at + 1], out var number) && number >= least ? number : throw new LevelException($"{name} needs a number");
}

static int Say(string text, int exitCode = 0)
{
    Console.WriteLine(text);
    return exitCode;
}
