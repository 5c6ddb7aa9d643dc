using System.Numerics;

namespace Engine.Drawing;

/// <summary>A part of a texture that is shown as one picture.</summary>
public sealed class Sprite(Texture texture, string name, Vector2 uvMin, Vector2 uvMax, Vector2 size) : Living
{
    public Texture Texture { get; } = texture;

    /// <summary>Interface units in a world unit: a cell of the board is that wide in both.</summary>
    public const float UnitsPerWorldUnit = 116;

    /// <summary>The lower left and upper right corner on the texture, from 0 to 1.</summary>
    public Vector2 UvMin { get; } = uvMin;
    public Vector2 UvMax { get; } = uvMax;

    /// <summary>Width and height in interface units, however many pixels it was drawn with.</summary>
    public Vector2 Size { get; } = size;
    public Vector2 WorldSize => Size / UnitsPerWorldUnit;

    /// <summary>What stays unstretched when the sprite is sliced: left, bottom, right, top, in interface units.</summary>
    public Vector4 Border { get; init; }

    /// <summary>The point that stands on the object's position, as a fraction of the size.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f);

    public new string Name { get; } = name;
}
