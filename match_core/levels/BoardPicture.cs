/*
 * Translates between a line of text and a board, in both directions. Read takes the rows first,
 * filling the lists of a MapRow with one entry per cell, and then lets Add and AddThing overwrite
 * single entries with what stands after the commas. Write goes the other way from a live Board,
 * but gives only pieces, coverings and floors. BoardCheck compares boards by that text, so a
 * change to what Write prints changes what counts as equal.
 */
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace MatchCore;

/// <summary>A small board in one line of text, for checks: <c>abcd cdab aabc, wall between (1,1) and (2,1)</c>.</summary>
/// <remarks><see cref="Notation"/> explains it to its users.</remarks>
public static partial class BoardPicture
{
    public const string Notation = """
        A board is its rows from top to bottom, separated by blanks, one symbol a cell:
          a b c d e f   colours (red, yellow, blue, green, pink, sea)
          H V           line bombs that clear the row (H) or the column (V)
          O P R         area bomb, paper plane, rainbow
          1 to 5        a box with that many points
          K             a drop item
          .             an empty cell         #  no cell at all         =  a hole: no piece, but pieces fall through
        Behind the symbol, each after a colon, what else is on the cell: a letter and its points. No number means 1,
        but where a box follows it has to be written: a:r12 is a red piece under a rope, then a box with 2 points.
          :r :j         covered by a rope (r1, r2) or by jelly (j1 to j5)
          :i :w         on ice (i1 to i5), on a cell that is papered
          :A to :F      a box of that colour          :d  a box that falls
          Example: a:r2:i1 is a red piece under a rope with 2 points, on ice with 1 point; 2:B is a yellow box with 2 points.
        The same can be written behind the rows, after a comma, and so can what has no symbol:
          rope 2 on (0,1)       jelly on (0,1)        ice 2 under (0,1)     wallpaper under (0,1)
          exit (1,2)            wall 2 between (1,1) and (2,1)              portal (0,3) to (2,0)
          born abK at (0,0)     these pieces are born at that cell, in this order, and no others; without it nothing is born
          target a 3            an open goal, for boards on which planes choose
        Cells are (x,y) from (0,0) at the top left.
        """;

    const string PieceSymbols = "abcdefHVOPRK";

    /// <summary>
    /// Runs parallel to PieceSymbols, and both directions look up by the shared index: H is at 6
    /// and so is PieceIds.Row. A new symbol needs an entry at the same place in both, and in the
    /// count pattern of BoardCheck if it is to be counted.
    /// </summary>
    static readonly int[] PieceKinds =
        [50001, 50002, 50003, 50004, 50005, 50006, PieceIds.Row, PieceIds.Column, PieceIds.Area, PieceIds.Plane, PieceIds.Rainbow, PieceIds.DropItem];

    /// <summary>
    /// The alternatives share their group names, so Add can read "cell" or "points" without knowing
    /// which one matched. Points on a covering, floor or wall have a single digit; whatever does
    /// not fit goes on to AddThing.
    /// </summary>
    [GeneratedRegex("^(?:"
        + @"(?:(?<what>rope|jelly|ice|wallpaper) ?)?(?<points>\d)? ?(?:on|under) (?<cell>\(\d+,\d+\))"
        + @"|(?<what>exit) (?<cell>\(\d+,\d+\))"
        + @"|(?:a )?(?<what>wall) ?(?<points>\d)? between (?<cell>\(\d+,\d+\)) and (?<other>\(\d+,\d+\))"
        + @"|(?<what>portal) (?<cell>\(\d+,\d+\)) to (?<other>\(\d+,\d+\))"
        + @"|(?<what>born) (?<queue>\w+) at (?<cell>\(\d+,\d+\))"
        + @"|(?<what>target) (?<queue>\w) (?<points>\d+)"
        + ")$")]
    private static partial Regex Addition();

    public static MapRow Read(string text, KindTable kinds)
    {
        var parts = SplitOutsideBrackets(text);
        var rows = parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ReadRow).ToList();
        // Cells are numbered row after row, so a shorter row would shift all that follow. A text
        // without rows is refused here as well.
        if (rows.Count == 0 || rows.Any(row => row.Count != rows[0].Count)) throw new LevelException($"the rows of '{parts[0]}' are not equally long");

