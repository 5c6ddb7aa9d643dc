namespace ContentBuild;

/// <summary>A line of a table file, with the lines indented below it.</summary>
sealed record Entry(int Line, string Text)
{
    public List<Entry> Below { get; } = [];

    /// <summary>The first word, and all behind it.</summary>
    public (string Word, string Value) Split()
    {
        var end = Text.IndexOf(' ');
        return end < 0 ? (Text, "") : (Text[..end], Text[end..].Trim());
    }
}

/// <summary>Reads lines by their indentation. A hash on its own begins a comment at the start of a line and after two blanks; after one it is text.</summary>
static class Outline
{
    public static List<Entry> Read(string text)
    {
        var top = new List<Entry>();
        var open = new Stack<(int Indent, List<Entry> Below)>([(-1, top)]);
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = WithoutComment(raw.Replace("\t", "    ")).TrimEnd();
            if (line.Length == 0) continue;

            var indent = line.Length - line.TrimStart().Length;
            while (open.Peek().Indent >= indent) open.Pop();
            var entry = new Entry(number, line.Trim());
            open.Peek().Below.Add(entry);
            open.Push((indent, entry.Below));
        }
        return top;
    }

    static string WithoutComment(string line)
    {
        for (var at = line.IndexOf('#'); at >= 0; at = line.IndexOf('#', at + 1))
            if (line.AsSpan(0, at).IsWhiteSpace() || line.AsSpan(0, at).EndsWith("  ") && (at + 1 == line.Length || line[at + 1] == ' ')) return line[..at];
        return line;
    }
}
