using System.Numerics;

namespace Engine.Drawing;

public enum Blend { Cover, Add, Multiply, Opaque }

public enum Depth { Ignore, Test, TestAndWrite }

/// <summary>How a surface is drawn: a shader by name, its named values, and how it meets what is there already.</summary>
public sealed class Material(string shader) : Living
{
    readonly Dictionary<string, Vector4> values = [];
    readonly Dictionary<string, Texture> textures = [];

    /// <summary>Flat geometry in its own colours, on top of what was drawn before.</summary>
    public static readonly Material Flat = new("Flat") { Name = "Flat" };

    public string Shader { get; } = shader;
    public Blend Blend { get; init; } = Blend.Cover;
    public Depth Depth { get; init; } = Depth.Ignore;

    /// <summary>Changes with every value set.</summary>
    public int Version { get; private set; }

    internal IReadOnlyDictionary<string, Vector4> Values => values;
    internal IReadOnlyDictionary<string, Texture> Textures => textures;

    public Vector4 Value(string name) => values.GetValueOrDefault(name);

    public Texture? Texture(string name) => textures.GetValueOrDefault(name);

    public void Set(string name, Vector4 value)
    {
        values[name] = value;
        Version++;
    }

    public void Set(string name, float value) => Set(name, new Vector4(value));

    public void Set(string name, Color value) => Set(name, value.ToVector());

    public void Set(string name, Texture value)
    {
        textures[name] = value;
        Version++;
    }
}
