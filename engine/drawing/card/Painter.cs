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
    readonly StillPart stillPart;
    readonly DriftingPart driftingPart;
    readonly MaskReach maskReach = new();
    FrameValues frame;
    SurfaceState? heeded;   // what the card is set to
    int clipPage;
    bool isClipping;
    RenderTexture target = null!;
    RenderTexture? masks;   // as large as the target, with a channel for each open mask
    byte oldMasks;          // the channels that still hold the shapes of earlier masks
    int maskedAt, driftedAt, stoodAt;   // the last frames that had masks, something that drifted, and something that stood still
    bool isTargetShared;

    public Painter(Card card)
    {
        this.card = card;
        gl = card.Gl;
        meshes = new CardMeshes(card);
        stillPart = new StillPart(card);
        driftingPart = new DriftingPart(card);
        (flatLayout, corners, triangles, frameBlock, boneBlock) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer(), gl.GenBuffer(), gl.GenBuffer());
        LayOutCorners();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, frameBlock);
        gl.Enable(EnableCap.Blend);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.FrontFace(FrontFaceDirection.CW);
    }

    /// <summary>Draw calls since the frame began.</summary>
    public int Calls { get; private set; }
    public int Triangles { get; private set; }

    public void BeginFrame() => Calls = Triangles = 0;

    /// <summary>Draws what the cameras show on the screen, one over the other.</summary>
    public void PaintScreen(List<DrawList> frame)
    {
        var screen = card.Targets.Screen;
        LeaveUnused();
        card.Compiler.Tend();
        if (frame is [] or [{ Background: null }, ..]) Begin(screen, Color.Black, isPlain: true);
        var (done, keep) = Device.DrawsBySoftware ? stillPart.Plan(frame, screen) : (0, 0);
        if (Device.DrawsBySoftware && done == 0 && keep == 0 && frame is [var first, ..] && ArePlain(first.Commands, screen) && driftingPart.Follow(first, screen))
        {
            PaintDrifting(screen, first);
            for (var i = 1; i < frame.Count; i++) Paint(screen, frame[i]);
            return;
        }
        if (done > 0) stillPart.Show(screen);
        if (done > 0 || keep > 0) stoodAt = Time.Frame;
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

    /// <summary>What only helps with drawing is as large as the window.</summary>
    void LeaveUnused()
    {
        if (Time.Frame - driftedAt > Patience) driftingPart.Release();
        if (Time.Frame - stoodAt > Patience) stillPart.Release();
        card.Targets.LeaveUnused();
        if (masks is null || Time.Frame - maskedAt <= Patience) return;
        masks.Destroy();
        masks = null;
    }

    /// <summary>Draws what has come into view, then what isn't on the moved picture yet, then what moves in other ways.</summary>
    void PaintDrifting(RenderTexture screen, DrawList list)
    {
        driftedAt = Time.Frame;
        Begin(screen, list.Background, isPlain: true);
        card.Textures.IsForGood = false;   // what changes is drawn anew
        frame = list.Values;
        frame.ViewProjection.M41 -= driftingPart.Lag.X * 2 / screen.Width;
        frame.ViewProjection.M42 -= driftingPart.Lag.Y * 2 / screen.Height;
        Send(list);
        driftingPart.Show(screen);
        for (var side = 1; side < PixelBox.Parts; side++)
            if (driftingPart.Shown.Open(gl, side, screen)) DoFlat(list, 0, driftingPart.Done);
        PixelBox.Close(gl);
        DoFlat(list, driftingPart.Done, driftingPart.Drifting);
        driftingPart.Keep(screen);
        DoFlat(list, driftingPart.Drifting, driftingPart.Moving);
        frame.ViewProjection = list.Values.ViewProjection;
        SendFrame();
        DoFlat(list, driftingPart.Moving, int.MaxValue);
    }

    /// <summary>Draws flat geometry from one corner number to another.</summary>
    void DoFlat(DrawList list, int from, int to)
    {
        foreach (ref readonly var command in list.Commands)
        {
            var (first, end) = (Math.Max(command.First, from), Math.Min(command.First + command.Count, to));
            if (first < end) Do(command with { First = first, Count = end - first }, list);
        }
    }

    /// <param name="from">The first step that is drawn: 0 is the background, then come the draw calls.</param>
    /// <param name="to">The first that isn't.</param>
    /// <param name="standing">Remembers what stands still from one frame to the next.</param>
    /// <param name="isMeasured">Somebody asks then how far away everything is, flowers and other pictures among it.</param>
    public void Paint(RenderTexture target, DrawList list, int from = 0, int to = int.MaxValue, StandingPart? standing = null, bool isMeasured = false)
    {
        var commands = list.Commands;
        commands = commands[Math.Max(from - 1, 0)..Math.Min(to - 1, commands.Length)];
        var (behind, open) = from <= 0 ? FindScenery(commands) : default;
        standing?.Compare(list, commands[..open], behind);
        Begin(target, from <= 0 ? list.Background : null, (Device.DrawsBySoftware || list.Camera is null) && ArePlain(commands, target), isWiped: standing is not { Holds: true });
        frame = list.Values;
        card.Textures.IsForGood = list.Camera is not { Target: null };
        Send(list);
        if (standing is { Holds: true }) standing.Show(target);
        else if (standing is not null)
        {
            DoScenery(commands[..open], behind, list, standing, isStanding: true);
            standing.Keep(target);
        }
        DoScenery(commands[..open], behind, list, standing, isStanding: false);
        foreach (ref readonly var command in commands[open..]) Do(command, list);
        if (isMeasured) AddDepths(commands[open..]);
        if (target != card.Targets.Screen) card.Targets.Join(target);
    }

    /// <summary>Whether they can be drawn into the texture itself, which they must not read then.</summary>
    static bool ArePlain(ReadOnlySpan<DrawCommand> commands, RenderTexture target)
    {
        foreach (ref readonly var command in commands)
            if (!command.IsPlain || command.Textures[0] == target || Shader.Find(command.Material.Shader).SeesBehind) return false;
        return true;
    }

    /// <summary>Scenery that asks for no depth, such as sky, ground and floors, may wait for the opaque shapes before it, and costs nothing where they hide it.</summary>
    /// <returns>How many commands at the beginning are such scenery, and up to which one opaque shapes follow; nothing where that saves nothing.</returns>
    static (int Behind, int Open) FindScenery(ReadOnlySpan<DrawCommand> commands)
    {
        var behind = 0;
        while (behind < commands.Length && commands[behind] is { Depth: not Depth.TestAndWrite, WipesMasks: 0 } scenery
            && scenery.Mask == default && !Shader.Find(scenery.Material.Shader).SeesBehind) behind++;
        var open = behind;
        while (open < commands.Length && commands[open] is { Mesh: not null, Depth: Depth.TestAndWrite, Material.Blend: Blend.Opaque, Fades: false, WipesDepth: false, WipesMasks: 0 } solid
            && solid.Mask == default) open++;
        return open > behind ? (behind, open) : default;
    }

    /// <summary>Draws solid shapes, then the flat scenery behind them: of both what stands still, or the rest.</summary>
    void DoScenery(ReadOnlySpan<DrawCommand> commands, int flat, DrawList list, StandingPart? standing, bool isStanding)
    {
        for (var i = flat; i < commands.Length; i++)
            if ((standing?.Has(i) ?? false) == isStanding) Do(commands[i], list);
        gl.DepthRange(1f, 1f);
        for (var i = 0; i < flat; i++)
            if ((standing?.Has(i) ?? false) == isStanding) Do(commands[i], list, Depth.Test);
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

    /// <param name="isWiped">Nothing of what it holds is to be seen; otherwise something covers colours and depths at once.</param>
    void Begin(RenderTexture target, Color? background, bool isPlain, bool isWiped = true)
    {
        (this.target, isTargetShared) = (target, false);
        card.Targets.Open(target, isSmooth: !isPlain, isCovered: background is not null);
        target.Version++;
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        (heeded, oldMasks) = (null, byte.MaxValue);
        maskReach.Clear();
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
        if (Device.DrawsBySoftware && command.CutsHoles)
        {
            DrawWithHoles(command);
            return;
        }
        if (CloseUp.MayBe(command, list))
        {
            DrawPictures(command, list);
            return;
        }
        Use(command, command.Mask);
        Draw(command, isLined);
        if (!isShape) return;
        maskReach.Add(command, list, target);
        CloseShape();
    }

    /// <summary>Asks the masks only near their shapes, which is all that matters where nothing but holes is cut.</summary>
    void DrawWithHoles(in DrawCommand command)
    {
        var holes = maskReach.On(target);
        for (var part = 0; part < PixelBox.Parts; part++)
        {
            if (!holes.Open(gl, part, target)) continue;
            Use(command, part == 0 ? command.Mask : default);
            Draw(command, isLined: false);
        }
        PixelBox.Close(gl);
    }

    /// <summary>Draws those that are seen close up in a short way, and the others between them as usual.</summary>
    void DrawPictures(in DrawCommand command, DrawList list)
    {
        card.Textures.Bind(command.Textures[0]!, 0);   // one that has rested comes back before it is measured
        for (var (from, end) = (command.First, command.First + command.Count); from < end;)
        {
            var (first, next) = CloseUp.Next(command, from, list, target);
            if (from < first) DrawSome(command with { First = from, Count = first - from });
            from = next;
            if (first == next) continue;
            card.Textures.ShowCloseUp(command.Textures[0]);
            DrawSome(command with { First = first, Count = next - first, Material = RenderTexture.Copying });
            card.Textures.ShowCloseUp(null);
        }

        void DrawSome(in DrawCommand some)
        {
            Use(some, mask: default);
            Draw(some, isLined: false);
        }
    }

    void Use(in DrawCommand command, in MaskState mask)
    {
        Program(command, mask != default).Use(command.Material, target, mask, mask.Shapes != 0 ? Texture.White : masks ?? Texture.White);
        Calls++;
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
        var kind = new ProgramKind(GeometryOf(command), isMasked, shader.LightsPixels && frame.LitLamps == 0 && Device.DrawsBySoftware, isDepthAlone);
        if (shader.Programs.TryGetValue(kind, out var known) && known.Card == card) return known;
        return shader.Programs[kind] = ShaderProgram.Build(card, shader, kind);
    }

    static Geometry GeometryOf(in DrawCommand command) =>
        command.Mesh is not null ? command.Pose < 0 ? Geometry.Mesh : Geometry.Skinned
        : command.Textures[1] is not null ? Geometry.ManyPictures
        : command.Textures[0] == Texture.White && Device.DrawsBySoftware ? Geometry.NoPicture : Geometry.OnePicture;   // a card reads white for nothing, and each program takes memory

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
