using System.Globalization;

namespace MatchCore;

/// <summary>Reads a level from the text picture in which people design it.</summary>
/// <remarks>
/// <code>
/// # What is new here, for the next designer.
/// steps       24
/// targets     box all, red 15
/// colours     red, yellow, blue, green 5
/// difficulty  exam
///
/// board
/// . o o o o .
/// o o 2 2 o o
///     - -
/// o o o|o o o
///
/// legend
/// 2  box 2
/// </code>
/// A cell is one symbol with a blank behind it: <c>o</c> is a cell with any colour, <c>.</c> is no cell; the legend explains all others.
/// Walls are drawn between the cells: <c>|</c> and <c>-</c> with one point, <c>!</c> and <c>=</c> with two.
/// The words of a legend line are separated by commas: pieces, floors and coverings by their names (<see cref="PieceWords"/>),
/// "nothing" for a cell that starts empty if no piece can fall into it, and what the cell itself does: "hole", "exit", "source" (drop items are born here),
/// "birth" (pieces are born here; without any, the topmost cell of each column is such a cell), "leave 1" and "arrive 1" for the ends of portal 1,
/// "first plane + red" for what is born here first, "born coin + red x3" for all that is ever born here, red three times as often as coins,
/// and "born under rope 1 + nothing x4" for what covers every fifth piece that comes to rest where it was born.
/// Some things need more: <c>vacuum (red 8 right 5)</c> takes 8 red ones and then drives 5 cells to the right, <c>flowerpot 2 (up 3)</c> grows a vine of 3 cells,
/// <c>drop box 3 (1 plane)</c> throws planes, <c>question box 2 (1)</c> holds the first <c>contents</c>. What covers four cells is drawn on all of them.
/// Settings for them: <c>belt (2,3) to (6,3) to (6,6)</c> names a belt's corners from the head on, <c>curtain red 12</c> what opens the first curtain,
/// <c>contents plane 2, rainbow 1</c> what is in a box, and <c>kind coins</c> makes a level that cannot be lost.
/// Lines <c>beginners red 20, yellow, blue</c> and <c>experts ...</c> give players of that skill colours of their own.
/// The <c>difficulty</c> says what the level is on the road: <see cref="Difficulty"/> has the words, and <c>MatchBot levels</c> tells whether it is that.
/// A line <c>guide 101</c> names the first step of the tutorial that the level begins with.
/// </remarks>
public sealed class LevelPicture
{
    const int UsualWeight = 10, FirstCurtain = 60008, Vacuum = 50411;

    readonly string file;
    readonly KindTable kinds;
    readonly MapRow map = new() { Star = 1, LevelModel = 1, MinDropUpperlimit = 1 };
    readonly List<(int Line, string Text)> cells = [];
    readonly Dictionary<char, (int Line, string Words)> legend = [];
    readonly List<(int Line, string Corners)> belted = [];
    (int Line, string Text) targets;
    int belts;
    int line;

    LevelPicture(string file, KindTable kinds) => (this.file, this.kinds) = (file, kinds);

    /// <summary>The map row of a level file; the file's name is the level's number.</summary>
    public static MapRow Load(string path, KindTable kinds) => Read(Path.GetFileName(path), File.ReadAllText(path), kinds);

    public static MapRow Read(string file, string text, KindTable kinds)
    {
        var picture = new LevelPicture(file, kinds);
        picture.ReadLines(text);
        picture.BuildCells();
        picture.BuildTargets();
        picture.LeaveOutUnused();
        return picture.map;
    }

    void ReadLines(string text)
    {
        var number = Path.GetFileNameWithoutExtension(file);
        map.Id = int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : throw Wrong("the file's name must be the level's number");
        map.Name = map.Id.ToString(CultureInfo.InvariantCulture);

        var section = "";
        foreach (var raw in text.Split('\n'))
        {
            line++;
            var content = raw.TrimEnd();
            if (content.Length == 0 || content.StartsWith('#')) continue;
            if (content is "board" or "legend") section = content;
            else if (section == "board") cells.Add((line, content));
            else if (section == "legend") AddToLegend(content);
            else ReadSetting(content);
        }
        if (map.MaxStep == 0) throw Wrong("the line 'steps' is missing");
        if (map.ItemsPool.Count == 0) throw Wrong("the line 'colours' is missing");
    }

