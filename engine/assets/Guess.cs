namespace Engine.Content;

/// <summary>Helps with slips of the finger: what the writer of an unknown name may have meant.</summary>
public static class Guess
{
    /// <summary>" Did you mean ...?", or nothing where no name is close.</summary>
    public static string Of(string wrong, IEnumerable<string> names)
    {
        var nearest = names.Distinct().Select(name => (Name: name, Distance: Distance(wrong.ToLowerInvariant(), name.ToLowerInvariant())))
            .Where(guess => guess.Distance <= Math.Max(1, (wrong.Length + 1) / 3))
            .OrderBy(static guess => guess.Distance).ThenBy(static guess => guess.Name, StringComparer.Ordinal).FirstOrDefault();
        return nearest.Name is null ? "" : $" Did you mean \"{nearest.Name}\"?";
    }

    /// <summary>How many letters must be put in, taken out or changed.</summary>
    static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var changed = corner + (a[i - 1] == b[j - 1] ? 0 : 1);
                corner = row[j];
                row[j] = Math.Min(changed, Math.Min(row[j], row[j - 1]) + 1);
            }
        }
        return row[^1];
    }
}
