namespace Engine.Sound;

/// <summary>Turns all sounds down for a moment where together they would be too loud. It hears every block before it lets it out, so that nothing is cut off.</summary>
sealed class Limiter
{
    const float Ceiling = 0.95f, Return = 0.4f;   // seconds until most of the volume is back

    readonly float[] waiting = new float[Mixer.Block * 2];
    float gain = 1, bearable = 1;   // what the waiting block bears

    /// <summary>Takes the next block, and puts the one before it in its place.</summary>
    public void Pass(Span<float> block)
    {
        var loudest = 0f;
        foreach (var sample in block) loudest = Math.Max(loudest, Math.Abs(sample));
        var next = loudest > Ceiling ? Ceiling / loudest : 1;
        var target = Math.Min(Math.Min(bearable, next), gain + (1 - gain) * Mixer.Block / (Return * Mixer.Rate));

        var slope = (target - gain) / Mixer.Block;
        for (var i = 0; i < block.Length; i++) (block[i], waiting[i]) = (waiting[i] * (gain + slope * (i / 2)), block[i]);
        (gain, bearable) = (target, next);
    }
}