    void ReadSetting(string content)
    {
        var (name, value) = content.IndexOf(' ') is > 0 and var gap ? (content[..gap], content[gap..].Trim()) : (content, "");
        switch (name)
        {
            case "steps": map.MaxStep = Number(value); break;
            case "targets": targets = (line, value); break;
            case "difficulty": map.Diff = Difficulty.Named(value)?.Grade ?? throw Wrong($"difficulty is one of {string.Join(", ", Difficulty.All.Select(static each => each.Name))}"); break;
            case "guide": map.LevelGuideId = Number(value); break;
            case "drop-items": map.MinDropUpperlimit = Number(value); break;
            case "belt": belted.Add((line, value)); break;
            case "curtain":
                foreach (var (word, count) in Counted(value)) map.CurtainTargetList.Add(new(TargetOf(word), Number(count)));
                break;
            case "contents":
                var contents = Counted(value).Select(thing => new MapRow.Box.Content(IdOf(thing.Word), Number(thing.Count), 0));
                map.QuestionBox.Add(new(map.QuestionBox.Count + 1) { Contents = [.. contents] });
                break;
            case "kind": map.LevelModel = value switch { "normal" => 1, "coins" => 2, "hidden" => 3, _ => throw Wrong("kind is normal, coins or hidden") }; break;
            case "colours": ReadColours(value, map.ItemsPool); break;
            case "beginners": ReadColours(value, map.SprogItemsPool); break;
            case "experts": ReadColours(value, map.SupperItemsPool); break;
            default: throw Wrong($"'{name}' is no setting; there are steps, targets, colours, beginners, experts, difficulty, drop-items, guide, belt, curtain, contents and kind");
        }
    }

    int TargetOf(string word) => kinds.TryTarget(word, out var target) ? target : throw Wrong($"'{word}' is nothing to collect");

    int IdOf(string word) => kinds.TryId(word, 0, out var id) ? id : throw Wrong($"'{word}' is no piece");

    void ReadColours(string value, List<MapRow.Share> pool)
    {
        foreach (var (word, weight) in Counted(value)) pool.Add(new(IdOf(word), weight == "" ? UsualWeight : Number(weight)));
    }

    void AddToLegend(string content)
    {
        if (content.Length < 3 || content[1] != ' ') throw Wrong("a legend line is a symbol, blanks and words");
        if (!legend.TryAdd(content[0], (line, content[2..].Trim()))) throw Wrong($"'{content[0]}' is explained twice");
    }

    void BuildCells()
    {
        var rows = cells.Where(row => !IsWallLine(row.Text)).ToList();
        if (rows.Count == 0) throw Wrong("the board is missing");
        map.Row = rows.Count;
        map.Column = (rows[0].Text.Length + 1) / 2;
        if (map.Row > Layout.MostCells || map.Column > Layout.MostCells) throw Wrong($"a board has at most {Layout.MostCells} x {Layout.MostCells} cells");

        var above = "";
        foreach (var (number, text) in cells)
        {
            line = number;
            if (IsWallLine(text))
            {
                above = text;
                continue;
            }
            if ((text.Length + 1) / 2 != map.Column) throw Wrong($"this row has {(text.Length + 1) / 2} cells, the first one {map.Column}");
            for (var x = 0; x < map.Column; x++) BuildCell(text[x * 2], x);
            for (var x = 0; x < map.Column; x++) map.Walls.Add(new(WallPoints(above, x * 2), WallPoints(text, x * 2 - 1)));
            above = "";
        }
        CheckCurtains();
        CheckPuzzles();
        JoinWide(map.Pieces, "-1");
        JoinWide(map.Coverings, "");
        foreach (var (number, corners) in belted)
        {
            line = number;
            AddBelt(corners);
        }
        if (map.Drops.All(birth => birth.Type == 0 && birth.FirstDrop.Count == 0)) map.Drops.Clear();
        if (map.Portal.Any(static end => end.Type > 0)) map.DropDirectionS.AddRange(new int[map.Board.Count]);   // down: the view shows portals where it knows their direction
        if (map.DropItemIndexes.Any(index => index > 0)) map.DropItemPools.Add([PieceIds.DropItem]);
        map.DropHint = map.Collects.Contains(1) ? 1 : 0;
    }

    static bool IsWallLine(string text) => text.All(symbol => symbol is ' ' or '-' or '=');

    static int WallPoints(string text, int at) => at < 0 || at >= text.Length ? 0 : text[at] switch { '|' or '-' => 1, '!' or '=' => 2, _ => 0 };

