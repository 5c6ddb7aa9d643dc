using System.Numerics;

namespace Engine.Drawing;

/// <summary>The air of a scene: the soft (ambient) light from the sky and back from the ground, and the haze (fog) over what is far away. The newest one holds.</summary>
public sealed class Atmosphere : Refinement
{
    static readonly Atmosphere Usual = new();

    static List<Atmosphere> All => PerWorld<List<Atmosphere>>.Current;

    /// <summary>Haze costs little and hides where the world ends, so every quality has it unless told otherwise.</summary>
    public Atmosphere() => FromQuality = 0;

    public static Atmosphere? Current => All.Count > 0 ? All[^1] : null;

    /// <summary>The world has haze at all.</summary>
    public static bool HasFog { get => PerWorld<Choices>.Current.HasFog; set => PerWorld<Choices>.Current.HasFog = value; }

    /// <summary>The sky behind cameras that look into the distance and have none of their own.</summary>
    public static Material? CommonSky { get => PerWorld<Choices>.Current.Sky; set => PerWorld<Choices>.Current.Sky = value; }

    [Authored] public Color Sky { get; set; } = new(0.52f, 0.55f, 0.64f);
    [Authored] public Color Ground { get; set; } = new(0.5f, 0.42f, 0.42f);

    /// <summary>How much of both there is.</summary>
    [Authored] public float Brightness { get; set; } = 1;

    /// <summary>The colour of the haze; clear means none.</summary>
    [Authored] public Color Fog { get; set; } = Color.Clear;

    /// <summary>How far away the haze begins, and where it hides everything.</summary>
    [Authored] public float FogStart { get; set; } = 20;
    [Authored] public float FogEnd { get; set; } = 60;

    /// <summary>How high the haze reaches: who looks down from farther up sees through less of it.</summary>
    [Authored] public float FogHeight { get; set; } = float.MaxValue;

    /// <param name="values">Those of a frame, which have the place of the eye already.</param>
    internal static void Fill(ref FrameValues values, bool inOwnLight)
    {
        var air = inOwnLight ? Usual : Current ?? Usual;
        values.Sky = air.Sky.ToVector() * air.Brightness;
        values.Ground = air.Ground.ToVector() * air.Brightness;
        values.Fog = (!HasFog || Screen.Quality < air.FromQuality ? air.Fog with { A = 0 } : air.Fog).ToVector();   // skies need the colour all the same
        values.FogRange = new Vector2(air.FogStart, Math.Max(air.FogEnd, air.FogStart + 0.001f)) * Math.Max(values.Eye.Y / air.FogHeight, 1);
    }

    internal override void Enlist() => All.Add(this);

    internal override void Delist() => All.Remove(this);

    sealed class Choices
    {
        public bool HasFog = true;
        public Material? Sky;
    }
}
