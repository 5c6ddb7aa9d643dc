using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>A corner of flat geometry in world space. Its looks travel with it, so that different looks share a draw call.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public struct Vertex
{
    public Vector3 Position;
    public Vector2 Uv;

    /// <summary>A packed <see cref="Engine.Color"/> that multiplies the texture.</summary>
    public uint Color;

    /// <summary>Which of the draw call's textures in the lower three bits, which clip in the others; the draw list fills it in.</summary>
    internal byte SlotAndClip;

    /// <summary>How far the colour goes to white, for flashes.</summary>
    public byte Whiten;

    /// <summary>How far the colour goes to grey.</summary>
    public byte Grey;

    /// <summary>0 covers what lies below, 255 adds light to it.</summary>
    public byte Glow;

    /// <summary>For shaders of one's own.</summary>
    public Vector2 Extra;

    internal readonly bool HasOwnColors => (Color, Whiten, Grey, Glow) == (uint.MaxValue, 0, 0, 0);

    public Vertex(Vector3 position, Vector2 uv, uint color)
    {
        Position = position;
        Uv = uv;
        Color = color;
    }
}
