using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Drawing;

/// <summary>Collects what a camera shows, and joins neighbours that can share a draw call.</summary>
/// <remarks>Flat geometry is given in world space. Up to <see cref="TextureSlots.Count"/> textures fit into one call.</remarks>
public sealed class DrawList
{
    Vertex[] vertices = new Vertex[4096];
    int[] indices = new int[6144];
    DrawCommand[] commands = new DrawCommand[64];
    int vertexCount, indexCount, commandCount;
    int openFrom;   // vertices from here on were handed out and still lack their texture slot
    byte openSlot;

    internal ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, vertexCount);
    internal ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);

    internal ReadOnlySpan<DrawCommand> Commands
    {
        get
        {
            Seal();
            return commands.AsSpan(0, commandCount);
        }
    }

    /// <summary>The four corners of each quad to fill in: lower left, upper left, upper right, lower right.</summary>
    public Span<Vertex> AddQuads(Texture texture, int count, Material? material = null)
    {
        var corners = AddTriangles(texture, count * 4, count * 6, out var triangles, material);
        for (var quad = 0; quad < count; quad++)
        {
            var (corner, at) = (triangles.First + quad * 4, quad * 6);
            triangles.Corners[at] = triangles.Corners[at + 3] = corner;
            triangles.Corners[at + 1] = corner + 1;
            triangles.Corners[at + 2] = triangles.Corners[at + 4] = corner + 2;
            triangles.Corners[at + 5] = corner + 3;
        }
        return corners;
    }

    /// <summary>The corners to fill in, and the triangles: three corner numbers each, counted from <see cref="Triangles.First"/>.</summary>
    public Span<Vertex> AddTriangles(Texture texture, int cornerCount, int indexTotal, out Triangles triangles, Material? material = null)
    {
        Seal();
        openSlot = Join(material ?? Material.Flat, texture);
        Grow(ref vertices, vertexCount + cornerCount);
        Grow(ref indices, indexCount + indexTotal);
        triangles = new Triangles(vertexCount, indices.AsSpan(indexCount, indexTotal));
        var corners = vertices.AsSpan(vertexCount, cornerCount);
        openFrom = vertexCount;
        vertexCount += cornerCount;
        indexCount += indexTotal;
        commands[commandCount - 1].IndexCount += indexTotal;
        return corners;
    }

    public void AddMesh(Mesh mesh, Material material, in Matrix4x4 placement)
    {
        Seal();
        ref var command = ref AddCommand(material);
        command.Mesh = mesh;
        command.Placement = placement;
    }

    internal void Clear()
    {
        vertexCount = indexCount = openFrom = 0;
        Array.Clear(commands, 0, commandCount);   // so that nothing destroyed is held
        commandCount = 0;
    }

    /// <summary>The slot of the texture in the last command, or in a new one where the two can't share.</summary>
    byte Join(Material material, Texture texture)
    {
        if (commandCount > 0)
        {
            ref var last = ref commands[commandCount - 1];
            if (last.Mesh is null && last.Material == material && last.Textures.TryPlace(texture, out var slot)) return slot;
        }
        ref var command = ref AddCommand(material);
        command.FirstIndex = indexCount;
        command.Textures.TryPlace(texture, out var first);
        return first;
    }

    ref DrawCommand AddCommand(Material material)
    {
        Grow(ref commands, commandCount + 1);
        ref var command = ref commands[commandCount++];
        command = default;
        command.Material = material;
        return ref command;
    }

    void Seal()
    {
        for (var i = openFrom; i < vertexCount; i++) vertices[i].Slot = openSlot;
        openFrom = vertexCount;
    }

    static void Grow<T>(ref T[] array, int needed)
    {
        if (needed > array.Length) Array.Resize(ref array, Math.Max(needed, array.Length * 2));
    }
}

/// <summary>Room for the corner numbers of triangles.</summary>
public readonly ref struct Triangles(int first, Span<int> corners)
{
    public readonly int First = first;
    public readonly Span<int> Corners = corners;
}

/// <summary>One draw call: a run of flat geometry, or a mesh.</summary>
struct DrawCommand
{
    public Material Material;
    public int FirstIndex, IndexCount;
    public TextureSlots Textures;
    public Mesh? Mesh;
    public Matrix4x4 Placement;
}

[InlineArray(Count)]
struct TextureSlots
{
    public const int Count = 8;
    Texture? first;

    public bool TryPlace(Texture texture, out byte slot)
    {
        for (slot = 0; slot < Count; slot++)
        {
            if (this[slot] == texture) return true;
            if (this[slot] is not null) continue;
            this[slot] = texture;
            return true;
        }
        return false;
    }
}
