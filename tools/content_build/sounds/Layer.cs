using Engine;

namespace ContentBuild;

/// <summary>One source of sound in an instrument. Every kind has a volume that comes and goes, and may be filtered.</summary>
abstract class Layer : IAuthoredValue
{
    /// <summary>Frames between two settings of what changes slowly.</summary>
    protected const int Grain = 16;

    /// <summary>Decibels.</summary>
    [Authored] public float Level;
    [Authored] public float Pan;

    /// <summary>Seconds after the note begins.</summary>
    [Authored] public float Delay;

    /// <summary>Seconds of coming in, and of dying away.</summary>
    [Authored] public float Attack = 0.002f;
    [Authored] public float Decay = 0.5f;

    /// <summary>What stays while the note is held. With nothing staying, as in all that is struck or plucked, the note rings out by itself.</summary>
    [Authored] public float Sustain;
    [Authored] public float Release = 0.2f;

    /// <summary>Hertz: only what is below or above passes; on the way to "LowEnd" in "Sweep" seconds.</summary>
    [Authored] public float Low;
    [Authored] public float LowEnd;
    [Authored] public float High;
    [Authored] public float HighEnd;
    [Authored] public float Sweep = 0.2f;
    [Authored] public float Peak = 0.7f;

    public float[] Play(float frequency, float seconds, int rate, Random chance)
    {
        var length = Sustain > 0 ? seconds + Release : Attack + Decay;
        var samples = new float[(int)(length * rate)];
        Fill(samples, frequency, rate, chance);
        if (Low > 0) Sieve(samples, rate, Low, LowEnd, static (ref filter, sample) => filter.Below(sample));
        if (High > 0) Sieve(samples, rate, High, HighEnd, static (ref filter, sample) => filter.Above(sample));
        Shape(samples, seconds, rate);
        return samples;
    }

    protected abstract void Fill(Span<float> samples, float frequency, int rate, Random chance);

    delegate float Pass(ref Filter filter, float sample);

    void Sieve(Span<float> samples, int rate, float from, float to, Pass pass)
    {
        var filter = new Filter();
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % Grain == 0)
            {
                var part = Math.Min(1, i / (Sweep * rate));
                filter.Tune(to > 0 ? from * MathF.Pow(to / from, part) : from, Peak, rate);
            }
            samples[i] = pass(ref filter, samples[i]);
        }
    }

    /// <summary>A decay or release ends a thousandth as loud as it began; the last moments lead to true silence.</summary>
    void Shape(Span<float> samples, float seconds, int rate)
    {
        var (falling, letGo) = (1f, 1f);
        var fall = MathF.Pow(0.001f, 1 / (Decay * rate));
        var leave = MathF.Pow(0.001f, 1 / (Release * rate));
        var held = Sustain > 0 ? (int)(seconds * rate) : int.MaxValue;
        var ending = Math.Min(samples.Length, rate / 200);
        for (var i = 0; i < samples.Length; i++)
        {
            var coming = Math.Min(1, i / (Attack * rate));
            var going = Math.Min(1, (samples.Length - 1 - i) / (float)ending);
            samples[i] *= coming * coming * (3 - 2 * coming) * (Sustain + (1 - Sustain) * falling) * letGo * going;
            if (coming >= 1) falling *= fall;
            if (i >= held) letGo *= leave;
        }
    }
}

enum Wave { Sine, Triangle, Square, Saw }

/// <summary>A steady tone.</summary>
sealed class Tone : Layer
{
    [Authored] public Wave Wave;

    /// <summary>Its pitch beside that of the note, as a factor and in hundredths of a semitone.</summary>
    [Authored] public float Ratio = 1;
    [Authored] public float Detune;

    /// <summary>Semitones from which it slides to the note, and the seconds that it takes.</summary>
    [Authored] public float Slide;
    [Authored] public float SlideTime = 0.05f;

    /// <summary>Hundredths of a semitone, and times a second; it comes in gently.</summary>
    [Authored] public float Vibrato;
    [Authored] public float VibratoRate = 5;

    /// <summary>How much a second tone of another pitch bends this one, for bells and glass, and how fast that fades.</summary>
    [Authored] public float Bend;
    [Authored] public float BendRatio = 2;
    [Authored] public float BendDecay = 0.3f;

