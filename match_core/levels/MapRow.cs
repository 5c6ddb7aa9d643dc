/*
 * Holds one level as plain lists and numbers, and reads a whole table of levels from tagged binary
 * fields. ReadTable takes the outer message apart and hands the bytes of each level to Read, which
 * fills one MapRow by field number and passes nested messages on to small readers. Each of these
 * runs its own WireReader over its own span and answers every tag with one read or one Skip, so
 * that the reader stands at the next tag. LevelPicture fills the same class from text, so both
 * sources must agree on what the values mean.
 */
namespace MatchCore;

/// <summary>One level as the map table holds it: the columns that the core acts on, under the table's names.</summary>
/// <remarks>Lists with one entry per cell are ordered by x + y * <see cref="Column"/>; an empty list means that no cell has such a thing.</remarks>
public sealed class MapRow
{
    /// <summary>
    /// A field that the table leaves out stays 0, whereas LevelPicture starts Star, LevelModel and
    /// MinDropUpperlimit at 1. LevelPicture writes LevelModel as 1 for normal, 2 for coins and 3
    /// for hidden.
    /// </summary>
    public int Id, DropHint, Diff, Star, Row, Column, MaxStep, MinDropUpperlimit, LevelModel, LevelGuideId;
    public string Name = "";
    public readonly List<int> Board = [];
    /// <summary>
    /// Cell texts are an id, or an id with arguments such as "40101:0,2". As LevelPicture writes
    /// them, "" in Pieces leaves the cell to any colour and "-1" starts it empty; a thing over four
    /// cells has its text on the lower right one only.
    /// </summary>
    public readonly List<string> Pieces = [], Floor = [], Coverings = [];
    public readonly List<Goal> Target = [];
    public readonly List<Birth> Drops = [];
    /// <summary>
    /// LevelPicture fills the first three from its lines colours, beginners and experts; it leaves
    /// ItemsPoolB empty.
    /// </summary>
    public readonly List<Share> ItemsPool = [], SprogItemsPool = [], SupperItemsPool = [], ItemsPoolB = [];
    /// <summary>
    /// In levels from a picture, DropItemIndexes has 1 for a source and Collects has 1 for an exit,
    /// with 0 elsewhere. DropDirectionS gets a 0, meaning down, for each cell, but only if the
    /// level has a portal.
    /// </summary>
    public readonly List<int> PiecesB = [], DropItemIndexes = [], Collects = [], DropDirectionS = [];
    public readonly List<List<int>> DropItemPools = [];
    public readonly List<Passage> Portal = [];
    public readonly List<Edges> Walls = [];
    public readonly List<Aim> RocketTargetPrioritys = [];
    public readonly List<Box> QuestionBox = [];

    /// <summary>What opens each curtain; the first entry belongs to the first kind of curtain.</summary>
    public readonly List<Goal> CurtainTargetList = [];

    /// <summary>The kinds of all that can come to lie on the board: what the map puts there, what that holds, and what is born for anybody.</summary>
    public IEnumerable<int> KindsIn(KindTable table) =>
        Pieces.Concat(Floor).Concat(Coverings).Concat(Drops.SelectMany(static birth => birth.FirstDrop)).Distinct().SelectMany(Level.NumbersIn)
            .Concat(QuestionBox.SelectMany(static box => box.Contents).Select(static content => content.Kind))
            .Concat(Born.Select(static share => share.Id))
            .Concat(DropItemPools.SelectMany(static items => items))
            .Where(id => table.Number(id) > 0).Distinct();

    /// <summary>
    /// Joins the pools whatever the Type of the birth or the skill of the player, so KindsIn covers
    /// everybody. Ids can repeat here, and 0 for "nothing" can occur; KindsIn does the filtering.
    /// </summary>
    IEnumerable<Share> Born =>
        Drops.SelectMany(static birth => birth.SpecialPool.Concat(birth.SpecialCoveringsPool))
            .Concat(ItemsPool).Concat(SprogItemsPool).Concat(SupperItemsPool).Concat(ItemsPoolB);

    /// <summary>
    /// Id is what a thing counts for when collected, as PieceWords.TryTarget finds it, which can
    /// differ from the id of the piece.
    /// </summary>
    public readonly record struct Goal(int Id, int Count);

    /// <summary>
    /// Probability is a weight relative to the rest of the pool, not a percentage: with 10, 10, 10
    /// and 5, the last one has 5 of 35, or one in seven.
    /// </summary>
    public readonly record struct Share(int Id, int Probability);

