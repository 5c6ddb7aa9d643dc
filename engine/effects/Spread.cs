using System.Globalization;

namespace Engine.Effects;

/// <summary>A number that is picked anew each time between two bounds; as text "0.5 1", or "2" for always the same.</summary>
public readonly record struct Spread(float Min, float Max)
{
    public static implicit operator Spread(float value) => new(value, value);

    public float Pick() => float.Lerp(Min, Max, Random.Shared.NextSingle());

    public static Spread Parse(string text)
    {
        var numbers = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        if (numbers.Length is 1 or 2
            && float.TryParse(numbers[0], CultureInfo.InvariantCulture, out var min)
            && float.TryParse(numbers[^1], CultureInfo.InvariantCulture, out var max)) return new Spread(min, max);
        throw new FormatException($"\"{text}\" is neither a number nor two, such as \"0.5 1\".");
    }
}
