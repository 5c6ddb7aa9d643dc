using Engine.Content;
using Engine.Sound;
using QmCore.Data;
using tbl;
using Xunit;

namespace Tests.Engine.Sound;

/// <summary>The game's own sounds, as the build has made them.</summary>
public sealed class SoundWorldTests : WorldTest
{
    [Fact]
    public void Every_sound_that_the_game_asks_for_is_in_the_common_bank()
    {
        SoundEngine.Current.Load(Assets.Load<SoundBank>("banks/Common")!);
        QmTableConst.InitContentLoader();
        var silent = AudioEventBaseUtility.Instance.Data.Values.Where(static row => !SoundEngine.Current.Knows(row.event_name));
        Assert.Empty(silent.Select(static row => $"{row.id} {row.event_name}"));
        Assert.True(AudioEventBaseUtility.Instance.Data.Count > 100);
    }

    /// <summary>A loop that was recorded as a single sound rings out before it begins anew.</summary>
    [Fact]
    public void The_clock_at_home_ticks_evenly()
    {
        SoundEngine.Current.Load(Assets.Load<SoundBank>("banks/Common")!);
        SoundEngine.Current.Post("Ticking", new SceneObject("Clock"));
        Step(70);   // it has come in
        var heard = new float[10 * Mixer.Rate * 2];
        Mixer.Current.Mix(heard);

        List<float> ticks = [];
        for (var i = 0; i < heard.Length; i += 2)
            if (Math.Abs(heard[i]) > 0.02f && (ticks.Count == 0 || i / 2f / Mixer.Rate > ticks[^1] + 0.2f)) ticks.Add(i / 2f / Mixer.Rate);
        Assert.InRange(ticks.Count, 9, 11);
        Assert.All(ticks.Zip(ticks.Skip(1)), static pair => Assert.Equal(1, pair.Second - pair.First, 0.02f));
    }
}
