using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>The back end of the renderer: turns draw lists into calls to the graphics card.</summary>
sealed unsafe class Painter
{
    const int Patience = 600;   // frames

    readonly Card card;
    readonly GL gl;
    readonly CardMeshes meshes;
    readonly uint flatLayout, corners, triangles, frameBlock, boneBlock;
    readonly DrawList coverList = new();
    FrameValues frame;
    SurfaceState? heeded;   // what the card is set to
    int clipPage;
    bool isClipping;
    RenderTexture target = null!;
    RenderTexture? masks;   // as large as the target, with a channel for each open mask
    byte oldMasks;          // the channels that still hold the shapes of earlier masks
    int maskedAt;           // the last frame that had masks
    bool isTargetShared;

    public Painter(Card card)
    {
        this.card = card;
        gl = card.Gl;
        meshes = new CardMeshes(card);
        flatLayout = gl.GenVertexArray();
        corners = gl.GenBuffer();
        triangles = gl.GenBuffer();
        frameBlock = gl.GenBuffer();
        boneBlock = gl.GenBuffer();
        LayOutCorners();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, frameBlock);
        gl.Enable(EnableCap.Blend);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.FrontFace(FrontFaceDirection.CW);
    }

    /// <summary>Draw calls since the frame began.</summary>
    public int Calls { get; private set; }
    public int Triangles { get; private set; }

    /// <summary>Only there where the processor plays the graphics card.</summary>
    SoftwareDrawing? Software => Device.DrawsBySoftware ? field ??= new SoftwareDrawing(card, this) : null;

    public void BeginFrame() => Calls = Triangles = 0;

    /// <summary>Draws what the cameras show on the screen, one over the other.</summary>
    public void PaintScreen(List<DrawList> frame)
    {
        LeaveUnused();
        card.Compiler.Tend();
        if (frame is [] or [{ Background: null }, ..]) Open(card.Targets.Screen, Color.Black, isPlain: true);
        if (Software is { } software) software.PaintScreen(frame);
        else
            foreach (var list in frame) Paint(card.Targets.Screen, list);
    }

    /// <summary>What only helps with drawing is as large as the window.</summary>
    void LeaveUnused()
    {
        card.Targets.LeaveUnused();
        if (masks is null || Time.Frame - maskedAt <= Patience) return;
        masks.Destroy();
        masks = null;
    }

    /// <param name="from">The first step that is drawn: 0 is the background, then come the draw calls.</param>
    /// <param name="to">The first that isn't.</param>
    /// <param name="done">Commands of the scenery that are on the target already; it is wiped unless there are any.</param>
    /// <param name="isMeasured">Somebody asks then how far away everything is, flowers and other pictures among it.</param>
    public void Paint(RenderTexture target, DrawList list, int from = 0, int to = int.MaxValue, ReadOnlySpan<bool> done = default, bool isMeasured = false)
    {
        var commands = list.Commands;
        commands = commands[Math.Max(from - 1, 0)..Math.Min(to - 1, commands.Length)];
        Begin(target, list, from <= 0 ? list.Background : null, (Software is not null || list.Camera is null) && ArePlain(commands, target), isWiped: done.IsEmpty);
        var (flat, open) = from <= 0 ? FindScenery(commands) : default;
        DoScenery(commands[..open], flat, list, done, areDone: false);
        foreach (ref readonly var command in commands[open..]) Do(command, list);
        if (isMeasured) AddDepths(commands[open..]);
        if (target != card.Targets.Screen) card.Targets.Join(target);
    }

    /// <summary>Draws only some of the scenery.</summary>
    /// <param name="part">Which of its commands.</param>
    /// <param name="shift">How far aside all lies, in pixels.</param>
    public void PaintScenery(RenderTexture target, DrawList list, ReadOnlySpan<bool> part, Vector2 shift)
    {
        Begin(target, list, list.Background, isPlain: false);
        frame.Lines.X = 0;   // the mean of several pictures has whole lines
        Shift(list, shift);
        var (flat, open) = FindScenery(list.Commands);
        DoScenery(list.Commands[..open], flat, list, part, areDone: true);
    }

    /// <summary>Whether they can be drawn into the texture itself, which they must not read then.</summary>
    public static bool ArePlain(ReadOnlySpan<DrawCommand> commands, RenderTexture target)
    {
        foreach (ref readonly var command in commands)
            if (!command.IsPlain || command.Textures[0] == target || Shader.Find(command.Material.Shader).SeesBehind) return false;
        return true;
    }

    /// <summary>Scenery that asks for no depth, such as sky, ground and floors, may wait for the opaque shapes before it, and costs nothing where they hide it.</summary>
    /// <returns>How many commands at the beginning are such scenery, and up to which one opaque shapes follow; nothing where that saves nothing.</returns>
    public static (int Flat, int Open) FindScenery(ReadOnlySpan<DrawCommand> commands)
    {
        var flat = 0;
        while (flat < commands.Length && commands[flat] is { Depth: not Depth.TestAndWrite, WipesMasks: 0 } scenery
            && scenery.Mask == default && !Shader.Find(scenery.Material.Shader).SeesBehind) flat++;
        var open = flat;
        while (open < commands.Length && commands[open] is { Mesh: not null, Depth: Depth.TestAndWrite, Material.Blend: Blend.Opaque, Fades: false, WipesDepth: false, WipesMasks: 0 } solid
            && solid.Mask == default) open++;
        return open > flat ? (flat, open) : default;
    }

    /// <summary>Draws solid shapes, then the flat scenery behind them: of both what is done, or the rest.</summary>
    void DoScenery(ReadOnlySpan<DrawCommand> commands, int flat, DrawList list, ReadOnlySpan<bool> done, bool areDone)
    {
        for (var i = flat; i < commands.Length; i++)
            if ((i < done.Length && done[i]) == areDone) Do(commands[i], list);
        gl.DepthRange(1f, 1f);
        for (var i = 0; i < flat; i++)
            if ((i < done.Length && done[i]) == areDone) Do(commands[i], list, Depth.Test);
        gl.DepthRange(0f, 1f);
    }

    /// <summary>Pictures in the world have soft edges, so they leave no depth while they are drawn. Now nothing follows that it could hide.</summary>
    void AddDepths(ReadOnlySpan<DrawCommand> commands)
    {
        gl.ColorMask(false, false, false, false);
        foreach (ref readonly var command in commands)
        {
            if (command is not { Mesh: null, Depth: Depth.Test, Material.Blend: Blend.Cover, ClipPage: < 0 } || command.Mask != default) continue;
            Heed(new SurfaceState(Blend.Cover, Depth.TestAndWrite, command.Material.Sides));
            Program(command, isMasked: false, isDepthAlone: true).Use(command.Material, target, default, Texture.White);
            Calls++;
            Draw(command, isLined: false);
        }
        gl.ColorMask(true, true, true, true);
    }

    /// <summary>Covers a whole texture with another one.</summary>
    public void Cover(RenderTexture target, Texture source, Material material, Color tint)
    {
        coverList.Cover(source, material, tint);
        Paint(target, coverList);
    }

    /// <summary>Gets ready to draw commands of a list.</summary>
    /// <param name="isWiped">Nothing of what the target holds is to be seen.</param>
    public void Begin(RenderTexture target, DrawList list, Color? background, bool isPlain, bool isWiped = true)
    {
        Open(target, background, isPlain, isWiped);
        frame = list.Values;
        if (Software is not null && list.Camera is { Orthographic: false } eye) frame.Lines.X = SoftwareDrawing.LeastLine(eye, target.Height);
        card.Textures.IsForGood = list.Camera is not { Target: null };
        Send(list);
    }

    void Open(RenderTexture target, Color? background, bool isPlain, bool isWiped = true)
    {
        (this.target, isTargetShared) = (target, false);
        card.Targets.Open(target, isSmooth: !isPlain, isCovered: background is not null);
        target.Version++;
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        (heeded, oldMasks) = (null, byte.MaxValue);
        Software?.Begin();
        if (!isWiped) return;
        var wiped = ClearBufferMask.DepthBufferBit;
        if (background is { } color)
        {
            gl.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
            wiped |= ClearBufferMask.ColorBufferBit;
        }
        gl.Clear(wiped);
    }

    void Send(DrawList list)
    {
        gl.BindVertexArray(flatLayout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners);
        gl.BufferData(BufferTargetARB.ArrayBuffer, list.Vertices, BufferUsageARB.StreamDraw);
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, list.Indices, BufferUsageARB.StreamDraw);
        meshes.SetPlaces(list.Places);
        SendBones(list.Bones);
        clipPage = -1;
        SendFrame();
    }

    /// <summary>Lets what follows come to lie so many pixels aside.</summary>
    public void Shift(DrawList list, Vector2 pixels)
    {
        frame.ViewProjection = list.Values.ViewProjection * Matrix4x4.CreateTranslation(pixels.X * 2 / target.Width, pixels.Y * 2 / target.Height, 0);
        SendFrame();
    }

    public void Do(in DrawCommand command, DrawList list) => Do(command, list, command.Depth);

    void Do(in DrawCommand command, DrawList list, Depth depth)
    {
        if (command.ClipPage >= 0 && command.ClipPage != clipPage)
        {
            clipPage = command.ClipPage;
            var rows = list.Clips.OnPage(clipPage);
            for (var i = 0; i < rows.Length; i++) frame.Clips[i] = rows[i];
            SendFrame();
        }
        if (command.ClipPage >= 0 != isClipping) SwitchClipping();
        if (command.WipesDepth) WipeDepth();
        oldMasks |= command.WipesMasks;
        var isShape = command.Mask.Shapes != 0;
        if (command.Mask != default) OpenMasks(command.Mask);
        var blend = isShape || (command.Fades || command.Mask != default) && command.Material.Blend == Blend.Opaque ? Blend.Cover : command.Material.Blend;
        var isLined = command.Mesh is not null && command.Material.Outline > 0 && !isShape && !command.GoesOn;
        Heed(new SurfaceState(blend, depth, isLined ? Sides.Front : command.Material.Sides));

        if (!isTargetShared && Shader.Find(command.Material.Shader).SeesBehind) card.Targets.Share(target);
        isTargetShared |= Shader.Find(command.Material.Shader).SeesBehind;
        if (Software is { } software && software.TryDraw(command, list, target)) return;
        Draw(command, command.Mask, isLined);
        if (isShape) CloseShape();
    }

    public void Draw(in DrawCommand command, in MaskState mask, bool isLined = false)
    {
        Program(command, mask != default).Use(command.Material, target, mask, mask.Shapes != 0 ? Texture.White : masks ?? Texture.White);
        Calls++;
        Draw(command, isLined);
    }

    void Draw(in DrawCommand command, bool isLined)
    {
        if (command.Mesh is not null)
        {
            if (command.Pose >= 0) gl.BindBufferRange(BufferTargetARB.UniformBuffer, 1, boneBlock, command.Pose * sizeof(BonePlace), (nuint)(Skin.MostBones * sizeof(BonePlace)));
            if (command.Fades && command.Mask.Shapes == 0) DrawNearest(command);
            DrawMesh(command, isLined);
            return;
        }
        for (var slot = 0; slot < TextureSlots.Count; slot++)
            if (command.Textures[slot] is { } texture) card.Textures.Bind(texture, slot);
        Triangles += command.Count / 3;
        gl.BindVertexArray(flatLayout);
        gl.DrawElements(PrimitiveType.Triangles, (uint)command.Count, DrawElementsType.UnsignedInt, (void*)(command.First * sizeof(int)));
    }

    void DrawMesh(in DrawCommand command, bool isLined)
    {
        var (from, count) = command.Part.GetOffsetAndLength(command.Mesh!.Length);
        Triangles += meshes.Draw(command.Mesh, from, count, command.First, command.Count, isLined);
    }

    /// <summary>A depth pre-pass: leaves only the depth of what is nearest, so that nothing behind that gets through when the colours follow.</summary>
    void DrawNearest(in DrawCommand command)
    {
        gl.ColorMask(false, false, false, false);
        DrawMesh(command, isLined: false);
        gl.ColorMask(true, true, true, true);
        Calls++;
    }

    /// <summary>A processor that plays the graphics card looks at every corner for it.</summary>
    void SwitchClipping()
    {
        isClipping = !isClipping;
        for (var side = 0; side < 4; side++) Switch(EnableCap.ClipDistance0 + side, isClipping);
    }

    ShaderProgram Program(in DrawCommand command, bool isMasked, bool isDepthAlone = false)
    {
        var shader = Shader.Find(command.Material.Shader);
        var kind = new ProgramKind(GeometryOf(command), isMasked, NoLamps: false, isDepthAlone);
        if (Software is not null) kind = SoftwareDrawing.Simplify(kind, command, isLampLit: frame.LitLamps > 0);
        if (shader.Programs.TryGetValue(kind, out var known) && known.Card == card) return known;
        return shader.Programs[kind] = ShaderProgram.Build(card, shader, kind);
    }

    static Geometry GeometryOf(in DrawCommand command) =>
        command.Mesh is not null ? command.Pose < 0 ? Geometry.Mesh : Geometry.Skinned
        : command.Textures[1] is not null ? Geometry.ManyPictures : Geometry.OnePicture;

    void WipeDepth()
    {
        gl.DepthMask(true);
        heeded = null;
        gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    /// <summary>Gets the picture of masks ready for a shape, which is drawn into its channel, or for what heeds them.</summary>
    void OpenMasks(in MaskState mask)
    {
        maskedAt = Time.Frame;
        var before = masks;
        masks = RenderTexture.AsLargeAs(target, masks, "Masks");
        if (masks != before) oldMasks = byte.MaxValue;
        var isOld = ((mask.Shapes | mask.Heeds) & oldMasks) != 0;
        if (!isOld && mask.Shapes == 0) return;
        card.Targets.Open(masks, isSmooth: false, isCovered: true);
        if (isOld)
        {
            SeeChannels(oldMasks);   // all at once: to clear only some channels is as dear as drawing
            gl.ClearColor(0, 0, 0, 0);
            gl.Clear(ClearBufferMask.ColorBufferBit);
            oldMasks = 0;
        }
        SeeChannels(mask.Shapes);
        if (mask.Shapes == 0) CloseShape();
    }

    void CloseShape()
    {
        SeeChannels(byte.MaxValue);
        card.Targets.GoOn(target);
    }

    void SeeChannels(int bits) => gl.ColorMask((bits & 1) != 0, (bits & 2) != 0, (bits & 4) != 0, (bits & 8) != 0);

    /// <summary>Sets how the surface heeds nearer things, and how it meets what is below.</summary>
    void Heed(in SurfaceState state)
    {
        if (state == heeded) return;
        heeded = state;
        Mix(state.Blend);
        Switch(EnableCap.DepthTest, state.Depth != Depth.Ignore);
        gl.DepthMask(state.Depth == Depth.TestAndWrite);
        Switch(EnableCap.CullFace, state.Sides != Sides.Both);
        gl.CullFace(state.Sides == Sides.Back ? TriangleFace.Front : TriangleFace.Back);
    }

    void Mix(Blend blend)
    {
        switch (blend)
        {
            case Blend.Cover: gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha); break;
            case Blend.Add: gl.BlendFuncSeparate(BlendingFactor.One, BlendingFactor.One, BlendingFactor.Zero, BlendingFactor.One); break;
            case Blend.Multiply: gl.BlendFunc(BlendingFactor.DstColor, BlendingFactor.OneMinusSrcAlpha); break;
            case Blend.Opaque: gl.BlendFunc(BlendingFactor.One, BlendingFactor.Zero); break;
        }
    }

    void Switch(EnableCap what, bool on)
    {
        if (on) gl.Enable(what);
        else gl.Disable(what);
    }

    void SendFrame()
    {
        gl.BindBuffer(BufferTargetARB.UniformBuffer, frameBlock);
        gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameValues), in frame, BufferUsageARB.StreamDraw);
    }

    /// <summary>A shader's block of bones always has its full length, so some room follows the last ones.</summary>
    void SendBones(ReadOnlySpan<BonePlace> bones)
    {
        if (bones.IsEmpty) return;
        gl.BindBuffer(BufferTargetARB.UniformBuffer, boneBlock);
        gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)((bones.Length + Skin.MostBones) * sizeof(BonePlace)), null, BufferUsageARB.StreamDraw);
        gl.BufferSubData(BufferTargetARB.UniformBuffer, 0, bones);
    }

    void LayOutCorners()
    {
        gl.BindVertexArray(flatLayout);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, triangles);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners);
        var size = (uint)sizeof(Vertex);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, size, (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, size, (void*)12);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)20);
        gl.VertexAttribIPointer(3, 4, VertexAttribIType.UnsignedByte, size, (void*)24);
        gl.VertexAttribPointer(4, 2, VertexAttribPointerType.Float, false, size, (void*)28);
        for (var attribute = 0u; attribute < 5; attribute++) gl.EnableVertexAttribArray(attribute);
    }

    readonly record struct SurfaceState(Blend Blend, Depth Depth, Sides Sides);
}
