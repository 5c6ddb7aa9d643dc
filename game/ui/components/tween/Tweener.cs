using Engine.Motion;
using Vxf.UI.AnimationOrTween;

namespace Vxf.UI;

/// <summary>Changes one property of its object over time. It runs while it is enabled, forwards or backwards.</summary>
/// <remarks>
/// The factor goes from 0 to 1 within the duration. The method and the curve shape it, and the kind of tween makes a value of it.
/// </remarks>
public abstract class Tweener : Component
{
    public enum Method { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut }

    public enum Style { Once, Loop, PingPong }

    static readonly Curve Straight = new(new(0, 0, 0, 1), new(1, 1, 1, 0));

    bool mStarted, isTelling;
    double movedAt;
    float mDuration, mAmountPerDelta = 1000, mFactor;

    /// <summary>The tween whose end is being told.</summary>
    public static Tweener? current { get; private set; }

    [Authored] public Method method;
    [Authored] public Style style;

    /// <summary>Shapes the factor once more, after the method.</summary>
    [Authored] public Curve? animationCurve = Straight;

    [Authored] public bool ignoreTimeScale = true;

    /// <summary>Seconds before the motion begins.</summary>
    [Authored] public float delay;
    [Authored] public float duration = 1;

    /// <summary>Makes the first three ways of easing sharper.</summary>
    [Authored] public bool steeperCurves;

    /// <summary>Tells apart the tweens of an object that are played together.</summary>
    [Authored] public int tweenGroup;

    /// <summary>A tween that plays once has come to its end.</summary>
    public Action? onFinished;

    /// <summary>How much the factor changes each second; less than 0 while the tween runs backwards.</summary>
    public float amountPerDelta
    {
        get
        {
            if (mDuration == duration) return mAmountPerDelta;
            mDuration = duration;
            return mAmountPerDelta = MathF.CopySign(duration > 0 ? 1 / duration : 1000, mAmountPerDelta);
        }
    }

    public float tweenFactor
    {
        get => mFactor;
        set => mFactor = Math.Clamp(value, 0, 1);
    }

    public Direction direction => amountPerDelta < 0 ? Direction.Reverse : Direction.Forward;

    /// <summary>Restarts the object's tween of this type that belongs to no group, or a new one, from 0 to 1.</summary>
    public static T? Begin<T>(SceneObject go, float duration) where T : Tweener, new()
    {
        if (go.Alive()) return Begin(Ungrouped<T>(go) ?? go.Add<T>(), duration);
        VXDebug.LogError($"Unable to add {typeof(T).FullName} to {UITools.GetHierarchy(go)}", go);
        return null;
    }

    public static T Begin<T>(T tween, float duration) where T : Tweener
    {
        tween.mStarted = false;
        tween.duration = duration;
        tween.mFactor = 0;
        tween.mAmountPerDelta = MathF.Abs(tween.amountPerDelta);
        tween.style = Style.Once;
        tween.animationCurve = Straight;
        tween.Enabled = true;
        return tween;
    }

    static T? Ungrouped<T>(SceneObject go) where T : Tweener
    {
        foreach (var component in go.Components)
            if (component is T { tweenGroup: 0 } tween) return tween;
        return null;
    }

    public void PlayForward() => Play(true);

    public void PlayReverse() => Play(false);

    /// <summary>Begins to move with the next frame: the time that the script of this one needs, to load a panel for instance, doesn't count.</summary>
    public void Play(bool forward)
    {
        mAmountPerDelta = forward ? MathF.Abs(amountPerDelta) : -MathF.Abs(amountPerDelta);
        Enabled = true;
        var wasStarted = mStarted;
        OnUpdate();
        mStarted &= wasStarted;
    }

    /// <summary>Goes to where the tween starts in its direction, and shows that.</summary>
    public void ResetToBeginning()
    {
        mStarted = false;
        mFactor = amountPerDelta < 0 ? 1 : 0;
        Sample(mFactor, false);
    }

