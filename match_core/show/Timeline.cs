namespace MatchCore;

/// <summary>The order of events within one tick. The view depends on it: a piece must be claimed before it crashes, and exist before it is named.</summary>
public enum Slot
{
    Swap, Steps, StopSwap, Land, Points, Collect, Explode, Flight, Hit, Crash, Combo, Replace, Create, ReplaceCreated, ExplodeCreated, FlyCreated, CrashCreated, Fall, Coins, Finish, State,
}

/// <summary>All that is still to be told, by tick.</summary>
public sealed class Timeline(Layout layout)
{
    struct Entry
    {
        public int Offset, Length;
        public sbyte State;     // a change of the level's state instead of an event; -1 for none
        public bool IsStable;
    }

    readonly EventWriter writer = new(layout, 1 << 19);   // the bonus of a level that is won early is the longest thing to tell
    long[] keys = new long[8192];
    Entry[] entries = new Entry[8192];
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
        Add(tick, slot, new Entry { State = -1 });
        return writer;
    }

    /// <summary>The level's state changes or is reported again, and with it perhaps whether the board is at rest. No state only tells the latter.</summary>
    public void ChangeState(long tick, LevelState state, bool isStable = false) => Add(tick, Slot.State, new Entry { State = (sbyte)state, IsStable = isStable });

    void Add(long tick, Slot slot, Entry entry)
    {
        Seal();
        if (count == keys.Length)
        {
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref entries, count * 2);
        }
        keys[count] = tick << 24 | (long)slot << 19;
        entry.Offset = writer.Wire.Length;
        entries[count++] = entry;
    }

    void Seal()
    {
        if (count > 0 && entries[count - 1].Length == 0) entries[count - 1].Length = writer.Wire.Length - entries[count - 1].Offset;
    }

    /// <summary>Brings what was written into the order of time.</summary>
    public void Sort()
    {
        Seal();
        for (var at = next; at < count; at++) keys[at] |= (uint)(at - next);   // what was written first comes first
        keys.AsSpan(next, count - next).Sort(entries.AsSpan(next, count - next));
    }

    /// <summary>The next thing to tell, if its tick has come.</summary>
    public bool TryTake(long tick, out ReadOnlyMemory<byte> message, out LevelState? state, out bool isStable)
    {
        (message, state, isStable) = (default, null, false);
        if (next == count || keys[next] >> 24 > tick) return false;
        ref readonly var entry = ref entries[next++];
        if (entry.State >= 0) (state, isStable) = ((LevelState)entry.State, entry.IsStable);
        else message = writer.Wire.Slice(entry.Offset, entry.Length);
        return true;
    }
}
