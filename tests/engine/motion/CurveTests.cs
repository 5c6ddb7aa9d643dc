/*
 * Checks the text form of curves and the shapes of eases against numbers worked out by hand.
 * Curve.Parse turns keys of time, value and ease into a curve, which is then asked for a number,
 * colour or vector at one time; text that cannot be read must fail with its reason.
 */
using Engine.Motion;
using Xunit;

namespace Tests.Engine.Motion;

public class CurveTests
{
    /// <summary>
    /// Before the first key and after the last, their values hold. Without an ease, 0.25 gives 3 x
    /// 0.0625 - 2 x 0.015625 = 0.15625. Slopes of 1 at both ends make a straight line.
    /// </summary>
    [Theory]
    [InlineData("2.5", 7, 2.5)]
    [InlineData("0: 0 Linear; 2: 10", 0.5, 2.5)]
    [InlineData("0: 0 Linear; 2: 10", -1, 0)]
    [InlineData("0: 0 Linear; 2: 10", 3, 10)]
    [InlineData("0: 0; 1: 1", 0.25, 0.15625)]            // rests at both ends
    [InlineData("0: 0; 1: 1; 2: 0", 1.001, 1)]           // and never shoots over a turning point
    [InlineData("0: 0 in 0 out 1; 1: 1 in 1 out 0", 0.3, 0.3)]
    [InlineData("0: 1 Hold; 1: 5", 0.99, 1)]
    [InlineData("0: false; 1: true", 0.99, 0)]
    [InlineData("0: 0 InQuad; 1: 8; 1: 20 Linear; 2: 30", 1, 20)]   // two keys at a time are a jump
    public void A_curve_is_read_from_text(string text, float time, float expected) =>
        Assert.Equal(expected, Curve.Parse(text).At(time), 1e-4f);

    [Theory]
    [InlineData("0: 1; 2", "lacks its time")]
    [InlineData("0: 1 OutBak", "neither a value nor an ease")]
    [InlineData("1: 1; 0: 2", "stands behind")]
    [InlineData("0: Linear", "lacks its value")]
    public void A_wrong_curve_says_what_is_wrong(string text, string complaint) =>
        Assert.Contains(complaint, Assert.Throws<FormatException>(() => Curve.Parse(text)).Message);

    [Fact]
    public void Colours_mix_and_vectors_fill_up()
    {
        Assert.Equal(new Color(0.5f, 0, 0.5f), Curve.Parse("0: #f00 Linear; 1: #00f").ColorAt(0.5f));
        // A single number fills all four parts.
        Assert.Equal(new(1.5f, 1.5f, 1.5f, 1.5f), Curve.Parse("1.5").VectorAt(0));
    }

    [Fact]
    public void Every_ease_goes_from_nothing_to_all()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            // The tolerance leaves room for exponential eases: 2 to the power of -10 is about
            // 0.00098.
            Assert.Equal(0, ease.At(0), 1e-3f);
            Assert.Equal(1, ease.At(1), 1e-3f);
        }
    }

    /// <summary>
    /// Worked by hand, OutQuad is 1 - 0.5 x 0.5 = 0.75 and InExpo is 2 to the power of -5. The back
    /// and elastic eases may leave the range from 0 to 1.
    /// </summary>
    [Theory]
    [InlineData(Ease.OutQuad, 0.5, 0.75)]
    [InlineData(Ease.InExpo, 0.5, 0.03125)]
    [InlineData(Ease.OutBack, 0.5, 1.0877)]
    [InlineData(Ease.InBack, 0.5, -0.0877)]
    [InlineData(Ease.OutBounce, 0.5, 0.765625)]
    [InlineData(Ease.OutElastic, 0.15, 1.3536)]
    [InlineData(Ease.InOutCubic, 0.75, 0.9375)]
    public void Eases_have_their_usual_shapes(Ease ease, float at, float expected) => Assert.Equal(expected, ease.At(at), 1e-3f);
}
