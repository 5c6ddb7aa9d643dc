using MatchCore;

const string Help = """
    MatchBot plays the match core without a screen.

      MatchBot levels [FOLDER] [--player greedy] [--games 500]   tells how often each player wins the level files (content/levels), and how one of them fared
      MatchBot level FILE [--player careful] [--games 500]       the same for one level, with its picture of never cleared cells
      MatchBot boards FILE                                       runs board checks, one a line; without FILE it explains how to write them
      MatchBot fuzz [GAMES] | fuzz game NUMBER                   whole games on all levels and on random boards with all kinds; one with a fault can be shown again
      MatchBot speed                                             measures moves a second, ticks and what they allocate

    Players: random, greedy, careful. The exit code is 0 when nothing is wrong, 1 when a level or board is, 2 when the command is.
    """;

try
{
    return args switch
    {
        [] or ["--help" or "-h" or "help"] => Say(Help),
        ["boards"] or ["boards", "--help" or "-h" or "help"] => Say(BoardCheck.Notation),
        ["boards", var file] => BoardFile.Check(file),
        ["levels", .. var rest] when KnowsOptions(rest) => Reports.Print(Folder(rest), Player(rest), Games(rest)),
        ["level", var file, .. var rest] when KnowsOptions(rest) => Reports.PrintOne(file, Player(rest), Games(rest)),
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

static bool KnowsOptions(string[] rest) => rest.Where(static word => word.StartsWith("--")).All(static word => word is "--player" or "--games");

static string Folder(string[] rest) => rest is [var first, ..] && !first.StartsWith("--") ? first : "content/levels";

static string Option(string[] rest, string name, string otherwise) => Array.IndexOf(rest, name) is >= 0 and var at && at + 1 < rest.Length ? rest[at + 1] : otherwise;

static string Player(string[] rest) =>
    Option(rest, "--player", "greedy") is var name && LevelCheck.Players.ContainsKey(name) ? name : throw new LevelException($"there is no player '{name}', only {string.Join(", ", LevelCheck.Players.Keys)}");

static int Games(string[] rest) =>
    int.TryParse(Option(rest, "--games", "500"), out var games) && games > 0 ? games : throw new LevelException("--games needs a number");

static int Say(string text, int exitCode = 0)
{
    Console.WriteLine(text);
    return exitCode;
}
