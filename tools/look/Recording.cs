using System.Text;
using ContentBuild;
using Engine;
using Engine.Sound;

/// <summary>All that players would hear from now on, and which sounds the game has asked for.</summary>
sealed class Recording : IDisposable
{
    const float Moment = 0.03f;   // seconds that nobody hears apart

    readonly List<float> samples = [];   // left and right in turn
    readonly Mixer mixer = Mixer.Current;
    readonly SoundEngine engine = SoundEngine.Current;
    readonly Dictionary<string, double> latest = [];   // when each event was last heard
    bool hasBegun;

    public Recording()
    {
        mixer.Heard += Keep;
        engine.Asked += Count;
        foreach (var one in engine.Sounding) Events[one.Name] = one.Loop ? 1 : 0;   // what only rings out was counted when it began
    }

    /// <summary>How often each event was heard.</summary>
    public Dictionary<string, int> Events { get; } = [];

    /// <summary>Events that were asked for, but no bank has.</summary>
    public HashSet<string> Missing { get; } = [];

    /// <summary>How often an event was heard twice in one moment, which is only louder.</summary>
    public Dictionary<string, int> Doubled { get; } = [];

    public float Seconds => samples.Count / 2f / Mixer.Rate;

    /// <summary>The largest sample; 1 is full scale.</summary>
    public float Peak => samples.Count == 0 ? 0 : samples.Max(MathF.Abs);

    /// <summary>How loud it is to people from a second to another, in LUFS.</summary>
    public float Loudness(float from = 0, float to = float.MaxValue)
    {
        var (first, last) = ((int)(from * Mixer.Rate), (int)Math.Min(to * (double)Mixer.Rate, samples.Count / 2));
        var tape = new Tape(Mixer.Rate, last - first);
        for (var i = 0; i < tape.Frames; i++) (tape.Left[i], tape.Right[i]) = (samples[2 * (first + i)], samples[2 * (first + i) + 1]);
        return ContentBuild.Loudness.Of(tape);
    }

    /// <summary>What the banks could have played, too.</summary>
    public IEnumerable<string> Unheard => engine.Known.Where(name => !Events.ContainsKey(name)).Order();

    void Keep(ReadOnlySpan<float> block)
    {
        if (hasBegun) samples.AddRange(block);
        hasBegun = true;   // the first block was mixed when somebody listened last
    }

    void Count(string name, bool isKnown, uint id)
    {
        if (!isKnown) Missing.Add(name);
        if (id == 0) return;   // it rests for a moment
        Events[name] = Events.GetValueOrDefault(name) + 1;
        if (latest.TryGetValue(name, out var before) && Time.RealNow - before < Moment) Doubled[name] = Doubled.GetValueOrDefault(name) + 1;
        latest[name] = Time.RealNow;
    }

    /// <summary>Tells what was heard, and how loud it was.</summary>
    public string Describe()
    {
        var text = new StringBuilder();
        text.AppendLine($"{Seconds:0} s, {Loudness():0.0} LUFS, loudest sample {Peak:0.00}");
        foreach (var (name, count) in Events.OrderByDescending(static heard => heard.Value))
        {
            var doubled = Doubled.TryGetValue(name, out var twice) ? $"  {twice} times twice at once" : "";
            text.AppendLine($"{count,6}  {name}{doubled}");
        }
        if (Missing.Count > 0) text.AppendLine($"In no bank: {string.Join(", ", Missing.Order())}");
        text.Append($"Not heard: {string.Join(", ", Unheard)}");
        return text.ToString();
    }

    /// <summary>Writes a WAV file that any player opens.</summary>
    public void Save(string path)
    {
        using var file = new BinaryWriter(File.Create(path));
        const int channels = 2, bytes = 2;
        var length = samples.Count * bytes;
        file.Write("RIFF"u8);
        file.Write(36 + length);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)channels);
        file.Write(Mixer.Rate);
        file.Write(Mixer.Rate * channels * bytes);
        file.Write((short)(channels * bytes));
        file.Write((short)(8 * bytes));
        file.Write("data"u8);
        file.Write(length);
        foreach (var sample in samples) file.Write((short)(Math.Clamp(sample, -1, 1) * short.MaxValue));
    }

    public void Dispose()
    {
        mixer.Heard -= Keep;
        engine.Asked -= Count;
    }
}
