using System.Numerics;

namespace Engine.Drawing;

public enum LightKind
{
    /// <summary>A directional light: shines the same way everywhere, along the object's z.</summary>
    Sun,

    /// <summary>A point light: shines around itself, up to its range.</summary>
    Lamp,
}

/// <summary>A light on solid shapes. A world without a sun of its own gets a friendly one.</summary>
public sealed class Light : Component, IColored
{
    static readonly Vector3 UsualWay = Vector3.Normalize(new Vector3(0.45f, -0.9f, 0.75f));

    static List<Light> All => PerWorld<List<Light>>.Current;

    [Authored] public LightKind Kind { get; set; }
    [Authored] public Color Color { get; set; } = new(1, 0.93f, 0.8f);
    [Authored] public float Brightness { get; set; } = 1;
    [Authored] public float Range { get; set; } = 5;

    /// <summary>The sun that shines: the newest one, unless another was chosen.</summary>
    public static Light? Sun
    {
        get
        {
            for (var i = All.Count - 1; i >= 0; i--)
                if (All[i].Kind == LightKind.Sun) return All[i];
            return null;
        }
        set
        {
            if (value is not null && All.Remove(value)) All.Add(value);
        }
    }

    /// <summary>Where the light of the sun goes to.</summary>
    public static Vector3 SunWay => Sun?.Transform.Forward ?? UsualWay;

    /// <summary>For shaders of one's own: the last number of a lamp's colour.</summary>
    public float Extra { get; set; }

    /// <summary>Tells the shaders about the sun and, as they know only so many, about the lamps whose light comes nearest to the eye.</summary>
    internal static void Shine(ref FrameValues values, bool inOwnLight)
    {
        values.SunWay = new Vector4(inOwnLight ? UsualWay : SunWay, (float)(Time.RealNow % 3600));
        values.SunColor = new Vector4(1, 0.93f, 0.8f, 0);
        if (inOwnLight) return;
        var (eye, lamps) = (values.Eye.AsVector3(), 0);
        Span<float> away = stackalloc float[LampValues.Most];
        foreach (var light in All)
        {
            var color = light.Color.ToVector() * light.Brightness;
            if (light.Kind == LightKind.Sun)
            {
                values.SunColor = color;
                continue;
            }
            if (light.Brightness <= 0 || light.Range <= 0) continue;
            var (place, distance) = (lamps, Vector3.Distance(light.Transform.Position, eye) - light.Range);
            if (lamps < LampValues.Most) lamps++;
            else if (away[place = Farthest(away)] <= distance) continue;
            away[place] = distance;
            values.Lamps[2 * place] = new Vector4(light.Transform.Position, light.Range);
            values.Lamps[2 * place + 1] = color with { W = light.Extra };
        }
        values.LitLamps = lamps;
    }

    static int Farthest(ReadOnlySpan<float> away)
    {
        var farthest = 0;
        for (var i = 1; i < away.Length; i++)
            if (away[i] > away[farthest]) farthest = i;
        return farthest;
    }

    internal override void Enlist() => All.Add(this);

    internal override void Delist() => All.Remove(this);
}