    void BuildCell(char symbol, int x)
    {
        var tile = (x + map.Board.Count / map.Column) % 2 == 0 ? PieceIds.FirstTile : PieceIds.SecondTile;
        var (piece, floor, covering) = ("", "", "");
        var birth = new MapRow.Birth(0);
        var (portal, source, exit) = (default(MapRow.Passage), 0, 0);

        var words = "";
        if (symbol == '.') tile = PieceIds.Void;
        else if (legend.TryGetValue(symbol, out var entry)) words = entry.Words;
        else if (symbol != 'o') throw Wrong($"the legend does not explain '{symbol}'");

        foreach (var part in words.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var (word, number) = Split(part);
            if (word == "any") { }
            else if (word == "nothing") piece = "-1";
            else if (word == "hole") tile = PieceIds.Hole;
            else if (word == "exit") exit = 1;
            else if (word == "source") source = 1;
            else if (word == "birth") birth = birth with { Type = Math.Max(birth.Type, 1) };
            else if (word == "leave") portal = new(1, Number(number));
            else if (word == "arrive") portal = new(2, Number(number));
            else if (part.StartsWith("born under ")) birth = birth with { Type = Math.Max(birth.Type, 1), SpecialCoveringsPool = Shares(part[11..]) };
            else if (part.StartsWith("born ")) birth = birth with { Type = 2, SpecialPool = Shares(part[5..]) };
            else if (part.StartsWith("first ")) birth = birth with { Type = Math.Max(birth.Type, 1), FirstDrop = [.. part[6..].Split('+').Select(name => Piece(name.Trim()))] };
            else
            {
                var id = Piece(part);
                var layer = KindOf(id).Layer;
                if (layer == Layer.Floor) floor = id;
                else if (layer == Layer.Covering) covering = id;
                else piece = id;
            }
        }
        map.Board.Add(tile);
        map.Pieces.Add(piece);
        map.Floor.Add(floor);
        map.Coverings.Add(covering);
        map.Drops.Add(birth);
        map.Portal.Add(portal);
        map.DropItemIndexes.Add(source);
        map.Collects.Add(exit);
    }

    string Piece(string part) => kinds.CellText(part) ?? throw Wrong($"'{part}' is no board object: tables/PieceTable.txt has no such name");

    /// <summary>"coin + red x3": kinds with their weights; "nothing" has the id 0.</summary>
    List<MapRow.Share> Shares(string list) => [.. list.Split(" + ").Select(entry =>
    {
        var (name, weight) = entry.LastIndexOf(" x") is > 0 and var gap ? (entry[..gap], Number(entry[(gap + 2)..])) : (entry, 1);
        return new MapRow.Share(name.Trim() == "nothing" ? 0 : KindOf(Piece(name.Trim())).Id, weight);
    })];

    /// <summary>A curtain hangs from one rod over a rectangle, and somebody must say what opens it.</summary>
    void CheckCurtains()
    {
        var curtains = Enumerable.Range(0, map.Coverings.Count)
            .Where(cell => map.Coverings[cell].Length > 0 && KindOf(map.Coverings[cell]).CollectId == FirstCurtain)
            .GroupBy(cell => map.Coverings[cell]);
        foreach (var curtain in curtains)
        {
            var name = kinds.WordOf(KindOf(curtain.Key).Id);
            var rows = curtain.Select(cell => cell / map.Column).ToHashSet();
            var columns = curtain.Select(cell => cell % map.Column).ToHashSet();
            if (curtain.Count() != (rows.Max() - rows.Min() + 1) * (columns.Max() - columns.Min() + 1)) throw Wrong($"{name} must cover a rectangle");
            if (KindOf(curtain.Key).Id - FirstCurtain >= map.CurtainTargetList.Count) throw Wrong($"nothing opens {name}: that needs a line such as 'curtain red 12'");
        }
    }

    /// <summary>A picture that lacks a piece never opens its cells.</summary>
    void CheckPuzzles()
    {
        var (gaps, pieces) = (Count(map.Coverings, "picture"), Count(map.Pieces, "puzzle piece"));
        if (gaps > pieces) throw Wrong($"the pictures take {gaps} puzzle pieces, and the board has {pieces}");

        int Count(List<string> layer, string word) => layer.Count(text => text is not ("" or "-1") && kinds.WordOf(KindOf(text).Id).StartsWith(word));
    }

    /// <summary>What covers four cells is drawn on all of them, and filed under the lower right one.</summary>
    void JoinWide(List<string> layer, string elsewhere)
    {
        for (var cell = 0; cell < layer.Count; cell++)
        {
            var text = layer[cell];
            if (text is "" or "-1" || !KindOf(text).Is(Trait.Wide)) continue;
            int[] parts = [cell, cell + 1, cell + map.Column, cell + map.Column + 1];
            if ((cell + 1) % map.Column == 0 || parts[3] >= layer.Count || parts.Any(part => layer[part] != text)) throw Wrong($"'{kinds.WordOf(KindOf(text).Id)}' must be drawn on two by two cells");
            foreach (var part in parts) layer[part] = elsewhere;
            layer[parts[3]] = "=" + text;   // done with
        }
        for (var cell = 0; cell < layer.Count; cell++) layer[cell] = layer[cell].TrimStart('=');
    }

