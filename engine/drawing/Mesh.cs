using System.Numerics;

namespace Engine.Drawing;

/// <summary>A corner of a solid shape, in the shape's own space.</summary>
/// <param name="Line">How the shape's outline stands off here, see <see cref="OutlineCorner"/>; 0 for none.</param>
public record struct MeshVertex(Vector3 Position, Vector3 Normal, Vector2 Uv, uint Color, uint Line = 0);

/// <summary>How an outline stands off from a corner: a direction that all faces of the corner share, so that the line never tears.</summary>
public static class OutlineCorner
{
    /// <param name="away">The way out; its length, up to 2, is a factor on the line's width.</param>
    /// <param name="nearer">Units, up to a quarter, by which the line counts as nearer to the eye: it lies in front of what the shape is fixed to, or, below 0, behind what it melts into.</param>
    public static uint Pack(Vector3 away, float nearer) => Byte(away.X / 2) | Byte(away.Y / 2) << 8 | Byte(away.Z / 2) << 16 | Byte(nearer * 4) << 24;

    /// <summary>What was packed.</summary>
    public static (Vector3 Away, float Nearer) Unpack(uint line)
    {
        static float Part(uint packed) => (sbyte)(byte)packed / 127f;
        return (new Vector3(Part(line), Part(line >> 8), Part(line >> 16)) * 2, Part(line >> 24) / 4);
    }

    /// <summary>Whether a line is to be seen here at all.</summary>
    internal static bool HasWidth(uint line) => (line & 0xffffff) != 0;

    static uint Byte(float part) => (byte)(sbyte)MathF.Round(Math.Clamp(part, -1, 1) * 127);
}

/// <summary>A solid shape made of triangles, kept on the graphics card.</summary>
public sealed class Mesh : Living
{
    public MeshVertex[] Vertices => Form.Vertices;
    public int[] Indices => Form.Indices;
    public Vector3 Min { get; private set; }
    public Vector3 Max { get; private set; }

    /// <summary>For shapes that follow bones.</summary>
    public Skin? Skin { get; init; }

    /// <summary>Reads its corners again. With it, they needn't lie in memory while they lie on the card.</summary>
    public Func<MeshForm>? Source { get; init; }

    /// <summary>The same shape made of more faces, on the same bones: it takes its place where the camera is near, and is made when that happens first.</summary>
    public Lazy<Mesh>? Finer { get; init; }

    /// <summary>Changes with everything that does.</summary>
    public int Version { get; private set; }

    /// <summary>Changes when it is filled.</summary>
    internal int Filling { get; private set; }

    /// <summary>The corners from a number on, where they stand elsewhere than in <see cref="Vertices"/>: a face moves a few of many.</summary>
    internal (int First, MeshVertex[] Corners) Moved { get; private set; } = (0, []);

    /// <summary>How many corner numbers are its own; those after them are only there for the line around it.</summary>
    public int Length { get; private set; }

    internal CardMesh? OnCard;
    MeshForm? form = new([], []);
    Task? refining;

    MeshForm Form => form ??= Source!();

    /// <param name="lineOnly">So many of the corner numbers, the last ones, are only there for the line around the shape.</param>
    public void Fill(MeshVertex[] vertices, int[] indices, int lineOnly = 0)
    {
        form = new(vertices, indices);
        Length = indices.Length - lineOnly;
        Moved = (0, []);
        Version++;
        Filling++;
        Min = Max = vertices.Length == 0 ? Vector3.Zero : vertices[0].Position;
        foreach (var vertex in vertices)
        {
            Min = Vector3.Min(Min, vertex.Position);
            Max = Vector3.Max(Max, vertex.Position);
        }
    }

    /// <summary>The finer form. Until another thread has made it, the plain one stands in, or the frame waits.</summary>
    internal Mesh Refined(bool atOnce)
    {
        if (Finer!.IsValueCreated || atOnce) return Finer.Value;
        refining ??= Task.Run(() => Finer.Value);
        return this;
    }

    /// <summary>Lets go of its corners, where they can be read again.</summary>
    internal void Rest()
    {
        if (Source is not null) form = null;
    }

    /// <summary>Shows some corners elsewhere, until it is filled anew. They may be changed in place, and are told here again then.</summary>
    internal void Move(int first, MeshVertex[] corners)
    {
        Moved = (first, corners);
        Version++;
    }

    /// <summary>Frees its place on the graphics card at once. It also goes when nothing refers to the mesh any more.</summary>
    public void Destroy()
    {
        IsDestroyed = true;
        OnCard?.Release();
        OnCard = null;
        if (Finer is { IsValueCreated: true }) Finer.Value.Destroy();
    }
}

/// <summary>What a mesh is made of: its corners, and the numbers of three for each triangle.</summary>
public sealed record MeshForm(MeshVertex[] Vertices, int[] Indices);
