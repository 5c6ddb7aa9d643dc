using Engine.Content;

namespace Engine.Drawing;

/// <summary>How a surface gets its colour: a text in GLSL that gives <c>vec4 surface()</c>. Materials name it.</summary>
/// <remarks>
/// shaders/Surface.glsl shows what the text has at hand. The same text serves flat geometry and meshes. It may also give
/// <c>void move()</c>, which changes corners (the vertex stage, shaders/Corners.glsl): <c>#ifdef Corners</c> parts the two.
/// </remarks>
public sealed class Shader
{
    static readonly Dictionary<string, Shader> All = [];

    static Shader()
    {
        foreach (var name in (ReadOnlySpan<string>)["Flat", "Copy", "Lit", "Toon", "Blur", "Depths", "Shine", "Occlude", "Mean"]) Add(name, BuiltIn(name));
        Add("Soften", BuiltIn("Focus") + BuiltIn("Soften"));
    }

    Shader(string name, string text)
    {
        (Name, Text) = (name, text);
        Moves = text.Contains("void move()");
        ReadsTime = text.Contains("eye.w") || text.Contains("sunWay.w") || text.Contains("swayed(");
        SeesBehind = text.Contains("behind(");
        ShowsBackdrop = text.Contains("backdrop(");
        LightsPixels = text.Contains("lampLight(") && !Moves;
    }

    public string Name { get; }
    internal string Text { get; }

    /// <summary>It moves corners and doesn't only colour what lies between them.</summary>
    internal bool Moves { get; }

    /// <summary>It may look different in every frame.</summary>
    internal bool ReadsTime { get; }

    /// <summary>It reads what was drawn before.</summary>
    internal bool SeesBehind { get; }

    /// <summary>Of other pictures it shows what a backdrop would: the middle, as far as the window goes.</summary>
    internal bool ShowsBackdrop { get; }

    /// <summary>It works out for each pixel what lamps add. Where the processor draws, that is dear even while none is lit.</summary>
    internal bool LightsPixels { get; }
    internal Dictionary<ProgramKind, ShaderProgram> Programs { get; } = [];

    /// <summary>Makes a shader known by its name, in place of an older one.</summary>
    public static void Add(string name, string text) => All[name] = new Shader(name, text);

    public static bool Exists(string name) => All.ContainsKey(name);

    /// <summary>The shader of that name; a missing one is told once and drawn flat.</summary>
    internal static Shader Find(string name)
    {
        if (All.TryGetValue(name, out var shader)) return shader;
        if (Assets.Load<DataFile>($"shaders/{name}.glsl") is { } file) return All[name] = new Shader(name, file.Text);
        Log.Error($"There is no shader \"{name}\". There are: {string.Join(", ", All.Keys)}.");
        return All[name] = All["Flat"];
    }

    /// <summary>A line before the text that lets it do something, or nothing.</summary>
    internal static string Switch(string name, bool isOn = true) => isOn ? $"#define {name}\n" : "";

    internal static string BuiltIn(string name)
    {
        using var stream = typeof(Shader).Assembly.GetManifestResourceStream(name + ".glsl")!;
        return new StreamReader(stream).ReadToEnd();
    }
}
