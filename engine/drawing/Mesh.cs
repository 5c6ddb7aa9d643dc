using System.Numerics;

namespace Engine.Drawing;

/// <summary>A corner of a solid shape, in the shape's own space.</summary>
public record struct MeshVertex(Vector3 Position, Vector3 Normal, Vector2 Uv, uint Color);

/// <summary>A solid shape made of triangles, kept on the graphics card.</summary>
public sealed class Mesh : Living
{
    public MeshVertex[] Vertices { get; private set; } = [];
    public int[] Indices { get; private set; } = [];
    public Vector3 Min { get; private set; }
    public Vector3 Max { get; private set; }

    /// <summary>Changes with every filling.</summary>
    public int Version { get; private set; }

    internal CardMesh? OnCard;

    public void Fill(MeshVertex[] vertices, int[] indices)
    {
        Vertices = vertices;
        Indices = indices;
        Version++;
        Min = Max = vertices.Length == 0 ? Vector3.Zero : vertices[0].Position;
        foreach (var vertex in vertices)
        {
            Min = Vector3.Min(Min, vertex.Position);
            Max = Vector3.Max(Max, vertex.Position);
        }
    }

    /// <summary>Frees its place on the graphics card at once. It also goes when nothing refers to the mesh any more.</summary>
    public void Destroy()
    {
        IsDestroyed = true;
        OnCard?.Release();
        OnCard = null;
    }
}
