/*
 * Turns one line of text into a board, a single command and a list of expectations, and returns a
 * message for each that fails. Run cuts the line into fields, has BoardPicture read the board,
 * builds a position and lets Command play on it through a Resolver. Compare then looks at the same
 * resolver once per outcome, so the outcomes describe the state after the command and do not
 * influence each other. A line that cannot be understood throws a LevelException instead of
 * counting as a difference.
 */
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
                                      After a refused command it is the board as it was.
          board empty                 no piece is left
          box gone                    nothing of that name is left (box, rope, jelly, ice, wall, drop item)
          counts a 2, b 2, 1 1        how many of each were destroyed (1 to 5: boxes that began with these points). What is not named is not looked at.
          wall 1 between (1,1) and (2,1)     the points that are left of a wall, 0 for none
          ?                           whatever comes out is printed
          2                           the verdict on a drag that is refused: 0 no event at all, 1 the partner cannot move,
          no event                    2 no match, 4 a wall. A refused drag must leave the board as it was and cost no step.
        A remark that ends with a colon and a blank may stand before an outcome, one that begins with # and a blank behind the last.
        Empty lines and those that begin with # are skipped. Example:
          abcd cdab aabc ; (2,2) to (2,1) ; three in a row: ...d abcb cdbc ; counts a 3   # the b comes up
        """;

    /// <summary>
    /// Both places are captured under the one name "cell", in order of appearance. Only the second
    /// may be negative, so that a drag over the edge, as (0,0) to (-1,0), can be written.
    /// </summary>
    [GeneratedRegex(@"^(?<word>tap|remove|cross|exchange|drag|swap|)\s*(?<cell>\(?\d+,\s*\d+\)?)(\s*(to|and|with|->|)\s*(?<cell>\(?-?\d+,\s*-?\d+\)?))?$", RegexOptions.IgnoreCase)]
    private static partial Regex CommandText();

    /// <summary>
    /// Makes "(2, 1)" into "(2,1)": blanks separate the rows of a board, and the patterns for walls
    /// and additions allow none inside a cell.
    /// </summary>
    [GeneratedRegex(@"(?<=\([-\d,\s]*)\s+(?=[-\d,\s]*\))")]
    private static partial Regex BlanksInCell();

    // On a board of a single column a # between blanks is a cell.
    [GeneratedRegex(@"(?<=^\s*[^\s;]{2}.*;.*;.*)\s#(\s.*)?$")]
    private static partial Regex RemarkAtEnd();

    /// <summary>
    /// At most four digits, so parsing the count cannot overflow.
    /// </summary>
    [GeneratedRegex(@"^(?<symbol>[a-fHVOPRK1-5])\s*(?<count>\d{1,4})$")]
    private static partial Regex CountText();

    [GeneratedRegex(@"^wall (\d) between (\(\d+,\d+\)) and (\(\d+,\d+\))$")]
    private static partial Regex WallOutcome();

    /// <summary>What differs from the expected outcomes; nothing when all is as it should be.</summary>
    public static List<string> Run(string line, KindTable kinds)
    {
        // The remark goes before the split, or a semicolon inside it would start another outcome.
        // Empty fields are dropped, so a semicolon at the end does no harm.
        var fields = BlanksInCell().Replace(RemarkAtEnd().Replace(line.Replace("`", "").Replace('\t', ' '), ""), "").Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        if (fields.Length < 3) throw new LevelException("a check is: board ; command ; outcome");

        var map = BoardPicture.Read(fields[0], kinds);
        var position = Build(map, kinds);
        var resolver = new Resolver(position);
        // Taken before the command, because the resolver changes this very position.
        var (before, steps) = (BoardPicture.Write(position.Board), position.Steps);
        var verdict = Command(resolver, map, fields[1]);
        var differences = fields.Skip(2).Select(outcome => Compare(outcome, resolver, map, verdict)).OfType<string>().ToList();

        if (verdict == Verdict.Allowed) return differences;
        if (BoardPicture.Write(position.Board) is var after && after != before) differences.Add($"the refused command changed the board to {after}");
        if (position.Steps != steps) differences.Add("the refused command cost a step");
        return differences;
    }

    /// <summary>
    /// Expected boards go through here too, so both sides of a comparison are set up alike.
    /// </summary>
    static Position Build(MapRow map, KindTable kinds) => StartBoard.Build(new Level(map, kinds, new StartOrder(0, 1)));

    static Verdict Command(Resolver resolver, MapRow map, string command)
    {
        var match = CommandText().Match(command);
        var places = match.Groups["cell"].Captures.Select(cell => BoardPicture.ReadPlace(cell.Value)).ToArray();
        var cells = Array.ConvertAll(places, place => BoardPicture.CellAt(map, place));
        // Only the first cell has to be on the board; a drag may hand Layout.Nowhere to Swap as
        // its second. A command that was not recognised has no cells and falls through to the last
        // case below.
        if (cells is [Layout.Nowhere, ..]) throw new LevelException($"'{command}' lies outside the board");
        // Neighbours are judged by their places, not their cell numbers: on a board of three
        // columns cells 2 and 3 follow each other but lie in different rows.
        return (match.Groups["word"].Value.ToLowerInvariant(), cells.Length) switch
        {
            ("tap", 1) => Done(resolver.Tap(cells[0])),
            ("remove", 1) => Done(resolver.Use(Item.SpotRemove, cells[0])),
            ("cross", 1) => Done(resolver.Use(Item.CrossRemove, cells[0])),
            ("exchange", 2) => Done(resolver.Use(Item.Exchange, cells[1], cells[0])),
            ("" or "drag" or "swap", 2) => Math.Abs(places[0].X - places[1].X) + Math.Abs(places[0].Y - places[1].Y) == 1
                ? resolver.Swap(cells[0], cells[1]) : throw new LevelException($"'{command}': the cells are no neighbours"),
            _ => throw new LevelException($"'{command}' is no command, as '(2,2) to (2,1)' and 'tap (1,2)' are"),
        };

        // A tap or item that does nothing counts as refused, so Run also checks that board and
        // steps are unchanged.
        static Verdict Done(bool done) => done ? Verdict.Allowed : Verdict.Ignored;
    }

    static string? Compare(string outcome, Resolver resolver, MapRow map, Verdict verdict)
    {
        // Marks such as a:r2 have no blank after the colon and are therefore not taken for a
        // remark.
        var remark = outcome.IndexOf(": ", StringComparison.Ordinal);
        if (remark >= 0) outcome = outcome[(remark + 2)..];
        var board = resolver.Position.Board;

        if (outcome == "no event") outcome = "0";
        // A lone digit is read as a verdict, so a board of one box cannot be expected in this
        // form.
        if (outcome.Length == 1 && char.IsAsciiDigit(outcome[0])) return (int)verdict == outcome[0] - '0' ? null : $"the verdict is {(int)verdict}, not {outcome}";

        // Returned as a difference, so that the board gets printed.
        if (outcome == "?") return $"it comes to {BoardPicture.Write(board)}";
        if (outcome.StartsWith("counts ")) return CompareCounts(outcome[7..], resolver);
        if (WallOutcome().Match(outcome) is { Success: true } wall)
        {
            // A wall belongs to the later of its two cells, as Up or Left, just as BoardPicture
            // stores it. The column is tested first because on a board of one column the cell
            // below is also only 1 further on.
            var (one, other) = (BoardPicture.ReadCell(map, wall.Groups[2].Value), BoardPicture.ReadCell(map, wall.Groups[3].Value));
            var left = Math.Abs(one - other) == map.Column ? board.Walls[Math.Max(one, other)].Up : board.Walls[Math.Max(one, other)].Left;
            return left == outcome[5] - '0' ? null : $"the wall has {left} points left, not {outcome[5]}";
        }
        // Several such claims may be joined by commas, but as soon as one part is something else
        // the whole outcome is read as a board.
        var parts = BoardPicture.SplitOutsideBrackets(outcome);
        if (parts.TrueForAll(part => part == "board empty" || part.EndsWith(" gone")))
        {
            var left = parts.Where(part => !(part == "board empty" ? IsEmpty(board) : IsGone(board, part[..^5]))).ToList();
            return left.Count == 0 ? null : $"not true: {string.Join(", ", left)}; the board is {BoardPicture.Write(board)}";
        }
        // The expected text is built and written out again, so different spellings compare equal:
        // "a, rope 2 on (0,0)" and "a:r2" both become a:r2.
        var (expected, actual) = (BoardPicture.Write(Build(BoardPicture.Read(outcome, board.Kinds), board.Kinds).Board), BoardPicture.Write(board));
        return expected == actual ? null : $"expected {expected}\n     but got {actual}{(verdict == Verdict.Allowed ? "" : $" (refused with verdict {(int)verdict})")}";
    }

    static string? CompareCounts(string counts, Resolver resolver)
    {
        foreach (var count in counts.Split(',', StringSplitOptions.TrimEntries))
        {
            if (CountText().Match(count) is not { Success: true } match) throw new LevelException($"'{count}' is no count, as 'a 3' is");
            // Reading the symbol as a board of one cell yields its id: a becomes 50001, which the
            // kind table turns into the index of the tally.
            var kind = BoardPicture.Read(match.Groups["symbol"].Value, resolver.Position.Board.Kinds).Pieces[0];
            var expected = int.Parse(match.Groups["count"].Value, CultureInfo.InvariantCulture);
            var actual = resolver.Tally[resolver.Position.Board.Kinds.Number(int.Parse(kind, CultureInfo.InvariantCulture))];
            if (actual != expected) return $"{actual} of '{count[0]}' were destroyed, not {expected}";
        }
        return null;
    }

    /// <summary>
    /// Coverings and floors may remain; only pieces are looked at.
    /// </summary>
    static bool IsEmpty(Board board) => !board.Pieces.ToArray().Any(piece => piece.Exists);

    static bool IsGone(Board board, string word)
    {
        if (!board.Kinds.TryTarget(word, out var target)) throw new LevelException($"'{word}' is the name of nothing");
        // Walls are not things with a kind, so their points are added up instead. Other words are
        // sought by collect id in all three layers.
        if (target == PieceIds.Wall) return board.Walls.ToArray().All(wall => wall.Up + wall.Left == 0);
        return !board.Pieces.ToArray().Concat(board.Coverings.ToArray()).Concat(board.Floors.ToArray()).Any(thing => board.Kinds[thing.Kind].CollectId == target);
    }
}
