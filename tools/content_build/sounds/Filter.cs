namespace ContentBuild;

/// <summary>Lets through what lies below or above a frequency.</summary>
struct Filter
{
    float first, second, turn, damping, scale;

    /// <param name="peak">How much it rings at the frequency: 0.7 not at all.</param>
    public void Tune(float frequency, float peak, int rate)
    {
        turn = MathF.Tan(MathF.PI * Math.Clamp(frequency, 10, rate * 0.45f) / rate);
        damping = 1 / peak;
        scale = 1 / (1 + turn * (turn + damping));
    }

    public float Below(float sample) => Run(sample).Below;
    public float Above(float sample) => Run(sample).Above;

    (float Below, float Above) Run(float sample)
    {
        var above = (sample - (damping + turn) * first - second) * scale;
        var around = turn * above + first;
        first = turn * above + around;
        var below = turn * around + second;
        second = turn * around + below;
        return (below, above);
    }
}
