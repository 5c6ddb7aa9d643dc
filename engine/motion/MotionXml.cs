using System.Globalization;
using System.Xml.Linq;
using Engine.Content;
using Engine.Drawing;

namespace Engine.Motion;

/// <summary>Finds the sprite that a motion file names at this place; none while the content build only checks the file.</summary>
public delegate Sprite? SpriteSource(XObject at, string name);

/// <summary>Reads the attributes of motion files, and remembers which ones, so that none is given in vain.</summary>
static class MotionXml
{
    /// <summary>What hangs on an attribute that has been read.</summary>
    sealed class Mark;

    static readonly Mark WasRead = new();

    /// <summary>Call it last: what nothing has read is misspelt or stands in the wrong place.</summary>
    public static void RefuseUnread(this XElement root)
    {
        foreach (var element in root.DescendantsAndSelf())
        {
            if (element.Attributes().FirstOrDefault(static attribute => attribute.Annotation<Mark>() is null) is not { } unread) continue;
            var name = element.Name.LocalName;
            throw element.Attributes().Any(static attribute => attribute.Annotation<Mark>() is not null)
                ? new ContentException(unread, $"<{name}> can't be told \"{unread.Name.LocalName}\" here.")
                : new ContentException(element, $"<{name}> can't stand here.");
        }
    }

    public static XAttribute? Take(this XElement xml, string name)
    {
        var attribute = xml.Attribute(name);
        if (attribute?.Annotation<Mark>() is null) attribute?.AddAnnotation(WasRead);
        return attribute;
    }

    public static string Text(this XElement xml, string name, string? without = null) =>
        (string?)xml.Take(name) ?? without ?? throw new ContentException(xml, $"<{xml.Name.LocalName}> lacks its {name}.");

    public static float Number(this XElement xml, string name, float? without = null)
    {
        if (without is { } number && xml.Attribute(name) is null) return number;
        return float.TryParse(xml.Text(name), CultureInfo.InvariantCulture, out number) ? number : throw xml.Wrong(name, "is not a number.");
    }

    public static bool Flag(this XElement xml, string name, bool without = false) =>
        bool.TryParse(xml.Text(name, without ? "true" : "false"), out var flag) ? flag : throw xml.Wrong(name, "is neither true nor false.");

    public static T Choice<T>(this XElement xml, string name, T without) where T : struct, Enum =>
        Enum.TryParse<T>(xml.Text(name, without.ToString()), out var choice) ? choice : throw xml.Wrong(name, $"is none of {string.Join(", ", Enum.GetNames<T>())}.");

    /// <summary>Reads an attribute with a parser that says what is wrong by a format exception.</summary>
    public static T Parse<T>(this XElement xml, string name, Func<string, T> parse, string? without = null)
    {
        try
        {
            return parse(xml.Text(name, without));
        }
        catch (FormatException wrong)
        {
            throw new ContentException(xml.Attribute(name) as XObject ?? xml, $"{name}: {wrong.Message}");
        }
    }

    /// <summary>The named one; an error with a guess where there is none.</summary>
    public static T Named<T>(this XElement xml, string attribute, IEnumerable<T> all, Func<T, string> name) where T : class =>
        all.FirstOrDefault(one => name(one) == xml.Text(attribute)) ?? throw xml.Wrong(attribute, $"is not there.{Guess.Of(xml.Text(attribute), all.Select(name))}");

    public static ContentException Wrong(this XElement xml, string name, string what) =>
        new(xml.Attribute(name) as XObject ?? xml, $"{name}=\"{(string?)xml.Attribute(name)}\" {what}");
}
