namespace MatchCore;

/// <summary>The commands by their numbers in the messages.</summary>
public enum CommandKind
{
    None = 0, Start = 101, CollectAll = 102, LoadFinished = 103, Move = 106, Swap = 107, ButtonMove = 108, ButtonUp = 109, ButtonDown = 110,
    GetSwapList = 111, Trigger = 112, UseTool = 113, ForceWin = 114, ButtonClear = 115, ManualReload = 118, GetDropHints = 119,
    Boosters = 120, AddSteps = 121, UseItem = 122, PieceCollected = 123, JumpSuccess = 126, StreakGifts = 127,
}

/// <summary>A command as it came. What its numbers mean depends on its kind.</summary>
/// <param name="Kind">What to do.</param>
/// <param name="SentAt">The tick in which a replayed command was first given; -1 for one that comes from the player.</param>
/// <param name="A">The first number: a coordinate, id, direction, flag or item.</param>
/// <param name="B">The second.</param>
/// <param name="C">The third.</param>
/// <param name="D">The fourth.</param>
/// <param name="E">The fifth.</param>
/// <param name="Order">The start command's contents.</param>
public readonly record struct Command(CommandKind Kind, long SentAt, int A = 0, int B = 0, int C = 0, int D = 0, int E = 0, StartOrder? Order = null)
{
    /// <summary>The command's message for the record. Touches have none: they are recorded as the moves that they make.</summary>
    public byte[]? Body { get; private init; }

    /// <summary>It moves nothing, so a board at rest stays at rest.</summary>
    public bool OnlyAsks => Kind is CommandKind.GetSwapList or CommandKind.GetDropHints;

    /// <summary>Decodes a message of the game; a <see cref="InvalidDataException"/> tells that it is none.</summary>
    public static Command Read(ReadOnlySpan<byte> message)
    {
        var (sentAt, kind) = (-1L, CommandKind.None);
        ReadOnlySpan<byte> body = default, content = default;
        var reader = new WireReader(message);
        while (reader.Next(out var tag))
        {
            if (tag == 1) sentAt = ReadHead(reader.Bytes());
            else if (tag == 2) content = ReadBody(body = reader.Bytes(), out kind);
            else reader.Skip();
        }
        if (kind == CommandKind.Start) return new(kind, sentAt, Order: ReadOrder(content)) { Body = body.ToArray() };
        Span<int> numbers = stackalloc int[8];
        numbers.Clear();
        ReadNumbers(kind, content, numbers);
        return new(kind, sentAt, numbers[0], numbers[1], numbers[2], numbers[3], numbers[4]) { Body = IsRecorded(kind) ? body.ToArray() : null };
    }

    static bool IsRecorded(CommandKind kind) => kind is CommandKind.CollectAll or CommandKind.LoadFinished or CommandKind.ForceWin or CommandKind.ManualReload
        or CommandKind.Boosters or CommandKind.AddSteps or CommandKind.UseItem or CommandKind.PieceCollected or CommandKind.JumpSuccess or CommandKind.StreakGifts;

    static long ReadHead(ReadOnlySpan<byte> head)
    {
        var tick = 0L;
        var reader = new WireReader(head);
        while (reader.Next(out var tag))
        {
            if (tag == 1) tick = reader.Long();
            else reader.Skip();
        }
        return tick;
    }

    static ReadOnlySpan<byte> ReadBody(ReadOnlySpan<byte> body, out CommandKind kind)
    {
        kind = CommandKind.None;
        var reader = new WireReader(body);
        if (!reader.Next(out var tag)) return default;
        kind = (CommandKind)tag;
        return reader.Bytes();
    }

    /// <summary>Every number stands at the place of its field; cells, the only messages within commands, take two places each.</summary>
    static void ReadNumbers(CommandKind kind, ReadOnlySpan<byte> content, Span<int> numbers)
    {
        var reader = new WireReader(content);
        while (reader.Next(out var tag))
        {
            var place = kind == CommandKind.UseItem && tag > 1 ? tag * 2 - 3 : tag - 1;   // an item is followed by two cells
            if (place > 6) reader.Skip();
            else if (reader.Width == Width.Varint) numbers[place] = reader.Int();
            else (numbers[place], numbers[place + 1]) = ReadCell(reader.Bytes());
        }
    }

    static (int X, int Y) ReadCell(ReadOnlySpan<byte> cell)
    {
        var (x, y) = (0, 0);
        var reader = new WireReader(cell);
        while (reader.Next(out var tag))
        {
            if (tag == 1) x = reader.Int();
            else if (tag == 2) y = reader.Int();
            else reader.Skip();
        }
        return (x, y);
    }

    static StartOrder ReadOrder(ReadOnlySpan<byte> content)
    {
        const int tutorial = 3;
        var (map, seed, battle, useB, bombs, player) = (0, 0u, "", false, 0, 0);
        var (type, helps, followsPlay, change) = (0, false, false, 0);
        List<int> tools = [], buffs = [], sections = [], danger = [], lastChance = [];
        var reader = new WireReader(content);
        while (reader.Next(out var tag))
        {
            switch (tag)
            {
                case 1: map = reader.Int(); break;
                case 2: seed = (uint)reader.Int(); break;
                case 3: reader.Ints(tools); break;
                case 4: battle = reader.Text(); break;
                case 5: useB = reader.Bool(); break;
                case 6: bombs = reader.Int(); break;
                case 7: reader.Ints(buffs); break;
                case 8: type = reader.Int(); break;
                case 9: player = reader.Int(); break;
                case 10: helps = reader.Bool(); break;
                case 11: followsPlay = reader.Bool(); break;
                case 12: reader.Ints(sections); break;
                case 13: reader.Ints(danger); break;
                case 14: reader.Ints(lastChance); break;
                case 15: change = reader.Int(); break;
                default: reader.Skip(); break;
            }
        }
        var order = new StartOrder(map, seed) { BattleId = battle, UseB = useB, BombChance = bombs, PlayerTag = player, Tools = tools, Buffs = buffs };
        if (type == tutorial) return order;   // the same for everybody
        order = order with { HelpsPlayer = helps, Change = change };
        return followsPlay ? order with { DropSections = sections, DangerDrops = danger, LastChanceDrops = lastChance } : order;
    }
}
