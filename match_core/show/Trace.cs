namespace MatchCore;

/// <summary>What one beat of a trace tells. The comments name what its fields hold.</summary>
public enum BeatKind : byte
{
    /// <summary>The player's two pieces change places. Id, Other: the pieces; Cell, To: where they were; Value: 1 for two rainbows.</summary>
    Swap,
    /// <summary>A step was paid. Value: steps left.</summary>
    Step,
    /// <summary>A wave of matches and blasts begins. Value: its number.</summary>
    Wave,
    /// <summary>Things are hit together. Type: crash type; Cell: centre; Other: the beat that causes it, -1 for none; Value: distance from there; Id: 1 for a match of the player's own pieces.</summary>
    Impact,
    /// <summary>The impact destroys something. Id; Cell, To: its lower right and upper left one; Type: its layer; Value: 1 for pieces that the view counts as the impact's own.</summary>
    Gone,
    /// <summary>The impact takes a point. Id, Cell; Value: points left.</summary>
    Hurt,
    /// <summary>A wall changes. Id, Cell; Value: points above; Other: points on the left.</summary>
    WallHurt,
    /// <summary>Something counts for a goal. Id, Cell; Type: the goal's number; Other: 1 when it is a point and not the thing itself.</summary>
    Counted,
    /// <summary>A cell is papered. Id, Cell.</summary>
    Papered,
    /// <summary>Something goes off. Id; Cell; To: where its partner lay; Type: crash type; Other: the beat that set it off, -1 for none; Value: the second rainbow.</summary>
    Fire,
    /// <summary>A piece that the rainbow's beam reaches. Id, Cell.</summary>
    Beam,
    /// <summary>Two pieces merge into what goes off. Id: the new one; Type: its kind; Cell; Other, Value: the old ones.</summary>
    Merge,
    /// <summary>A plane takes off. Id; Cell; To: where it will land, -1 for nowhere; Type: the load that goes off there.</summary>
    Flight,
    /// <summary>A blast shakes something beside it that stays. Id, Cell; To: where the blast passes it; Other: the fire; Value: distance from there.</summary>
    Shaken,
    /// <summary>A plane lands. Other: its flight beat; Cell.</summary>
    Strike,
    /// <summary>A new object on the board. Id; Type: kind; Cell; Value: how it appears (the create type of the messages).</summary>
    Born,
    /// <summary>One object takes the place of another. Id: the old one; Other: the new one; Type: kind; Cell; Value: how it appears; To: the flight that brings it, -1 for none.</summary>
    Turned,
    /// <summary>A piece falls by a cell. Id; Cell, To; Value: round.</summary>
    Fall,
    /// <summary>A new piece falls onto its first cell. Id; Type: kind; To; Value: round.</summary>
    Enter,
    /// <summary>All pieces have come to rest.</summary>
    Settled,
    /// <summary>No move was possible: the pieces are shuffled. One beat, then a Placed beat for each piece.</summary>
    Shuffle,
    /// <summary>A shuffled or exchanged piece. Id; Cell: its new cell; To: its old one.</summary>
    Placed,
    /// <summary>The exchange item changes two pieces. As for a swap.</summary>
    Exchange,
    /// <summary>What only a kind's own rule can show. Id, Cell, To, Value as it says; Type: the kind; Other: the impact that it belongs to, -1 for none.</summary>
    Own,
    /// <summary>Coins for a special of the bonus. Cell; Value: coins; Other: all coins so far.</summary>
    Coins,
}

public struct Beat
{
    public BeatKind Kind;
    public short Type;
    public int Id, Cell, To, Other, Value;
}

/// <summary>Everything that a command or a wave did, in the order in which it was worked out. It knows causes but no time.</summary>
public sealed class Trace
{
    Beat[] beats = new Beat[1024];

    public int Count { get; private set; }

    public ref Beat this[int number] => ref beats[number];

    /// <summary>Where something has ended a line of a blast, by the beat of its fire.</summary>
    public List<(int Fire, int Cell)> Stops { get; } = [];

    public void Clear()
    {
        Count = 0;
        Stops.Clear();
    }

    /// <summary>The number of the new beat.</summary>
    public int Add(BeatKind kind, int id = 0, int cell = Layout.Nowhere, int to = Layout.Nowhere, int other = -1, int value = 0, int type = 0)
    {
        if (Count == beats.Length) Array.Resize(ref beats, Count * 2);
        beats[Count] = new Beat { Kind = kind, Type = (short)type, Id = id, Cell = cell, To = to, Other = other, Value = value };
        return Count++;
    }
}
