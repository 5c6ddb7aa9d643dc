/*
 * Writes shader and material files, builds them, and checks either the loaded material or the
 * reported mistakes.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Tests.Engine.Content;
using Xunit;

namespace Tests.Engine.Drawing;

public class MaterialTests : ContentTest
{
    [Fact]
    public void A_material_file_names_a_shader_and_its_values()
    {
        Write("shaders/UI/Wave.glsl", "uniform vec4 _Color; uniform float _Speed; vec4 surface() { return _Color * _Speed; }");
        // The values show each way of reading: a colour without alpha gets alpha 1, a single
        // number lands in X, and a shorter list is filled up with zeros. No uniform is called
        // _Way, yet its value is kept.
        Write("materials/Cars/Red.xml", "<Material shader='UI/Wave' blend='add' _Color='#ff0000' _Speed='2.5' _Way='1, -2'/>");
        Assert.Equal("", Mistakes(Build()));

        var red = Assets.Load<Material>("Cars/Red")!;
        Assert.Equal(("UI/Wave", Blend.Add), (red.Shader, red.Blend));
        Assert.Equal((new Vector4(1, 0, 0, 1), 2.5f, new Vector4(1, -2, 0, 0)), (red.Value("_Color"), red.Value("_Speed").X, red.Value("_Way")));
        Assert.True(Shader.Exists("UI/Wave"));
    }

    /// <summary>
    /// Each case gives the text, the line on which the wrong attribute stands, and a word that the
    /// message must hold. For a wrong blend that is the list of possible names.
    /// </summary>
    [Theory]
    [InlineData("<Material\n shader='UI/Wvae'/>", 2, "UI/Wvae")]
    [InlineData("<Material blend='Ad'/>", 1, "Cover, Add, Multiply, Opaque")]
    [InlineData("<Material\n\n _BaseMap='nowhere'/>", 3, "nowhere")]
    public void A_mistake_in_a_material_stops_the_build(string text, int line, string named)
    {
        Write("materials/Wrong.xml", text);
        var mistakes = Mistakes(Build());
        Assert.Contains($"Wrong.xml({line}): ", mistakes);
        Assert.Contains(named, mistakes);
    }
}
