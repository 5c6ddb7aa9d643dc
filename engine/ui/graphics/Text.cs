using System.Numerics;
using Engine.Drawing;
using Engine.Text;

namespace Engine.Ui;

/// <summary>Shows a text, or what the catalogue has for it. The tags b, i, size and color change parts of it.</summary>
public sealed class Text : Graphic, ILayoutSource
{
    const int MostTries = 4;
    static readonly TextLayout Ruler = new();

    readonly TextLayout layout = new();
    Vector2 arrangedFor = new(-1), fittingFor = new(-1), preferred = new(-1);
    float preferredFor, fitting;
    float glyphScale;
    int atlasVersion, seenAt;

    /// <summary>All letters of a new content are shown.</summary>
    [Authored]
    public string Content
    {
        get;
        set
        {
            Set(ref field, value ?? "");
            LettersShown = int.MaxValue;
        }
    } = "";

    /// <summary>How many letters are seen yet. All of them have their places, so that nothing moves while more are revealed.</summary>
    public int LettersShown { get; set => Change(ref field, Math.Max(value, 0)); } = int.MaxValue;

    [Authored] public Font Font { get; set => Set(ref field, value); } = Font.Body;
    [Authored] public float FontSize { get; set => Set(ref field, MathF.Max(value, 1)); } = 40;
    [Authored] public bool Bold { get; set => Set(ref field, value); }
    [Authored] public bool Italic { get; set => Set(ref field, value); }
    [Authored] public Align Align { get; set => Set(ref field, value); } = Align.MiddleCenter;

    /// <summary>Breaks lines at the rectangle's width; otherwise they run on beyond it.</summary>
    [Authored] public bool Wraps { get; set => Set(ref field, value); } = true;

    /// <summary>Each line takes as many words as it has room for, as where somebody types; otherwise no short last line is left.</summary>
    [Authored] public bool FillsLines { get; set => Set(ref field, value); }

    /// <summary>Leaves out the lines that the rectangle has no height for.</summary>
    [Authored] public bool Truncates { get; set => Set(ref field, value); }

    /// <summary>Shows the content letter for letter, as people typed it: no tags are read and the catalogue of texts isn't asked.</summary>
    [Authored] public bool IsLiteral { get; set => Set(ref field, value); }

    [Authored] public float LineSpacing { get; set => Set(ref field, value); } = 1;

    /// <summary>Takes the largest font size between the two limits with which the text fits its rectangle.</summary>
    [Authored] public bool BestFit { get; set => Set(ref field, value); }
    [Authored] public float SmallestSize { get; set => Set(ref field, value); } = 10;
    [Authored] public float LargestSize { get; set => Set(ref field, value); } = 40;

    /// <summary>The size that <see cref="BestFit"/> takes for this text alone.</summary>
    internal float FittingSize
    {
        get
        {
            if (fittingFor == Rect.Size) return fitting;
            fittingFor = Rect.Size;
            Ruler.Fit(Shown(Content), Style, Rect.Size, SmallestSize, LargestSize);
            return fitting = MathF.Round(Ruler.Scale * FontSize);
        }
    }

    /// <summary>No larger than this, since texts beside it have no room for more: see <see cref="EvenLetters"/>.</summary>
    internal float SharedSize
    {
        get;
        set
        {
            if (field == value) return;
            Change(ref field, value);
            arrangedFor = new Vector2(-1);
        }
    } = float.MaxValue;

    /// <summary>The thickness of the outline in interface units.</summary>
    [Authored] public float OutlineWidth { get; set => Change(ref field, value); }
    [Authored] public Color OutlineColor { get; set => Change(ref field, value); } = Color.Black;

    /// <summary>Where the shadow falls, in interface units; it shows as soon as it is not zero.</summary>
    [Authored] public Vector2 ShadowOffset { get; set => Change(ref field, value); }
    [Authored] public Color ShadowColor { get; set => Change(ref field, value); } = Color.Black.WithAlpha(0.4f);

    /// <summary>Where the letters and lines stand, seen from the rectangle's upper left corner.</summary>
    public TextLayout Arranged
    {
        get
        {
            var room = Rect.Size;
            if (arrangedFor == room) return layout;
            if (BestFit) layout.Fit(Shown(Content), Style, room, MathF.Min(SmallestSize, SharedSize), MathF.Min(LargestSize, SharedSize));
            else layout.Arrange(Shown(Content), Style, room);
            arrangedFor = room;
            return layout;
        }
    }

    /// <summary>The width of the widest line when none is broken.</summary>
    public float PreferredWidth => preferred.X >= 0 ? preferred.X : preferred.X = PreferredWidthOf(Content);

    /// <summary>The height of all lines at the rectangle's width.</summary>
    public float PreferredHeight
    {
        get
        {
            var width = Rect.Size.X;
            if (preferred.Y >= 0 && preferredFor == width) return preferred.Y;
            Ruler.Arrange(Shown(Content), Style with { Truncates = false }, new Vector2(width, 0));
            preferredFor = width;
            return preferred.Y = Ruler.Size.Y;
        }
    }

