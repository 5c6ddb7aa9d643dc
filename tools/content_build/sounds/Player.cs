using System.Xml.Linq;
using Engine;
using Engine.Content;

namespace ContentBuild;

/// <summary>Somebody who plays an instrument, and their place in the room.</summary>
class Player : IAuthoredValue
{
    /// <summary>By which the lines of a tune know the player.</summary>
    [Authored] public string Name = "";

    /// <summary>From instruments.xml; a player may also bring layers of their own.</summary>
    [Authored] public string Instrument = "";

    /// <summary>How loud the player is heard beside the others, in decibels, whatever the instrument.</summary>
    [Authored] public float Level;
    [Authored] public float Pan;

    /// <summary>Two play the same, so far to the left and to the right, 0 to 1.</summary>
    [Authored] public float Apart;

    /// <summary>Seconds by which a note may come late, as with people.</summary>
    [Authored] public float Loose = 0.01f;

    /// <summary>How much of the sound goes into the hall, the echo and the chorus, 0 to 1.</summary>
    [Authored] public float Hall;
    [Authored] public float Echo;
    [Authored] public float Chorus;

    /// <summary>The lowest note of what is counted from chords, and the note of beats.</summary>
    [Authored] public string Lowest = "C4";

    public Layer[] Layers = [];

    /// <summary>All notes, in seconds.</summary>
    public List<Note> Score { get; } = [];

    public int LowestPitch(XElement at) =>
        Chord.TryNote(Lowest, out var pitch) ? pitch : throw new ContentException(at, $"\"{Lowest}\" is no note such as C4.");

    /// <summary>Plays all notes. Two versions of each take turns, so that it does not sound like a machine; each build gives the same.</summary>
    public Tape Play(int rate, int frames, float semitonesUp)
    {
        const float outOfTune = 0.013f;   // semitones; two that are exactly alike would sound as one in the middle
        var tape = new Tape(rate, frames);
        var chance = new Random(Score.Count + (int)Layers.Sum(static layer => 1000 * (layer.Attack + layer.Decay)));   // two waters of the same noise would whistle when they meet
        if (Apart == 0) Play(tape, Pan, semitonesUp, chance);
        else foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Play(tape, Pan + side * Apart, semitonesUp + side * outOfTune, chance);
        if (Chorus > 0) Room.Chorus(tape, Chorus);
        tape.AmplifyTo(Level);
        return tape;
    }

    void Play(Tape tape, float pan, float semitonesUp, Random chance)
    {
        var versions = new Dictionary<(Layer, int Pitch, int Milliseconds, bool Even), float[]>();
        for (var i = 0; i < Score.Count; i++)
        {
            var note = Score[i];
            var frequency = 440 * MathF.Pow(2, (note.Pitch + semitonesUp - 69) / 12);
            var force = note.Force * (0.92f + 0.16f * chance.NextSingle());
            var start = note.Start + Loose * chance.NextSingle();
            foreach (var layer in Layers)
            {
                var version = (layer, note.Pitch, (int)MathF.Round(note.Length * 1000), i % 2 == 0);
                if (!versions.TryGetValue(version, out var sound)) versions[version] = sound = layer.Play(frequency, note.Length, tape.Rate, chance);
                tape.Add(sound, start + layer.Delay, force * Tape.Gain(layer.Level), Math.Clamp(pan + layer.Pan, -1, 1));
            }
        }
    }
}
