namespace VX.Core.QmCore.Common;

/// <summary>A source of random numbers that gives the same ones for the same seed: the Mersenne Twister MT19937.</summary>
public sealed class QmRandom
{
    const int Size = 624, Middle = 397;

    readonly uint[] state = new uint[Size];
    int next;

    /// <summary>A source that differs from run to run.</summary>
    public QmRandom() : this((uint)Random.Shared.NextInt64()) { }

    public QmRandom(uint seed) => ResetSeed(seed);

    public void ResetSeed(uint seed)
    {
        state[0] = seed;
        for (var i = 1u; i < Size; i++) state[i] = 1812433253 * (state[i - 1] ^ state[i - 1] >> 30) + i;
        next = Size;
    }

    public uint Get()
    {
        if (next == Size) Twist();
        var value = state[next++];
        value ^= value >> 11;
        value ^= value << 7 & 0x9D2C5680;
        value ^= value << 15 & 0xEFC60000;
        return value ^ value >> 18;
    }

    /// <summary>A number from min up to, but without, max.</summary>
    public int GetRanged(int min, int max) => (int)(min + Get() % (uint)(max - min));

    public bool GetBool() => (Get() & 1) == 0;

    /// <summary>True num times out of max.</summary>
    public bool GetBool(int num, int max) => (int)(Get() % (uint)max) < num;

    /// <summary>Fills the list with the numbers from 0 to n - 1 in random order.</summary>
    public void ReorderList(int n, List<int> output)
    {
        output.Clear();
        for (var i = 0; i < n; i++) output.Add(i);
        for (var i = n; i >= 2; i--)
        {
            var other = (int)(Get() % (uint)i);
            (output[i - 1], output[other]) = (output[other], output[i - 1]);
        }
    }

    void Twist()
    {
        for (var i = 0; i < Size; i++)
        {
            var mixed = state[i] & 0x80000000 | state[(i + 1) % Size] & 0x7FFFFFFF;
            state[i] = state[(i + Middle) % Size] ^ mixed >> 1 ^ (mixed & 1) * 0x9908B0DF;
        }
        next = 0;
    }
}