    /// <summary>How wide another text would be in the looks of this one, on one line.</summary>
    public float PreferredWidthOf(string text)
    {
        Ruler.Arrange(Shown(text), Style with { Wraps = false, Truncates = false }, Vector2.Zero);
        return Ruler.Size.X;
    }

    string Shown(string text) => IsLiteral ? text : Texts.Of(text);

    TextStyle Style => new(Font, FontSize)
    {
        Bold = Bold, Italic = Italic, Align = Align, Wraps = Wraps, FillsLines = FillsLines, Truncates = Truncates, ReadsTags = !IsLiteral, LineSpacing = LineSpacing,
    };

    LayoutSize ILayoutSource.Measure(int axis) => new(0, axis == 0 ? PreferredWidth : PreferredHeight, -1);

    protected override Texture? Surface => GlyphAtlas.Current.Texture;

    protected override bool IsOutdated => atlasVersion != GlyphAtlas.Current.Version || glyphScale != WantedGlyphScale();

    protected override void Fill(Shape shape)
    {
        glyphScale = WantedGlyphScale();
        var atlas = GlyphAtlas.Current;
        var color = shape.Color;
        for (var tries = 0; tries < MostTries; tries++)
        {
            atlasVersion = atlas.Version;
            shape.Clear(color);
            var alpha = Shape.BehindFace((color >> 24) / 255f);
            if (ShadowOffset != Vector2.Zero) AddLetters(shape, atlas, ShadowOffset, OutlineWidth, ShadowColor.WithAlpha(ShadowColor.A * alpha).Pack());
            if (OutlineWidth > 0) AddLetters(shape, atlas, Vector2.Zero, OutlineWidth, OutlineColor.WithAlpha(OutlineColor.A * alpha).Pack());
            shape.FaceFrom = shape.Corners.Length;
            AddLetters(shape, atlas, Vector2.Zero, 0, null);
            if (atlasVersion == atlas.Version) return;   // else it was full and began anew, and the first letters point at what is gone
        }
    }

    void AddLetters(Shape shape, GlyphAtlas atlas, Vector2 offset, float outline, uint? color)
    {
        var own = shape.Color;
        var lines = Arranged.Lines;
        var origin = new Vector2(Rect.Min.X, Rect.Max.Y) + offset;
        foreach (ref readonly var letter in Arranged.Letters[..Math.Min(LettersShown, Arranged.Letters.Length)])
        {
            if (letter.Glyph.Face is null) continue;
            var pixels = Math.Clamp((int)MathF.Round(letter.Size * glyphScale), 1, 400);
            var unit = letter.Size / pixels;
            var roundness = Font.Roundness * letter.Size;
            var stroke = (ushort)MathF.Round((roundness + outline) / unit * 4);
            var patch = atlas.Find(new GlyphKey(letter.Glyph.Face, letter.Glyph.Id, (ushort)pixels, stroke, letter.Looks.Italic));
            var pen = origin + new Vector2(letter.X + roundness, -lines[letter.Line].Baseline);
            pen = new Vector2(MathF.Round(pen.X / unit), MathF.Round(pen.Y / unit)) * unit;
            shape.Color = color ?? (letter.Looks.Color is { } tagged ? (tagged * Tint).WithAlpha(tagged.A * Color.A * Tint.A).Pack() : own);
            shape.AddQuad(pen + patch.Corner * unit, pen + (patch.Corner + patch.Size) * unit, patch.UvMin, patch.UvMax);
        }
        shape.Color = own;
    }

    /// <summary>A text at rest stands on whole pixels, which keeps its edges sharp; one that moves goes smoothly.</summary>
    private protected override Matrix4x4 Placement
    {
        get
        {
            var placement = Transform.WorldMatrix;
            var moved = seenAt != Transform.Version;
            seenAt = Transform.Version;
            var screen = Canvas!.Root;
            if (moved || placement.M12 != 0 || screen.Mode != CanvasMode.Camera || screen.Transform.WorldMatrix is not { M12: 0 } whole) return placement;
            var pixel = whole.M22 / screen.PixelsPerUnit;
            var corner = Vector3.Transform(new Vector3(screen.Object.Rect.Min, 0), whole);
            placement.M41 = corner.X + MathF.Round((placement.M41 - corner.X) / pixel) * pixel;
            placement.M42 = corner.Y + MathF.Round((placement.M42 - corner.Y) / pixel) * pixel;
            return placement;
        }
    }

    /// <summary>
    /// Pixels for each interface unit. Letters are drawn exactly as large as they show; where the text itself is scaled they come in
    /// steps, so that a growing text does not need new letters in every frame.
    /// </summary>
    float WantedGlyphScale()
    {
        var screen = Canvas!.Root;
        var (own, whole) = (Transform.WorldMatrix, screen.Transform.WorldMatrix);
        var relative = new Vector2(own.M21, own.M22).Length() / MathF.Max(new Vector2(whole.M21, whole.M22).Length(), 1e-9f);
        if (MathF.Abs(relative - 1) < 0.02f) return screen.PixelsPerUnit;
        return screen.PixelsPerUnit * Canvas.StepAbove(Math.Clamp(relative, 0.5f, 4));
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        Change(ref field, value);
        arrangedFor = fittingFor = preferred = new Vector2(-1);
        Layout.Mark(this);
    }
}
