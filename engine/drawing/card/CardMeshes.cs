using Silk.NET.OpenGL;

namespace Engine.Drawing;

sealed class CardMesh(Card card, uint layout, uint corners, uint triangles, uint holds) : CardThing(card)
{
    public readonly uint Layout = layout, Corners = corners, Triangles = triangles, Holds = holds;
    public int Version = -1, Filling = -1;

    /// <summary>How many corner numbers belong to what has an outline; they follow those of the whole mesh.</summary>
    public int Lined;

    public override void Free(GL gl)
    {
        gl.DeleteVertexArray(Layout);
        gl.DeleteBuffer(Corners);
        gl.DeleteBuffer(Triangles);
        gl.DeleteBuffer(Holds);
    }
}

/// <summary>The meshes on the card, and the buffer with the places where they stand.</summary>
sealed unsafe class CardMeshes(Card card)
{
    const uint PlaceAttribute = 5, HoldAttribute = 10;
    readonly GL gl = card.Gl;
    readonly uint places = card.Gl.GenBuffer();

    public void SetPlaces(ReadOnlySpan<MeshPlace> all)
    {
        if (all.IsEmpty) return;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, places);
        gl.BufferData(BufferTargetARB.ArrayBuffer, all, BufferUsageARB.StreamDraw);
    }

    /// <param name="from">The first of the mesh's corner numbers to draw.</param>
    public void Draw(Mesh mesh, int from, int length, int firstPlace, int count)
    {
        if (mesh.IsDestroyed || length == 0) return;
        Open(mesh);
        DrawOpen(from, length, firstPlace, count);
    }

    /// <summary>Draws only what has an outline, and tells how many corner numbers that are. Painted marks, panes and the like have none.</summary>
    public int DrawLined(Mesh mesh, int firstPlace, int count)
    {
        if (mesh.IsDestroyed || mesh.Indices.Length == 0) return 0;
        var lined = Open(mesh).Lined;
        if (lined > 0) DrawOpen(mesh.Indices.Length, lined, firstPlace, count);
        return lined;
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
        mesh.OnCard = new CardMesh(card, gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer(), mesh.Skin is null ? 0 : gl.GenBuffer());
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
        if (mesh.Skin is not { } skin) return;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, mesh.OnCard.Holds);
        gl.BufferData<BoneHold>(BufferTargetARB.ArrayBuffer, skin.Holds, BufferUsageARB.StaticDraw);
        gl.VertexAttribIPointer(HoldAttribute, 4, VertexAttribIType.UnsignedByte, (uint)sizeof(BoneHold), null);
        gl.EnableVertexAttribArray(HoldAttribute);
    }

    void Upload(Mesh mesh, CardMesh onCard)
    {
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, onCard.Corners);
        gl.BufferData<MeshVertex>(BufferTargetARB.ArrayBuffer, mesh.Vertices, BufferUsageARB.StaticDraw);
        onCard.Version = mesh.Version;
        if (onCard.Filling == mesh.Filling) return;   // a face that speaks only moves its corners
        int[] all = [.. mesh.Indices, .. Lined(mesh)];
        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, all, BufferUsageARB.StaticDraw);
        (onCard.Filling, onCard.Lined) = (mesh.Filling, all.Length - mesh.Indices.Length);
    }

    static IEnumerable<int> Lined(Mesh mesh)
    {
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (mesh.Indices[i], mesh.Indices[i + 1], mesh.Indices[i + 2]);
            if (!OutlineCorner.HasWidth(mesh.Vertices[a].Line | mesh.Vertices[b].Line | mesh.Vertices[c].Line)) continue;
            yield return a;
            yield return b;
            yield return c;
        }
    }
}
