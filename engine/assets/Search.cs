namespace Engine.Content;

/// <summary>Finds the objects that markup mentions by name or path.</summary>
static class Search
{
    /// <summary>The nearest one: below the start, else below its parent, and so on upwards.</summary>
    public static Transform? From(Transform start, string path)
    {
        for (var at = start; at is not null; at = at.Parent)
        {
            if (at.Object.Name == path) return at;
            if (Below(at, path) is { } found) return found;
        }
        return null;
    }

    /// <summary>The first one below, level by level.</summary>
    public static Transform? Below(Transform top, string path)
    {
        var waiting = new Queue<Transform>([top]);
        while (waiting.TryDequeue(out var at))
        {
            if (at.Find(path) is { } found) return found;
            foreach (var child in at.Children) waiting.Enqueue(child);
        }
        return null;
    }

    public static IEnumerable<string> NamesBelow(Transform top) =>
        top.Children.ToArray().SelectMany(static child => NamesBelow(child).Prepend(child.Object.Name));
}
