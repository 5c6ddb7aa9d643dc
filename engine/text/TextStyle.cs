namespace Engine.Text;

/// <summary>Where something stands in the room that it has.</summary>
public enum Align
{
    UpperLeft, UpperCenter, UpperRight,
    MiddleLeft, MiddleCenter, MiddleRight,
    LowerLeft, LowerCenter, LowerRight,
}

public static class Aligns
{
    /// <summary>The share of the free width that lies to the left: 0, a half or 1.</summary>
    public static float Left(this Align align) => (int)align % 3 / 2f;

    /// <summary>The share of the free height that lies above.</summary>
    public static float Above(this Align align) => (int)align / 3 / 2f;
}

/// <summary>How a text is set, apart from its colours.</summary>
public record struct TextStyle(Font Font, float Size)
{
    public bool Bold { get; set; }
    public bool Italic { get; set; }
    public Align Align { get; set; }

    /// <summary>Breaks lines at the width of the room; otherwise they run on beyond it.</summary>
    public bool Wraps { get; set; } = true;

    /// <summary>Each line takes as many words as it has room for, so that none jumps while somebody types; otherwise no short last line is left.</summary>
    public bool FillsLines { get; set; }

    /// <summary>Leaves out the lines that the room has no height for.</summary>
    public bool Truncates { get; set; }

    /// <summary>Reads b, i, size and color tags instead of showing them.</summary>
    public bool ReadsTags { get; set; } = true;

    /// <summary>The distance from line to line, 1 being the font's own.</summary>
    public float LineSpacing { get; set; } = 1;
}
