using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using Engine.Drawing;

namespace Engine.Content;

/// <summary>Reads a material: its shader, and as further attributes the shader's named values and textures.</summary>
static class MaterialFile
{
    public static Material Read(ContentFile file, XElement root)
    {
        var shader = root.Attribute("shader")?.Value ?? "Lit";
        if (!Shader.IsBuiltIn(shader)) file.Refer<Shader>(root.Attribute("shader")!, shader);
        var material = new Material(shader) { Name = file.Name };
        foreach (var attribute in root.Attributes())
        {
            switch (attribute.Name.LocalName)
            {
                case "shader": break;
                case "blend": material.Blend = Choice<Blend>(attribute); break;
                case "depth": material.Depth = Choice<Depth>(attribute); break;
                case var name when Color.TryParse(attribute.Value, out var color) && attribute.Value[0] == '#': material.Set(name, color); break;
                case var name when TryNumbers(attribute.Value, out var numbers): material.Set(name, numbers); break;
                case var name when file.Refer<Texture>(attribute, attribute.Value) is { } texture: material.Set(name, texture); break;
            }
        }
        return material;
    }

    /// <summary>Up to four numbers; what is left out is zero.</summary>
    static bool TryNumbers(string text, out Vector4 numbers)
    {
        numbers = default;
        var parts = text.Split(',');
        for (var i = 0; i < parts.Length; i++)
        {
            if (i > 3 || !float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out var number)) return false;
            numbers[i] = number;
        }
        return true;
    }

    static T Choice<T>(XAttribute attribute) where T : struct, Enum =>
        Enum.TryParse(attribute.Value, ignoreCase: true, out T choice) ? choice
            : throw new ContentException(attribute, $"\"{attribute.Value}\" is none of {string.Join(", ", Enum.GetNames<T>())}.");
}