    protected override void Fill(Span<float> samples, float frequency, int rate, Random chance)
    {
        var phase = Wave == Wave.Sine ? 0 : chance.NextSingle();
        var (bending, step, bend) = (0f, 0f, 0f);
        var basic = frequency * Ratio * MathF.Pow(2, Detune / 1200) / rate;
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % Grain == 0)
            {
                var time = (float)i / rate;
                step = basic * MathF.Pow(2, SemitonesAt(time) / 12);
                bend = Bend == 0 ? 0 : Bend * MathF.Pow(0.001f, time / BendDecay);
            }
            samples[i] = At(phase, step, bend == 0 ? 0 : bend * MathF.Sin(MathF.Tau * bending));
            phase += step;
            if (phase >= 1) phase -= 1;
            bending += step * BendRatio;
            if (bending >= 1) bending -= 1;
        }
    }

    float SemitonesAt(float time) =>
        Slide * MathF.Exp(-4 * time / SlideTime) + Vibrato / 100 * Math.Min(1, time * 2) * MathF.Sin(MathF.Tau * VibratoRate * time);

    float At(float phase, float step, float bend) => Wave switch
    {
        Wave.Sine => MathF.Sin(MathF.Tau * phase + bend),
        Wave.Triangle => 4 * Math.Abs(phase - 0.5f) - 1,
        Wave.Square => (phase < 0.5f ? 1 : -1) + Corner(phase, step) - Corner((phase + 0.5f) % 1, step),
        _ => 2 * phase - 1 - Corner(phase, step),
    };

    /// <summary>Rounds the jump of a wave, which would ring with false tones otherwise.</summary>
    static float Corner(float phase, float step)
    {
        if (phase < step)
        {
            var past = phase / step;
            return past + past - past * past - 1;
        }
        if (phase <= 1 - step) return 0;
        var left = (phase - 1) / step;
        return left * left + left + left + 1;
    }
}

/// <summary>Wind, breath, rattle: what has no pitch.</summary>
sealed class Noise : Layer
{
    protected override void Fill(Span<float> samples, float frequency, int rate, Random chance)
    {
        foreach (ref var sample in samples) sample = chance.NextSingle() * 2 - 1;
    }
}

/// <summary>Many small tones that begin by chance: bubbles in water, the crackling of a fire, voices far away.</summary>
sealed class Drops : Layer
{
    /// <summary>How many begin in a second.</summary>
    [Authored] public float Often = 30;

    /// <summary>Seconds until one has died away.</summary>
    [Authored] public float Each = 0.05f;

    /// <summary>Semitones by which one may lie above or below the note, and by which it rises.</summary>
    [Authored] public float Spread = 12;
    [Authored] public float Rise = 4;

    protected override void Fill(Span<float> samples, float frequency, int rate, Random chance)
    {
        for (var at = 0f; ;)
        {
            at -= MathF.Log(1 - chance.NextSingle()) * rate / Often;
            if (at >= samples.Length) return;
            var semitones = Spread * (2 * chance.NextSingle() - 1);
            var size = chance.NextSingle();   // most are small, and small ones are short
            Add(samples[(int)at..], frequency * MathF.Pow(2, semitones / 12) / rate, size * size, (0.4f + 0.6f * size) * Each * rate);
        }
    }

    void Add(Span<float> samples, float step, float force, float length)
    {
        var (phase, faster) = (0f, MathF.Pow(2, Rise / 12 / length));
        var (falling, fall) = (force, MathF.Pow(0.001f, 1 / length));
        for (var i = 0; i < Math.Min(samples.Length, length); i++)
        {
            samples[i] += falling * Math.Min(1, 12 * i / length) * MathF.Sin(MathF.Tau * phase);
            phase = (phase + step) % 1;
            step *= faster;
            falling *= fall;
        }
    }
}

/// <summary>A plucked string.</summary>
sealed class Pluck : Layer
{
    /// <summary>0 is plucked with the soft of the thumb, 1 with a nail.</summary>
    [Authored] public float Bright = 0.5f;

    /// <summary>What the finger gives the string runs round it, and loses a little of its brightness each time.</summary>
    protected override void Fill(Span<float> samples, float frequency, int rate, Random chance)
    {
        const float kept = 0.998f;
        var period = rate / frequency - 0.5f;   // taking the mean of two neighbours lasts half a sample
        var whole = (int)period;
        var part = period - whole;
        var finger = new Filter();
        finger.Tune(frequency * (2 + 14 * Bright), 0.7f, rate);
        for (var i = 0; i < samples.Length; i++)
        {
            samples[i] = finger.Below(i < whole ? chance.NextSingle() * 2 - 1 : 0);
            if (i < whole + 2) continue;
            var (near, middle, far) = (samples[i - whole], samples[i - whole - 1], samples[i - whole - 2]);
            samples[i] += kept * (near + middle + (far - near) * part) / 2;
        }
    }
}
