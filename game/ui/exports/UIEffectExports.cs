using System.Numerics;
using static WindowParts;

/// <summary>Plays effects of the common effect table on windows that have a <see cref="UIEffectController"/>.</summary>
public static class UIEffectExport
{
    /// <inheritdoc cref="UIEffectController.Play"/>
    public static float PlayByID(uint windowId, int effid, int index, bool loop, string name) => On<UIEffectController>(windowId)?.Play(effid, index, loop, name) ?? 0;

    /// <summary>Plays an effect at a place of the window, counted from its pivot.</summary>
    public static float PlayEffectAndPos(uint windowId, int effid, float x, float y, float z)
    {
        if (On<UIEffectController>(windowId) is { } effects) return effects.PlayEffectAndPos(effid, new Vector3(x, y, z));
        VXDebug.LogWarning("not have UIEffectController");
        return 0;
    }

    /// <summary>Ends the effects that play on and on.</summary>
    public static void ClearLoopEffect(uint windowId) => On<UIEffectController>(windowId)?.ClearLoopeffect();

    /// <summary>The seconds that an effect lasts.</summary>
    public static float GetEffectTime(uint windowId, int effid) => On<UIEffectController>(windowId)?.GetEffectTime(effid) ?? 0;

    /// <summary>Does nothing; see <see cref="UIPlayEffectExport"/>.</summary>
    public static void PlayByPath(uint windowId, string path) { }
}

/// <summary>Plays one effect by the path of its template on windows that have a <see cref="UIPlayEffect"/>.</summary>
public static class UIPlayEffectExport
{
    /// <param name="onlyIfStopped">Leaves an effect alone that still plays.</param>
    public static void Play(uint windowId, bool onlyIfStopped) => On<UIPlayEffect>(windowId)?.Play(onlyIfStopped);

    public static void Stop(uint windowId) => On<UIPlayEffect>(windowId)?.Stop();
    public static void SetEffectPath(uint windowId, string effectPath) => On<UIPlayEffect>(windowId)?.EffectPath = effectPath;
    public static string GetEffectPath(uint windowId) => On<UIPlayEffect>(windowId)?.EffectPath ?? "";
}