    /// <summary>Type 1: the level's pool is born here; 2: the cell's own pool. What stands in the queue comes first.</summary>
    public sealed record Birth(int Type)
    {
        /// <summary>
        /// "born coin + red x3" gives the weights 1 and 3 here, and Type 2 with them.
        /// </summary>
        public List<Share> SpecialPool { get; init; } = [];
        /// <summary>
        /// Id 0 stands for no covering: "rope 1 + nothing x4" has the weights 1 and 4, so one piece
        /// in five is covered.
        /// </summary>
        public List<Share> SpecialCoveringsPool { get; init; } = [];
        /// <summary>
        /// These are cell texts like those in Pieces, not bare ids, so they can carry arguments.
        /// </summary>
        public List<string> FirstDrop { get; init; } = [];
    }

    /// <summary>Type 1: what falls leaves here; 2: it arrives here. The two ends share an id.</summary>
    public readonly record struct Passage(int Type, int Id);

    /// <summary>Points of the walls on a cell's top and left edge.</summary>
    public readonly record struct Edges(int Up, int Left);

    /// <summary>What planes look for before all else: a kind of target, or the kinds or cells that are listed.</summary>
    public sealed record Aim(int Type)
    {
        public List<int> Kinds { get; init; } = [];
        public List<(int X, int Y)> Cells { get; init; } = [];
    }

    /// <summary>What a question box throws out: of each kind so many, onto random cells (0), birth places (1) or the cells that are given (2).</summary>
    public sealed record Box(int Number)
    {
        public List<Content> Contents { get; init; } = [];

        /// <summary>
        /// Levels from a picture always have Places 0 and no Cells.
        /// </summary>
        public sealed record Content(int Kind, int Count, int Places)
        {
            public List<(int X, int Y)> Cells { get; init; } = [];
        }
    }

    public static Dictionary<int, MapRow> ReadTable(ReadOnlySpan<byte> table)
    {
        var rows = new Dictionary<int, MapRow>();
        var reader = new WireReader(table);
        while (reader.Next(out var tag))
        {
            if (tag != 1)
            {
                reader.Skip();
                continue;
            }
            var row = Read(reader.Bytes());
            // The indexer lets a later row with the same id replace the earlier one, where Add
            // would throw. A row without an id lands under 0.
            rows[row.Id] = row;
        }
        return rows;
    }

