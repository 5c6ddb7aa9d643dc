namespace MatchCore;

/// <summary>One of the level's streams of random numbers. Copying the value copies where it stands.</summary>
/// <remarks>Each kind of choice has its own stream, so that a change in one rule does not shift all the others.</remarks>
public struct Stream(uint seed, int number)
{
    ulong state = seed * 0xD1342543DE82EF95UL + (ulong)number;   // not the step below: neighbouring seeds would give the same numbers, shifted

    public uint Next()
    {
        state += 0x9E3779B97F4A7C15UL;
        var mixed = (state ^ (state >> 30)) * 0xBF58476D1CE4E5B9UL;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBUL;
        return (uint)((mixed ^ (mixed >> 31)) >> 32);
    }

    /// <summary>A number from 0 to below the bound, all equally likely.</summary>
    public int Below(int bound)
    {
        var product = (ulong)Next() * (uint)bound;
        if ((uint)product >= (uint)bound) return (int)(product >> 32);
        var unfair = (uint)-bound % (uint)bound;   // the few lowest products that would favour some numbers
        while ((uint)product < unfair) product = (ulong)Next() * (uint)bound;
        return (int)(product >> 32);
    }
}
