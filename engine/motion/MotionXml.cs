using System.Globalization;
using System.Xml.Linq;

namespace Engine.Motion;

/// <summary>Reads the attributes of motion files; what is wrong ends in a sentence that names element and attribute.</summary>
static class MotionXml
{
    public static string Text(this XElement xml, string name, string? without = null) =>
        (string?)xml.Attribute(name) ?? without ?? throw new FormatException($"<{xml.Name.LocalName}> lacks its {name}.");

    public static float Number(this XElement xml, string name, float? without = null)
    {
        if (without is { } number && xml.Attribute(name) is null) return number;
        var text = xml.Text(name);
        return float.TryParse(text, CultureInfo.InvariantCulture, out number) ? number : throw xml.Wrong(name, text, "a number");
    }

    public static bool Flag(this XElement xml, string name, bool without = false)
    {
        var text = xml.Text(name, without ? "true" : "false");
        return bool.TryParse(text, out var flag) ? flag : throw xml.Wrong(name, text, "true or false");
    }

    public static T Choice<T>(this XElement xml, string name, T without) where T : struct, Enum
    {
        var text = xml.Text(name, without.ToString());
        return Enum.TryParse<T>(text, out var choice) ? choice : throw xml.Wrong(name, text, "one of " + string.Join(", ", Enum.GetNames<T>()));
    }

    public static Curve Curve(this XElement xml, string name, string? without = null)
    {
        try
        {
            return Motion.Curve.Parse(xml.Text(name, without));
        }
        catch (FormatException wrong)
        {
            throw new FormatException($"{name} of <{xml.Name.LocalName}>: {wrong.Message}");
        }
    }

    static FormatException Wrong(this XElement xml, string name, string text, string wanted) =>
        new($"{name}=\"{text}\" of <{xml.Name.LocalName}> is not {wanted}.");
}
