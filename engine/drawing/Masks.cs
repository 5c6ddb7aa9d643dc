namespace Engine.Drawing;

/// <summary>What a draw call has to do with masks, a bit for each mask: the shape that it draws, and where it may be seen.</summary>
readonly record struct MaskState(byte Shapes, byte Heeds, byte Inside);

/// <summary>The open masks of a picture. Each has a channel of the card's picture of masks to itself until its renderer closes it.</summary>
sealed class Masks
{
    public const int Most = 4;
    const byte All = (1 << Most) - 1;

    readonly byte[] bits = new byte[Most];
    int count;
    byte used, wipe;

    public MaskState State { get; private set; }

    public void Push()
    {
        if (count == Most) throw new InvalidOperationException($"{Most} masks are open already. Close one before the next begins.");
        if (used == All) Reuse();
        var bit = (byte)(~used & (used + 1));   // the lowest that is free
        used |= bit;
        bits[count++] = bit;
        State = State with { Shapes = bit };
    }

    public void Use(bool inside)
    {
        var bit = bits[count - 1];
        State = new MaskState(0, (byte)(State.Heeds | bit), (byte)(State.Inside & ~bit | (inside ? bit : 0)));
    }

    public void Pop()
    {
        var bit = bits[--count];
        State = new MaskState(0, (byte)(State.Heeds & ~bit), (byte)(State.Inside & ~bit));
    }

    public void CloseAll()
    {
        count = 0;
        State = default;
    }

    public void Clear()
    {
        CloseAll();
        used = wipe = 0;
    }

    /// <summary>The bits to wipe before the next draw call, told once.</summary>
    public byte TakeWipe()
    {
        var taken = wipe;
        wipe = 0;
        return taken;
    }

    void Reuse()
    {
        used = 0;
        for (var i = 0; i < count; i++) used |= bits[i];
        wipe = (byte)(~used & All);
    }
}
