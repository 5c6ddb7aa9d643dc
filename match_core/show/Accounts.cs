namespace MatchCore;

/// <summary>Everything that is counted for the player: goals, what curtains and vacuum cleaners collect, and what moves have broken.</summary>
/// <remarks>Moves that are told side by side count together. So that the numbers rise in the order in which they are seen, each is given when it is told.</remarks>
public sealed class Accounts(Level level, Timeline timeline)
{
    readonly record struct Claim(int Call, bool IsPoint, int Goal, int Id, int Cell, int Delay);
    readonly record struct Taking(int Call, EventKind Event, int By, int Wants, int Count, int Id);

    readonly List<Claim> claims = new(256);
    readonly List<Taking> takings = new(64);
    readonly int[] collected = new int[level.Goals.Length], tally = new int[level.Kinds.Count];
    int calls;
    readonly int[] combos = new int[16];   // the waves with groups of the latest chains, as far as they are told
    int chain;                  // a move that joins no other begins a new one
    int longest, blasts;        // the longest combo and the most blasts of a chain since the last account
    bool isOpen;                // a move is told whose account is still to come

    public void Clear()
    {
        claims.Clear();
        takings.Clear();
    }

    /// <summary>A move begins: how many of each kind it destroys.</summary>
    public void Open(ReadOnlySpan<int> destroyed)
    {
        isOpen = true;
        for (var kind = 0; kind < tally.Length; kind++) tally[kind] += destroyed[kind];
    }

    /// <summary>Things are claimed for their goals together, in one event.</summary>
    public int BeginClaims(long tick)
    {
        timeline.Call(tick, Slot.Collect, DueKind.Claims, ++calls);
        return calls;
    }

    /// <param name="call">The event to which it belongs.</param>
    /// <param name="counted">The beat that tells of it.</param>
    /// <param name="delay">How much later than the first of them it sets off.</param>
    public void AddClaim(int call, in Beat counted, int delay) => claims.Add(new(call, counted.Other == 1, counted.Type, counted.Id, counted.Cell, delay));

    /// <summary>Something on the board takes a thing in, as the so-manieth that it has.</summary>
    public void Take(EventKind kind, long tick, int by, int wants, int count, int id)
    {
        takings.Add(new(++calls, kind, by, wants, count, id));
        timeline.Call(tick, Slot.Collect, DueKind.Taking, calls);
    }

    public void BeginChain() => combos[++chain % combos.Length] = 0;

    /// <summary>A wave with groups bursts.</summary>
    public void AddCombo(long tick) => timeline.Call(tick, Slot.Combo, DueKind.Combo, chain);

    /// <summary>A chain has set off so many specials.</summary>
    public void NoteBlasts(int count) => blasts = Math.Max(blasts, count);

    /// <summary>Writes what is due now.</summary>
    public void Tell(in Due due, EventWriter events, Action send)
    {
        switch (due.Kind)
        {
            case DueKind.Claims: TellClaims(due.Number, events); break;
            case DueKind.Taking: TellTaking(due.Number, events); break;
            case DueKind.Combo: TellCombo(due.Number, events); break;
            default: Close(events, send); return;
        }
        send();
    }

    void TellCombo(int ofChain, EventWriter events)
    {
        var combo = ++combos[ofChain % combos.Length];
        longest = Math.Max(longest, combo);
        events.ComboAdd(combo);
    }

    void TellClaims(int call, EventWriter events)
    {
        var first = 0;
        while (claims[first].Call != call) first++;
        var end = first;
        events.BeginCollect(claims[first].IsPoint);
        for (; end < claims.Count && claims[end].Call == call; end++)
        {
            var (_, _, number, id, cell, delay) = claims[end];
            var goal = level.Goals[number];
            events.Collected(id, goal.Id, cell, ++collected[number], goal.Count, delay);
        }
        events.EndCollect();
        claims.RemoveRange(first, end - first);
    }

    /// <summary>Whatever is taken in first gets the lowest number of all that are on their way there.</summary>
    void TellTaking(int call, EventWriter events)
    {
        var (at, lowest) = (0, 0);
        while (takings[at].Call != call) at++;
        var told = takings[lowest = at];
        for (var other = 0; other < takings.Count; other++)
        {
            if (takings[other].Event == told.Event && takings[other].By == told.By && takings[other].Count < takings[lowest].Count) lowest = other;
        }
        events.Taken(told.Event, told.By, told.Wants, takings[lowest].Count, told.Id);
        takings[lowest] = takings[lowest] with { Count = told.Count };
        takings.RemoveAt(at);
    }

    /// <summary>The account of all moves since the last one. It comes when the board rests for the first time, before any shuffle.</summary>
    public void Close(EventWriter events, Action send)
    {
        if (!isOpen) return;
        isOpen = false;
        events.ComboFinish(longest);
        send();
        if (blasts > 0)
        {
            events.BlastsFinish(blasts);
            send();
        }
        events.CrashInfo(level.Kinds, tally);
        send();
        Array.Clear(tally);
        (longest, blasts) = (0, 0);
    }
}
