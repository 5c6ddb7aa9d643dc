using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Engine.Content;

/// <summary>Reads the values that attributes give. A value that can't be read is a <see cref="FormatException"/> that says what was expected.</summary>
static class Values
{
    const BindingFlags Parsers = BindingFlags.Public | BindingFlags.Static;

    public static object Parse(Type type, string text)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return text;
        if (type == typeof(bool)) return bool.TryParse(text, out var truth) ? truth : throw Wrong(text, "true or false");
        if (type == typeof(Vector2)) return new Vector2(Numbers(text, 2));
        if (type == typeof(Vector3)) return new Vector3(Numbers(text, 3));
        if (type == typeof(Vector4)) return new Vector4(Numbers(text, 4));
        if (type == typeof(Quaternion)) return Turns.Euler(new Vector3(Numbers(text, 3)));
        if (type == typeof(Color)) return Color.TryParse(text, out var color) ? color : throw Wrong(text, "a colour like #ffcc00");
        if (type.IsEnum) return Choice(type, text);
        if (type.IsPrimitive) return Number(type, text);
        if (type.GetMethod("Parse", Parsers, [typeof(string)]) is { } parse) return parse.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [text], null)!;
        throw new FormatException($"A {type.Name} can't be written as text.");
    }

    /// <summary>Whether values of the type hold commas, so that a list of them is separated by semicolons.</summary>
    public static bool HasParts(Type type) => type == typeof(Vector2) || type == typeof(Vector3) || type == typeof(Vector4) || type == typeof(Quaternion);

    /// <summary>One number counts for all; a last one may be left out of three, so that flat things need no depth.</summary>
    static float[] Numbers(string text, int count)
    {
        var parts = text.Split(',', StringSplitOptions.TrimEntries);
        var numbers = new float[count];
        if (parts.Length != 1 && parts.Length != count && !(count == 3 && parts.Length == 2)) throw Wrong(text, $"{count} numbers separated by commas");
        for (var i = 0; i < count; i++)
        {
            var part = parts.Length == 1 ? parts[0] : i < parts.Length ? parts[i] : "0";
            if (!float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i])) throw Wrong(part, "a number");
        }
        return numbers;
    }

    static object Number(Type type, string text)
    {
        try
        {
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception mistake) when (mistake is FormatException or OverflowException)
        {
            throw Wrong(text, type == typeof(float) || type == typeof(double) ? "a number" : $"a whole number ({type.Name})");
        }
    }

    static object Choice(Type type, string text) =>
        Enum.TryParse(type, text, ignoreCase: true, out var choice) ? choice
            : throw new FormatException($"\"{text}\" is none of {string.Join(", ", Enum.GetNames(type))}.");

    static FormatException Wrong(string text, string expected) => new($"\"{text}\" is not {expected}.");
}
