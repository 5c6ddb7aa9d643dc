using System.Xml;
using System.Xml.Linq;

namespace Engine.Content;

/// <summary>A mistake in a content file. The message says what to do, for whoever edits the file.</summary>
public sealed class ContentException(string file, int line, string message) : Exception(message)
{
    public ContentException(XObject at, string message)
        : this(at.BaseUri.Length > 0 ? new Uri(at.BaseUri).LocalPath : "", at.Line(), message) { }

    public string File { get; } = file;
    public int Line { get; } = line;

    public override string ToString() => $"{File}({Line}): {Message}";
}

public static class Xml
{
    /// <summary>The attribute of that name, in any letter case.</summary>
    public static XAttribute? Given(this XElement element, string name) =>
        element.Attributes().FirstOrDefault(attribute => attribute.Name.LocalName.Equals(name, StringComparison.OrdinalIgnoreCase));

    public static int Line(this XObject at) => at is IXmlLineInfo place ? place.LineNumber : 0;
}