    /// <summary>
    /// Lists grow in the order of the bytes, and that order alone ties an entry to its cell. A list
    /// that isn't empty therefore needs an entry for cells without the thing too, or all later ones
    /// shift. Of a single value that occurs twice, the last one counts.
    /// </summary>
    static MapRow Read(ReadOnlySpan<byte> bytes)
    {
        var row = new MapRow();
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            // The numbers are the table's field numbers. A wrong one raises no error by itself if
            // the field is unknown: its value is skipped, and the row keeps its 0 or empty list.
            switch (tag)
            {
                case 1: row.Id = reader.Int(); break;
                case 2: row.Name = reader.Text(); break;
                case 8: row.DropHint = reader.Int(); break;
                case 9: row.Diff = reader.Int(); break;
                case 10: row.Star = reader.Int(); break;
                case 11: row.Row = reader.Int(); break;
                case 12: row.Column = reader.Int(); break;
                case 13: reader.Ints(row.Board); break;
                case 14: row.Pieces.Add(reader.Text()); break;
                case 15: row.Floor.Add(reader.Text()); break;
                case 17: row.Coverings.Add(reader.Text()); break;
                case 18: row.MaxStep = reader.Int(); break;
                case 19: row.Target.Add(Pair<Goal>(reader.Bytes(), (id, count) => new(id, count))); break;
                case 20: row.Drops.Add(ReadBirth(reader.Bytes())); break;
                case 21: row.ItemsPool.Add(ReadShare(reader.Bytes())); break;
                // Each pool comes wrapped in a message of its own, which keeps the pools apart;
                // its ids are in field 1.
                case 26: row.DropItemPools.Add(Numbers(reader.Bytes(), 1)); break;
                case 27: reader.Ints(row.DropItemIndexes); break;
                case 28: row.LevelGuideId = reader.Int(); break;
                case 31: reader.Ints(row.PiecesB); break;
                case 33: row.ItemsPoolB.Add(ReadShare(reader.Bytes())); break;
                case 35: reader.Ints(row.Collects); break;
                case 36: reader.Ints(row.DropDirectionS); break;
                case 37: row.QuestionBox.Add(ReadBox(reader.Bytes())); break;
                case 39: row.SprogItemsPool.Add(ReadShare(reader.Bytes())); break;
                case 40: row.SupperItemsPool.Add(ReadShare(reader.Bytes())); break;
                case 55: row.RocketTargetPrioritys.Add(ReadAim(reader.Bytes())); break;
                case 71: row.Portal.Add(Pair<Passage>(reader.Bytes(), (type, id) => new(type, id))); break;
                case 186: row.MinDropUpperlimit = reader.Int(); break;
                case 187: row.CurtainTargetList.Add(ReadCurtain(reader.Bytes())); break;
                case 188: row.Walls.Add(Pair<Edges>(reader.Bytes(), (up, left) => new(up, left))); break;
                case 189: row.LevelModel = reader.Int(); break;
                default: reader.Skip(); break;
            }
        }
        return row;
    }

    static Share ReadShare(ReadOnlySpan<byte> bytes) => Pair<Share>(bytes, (id, weight) => new(id, weight));

    /// <summary>
    /// A number that is missing stays 0, so a cell with only a left wall of one point can come as
    /// field 2 alone and gives Edges(0, 1). Empty bytes still make an entry, (0, 0), which keeps
    /// the place of a cell without walls or portal.
    /// </summary>
    static T Pair<T>(ReadOnlySpan<byte> bytes, Func<int, int, T> make)
    {
        var (first, second) = (0, 0);
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            if (tag == 1) first = reader.Int();
            else if (tag == 2) second = reader.Int();
            else reader.Skip();
        }
        return make(first, second);
    }

    static List<int> Numbers(ReadOnlySpan<byte> bytes, int field)
    {
        var numbers = new List<int>();
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            if (tag == field) reader.Ints(numbers);
            else reader.Skip();
        }
        return numbers;
    }

    static Birth ReadBirth(ReadOnlySpan<byte> bytes)
    {
        var birth = new Birth(0);
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            switch (tag)
            {
                // The copy made by "with" shares its lists with the old record, so shares and
                // first drops read before the type are kept, and the fields may come in any order.
                case 1: birth = birth with { Type = reader.Int() }; break;
                case 2: birth.SpecialPool.Add(ReadShare(reader.Bytes())); break;
                case 3: birth.FirstDrop.Add(reader.Text()); break;
                case 4: birth.SpecialCoveringsPool.Add(ReadShare(reader.Bytes())); break;
                default: reader.Skip(); break;
            }
        }
        return birth;
    }

    /// <summary>
    /// Pair doesn't fit here, since a curtain has its id in field 2 and its count in field 3; field
    /// 1 is skipped.
    /// </summary>
    static Goal ReadCurtain(ReadOnlySpan<byte> bytes)
    {
        var (id, count) = (0, 0);
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            if (tag == 2) id = reader.Int();
            else if (tag == 3) count = reader.Int();
            else reader.Skip();
        }
        return new(id, count);
    }

    static Box ReadBox(ReadOnlySpan<byte> bytes)
    {
        var box = new Box(0);
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            // As with births, the copy keeps the same Contents list, so contents read before the
            // number aren't lost.
            if (tag == 1) box = box with { Number = reader.Int() };
            else if (tag == 2) box.Contents.Add(ReadContent(reader.Bytes()));
            else reader.Skip();
        }
        return box;
    }

    static Box.Content ReadContent(ReadOnlySpan<byte> bytes)
    {
        var content = new Box.Content(0, 0, 0);
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            switch (tag)
            {
                case 1: content = content with { Kind = reader.Int() }; break;
                case 2: content = content with { Count = reader.Int() }; break;
                case 3: content = content with { Places = reader.Int() }; break;
                // A coordinate that is left out is read as 0, the first column or row.
                case 4: content.Cells.Add(Pair(reader.Bytes(), static (x, y) => (x, y))); break;
                default: reader.Skip(); break;
            }
        }
        return content;
    }

    static Aim ReadAim(ReadOnlySpan<byte> bytes)
    {
        var aim = new Aim(0);
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            switch (tag)
            {
                case 1: aim = aim with { Type = reader.Int() }; break;
                // Ints adds to the list it is given, so Kinds is filled in place and needs no copy
                // of the record, unlike Type.
                case 2: reader.Ints(aim.Kinds); break;
                case 3: aim.Cells.Add(Pair(reader.Bytes(), (x, y) => (x, y))); break;
                default: reader.Skip(); break;
            }
        }
        return aim;
    }
}
