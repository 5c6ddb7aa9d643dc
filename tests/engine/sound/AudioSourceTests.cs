/*
 * Checks single audio sources by listening to what the mixer puts out. Tone makes clips of known
 * samples, and Tone.Hear draws the next samples from the mixer, which also moves the sound on.
 * Where nothing is drawn, Step lets the time of the sound pass with the frames. Changes of volume
 * glide, so tests hear one Block before they expect a settled level.
 */
using Engine.Sound;
using Xunit;

namespace Tests.Engine.Sound;

public sealed class AudioSourceTests : WorldTest
{
    const int Block = 256;   // volumes glide over one block of the mixer

    readonly AudioSource source;

    /// <summary>
    /// xUnit builds the class anew for each test, so every test has a fresh source.
    /// </summary>
    public AudioSourceTests() => source = new SceneObject("Radio").Add<AudioSource>();

    [Fact]
    public void A_clip_sounds_once_with_the_volumes_of_source_and_groups()
    {
        source.Clip = Tone.Flat(0.8f, 3);
        source.Volume = 0.5f;
        source.Group = "Effect";
        // The parameter is in decibels: -6.0206 halves the level, so 0.8 × 0.5 × 0.5 = 0.2 for
        // three samples, then silence.
        Mixer.Current.SetParameter("EffectVolume", -6.0206f);
        source.Play();
        Assert.Equal([0.2f, 0.2f, 0.2f, 0, 0], Tone.Hear(5));
    }

    [Fact]
    public void A_delayed_loop_starts_to_the_sample_and_goes_round_without_a_gap()
    {
        // 3277 / 32768 is 0.1 and 6554 / 32768 is 0.2. The delay is two samples long, hence the
        // two zeros in front.
        source.Clip = Tone.Clip([3277, 6554]);
        source.Loop = true;
        source.Play(delay: 2f / Mixer.Rate);
        Assert.Equal([0, 0, 0.1f, 0.2f, 0.1f, 0.2f, 0.1f], Tone.Hear(7));
    }

    [Fact]
    public void A_long_sound_is_heard_from_any_place_on_and_round_its_end()
    {
        // Two channels share the array, so it lasts five seconds and not ten.
        var samples = new short[Mixer.Rate * 10];
        for (var i = 0; i < samples.Length; i++) samples[i] = (short)(i / Mixer.Rate * 1000);   // each half second has its level
        var file = SoundFile.Write(samples, 2, Mixer.Rate);
        source.Clip = SoundFile.Read("long", () => new MemoryStream(file));
        source.Loop = true;
        source.Play();
        // The places lie inside a level, just before a change of level, at the start and just
        // before the end.
        foreach (var from in new[] { 3.2f, 4.4995f, 0, 4.995f })
        {
            source.Time = from;
            // The jump glides as well, so this block is dropped and the comparison begins one
            // Block later.
            Tone.Hear(Block);
            var heard = Tone.Hear(Block);
            // Times two finds the left sample of a frame, and the remainder leads past the end
            // back to the start. Levels are 1000 / 32768 = 0.031 apart, so a tolerance of 0.011
            // cannot take one for its neighbour.
            for (var i = 0; i < Block; i++) Assert.Equal(samples[((int)(from * Mixer.Rate) + Block + i) * 2 % samples.Length] / 32768f, heard[i], 0.011f);
        }
    }

    [Fact]
    public void Pitch_and_rate_stretch_a_clip()
    {
        // At half the rate of the mixer, 100 samples last for 200; a pitch of 2 brings that back
        // to 100.
        source.Clip = Tone.Flat(0.5f, 100, rate: Mixer.Rate / 2);
        source.Play();
        Assert.Equal(200, Tone.Hear(300).Count(sample => sample > 0));
        source.Pitch = 2;
        source.Play();
        Assert.Equal(100, Tone.Hear(300).Count(sample => sample > 0));
    }

