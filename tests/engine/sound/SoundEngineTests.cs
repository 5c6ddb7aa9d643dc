/*
 * Checks the engine that plays named events from banks. Tests fill a bank through Load, start
 * events with Post, which returns an id or 0 when nothing was started, and then watch callbacks,
 * the number of voices or the level that comes out. Step moves the engine on in time, fades and
 * cool downs included. Tone.Hear draws samples from the mixer, and HearAfterFrame does so after
 * handing over the latest volumes. Most clips are flat, so the level heard is the volume itself
 * times a known number.
 */
using Engine.Sound;
using Xunit;

namespace Tests.Engine.Sound;

public sealed class SoundEngineTests : WorldTest
{
    readonly SoundEngine engine;
    readonly SceneObject piece;

    public SoundEngineTests() => (engine, piece) = (SoundEngine.Current, new SceneObject("Piece"));

    SoundBank Load(params SoundEvent[] events)
    {
        var bank = new SoundBank { Events = [.. events] };
        engine.Load(bank);
        return bank;
    }

    /// <summary>
    /// One clip of a constant level that lasts the given seconds, on the default bus, which follows
    /// the parameter SFX.
    /// </summary>
    static SoundEvent Event(string name, float seconds = 1, float level = 0.8f) =>
        new() { Name = name, Clips = [Tone.Flat(level, (int)(Mixer.Rate * seconds))] };

    [Fact]
    public void A_post_tells_its_end_whether_it_rings_out_or_is_stopped()
    {
        var log = new List<string>();
        Load(Event("Short", 0.1f), Event("Long", 5));
        Assert.NotEqual(0u, engine.Post("Short", piece, () => log.Add("short")));
        engine.Post("Long", piece, () => log.Add("long"));
        // Ten frames outlast the short sound but not the long one, which gets its call only
        // through Stop.
        Step(10);
        Assert.Equal(["short"], log);
        engine.Stop("Long", piece);
        Step(3);
        Assert.Equal(["short", "long"], log);
    }

    [Fact]
    public void A_volume_is_the_product_of_the_parameters_for_all_for_the_object_and_for_the_playing_id()
    {
        Load(Event("Hum", 20));
        var id = engine.Post("Hum", piece);
        // A parameter of 50 counts as 0.5² = 0.25, so 0.8 becomes 0.2, and 0.05 once the object
        // has its own 50. Music has no say in an event on another bus.
        engine.SetParameter("SFX", 50);
        engine.SetParameter("Music", 0);
        Assert.Equal(0.2f, HearAfterFrame());
        engine.SetParameter("SFX", 50, on: piece);
        Assert.Equal(0.05f, HearAfterFrame());
        engine.SetParameter("SFX", 100);
        engine.SetParameter("SFX", 100, on: piece);
        // The parameter glides from 100 to 0 in one second. Halfway it stands at 50, which gives
        // 0.2 again.
        engine.SetParameter("SFX", 0, id: id, seconds: 1);
        Step(30);
        Assert.Equal(0.2f, HearAfterFrame(), 0.02f);
        Step(31);
        Assert.Equal(0, HearAfterFrame());
    }

    float HearAfterFrame()
    {
        engine.Render();
        // 600 samples are more than two blocks of the mixer, so the last one lies behind the glide
        // to the new volume.
        return Tone.Hear(600)[^1];
    }

    [Fact]
    public void An_event_keeps_its_cool_down_and_its_number_of_voices()
    {
        var click = Event("Click", 10);
        (click.Cooldown, click.Voices) = (0.1f, 2);
        Load(click);
        Assert.NotEqual(0u, engine.Post("Click", piece));
        Assert.Equal(0u, engine.Post("Click", piece));
        for (var i = 0; i < 3; i++)
        {
            // Seven frames are just longer than the cool down of 0.1 seconds. All four accepted
            // posts last for ten seconds, so a count of 2 means that later ones have ended earlier
            // ones.
            Step(7);
            Assert.NotEqual(0u, engine.Post("Click", piece));
        }
        Step(2);
        Assert.Equal(2, Mixer.Current.VoiceCount);
    }

