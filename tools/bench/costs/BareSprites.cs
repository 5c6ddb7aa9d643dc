/*
 * Draws textured sprites with plain OpenGL calls, as a yardstick for what the engine adds. The
 * constructor prepares the program, the vertex layout and fixed indices; Draw then computes all
 * corners on the processor, uploads them and makes one indexed call. Motion comes from Wanderer
 * and pictures from BusyScene.Pieces, so both ways of drawing show the same sprites. Draw sets
 * neither texture nor target: Aim does that beforehand.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;
using Silk.NET.OpenGL;

namespace Bench;

/// <summary>The same moving sprites without any engine: one buffer, one shader, one draw call.</summary>
sealed unsafe class BareSprites
{
    const string Corners = """
        #version 330 core
        layout(location = 0) in vec2 place;
        layout(location = 1) in vec2 uv;
        out vec2 at;
        void main() { gl_Position = vec4(place, 0, 1); at = uv; }
        """;

    const string Surface = """
        #version 330 core
        uniform sampler2D picture;
        in vec2 at;
        out vec4 color;
        void main() { color = texture(picture, at); }
        """;

    readonly GL gl;
    /// <summary>
    /// Four for each sprite, overwritten in every Draw instead of made anew. X and Y hold the place
    /// in clip space, Z and W the texture coordinates.
    /// </summary>
    readonly Vector4[] corners;
    readonly uint program, layout, buffer, triangles;

    public BareSprites(GL gl, int count)
    {
        this.gl = gl;
        corners = new Vector4[count * 4];
        program = gl.CreateProgram();
        foreach (var (stage, text) in new[] { (ShaderType.VertexShader, Corners), (ShaderType.FragmentShader, Surface) })
        {
            var shader = gl.CreateShader(stage);
            gl.ShaderSource(shader, text);
            gl.CompileShader(shader);
            gl.AttachShader(program, shader);
        }
        gl.LinkProgram(program);

        (layout, buffer, triangles) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(layout);
        // The vertex array bound above remembers this binding, which is why Draw binds only the
        // array and not the indices.
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, triangles);
        // Two triangles share the four corners of a sprite: sprite 1 gets 4, 5, 6 and 4, 6, 7.
        // This relies on Place writing the corners in order around the edge.
        var numbers = Enumerable.Range(0, count).SelectMany(static i => new[] { 0, 1, 2, 0, 2, 3 }.Select(corner => i * 4 + corner)).ToArray();
        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, numbers, BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        // The pointers belong to the buffer bound at this moment. A corner is one Vector4 of 16
        // bytes, with the place at byte 0 and the texture coordinates at byte 8.
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, 16, (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, 16, (void*)8);
        gl.EnableVertexAttribArray(0);
        gl.EnableVertexAttribArray(1);
    }

    /// <summary>Draws where the engine does, with the same smooth edges.</summary>
    public void Aim(Card card)
    {
        card.Textures.Bind(BusyScene.Pieces[0].Texture, 0);
        card.Targets.Open(card.Targets.Screen, isSmooth: !Device.DrawsBySoftware, isCovered: true);
        // The vertex shader writes no clip distances, and with clipping left on the result would
        // be undefined.
        for (var side = 0; side < 4; side++) gl.Disable(EnableCap.ClipDistance0 + side);
    }

    public void Draw(double time)
    {
        for (var i = 0; i < corners.Length / 4; i++) Place(i, time);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        gl.UseProgram(program);
        gl.BindVertexArray(layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, buffer);
        // Handing over the whole array gives the buffer new storage, so the driver needn't wait
        // until the card has finished with the last frame's corners.
        gl.BufferData<Vector4>(BufferTargetARB.ArrayBuffer, corners, BufferUsageARB.StreamDraw);
        gl.DrawElements(PrimitiveType.Triangles, (uint)(corners.Length / 4 * 6), DrawElementsType.UnsignedInt, null);
    }

    void Place(int number, double time)
    {
        var sprite = BusyScene.Pieces[number % BusyScene.Pieces.Length];
        var (sin, cos) = MathF.SinCos(Wanderer.Angle(number, time) * MathF.PI / 180);
        // Clip space ends at 1, so half the visible width and height divide: a sprite at height
        // 4.5 lands at 0.9.
        var scale = new Vector2(1 / 2.8125f, 1 / 5f);   // what the busy scene's camera shows
        var middle = Wanderer.Place(number, time) * scale;
        // Scaled only after turning, since the two axes scale differently and a turn afterwards
        // would skew the sprite.
        var across = new Vector2(cos, sin) * sprite.WorldSize.X / 2 * scale;
        var up = new Vector2(-sin, cos) * sprite.WorldSize.Y / 2 * scale;
        var (min, max) = (sprite.UvMin, sprite.UvMax);
        corners[number * 4] = new Vector4(middle - across - up, min.X, min.Y);
        corners[number * 4 + 1] = new Vector4(middle - across + up, min.X, max.Y);
        corners[number * 4 + 2] = new Vector4(middle + across + up, max.X, max.Y);
        corners[number * 4 + 3] = new Vector4(middle + across - up, max.X, min.Y);
    }
}
