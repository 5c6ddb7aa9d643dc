using System.Numerics;
using Engine.Motion;

/// <summary>Lets the effect on its object fly to a place in an arc, nose first.</summary>
public sealed class GameFlyer : Component
{
    const float Near = 0.001f;

    Quaternion mFlyAngleRotation;
    Vector3 mTargetPos, mStartPos;
    float mDuration, mTimeFlied;
    bool mActive, hasEffect;

    /// <summary>How high the flight is on its way from 0 to 1, as a part of its length.</summary>
    [Authored] public Curve flyCurve = Curve.Constant(0);

    /// <summary>Turns the arc about the way, in degrees.</summary>
    [Authored] public float flyAngle;

    /// <param name="reverse">Flies from there to where the effect is now.</param>
    public void StartFly(Vector3 to, float duration, bool reverse)
    {
        Reset();
        if (duration <= 0)
        {
            VXDebug.LogError("Flyer : Duration Less Than 0.");
            return;
        }
        (mActive, mDuration, mTargetPos) = (true, duration, reverse ? Transform.Position : to);
        if (reverse) Transform.Position = to;
        (mStartPos, mFlyAngleRotation) = (Transform.Position, Turns.Euler(0, 0, flyAngle));
    }

    void Reset() => (mActive, mDuration, mTimeFlied, mTargetPos) = (false, 0, 0, default);

    protected override void OnCreate()
    {
        hasEffect = Get<GameEffect>() is not null;
        if (!hasEffect) VXDebug.LogWarning($"GameFlyer：在GamePbject({Object.Name})上找不到GameEffect组件");
    }

    protected override void OnUpdate()
    {
        if (!mActive || !hasEffect) return;
        mTimeFlied += Time.Delta;
        var way = mTargetPos - mStartPos;
        var length = way.Length();
        if (length < Near || mTargetPos.LengthSquared() < 1e-10f)
        {
            Reset();
            return;
        }
        var part = Math.Min(mTimeFlied / mDuration, 1);
        var offset = new Vector3(0, 0, part * length) + Turns.Apply(mFlyAngleRotation, Vector3.UnitY) * (flyCurve.At(part) * length);
        var place = mStartPos + Turns.Apply(Turns.Look(way, Vector3.UnitY), offset);
        var step = place - Transform.Position;
        if (step.Length() >= Near) Transform.Forward = step;
        Transform.Position = place;
        if (mTimeFlied > mDuration) Reset();
    }
}
