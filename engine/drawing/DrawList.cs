using System.Numerics;
using Engine.Content;

namespace Engine.Drawing;

/// <summary>Collects what a camera shows, and batches neighbours that can share a draw call.</summary>
/// <remarks>
/// Flat geometry is given in world space. Up to <see cref="TextureSlots.Count"/> textures fit into one call.
/// Clips and masks are open for the renderer that pushed them: it closes them before its drawing ends.
/// </remarks>
public sealed class DrawList
{
    const int PoseStep = 16;   // cards read blocks of values only from certain places on

    Vertex[] vertices = new Vertex[4];   // a camera has several lists, and most show one picture
    int[] indices = new int[6];
    MeshPlace[] places = new MeshPlace[16];
    BonePlace[] bones = new BonePlace[PoseStep];
    DrawCommand[] commands = new DrawCommand[16];
    int vertexCount, indexCount, placeCount, boneCount, commandCount;
    int openFrom;   // vertices from here on were handed out and still lack their texture slot and clip
    byte openSlot;
    int slots = TextureSlots.Count;   // a software card reads every texture of a call for each pixel, so it gets one at a time
    bool isFlat, depthWritten, depthStale;
    ViewBox view;

    readonly Clips clips = new();
    readonly Masks masks = new();

    internal ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, vertexCount);
    internal ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);
    internal ReadOnlySpan<MeshPlace> Places => places.AsSpan(0, placeCount);
    internal ReadOnlySpan<BonePlace> Bones => bones.AsSpan(0, boneCount);
    internal Clips Clips => clips;

    internal ReadOnlySpan<DrawCommand> Commands
    {
        get
        {
            Seal();
            return commands.AsSpan(0, commandCount);
        }
    }

    /// <summary>The eye that looks, for things that turn to it.</summary>
    public Camera Camera { get; private set; } = null!;

    /// <summary>What shaders know about the picture.</summary>
    internal FrameValues Values;

    /// <summary>What covers the picture first; null leaves it as it is.</summary>
    internal Color? Background { get; private set; }

    /// <summary>The four corners of each quad to fill in before the next call: lower left, upper left, upper right, lower right.</summary>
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
        ref var command = ref Join(material ?? Material.Flat, texture);
        Grow(ref vertices, vertexCount + cornerCount);
        Grow(ref indices, indexCount + indexTotal);
        triangles = new Triangles(vertexCount, indices.AsSpan(indexCount, indexTotal));
        var corners = vertices.AsSpan(vertexCount, cornerCount);
        openFrom = vertexCount;
        vertexCount += cornerCount;
        indexCount += indexTotal;
        command.Corners += cornerCount;
        command.Count += indexTotal;
        return corners;
    }

    /// <summary>Adds geometry that was prepared in a space of its own; its corner numbers count from 0. What was added may be changed until the next call.</summary>
    public Span<Vertex> AddPrepared(Texture texture, ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> triangles, in Matrix4x4 placement, Material? material = null)
    {
        var added = AddTriangles(texture, corners.Length, triangles.Length, out var numbers, material);
        corners.CopyTo(added);
        if (!placement.IsIdentity)
            foreach (ref var corner in added) corner.Position = Vector3.Transform(corner.Position, placement);
        for (var i = 0; i < triangles.Length; i++) numbers.Corners[i] = triangles[i] + numbers.First;
        return added;
    }

    /// <summary>Adds a solid shape. The same shape in the same material many times in a row is one draw call (instancing).</summary>
    public void AddMesh(Mesh mesh, Material material, in Matrix4x4 placement, Color? tint = null)
    {
        Seal();
        material = Camera?.Surface ?? material;
        if (commandCount == 0 || !CanJoin(commands[commandCount - 1], material, mesh)) AddCommand(material, mesh).First = placeCount;
        AddPlace(placement, tint);
    }

    /// <summary>Adds a part of a shape that follows bones. Parts that come one after the other get one line around all, in the last one's material.</summary>
    /// <param name="part">Which of the mesh's corner numbers belong to it.</param>
    /// <param name="pose">What <see cref="AddPose"/> gave.</param>
    public void AddSkinned(Mesh mesh, Range part, int pose, Material material, Color? tint = null)
    {
        Seal();
        if (commandCount > 0)
        {
            ref var last = ref commands[commandCount - 1];
            last.GoesOn = last.Mesh == mesh && last.Pose == pose;
        }
        ref var command = ref AddCommand(Camera?.Surface ?? material, mesh);
        (command.First, command.Part, command.Pose) = (placeCount, part, pose);
        AddPlace(Matrix4x4.Identity, tint);
    }

    /// <summary>Takes over how the bones of a mesh stand, each as a way from its rest to its place in the world.</summary>
    public int AddPose(ReadOnlySpan<Matrix4x4> placements)
    {
        var pose = boneCount;
        boneCount += (placements.Length + PoseStep - 1) / PoseStep * PoseStep;
        Grow(ref bones, boneCount);
        for (var i = 0; i < placements.Length; i++) bones[pose + i] = new BonePlace(placements[i]);
        return pose;
    }

    void AddPlace(in Matrix4x4 placement, Color? tint)
    {
        Grow(ref places, placeCount + 1);
        var color = Camera?.Surface is null && tint is { } own ? own : Color.White;
        places[placeCount++] = new MeshPlace(placement, color.Pack(), clips.Number);
        ref var command = ref commands[commandCount - 1];
        command.Count++;
        command.Fades |= color.A < 1 && command.Depth == Depth.TestAndWrite;
    }

    /// <summary>Cuts off what stands outside a rectangle in the space of the placement, and of every clip that is open already. Costs no draw call.</summary>
    /// <remarks>Clips inside one another are exact as long as they aren't turned against each other.</remarks>
    public void PushClip(in Matrix4x4 placement, Vector2 min, Vector2 max)
    {
        Seal();
        clips.Push(placement, min, max);
    }

    public void PopClip()
    {
        Seal();
        clips.Pop();
    }

    /// <summary>Begins a mask: what is added until <see cref="UseMask"/> isn't seen but gives the mask its shape, soft edges included.</summary>
    public void PushMask() => masks.Push();

    /// <summary>From here to <see cref="PopMask"/> only what lies inside the shape, or outside of it, is seen. A mask costs about two draw calls; four fit into one another.</summary>
    public void UseMask(bool inside = true) => masks.Use(inside);

    public void PopMask() => masks.Pop();

    /// <summary>The form in which a mesh is drawn at a place: the finer one only near the camera, where corners would be seen.</summary>
    public Mesh Fit(Mesh mesh, Vector3 place)
    {
        var isFine = mesh.Finer is not null && IsNear(view.Ahead(place));
        return isFine ? mesh.Refined(atOnce: Camera.Target is not null || Assets.Steady) : mesh;   // such a picture may be kept
    }

    bool IsNear(float ahead) => Camera.HalfHeightAt(ahead) < Camera.FineBelow && (Values.Focus.X == 0 || ahead < (Values.Focus.X + Values.Focus.Y) / 2);

    /// <summary>Whether anything of a box may be in view; renderers cull themselves by it.</summary>
    public bool Sees(Vector3 min, Vector3 max, in Matrix4x4 placement) => view.Sees(min, max, placement);

    internal void Begin(Camera camera, in FrameValues values, Color? background)
    {
        (Camera, Values, Background) = (camera, values, background);
        isFlat = camera is null or { IsFlat: true };
        slots = Device.DrawsBySoftware ? 1 : TextureSlots.Count;
        view = new ViewBox(values.ViewProjection);
        vertexCount = indexCount = placeCount = boneCount = openFrom = 0;
        Array.Clear(commands, 0, commandCount);   // so that nothing destroyed is held
        commandCount = 0;
        depthWritten = depthStale = false;
        clips.Clear();
        masks.Clear();
    }

    /// <summary>Holds nothing but another picture that covers all.</summary>
    internal void Cover(Texture picture, Material material, Color tint)
    {
        Begin(null!, new FrameValues { ViewProjection = Matrix4x4.Identity }, background: null);
        var quad = AddQuads(picture, 1, material);
        quad[0] = new Vertex(new Vector3(-1, -1, 0), new Vector2(0, 0), tint.Pack());
        quad[1] = new Vertex(new Vector3(-1, 1, 0), new Vector2(0, 1), tint.Pack());
        quad[2] = new Vertex(new Vector3(1, 1, 0), new Vector2(1, 1), tint.Pack());
        quad[3] = new Vertex(new Vector3(1, -1, 0), new Vector2(1, 0), tint.Pack());
    }

    /// <summary>What comes now stands before all that came so far, however near that is.</summary>
    internal void BeginOrder() => depthStale = depthWritten;

    /// <summary>A renderer is done; what it left open is closed, so that it can't hide others.</summary>
    internal void EndRenderer()
    {
        Seal();
        clips.CloseAll();
        masks.CloseAll();
    }

    /// <summary>The batch that takes the texture's geometry: the last one, or a new one where the two can't share.</summary>
    ref DrawCommand Join(Material material, Texture texture)
    {
        if (commandCount > 0)
        {
            ref var last = ref commands[commandCount - 1];
            if (CanJoin(last, material, null) && last.Textures.TryPlace(texture, slots, out openSlot))
            {
                if (clips.Number != 0) last.ClipPage = clips.Page;
                return ref last;
            }
        }
        ref var command = ref AddCommand(material, null);
        command.First = indexCount;
        command.Textures.TryPlace(texture, slots, out openSlot);
        return ref command;
    }

    bool CanJoin(in DrawCommand last, Material material, Mesh? mesh) =>
        last.Material == material && last.Mesh == mesh && last.Pose < 0 && last.Mask == masks.State
        && (clips.Number == 0 || last.ClipPage == clips.Page || last.ClipPage < 0)
        && !(depthStale && DepthOf(material, mesh) != Depth.Ignore);

    ref DrawCommand AddCommand(Material material, Mesh? mesh)
    {
        Grow(ref commands, commandCount + 1);
        ref var command = ref commands[commandCount++];
        command = new DrawCommand
        {
            Material = material,
            Mesh = mesh,
            Part = Range.All,
            Pose = -1,
            Depth = DepthOf(material, mesh),
            Mask = masks.State,
            WipesMasks = masks.TakeWipe(),
            ClipPage = clips.Number == 0 ? -1 : clips.Page,
            StartsAnew = (depthStale || !depthWritten) && masks.State == default,
        };
        if (command.Depth == Depth.Ignore) return ref command;
        command.WipesDepth = depthStale;
        if (depthStale) depthStale = depthWritten = false;
        depthWritten |= command.Depth == Depth.TestAndWrite;
        return ref command;
    }

    Depth DepthOf(Material material, Mesh? mesh) =>
        material.Depth != Depth.Natural ? material.Depth
        : mesh is not null ? Depth.TestAndWrite
        : isFlat ? Depth.Ignore
        : Depth.Test;

    void Seal()
    {
        var looks = (byte)(openSlot | clips.Number << 3);
        for (var i = openFrom; i < vertexCount; i++) vertices[i].SlotAndClip = looks;
        if (openFrom < vertexCount && commands[commandCount - 1].Textures[openSlot] is { IsScenery: true } scenery && Device.DrawsBySoftware) Narrow(scenery, vertices.AsSpan(openFrom..vertexCount));
        openFrom = vertexCount;
    }

    /// <summary>Of a scenery the card may have only what is in sight.</summary>
    void Narrow(Texture scenery, Span<Vertex> corners)
    {
        var isPlain = isFlat && corners.Length == 4 && commands[commandCount - 1].Material == Material.Flat;
        var there = RestingPictures.Show(scenery, isPlain ? Columns.InSight(scenery, corners, Values.ViewProjection) : Columns.AllOf(scenery));
        if (there.Width == scenery.Width) return;
        foreach (ref var corner in corners) corner.Uv.X = (corner.Uv.X * scenery.Width - there.From) / there.Width;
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
