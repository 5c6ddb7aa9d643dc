namespace MatchCore;

/// <summary>The order of events within one tick. The view depends on it: a piece must be claimed before it crashes, and exist before it is named.</summary>
public enum Slot
{
    Swap, Steps, StopSwap, Land, Points, Collect, Explode, Flight, Hit, Crash, Combo, Replace, Create, ReplaceCreated, ExplodeCreated, FlyCreated, CrashCreated, Fall, Coins, Finish, State,
}

/// <summary>What falls due. <see cref="Due"/> says what its numbers mean.</summary>
public enum DueKind : byte
{
    /// <summary>An event that is written already.</summary>
    Message,
    /// <summary>The level's state changes or is reported again. Number: the state, 0 to say only whether the board is at rest.</summary>
    State,
    /// <summary>From now on a piece is seen on this cell. Number: its id.</summary>
    Place,
    /// <summary>Events that hold counts, and are written when they are told. Number: which of them.</summary>
    Claims, Taking, Combo, Account,
}

public struct Due
{
    public DueKind Kind;
    public bool IsStable;
    public short Cell;
    public int Number;
    internal int Offset, Length;
}

/// <summary>All that is still to be told, by tick. More can be added while some of it is told.</summary>
public sealed class Timeline(Layout layout)
{
    const int OrderBits = 19;

    readonly EventWriter writer = new(layout);
    long[] keys = new long[8192];
    Due[] entries = new Due[8192];
    int count, next;

    public bool IsEmpty => next == count;

    public void Clear()
    {
        writer.Wire.Clear();
        count = next = 0;
    }

    /// <summary>The event that is written next belongs to this tick.</summary>
    public EventWriter At(long tick, Slot slot)
    {
        Add(tick, slot, default);
        return writer;
    }

    /// <summary>The level's state changes or is reported again, and with it perhaps whether the board is at rest.</summary>
    public void ChangeState(long tick, LevelState state, bool isStable = false) => Add(tick, Slot.State, new Due { Kind = DueKind.State, Number = (int)state, IsStable = isStable });

    /// <summary>From this tick on the piece is seen on the cell.</summary>
    public void Place(long tick, int id, int cell) => Add(tick, Slot.Land, new Due { Kind = DueKind.Place, Number = id, Cell = (short)cell });

    /// <summary>Something that is written when it is told.</summary>
    public void Call(long tick, Slot slot, DueKind kind, int number = 0) => Add(tick, slot, new Due { Kind = kind, Number = number });

    void Add(long tick, Slot slot, Due entry)
    {
        Seal();
        if (count == keys.Length)
        {
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref entries, count * 2);
        }
        keys[count] = (tick << 5 | (long)slot) << OrderBits;
        entry.Offset = writer.Wire.Length;
        entries[count++] = entry;
    }

    void Seal()
    {
        if (count > 0 && entries[count - 1] is { Kind: DueKind.Message, Length: 0 }) entries[count - 1].Length = writer.Wire.Length - entries[count - 1].Offset;
    }

    /// <summary>Brings what was written into the order of time.</summary>
    public void Sort()
    {
        Seal();
        for (var at = next; at < count; at++) keys[at] = keys[at] >> OrderBits << OrderBits | (uint)(at - next);   // what was written first comes first
        keys.AsSpan(next, count - next).Sort(entries.AsSpan(next, count - next));
    }

    /// <summary>The next thing to tell, if its tick has come.</summary>
    public bool TryTake(long tick, out Due due)
    {
        due = default;
        if (next == count || keys[next] >> OrderBits + 5 > tick) return false;
        due = entries[next++];
        return true;
    }

    public ReadOnlyMemory<byte> MessageOf(in Due due) => writer.Wire.Slice(due.Offset, due.Length);
}
