/*
 * Blends the place, turn and scale of a transform between two ends. Tweener keeps the clock and
 * hands a shaped factor to OnUpdate; TweenRotation and TweenTransform override that step, while
 * TweenPosition and TweenScale supply the value to blend. TweenPositionFollower has no clock: it
 * only sets the end of a TweenPosition on the same object. Begin reuses the object's ungrouped
 * tween or adds one, and gives null where the object is gone.
 */
using System.Numerics;
using Engine.Ui;

namespace Vxf.UI;

public abstract class VectorTween<TSelf> : ValueTween<TSelf, Vector3> where TSelf : VectorTween<TSelf>, new()
{
    /// <summary>
    /// The factor isn't clamped, so a curve that overshoots carries the value past its end: from 0
    /// to 100, a factor of 1.1 gives 110.
    /// </summary>
    protected override Vector3 Between(float factor) => Vector3.Lerp(from, to, factor);
}

/// <summary>Moves its object: an element of the interface from its anchors, others within their parent.</summary>
public sealed class TweenPosition : VectorTween<TweenPosition>
{
    [Authored] public bool worldSpace;

    public override Vector3 value
    {
        get => worldSpace ? Transform.Position
            : Transform is RectTransform rect ? new Vector3(rect.AnchoredPosition, rect.LocalPosition.Z)
            : Transform.LocalPosition;
        set
        {
            if (worldSpace) Transform.Position = value;
            else if (Transform is RectTransform rect)
            {
                rect.AnchoredPosition = new Vector2(value.X, value.Y);
                // The anchored position holds only X and Y, so depth goes through LocalPosition,
                // whose own X and Y stay.
                rect.LocalPosition = rect.LocalPosition with { Z = value.Z };
            }
            else Transform.LocalPosition = value;
        }
    }

    public static TweenPosition? Begin(SceneObject go, float duration, Vector3 pos, bool worldSpace)
    {
        if (Begin<TweenPosition>(go, duration) is not { } tween) return null;
        // Set before the target is passed on, since it decides which space value, and so both
        // ends, are in.
        tween.worldSpace = worldSpace;
        return Begin(go, duration, pos);
    }

    public void PlayForwardFromBegin()
    {
        if (amountPerDelta < 0) Toggle();
        ResetToBeginning();
        Play(true);
    }
}

/// <summary>Ends its object's movement at another object, wherever that is when the movement begins.</summary>
public sealed class TweenPositionFollower : Component
{
    [Authored] public Transform? Follower;
    [Authored] public Vector3 OffSet;

    protected override void OnEnable()
    {
        // Read once per enabling; if Follower moves later, the end stays put.
        if (Follower.Alive() && Get<TweenPosition>() is { } tween) tween.to = Follower.Position + OffSet;
    }
}

/// <summary>Turns its object by angles in degrees.</summary>
public sealed class TweenRotation : VectorTween<TweenRotation>
{
    /// <summary>Takes the shortest way; otherwise each angle goes from its one value to the other.</summary>
    [Authored] public bool quaternionLerp;

    public override Vector3 value { get => Transform.LocalEuler; set => Transform.LocalEuler = value; }

    public static TweenRotation? Begin(SceneObject go, float duration, Quaternion rot) => Begin(go, duration, Turns.ToEuler(rot));

    protected override void OnUpdate(float factor, bool isFinished)
    {
        // From 0 to 350 degrees about one axis, half-way is -5 here but 175 in the other branch,
        // which also clamps the factor.
        if (quaternionLerp) Transform.LocalRotation = Quaternion.Slerp(Turns.Euler(from), Turns.Euler(to), factor);
        else value = Vector3.Lerp(from, to, Math.Clamp(factor, 0, 1));
    }
}

public sealed class TweenScale : VectorTween<TweenScale>
{
    public TweenScale() => from = to = Vector3.One;

    public override Vector3 value { get => Transform.LocalScale; set => IScaleKeeper.Resize(Transform, value); }
}

/// <summary>Takes its object to the place, size and turn of another one.</summary>
public sealed class TweenTransform : Tweener
{
    (Vector3 Position, Quaternion Rotation, Vector3 Scale)? origin;

    [Authored] public Transform? from;
    [Authored] public Transform? to;

    /// <summary>Makes the other object the parent at the end.</summary>
    [Authored] public bool parentWhenFinished;

    public static TweenTransform? Begin(SceneObject go, float duration, Transform? to) => Begin(go, duration, null, to);

    public static TweenTransform? Begin(SceneObject go, float duration, Transform? from, Transform? to)
    {
        if (Begin<TweenTransform>(go, duration) is not { } tween) return null;
        (tween.from, tween.to, tween.origin) = (from, to, null);
        // Comes after the ends are set, because without a duration it samples the final state at
        // once.
        tween.EndIfInstant();
        return tween;
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (!to.Alive()) return;
        // Kept from the first update until Begin clears it, since the object's own place changes
        // as it moves; it stands in where from is unset or gone.
        origin ??= Place(Transform);
        var (position, rotation, scale) = from.Alive() ? Place(from) : origin.Value;
        Transform.Position = Vector3.Lerp(position, to.Position, factor);
        Transform.Rotation = Quaternion.Slerp(rotation, to.Rotation, factor);
        Transform.LocalScale = Vector3.Lerp(scale, to.LocalScale, factor);
        // The last sample of a tween that plays once brings isFinished; Loop and PingPong don't
        // get there.
        if (parentWhenFinished && isFinished) Transform.SetParent(to);
    }

    static (Vector3, Quaternion, Vector3) Place(Transform at) => (at.Position, at.Rotation, at.LocalScale);
}
