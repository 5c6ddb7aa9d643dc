namespace Engine;

/// <summary>The named layers that cameras and ray casts choose by; the game fills in its own names at start.</summary>
public static class Layers
{
    public const int Count = 32;
    static readonly string[] Names = new string[Count];

    public static void Define(int number, string name) => Names[number] = name;

    public static string Name(int number) => Names[number] ?? "";

    /// <summary>The layer's number, or -1 for an unknown name.</summary>
    public static int Number(string name) => Array.IndexOf(Names, name);

    /// <summary>A mask of the named layers; unknown names are an error, since a camera that shows nothing is hard to explain.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
        {
            var number = Number(name);
            if (number < 0) throw new ArgumentException($"There is no layer \"{name}\". Layers are defined where the game starts.");
            mask |= 1 << number;
        }
        return mask;
    }
}

/// <summary>A choice of layers, a bit each.</summary>
public readonly record struct LayerMask(int Bits)
{
    public static implicit operator int(LayerMask mask) => mask.Bits;
    public static implicit operator LayerMask(int bits) => new(bits);

    public bool Has(int layer) => (Bits >> layer & 1) != 0;

    /// <summary>Reads names separated by commas; with "not" before them it is all other layers.</summary>
    public static LayerMask Parse(string names)
    {
        const string others = "not ";
        try
        {
            return names.StartsWith(others) ? ~Parse(names[others.Length..]).Bits : Layers.Mask(names.Split(',', StringSplitOptions.TrimEntries));
        }
        catch (ArgumentException unknown)
        {
            throw new FormatException(unknown.Message);
        }
    }
}

public static class Tags
{
    public const string Untagged = "Untagged";
    public const string MainCamera = "MainCamera";
}