    PieceKind KindOf(string text) => text.StartsWith('=') ? kinds[0] : kinds.Of(int.Parse(text.Split(':')[0], CultureInfo.InvariantCulture));

    /// <summary>"(2,3) to (6,3) to (6,6)": the corners of a belt, from its head on.</summary>
    void AddBelt(string corners)
    {
        var path = new List<int>();
        foreach (var (x, y) in corners.Split(" to ").Select(BoardPicture.ReadPlace))
        {
            var corner = BoardPicture.CellAt(map, (x, y));
            if (corner == Layout.Nowhere) throw Wrong($"({x},{y}) lies outside the board");
            while (path.Count > 0 && path[^1] != corner)
            {
                var (dx, dy) = (x - path[^1] % map.Column, y - path[^1] / map.Column);
                if (dx != 0 && dy != 0) throw Wrong("a belt runs straight from corner to corner");
                path.Add(path[^1] + Math.Sign(dx) + Math.Sign(dy) * map.Column);
            }
            if (path.Count == 0) path.Add(corner);
        }
        var belt = 40101 + belts++;
        for (var at = 0; at < path.Count; at++)
        {
            var next = at + 1 < path.Count ? path[at + 1] : path[0];
            var step = next - path[at];
            var direction = step == -map.Column ? 0 : step == map.Column ? 1 : step == -1 ? 2 : 3;
            map.Floor[path[at]] = $"{belt}:{(at == 0 ? 0 : at + 1 < path.Count ? 1 : 2)},{direction}";
        }
    }

    void BuildTargets()
    {
        line = targets.Line;
        foreach (var (word, count) in Counted(targets.Text ?? ""))
        {
            if (!kinds.TryTarget(word, out var target)) throw Wrong($"'{word}' is no target");
            if (map.CurtainTargetList.Exists(curtain => curtain.Id == target) || map.Pieces.Exists(text => text.StartsWith($"{Vacuum}:{target},")))
                throw Wrong($"'{word}' can't be a target, since a curtain or vacuum cleaner wants it: no piece flies to both");
            if (count != "all") map.Target.Add(new(target, Number(count)));
            else if (CountAtStart(target) is > 0 and var all) map.Target.Add(new(target, all));
            else throw Wrong($"nothing on the board counts as '{word}'; write how many there will be");
        }
        if (map.Target.Count is 0 or > 4) throw Wrong("a level has one to four targets");
    }

    /// <summary>The game keeps all levels in memory, and most have only a few of the things that a cell can have.</summary>
    void LeaveOutUnused()
    {
        LeaveOut(map.Walls, default);
        LeaveOut(map.Portal, default);
        LeaveOut(map.Floor, "");
        LeaveOut(map.Coverings, "");
        LeaveOut(map.Collects, 0);
        LeaveOut(map.DropItemIndexes, 0);
    }

    static void LeaveOut<T>(List<T> cells, T nothing) where T : IEquatable<T>
    {
        if (cells.TrueForAll(cell => cell.Equals(nothing))) cells.Clear();
    }

    int CountAtStart(int target)
    {
        if (target == PieceIds.Wallpaper) return CountBare();
        if (target == PieceIds.Wall) return map.Walls.Sum(static wall => Math.Sign(wall.Up) + Math.Sign(wall.Left));
        return map.Pieces.Concat(map.Floor).Concat(map.Coverings).Where(static text => text != "").Select(KindOf)
            .Sum(kind => kind.CollectId == target ? 1 : kind.PointCollectId == target ? kind.Points : 0);
    }

    /// <summary>Wallpaper counts where it isn't yet.</summary>
    int CountBare() => map.Floor.Where((floor, cell) => floor == "" && map.Board[cell] is not PieceIds.Void && !PieceIds.IsHole(map.Board[cell])).Count();

    static IEnumerable<(string Word, string Count)> Counted(string list) =>
        list.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(Split);

    /// <summary>"falling box 2" is a word and a number.</summary>
    static (string Word, string Number) Split(string part)
    {
        var gap = part.LastIndexOf(' ');
        var last = part[(gap + 1)..];
        return gap > 0 && (last == "all" || char.IsAsciiDigit(last[0])) ? (part[..gap].TrimEnd(), last) : (part, "");
    }

    int Number(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : throw Wrong($"'{text}' is no number");

    LevelException Wrong(string what) => new($"{file}({line}): {what}");
}

/// <summary>A level that cannot be read or played; the message names file and line where they are known.</summary>
public sealed class LevelException(string message) : Exception(message);
