using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>Turns draw lists into calls to the graphics card.</summary>
sealed unsafe class Painter
{
    readonly Card card;
    readonly GL gl;
    readonly CardMeshes meshes;
    readonly uint flatLayout, corners, triangles, frameBlock;
    readonly DrawList coverList = new();
    FrameValues frame;
    int clipPage;

    public Painter(Card card)
    {
        this.card = card;
        gl = card.Gl;
        meshes = new CardMeshes(card);
        (flatLayout, corners, triangles, frameBlock) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer(), gl.GenBuffer());
        LayOutCorners();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, frameBlock);
        gl.Enable(EnableCap.Blend);
        for (var side = 0; side < 4; side++) gl.Enable(EnableCap.ClipDistance0 + side);
    }

    /// <summary>Draw calls since the frame began.</summary>
    public int Calls { get; private set; }

    public void BeginFrame() => Calls = 0;

    public void Paint(RenderTexture target, DrawList list, in FrameValues values, Color? background)
    {
        Begin(target, background);
        frame = values;
        Send(list);
        foreach (ref readonly var command in list.Commands) Do(command, list);
    }

    /// <summary>Covers a whole texture with another one.</summary>
    public void Cover(RenderTexture target, Texture source, Material material)
    {
        coverList.Begin(null!);
        var quad = coverList.AddQuads(source, 1, material);
        quad[0] = new Vertex(new Vector3(-1, -1, 0), new Vector2(0, 0), uint.MaxValue);
        quad[1] = new Vertex(new Vector3(-1, 1, 0), new Vector2(0, 1), uint.MaxValue);
        quad[2] = new Vertex(new Vector3(1, 1, 0), new Vector2(1, 1), uint.MaxValue);
        quad[3] = new Vertex(new Vector3(1, -1, 0), new Vector2(1, 0), uint.MaxValue);
        Paint(target, coverList, new FrameValues { ViewProjection = Matrix4x4.Identity }, background: null);
    }

    void Begin(RenderTexture target, Color? background)
    {
        var buffers = card.Targets.Ready(target);
        buffers.IsUnfinished = buffers.IsSmooth;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, buffers.Drawn);
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
        gl.DepthMask(true);
        gl.StencilMask(255);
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
        clipPage = -1;
        SendFrame();
    }

    void Do(in DrawCommand command, DrawList list)
    {
        if (command.ClipPage >= 0 && command.ClipPage != clipPage)
        {
            clipPage = command.ClipPage;
            var rows = list.Clips.OnPage(clipPage);
            for (var i = 0; i < rows.Length; i++) frame.Clips[i] = rows[i];
            SendFrame();
        }
        Wipe(command);
        Heed(command);
        Mix(command.Material.Blend);

        var kind = command.Mesh is null ? ProgramKind.Flat : ProgramKind.Mesh;
        if (command.Mask.Shapes != 0) kind |= ProgramKind.Cut;
        Program(command.Material.Shader, kind).Use(command.Material);

        Calls++;
        if (command.Mesh is not null)
        {
            meshes.Draw(command.Mesh, command.First, command.Count);
            return;
        }
        for (var slot = 0; slot < TextureSlots.Count; slot++)
            if (command.Textures[slot] is { } texture) card.Textures.Bind(texture, slot);
        gl.BindVertexArray(flatLayout);
        gl.DrawElements(PrimitiveType.Triangles, (uint)command.Count, DrawElementsType.UnsignedInt, (void*)(command.First * sizeof(int)));
    }

    ShaderProgram Program(string name, ProgramKind kind)
    {
        var shader = Shader.Find(name);
        ref var program = ref shader.Programs[(int)kind];
        if (program?.Card != card) program = ShaderProgram.Build(card, shader, kind);
        return program;
    }

    void Wipe(in DrawCommand command)
    {
        if (command.WipesDepth)
        {
            gl.DepthMask(true);
            gl.Clear(ClearBufferMask.DepthBufferBit);
        }
        if (command.WipesMasks != 0)
        {
            gl.StencilMask(command.WipesMasks);
            gl.Clear(ClearBufferMask.StencilBufferBit);
        }
    }

    /// <summary>Sets what hides the surface: nearer things and masks.</summary>
    void Heed(in DrawCommand command)
    {
        Switch(EnableCap.DepthTest, command.Depth != Depth.Ignore);
        gl.DepthMask(command.Depth == Depth.TestAndWrite);
        gl.DepthFunc(DepthFunction.Lequal);

        var mask = command.Mask;
        Switch(EnableCap.StencilTest, mask != default);
        gl.StencilMask(mask.Shapes);
        gl.StencilFunc(StencilFunction.Equal, mask.Inside | mask.Shapes, mask.Heeds);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        var seen = mask.Shapes == 0;
        gl.ColorMask(seen, seen, seen, seen);
    }

    void Mix(Blend blend)
    {
        switch (blend)
        {
            case Blend.Cover: gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha); break;
            case Blend.Add: gl.BlendFunc(BlendingFactor.One, BlendingFactor.One); break;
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
}
