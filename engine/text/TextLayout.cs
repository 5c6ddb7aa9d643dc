using System.Globalization;
using System.Numerics;
using System.Text;

namespace Engine.Text;

/// <summary>A letter and where it stands: the pen's place in its line, seen from the left edge of the room.</summary>
/// <param name="Index">The letter's place in the text as it was given, tags included.</param>
public readonly record struct Letter(int Index, float X, float Advance, float Size, int Line)
{
    internal Glyph Glyph { get; init; }
    internal Looks Looks { get; init; }
    internal int Character { get; init; }
}

/// <summary>A line of letters; heights count down from the upper edge of the room.</summary>
public readonly record struct TextLine(int First, int Count, float Left, float Width, float Top, float Height, float Baseline);

/// <summary>Works out where the letters of a text stand. Its room is reused, so that a new text of the same length costs no memory.</summary>
public sealed class TextLayout
{
    const float Tolerance = 0.05f;   // a room made exactly as wide as the text must not break it
    const float Hanging = 0.15f, Pause = -0.2f;   // what it costs to end a line with "a", "of" or the first word of a sentence, or where one pauses anyway; an empty line costs 1
    const string NeverFirst = "，。！？、；：）》」』】”’…,.!?;:)]}";

    readonly Tags tags = new();
    Letter[] letters = [];
    TextLine[] lines = [];
    int letterCount, lineCount;
    bool cutsWord;   // a word is longer than a line

    readonly List<Break> breaks = [];   // of the paragraph that is being set

    public ReadOnlySpan<Letter> Letters => letters.AsSpan(0, letterCount);
    public ReadOnlySpan<TextLine> Lines => lines.AsSpan(0, lineCount);

    /// <summary>What the shown lines take up.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>How much smaller or larger than written the letters are, to fit their room.</summary>
    public float Scale { get; private set; } = 1;

    public void Arrange(string text, in TextStyle style, Vector2 room)
    {
        Read(text, style);
        Arrange(style, room, 1, evenly: true);
    }

