/*
 * Measures a tape so that Tape.AmplifyTo can turn the difference from a wanted loudness into a
 * gain. Each channel is copied and weighted by two filters in a row, then the power of both is
 * averaged over overlapping windows. Two gates drop quiet windows, so pauses hardly lower the
 * result.
 */
namespace ContentBuild;

/// <summary>How loud a sound is to people, in decibels below the loudest (LUFS).</summary>
static class Loudness
{
    const float Silence = -70;

    public static float Of(Tape tape)
    {
        var (window, hop) = (tape.Rate * 2 / 5, tape.Rate / 10);
        var (left, right) = (Heard(tape.Left, tape.Rate), Heard(tape.Right, tape.Rate));
        var powers = new List<double>();
        // The first window is measured even when the tape is shorter. Its sum is still divided by
        // a whole window, so a steady 0.1 s sound reads about 6 dB lower than one lasting 0.4 s.
        for (var start = 0; start == 0 || start + window <= tape.Frames; start += hop)
        {
            var sum = 0d;
            for (var i = start; i < Math.Min(start + window, tape.Frames); i++) sum += left[i] * left[i] + right[i] * right[i];
            powers.Add(sum / window);
        }
        var audible = powers.Where(static power => Decibels(power) > Silence).DefaultIfEmpty(0).Average();
        // The second gate lies 10 dB under the mean of the first. A silent tape gives -70, which
        // passes the gate of -80, and returns -70.
        return Decibels(powers.Where(power => Decibels(power) > Decibels(audible) - 10).DefaultIfEmpty(0).Average());
    }

    static float Decibels(double power) => power <= 0 ? Silence : (float)(10 * Math.Log10(power) - 0.691);

    /// <summary>The ear hears highs better and lows worse: the weights of ITU-R BS.1770.</summary>
    static double[] Heard(float[] samples, int rate)
    {
        var heard = Array.ConvertAll(samples, static sample => (double)sample);
        var k = Math.Tan(Math.PI * 1681.97 / rate);
        const double q = 0.70718, high = 1.58486, middle = 1.25872;   // 4 dB more above the frequency
        Run(heard, high + middle * k / q + k * k, 2 * (k * k - high), high - middle * k / q + k * k, k, q);
        k = Math.Tan(Math.PI * 38.135 / rate);
        const double lowQ = 0.50033;
        // Equals a0 in Run, so the division there leaves exactly 1, -2, 1.
        var scale = 1 + k / lowQ + k * k;
        Run(heard, scale, -2 * scale, scale, k, lowQ);
        return heard;
    }

    static void Run(double[] samples, double b0, double b1, double b2, double k, double q)
    {
        var a0 = 1 + k / q + k * k;
        var (a1, a2) = (2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
        (b0, b1, b2) = (b0 / a0, b1 / a0, b2 / a0);
        var (first, second) = (0d, 0d);
        for (var i = 0; i < samples.Length; i++)
        {
            var sample = samples[i];
            samples[i] = b0 * sample + first;
            first = b1 * sample - a1 * samples[i] + second;
            second = b2 * sample - a2 * samples[i];
        }
    }
}
