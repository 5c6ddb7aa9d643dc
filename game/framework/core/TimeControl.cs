namespace Core.Base;

/// <summary>The speed of game time as the product of several layers, so that a cinematic and a script can both slow it.</summary>
public static class TimeControl
{
    public enum Layer { Sequence, Script, Count }

    public const int GLayerCount = (int)Layer.Count;

    static float[] GTimeScale => PerWorld<Scales>.Current.Layers;

    public static void SetScale(int layer, float timeScale)
    {
        if (layer is < 0 or >= GLayerCount) return;
        GTimeScale[layer] = timeScale;
        ApplyTimeScale();
    }

    public static float GetScale(int layer) => layer is < 0 or >= GLayerCount ? 0 : GTimeScale[layer];

    /// <summary>The engine's time follows with the next change of a layer.</summary>
    public static void ResetScale() => Array.Fill(GTimeScale, 1);

    public static void ApplyTimeScale() => Time.Scale = GTimeScale[0] * GTimeScale[1];

    sealed class Scales
    {
        public readonly float[] Layers = [1, 1];
    }
}
