/*
 * Builds a flight from Bezier pieces and finds the points on it. CreateTrack measures the angle
 * between the start direction and the way to the target, and lets FlyAhead, FlyLoop or TurnBack
 * add the pieces in the order of flight. Where two pieces meet, the second starts in the heading
 * in which the first arrives, so the way has no kink. GetPos spreads t over the summed lengths.
 * TrackTest makes a track when it is enabled and moves its Source along it.
 */
using System.Numerics;
using VX.Common;

namespace VX.Game.PaperPlane;

/// <summary>The way of a paper plane that starts in a direction of its own and must reach a target: ahead it bends, to the side it flies a loop, behind it swings out and turns back.</summary>
public sealed class Track
{
    const float AngleMin = 45, AngleMax = 135, RadiusMin = 3, RadiusMax = 4, RatioSrc = 0.4f, RatioTrg = 0.4f;

    /// <summary>
    /// IsCubic must match how the piece was made, as it picks the two-arc or three-arc methods of
    /// Bezier for both length and point.
    /// </summary>
    readonly List<(Bezier Curve, bool IsCubic)> pieces = [];

    public static Track CreateTrack(Vector3 src, Vector3 trg, Vector3 srcDir)
    {
        var (track, lengths) = (new Track(), srcDir.Length() * Vector3.Distance(src, trg));
        // Without a direction or a distance the angle counts as 0, which avoids a division by
        // zero. The clamp keeps rounding from pushing the cosine past 1, where Acos gives NaN.
        var angle = lengths < 1e-15f ? 0 : float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(srcDir, trg - src) / lengths, -1, 1)));
        if (angle <= AngleMin) track.FlyAhead(src, trg, srcDir);
        else if (angle <= AngleMax) track.FlyLoop(src, trg, srcDir);
        else track.TurnBack(src, trg, srcDir);
        return track;
    }

    /// <param name="t">From 0 at the start to 1 at the target.</param>
    public Vector3 GetPos(float t)
    {
        // With pieces of length 2 and 6, a t of 0.5 leaves 4 to go: the first piece uses up 2, and
        // the other 2 are a third of the second.
        var left = Math.Clamp(t, 0, 1) * pieces.Sum(Length);
        foreach (var piece in pieces)
        {
            var length = Length(piece);
            if (left <= length && length > 0) return piece.IsCubic ? piece.Curve.Get3PointValue(left / length) : piece.Curve.GetPointValue(left / length);
            left -= length;
        }
        // Reached when rounding leaves a rest, or when no piece has a length.
        return pieces[^1].Curve.End;
    }

    static float Length((Bezier Curve, bool IsCubic) piece) => piece.IsCubic ? piece.Curve.Get3ArcLength() : piece.Curve.Get2ArcLength();

    void FlyAhead(Vector3 src, Vector3 trg, Vector3 srcDir)
    {
        var (radius, ahead) = (GetRadius(), Bezier.Normalize(trg - src));
        if (Vector3.Distance(src, trg) >= 2 * radius)
        {
            CreateCurve2(src, trg, srcDir, radius);
            return;
        }
        // The detour goes to the side to which the start direction leans, or to the left if it
        // leans to neither. From (0, 0) to (4, 0) with radius 3 and direction (1, 0.5), the middle
        // is (2, 3).
        var side = Turn90(ahead) * (AreOnOneSide(ahead, srcDir, Turn90(ahead)) ? 1 : -1);
        var middle = (src + trg) / 2 + side * radius;
        var turn = AreOnOneSide(Bezier.Normalize(middle - src), srcDir, ahead) ? -ahead : ahead;
        CreateCurve3(src, middle, srcDir, -turn, radius);
        CreateCurve2(middle, trg, turn, radius * RatioSrc);
    }

    void FlyLoop(Vector3 src, Vector3 trg, Vector3 srcDir)
    {
        var (radius, ahead) = (GetRadius(), Bezier.Normalize(trg - src));
        var away = Bezier.Normalize(srcDir - ahead);
        var turn = Turn90(away) * (AreOnOneSide(away, srcDir, Turn90(away)) ? -1 : 1);
        var top = src + away * radius;
        CreateCurve3(src, top, srcDir, -turn, radius);
        CreateCurve3(top, src, turn, -ahead, radius);
        // The loop has come back to the source heading for the target; a control point halfway
        // makes this last piece straight.
        CreateCurve2(src, trg, ahead, Vector3.Distance(src, trg) / 2);
    }

    void TurnBack(Vector3 src, Vector3 trg, Vector3 srcDir)
    {
        var (radius, side) = (GetRadius(), Turn90(srcDir));
        // Swings out to the side where the target is not, so that the turn back has room.
        var top = src + side * (AreOnOneSide(srcDir, Bezier.Normalize(trg - src), side) ? -radius : radius);
        CreateCurve3(src, top, srcDir, srcDir, radius);
        CreateCurve2(top, trg, -srcDir, radius * RatioSrc);
    }

    /// <summary>
    /// The sign of Z tells the side of the axis; a direction along the axis gives 0 and so false.
    /// </summary>
    static bool AreOnOneSide(Vector3 axis, Vector3 one, Vector3 other) => Vector3.Cross(axis, one).Z * Vector3.Cross(axis, other).Z > 0;

    /// <summary>A quarter turn to the right.</summary>
    static Vector3 Turn90(Vector3 dir) => new(dir.Y, -dir.X, dir.Z);

    static float GetRadius() => float.Lerp(RadiusMin, RadiusMax, Random.Shared.NextSingle());

    /// <summary>
    /// The direction trgDir runs from the end to its control point, so the plane arrives heading
    /// the opposite way; callers pass the negated heading.
    /// </summary>
    void CreateCurve3(Vector3 src, Vector3 trg, Vector3 srcDir, Vector3 trgDir, float radius) =>
        pieces.Add((new Bezier { Start = src, End = trg, P1 = src + srcDir * radius * RatioSrc, P2 = trg + trgDir * radius * RatioTrg }, IsCubic: true));

    void CreateCurve2(Vector3 src, Vector3 trg, Vector3 srcDir, float reach) =>
        pieces.Add((new Bezier { Start = src, End = trg, P1 = src + srcDir * reach }, IsCubic: false));
}

/// <summary>Flies its source to a target along a track, to look at that.</summary>
public sealed class TrackTest : Component
{
    Track? _track;
    float _curTime;

    [Authored] public SceneObject? Source { get; set; }
    [Authored] public SceneObject? Target { get; set; }
    [Authored] public Vector3 Direction { get; set; } = Vector3.Normalize(new Vector3(1, 1, 0));

    /// <summary>Seconds that the flight takes.</summary>
    [Authored] public float TotalTime { get; set; } = 2;

    protected override void OnEnable()
    {
        _curTime = 0;
        if (Source is not null && Target is not null) _track = Track.CreateTrack(Source.Transform.Position, Target.Transform.Position, Direction);
    }

    protected override void OnUpdate()
    {
        _curTime += Time.Delta;
        if (_track is not null) Source.OrNone()?.Transform.Position = _track.GetPos(_curTime / TotalTime);
    }
}