    [Fact]
    public void Variation_never_plays_the_same_clip_twice_running()
    {
        var steps = Event("Steps");
        steps.Clips = [Tone.Flat(0.1f, 10), Tone.Flat(0.2f, 10), Tone.Flat(0.3f, 10)];
        Load(steps);
        var heard = Enumerable.Range(0, 60).Select(_ =>
        {
            engine.Post("Steps", piece);
            // The clips differ in level, so the first sample tells which was chosen. Twenty
            // samples also play out the ten of the clip before the next post.
            var level = Tone.Hear(20)[0];
            Step();
            return level;
        }).ToList();
        Assert.Equal(3, heard.Distinct().Count());
        Assert.All(heard.Zip(heard.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
    }

    [Fact]
    public void A_run_of_one_sound_climbs_there_and_back_and_begins_anew_after_a_rest()
    {
        // The clip is a ramp in which sample i is i × 30. The sample heard at place 100 is
        // therefore 3000 at normal speed, 6000 at double and 12000 at fourfold, and dividing by
        // 3000 gives the speed. Steps of 12 semitones double it.
        var coin = new SoundEvent { Name = "Coin", Clips = [Tone.Clip([.. Enumerable.Range(0, 1000).Select(static i => (short)(i * 30))])], Climb = [0, 12, 24] };
        Load(coin);
        var speeds = new List<float>();
        for (var i = 0; i < 8; i++)
        {
            // The long rest breaks the run, so the seventh post begins at 1 again, where an
            // unbroken run would have gone on to 4.
            if (i == 6) Step(70);
            engine.Post("Coin", piece);
            speeds.Add(MathF.Round(Tone.Hear(101)[100] * short.MaxValue / 3000));
            engine.Stop("Coin", piece);
            Step(3);
        }
        Assert.Equal([1, 2, 4, 2, 1, 2, 1, 2], speeds);
    }

    SoundEvent Tune(string name, float fade) => new() { Name = name, Clips = [Tone.Flat(0.5f, 480)], Bus = "Music", Loop = true, Alone = true, Fade = fade };

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.1f)]   // it waits for the other, however soon it could be there
    public void One_tune_has_faded_before_the_next_comes_in_and_is_not_started_twice(float fade)
    {
        Load(Tune("Garden", 0.5f), Tune("Level", fade));
        var garden = engine.Post("Garden", piece);
        Step(40);
        // Posting a tune that already plays returns its old id and leaves it alone.
        Assert.Equal(garden, engine.Post("Garden", piece));
        engine.Post("Level", piece);
        // A quarter second into a fade of half a second the old tune stands near 0.25. The new one
        // has a voice already but must still be silent.
        Step(15);
        Assert.Equal(2, Mixer.Current.VoiceCount);
        Assert.InRange(HearAfterFrame(), 0.2f, 0.3f);
        // Now the old tune is gone and the new one has hardly begun, even with the short fade.
        Step(16);
        Assert.Equal(1, Mixer.Current.VoiceCount);
        Assert.InRange(HearAfterFrame(), 0, 0.1f);
        Step(30);
        Assert.Equal(0.5f, HearAfterFrame());
    }

    [Fact]
    public void A_tune_fades_though_the_next_place_loads_in_one_long_frame()
    {
        Load(Tune("Garden", 0.5f), Tune("Home", 0.5f));
        engine.Post("Garden", piece);
        Step(40);
        engine.Post("Home", piece);
        // One frame of three seconds would swallow the whole fade if it counted in full. The level
        // has dropped only a little, so the fade takes just a small part of such a frame.
        Step(seconds: 3);
        Assert.InRange(HearAfterFrame(), 0.3f, 0.45f);
        Step(30);
        Assert.InRange(HearAfterFrame(), 0, 0.2f);
        Step(30);
        Assert.Equal(0.5f, HearAfterFrame());
    }

