using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>The back end of the renderer: turns draw lists into calls to the graphics card.</summary>
sealed unsafe class Painter
{
    readonly Card card;
    readonly GL gl;
    readonly CardMeshes meshes;
    readonly uint flatLayout, corners, triangles, frameBlock, boneBlock;
    readonly DrawList coverList = new();
    readonly StillPart stillPart;
    FrameValues frame;
    SurfaceState? heeded;   // what the card is set to
    int clipPage;
    RenderTexture target = null!;
    bool isTargetShared;

    public Painter(Card card)
    {
        this.card = card;
        gl = card.Gl;
        meshes = new CardMeshes(card);
        stillPart = new StillPart(card);
        (flatLayout, corners, triangles, frameBlock, boneBlock) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer(), gl.GenBuffer(), gl.GenBuffer());
        LayOutCorners();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, frameBlock);
        gl.Enable(EnableCap.Blend);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.FrontFace(FrontFaceDirection.CW);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        for (var side = 0; side < 4; side++) gl.Enable(EnableCap.ClipDistance0 + side);
    }

    /// <summary>Draw calls since the frame began.</summary>
    public int Calls { get; private set; }
    public int Triangles { get; private set; }

    public void BeginFrame() => Calls = Triangles = 0;

    /// <summary>Draws what the cameras show on the screen, one over the other.</summary>
    public void PaintScreen(List<DrawList> frame)
    {
        var screen = card.Targets.Screen;
        if (frame is [] or [{ Background: null }, ..]) Begin(screen, Color.Black, isPlain: true);
        var (done, keep) = Device.DrawsBySoftware ? stillPart.Plan(frame, screen) : (0, 0);
        if (done > 0) stillPart.Show(screen);
        var step = 0;
        foreach (var list in frame)
        {
            var end = step + 1 + list.Commands.Length;
            if (keep > step && keep < end)
            {
                Paint(screen, list, done - step, keep - step);
                stillPart.Keep(screen, keep);
                done = keep;
            }
            if (done < end) Paint(screen, list, done - step);
            step = end;
            if (keep == step) stillPart.Keep(screen, keep);
        }
    }

    /// <param name="from">The first step that is drawn: 0 is the background, then come the draw calls.</param>
    /// <param name="to">The first that isn't.</param>
    public void Paint(RenderTexture target, DrawList list, int from = 0, int to = int.MaxValue)
    {
        var commands = list.Commands;
        commands = commands[Math.Max(from - 1, 0)..Math.Min(to - 1, commands.Length)];
        Begin(target, from <= 0 ? list.Background : null, (Device.DrawsBySoftware || list.Camera is null) && ArePlain(commands, target));
        frame = list.Values;
        Send(list);
        var (behind, open) = from <= 0 ? FindScenery(commands) : default;
        for (var i = behind; i < open; i++) Do(commands[i], list);
        if (behind > 0) DoFarAway(commands[..behind], list);
        foreach (ref readonly var command in commands[open..]) Do(command, list);
        if (target != card.Targets.Screen) card.Targets.Join(target);
    }

    /// <summary>Whether they can be drawn into the texture itself, which they must not read then.</summary>
    static bool ArePlain(ReadOnlySpan<DrawCommand> commands, RenderTexture target)
    {
        foreach (ref readonly var command in commands)
            if (!command.IsPlain || command.Textures[0] == target || Shader.Find(command.Material.Shader).SeesBehind) return false;
        return true;
    }

    /// <summary>Flat scenery, such as sky and ground, may wait for the opaque shapes before it, and costs nothing where they hide it.</summary>
    /// <returns>How many commands at the beginning are such scenery, and up to which one opaque shapes follow; nothing where that saves nothing.</returns>
    static (int Behind, int Open) FindScenery(ReadOnlySpan<DrawCommand> commands)
    {
        var behind = 0;
        while (behind < commands.Length && commands[behind] is { Mesh: null, Depth: not Depth.TestAndWrite, WipesMasks: 0 } flat
            && flat.Mask == default && !Shader.Find(flat.Material.Shader).SeesBehind) behind++;
        var open = behind;
        while (open < commands.Length && commands[open] is { Mesh: not null, Depth: Depth.TestAndWrite, Material.Blend: Blend.Opaque, Fades: false, WipesDepth: false, WipesMasks: 0 } solid
            && solid.Mask == default) open++;
        return open > behind ? (behind, open) : default;
    }

    void DoFarAway(ReadOnlySpan<DrawCommand> scenery, DrawList list)
    {
        gl.DepthRange(1f, 1f);
        foreach (ref readonly var command in scenery) Do(command, list, Depth.Test);
        gl.DepthRange(0f, 1f);
    }

    /// <summary>Covers a whole texture with another one.</summary>
    public void Cover(RenderTexture target, Texture source, Material material, Color tint)
    {
        coverList.Cover(source, material, tint);
        Paint(target, coverList);
    }

    void Begin(RenderTexture target, Color? background, bool isPlain)
    {
        (this.target, isTargetShared) = (target, false);
        card.Targets.Open(target, isSmooth: !isPlain, isCovered: background is not null);
        target.Version++;
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        gl.StencilMask(255);
        heeded = null;
        var wiped = ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;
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

    void Do(in DrawCommand command, DrawList list) => Do(command, list, command.Depth);

    void Do(in DrawCommand command, DrawList list, Depth depth)
    {
        if (command.ClipPage >= 0 && command.ClipPage != clipPage)
        {
            clipPage = command.ClipPage;
            var rows = list.Clips.OnPage(clipPage);
            for (var i = 0; i < rows.Length; i++) frame.Clips[i] = rows[i];
            SendFrame();
        }
        Wipe(command);
        var blend = command.Fades && command.Material.Blend == Blend.Opaque ? Blend.Cover : command.Material.Blend;
        var isLined = command.Mesh is not null && command.Material.Outline > 0 && command.Mask.Shapes == 0 && !command.GoesOn;
        Heed(new SurfaceState(blend, depth, isLined ? Sides.Front : command.Material.Sides, command.Mask));

        if (!isTargetShared && Shader.Find(command.Material.Shader).SeesBehind) card.Targets.Share(target);
        isTargetShared |= Shader.Find(command.Material.Shader).SeesBehind;
        var kind = command.Mesh is not null ? command.Pose < 0 ? ProgramKind.Mesh : ProgramKind.Skinned : command.Textures[1] is null ? ProgramKind.OnePicture : ProgramKind.ManyPictures;
        Program(command.Material, kind).Use(command.Material, target);
        Calls++;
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
        var (from, count) = command.Part.GetOffsetAndLength(command.Mesh!.Indices.Length);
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

    ShaderProgram Program(Material material, ProgramKind kind)
    {
        var shader = Shader.Find(material.Shader);
        ref var program = ref shader.Programs[(int)kind];
        if (program?.Card != card) program = ShaderProgram.Build(card, shader, kind);
        return program;
    }

    void Wipe(in DrawCommand command)
    {
        if (command.WipesDepth)
        {
            gl.DepthMask(true);
            heeded = null;
            gl.Clear(ClearBufferMask.DepthBufferBit);
        }
        if (command.WipesMasks != 0)
        {
            gl.StencilMask(command.WipesMasks);
            heeded = null;
            gl.Clear(ClearBufferMask.StencilBufferBit);
        }
    }

    /// <summary>Sets what hides the surface, nearer things and masks, and how it meets what is below.</summary>
    void Heed(in SurfaceState state)
    {
        if (state == heeded) return;
        heeded = state;
        Mix(state.Blend);
        Switch(EnableCap.DepthTest, state.Depth != Depth.Ignore);
        gl.DepthMask(state.Depth == Depth.TestAndWrite);
        Switch(EnableCap.CullFace, state.Sides != Sides.Both);
        gl.CullFace(state.Sides == Sides.Back ? TriangleFace.Front : TriangleFace.Back);

        var mask = state.Mask;
        Switch(EnableCap.StencilTest, mask != default);
        gl.StencilMask(mask.Shapes);
        gl.StencilFunc(StencilFunction.Equal, mask.Inside | mask.Shapes, mask.Heeds);
        Switch(EnableCap.SampleAlphaToCoverage, mask.Shapes != 0);
        var seen = mask.Shapes == 0;
        gl.ColorMask(seen, seen, seen, seen);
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

    readonly record struct SurfaceState(Blend Blend, Depth Depth, Sides Sides, MaskState Mask);
}
