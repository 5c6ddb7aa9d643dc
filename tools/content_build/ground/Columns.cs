using System.Numerics;
using Engine.Drawing;
using Engine.Navigation;

namespace ContentBuild;

/// <summary>Upright lines through a scene, close to one another, with all heights at which they go into a solid shape or come out.</summary>
sealed class Columns
{
    /// <summary>How many columns a cell of the surface has along each side.</summary>
    public const int PerCell = 4;

    readonly record struct Crossing(float Height, bool ComesOut, int Next) : IComparable<Crossing>
    {
        public int CompareTo(Crossing other) => Height.CompareTo(other.Height);
    }

    readonly NavSurface surface;
    readonly int[] newest;
    readonly byte[] kinds;
    readonly float[] kindsUpTo;
    readonly List<Crossing> crossings = [], column = [];

    public Columns(NavSurface surface)
    {
        this.surface = surface;
        Width = (int)MathF.Round(surface.Size.X / surface.Cell) * PerCell;
        Depth = (int)MathF.Round(surface.Size.Y / surface.Cell) * PerCell;
        Apart = surface.Cell / PerCell;
        var middle = surface.Transform.Position;
        Ground = middle.Y;
        Corner = new Vector2(middle.X, middle.Z) - new Vector2(Width, Depth) * Apart / 2;
        newest = new int[Width * Depth];
        kinds = new byte[Width * Depth];
        kindsUpTo = new float[Width * Depth];
        Array.Fill(newest, -1);
    }

    public int Width { get; }
    public int Depth { get; }
    public float Apart { get; }
    public float Ground { get; }
    public Vector2 Corner { get; }

    public Vector2 Place(int x, int z) => Corner + new Vector2(x + 0.5f, z + 0.5f) * Apart;

    /// <summary>The kind of ground at a height, such as a floor has.</summary>
    public byte Kind(int x, int z, float height) => height <= kindsUpTo[z * Width + x] ? kinds[z * Width + x] : (byte)0;

    public void Add(NavArea area)
    {
        var outline = Array.ConvertAll(area.Outline, corner => area.Transform.ToWorld(new Vector3(corner.X, 0, corner.Y)));
        var kind = area.Number == NavArea.Closed ? NavMap.Closed : (byte)area.Number;
        for (var z = 0; z < Depth; z++)
            for (var x = 0; x < Width; x++)
                if (Holds(outline, Place(x, z))) (kinds[z * Width + x], kindsUpTo[z * Width + x]) = (kind, area.Transform.Position.Y + surface.Step);
    }

    /// <summary>Whether a line from the place to the right leaves the outline once more than it enters it.</summary>
    static bool Holds(Vector3[] outline, Vector2 place)
    {
        var isIn = false;
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            if (a.Z > place.Y != b.Z > place.Y && place.X < a.X + (place.Y - a.Z) / (b.Z - a.Z) * (b.X - a.X)) isIn = !isIn;
        }
        return isIn;
    }

    public void Add(Mesh mesh, Matrix4x4 placement)
    {
        var corners = Array.ConvertAll(mesh.Vertices, corner => Vector3.Transform(corner.Position, placement));
        var isMirrored = placement.GetDeterminant() < 0;
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (corners[mesh.Indices[i]], corners[mesh.Indices[i + 1]], corners[mesh.Indices[i + 2]]);
            Add(a, b, c, isMirrored ? Vector3.Cross(c - a, b - a) : Vector3.Cross(b - a, c - a));
        }
    }

    /// <summary>Goes through the rows that the triangle crosses. Triangles that share an edge divide the columns exactly.</summary>
    void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 outwards)
    {
        if (outwards.Y == 0) return;
        var (first, last) = (Row(MathF.Min(a.Z, MathF.Min(b.Z, c.Z))), Row(MathF.Max(a.Z, MathF.Max(b.Z, c.Z))));
        for (var z = Math.Max(first, 0); z < Math.Min(last, Depth); z++)
        {
            var (from, to) = (float.MaxValue, float.MinValue);
            var row = Place(0, z).Y;
            Cross(a, b, row, ref from, ref to);
            Cross(b, c, row, ref from, ref to);
            Cross(c, a, row, ref from, ref to);
            for (var x = Math.Max(Column(from), 0); x < Math.Min(Column(to), Width); x++)
            {
                var beside = Place(x, z) - new Vector2(a.X, a.Z);
                var height = a.Y - (outwards.X * beside.X + outwards.Z * beside.Y) / outwards.Y;
                crossings.Add(new Crossing(height, outwards.Y > 0, newest[z * Width + x]));
                newest[z * Width + x] = crossings.Count - 1;
            }
        }
    }

    /// <summary>The first row, or column, whose middle doesn't lie before the place.</summary>
    int Row(float z) => (int)Math.Clamp(MathF.Ceiling((z - Corner.Y) / Apart - 0.5f), -1, Depth + 1);
    int Column(float x) => (int)Math.Clamp(MathF.Ceiling((x - Corner.X) / Apart - 0.5f), -1, Width + 1);

    static void Cross(Vector3 a, Vector3 b, float row, ref float from, ref float to)
    {
        if (a.Z > b.Z) (a, b) = (b, a);   // the same numbers for both triangles at the edge
        if (row < a.Z || row >= b.Z) return;
        var x = a.X + (row - a.Z) / (b.Z - a.Z) * (b.X - a.X);
        (from, to) = (MathF.Min(from, x), MathF.Max(to, x));
    }

    /// <summary>The lowest height, from the ground on, at which one can stand in a column; NaN where there is none.</summary>
    public float Floor(int x, int z)
    {
        column.Clear();
        for (var i = newest[z * Width + x]; i >= 0; i = crossings[i].Next) column.Add(crossings[i]);
        column.Sort();

        var (floor, within, isAboveGround) = (float.NaN, 0, false);
        foreach (var crossing in column)
        {
            if (!isAboveGround && crossing.Height >= Ground) (floor, isAboveGround) = (Open(Ground), true);
            if (crossing.ComesOut)
            {
                within = Math.Max(within - 1, 0);
                floor = Open(crossing.Height);
            }
            else
            {
                if (isAboveGround && crossing.Height - floor >= surface.Headroom) return floor;
                (floor, within) = (float.NaN, within + 1);
            }
        }
        return isAboveGround ? floor : Open(Ground);

        float Open(float height) => within == 0 && Kind(x, z, height) != NavMap.Closed ? height : float.NaN;
    }
}
