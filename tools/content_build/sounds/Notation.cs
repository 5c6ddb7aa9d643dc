using System.Xml.Linq;
using Engine.Content;

namespace ContentBuild;

/// <summary>A note of a line, in steps from the line's beginning.</summary>
readonly record struct Note(float Start, float Length, int Pitch, float Force);

/// <summary>Reads a line of notes. Every word takes one step.</summary>
/// <remarks>
/// C5 F#4 Bb3 a note · - the note goes on · . silence · x a beat of an instrument without pitch · [C5 D5] several within one step ·
/// C4+E4 together · 1 3 5 8 a tone counted from the chord's root · a b c d the chord's tones from the lowest up · * the whole chord ·
/// ! behind a note is loud, ? is soft · | ends a bar, which is checked.
/// </remarks>
sealed class Notation(XElement at, string text, int stepsPerBar, int lowest, Func<float, Chord?> chordAt)
{
    readonly List<Note> notes = [];
    int line, step, inBar;

    public int Steps => step;

    public List<Note> Read()
    {
        foreach (var row in text.Split('\n'))
        {
            var words = row.Replace("[", " [ ").Replace("]", " ] ").Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            for (var i = 0; i < words.Length; i++)
            {
                if (words[i] == "|") EndBar();
                else if (words[i] == "[") i = ReadGroup(words, i + 1);
                else
                {
                    Read(words[i], step, 1);
                    Advance();
                }
            }
            line++;
        }
        line--;
        EndBar();
        return notes;
    }

    int ReadGroup(string[] words, int first)
    {
        var end = Array.IndexOf(words, "]", first);
        if (end <= first) throw Mistake("A \"[\" needs notes and a \"]\" in the same line.");
        var length = 1f / (end - first);
        for (var i = first; i < end; i++) Read(words[i], step + (i - first) * length, length);
        Advance();
        return end;
    }

    void Advance()
    {
        step++;
        inBar++;
    }

    void EndBar()
    {
        if (stepsPerBar > 0 && inBar > 0 && inBar != stepsPerBar) throw Mistake($"This bar has {inBar} steps and not {stepsPerBar}.");
        inBar = 0;
    }

    void Read(string word, float start, float length)
    {
        if (word == ".") return;
        if (word == "-")
        {
            Prolong(start, length);
            return;
        }
        var force = word[^1] switch { '!' => 1.25f, '?' => 0.6f, _ => 1 };
        foreach (var name in word.TrimEnd('!', '?').Split('+'))
            foreach (var pitch in Pitches(name, start)) notes.Add(new Note(start, length, pitch, force));
    }

    /// <summary>The last note goes on, with all that began together with it.</summary>
    void Prolong(float start, float length)
    {
        const float close = 0.001f;
        if (notes.Count == 0 || Math.Abs(notes[^1].Start + notes[^1].Length - start) > close) throw Mistake("\"-\" goes on with a note, but there is none before it.");
        var begun = notes[^1].Start;
        for (var i = notes.Count - 1; i >= 0 && notes[i].Start == begun; i--) notes[i] = notes[i] with { Length = notes[i].Length + length };
    }

    IEnumerable<int> Pitches(string name, float start)
    {
        if (name == "x") return [lowest];
        if (Chord.TryNote(name, out var pitch)) return [pitch];
        var chord = chordAt(start);
        if (int.TryParse(name, out var degree) && degree is > 0 and < 22 && chord is not null) return [chord.Degree(degree, lowest)];
        if (name == "*" && chord is not null) return chord.Close(lowest);
        if (name.Length == 1 && name[0] is >= 'a' and <= 'h' && chord is not null)
        {
            var tones = chord.Close(lowest);
            return [tones[(name[0] - 'a') % tones.Length] + 12 * ((name[0] - 'a') / tones.Length)];
        }
        throw Mistake($"\"{name}\" is no note. Write C5, F#4 or Bb3, x for a beat{(chord is null ? "" : ", 1 3 5 8, a b c or * for the chord")}, \".\" for silence and \"-\" to hold.");
    }

    ContentException Mistake(string message) => new(at.BaseUri.Length > 0 ? new Uri(at.BaseUri).LocalPath : "", at.Line() + line, message);
}