    /// <summary>Sets the text in the largest whole size between the two that fits the room.</summary>
    public void Fit(string text, in TextStyle style, Vector2 room, float smallest, float largest)
    {
        Read(text, style);
        var (low, high) = ((int)MathF.Ceiling(smallest), (int)MathF.Floor(largest));
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            Arrange(style with { Truncates = false }, room, middle / style.Size);
            if (!cutsWord && Size.X <= room.X + Tolerance && Size.Y <= room.Y + Tolerance) low = middle;
            else high = middle - 1;
        }
        Arrange(style, room, low / style.Size, evenly: true);
    }

    /// <summary>Where a caret before the letter at this place of the text stands, and in which line.</summary>
    public (float X, int Line) CaretAt(int index)
    {
        foreach (ref readonly var letter in Letters)
            if (letter.Index >= index) return (letter.X, letter.Line);
        if (letterCount == 0 || letters[letterCount - 1].Character == '\n') return (lines[lineCount - 1].Left, lineCount - 1);
        return (letters[letterCount - 1].X + letters[letterCount - 1].Advance, lineCount - 1);
    }

    /// <summary>The place in the text that is nearest to a point, counted from the upper left with y down.</summary>
    public int IndexAt(Vector2 point)
    {
        var l = 0;
        while (l + 1 < lineCount && point.Y >= lines[l + 1].Top) l++;
        var end = lines[l].First + lines[l].Count;
        for (var i = lines[l].First; i < end; i++)
        {
            var letter = letters[i];
            var isBreak = letter.Character == '\n' || letter.Character == ' ' && i == end - 1 && l + 1 < lineCount;
            if (isBreak || point.X < letter.X + letter.Advance / 2) return letter.Index;
        }
        return end == 0 ? 0 : letters[end - 1].Index + (letters[end - 1].Character > char.MaxValue ? 2 : 1);
    }

    /// <summary>Turns the text into letters, as wide as they are at the size written.</summary>
    void Read(string text, in TextStyle style)
    {
        letterCount = 0;
        tags.Clear();
        var looks = new Looks(style.Bold, style.Italic, style.Size, null);
        for (var at = 0; at < text.Length;)
        {
            if (style.ReadsTags && text[at] == '<' && tags.Read(text.AsSpan(at), ref looks) is > 0 and var length)
            {
                at += length;
                continue;
            }
            Rune.DecodeFromUtf16(text.AsSpan(at), out var rune, out var used);
            if (!IsUnseen(rune)) Add(at, rune.Value, style.Font, looks);
            at += used;
        }
    }

    /// <summary>Marks that tell how letters join or in which direction they run, and the like.</summary>
    static bool IsUnseen(Rune rune) =>
        rune.Value is not ('\n' or '\t') && Rune.GetUnicodeCategory(rune) is UnicodeCategory.Control or UnicodeCategory.Format || rune.Value is >= 0xFE00 and <= 0xFE0F;

    void Add(int index, int character, Font font, in Looks looks)
    {
        if (letterCount == letters.Length) Array.Resize(ref letters, Math.Max(16, letterCount * 2));
        var glyph = character == '\n' ? default : font.Find(character == '\t' ? ' ' : character, looks.Bold);
        letters[letterCount++] = new Letter(index, 0, glyph.Advance, looks.Size, 0) { Glyph = glyph, Looks = looks, Character = character };
    }

    void Arrange(in TextStyle style, Vector2 room, float scale, bool evenly = false)
    {
        Scale = scale;
        lineCount = 0;
        cutsWord = false;
        var top = 0f;
        var width = 0f;
        breaks.Clear();
        for (int first = 0, count, next = 0; ; first += count)
        {
            if (evenly && style is { Wraps: true, FillsLines: false } && (first == 0 || letters[first - 1].Character == '\n')) next = Balance(first, room.X + Tolerance, scale);
            if (next > 0) (count, next) = (breaks[next].End - first, breaks[next].Next);
            else count = LineLength(first, style.Wraps ? room.X + Tolerance : float.MaxValue, scale, ref cutsWord);
            var line = Measure(first, count, top, style, scale);
            if (style.Truncates && lineCount > 0 && top + line.Height > room.Y + Tolerance) break;
            if (lineCount == lines.Length) Array.Resize(ref lines, Math.Max(2, lineCount * 2));
            lines[lineCount++] = line;
            width = MathF.Max(width, line.Width);
            top += line.Height * style.LineSpacing;
            var endsOpen = count > 0 && letters[first + count - 1].Character == '\n';   // an empty line follows
            if (first + count == letterCount && !endsOpen) break;
        }
        letterCount = Math.Min(letterCount, lines[lineCount - 1].First + lines[lineCount - 1].Count);
        Size = new Vector2(width, lines[lineCount - 1].Top + lines[lineCount - 1].Height);
        Place(style.Align, room);
    }

    /// <summary>
    /// Breaks a paragraph into as few lines as it needs, about equally long, where one would pause rather than between words that belong
    /// together (the cheapest way through all places where a line can end, found from the last one back).
    /// </summary>
    /// <returns>Where in <see cref="breaks"/> the first line's end stands; 0 for a single line, and where a word is longer than a line.</returns>
    int Balance(int first, float room, float scale)
    {
        breaks.Clear();
        breaks.Add(new Break(first, 0, 0, 0));
        var (pen, width, word, isFirst) = (0f, 0f, 0, false);
        for (var i = first; i < letterCount && letters[i].Character != '\n'; i++)
        {
            var letter = letters[i];
            pen += letter.Glyph.Advance * letter.Looks.Size * scale;
            if (letter.Character != ' ') (width, word) = (pen, word + 1);
            if (!CanEnd(i)) continue;
            var last = letters[letter.Character == ' ' && i > first ? i - 1 : i].Character;
            breaks.Add(new Break(i + 1, pen, width, IsPause(last) ? Pause : (word <= 3 || isFirst) && !IsWide(last) ? Hanging : 0));
            (word, isFirst) = (0, IsPause(last));
        }
        if (width <= room) return 0;
        if (breaks[^1].End < letterCount) breaks[^1] = breaks[^1] with { End = breaks[^1].End + 1 };   // the last line has the paragraph's end

        for (var from = breaks.Count - 2; from >= 0; from--)
        {
            var (cheapest, next) = (double.MaxValue, 0);
            for (var to = from + 1; to < breaks.Count && breaks[to].Width - breaks[from].Pen <= room; to++)
            {
                var empty = 1 - (breaks[to].Width - breaks[from].Pen) / room;
                var isLast = to == breaks.Count - 1;
                var cost = 1000 + empty * empty + (isLast ? 0 : breaks[to].Cost + breaks[to].Rest);   // no other gain is worth a further line
                if (cost < cheapest + 0.001) (cheapest, next) = (cost, to);   // of two that are alike, the fuller line comes first
            }
            if (next == 0) return 0;
            breaks[from] = breaks[from] with { Rest = cheapest, Next = next };
        }
        return breaks[0].Next;
    }

    /// <summary>Whether a line can end after this letter.</summary>
    bool CanEnd(int i) =>
        i + 1 == letterCount || letters[i + 1].Character == '\n' || letters[i].Character == ' ' && letters[i + 1].Character != ' '
        || IsWide(letters[i].Character) && letters[i + 1].Character != ' ' && !NeverFirst.Contains((char)letters[i + 1].Character);

    static bool IsPause(int character) => character is '.' or ',' or ':' or ';' or '!' or '?' or '…' or '。' or '，' or '！' or '？';

    /// <summary>A place where a line can end.</summary>
    /// <param name="End">The letter after it.</param>
    /// <param name="Pen">How far it is from the paragraph's beginning, and without the space that hangs over the edge.</param>
    /// <param name="Cost">What it costs to break here.</param>
    readonly record struct Break(int End, float Pen, float Width, float Cost)
    {
        /// <summary>What the lines after it cost, and where the first of them ends.</summary>
        public double Rest { get; init; }
        public int Next { get; init; }
    }

    /// <summary>How many letters go into the line, the space or line end that closes it included.</summary>
    int LineLength(int first, float room, float scale, ref bool cuts)
    {
        var pen = 0f;
        var breakAfter = 0;
        for (var i = first; i < letterCount; i++)
        {
            var letter = letters[i];
            if (letter.Character == '\n') return i - first + 1;
            pen += letter.Glyph.Advance * letter.Looks.Size * scale;
            if (letter.Character == ' ')
            {
                breakAfter = i - first + 1;   // spaces hang over the edge
                continue;
            }
            if (pen > room && i > first)
            {
                cuts |= breakAfter == 0;
                return breakAfter > 0 ? breakAfter : i - first;
            }
            if (IsWide(letter.Character) && i + 1 < letterCount && !NeverFirst.Contains((char)letters[i + 1].Character)) breakAfter = i - first + 1;
        }
        return letterCount - first;
    }

    /// <summary>Chinese and its neighbours break between any two letters.</summary>
    static bool IsWide(int character) => character is >= 0x2E80 and < 0xD7A4 or >= 0xF900 and < 0xFB00 or >= 0xFE30 and < 0xFFE7 or >= 0x20000;

    TextLine Measure(int first, int count, float top, in TextStyle style, float scale)
    {
        var (pen, width, size) = (0f, 0f, 0f);
        for (var i = first; i < first + count; i++)
        {
            ref var letter = ref letters[i];
            var advance = letter.Glyph.Advance * letter.Looks.Size * scale;
            letter = letter with { X = pen, Advance = advance, Size = letter.Looks.Size * scale, Line = lineCount };
            pen += advance;
            size = MathF.Max(size, letter.Size);
            if (letter.Character is not (' ' or '\n')) width = pen;
        }
        if (count == 0 || size == 0) size = style.Size * scale;
        return new TextLine(first, count, 0, width, top, (style.Font.Ascent + style.Font.Descent) * size, top + style.Font.Ascent * size);
    }

    void Place(Align align, Vector2 room)
    {
        var down = (room.Y - Size.Y) * align.Above();
        for (var l = 0; l < lineCount; l++)
        {
            var line = lines[l];
            var right = (room.X - line.Width) * align.Left();
            lines[l] = line with { Left = right, Top = line.Top + down, Baseline = line.Baseline + down };
            for (var i = line.First; i < line.First + line.Count; i++) letters[i] = letters[i] with { X = letters[i].X + right };
        }
    }
}
