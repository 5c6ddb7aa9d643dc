using System.Numerics;

namespace Engine.Drawing;

public enum Blend { Cover, Add, Multiply, Opaque }

/// <summary>The depth test, how a surface heeds the solid things of its own sorting order; a higher order always stands before them.</summary>
public enum Depth
{
    /// <summary>Meshes hide what is behind them. Flat geometry is hidden by them, except in a flat view, where what came later is in front.</summary>
    Natural,
    Ignore,
    Test,
    TestAndWrite,
}

/// <summary>Which sides of its triangles a surface shows: leaving out those that look away (culling) takes half of the work off closed shapes.</summary>
public enum Sides { Both, Front, Back }

/// <summary>How a surface is drawn: a shader by name, its named values, and how it meets what is there already.</summary>
public sealed class Material(string shader) : Living
{
    /// <summary>Flat geometry in its own colours.</summary>
    public static readonly Material Flat = new("Flat") { Name = "Flat" };

    /// <summary>Solid shapes in soft light.</summary>
    public static readonly Material Lit = new("Lit") { Name = "Lit" };

    /// <summary>Solid shapes as if painted: few tones with soft edges, in a line of their own colour.</summary>
    public static readonly Material Toon = new("Toon") { Name = "Toon", Blend = Blend.Opaque, Sides = Sides.Front, Outline = 0.004f };

    /// <summary>What all materials that have no value or texture of that name take.</summary>
    public static Material Common => PerWorld<CommonValues>.Current.Material;

    public string Shader { get; } = shader;

    /// <summary>Tells flat geometry apart that can't share a draw call.</summary>
    internal int Likeness => this == Flat ? 0 : Blend == Blend.Add ? Light : 1 + (int)Blend;

    /// <summary>The likeness of what only adds light. It looks the same in any order.</summary>
    internal const int Light = 100;

    public Blend Blend { get; set; } = Blend.Cover;
    public Depth Depth { get; set; } = Depth.Natural;
    public Sides Sides { get; set; }

    /// <summary>The width of the line around solid shapes, the value <c>_Outline</c>: in units, seen from a unit away. 0 draws none.</summary>
    public float Outline
    {
        get => Value("_Outline").X;
        set => Set("_Outline", value);
    }

    /// <summary>Changes with every value that is new.</summary>
    public int Version { get; private set; }

    internal readonly Dictionary<string, Vector4> Values = [];
    internal readonly Dictionary<string, Texture> Textures = [];

    /// <summary>A material of its own with the same values, for an object that is to look different.</summary>
    public Material Copy()
    {
        var copy = new Material(Shader) { Name = Name, Blend = Blend, Depth = Depth, Sides = Sides };
        foreach (var (name, value) in Values) copy.Values[name] = value;
        foreach (var (name, value) in Textures) copy.Textures[name] = value;
        return copy;
    }

    public Vector4 Value(string name) => Values.GetValueOrDefault(name);

    public Texture? Texture(string name) => Textures.GetValueOrDefault(name);

    public void Set(string name, Vector4 value)
    {
        if (Values.TryGetValue(name, out var old) && old == value) return;
        Values[name] = value;
        Version++;
    }

    public void Set(string name, float value) => Set(name, new Vector4(value));

    public void Set(string name, Color value) => Set(name, value.ToVector());

    public void Set(string name, Texture value)
    {
        Textures[name] = value;
        Version++;
    }

    sealed class CommonValues
    {
        public readonly Material Material = new("Flat") { Name = "Common" };
    }
}
