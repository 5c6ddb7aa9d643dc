using System.Numerics;
using VX.Common;

namespace Vxf.UI;

/// <summary>Moves its object along a curve.</summary>
public sealed class TweenBezier : Tweener
{
    bool isStart;

    public readonly Bezier curve = new();

    /// <summary>Objects that give the curve its points when the tween starts.</summary>
    [Authored] public Transform? From;
    [Authored] public Transform? To;
    [Authored] public Transform? P1;
    [Authored] public Transform? P2;

    /// <summary>The curve lies in the space of the parent.</summary>
    [Authored] public bool isLocal;

    /// <summary>Plays whenever it is enabled again.</summary>
    [Authored] public bool EnableToPlay;
    [Authored] public bool DisableToReset;

    public static TweenBezier? Begin(SceneObject go, float duration, Transform? from, Transform? to, float angle, float ratio) =>
        Begin(go, duration, from?.Position, to?.Position, ratio, angle);

    /// <param name="up">Bends the way upwards, otherwise downwards.</param>
    public static TweenBezier? Begin(SceneObject go, float duration, Transform? from, Transform? to, bool up, float ratio) =>
        Begin(go, duration, from?.Position, to?.Position, up ? ratio : -ratio, null);

    /// <inheritdoc cref="Begin(SceneObject, float, Transform, Transform, bool, float)"/>
    public static TweenBezier? Begin(SceneObject go, float duration, Vector3 start, Vector3 end, bool up, float ratio) =>
        Begin(go, duration, start, end, up ? ratio : -ratio, null);

    /// <param name="angle">Null turns the side of the way such that it is up.</param>
    static TweenBezier? Begin(SceneObject go, float duration, Vector3? start, Vector3? end, float ratio, float? angle)
    {
        if (Begin<TweenBezier>(go, duration) is not { } tween) return null;
        var curve = tween.curve;
        (curve.Start, curve.End) = (start ?? curve.Start, end ?? curve.End);
        curve.CreateMiddle(ratio, angle ?? (curve.End.X < curve.Start.X ? 180 : 0), Vector3.UnitZ);
        tween.EndIfInstant();
        return tween;
    }

    /// <summary>Goes back to where the tween starts in its direction.</summary>
    public void Reset() => ResetToBeginning();

    protected override void OnStart()
    {
        if ((From ?? Source()).OrNone() is { } start) curve.Start = start.Position;
        if (To.Alive()) curve.End = To.Position;
        if (P1.Alive()) curve.P1 = P1.Position;
        if (P2.Alive()) curve.P2 = P2.Position;
        OnUpdate();
        isStart = true;
    }

    Transform? Source() => Transform.Parent?.Object.GetBelow<TweenBezierSource>()?.Transform;

    protected override void OnEnable()
    {
        if (isStart && EnableToPlay) Play(true);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (DisableToReset) Reset();
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (isLocal) Transform.LocalPosition = curve.GetPointValue(factor);
        else Transform.Position = curve.GetPointValue(factor);
    }
}

/// <summary>Marks where curves start whose tweens don't say it.</summary>
public sealed class TweenBezierSource : Component;
