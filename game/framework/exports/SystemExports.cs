/*
 * Thin static calls over game time, configuration, the clipboard and the stopwatch; they keep no
 * state of their own.
 */
using System.Diagnostics;
using Core;
using Core.Base;

public static class TimeControlExport
{
    /// <param name="layer">See <see cref="TimeControl.Layer"/>.</param>
    public static void SetScale(int layer, float timeScale) => TimeControl.SetScale(layer, timeScale);
    /// <summary>
    /// A layer other than 0 or 1 gives 0, which looks the same as a layer that stands still.
    /// </summary>
    public static float GetScale(int layer) => TimeControl.GetScale(layer);
    /// <summary>
    /// Sets both layers to 1 but leaves Time.Scale: after 0.5 it stays 0.5 until a SetScale
    /// multiplies the layers again.
    /// </summary>
    public static void ResetScale() => TimeControl.ResetScale();
    public static float GetDeltaTime() => Time.Delta;
}

public static class GameConfigExport
{
    /// <summary>
    /// An unknown key gives null, not the key itself as TextsExport.Of does.
    /// </summary>
    public static string? GetString(string key) => GameConfig.Instance.GetConfigString(key, out var value) ? value : null;
}

public static class ClipboardExport
{
    public static void SetClipboard(string content) => EngineClipboard.SetText(content);
    public static string GetClipboard() => EngineClipboard.GetText();
}

/// <summary>The device's finest clock; differences divided by the frequency are seconds.</summary>
public static class StopwatchExport
{
    public static bool IsHighResolution() => Stopwatch.IsHighResolution;
    public static long GetFrequency() => Stopwatch.Frequency;
    public static long GetTimestamp() => Stopwatch.GetTimestamp();
}
