/*
 * Draws either a selection, as one quad for each line, or a thin blinking bar where both ends
 * meet. InputField creates it under its label and sets the ends and LitSince; the places come from
 * the label's layout.
 */
using System.Numerics;
using Engine.Text;

namespace Engine.Ui;

/// <summary>Shows on a text where typing goes, and what is selected.</summary>
sealed class Caret : Graphic
{
    const float Width = 3, BlinkSeconds = 0.5f;

    bool isLit;

    public Text Label = null!;
    public int From { get; set => Change(ref field, value); }
    public int To { get; set => Change(ref field, value); }
    public Color SelectionColor { get; set => Change(ref field, value); }

    /// <summary>Shows the caret at once, as after each key.</summary>
    public double LitSince;

    protected override bool IsOutdated => isLit != ShouldBeLit;

    /// <summary>
    /// Counts half seconds since LitSince and is lit in the even ones: 0.3 s gives 0, lit; 0.7 s
    /// gives 1, dark; 1.2 s gives 2, lit.
    /// </summary>
    bool ShouldBeLit => (int)((Time.RealNow - LitSince) / BlinkSeconds) % 2 == 0;

    protected override void Fill(Shape shape)
    {
        isLit = ShouldBeLit;
        var layout = Label.Arranged;
        var corner = new Vector2(Rect.Min.X, Rect.Max.Y);
        var (start, end) = (layout.CaretAt(Math.Min(From, To)), layout.CaretAt(Math.Max(From, To)));
        if (From != To)
        {
            shape.Color = SelectionColor.Pack();
            // Only the first line begins at the selection's start and only the last stops at its
            // end; those between are covered whole.
            for (var l = start.Line; l <= end.Line; l++)
            {
                var line = layout.Lines[l];
                Add(l == start.Line ? start.X : line.Left, l == end.Line ? end.X : line.Left + line.Width, line);
            }
        }
        else if (isLit) Add(start.X - Width / 2, start.X + Width / 2, layout.Lines[start.Line]);

        // Layout heights count downwards from the upper corner, hence the minus signs.
        void Add(float left, float right, TextLine line) =>
            shape.AddQuad(corner + new Vector2(left, -line.Top - line.Height), corner + new Vector2(right, -line.Top), Vector2.Zero, Vector2.One);
    }
}
