/*
 * Loads a panel whose model stands under a separate stage node, then drives it with script calls
 * and a simulated drag in one long test. Fill writes the template before Show opens the panel, and
 * later steps build on the scale, offset and visibility that earlier ones left behind.
 */
using System.Numerics;
using Xunit;

namespace Tests.Ui;

/// <summary>Models on the interface, which the player turns.</summary>
public class ModelPreviewTests : PanelTest
{
    protected override void Fill()
    {
        base.Fill();
        Write("templates/things/Vase.xml", """<Object><Object name="Neck"/></Object>""");
    }

    [Fact]
    public void A_model_stands_as_it_was_asked_for_and_turns_with_a_drag()
    {
        var panel = Show("""
            <Rect size="1000, 800">
              <Rect name="stage" layer="UICulling"><GameAssetHolder mirrored="true"/></Rect>
              <Rect name="view" size="600, 400"><Image/><UIPreviewAsset assetHolder="stage" modelPath="things/Vase" loadOnEnable="true"/></Rect>
            </Rect>
            """);
        Name("view");
        var stage = panel.Transform.Find("stage")!;
        Assert.Equal((1, new Vector3(-1)), (stage.ChildCount, Model().LocalScale));
        Run("P = UIPreviewAssetExport P.SetAssetYAngle(view, 30) P.SetAssetScale(view, 2) P.SetAssetOffset(view, 1, 2, 3)");
        Assert.Equal(new Vector3(-1), Model().LocalScale);   // they count from the next model on
        Run("P.Load(view, 'things/Vase')");
        // The mirrored holder turns the scale of 2 into -2 on each axis, and a child count of 1
        // shows that the new model replaced the old one.
        Assert.Equal((1, new Vector3(-2), new Vector3(1, 2, 3)), (stage.ChildCount, Model().LocalScale, Model().LocalPosition));
        Assert.Equal(stage.Object.Layer, Model().Child(0).Object.Layer);

        var before = Model().LocalRotation;
        Point(InputKind.PointerDown, 0, 0);
        Point(InputKind.PointerMove, 40, 0);
        Point(InputKind.PointerUp, 40, 0);
        // Point halves the 40 units to 20 pixels, which at pi degrees a pixel make about 62.8
        // degrees. Abs is needed because a quaternion and its negative are the same rotation.
        var turn = Quaternion.Inverse(before) * Model().LocalRotation;
        Assert.Equal(20 * MathF.PI, 2 * MathF.Acos(MathF.Abs(turn.W)) * 180 / MathF.PI, 0.1f);   // the screen is half as large as the design

        // A hidden view takes no model, and a path without a template empties the stage without an
        // error.
        Run("UIWindowExport.SetVisible(view, false) P.Load(view, 'things/Vase')");
        Assert.Equal(0, stage.ChildCount);
        Run("UIWindowExport.SetVisible(view, true) P.Load(view, 'things/Nothing')");
        Assert.Equal(0, stage.ChildCount);
        Assert.Empty(Errors);

        Transform Model() => stage.Child(0);
    }
}
