using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>A mesh, and behind it the hull that is its outline: the same corners once more, so that one draw call shows both.</summary>
sealed class CardMesh(Card card, uint layout, uint corners, uint triangles, uint marks, uint holds) : CardThing(card)
{
    public readonly uint Layout = layout, Corners = corners, Triangles = triangles, Marks = marks, Holds = holds;
    public int Version = -1, Filling = -1;

    /// <summary>How many corner numbers the hull has; they follow those of the mesh.</summary>
    public int Lined;

    public override void Free(GL gl)
    {
        gl.DeleteVertexArray(Layout);
        gl.DeleteBuffer(Corners);
        gl.DeleteBuffer(Triangles);
        gl.DeleteBuffer(Marks);
        gl.DeleteBuffer(Holds);
    }
}

/// <summary>The meshes on the card, and the buffer with the places where they stand.</summary>
sealed unsafe class CardMeshes(Card card)
{
    const uint PlaceAttribute = 5, HoldAttribute = 10, MarkAttribute = 11;
    readonly GL gl = card.Gl;
    readonly uint places = card.Gl.GenBuffer();

    public void SetPlaces(ReadOnlySpan<MeshPlace> all)
    {
        if (all.IsEmpty) return;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, places);
        gl.BufferData(BufferTargetARB.ArrayBuffer, all, BufferUsageARB.StreamDraw);
    }

    /// <param name="from">The first of the mesh's corner numbers to draw.</param>
    /// <param name="isLined">The mesh's outline, too. It comes last, for most of it is hidden by the shape itself; painted marks, panes and the like have none.</param>
    /// <returns>How many triangles that are.</returns>
    public int Draw(Mesh mesh, int from, int length, int firstPlace, int count, bool isLined)
    {
        if (mesh.IsDestroyed || length == 0) return 0;
        var onCard = Open(mesh);
        if (isLined) length = mesh.Length + onCard.Lined - from;
        DrawOpen(from, length, firstPlace, count);
        return length / 3 * count;
    }

    /// <summary>Gets the mesh ready to be drawn, as it is now.</summary>
    CardMesh Open(Mesh mesh)
    {
        if (mesh.OnCard?.Card != card) Create(mesh);
        gl.BindVertexArray(mesh.OnCard!.Layout);
        if (mesh.OnCard.Version != mesh.Version) Upload(mesh, mesh.OnCard);
        return mesh.OnCard;
    }

    void DrawOpen(int from, int length, int firstPlace, int count)
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, places);
        var place = firstPlace * sizeof(MeshPlace);
        for (var column = 0; column < 3; column++)
            gl.VertexAttribPointer(PlaceAttribute + (uint)column, 4, VertexAttribPointerType.Float, false, (uint)sizeof(MeshPlace), (void*)(place + column * 16));
        gl.VertexAttribPointer(PlaceAttribute + 3, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(MeshPlace), (void*)(place + 48));
        gl.VertexAttribIPointer(PlaceAttribute + 4, 1, VertexAttribIType.Int, (uint)sizeof(MeshPlace), (void*)(place + 52));
        gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)length, DrawElementsType.UnsignedInt, (void*)(from * sizeof(int)), (uint)count);
    }

    void Create(Mesh mesh)
    {
        mesh.OnCard = new CardMesh(card, gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer(), gl.GenBuffer(), mesh.Skin is null ? 0 : gl.GenBuffer());
        gl.BindVertexArray(mesh.OnCard.Layout);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, mesh.OnCard.Triangles);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, mesh.OnCard.Corners);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, (uint)sizeof(MeshVertex), (void*)0);
        gl.VertexAttribPointer(1, 3, VertexAttribPointerType.Float, false, (uint)sizeof(MeshVertex), (void*)12);
        gl.VertexAttribPointer(2, 2, VertexAttribPointerType.Float, false, (uint)sizeof(MeshVertex), (void*)24);
        gl.VertexAttribPointer(3, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(MeshVertex), (void*)32);
        gl.VertexAttribPointer(4, 4, VertexAttribPointerType.Byte, true, (uint)sizeof(MeshVertex), (void*)36);
        for (var attribute = 0u; attribute < PlaceAttribute + 5; attribute++) gl.EnableVertexAttribArray(attribute);
        for (var attribute = PlaceAttribute; attribute < PlaceAttribute + 5; attribute++) gl.VertexAttribDivisor(attribute, 1);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, mesh.OnCard.Marks);
        gl.VertexAttribIPointer(MarkAttribute, 1, VertexAttribIType.UnsignedByte, 1, null);
        gl.EnableVertexAttribArray(MarkAttribute);
        if (mesh.Skin is not { } skin) return;
        SendTwice<BoneHold>(mesh.OnCard.Holds, skin.Holds);
        gl.VertexAttribIPointer(HoldAttribute, 4, VertexAttribIType.UnsignedByte, (uint)sizeof(BoneHold), null);
        gl.EnableVertexAttribArray(HoldAttribute);
    }

    void Upload(Mesh mesh, CardMesh onCard)
    {
        onCard.Version = mesh.Version;
        if (onCard.Filling != mesh.Filling) Fill(mesh, onCard);
        if (mesh.Moved.Corners.Length > 0) Move(mesh, onCard);
    }

    /// <summary>In the mesh and in its hull.</summary>
    void Move(Mesh mesh, CardMesh onCard)
    {
        var (first, corners) = mesh.Moved;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, onCard.Corners);
        foreach (var start in (ReadOnlySpan<int>)[first, mesh.Vertices.Length + first])
            gl.BufferSubData<MeshVertex>(BufferTargetARB.ArrayBuffer, start * sizeof(MeshVertex), corners);
    }

    void Fill(Mesh mesh, CardMesh onCard)
    {
        SendTwice<MeshVertex>(onCard.Corners, mesh.Vertices);
        using var hull = new PixelBlock(mesh.Indices.Length * sizeof(int));   // places come with hundreds of meshes at once, and the largest would stay in a pool
        onCard.Lined = AddHull(mesh, MemoryMarshal.Cast<byte, int>(hull.Bytes));
        onCard.Filling = mesh.Filling;
        var count = mesh.Length + onCard.Lined;
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(count * sizeof(int)), null, BufferUsageARB.StaticDraw);
        gl.BufferSubData<int>(BufferTargetARB.ElementArrayBuffer, 0, mesh.Indices.AsSpan(0, mesh.Length));
        gl.BufferSubData(BufferTargetARB.ElementArrayBuffer, mesh.Length * sizeof(int), (nuint)(onCard.Lined * sizeof(int)), (void*)hull.Start);

        var corners = mesh.Vertices.Length;
        using var marks = new PixelBlock(corners * 2, isClear: true);
        marks.Bytes[corners..].Fill(1);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, onCard.Marks);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(corners * 2), (void*)marks.Start, BufferUsageARB.StaticDraw);
        onCard.Size = corners * 2 * (long)(sizeof(MeshVertex) + 1 + (mesh.Skin is null ? 0 : sizeof(BoneHold))) + count * sizeof(int);
        mesh.Rest();
    }

    /// <summary>Once for the mesh, once for its hull.</summary>
    void SendTwice<T>(uint buffer, ReadOnlySpan<T> all) where T : unmanaged
    {
        var size = all.Length * sizeof(T);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(size * 2), null, BufferUsageARB.StaticDraw);
        gl.BufferSubData(BufferTargetARB.ArrayBuffer, 0, all);
        gl.BufferSubData(BufferTargetARB.ArrayBuffer, size, all);
    }

    /// <summary>What has an outline, turned inside out: of the hull only the far side is to be seen.</summary>
    /// <returns>How many corner numbers that are.</returns>
    static int AddHull(Mesh mesh, Span<int> hull)
    {
        var (vertices, indices, count) = (mesh.Vertices, mesh.Indices, 0);
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            if (!OutlineCorner.HasWidth(vertices[a].Line | vertices[b].Line | vertices[c].Line)) continue;
            (hull[count], hull[count + 1], hull[count + 2]) = (vertices.Length + a, vertices.Length + c, vertices.Length + b);
            count += 3;
        }
        return count;
    }
}
