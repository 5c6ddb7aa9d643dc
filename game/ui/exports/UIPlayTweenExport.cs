using Vxf.UI;
using Vxf.UI.AnimationOrTween;
using static WindowParts;

/// <summary>Groups of tweens. Without a <see cref="PlayTween"/> on the window an operation does nothing and answers 0 or false.</summary>
public static class UIPlayTweenExport
{
    public static void Play(uint windowId, bool forward) => On<PlayTween>(windowId)?.Play(forward);
    public static void SetIncludeChildren(uint windowId, bool isIncludeChildren) => On<PlayTween>(windowId)?.includeChildren = isIncludeChildren;

    /// <param name="direction">1 as asked for, -1 the other way round, 0 back and forth in turn.</param>
    public static void SetPlayDirection(uint windowId, int direction) => On<PlayTween>(windowId)?.playDirection = (Direction)direction;
    public static void SetResetOnPlay(uint windowId, bool resetOnPlay) => On<PlayTween>(windowId)?.resetOnPlay = resetOnPlay;
    public static void SetResetIfDisabled(uint windowId, bool resetIfDisabled) => On<PlayTween>(windowId)?.resetIfDisabled = resetIfDisabled;
    public static void SetEnabled(uint windowId, bool enabled) => On<PlayTween>(windowId)?.Enabled = enabled;

    /// <summary>Has no effect: bind "OnPlayTweenFinish" to hear of the end.</summary>
    public static void SetFinishedReceiver(uint windowId, bool value) { }
    public static bool GetFinishedReceiver(uint windowId) => false;

    /// <summary>The seconds of the longest tween of the last play.</summary>
    public static float GetDuration(uint windowId) => On<PlayTween>(windowId)?.GetDuration() ?? 0;
    public static void SetDuration(uint windowId, float duration) => On<PlayTween>(windowId)?.SetDuration(duration);
}
