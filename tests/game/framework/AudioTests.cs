/*
 * Checks how sounds are chosen by id, limited, queued, muted and set in volume, by counting the
 * mixer's voices and looking at the sources in use. The constructor fills the audio table by hand,
 * builds two short clips and loads a bank with the event "Fall". Rows with an event name go
 * through the bank, rows with a path play a built clip from a source. Time moves on only through
 * Step, so plays without a Step between them fall into the same frame.
 */
using ContentBuild;
using Engine.Sound;
using QmCore.Data;
using tbl;
using Tests.Engine.Content;
using Tests.Engine.Sound;
using Xunit;

namespace Tests.Framework;

public class AudioTests : ContentTest
{
    const int Crowded = 40117, Test = 20004, Loop = 7, Once = 8, Music = 9;

    static AudioManager Audio => AudioManager.Instance;

    public AudioTests()
    {
        // The loader gives no bytes for any table, so the rows added below are the ones the tests
        // rely on. It must be set before the table is first used.
        QmTableConst.InitLoader(static _ => []);
        Row(Crowded, "Fall");
        Row(Test, "Fall");
        Row(Loop, "", "3", "Audio/Wind");
        Row(Once, "", "3", "Audio/Drop");
        Row(Music, "", "1", "Audio/Wind");

        Write("tones.txt", "");
        // The empty tones.txt is only there to set off the step. The samples are all zero: the
        // tests need the length of the clips, 0.2 and 0.1 seconds, and not their sound.
        Build([new Step("tones.txt", static job =>
        {
            foreach (var (name, seconds) in new[] { ("Wind", 0.2f), ("Drop", 0.1f) })
                job.Write("sound", $"sounds/{name}", $"sounds/{name}.sound", SoundFile.Write(new short[(int)(Mixer.Rate * seconds)], 1, Mixer.Rate));
        })]);
        SoundEngine.Current.Load(new SoundBank { Events = [new SoundEvent { Name = "Fall", Voices = 20, Clips = [Tone.Flat(0.5f, Mixer.Rate)] }] });
    }

    static void Row(int id, string eventName, string type = "3", string path = "") =>
        AudioEventBaseUtility.Instance.Data[id] = new AudioEventBase { id = id, event_name = eventName, res_type = type, res_path = path };

    [Fact]
    public void A_crowd_of_one_sound_is_thinned_in_each_frame()
    {
        // Five plays of the id pass in one frame and the sixth returns 0. The event itself allows
        // 20 voices, so the limit is not the bank's. After a step the count starts anew, which
        // makes 5 + 1 = 6 voices.
        Assert.Equal([true, true, true, true, true, false], Enumerable.Range(0, 6).Select(_ => Audio.PlayAudio(Crowded) != 0));
        Step();
        Assert.NotEqual(0u, Audio.PlayAudio(Crowded));
        Assert.Equal(6, Mixer.Current.VoiceCount);
    }

    [Fact]
    public void Unknown_and_muted_sounds_are_silent()
    {
        // 0 silences the id and 1 lets it sound again.
        SoundEngineAudioServiceExport.NotPlayGMAudion(0);
        Assert.Equal(0u, Audio.PlayAudio(Test));
        SoundEngineAudioServiceExport.NotPlayGMAudion(1);
        Assert.NotEqual(0u, Audio.PlayAudio(Test));
        // The sum is 0 because an unknown id, id 0 and a null object each give 0, and none of them
        // logs an error. Only an unknown id played on a real object does.
        Assert.Equal(0u, Audio.PlayAudio(12345) + Audio.PlayAudio(0) + Audio.PlayAudio(Test, null));
        Assert.Empty(Errors);
        Assert.Equal(0u, Audio.PlayAudio(12345, new SceneObject()));
        Assert.Equal(["[QmAudioManager] can not find audio 12345"], Errors);
    }

