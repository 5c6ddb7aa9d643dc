/*
 * Opens SDL's dummy audio device and checks that a clip plays out without frames, while its
 * Finished event waits for the next Step.
 */
using Engine.Sound;
using SDL;
using Xunit;

namespace Tests.Engine.Sound;

public sealed class SpeakerTests : WorldTest
{
    [Fact]
    public void Open_speakers_play_on_while_no_frame_runs()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");   // a device that every machine has
        Assert.True(Speakers.Open());
        var finished = false;
        var source = new SceneObject("Radio").Add<AudioSource>();
        source.Finished += () => finished = true;
        // A twentieth of a second of sound, far less than the 5000 ms that the wait below allows.
        source.Clip = Tone.Flat(0.5f, Mixer.Rate / 20);
        source.Play();
        Assert.True(SpinWait.SpinUntil(() => !source.IsPlaying, 5000));
        Assert.False(finished);
        Step();
        Assert.True(finished);
    }

    public override void Dispose()
    {
        Speakers.Close();
        SDL3.SDL_ResetHint(SDL3.SDL_HINT_AUDIO_DRIVER);
        base.Dispose();
    }
}
