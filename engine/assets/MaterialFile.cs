using System.Numerics;
using System.Xml.Linq;
using Engine.Drawing;

namespace Engine.Content;

/// <summary>Reads materials: <c>&lt;Material shader="Glass" blend="Add" _BaseColor="#80c0ff" _BaseMap="pane" /&gt;</c>.</summary>
/// <remarks>Every attribute but the first ones is a value of the shader: a colour, one to four numbers, or a texture.</remarks>
static class MaterialFile
{
    public static Material Read(ContentFile file, XElement root)
    {
        var shader = root.Given("shader") ?? throw new ContentException(root, "A material needs the attribute \"shader\".");
        if (!Shader.Exists(shader.Value)) file.Refer<DataFile>(shader, $"shaders/{shader.Value}.glsl");
        var material = new Material(shader.Value) { Name = file.Name };
        foreach (var attribute in root.Attributes())
        {
            var (name, text) = (attribute.Name.LocalName, attribute.Value);
            try
            {
                if (name == "blend") material.Blend = (Blend)Values.Parse(typeof(Blend), text);
                else if (name == "depth") material.Depth = (Depth)Values.Parse(typeof(Depth), text);
                else if (name == "sides") material.Sides = (Sides)Values.Parse(typeof(Sides), text);
                else if (text.StartsWith('#')) material.Set(name, (Color)Values.Parse(typeof(Color), text));
                else if (text.AsSpan().IndexOfAnyExcept("0123456789.,- ") < 0) material.Set(name, Numbers(text));
                else if (attribute != shader && file.Refer<Texture>(attribute, text) is { } texture) material.Set(name, texture);
            }
            catch (FormatException mistake)
            {
                throw new ContentException(attribute, $"{name}: {mistake.Message}");
            }
        }
        return material;
    }

    /// <summary>One number counts for all four parts; missing last ones are zero.</summary>
    static Vector4 Numbers(string text) =>
        (Vector4)Values.Parse(typeof(Vector4), text.Count(',') is > 0 and < 3 and var commas ? text + string.Concat(Enumerable.Repeat(", 0", 3 - commas)) : text);
}
