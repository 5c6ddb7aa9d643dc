namespace Engine.Motion;

/// <summary>How a movement gathers and loses speed on its way.</summary>
public enum Ease
{
    Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InBack, OutBack, InOutBack,
    InElastic, OutElastic, InOutElastic,
    InBounce, OutBounce, InOutBounce,

    /// <summary>Stays where it is until the way is over.</summary>
    Hold,

    /// <summary>Between the keys of a curve: smooth through the keys, at rest at the ends and at turning points.</summary>
    Smooth,
}

public static class Eases
{
    /// <summary>The way in of each family, in the order of the enumeration; the way out is its mirror image.</summary>
    static readonly Func<float, float>[] Ways =
    [
        static t => 1 - MathF.Cos(t * MathF.PI / 2),
        static t => t * t,
        static t => t * t * t,
        static t => t * t * t * t,
        static t => t * t * t * t * t,
        static t => t <= 0 ? 0 : MathF.Pow(2, 10 * t - 10),
        static t => 1 - MathF.Sqrt(1 - t * t),
        static t => t * t * (2.70158f * t - 1.70158f),
        static t => t is <= 0 or >= 1 ? t : -MathF.Pow(2, 10 * t - 10) * MathF.Sin((t * 10 - 10.75f) * MathF.PI * 2 / 3),
        static t => 1 - Bounce(1 - t),
    ];

    /// <summary>How much of the way is done after a part of the time, both from 0 to 1; some eases overshoot.</summary>
    public static float At(this Ease ease, float t)
    {
        t = Math.Clamp(t, 0, 1);
        switch (ease)
        {
            case Ease.Linear: return t;
            case Ease.Hold: return t < 1 ? 0 : 1;
            case Ease.Smooth: return t * t * (3 - 2 * t);
        }
        var (family, side) = Math.DivRem((int)ease - 1, 3);
        var way = Ways[family];
        return side switch
        {
            0 => way(t),
            1 => 1 - way(1 - t),
            _ => t < 0.5f ? way(2 * t) / 2 : 1 - way(2 - 2 * t) / 2,
        };
    }

    static float Bounce(float t) => t switch
    {
        < 1 / 2.75f => 7.5625f * t * t,
        < 2 / 2.75f => 7.5625f * (t -= 1.5f / 2.75f) * t + 0.75f,
        < 2.5f / 2.75f => 7.5625f * (t -= 2.25f / 2.75f) * t + 0.9375f,
        _ => 7.5625f * (t -= 2.625f / 2.75f) * t + 0.984375f,
    };
}
