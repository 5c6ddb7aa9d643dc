using Engine.Content;

namespace Engine.Drawing;

/// <summary>How a surface gets its colour: a text in GLSL that gives <c>vec4 surface()</c>. Materials name it.</summary>
/// <remarks>
/// shaders/Surface.glsl shows what the text has at hand. The same text serves flat geometry and meshes. The game's own lie in
/// content/shaders/ and are known by their path there.
/// </remarks>
public sealed class Shader
{
    static readonly string[] BuiltIn = ["Flat", "Lit"];
    static readonly Dictionary<string, Shader> All = BuiltIn.ToDictionary(static name => name, static name => new Shader(name, Text(name)));

    Shader(string name, string surface) => (Name, Surface) = (name, surface);

    public string Name { get; }
    internal string Surface { get; }
    internal ShaderProgram?[] Programs { get; } = new ShaderProgram?[ProgramKind.Count];

    /// <summary>Makes a shader known by its name, in place of an older one.</summary>
    public static void Add(string name, string surface) => All[name] = new Shader(name, surface);

    public static bool Exists(string name) => Known(name) is not null;

    /// <summary>The shader of that name; a missing one is told once and drawn flat.</summary>
    internal static Shader Find(string name)
    {
        if (Known(name) is { } shader) return shader;
        Log.Error($"There is no shader \"{name}\". There are: {string.Join(", ", All.Keys)}.");
        return All[name] = All["Flat"];
    }

    internal static bool IsBuiltIn(string name) => BuiltIn.Contains(name);

    internal static Shader Read(ContentFile file) => new(file.Path["shaders/".Length..], file.Text);

    static Shader? Known(string name)
    {
        if (All.TryGetValue(name, out var shader)) return shader;
        if (Assets.Load<Shader>(name) is not { } loaded) return null;
        return All[name] = loaded;
    }

    /// <summary>A text of the engine itself, from drawing/shaders/.</summary>
    internal static string Text(string name)
    {
        using var stream = typeof(Shader).Assembly.GetManifestResourceStream(name + ".glsl")!;
        return new StreamReader(stream).ReadToEnd();
    }
}