        var map = new MapRow { Row = rows.Count, Column = rows[0].Count, MaxStep = 99 };
        // Every list gets exactly one entry per cell, so that a cell number is a valid index into
        // each of them.
        foreach (var cell in rows.SelectMany(row => row))
        {
            map.Board.Add(cell.Symbol switch { '#' => PieceIds.Void, '=' => PieceIds.Hole, _ => PieceIds.FirstTile });
            map.Pieces.Add(cell.Piece);
            map.Floor.Add(cell.Floor);
            map.Coverings.Add(cell.Covering);
            map.Collects.Add(0);
            map.Drops.Add(new MapRow.Birth(0));
            map.Walls.Add(default);
            map.Portal.Add(default);
        }
        // Must follow the loop, as additions replace entries by index. The later one wins: "a:r1,
        // rope 2 on (0,0)" leaves a rope with 2 points.
        foreach (var addition in parts.Skip(1)) Add(map, addition, kinds);
        return map;
    }

    /// <summary>
    /// A comma splits unless a closing bracket comes after it with no opening one between: in "ab,
    /// rope on (0,1)" the first comma does, the second does not.
    /// </summary>
    public static List<string> SplitOutsideBrackets(string text) => [.. Regex.Split(text, @",(?![^(]*\))").Select(part => part.Trim())];

    static List<(char Symbol, string Piece, string Floor, string Covering)> ReadRow(string row)
    {
        var cells = new List<(char Symbol, string Piece, string Floor, string Covering)>();
        for (var at = 0; at < row.Length;)
        {
            var symbol = row[at++];
            var (piece, floor, covering) = (PieceOf(symbol), "", "");
            while (at + 1 < row.Length && row[at] == ':')
            {
                var mark = row[at + 1];
                at += 2;
                // Takes one digit at most, and only behind r, j and i. In a:r12 the rope gets the
                // 1, and the 2 starts the next cell.
                var points = mark is 'r' or 'j' or 'i' && at < row.Length && char.IsAsciiDigit(row[at]) ? row[at++] - '0' : 1;
                // Ropes with 1 and 2 points are 60001 and 60002, and jelly follows directly from
                // 60003. The box marks further down work out the id from the symbol, which must be
                // 1 to 5: 2:B gives 50120 + 5 + 2 = 50127.
                if (mark == 'r') covering = Text(60000 + points);
                else if (mark == 'j') covering = Text(60002 + points);
                else if (mark == 'i') floor = Text(40000 + points);
                else if (mark == 'w') floor = Text(PieceIds.Wallpaper);
                else if (mark == 'd') piece = Text(50080 + symbol - '0');
                else if (mark is >= 'A' and <= 'F') piece = Text(50120 + (mark - 'A') * 5 + symbol - '0');
                else throw new LevelException($"':{mark}' is no mark for a cell");
            }
            cells.Add((symbol, piece, floor, covering));
        }
        return cells;
    }

    static string PieceOf(char symbol)
    {
        // All three hold no piece; Read tells them apart by what it puts into map.Board.
        if (symbol is '.' or '#' or '=') return "-1";
        if (symbol is >= '1' and <= '5') return Text(50010 + symbol - '0');
        var known = PieceSymbols.IndexOf(symbol);
        return known >= 0 ? Text(PieceKinds[known]) : throw new LevelException($"'{symbol}' is no symbol for a cell; 'MatchBot boards' lists them all");
    }

    static void Add(MapRow map, string addition, KindTable kinds)
    {
        var match = Addition().Match(addition);
        if (!match.Success)
        {
            AddThing(map, addition, kinds);
            return;
        }
        // A missing number means 1, as in "rope on (0,1)".
        var points = match.Groups["points"].Success ? int.Parse(match.Groups["points"].Value, CultureInfo.InvariantCulture) : 1;
        var queue = match.Groups["queue"].Value;
        // Handled before the cells are read, because a target names none.
        if (match.Groups["what"].Value == "target")
        {
            map.Target.Add(new(int.Parse(PieceOf(queue[0]), CultureInfo.InvariantCulture), points));
            return;
        }
        var cell = ReadCell(map, match.Groups["cell"].Value);
        var other = match.Groups["other"].Success ? ReadCell(map, match.Groups["other"].Value) : cell;
        switch (match.Groups["what"].Value)
        {
            case "": goto case "ice";   // "ice 2 under (0,1), 1 under (1,1)"
            case "rope": map.Coverings[cell] = Text(60000 + points); break;
            case "jelly": map.Coverings[cell] = Text(60002 + points); break;
            case "ice": map.Floor[cell] = Text(40000 + points); break;
            case "wallpaper": map.Floor[cell] = Text(PieceIds.Wallpaper); break;
            case "exit": map.Collects[cell] = 1; break;
            // Both ends carry the same number, made from the first cell and counted from 1. On a
            // board of three columns "portal (0,3) to (2,0)" gives cells 9 and 2 the number 10.
            case "portal": (map.Portal[cell], map.Portal[other]) = (new(1, cell + 1), new(2, cell + 1)); break;
            case "born": map.Drops[cell] = new MapRow.Birth(1) { FirstDrop = [.. queue.Select(PieceOf)] }; break;
            default:
                // Sorting makes the order in which the cells are named irrelevant. With four
                // columns, (1,1) and (2,1) are cells 5 and 6, so the wall is the Left of 6. The
                // column comes first for boards one cell wide, where a difference of 1 means
                // below.
                var (first, second) = (Math.Min(cell, other), Math.Max(cell, other));
                if (second - first == map.Column) map.Walls[second] = map.Walls[second] with { Up = points };
                else if (second - first == 1) map.Walls[second] = map.Walls[second] with { Left = points };
                else throw new LevelException($"'{addition}': the cells are no neighbours");
                break;
        }
    }

    [GeneratedRegex(@"^curtain (?<word>[a-z ]+) (?<count>\d{1,4})$")]
    private static partial Regex Wanted();

    [GeneratedRegex(@"^(?<thing>.+) (?:on|under) (?<cell>\(\d+,\d+\))$")]
    private static partial Regex OnCell();

    /// <summary>
    /// The last resort for additions the fixed pattern does not know: names from the kind table,
    /// then goals for a curtain. What fits neither is an error.
    /// </summary>
    static void AddThing(MapRow map, string addition, KindTable kinds)
    {
        if (OnCell().Match(addition) is { Success: true } match && kinds.CellText(match.Groups["thing"].Value) is { } text)
        {
            // The id stands before the first colon and decides the layer; the whole text, with
            // what follows the colon, goes into the map.
            var kind = kinds.Of(int.Parse(text.Split(':')[0], CultureInfo.InvariantCulture));
            var things = kind.Layer switch { Layer.Floor => map.Floor, Layer.Covering => map.Coverings, _ => map.Pieces };
            things[ReadCell(map, match.Groups["cell"].Value)] = text;
        }
        else if (Wanted().Match(addition) is { Success: true } curtain && kinds.TryTarget(curtain.Groups["word"].Value, out var target))
            map.CurtainTargetList.Add(new(target, int.Parse(curtain.Groups["count"].Value, CultureInfo.InvariantCulture)));
        else throw new LevelException($"'{addition}' is nothing that a board can have");
    }

    /// <summary>
    /// For text that must name a real cell; CellAt answers Layout.Nowhere instead and leaves the
    /// decision to its caller.
    /// </summary>
    public static int ReadCell(MapRow map, string text) =>
        CellAt(map, ReadPlace(text)) is var cell and not Layout.Nowhere ? cell : throw new LevelException($"{text} lies outside the board");

    public static (int X, int Y) ReadPlace(string text)
    {
        // A number too big for an int becomes 32767, so the place is reported as outside the board
        // rather than failing in the parser. The text must hold two numbers, which the patterns of
        // the callers see to.
        var numbers = text.Trim('(', ')').Split(',').Select(part => int.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : short.MaxValue).ToArray();
        return (numbers[0], numbers[1]);
    }

    /// <summary>
    /// On four columns (2,1) is cell 2 + 1 * 4 = 6. X needs its own check, because (4,0) would
    /// otherwise land on the first cell of the next row.
    /// </summary>
    public static int CellAt(MapRow map, (int X, int Y) place) =>
        place.X >= 0 && place.X < map.Column && place.Y >= 0 && place.Y < map.Row ? place.X + place.Y * map.Column : Layout.Nowhere;

    /// <summary>The board as it stands, in the notation with marks.</summary>
    public static string Write(Board board)
    {
        // Walls, portals, exits and births do not appear in the text, which is why a wall has an
        // outcome of its own in BoardCheck. Things without a mark appear in angle brackets, which
        // Read does not accept.
        var text = new StringBuilder();
        for (var cell = 0; cell < board.Layout.Count; cell++)
        {
            if (cell > 0 && board.Layout.X(cell) == 0) text.Append(' ');
            if (!board.Layout.Playable[cell])
            {
                text.Append(board.Layout.Hole[cell] ? '=' : '#');
                continue;
            }
            WritePiece(text, board.Pieces[cell], board.Piece(cell));
            var (covering, floor) = (board.Coverings[cell], board.Floors[cell]);
            // The points are written even when they are 1, so a rope given as :r comes out as :r1.
            if (covering.Exists) text.Append(board.Kinds[covering.Kind].Id switch { < 60003 => ":r", < 60008 => ":j", var id => $":<{board.Kinds.WordOf(id)}>" }).Append(covering.Points);
            // Wallpaper without points left counts as no floor at all.
            if (!floor.Exists || floor.Points == 0 && board.Kinds[floor.Kind].Id == PieceIds.Wallpaper) continue;
            text.Append(board.Kinds[floor.Kind].Id switch { PieceIds.Wallpaper => ":w", < 40010 => $":i{floor.Points}", var id => $":<{board.Kinds.WordOf(id)}>" });
        }
        return text.ToString();
    }

    static void WritePiece(StringBuilder text, Thing piece, PieceKind kind)
    {
        // A box shows the points it has now, not those its id began with: a 50013 that was hit
        // once prints 2, the same as a fresh 50012. That lets an expected board be written without
        // knowing how the box started.
        var id = kind.Id;
        var known = Array.IndexOf(PieceKinds, id);
        if (!piece.Exists) text.Append('.');
        else if (known >= 0) text.Append(PieceSymbols[known]);
        else if (id is >= 50011 and <= 50015 or >= 50081 and <= 50085 or >= 50121 and <= 50150) text.Append(piece.Points);
        else text.Append('<').Append(kind.Name.Split(' ')[0]).Append(piece.Points).Append('>');
        if (id is >= 50081 and <= 50085) text.Append(":d");
        // Five ids belong to each colour: 50127 gives 6 / 5 = 1, the letter B, the reverse of what
        // ReadRow does.
        if (id is >= 50121 and <= 50150) text.Append(':').Append((char)('A' + (id - 50121) / 5));
    }

    static string Text(int id) => id.ToString(CultureInfo.InvariantCulture);
}
