using System.Xml.Linq;
using Engine;
using Engine.Content;

namespace ContentBuild;

/// <summary>Music: players, and parts in which they play over chords. At its end it starts over.</summary>
sealed class Tune : Recording
{
    const int Rate = 32000;

    /// <summary>Quarters a minute.</summary>
    [Authored(Required = true)] public float Tempo;

    /// <summary>Eighths in a bar; each is a step of the notes.</summary>
    [Authored] public int Steps = 8;

    /// <summary>How much later every second eighth comes, as a part of an eighth.</summary>
    [Authored] public float Swing;

    readonly Dictionary<string, Player> players = [];
    readonly Dictionary<string, TunePart> parts = [];
    int played;   // steps so far

    float StepTime => 30 / Tempo;

    public static void Run(Job job)
    {
        var root = job.Source.Xml;
        var tune = new Tune { Loop = true, Loudness = -16, HallTime = 2 };
        new MemberMarkup(job.Source).SetAttributes(tune, root);
        tune.EchoTime = 3 * tune.StepTime;
        var band = new Band(job.Source);
        foreach (var element in root.Elements())
        {
            if (element.Name.LocalName == "Player") tune.players[(string?)element.Attribute("name") ?? ""] = band.Read<Player>(element);
            else if (element.Name.LocalName == "Part") tune.Play(tune.Read(job.Source, element));
            else throw new ContentException(element, "A tune holds players, <Player>, and parts, <Part>.");
        }
        tune.Write(job, job.Source.Path, tune.players.Values, tune.played * tune.StepTime, Rate);
    }

    /// <summary>A part that is like another takes over its chords, and the lines of all who have none of their own.</summary>
    TunePart Read(Source source, XElement element)
    {
        var part = new TunePart();
        new MemberMarkup(source).SetAttributes(part, element);
        if (part.Like.Length > 0)
        {
            if (!parts.TryGetValue(part.Like, out var model)) throw new ContentException(element, $"No part before this one is named \"{part.Like}\".{Guess.Of(part.Like, parts.Keys)}");
            if (part.Chords.Length == 0) part.Chords = model.Chords;
            foreach (var (by, line) in model.Lines) part.Lines[by] = line;
        }
        foreach (var line in element.Elements())
        {
            var by = (string?)line.Attribute("by") ?? "";
            if (!players.ContainsKey(by)) throw new ContentException(line, $"There is no player \"{by}\".{Guess.Of(by, players.Keys)}");
            part.Lines[by] = line;
        }
        part.ReadChords(element, Steps);
        if (part.Name.Length > 0) parts[part.Name] = part;
        return part;
    }

    void Play(TunePart part)
    {
        foreach (var (by, line) in part.Lines) Play(part, players[by], line);
        played += part.Steps;
    }

    /// <summary>A line that is shorter than the part starts over until the part ends.</summary>
    void Play(TunePart part, Player player, XElement line)
    {
        for (var start = 0; start < part.Steps;)
        {
            var begun = start;
            var notation = new Notation(line, line.Value, Steps, player.LowestPitch(line), step => part.ChordAt(begun + step));
            foreach (var note in notation.Read()) player.Score.Add(Timed(note, played + start));
            if (notation.Steps == 0) return;
            start += notation.Steps;
            if (start > part.Steps) throw new ContentException(line, $"This line of {notation.Steps / Steps} bars does not fit into the {part.Steps / Steps} bars of its part.");
        }
    }

    Note Timed(Note note, int offset)
    {
        var (start, end) = (Late(offset + note.Start), Late(offset + note.Start + note.Length));
        return note with { Start = start * StepTime, Length = (end - start) * StepTime };
    }

    /// <summary>The swing: what stands on an odd step comes late, what lies around it is moved along.</summary>
    float Late(float step)
    {
        var inPair = step % 2;
        return step + Swing * (inPair <= 1 ? inPair : 2 - inPair);
    }
}

/// <summary>A stretch of a tune.</summary>
sealed class TunePart : IAuthoredValue
{
    [Authored] public string Name = "";
    [Authored] public string Like = "";

    /// <summary>Bars are separated by "|"; several chords in a bar share it.</summary>
    [Authored] public string Chords = "";

    Chord[][] bars = [];
    int stepsPerBar;

    public Dictionary<string, XElement> Lines { get; } = [];
    public int Steps => bars.Length * stepsPerBar;

    public void ReadChords(XElement at, int steps)
    {
        stepsPerBar = steps;
        try
        {
            bars = [.. Chords.Split('|').Select(static bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Chord.Parse).ToArray())];
        }
        catch (FormatException mistake)
        {
            throw new ContentException(at, mistake.Message);
        }
        if (bars.Any(static bar => bar.Length == 0)) throw new ContentException(at, "Every bar of a part needs a chord: chords=\"F | Dm7 G7 | C\".");
    }

    public Chord ChordAt(float step)
    {
        var bar = bars[(int)step / stepsPerBar % bars.Length];   // a line that is too long is told of afterwards
        return bar[(int)(step % stepsPerBar * bar.Length / stepsPerBar)];
    }
}
