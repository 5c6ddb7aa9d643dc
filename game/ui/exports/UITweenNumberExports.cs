/*
 * Gives scripts the two ends of tweens that run over a single number, and a Reset that sets them
 * up in one call. The work is done in UITweenNumberExport; UITweenSizeExport offers the same calls
 * in whole numbers and forwards to it. The classes after them mostly just fix the type of tween,
 * which decides what component On looks for on the window. All members are static, so the classes
 * serve as names to call through and hold no state.
 */
using static WindowParts;

namespace Vxf.UI;

/// <summary>Tweens of a number.</summary>
public abstract class UITweenNumberExport<T> : UITweenerExport<T> where T : NumberTween<T>, new()
{
    public static void SetFrom(uint windowId, float value) => On<T>(windowId)?.from = value;
    public static void SetTo(uint windowId, float value) => On<T>(windowId)?.to = value;
    public static float GetFrom(uint windowId) => On<T>(windowId)?.from ?? 0;
    public static float GetTo(uint windowId) => On<T>(windowId)?.to ?? 0;

    public static void SetFromTo(uint windowId, float from, float to)
    {
        SetFrom(windowId, from);
        SetTo(windowId, to);
    }

    /// <summary>Prepares a play and shows its start.</summary>
    public static void Reset(uint windowId, float duration, float from, float to)
    {
        // The rewind comes last because it shows the start: run earlier, it would show the old
        // one. After a backward run it goes to the end instead, so there too the new values must
        // already be in place.
        SetDuration(windowId, duration);
        SetFromTo(windowId, from, to);
        ResetToBeginning(windowId);
    }
}

/// <summary>Tweens of sizes, which scripts count in whole units, and in whole seconds when they reset them.</summary>
public abstract class UITweenSizeExport<T> : UITweenerExport<T> where T : NumberTween<T>, new()
{
    /// <summary>
    /// The whole number becomes a float, which is exact up to 16,777,216.
    /// </summary>
    public static void SetFrom(uint windowId, int value) => UITweenNumberExport<T>.SetFrom(windowId, value);
    public static void SetTo(uint windowId, int value) => UITweenNumberExport<T>.SetTo(windowId, value);
    /// <summary>
    /// The cast cuts towards zero: a stored 99.9 reads as 99 and -0.5 as 0.
    /// </summary>
    public static int GetFrom(uint windowId) => (int)UITweenNumberExport<T>.GetFrom(windowId);
    public static int GetTo(uint windowId) => (int)UITweenNumberExport<T>.GetTo(windowId);
    public static void SetFromTo(uint windowId, int from, int to) => UITweenNumberExport<T>.SetFromTo(windowId, from, to);
    /// <summary>
    /// For a part of a second, call SetDuration, which takes a float, then SetFromTo and
    /// ResetToBeginning in that order.
    /// </summary>
    public static void Reset(uint windowId, int duration, int from, int to) => UITweenNumberExport<T>.Reset(windowId, duration, from, to);
}

public abstract class UITweenFOVExport : UITweenNumberExport<TweenFOV>;
public abstract class UITweenOrthoSizeExport : UITweenNumberExport<TweenOrthoSize>;
public abstract class UITweenVolumeExport : UITweenNumberExport<TweenVolume>;
public abstract class UITweenHeightExport : UITweenSizeExport<TweenHeight>;
public abstract class UITweenWidthExport : UITweenSizeExport<TweenWidth>;
public abstract class UITweenWidthHeightExport : UITweenSizeExport<TweenWidthHeight>;

public abstract class UITweenAmountExport : UITweenNumberExport<TweenAmount>
{
    /// <summary>
    /// Writes the tween's current value and leaves from and to as they are.
    /// </summary>
    public static void SetValue(uint windowId, float value) => On<TweenAmount>(windowId)?.value = value;
    public static float GetValue(uint windowId) => On<TweenAmount>(windowId)?.value ?? 0;
}

public abstract class UITweenSliderExport : UITweenNumberExport<TweenSlider>
{
    public static void SetValue(uint windowId, float value) => On<TweenSlider>(windowId)?.value = value;
    public static float GetValue(uint windowId) => On<TweenSlider>(windowId)?.value ?? 0;
}

public abstract class UITweenAlphaExport : UITweenNumberExport<TweenAlpha>
{
    public static void PlayForward(uint windowId) => On<TweenAlpha>(windowId)?.PlayForward();
    public static void PlayReverse(uint windowId) => On<TweenAlpha>(windowId)?.PlayReverse();
    /// <summary>
    /// The same as the inherited SetEnabled under a second name, as GetTweenerDuration is for
    /// GetDuration.
    /// </summary>
    public static void SetTweenerEnabled(uint windowId, bool enable) => SetEnabled(windowId, enable);
    public static float GetTweenerDuration(uint windowId) => GetDuration(windowId);
}