    [Fact]
    public void Music_makes_room_for_a_fanfare_and_comes_back_while_that_rings_out()
    {
        var fanfare = Event("Fanfare", 3, level: 0);
        // The fanfare itself is silent, so only the tune is heard: 0.5 × 0.2 = 0.1 while it gives
        // way. At 160 frames the fanfare of three seconds still sounds, yet the tune is on its way
        // back.
        fanfare.Music = 0.2f;
        Load(fanfare, new SoundEvent { Name = "Tune", Clips = [Tone.Flat(0.5f, 480)], Bus = "Music", Loop = true });
        engine.Post("Tune", piece);
        engine.Post("Fanfare", piece);
        Step(100);
        Assert.Equal(0.1f, HearAfterFrame());
        Step(60);
        Assert.InRange(HearAfterFrame(), 0.2f, 0.4f);
        Step(60);
        Assert.Equal(0.5f, HearAfterFrame());

        // With its bus at 0 the fanfare cannot be heard, and then the music must not give way.
        engine.SetParameter("SFX", 0);   // nobody hears the next one
        engine.Post("Fanfare", piece);
        Step(100);
        Assert.Equal(0.5f, HearAfterFrame());
    }

    [Fact]
    public void A_tune_that_resumes_goes_on_where_it_was_left()
    {
        // The ramp makes the level tell the place in the clip. A fresh start has risen to only
        // about 300 / 32768 = 0.009 after 600 samples, while a resumed one is near 0.3.
        var rising = Tone.Clip([.. Enumerable.Range(0, Mixer.Rate).Select(static i => (short)(i / 2))]);
        Load(new SoundEvent { Name = "Tune", Clips = [rising], Loop = true, Resumes = true }, new SoundEvent { Name = "Other", Clips = [rising], Loop = true });
        foreach (var (name, comesBackAt) in new[] { ("Tune", 0.3f), ("Other", 0) })
        {
            engine.Post(name, piece);
            _ = Tone.Hear((int)(0.45f * Mixer.Rate));
            engine.Stop(name, piece);
            Step(5);
            engine.Post(name, piece);
            Assert.Equal(comesBackAt, Tone.Hear(600)[^1], 0.05f);
            engine.Stop(name, piece);
            Step(5);
        }
    }

    [Fact]
    public void A_loop_ends_with_its_object_and_a_single_sound_rings_out()
    {
        var loop = Event("Loop", 0.1f);
        loop.Loop = true;
        Load(loop, Event("Once", 1));
        engine.Post("Loop", piece);
        engine.Post("Once", piece);
        // Only the loop is tied to the life of its object; it would otherwise sound on without
        // end. One voice is left for the single sound.
        piece.DestroyNow();
        Step(3);
        Assert.Equal(1, Mixer.Current.VoiceCount);
    }

    [Fact]
    public void A_bank_goes_when_its_last_user_has_unloaded_it()
    {
        var bank = Load(Event("Hum", 20));
        // Loads are counted: after two of them the first Unload changes nothing, and the second
        // stops the voices and forgets the event. One Unload too many must do no harm.
        engine.Load(bank);
        engine.Post("Hum", piece);
        engine.Unload(bank);
        Assert.Equal(20, engine.Length("Hum"));
        engine.Unload(bank);
        Step(3);
        Assert.Equal(0, Mixer.Current.VoiceCount);
        Assert.Equal(0u, engine.Post("Hum", piece));
        engine.Unload(bank);
    }

    [Fact]
    public void A_suspended_engine_is_silent_and_goes_on_where_it_was()
    {
        var ended = false;
        Load(Event("Hum", 1));
        engine.Post("Hum", piece, () => ended = true);
        Step(30);
        engine.Suspend();
        Assert.Equal(0u, engine.Post("Hum", piece));
        // Far longer than the sound has left, so a clock that ran on would have ended it. After
        // Wake, 33 more frames complete the second.
        Step(120);
        Assert.Equal(0, Tone.Hear(600)[^1]);
        Assert.False(ended);
        engine.Wake();
        Step(33);
        Assert.True(ended);
    }

    [Fact]
    public void Paused_events_resume_and_can_be_stopped_while_they_pause()
    {
        Load(Event("Hum", 20));
        engine.Post("Hum", piece);
        engine.Pause("Hum", piece);
        Assert.Equal(0, HearAfterFrame());
        engine.Resume("Hum", piece);
        Assert.Equal(0.8f, HearAfterFrame());
        engine.Pause("Hum", piece);
        Step(2);
        // The stop must reach a paused voice too, or it would hold its place in the mixer.
        engine.Stop("Hum", piece);
        Step(2);
        Assert.Equal(0, Mixer.Current.VoiceCount);
    }
}
