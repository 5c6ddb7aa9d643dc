using System.Globalization;
using System.Text.RegularExpressions;

namespace MatchCore;

/// <summary>Plays one line of the form <c>board ; command ; outcome</c> and tells what came out differently.</summary>
public static partial class BoardCheck
{
    public const string Notation = BoardPicture.Notation + """


        A check is one line: board ; command ; outcome
        Commands:
          (2,2) to (2,1)              drag the piece on (2,2) to its neighbour
          tap (1,2)                   tap the special there
          remove (1,2)                the item that hits one cell
          cross (1,2)                 the item that clears a row and a column
          exchange (0,0) and (3,2)    the item that changes two pieces
        Outcomes; several are separated by further semicolons:
          ...d abcb cdbc              the board at rest, with the same marks. What the board shows more or less than this is a difference.
          board empty                 no piece is left
          box gone                    nothing of that name is left (box, rope, jelly, ice, wall, drop item)
          counts a 2, b 2, 1 1        how many of each were destroyed (1 to 5: boxes that began with these points). What is not named is not looked at.
          wall 1 between (1,1) and (2,1)     the points that are left of a wall, 0 for none
          ?                           whatever comes out is printed
          2                           the verdict on a drag that is refused: 0 no event at all, 1 the partner cannot move,
          no event                    2 no match, 4 a wall. A refused drag must leave the board as it was and cost no step.
        A remark that ends with a colon and a blank may stand before an outcome. Lines that begin with # are skipped.
        """;

    [GeneratedRegex(@"\(\d+,\d+\)")]
    private static partial Regex CellText();

    [GeneratedRegex(@"(?<=\(\s*\d*\s*,?\s*\d*)\s+(?=[\d,\s]*\))")]
    private static partial Regex BlanksInCell();

    [GeneratedRegex(@"^wall (\d) between (\(\d+,\d+\)) and (\(\d+,\d+\))$")]
    private static partial Regex WallOutcome();

    /// <summary>What differs from the expected outcomes; nothing when all is as it should be.</summary>
    public static List<string> Run(string line)
    {
        var fields = BlanksInCell().Replace(line.Replace("`", ""), "").Split(';', StringSplitOptions.TrimEntries);
        if (fields.Length < 3) throw new LevelException("a check is: board ; command ; outcome");

        var map = BoardPicture.Read(fields[0]);
        var position = Build(map);
        var resolver = new Resolver(position);
        var (before, steps) = (BoardPicture.Write(position.Board), position.Steps);
        var verdict = Command(resolver, map, fields[1]);
        var differences = fields.Skip(2).Select(outcome => Compare(outcome, resolver, map, verdict)).OfType<string>().ToList();

        if (verdict == Verdict.Allowed) return differences;
        if (BoardPicture.Write(position.Board) is var after && after != before) differences.Add($"the refused command changed the board to {after}");
        if (position.Steps != steps) differences.Add("the refused command cost a step");
        return differences;
    }

    static Position Build(MapRow map) => StartBoard.Build(new Level(map, StandardKinds.Table, new StartOrder(0, 1)));

    static Verdict Command(Resolver resolver, MapRow map, string command)
    {
        var cells = CellText().Matches(command).Select(match => BoardPicture.ReadCell(map, match.Value)).ToArray();
        var word = command.Split(' ', '(')[0];
        var done = (word, cells.Length) switch
        {
            ("tap", 1) => resolver.Tap(cells[0]),
            ("remove", 1) => resolver.Use(Item.SpotRemove, cells[0]),
            ("cross", 1) => resolver.Use(Item.CrossRemove, cells[0]),
            ("exchange", 2) => resolver.Use(Item.Exchange, cells[1], cells[0]),
            (_, 2) when command.Contains(" to ") => (bool?)null,
            _ => throw new LevelException($"'{command}' is no command"),
        };
        if (done == null && Math.Abs(cells[0] - cells[1]) != map.Column && (Math.Abs(cells[0] - cells[1]) != 1 || cells[0] / map.Column != cells[1] / map.Column))
            throw new LevelException($"'{command}': the cells are no neighbours");
        return done is { } worked ? worked ? Verdict.Allowed : Verdict.Ignored : resolver.Swap(cells[0], cells[1]);
    }

    static string? Compare(string outcome, Resolver resolver, MapRow map, Verdict verdict)
    {
        var remark = outcome.IndexOf(": ", StringComparison.Ordinal);
        if (remark >= 0) outcome = outcome[(remark + 2)..];
        var board = resolver.Position.Board;

        if (outcome == "no event") outcome = "0";
        if (outcome.Length == 1 && char.IsAsciiDigit(outcome[0])) return (int)verdict == outcome[0] - '0' ? null : $"the verdict is {(int)verdict}, not {outcome}";
        if (verdict != Verdict.Allowed) return $"the command is refused with verdict {(int)verdict}";

        if (outcome == "?") return $"it comes to {BoardPicture.Write(board)}";
        if (outcome.StartsWith("counts ")) return CompareCounts(outcome[7..], resolver);
        if (WallOutcome().Match(outcome) is { Success: true } wall)
        {
            var (one, other) = (BoardPicture.ReadCell(map, wall.Groups[2].Value), BoardPicture.ReadCell(map, wall.Groups[3].Value));
            var left = Math.Abs(one - other) == map.Column ? board.Walls[Math.Max(one, other)].Up : board.Walls[Math.Max(one, other)].Left;
            return left == outcome[5] - '0' ? null : $"the wall has {left} points left, not {outcome[5]}";
        }
        var parts = BoardPicture.SplitOutsideBrackets(outcome);
        if (parts.TrueForAll(part => part == "board empty" || part.EndsWith(" gone")))
        {
            var left = parts.Where(part => !(part == "board empty" ? IsEmpty(board) : IsGone(board, part[..^5]))).ToList();
            return left.Count == 0 ? null : $"not true: {string.Join(", ", left)}; the board is {BoardPicture.Write(board)}";
        }
        var (expected, actual) = (BoardPicture.Write(Build(BoardPicture.Read(outcome)).Board), BoardPicture.Write(board));
        return expected == actual ? null : $"expected {expected}\n     but got {actual}";
    }

    static string? CompareCounts(string counts, Resolver resolver)
    {
        foreach (var count in counts.Split(',', StringSplitOptions.TrimEntries))
        {
            var kind = BoardPicture.Read(count[..1]).Pieces[0];
            var expected = int.Parse(count[1..], CultureInfo.InvariantCulture);
            var actual = resolver.Tally[StandardKinds.Table.Number(int.Parse(kind, CultureInfo.InvariantCulture))];
            if (actual != expected) return $"{actual} of '{count[0]}' were destroyed, not {expected}";
        }
        return null;
    }

    static bool IsEmpty(Board board) => !board.Pieces.ToArray().Any(piece => piece.Exists);

    static bool IsGone(Board board, string word)
    {
        if (!PieceWords.TryTarget(word, out var target)) throw new LevelException($"'{word}' is the name of nothing");
        if (target == PieceIds.Wall) return board.Walls.ToArray().All(wall => wall.Up + wall.Left == 0);
        return !board.Pieces.ToArray().Concat(board.Coverings.ToArray()).Concat(board.Floors.ToArray()).Any(thing => board.Kinds[thing.Kind].CollectId == target);
    }
}
