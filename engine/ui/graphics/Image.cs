using System.Numerics;
using Engine.Drawing;

namespace Engine.Ui;

public enum ImageType
{
    Simple,

    /// <summary>The sprite's borders keep their thickness and its middle stretches.</summary>
    Sliced,

    /// <summary>The borders keep their thickness and the middle repeats.</summary>
    Tiled,

    /// <summary>A part of the picture shows, as <see cref="Image.FillAmount"/> says.</summary>
    Filled,
}

public enum FillMethod { Horizontal, Vertical, Radial }

/// <summary>Shows a sprite, or a plain rectangle in its colour where it has none.</summary>
public class Image : Graphic, ILayoutSource, IShowsSprite
{
    const int MostTiles = 128;   // on one axis; beyond that they grow

    static readonly Strip[] Across = new Strip[MostTiles + 2], Up = new Strip[MostTiles + 2];

    [Authored]
    public Sprite? Sprite
    {
        get;
        set
        {
            if (field == value) return;
            Change(ref field, value);
            Layout.Mark(this);
        }
    }

    /// <summary>Shows instead of the sprite while it is set; controls show their state with it.</summary>
    public Sprite? Override { get; set => Change(ref field, value); }

    Sprite? Shown => Override ?? Sprite;

    [Authored] public ImageType Type { get; set => Change(ref field, value); }

    /// <summary>Keeps the sprite's ratio of width to height, in the middle of the rectangle.</summary>
    [Authored] public bool PreservesAspect { get; set => Change(ref field, value); }

    /// <summary>Whether a sliced or tiled image shows what lies between its borders.</summary>
    [Authored] public bool FillsCenter { get; set => Change(ref field, value); } = true;

    /// <summary>Whether the middle of a tiled image is one stretched piece, while the borders repeat.</summary>
    protected virtual bool StretchesCenter => false;

    [Authored] public FillMethod FillMethod { get; set => Change(ref field, value); }

    /// <summary>How much of a filled image shows, from 0 to 1.</summary>
    [Authored] public float FillAmount { get; set => Change(ref field, Math.Clamp(value, 0, 1)); } = 1;

    /// <summary>Fills from the right, from the top, or against the clock.</summary>
    [Authored] public bool FillsBackwards { get; set => Change(ref field, value); }

    /// <summary>Where a radial filling begins, in degrees clockwise from the top.</summary>
    [Authored] public float FillStart { get; set => Change(ref field, value); }

    /// <summary>Gives the rectangle the size of the sprite.</summary>
    public void SetNativeSize()
    {
        if (Sprite is { } sprite) Rect.Size = sprite.Size;
    }

    LayoutSize ILayoutSource.Measure(int axis) =>
        Sprite is not { } sprite ? LayoutSize.None
        : Type is ImageType.Sliced or ImageType.Tiled ? new LayoutSize(0, Borders(sprite, axis).Sum, -1)
        : new LayoutSize(0, sprite.Size[axis], -1);

    /// <summary>What only takes hits needs no drawing.</summary>
    protected override Texture? Surface => Color.A <= 0 ? null : Shown is { } sprite ? sprite.Texture : base.Surface;

    protected override void Fill(Shape shape)
    {
        var (min, max) = (Rect.Min, Rect.Max);
        var (uvMin, uvMax) = Shown is { } sprite ? (sprite.UvMin, sprite.UvMax) : (Vector2.Zero, Vector2.One);
        if (PreservesAspect && Shown is { } kept && Type is ImageType.Simple or ImageType.Filled) Inset(ref min, ref max, kept.Size);

        if (Type == ImageType.Filled) FillPart(shape, min, max, uvMin, uvMax);
        else if (Type == ImageType.Simple || Shown is null) shape.AddQuad(min, max, uvMin, uvMax);
        else FillPieces(shape, Shown);
    }

    static void Inset(ref Vector2 min, ref Vector2 max, Vector2 natural)
    {
        var room = max - min;
        var size = natural * MathF.Min(room.X / natural.X, room.Y / natural.Y);
        min += (room - size) / 2;
        max = min + size;
    }

    /// <summary>Sliced and tiled images are a grid of pieces: strips of borders and middles across and up.</summary>
    void FillPieces(Shape shape, Sprite sprite)
    {
        var (columns, rows) = (Cut(sprite, 0, Across), Cut(sprite, 1, Up));
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var (x, y) = (Across[column], Up[row]);
                if (x.IsMiddle && y.IsMiddle && (!FillsCenter || StretchesCenter)) continue;
                shape.AddQuad(new(x.From, y.From), new(x.To, y.To), new(x.UvFrom, y.UvFrom), new(x.UvTo, y.UvTo));
            }
        }
        if (!FillsCenter || !StretchesCenter) return;
        var (left, right, bottom, top) = (Across[0], Across[columns - 1], Up[0], Up[rows - 1]);
        shape.AddQuad(new(left.To, bottom.To), new(right.From, top.From), new(left.UvTo, bottom.UvTo), new(right.UvFrom, top.UvFrom));
    }

    int Cut(Sprite sprite, int axis, Strip[] into)
    {
        var (near, far, _) = Borders(sprite, axis);
        var (from, to) = (Rect.Min[axis], Rect.Max[axis]);
        var (uvFrom, uvTo, natural) = (sprite.UvMin[axis], sprite.UvMax[axis], sprite.Size[axis]);
        var (uvNear, uvFar) = (float.Lerp(uvFrom, uvTo, near / natural), float.Lerp(uvTo, uvFrom, far / natural));
        var shrink = MathF.Min(1, (to - from) / MathF.Max(near + far, 0.001f));   // borders larger than the room share it
        var (start, end) = (from + near * shrink, to - far * shrink);

        var count = 0;
        into[count++] = new Strip(from, start, uvFrom, uvNear, false);
        var tile = Type == ImageType.Tiled ? MathF.Max(natural - near - far, (end - start) / MostTiles) : end - start;
        for (var pen = start; pen < end - 0.01f && count <= MostTiles; pen += tile)
        {
            var shown = MathF.Min(tile, end - pen);
            into[count++] = new Strip(pen, pen + shown, uvNear, float.Lerp(uvNear, uvFar, shown / tile), true);
        }
        into[count++] = new Strip(end, to, uvFar, uvTo, false);
        return count;
    }

    static (float Near, float Far, float Sum) Borders(Sprite sprite, int axis) => axis == 0
        ? (sprite.Border.X, sprite.Border.Z, sprite.Border.X + sprite.Border.Z)
        : (sprite.Border.Y, sprite.Border.W, sprite.Border.Y + sprite.Border.W);

    void FillPart(Shape shape, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax)
    {
        if (FillAmount <= 0) return;
        if (FillMethod == FillMethod.Radial && FillAmount < 1)
        {
            RadialFill.Add(shape, min, max, uvMin, uvMax, FillStart, FillsBackwards ? -FillAmount : FillAmount);
            return;
        }
        var axis = FillMethod == FillMethod.Vertical ? 1 : 0;
        var (from, to) = FillsBackwards ? (1 - FillAmount, 1f) : (0f, FillAmount);
        var (whole, uvWhole) = (max - min, uvMax - uvMin);
        (max[axis], min[axis]) = (min[axis] + whole[axis] * to, min[axis] + whole[axis] * from);
        (uvMax[axis], uvMin[axis]) = (uvMin[axis] + uvWhole[axis] * to, uvMin[axis] + uvWhole[axis] * from);
        shape.AddQuad(min, max, uvMin, uvMax);
    }

    readonly record struct Strip(float From, float To, float UvFrom, float UvTo, bool IsMiddle);
}
