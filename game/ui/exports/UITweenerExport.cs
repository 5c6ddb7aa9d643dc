using static WindowParts;

namespace Vxf.UI;

/// <summary>What scripts can do with every tween. Without one of its kind on the window an operation does nothing and answers 0 or false.</summary>
public abstract class UITweenerExport<T> where T : Tweener
{
    /// <param name="toBeginning">Rewinds it first: to the end, when it has run backwards last.</param>
    public static void Play(uint windowId, bool forward, bool toBeginning)
    {
        if (toBeginning) ResetToBeginning(windowId);
        On<T>(windowId)?.Play(forward);
    }

    /// <summary>The same, but first the tween turns to the way that is asked for. A tween that stands at its start has no way back.</summary>
    public static void PlayEx(uint windowId, bool forward, bool toBeginning)
    {
        if (toBeginning && On<T>(windowId) is { } tween && tween.amountPerDelta > 0 != forward)
        {
            if (forward) tween.tweenFactor = 0;   // only from there it turns forwards
            tween.Toggle();
        }
        Play(windowId, forward, toBeginning);
    }

    public static void PlayFromCurrentValue(uint windowId, bool forward, bool toBeginning)
    {
        On<T>(windowId)?.SetStartToCurrentValue();
        Play(windowId, forward, toBeginning);
    }

    public static void ResetToBeginning(uint windowId) => On<T>(windowId)?.ResetToBeginning();
    public static void SetEnabled(uint windowId, bool enabled) => On<T>(windowId)?.Enabled = enabled;
    public static bool GetEnabled(uint windowId) => On<T>(windowId)?.Enabled ?? false;
    public static void SetDuration(uint windowId, float duration) => On<T>(windowId)?.duration = duration;
    public static float GetDuration(uint windowId) => On<T>(windowId)?.duration ?? 0;
    public static void SetDelay(uint windowId, float delay) => On<T>(windowId)?.delay = delay;
    public static float GetDelay(uint windowId) => On<T>(windowId)?.delay ?? 0;

    /// <param name="styleVal">0 once, 1 in a loop, 2 back and forth.</param>
    public static void SetStyle(uint windowId, uint styleVal) => On<T>(windowId)?.style = (Tweener.Style)styleVal;

    /// <summary>Has no effect: bind "OnTweenerFinish" to hear of the end.</summary>
    public static void SetFinishedReceiver(uint windowId, bool value) { }
    public static bool GetFinishedReceiver(uint windowId) => false;
}

/// <summary>The first tween of any kind.</summary>
public abstract class UITweenBaseExport : UITweenerExport<Tweener>;

public abstract class UITweenTextExport : UITweenerExport<TweenText>
{
    public static void SetTotalText(uint windowId, string text) => On<TweenText>(windowId)?.TotalText = text;
    public static float GetTweenFactor(uint windowId) => On<TweenText>(windowId)?.tweenFactor ?? 0;

    /// <summary>Shows with the next frame in which the tween runs.</summary>
    public static void SetTweenFactor(uint windowId, float factor) => On<TweenText>(windowId)?.tweenFactor = factor;
}
