using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Content;

namespace Engine.Navigation;

/// <summary>Where one can walk in a scene, as the content build has found out: a grid of square cells, row by row along x.</summary>
public sealed class NavMap
{
    /// <summary>The kind of a cell on which nobody stands.</summary>
    public const byte Closed = byte.MaxValue;

    /// <summary>The ways from a cell to its neighbours, round from +x by +z; those with odd numbers are diagonal.</summary>
    public static readonly (int X, int Z)[] Ways = [(1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0), (-1, -1), (0, -1), (1, -1)];

    public required NavGrid Grid { get; init; }

    /// <summary>The height of the ground in the middle of each cell.</summary>
    public required float[] Heights { get; init; }

    /// <summary>The <see cref="NavArea.Number"/> of each cell, or <see cref="Closed"/>.</summary>
    public required byte[] Kinds { get; init; }

    /// <summary>The ways that lead on from each cell, a bit each. A diagonal one does only where both ways round the corner do.</summary>
    public required byte[] Links { get; init; }

    public byte[] Write() =>
    [
        .. MemoryMarshal.AsBytes([Grid]), .. MemoryMarshal.AsBytes(Heights.AsSpan()), .. Kinds, .. Links,
    ];

    public static NavMap Read(ContentFile file)
    {
        var bytes = file.Bytes.AsSpan();
        var grid = MemoryMarshal.Read<NavGrid>(bytes);
        bytes = bytes[Marshal.SizeOf<NavGrid>()..];
        var heights = grid.Count * sizeof(float);
        return new NavMap
        {
            Grid = grid,
            Heights = MemoryMarshal.Cast<byte, float>(bytes[..heights]).ToArray(),
            Kinds = bytes.Slice(heights, grid.Count).ToArray(),
            Links = bytes.Slice(heights + grid.Count, grid.Count).ToArray(),
        };
    }
}

/// <summary>Where the cells of a map lie.</summary>
/// <param name="Corner">The x and z at which the first cell begins.</param>
/// <param name="Cell">The width of a cell.</param>
/// <param name="Clearance">How far closed cells reach beyond the things on them.</param>
/// <param name="Headroom">How much room was asked for above the ground.</param>
public readonly record struct NavGrid(Vector2 Corner, float Cell, int Width, int Depth, float Clearance, float Headroom)
{
    public int Count => Width * Depth;

    public int At(int x, int z) => z * Width + x;

    public bool Has(int x, int z) => (uint)x < (uint)Width && (uint)z < (uint)Depth;

    /// <summary>The neighbour of a cell that lies that way; see <see cref="NavMap.Ways"/>.</summary>
    public int Beside(int cell, int way) => cell + NavMap.Ways[way].Z * Width + NavMap.Ways[way].X;

    /// <summary>Where a place lies, counted in cells.</summary>
    public Vector2 InCells(Vector3 place) => (new Vector2(place.X, place.Z) - Corner) / Cell;

    /// <summary>The cell under a place, or -1.</summary>
    public int At(Vector3 place)
    {
        var at = InCells(place);
        return at.X >= 0 && at.Y >= 0 && at.X < Width && at.Y < Depth ? At((int)at.X, (int)at.Y) : -1;
    }

    /// <summary>The x and z of the middle of a cell.</summary>
    public Vector2 Middle(int cell) => Corner + new Vector2(cell % Width + 0.5f, cell / Width + 0.5f) * Cell;
}
