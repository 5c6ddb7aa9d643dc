
/// <summary>The colours that tell how hard a level is.</summary>
static class LevelColors
{
    static readonly Color Usual = Of(26, 109, 194), Hard = Of(157, 68, 198), VeryHard = Of(197, 60, 60);

    /// <summary>For the edges of numbers.</summary>
    public static Color Edge(int diff) => diff switch { 1 => Hard, 2 => VeryHard, _ => Usual };

    static Color Of(int red, int green, int blue) => new(red / 255f, green / 255f, blue / 255f);
}