    [Fact]
    public void A_source_that_looped_plays_the_next_clip_once()
    {
        Assert.Equal(1, Audio.ManualLoopPlayAudio(Loop));
        Step(30);
        var source = Audio.getAudioSourceById(Loop)!;
        Assert.Equal("Effect0", source.Object.Name);
        // Stopping the type frees the source for the next clip. That clip must not inherit the
        // loop, or the source would still be found under its id after the ten steps.
        SoundEngineAudioServiceExport.StopByType("3");
        Assert.Equal(1, Audio.AudioSourcePlay(Once));
        Assert.Same(source, Audio.getAudioSourceById(Once));
        Step(10);
        Assert.Null(Audio.getAudioSourceById(Once));
    }

    [Fact]
    public void Music_that_plays_goes_on_and_busy_sources_get_company()
    {
        Audio.AudioSourcePlay(Music);
        Step(2);
        var time = Audio.BGM_AduioSource.Time;
        Audio.AudioSourcePlay(Music);
        // An equal time shows that asking for the music already playing does not start it over.
        Assert.Equal(time, Audio.BGM_AduioSource.Time);

        Audio.AudioSourcePlay(Once);
        Audio.AudioSourcePlay(Once);
        // Names count from 0, so two busy sources make the next one "Effect2". An unknown type
        // gets null and no source.
        Assert.Equal("Effect2", Audio.getAudioSourceByType("3")!.Object.Name);
        Assert.Null(Audio.getAudioSourceByType("7"));
    }

    [Fact]
    public void Clips_of_one_id_queue_when_they_may_not_sound_together()
    {
        // With the flag true, three plays of one id give one voice at a time. Seven steps lead
        // past one clip of 0.1 seconds into the next, and the fourth run of seven finds the queue
        // empty.
        Audio.allowed_simultaneous = true;
        for (var i = 0; i < 3; i++) Audio.Engine_Audio_Play(Once);
        for (var i = 0; i < 3; i++)
        {
            Assert.Equal(1, Mixer.Current.VoiceCount);
            Step(7);
        }
        Step(7);
        Assert.Equal(0, Mixer.Current.VoiceCount);
    }

    [Fact]
    public void Volumes_are_stored_and_heard()
    {
        var service = SoundEngineAudioService.Instance;
        service.Init();
        // Volumes run from 0 to 1 for the service and from 0 to 100 for the engine's parameters,
        // so 0.35 below arrives as 35.
        Assert.Equal((1, 100), (service.GetVoiceVolume(), SoundEngine.Current.GetParameter("vo_fader")));
        SoundEngineAudioServiceExport.SetSoundVolume(0.35f);
        SoundEngineAudioServiceExport.SetVoiceVolume(0.5f);
        Assert.Equal((0.35f, 0.5f), (Preferences.GetFloat("Sound_Native"), SoundEngineAudioServiceExport.GetVoiceVolume()));
        Assert.Equal(35, SoundEngine.Current.GetParameter("SFX"), 0.001f);

        Audio.SetVolume(AudioManager.VolumeType.UI, 55);
        Assert.Equal(55, Audio.GetVolume(AudioManager.VolumeType.UI), 0.001f);
        Audio.SetVolume(AudioManager.VolumeType.Polt, 150);
        Assert.Equal(20, Mixer.Current.Group("Polt").Decibels, 0.001f);
    }

    [Fact]
    public void An_objects_own_sound_waits_for_the_garden_and_ends_with_the_object()
    {
        var stone = new SceneObject("Stone").Add<AudioComponent>();
        stone.PlayAudio(Crowded, forcePlay: false);
        stone.clickEvent = "Fall";
        stone.OnClick();
        Assert.Equal(0, Mixer.Current.VoiceCount);
        GameEventManager.Instance.RaiseEvent("AUDIO_GARDEN_LOADED");
        stone.OnClick();
        // Of three requests two are heard: the click after the event, and one from before it that
        // was held back instead of lost.
        Assert.Equal(2, Mixer.Current.VoiceCount);
        stone.Object.ActiveSelf = false;
        Step();
        Assert.Equal(0, Mixer.Current.VoiceCount);
    }
}
