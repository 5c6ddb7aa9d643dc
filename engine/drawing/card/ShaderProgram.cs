using System.Numerics;
using System.Text.RegularExpressions;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>What a shader is made ready for.</summary>
/// <param name="IsMasked">Masks hide parts of it, or it gives a mask its shape.</param>
/// <param name="NoLamps">No lamp is lit.</param>
/// <param name="IsDepthAlone">It leaves no colour, only how far away its opaque parts are.</param>
readonly record struct ProgramKind(Geometry Geometry, bool IsMasked, bool NoLamps, bool IsDepthAlone);

/// <summary>Meshes with the lines around them, the same for shapes that follow bones, or flat geometry in its own colours, with one or with several textures.</summary>
enum Geometry { Mesh, Skinned, NoPicture, OnePicture, ManyPictures }

/// <summary>A shader made ready for one kind of geometry, with the values that materials can set.</summary>
sealed partial class ShaderProgram
{
    const int FirstOwnUnit = TextureSlots.Count;
    const string Behind = "_VXTransparentColor", Masks = "_Masks";

    static ReadOnlySpan<int> Slots => [0, 1, 2, 3, 4, 5, 6, 7];

    readonly GL gl;
    readonly uint id;
    readonly List<Value> values = [];
    readonly List<(string Name, int Unit)> textures = [];
    Material? shown;
    int shownVersion, commonVersion, masked = -1, isShape = -1;
    MaskState heeded;

    ShaderProgram(Card card, uint id)
    {
        Card = card;
        gl = card.Gl;
        this.id = id;
        gl.UseProgram(id);
        gl.UniformBlockBinding(id, gl.GetUniformBlockIndex(id, "Frame"), 0);
        if (gl.GetUniformBlockIndex(id, "Pose") is var pose && pose != uint.MaxValue) gl.UniformBlockBinding(id, pose, 1);
        gl.GetProgram(id, ProgramPropertyARB.ActiveUniforms, out var count);
        for (var i = 0u; i < count; i++) Note(gl.GetActiveUniform(id, i, out var size, out var type), size, type);
    }

    public Card Card { get; }

    /// <summary>Makes the program; one that fails is told with its line and drawn flat instead.</summary>
    public static ShaderProgram Build(Card card, Shader shader, ProgramKind kind)
    {
        var gl = card.Gl;
        var (version, common) = Shader.BuiltIn("Frame").Split('\n', 2) is [var first, var rest] ? (first, rest) : default;
        var switches = Shader.Switch(kind.Geometry.ToString())
            + Shader.Switch("Mesh", kind.Geometry == Geometry.Skinned)
            + Shader.Switch("Masked", kind.IsMasked)
            + Shader.Switch("NoLamps", kind.NoLamps)
            + Shader.Switch("DepthAlone", kind.IsDepthAlone)
            + Shader.Switch("NoShortWay", Device.DrawsBySoftware && shader.Name != RenderTexture.Copying.Shader);
        string Frame(string stage) => $"{version}\n{switches}{stage}{common}";
        var own = "#line 1\n" + shader.Text;
        var moving = Frame(Shader.Switch("Corners")) + Shader.Switch("Moves", shader.Moves) + Shader.BuiltIn("Corners") + (shader.Moves ? own : "");
        var corners = Compile(card, ShaderType.VertexShader, moving, out var cornerFault);
        var surface = Compile(card, ShaderType.FragmentShader, Frame("") + Shader.BuiltIn("Surface") + own, out var surfaceFault);
        var id = gl.CreateProgram();
        gl.AttachShader(id, corners);
        gl.AttachShader(id, surface);
        gl.LinkProgram(id);
        foreach (var part in (ReadOnlySpan<uint>)[corners, surface])
        {
            gl.DetachShader(id, part);   // else it stays as long as the program does, a megabyte each where the processor draws
            gl.DeleteShader(part);
        }
        gl.GetProgram(id, ProgramPropertyARB.LinkStatus, out var linked);
        if (linked != 0) return new ShaderProgram(card, card.Compiler.Slim(id));

        var fault = surfaceFault + cornerFault;
        if (fault == "") fault = gl.GetProgramInfoLog(id);
        gl.DeleteProgram(id);
        if (shader.Name == "Flat") throw new InvalidOperationException($"This graphics card can't draw: {fault}");
        Log.Error($"Shader \"{shader.Name}\", {FaultPlace().Replace(fault.Trim(), "line $1: ")}");
        return Build(card, Shader.Find("Flat"), kind);
    }

