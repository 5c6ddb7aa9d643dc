using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>What every shader knows about the picture; the uniform block "Frame" in shaders/Frame.glsl, field by field.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
struct FrameValues
{
    public Matrix4x4 ViewProjection;

    /// <summary>The place of the eye, and game time in seconds, which starts over every hour.</summary>
    public Vector4 Eye;

    /// <summary>Where the sun's light goes to with the real time in seconds, and the light's colour.</summary>
    public Vector4 SunWay, SunColor;

    /// <summary>The soft light from above and from below.</summary>
    public Vector4 Sky, Ground;

    /// <summary>The colour of the haze, and as alpha whether there is any; where it begins and where it hides all.</summary>
    public Vector4 Fog;
    public Vector2 FogRange;

    /// <summary>How many of the lamps are lit.</summary>
    public int LitLamps;

    /// <summary>How much of the baked shadows is seen.</summary>
    public float ShadowShare;   // the next one begins at a multiple of 16 bytes

    /// <summary>From how far away on everything is wholly soft, up to where it is sharp, and up to where it is wholly soft before that; 0 where there is no focus.</summary>
    public Vector4 Focus;

    /// <summary>The least width of outlines one unit away, as X; 0 where thin ones are smooth.</summary>
    public Vector4 Lines;

    /// <summary>Turns a place in the world into one on the shadow map.</summary>
    public Matrix4x4 Shadows;

    public LampValues Lamps;
    public ClipValues Clips;
}

/// <summary>A lamp's place and reach, then its colour.</summary>
[InlineArray(Most * 2)]
struct LampValues
{
    public const int Most = 8;
    Vector4 first;
}

[InlineArray(Drawing.Clips.PerPage)]
struct ClipValues
{
    ClipRows first;
}
