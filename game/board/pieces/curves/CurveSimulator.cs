/*
 * Tries out flight curves on an object. CurveSimulator gets a curve of its CurveType from
 * QmFlyCurveHelper, shapes it with the places of Source and Target and with its Params, and moves
 * its own Transform along it in a routine. Bezier3Tool supplies such numbers: Apply turns four
 * placed points into angles and lengths and writes them to the CurveSimulator on the same object,
 * whose Play then shows the result.
 */
using System.Collections;
using System.Numerics;
using VX.Common;
using static FlyCurveDefine;

/// <summary>Lets its object fly along a curve of the game, for those who look for the right numbers.</summary>
public sealed class CurveSimulator : Component
{
    [Authored] public FlyType CurveType;
    [Authored] public Transform? Source;
    [Authored] public Transform? Target;

    /// <summary>Seconds of the flight.</summary>
    [Authored] public float LifeTime = 1;

    /// <summary>As a row of the curve table has them; pairs are the bounds of chance.</summary>
    [Authored] public List<float> Params = [];

    /// <summary>
    /// Ends a running flight first, so that two routines don't move the object at once.
    /// </summary>
    public void Play()
    {
        StopRoutines();
        StartRoutine(Fly());
    }

    protected override void OnStart()
    {
        if (!Source.Alive() || !Target.Alive()) Enabled = false;
    }

    IEnumerator Fly()
    {
        if (QmFlyCurveHelper.CreateCurve(CurveType) is not { } curve) yield break;
        // The ends are read once, so the flight doesn't follow them if they move later.
        curve.Init([Source!.Position, Target!.Position], Values());
        Transform.Position = Source.Position;
        for (var time = 0f; time <= LifeTime;)
        {
            // Time grows before it is used, so the last percent lies past 1: with a LifeTime of 1
            // and frames of 0.4 it goes 0.4, 0.8, 1.2.
            time += Time.Delta;
            Transform.Position = curve.GetPosition(time / LifeTime);
            yield return null;
        }
    }

    List<float> Values()
    {
        var p = Params;
        // Each pair becomes one random value, so the 12 numbers of a SegmentBezier shrink to the 8
        // that its curve checks for. A list that is too short gives an empty one.
        return CurveType switch
        {
            FlyType.Bezier when p.Count >= 5 => [Between(0), Between(2), p[4]],
            FlyType.SegmentBezier when p.Count >= 12 => [p[0], p[1], Between(2), Between(4), p[6], Between(7), Between(9), p[11]],
            FlyType.LogarithmicSpiral when p.Count >= 1 => [p[0] * MathF.PI / 180 * Time.FixedStep],
            FlyType.Bezier3 when p.Count >= 4 => p[..4],
            _ => [],
        };

        float Between(int first) => float.Lerp(p[first], p[first + 1], Random.Shared.NextSingle());
    }
}

/// <summary>Gives the simulator on its object the curve that four objects mark.</summary>
public sealed class Bezier3Tool : Component
{
    [Authored] public Transform? Begin;
    [Authored] public Transform? End;
    [Authored] public Transform? P1;
    [Authored] public Transform? P2;

    public void Apply()
    {
        // Stops at the first missing point, before the simulator is changed.
        foreach (var (point, name) in new[] { (Begin, nameof(Begin)), (End, nameof(End)), (P1, nameof(P1)), (P2, nameof(P2)) })
        {
            if (point.Alive()) continue;
            VXDebug.LogErrorFormat("Missing {0}", name);
            return;
        }
        if (Simulator() is not { } simulator) return;
        var curve = new Bezier { Start = Flat(Begin!), End = Flat(End!), P1 = Flat(P1!), P2 = Flat(P2!) };
        (simulator.CurveType, simulator.Params) = (FlyType.Bezier3, [curve.Angle1, curve.Length1, curve.Angle2, curve.Length2]);
    }

    public void Play() => Simulator()?.Play();

    CurveSimulator? Simulator()
    {
        var found = Get<CurveSimulator>();
        if (found is null) VXDebug.LogErrorFormat("Missing CurveSimulator");
        return found;
    }

    static Vector3 Flat(Transform point) => point.Position with { Z = 0 };
}
