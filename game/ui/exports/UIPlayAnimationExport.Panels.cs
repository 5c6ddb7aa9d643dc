using VX.Game.Anim.Panel;
using static WindowParts;

// How panels come, go and change, by the names that their animations are asked for. The scripts hear of the end by "OnPanelMessage".
public static partial class UIPlayAnimationExport
{
    /// <summary>Ends with "OnPanelAnimationBirthEnd" for a birth, else with "OnPanelAnimationEnd" and the name.</summary>
    public static void PlayPanelAnimation(uint windowId, string parameterName)
    {
        if (parameterName is "Birth" or "birth") PlayAll(windowId, parameterName, () => Tell(windowId, "OnPanelAnimationBirthEnd"));
        else PlayPanelWindowAnimationWithEvent(windowId, parameterName);
    }

    /// <summary>Ends with "OnPanelAnimationEnd" and the name, whatever that is.</summary>
    public static void PlayPanelWindowAnimationWithEvent(uint windowId, string parameterName) =>
        PlayAll(windowId, parameterName, () => Tell(windowId, "OnPanelAnimationEnd", parameterName));

    /// <summary>Whether the panel has animations that its closing can wait for.</summary>
    public static bool GetPanelCloseAnimation(uint windowId) => On<PanelAnimationWrapper>(windowId) is not null;

    /// <summary>Ends with "OnPanelAnimationCrashEnd", at once for a panel without animations.</summary>
    public static void PlayPanelCloseAnimation(uint windowId, string aniName)
    {
        if (GetPanelCloseAnimation(windowId)) PlayAll(windowId, aniName, End);
        else End();

        void End() => LuaService.Instance?.FireEvent("OnPanelMessage", windowId, windowId, "OnPanelAnimationCrashEnd");
    }

    /// <summary>Plays the animation of this one element; its seconds, or 0.</summary>
    public static float PlayPanelWindowAnimation(uint windowId, string parameterName) =>
        PlayPanelWindowAnimation(On<PanelAnimationOverall>(windowId), parameterName);

    public static float PlayPanelWindowAnimation(PanelAnimationOverall? animation, string parameterName) => animation?.Play(parameterName) ?? 0;

    /// <summary>Shows how the animation begins.</summary>
    public static void ResetAnimation(uint windowId, string parameterName) => On<PanelAnimationOverall>(windowId)?.ResetAnimation(parameterName);

    /// <summary>Plays the animation on every part of the panel that has it.</summary>
    static void PlayAll(uint windowId, string name, Action onFinished) =>
        On<PanelAnimationWrapper>(windowId)?.PlayAnimation(name, includeInactive: true, null, checkTransitionIn: false, onFinished);

    static void Tell(uint windowId, string message, string? value = null)
    {
        if (On<Window>(windowId) is { } window) LuaService.Instance?.FireEvent("OnPanelMessage", window.PanelId, windowId, message, value);
    }
}
