using MatchCore;

const string Help = """
    MatchBot plays the match core without a screen.

      MatchBot levels [FOLDER] [--player greedy] [--games 500]   plays all level files and reports on each (content/levels)
      MatchBot level FILE [--player careful] [--games 500]       the same for one level, with its picture of never cleared cells
      MatchBot boards FILE                                       runs board checks, one a line; without FILE it explains how to write them
      MatchBot speed                                             measures moves a second, ticks and what they allocate

    Players: random, greedy, careful. The exit code is 0 when nothing is wrong.
    """;

return args switch
{
    ["boards"] or ["boards", "--help" or "-h" or "help"] => Say(BoardCheck.Notation),
    ["boards", var file] => BoardFile.Check(file),
    ["levels", .. var rest] => Reports.Print(Folder(rest), Option(rest, "--player", "greedy"), int.Parse(Option(rest, "--games", "500"))),
    ["level", var file, .. var rest] => Reports.PrintOne(file, Option(rest, "--player", "greedy"), int.Parse(Option(rest, "--games", "500"))),
    ["speed"] => Speed.Measure(),
    _ => Say(Help),
};

static string Folder(string[] rest) => rest is [var first, ..] && !first.StartsWith("--") ? first : "content/levels";

static string Option(string[] rest, string name, string otherwise) => Array.IndexOf(rest, name) is >= 0 and var at && at + 1 < rest.Length ? rest[at + 1] : otherwise;

static int Say(string text)
{
    Console.WriteLine(text);
    return 0;
}
