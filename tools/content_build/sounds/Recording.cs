using Engine;
using Engine.Sound;

namespace ContentBuild;

/// <summary>Players in one room, and the asset that their sound becomes.</summary>
abstract class Recording : IAuthoredValue
{
    const float Ending = 6;   // seconds in which the last notes may ring out

    /// <summary>How loud people hear it, in LUFS.</summary>
    [Authored] public float Loudness = -18;

    /// <summary>Seconds until the hall is silent, and between two echoes.</summary>
    [Authored] public float HallTime = 1.2f;
    [Authored] public float EchoTime;

    /// <summary>The end runs into the beginning.</summary>
    [Authored] public bool Loop;

    protected void Write(Job job, string path, IEnumerable<Player> players, float seconds, int rate, float semitonesUp = 0)
    {
        var tape = Play(players, (int)((seconds + Ending) * rate), rate, semitonesUp);
        tape = Loop ? tape.Wrapped((int)(seconds * rate)) : tape.Trimmed();
        tape.AmplifyTo(Loudness);
        var (samples, channels) = tape.ToSamples();
        job.Write("sound", path, path + ".sound", SoundFile.Write(samples, channels, rate));
    }

    Tape Play(IEnumerable<Player> players, int frames, int rate, float semitonesUp)
    {
        var (dry, hall, echo) = (new Tape(rate, frames), new Tape(rate, frames), new Tape(rate, frames));
        foreach (var (player, own) in players.AsParallel().AsOrdered().Select(player => (player, player.Play(rate, frames, semitonesUp))))
        {
            dry.Add(own, 1);
            hall.Add(own, player.Hall);
            echo.Add(own, player.Echo);
        }
        if (EchoTime > 0)
        {
            var echoed = Room.Echo(echo, EchoTime);
            dry.Add(echoed, 1);
            hall.Add(echoed, 0.3f);
        }
        dry.Add(Room.Hall(hall, HallTime), 0.35f);
        return dry;
    }
}
