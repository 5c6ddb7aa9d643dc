using SDL;
using static SDL.SDL3;

namespace Engine.Sound;

/// <summary>Plays the mixer's sound on the machine's audio device, from a thread of its own.</summary>
public static unsafe class Speakers
{
    const int FramesAhead = Mixer.Rate / 25;       // 40 ms outlast a usual pause of the garbage collector
    const int FarAhead = Mixer.Rate / 4;

    static volatile Mixer? playing;
    static volatile bool open;
    static Thread? thread;

    static Speakers() => World.Renewed += static () => (playing, AreFarAhead) = (null, false);

    public static bool AreOpen => open;

    /// <summary>Much more sound than usual lies ready: for whoever is about to hold up all threads, a frame before. What starts meanwhile is heard late.</summary>
    public static bool AreFarAhead { get; set; }

    /// <summary>False on a machine without a device: the game goes on in silence.</summary>
    public static bool Open()
    {
        if (open) return true;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        SDL_AudioStream* stream = null;
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (stream is null)
        {
            Log.Info($"No sound device, the game plays silently: {SDL_GetError()}");
            return false;
        }
        open = true;
        thread = new Thread(() => Feed(stream)) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        thread.Start();
        return true;
    }

    public static void Close()
    {
        if (!open) return;
        open = false;
        thread!.Join();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    internal static void Play(Mixer mixer) => playing = mixer;

    static void Feed(SDL_AudioStream* stream)
    {
        var block = new float[Mixer.Block * 2];
        SDL_ResumeAudioStreamDevice(stream);
        while (open)
        {
            if (SDL_GetAudioStreamQueued(stream) >= (AreFarAhead ? FarAhead : FramesAhead) * 2 * sizeof(float))
            {
                Thread.Sleep(4);
                continue;
            }
            if (playing is { } mixer) mixer.Play(block);
            else Array.Clear(block);
            fixed (float* samples = block) SDL_PutAudioStreamData(stream, (nint)samples, block.Length * sizeof(float));
        }
        SDL_DestroyAudioStream(stream);
    }
}