    [Fact]
    public void A_stop_or_pause_fades_within_a_block_and_a_pause_goes_on_where_it_was()
    {
        source.Clip = Tone.Flat(0.5f, 10_000);
        source.Play();
        Tone.Hear(Block);
        source.Pause();
        var fading = Tone.Hear(Block);
        Assert.True(fading[0] > 0.45f && fading[^1] < 0.05f);
        // An even fade falls by 0.5 / 256 = 0.002 a sample. A fall of 0.02 would be a jump that
        // can be heard as a click.
        Assert.All(fading.Zip(fading.Skip(1)), pair => Assert.True(pair.First - pair.Second < 0.02f));
        var stoodAt = source.Time;
        Assert.All(Tone.Hear(Block), sample => Assert.Equal(0, sample));
        Assert.Equal(stoodAt, source.Time);
        Assert.False(source.IsPlaying);

        source.Resume();
        Tone.Hear(Block);
        Assert.Equal(0.5f, Tone.Hear(1)[0]);
        source.Stop();
        Tone.Hear(Block);
        Assert.Equal(0, Tone.Hear(1)[0]);
    }

    [Fact]
    public void Without_speakers_time_passes_with_the_frames_and_the_end_is_told_once()
    {
        var finished = 0;
        source.Finished += () => finished++;
        source.Clip = Tone.Flat(0.5f, Mixer.Rate / 2);
        source.Play();
        // The clip lasts half a second: it still plays after 29 frames and is over after 32.
        Step(29);
        Assert.True(source.IsPlaying);
        Assert.Equal(0, finished);
        Step(3);
        Assert.False(source.IsPlaying);
        Assert.Equal(1, finished);

        // A sound that is stopped has not finished, so the count stays at 1.
        source.Play();
        source.Stop();
        Step(40);
        Assert.Equal(1, finished);
    }

    [Fact]
    public void A_disabled_source_is_silent_and_one_that_plays_by_itself_starts_anew()
    {
        source.Clip = Tone.Flat(0.5f, 1000);
        source.PlayOnEnable = true;
        source.Enabled = false;
        // Play does nothing on a disabled source; enabling it then starts the sound through
        // PlayOnEnable.
        source.Play();
        Assert.False(source.IsPlaying);
        source.Enabled = true;
        Assert.True(source.IsPlaying);
        source.Object.ActiveSelf = false;
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void When_too_many_sound_the_oldest_makes_room_but_no_loop_does()
    {
        var sources = Enumerable.Range(0, 42).Select(i =>
        {
            var one = new SceneObject($"Radio {i}").Add<AudioSource>();
            // Ten seconds are far more than the two frames, so whatever is silent was pushed out.
            // Of 42 sources 40 remain: the loop at 0 is spared, and 1 and 2 go as the oldest
            // others.
            one.Clip = Tone.Flat(0.01f, Mixer.Rate * 10);
            one.Loop = i == 0;
            one.Play();
            return one;
        }).ToList();
        Step(2);
        Assert.Equal([1, 2], Enumerable.Range(0, 42).Where(i => !sources[i].IsPlaying));
    }

    [Fact]
    public void What_is_too_loud_together_is_turned_down_before_it_is_heard()
    {
        var heard = new List<float>();
        Mixer.Current.Heard += block => heard.AddRange(block);
        Loud(0.5f);
        Step(3);
        // Together the three would reach 0.5 + 0.9 + 0.9 = 2.3. The maximum covers the onset too,
        // so the mixer has to turn down in time and not a moment later.
        Loud(0.9f);
        Loud(0.9f);
        Step(3);
        Assert.InRange(heard.Max(), 0.9f, 1);
        Assert.InRange(heard[^1], 0.9f, 1);

        static void Loud(float level)
        {
            var one = new SceneObject("Radio").Add<AudioSource>();
            one.Clip = Tone.Flat(level, Mixer.Rate);
            one.Play();
        }
    }
}
