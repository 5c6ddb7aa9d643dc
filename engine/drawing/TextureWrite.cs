using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine.Drawing;

/// <summary>Rows of pixels as the card wants them: the lowest first, x and y counted from the lower left, and blue before green and red.</summary>
/// <param name="Halvings">How often the whole picture was halved to get this copy; 0 is the picture itself.</param>
readonly record struct TextureWrite(int X, int Y, int Width, int Height, PixelBlock Pixels, int Halvings = 0)
{
    const int MostHalvings = 3;   // more would mix neighbours of an atlas

    public bool IsWhole(Texture texture) => Halvings > 0 || Width == texture.Width && Height == texture.Height;

    /// <summary>The picture and its mipmaps. The card does not make them, since pictures are read on worker threads, and a software card would hold up the frame.</summary>
    public TextureWrite[] WithSmallerCopies()
    {
        var copies = new List<TextureWrite>(MostHalvings + 1) { this };
        while (copies[^1] is { Halvings: < MostHalvings } last && last.Width * last.Height > 1) copies.Add(last.Halve());
        return [.. copies];
    }

    /// <summary>Some columns of the whole picture, in place of it.</summary>
    public TextureWrite Cut(Columns columns)
    {
        var (left, width) = (columns.From >> Halvings, (columns.To >> Halvings) - (columns.From >> Halvings));
        if (width == Width) return this;
        var part = new PixelBlock(width * Height * 4);
        for (var row = 0; row < Height; row++) Pixels.Bytes.Slice((row * Width + left) * 4, width * 4).CopyTo(part.Bytes[(row * width * 4)..]);
        Pixels.Dispose();
        return this with { Width = width, Pixels = part };
    }

    /// <summary>The same picture at half the size, the next mipmap; each pixel mixes four.</summary>
    public TextureWrite Halve()
    {
        var (width, height) = (Math.Max(Width / 2, 1), Math.Max(Height / 2, 1));
        var half = new PixelBlock(width * height * 4);
        var from = MemoryMarshal.Cast<byte, uint>(Pixels.Bytes);
        var to = MemoryMarshal.Cast<byte, uint>(half.Bytes);
        var right = Width > 1 ? 1 : 0;
        for (var y = 0; y < height; y++)
        {
            var lower = from.Slice(y * 2 * Width, Width);
            var upper = Height > 1 ? from.Slice((y * 2 + 1) * Width, Width) : lower;
            var x = 0;
            for (; x <= width - Vector128<uint>.Count; x += Vector128<uint>.Count)
                Mix(lower[(x * 2)..], upper[(x * 2)..]).CopyTo(to[(y * width + x)..]);
            for (; x < width; x++)
                to[y * width + x] = Mix(lower[x * 2], lower[x * 2 + right], upper[x * 2], upper[x * 2 + right]);
        }
        return new TextureWrite(0, 0, width, height, half, Halvings + 1);
    }

    /// <summary>Four colours at once, each from two of the lower and two of the upper row.</summary>
    static Vector128<uint> Mix(ReadOnlySpan<uint> lower, ReadOnlySpan<uint> upper)
    {
        var everyOther = Vector128.Create(0x00ff00ffu);
        var even = Neighbours(lower, upper, everyOther, shift: 0);
        var odd = Neighbours(lower, upper, everyOther, shift: 8);
        return even & everyOther | (odd & everyOther) << 8;
    }

    static Vector128<uint> Neighbours(ReadOnlySpan<uint> lower, ReadOnlySpan<uint> upper, Vector128<uint> channels, int shift)
    {
        var left = (Vector128.Create(lower) >> shift & channels) + (Vector128.Create(upper) >> shift & channels);
        var right = (Vector128.Create(lower[4..]) >> shift & channels) + (Vector128.Create(upper[4..]) >> shift & channels);
        var (first, second) = (left.AsUInt64(), right.AsUInt64());
        return Vector128.Narrow(first + (first >> 32), second + (second >> 32)) + Vector128.Create(0x00020002u) >> 2;
    }

    /// <summary>The middle of four colours; two channels are worked out at a time.</summary>
    static uint Mix(uint a, uint b, uint c, uint d)
    {
        const uint everyOther = 0x00ff00ff, rounding = 0x00020002;
        var even = (a & everyOther) + (b & everyOther) + (c & everyOther) + (d & everyOther) + rounding;
        var odd = (a >> 8 & everyOther) + (b >> 8 & everyOther) + (c >> 8 & everyOther) + (d >> 8 & everyOther) + rounding;
        return even >> 2 & everyOther | (odd >> 2 & everyOther) << 8;
    }
}

/// <summary>Bytes beside the collector's heap. Pictures are large, and what is left of them would lie there until a collection that quiet frames never cause.</summary>
/// <param name="isClear">All of it is 0, which costs little: the system has such memory.</param>
sealed unsafe class PixelBlock(int length, bool isClear = false) : IDisposable
{
    const int Large = 1 << 22;   // bytes

    readonly void* start = isClear ? NativeMemory.AllocZeroed((nuint)length) : NativeMemory.Alloc((nuint)length);

    ~PixelBlock() => NativeMemory.Free(start);

    /// <summary>Whoever made it writes it again and again, which saves the system from finding new memory each time: only <see cref="Free"/> ends it.</summary>
    public bool IsKept { get; init; }

    public nint Start => (nint)start;
    public Span<byte> Bytes => new(start, length);

    /// <summary>Turns the order of the rows around.</summary>
    public void Flip(int rowLength)
    {
        var row = new byte[rowLength];
        for (int low = 0, high = length - rowLength; low < high; low += rowLength, high -= rowLength)
        {
            var lower = Bytes.Slice(low, rowLength);
            var upper = Bytes.Slice(high, rowLength);
            lower.CopyTo(row);
            upper.CopyTo(lower);
            row.CopyTo(upper);
        }
    }

    public void Dispose()
    {
        if (!IsKept) Free();
    }

    /// <summary>Taking much memory back keeps the system busy for half a frame, so another thread waits for that.</summary>
    public void Free()
    {
        GC.SuppressFinalize(this);
        if (length < Large) NativeMemory.Free(start);
        else ThreadPool.UnsafeQueueUserWorkItem(static start => NativeMemory.Free((void*)start), Start, preferLocal: false);
    }
}
