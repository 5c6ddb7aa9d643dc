using Engine;
using Engine.Sound;
using Vxf;

namespace Bench;

/// <summary>Listens to the game as players do, wherever they come, and tells what is too loud, silent, missing, doubled or never heard.</summary>
static partial class Sounds
{
    const string Hours = "hours";

    const float FullScale = 0.99f, LeastRoom = 10, MostApart = 2;   // the latter two in LU

    static readonly string[] Fanfares = ["Win", "Loss", "BonusTime", "LevelStart"], Buses = ["SFX", "Music", "vo_fader"];

    /// <summary>All that is listened to. The last two need answers of the server.</summary>
    static readonly (string Name, Action Hear)[] Parts =
        [("beginning", HearBeginning), ("gardens", HearGardens), ("scenes", HearScenes), ("levels", HearLevels), ("pieces", HearPieces), ("home", HearHome), ("panels", HearPanels)];

    static readonly Dictionary<string, int> heard = [], doubled = [];
    static readonly HashSet<string> known = [], missing = [], silent = [];
    static int faults;
    static string? kept;   // the folder for wave files

    /// <param name="only">One of the parts, or "hours"; without it all parts, and then every sound must have been heard.</param>
    /// <param name="folder">Gets a wave file of everything that is listened to.</param>
    [Word("sound [PART [FOLDER]]", Purpose.Fault,
        "gardens, scenes, levels, pieces, home and panels are listened to, or one of these, which may be kept as wave files; \"hours\": two hours of usual play")]
    public static void Hear(string? only = null, string? folder = null)
    {
        if (folder is not null) kept = Directory.CreateDirectory(folder).FullName;
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-sound-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        Console.WriteLine("                                 Seconds  LUFS  Largest sample (bar: below 1)");
        foreach (var (name, hear) in Parts)
            if (only is null || only == name) hear();
        if (only == Hours) PlayForHours();

        Tell("Heard twice in one moment", doubled.Select(static heard => $"{heard.Key} {heard.Value} x"));
        Tell("Pressed or tapped without a sound", silent);
        Tell("Asked for, and in no bank", missing);
        if (only is null) Tell("In the banks, and never heard", known.Except(heard.Keys));
        else foreach (var (name, count) in heard.OrderByDescending(static heard => heard.Value)) Console.WriteLine($"{count,7}  {name}");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        Console.WriteLine($"{faults} faults");
        Bars.Keep(faults == 0);
    }

    static void Tell(string what, IEnumerable<string> names)
    {
        string[] found = [.. names.Order()];
        faults += found.Length;
        Console.WriteLine($"{what} (bar: none): {(found.Length == 0 ? "none" : string.Join(", ", found))}");
    }

    static void Judge(string what, bool isGood)
    {
        if (!isGood) faults++;
        Console.WriteLine($"    {what}{(isGood ? "" : "  MISSED")}");
    }

    /// <returns>How many seconds it took.</returns>
    static float Record(string what, Action play)
    {
        using var recording = new Recording();
        try
        {
            play();
        }
        catch (TimeoutException stuck)
        {
            Judge($"{what}: {stuck.Message}", isGood: false);
        }
        if (kept is not null) recording.Save(Path.Combine(kept, what.Replace('/', ' ') + ".wav"));
        foreach (var (name, count) in recording.Events) heard[name] = heard.GetValueOrDefault(name) + count;
        foreach (var (name, count) in recording.Doubled) doubled[$"{name} ({what})"] = count;
        missing.UnionWith(recording.Missing);
        known.UnionWith(SoundEngine.Current.Known);
        var isTooLoud = recording.Peak >= FullScale;
        if (isTooLoud) faults++;
        Console.WriteLine($"  {what,-32}{recording.Seconds,6:0}{recording.Loudness(),8:0.0}{recording.Peak,7:0.00}{(isTooLoud ? "  MISSED" : "")}");
        return recording.Seconds;
    }

    /// <summary>How much room the music makes, and how the voices stand against it.</summary>
    static void Balance()
    {
        var (sounds, engine) = (SoundEngineAudioService.Instance, SoundEngine.Current);
        var usual = 0f;
        SetVolumes(0.1f, 100, 100);   // nobody hears the fanfares, but the music makes room only for what isn't turned off
        foreach (var fanfare in Fanfares)
        {
            using var music = new Recording();
            Person.Wait(4);
            sounds.Play(fanfare);
            Person.Wait(1.2f);
            usual = music.Loudness(0, 4);
            var room = usual - music.Loudness(4.3f);
            Judge($"music under {fanfare}: {room:0.0} LU lower (bar: at least {LeastRoom})", room >= LeastRoom);
            Person.Wait(4);   // it comes back
        }
        SetVolumes(0, 0, 100);
        var apart = engine.Known.Where(static name => name.StartsWith("Talk")).Select(name => (Voice: name, Loudness: LoudnessOf(name) - usual)).MaxBy(static voice => MathF.Abs(voice.Loudness));
        Judge($"voices against music: {apart.Loudness:0.0} LU at most, {apart.Voice} (bar: within {MostApart})", MathF.Abs(apart.Loudness) <= MostApart);
        SetVolumes(100, 100, 100);

        float LoudnessOf(string voice)
        {
            var scripts = LuaService.Instance;
            var tempo = scripts.Call(scripts.LuaEnv!.Load($"return select(2, require('voices').of('{voice[(voice.IndexOf('_') + 1)..]}'))", voice)).Run<float>();
            using var recording = new Recording();
            for (var i = 0; i < 40; i++)
            {
                sounds.Play(voice);
                Person.Wait(tempo);
            }
            return recording.Loudness(0.2f);
        }
    }

    /// <summary>Whether silence is silence, wherever the player is.</summary>
    static void Hush(string where)
    {
        SetVolumes(0, 0, 0);
        using (new Recording()) Person.Wait(2);   // what is in the air fades, if somebody listens
        using (var silence = new Recording())
        {
            SoundEngineAudioService.Instance.Play("Click");
            Person.Wait(5);
            Judge($"{where} with all volumes at 0: the largest sample is {silence.Peak} (bar: 0)", silence.Peak == 0);
        }
        SetVolumes(100, 100, 100);
    }

    static void SetVolumes(params ReadOnlySpan<float> volumes)
    {
        for (var i = 0; i < Buses.Length; i++) SoundEngine.Current.SetParameter(Buses[i], volumes[i]);
    }
}
