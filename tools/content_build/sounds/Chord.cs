using System.Text.RegularExpressions;

namespace ContentBuild;

/// <summary>A chord by its usual name, such as "F", "Dm7", "Bbmaj7" or "C/E". Pitches are counted in semitones; 60 is the C in the middle.</summary>
sealed partial record Chord(int Root, int Bass, int[] Tones)
{
    static readonly Dictionary<string, int[]> Kinds = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["6"] = [0, 4, 7, 9],
        ["m6"] = [0, 3, 7, 9],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["9"] = [0, 4, 7, 10, 14],
        ["m9"] = [0, 3, 7, 10, 14],
        ["maj9"] = [0, 4, 7, 11, 14],
        ["add9"] = [0, 4, 7, 14],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["7sus4"] = [0, 5, 7, 10],
        ["dim"] = [0, 3, 6],
        ["m7b5"] = [0, 3, 6, 10],
        ["aug"] = [0, 4, 8],
    };

    public static Chord Parse(string name)
    {
        var parts = Name().Match(name);
        if (!parts.Success) throw new FormatException($"\"{name}\" is no chord. Write a root, a kind and perhaps a bass, such as F, Dm7 or C/E.");
        if (!Kinds.TryGetValue(parts.Groups[2].Value, out var tones))
            throw new FormatException($"The chord \"{name}\" is of no known kind. Known are {string.Join(", ", Kinds.Keys.Skip(1))}, and major without a kind.");
        var root = Class(parts.Groups[1].Value);
        return new Chord(root, parts.Groups[3].Success ? Class(parts.Groups[3].Value) : root, tones);
    }

    /// <summary>The pitch of a note such as "C5", "F#4" or "Bb3".</summary>
    public static bool TryNote(string name, out int pitch)
    {
        var parts = NoteName().Match(name);
        pitch = parts.Success ? Class(parts.Groups[1].Value) + 12 * (parts.Groups[2].Value[0] - '0' + 1) : 0;
        return parts.Success;
    }

    /// <summary>The bass (1), third, fifth or seventh of the chord in the octave above the lowest pitch; 8, 10 and 12 lie an octave higher.</summary>
    public int Degree(int degree, int lowest)
    {
        var tone = ((degree - 1) % 7) switch
        {
            0 => Bass,
            1 or 2 => Root + Tones[1],
            3 or 4 => Root + Tones[2],
            _ => Root + Tones[^1],
        };
        return At(tone, lowest) + 12 * ((degree - 1) / 7);
    }

    /// <summary>The chord's tones from the lowest up, all within the octave above a pitch: neighbouring chords keep their common tones in place.</summary>
    public int[] Close(int lowest) => [.. Tones.Select(tone => At(Root + tone, lowest)).Distinct().Order()];

    static int At(int tone, int lowest) => lowest + ((tone - lowest) % 12 + 12) % 12;

    static int Class(string name) => "C D EF G A B".IndexOf(name[0]) + (name.Length == 1 ? 0 : name[1] == '#' ? 1 : -1);

    [GeneratedRegex("^([A-G][#b]?)([a-z0-9]*)(?:/([A-G][#b]?))?$")]
    private static partial Regex Name();

    [GeneratedRegex("^([A-G][#b]?)([0-9])$")]
    private static partial Regex NoteName();
}