    /// <summary>Draws with this program and the material's values; what the material leaves out is as the shader's text has it.</summary>
    /// <param name="before">The picture that is being drawn, as it was before such surfaces.</param>
    /// <param name="masks">What the shapes of masks cover.</param>
    public void Use(Material material, Texture before, in MaskState mask, Texture masks)
    {
        gl.UseProgram(id);
        if (mask != heeded) Heed(mask);
        var common = Material.Common;
        foreach (var (name, unit) in textures)
        {
            var texture = name == Behind ? before : name == Masks ? masks : material.Texture(name) ?? common.Texture(name) ?? Texture.White;
            if (texture.IsScenery && !Shader.Find(material.Shader).ShowsBackdrop) RestingPictures.Show(texture, Columns.AllOf(texture));   // nobody knows where the shader looks
            Card.Textures.Bind(texture, unit);
        }
        if (shown == material && shownVersion == material.Version && commonVersion == common.Version) return;
        (shown, shownVersion, commonVersion) = (material, material.Version, common.Version);
        foreach (var value in values) Set(value, material.Values.TryGetValue(value.Name, out var own) ? own : common.Values.GetValueOrDefault(value.Name, value.Initial));
    }

    void Heed(in MaskState mask)
    {
        heeded = mask;
        Span<float> use = stackalloc float[Drawing.Masks.Most * 2];   // first what the shape changes, then what is left without it
        for (var i = 0; i < Drawing.Masks.Most; i++)
        {
            var (isHeeded, isInside) = ((mask.Heeds >> i & 1) != 0, (mask.Inside >> i & 1) != 0);
            (use[i], use[i + Drawing.Masks.Most]) = !isHeeded ? (0, 1) : isInside ? (1, 0) : (-1, 1);
        }
        gl.Uniform4(masked, use);
        gl.Uniform1(isShape, mask.Shapes != 0 ? 1 : 0);
    }

    void Note(string name, int size, UniformType type)
    {
        var place = gl.GetUniformLocation(id, name);
        if (place < 0) return;   // a part of the block "Frame"
        if (name == "masked[0]") masked = place;
        else if (name == "isShape") isShape = place;
        else if (type != UniformType.Sampler2D)
        {
            Span<float> initial = stackalloc float[4];
            gl.GetUniform(id, place, initial);
            values.Add(new Value(name, place, type, new Vector4(initial)));
        }
        else if (name == "pictures[0]")
        {
            gl.Uniform1(place, Slots[..size]);
        }
        else
        {
            textures.Add((name, FirstOwnUnit + textures.Count));
            gl.Uniform1(place, textures[^1].Unit);
        }
    }

    void Set(in Value value, Vector4 to)
    {
        switch (value.Type)
        {
            case UniformType.Float: gl.Uniform1(value.Place, to.X); break;
            case UniformType.FloatVec2: gl.Uniform2(value.Place, to.X, to.Y); break;
            case UniformType.FloatVec3: gl.Uniform3(value.Place, to.X, to.Y, to.Z); break;
            case UniformType.FloatVec4: gl.Uniform4(value.Place, to.X, to.Y, to.Z, to.W); break;
            case UniformType.Int or UniformType.Bool: gl.Uniform1(value.Place, (int)to.X); break;
        }
    }

    static uint Compile(Card card, ShaderType stage, string text, out string fault)
    {
        var id = card.Compiler.Compile(stage, text);
        card.Gl.GetShader(id, ShaderParameterName.CompileStatus, out var compiled);
        fault = compiled != 0 ? "" : card.Gl.GetShaderInfoLog(id);
        return id;
    }

    /// <summary>Makers of drivers write "0:12(5): error:", "0(12) : error" or "ERROR: 0:12:".</summary>
    [GeneratedRegex(@"(?:ERROR: )?\b0[:(](\d+)\)?(?:\(\d+\))?\s*:\s*")]
    private static partial Regex FaultPlace();

    readonly record struct Value(string Name, int Place, UniformType Type, Vector4 Initial);
}