    /// <summary>Goes back from wherever it is; forwards from the very beginning.</summary>
    public void Toggle()
    {
        mAmountPerDelta = mFactor > 0 ? -MathF.Abs(amountPerDelta) : MathF.Abs(amountPerDelta);
        Enabled = true;
    }

    /// <summary>Shows the value for a factor.</summary>
    public void Sample(float factor, bool isFinished)
    {
        var shaped = Shape(Math.Clamp(factor, 0, 1));
        OnUpdate(animationCurve?.At(shaped) ?? shaped, isFinished);
    }

    /// <summary>For those who start a tween: one without a duration is at its end at once, and tells nobody.</summary>
    protected void EndIfInstant()
    {
        if (duration > 0) return;
        Sample(1, true);
        Enabled = false;
    }

    /// <param name="factor">From 0 to 1; some curves shoot over these.</param>
    protected abstract void OnUpdate(float factor, bool isFinished);

    /// <summary>Makes what the property is now the value that the tween starts from.</summary>
    public virtual void SetStartToCurrentValue() { }

    public virtual void SetEndToCurrentValue() { }

    protected override void OnStart() => OnUpdate();

    protected override void OnUpdate()
    {
        var now = ignoreTimeScale ? Time.RealNow : Time.Now;
        if (!mStarted) (mStarted, movedAt) = (true, now + delay);
        if (now < movedAt) return;

        mFactor += amountPerDelta * (float)(now - movedAt);
        movedAt = now;
        if (style == Style.Loop && mFactor > 1) mFactor -= MathF.Floor(mFactor);
        else if (style == Style.PingPong) Turn();
        else if (style == Style.Once && (duration == 0 || IsAtEnd))
        {
            Finish();
            return;
        }
        Sample(mFactor, false);
    }

    bool IsAtEnd => amountPerDelta > 0 ? mFactor >= 1 : mFactor <= 0;

    protected override void OnDisable() => mStarted = false;

    void Turn()
    {
        if (mFactor is >= 0 and <= 1) return;
        mFactor = mFactor > 1 ? 1 - (mFactor - MathF.Floor(mFactor)) : -mFactor - MathF.Floor(-mFactor);
        mAmountPerDelta = -mAmountPerDelta;
    }

    void Finish()
    {
        mFactor = amountPerDelta < 0 ? 0 : 1;
        Sample(mFactor, true);
        TellFinished();
        if (duration == 0 || IsAtEnd) Enabled = false;   // unless a listener has started it anew
    }

    /// <summary>One tween may end while another one's end is told. But one that its own listener plays to its end is told once only.</summary>
    void TellFinished()
    {
        if (isTelling) return;
        var outer = current;
        (current, isTelling) = (this, true);
        onFinished.Tell(this);
        (current, isTelling) = (outer, false);
    }

    float Shape(float v)
    {
        switch (method)
        {
            case Method.EaseIn:
                v = 1 - MathF.Sin(MathF.PI / 2 * (1 - v));
                return steeperCurves ? v * v : v;
            case Method.EaseOut:
                v = MathF.Sin(MathF.PI / 2 * v);
                return steeperCurves ? 1 - (1 - v) * (1 - v) : v;
            case Method.EaseInOut:
                v -= MathF.Sin(MathF.Tau * v) / MathF.Tau;
                if (!steeperCurves) return v;
                var side = 2 * v - 1;
                var far = 1 - MathF.Abs(side);
                return MathF.CopySign(1 - far * far, side) * 0.5f + 0.5f;
            case Method.BounceIn: return BounceLogic(v);
            case Method.BounceOut: return 1 - BounceLogic(1 - v);
            default: return v;
        }
    }

    public static float BounceLogic(float val) => val switch
    {
        < 0.363636f => 7.5685f * val * val,
        < 0.727272f => 7.5625f * (val -= 0.545454f) * val + 0.75f,
        < 0.90909f => 7.5625f * (val -= 0.818181f) * val + 0.9375f,
        _ => 7.5625f * (val -= 0.9545454f) * val + 0.984375f,
    };
}
