/*
 * Checks the curves along which pieces and planes fly, by their positions from 0 at the start to 1
 * at the end. Shaped prepares a curve from two points and its own list of values, and Near
 * compares positions with a small tolerance. The tests cover both ends, smoothness, known points
 * and inputs without a distance, a bend or enough values.
 */
using System.Numerics;
using VX.Common.Curve;
using VX.Game.PaperPlane;
using Xunit;

namespace Tests.Game.Board.Pieces;

public class CurveTests : BoardTest
{
    static readonly Vector3 Start = new(1, 2, 0), End = new(5, 5, 0);

    static T Shaped<T>(T curve, Vector3 start, Vector3 end, params List<float> values) where T : IFlyCurve
    {
        curve.Init([start, end], values);
        return curve;
    }

    /// <summary>
    /// Positions may differ by rounding, but by less than 0.002.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.002f, $"{actual} is not {expected}");

    [Fact]
    public void Every_flight_begins_at_its_start_and_ends_at_its_end()
    {
        (IFlyCurve, List<float>)[] curves =
        [
            (new FlyBezierCurve(), [0.5f, 20, 2]),
            (new EntityFlyBezierCurve(), [0.5f, 20, 0]),
            (new EntityCollectFlyBezierCurve(), [1, 1.2f]),
            (new EntityRepeatWinFlyBezierCurve(), [1, 1.2f]),
            (new Bezier3Curve(), [60, 0.5f, -40, 0.3f]),
            (new QmSegmentBezierCurve(), [0.3f, 0.5f, 0.4f, 0, 0, 0.4f, 0, 2]),
            (new QmFlyLine(), []),
            (new QmLogCurve(), [2]),
        ];
        // Both directions are tried, so a curve that only works towards larger x and y fails.
        foreach (var (curve, values) in curves)
            foreach (var (start, end) in ((Vector3, Vector3)[])[(Start, End), (End, Start)])
            {
                curve.Init([start, end], values);
                Near(start, curve.GetPosition(0));
                Near(end, curve.GetPosition(1));
                // No way is shorter than the straight line, here 5 long. The 0.001 allows for
                // rounding.
                Assert.True(curve.GetLength() >= Vector3.Distance(start, end) - 0.001f);
                // Adding 0.05 repeatedly may miss 1 by rounding, but the end itself has been
                // checked above.
                for (var way = 0f; way <= 1; way += 0.05f) Assert.True(float.IsFinite(curve.GetPosition(way).LengthSquared()));
            }
    }

    [Theory]
    [InlineData(0, 10)]
    [InlineData(20, 4)]
    [InlineData(90, 10)]
    [InlineData(-90, 3)]
    [InlineData(150, 5)]
    [InlineData(0, 0)]
    public void A_plane_leaves_where_it_looks_and_turns_to_its_target_without_a_jump(float degrees, float distance)
    {
        var (target, nose) = (Start + new Vector3(distance, 0, 0), Vector3.Transform(Vector3.UnitX, Turns.Euler(0, 0, degrees)));
        var track = Track.CreateTrack(Start, target, nose);
        Near(Start, track.GetPos(0));
        Near(target, track.GetPos(1));
        // A dot product above 0.99 allows about 8 degrees between flight and nose. At distance 0
        // the plane must still leave its start, because normalising a zero vector gives no number
        // and the comparison would fail.
        Assert.True(Vector3.Dot(Vector3.Normalize(track.GetPos(0.001f) - Start), nose) > 0.99f);
        for (var step = 0; step < 1000; step++) Assert.True(Vector3.Distance(track.GetPos(step / 1000f), track.GetPos((step + 1) / 1000f)) < 0.1f);
    }

    [Fact]
    public void A_collected_piece_dips_below_its_start_before_it_rises()
    {
        var curve = Shaped(new EntityCollectFlyBezierCurve(), default, new Vector3(0, 6, 0), 1, 1.2f);
        Assert.Equal(16.8f, curve.GetLength(), 0.001f);
        Assert.Equal(-1.571f, curve.GetPosition(MathF.Pow(0.5f, 1.25f)).Y, 0.001f);   // where it is after half of its time
    }

    [Fact]
    public void Curves_without_a_bend_or_a_way_stay_straight()
    {
        // With a first value of only 0.0005 the middle must be the plain average, (3, 3.5, 0).
        Near((Start + End) / 2, Shaped(new FlyBezierCurve(), Start, End, 0.0005f, 50, 2).GetPosition(0.5f));
        Near(Start, Shaped(new FlyBezierCurve(), Start, Start, 0.5f, 50, 2).GetPosition(0.3f));
        Near(Start, Shaped(new QmLogCurve(), Start, Start, 2).GetPosition(0.3f));

        var through = new CertainPointBezier();
        through.Init(Start, End, new Vector3(2, 5, 0), 0.4f, 0.4f, End - Start);
        // None of the 1001 samples need hit the point exactly, so the closest one may miss it by
        // up to 0.01.
        var closest = Enumerable.Range(0, 1001).Min(i => Vector3.Distance(new Vector3(2, 5, 0), through.GetPoint(i / 1000f)));
        Assert.True(closest < 0.01f);
        through.Init(Start, Start, Start, 0.4f, 0.4f, default);
        Near(Start, through.GetPoint(0.5f));
    }

    [Fact]
    public void A_curve_that_gets_too_little_says_so_and_keeps_its_shape()
    {
        var curve = new Bezier3Curve();
        curve.Init([Start, End], [1, 2]);
        // Two values are too few, so the points are not taken over either: the position stays zero
        // instead of moving near (3, 3.5, 0).
        Near(default, curve.GetPosition(0.5f));
        Assert.Equal(["QmBezier3Curve invalid input params count 2"], Errors);
    }
}
