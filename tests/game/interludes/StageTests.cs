/*
 * Checks effects hung on a hook, characters that stand beside a text, and a name drawn with the
 * finger. StageTests steps a bare world and looks at one effect between the steps, while
 * PaperTests plays in the garden, where models and the pad need time to arrive; hence its waits
 * before a look.
 */
using System.Numerics;
using Engine.Drawing;
using tbl;
using Tests.Engine;
using Xunit;

namespace Tests.Interludes;

/// <summary>What stands beside people and texts.</summary>
public class StageTests : WorldTest
{
    [Fact]
    public void An_effect_appears_after_its_delay_and_ends_when_its_time_is_over()
    {
        var (hook, effect) = (new SceneObject("Hook"), new SceneObject("Effect"));
        hook.Transform.Position = new(1, 2, 3);
        effect.Add<PrefabEffect>().Execute(new TablePrefabEffect { delayTime = 0.5f, destoryTime = 2 }, new TablePrefabEffectRes(), hook.Transform);
        // At 60 steps a second, the looks fall at 0.4, 0.6, 1.9 and 2.1 seconds, just before and
        // after the delay of 0.5 and the end at 2. The end thus counts from Execute, not from the
        // moment the effect appears.
        Step(24);
        Assert.False(effect.ActiveSelf);
        Step(12);
        Assert.Equal((true, hook.Transform.Position), (effect.ActiveSelf, effect.Transform.Position));
        Step(78);
        Assert.True(effect.Alive());
        Step(12);
        Assert.False(effect.Alive());
    }
}

/// <summary>Characters beside texts, and names on paper.</summary>
public class PaperTests : GameTest
{
    const int Slot = 0, Hazel = 2005, Basil = 2002;

    static List<string> OnStage() => [.. Scenes.FindAll<Dialog3DBase>().SelectMany(static stage => stage.roots[Slot].Transform.Children.ToArray()).Select(static who => who.Object.Name)];

    [Fact]
    public void Only_the_last_character_that_was_asked_for_stands_beside_a_text()
    {
        EnterGarden();
        Dialog3DModelExport.ShowModelAndPlayerAnimation(1, Hazel, "Talk");
        Dialog3DModelExport.ShowModelAndPlayerAnimation(1, Basil, "Talk");
        Person.WaitUntil("somebody is there", static () => OnStage().Count > 0);
        // The model asked for first may arrive late, and would stand here too if it weren't
        // dropped.
        Person.Wait(3);
        Assert.Equal(["Basil"], OnStage());
        Assert.Equal(default, Scenes.FindAll<Dialog3DBase>().Single().roots[Slot].Transform.Children[0].LocalPosition);   // and has no wish to go elsewhere
        Dialog3DModelExport.SetVisible(1, false);
        Assert.False(Scenes.FindAll<Dialog3DBase>().Single().roots[Slot].Transform.Children[0].Object.ActiveSelf);
        Assert.Equal([], Errors);
    }

    [Theory]
    [InlineData(200, 40)]
    [InlineData(24, 0)]   // little more than a dot
    public void A_name_glides_to_its_line_and_fits_there(float width, float height)
    {
        EnterGarden();
        Run("require('signature'):open(1)");
        Person.Wait(0.6f);
        var middle = Person.PlaceOf("Paper/Field");
        var half = new Vector2(width, height) / 2;
        Person.Drag(middle - half, middle + half, 0.3f);
        Person.WaitUntil("the name is written", static () => Scenes.FindAll<SignatureCom>().Exists(static pad => pad.signature.Object.ActiveSelf));
        Person.Wait(0.8f);
        var pad = Scenes.FindAll<SignatureCom>().Single();
        var scale = pad.signature.Transform.LocalScale.X;
        // A flat stroke has no height, and a scale got by dividing by it would be infinite or not
        // a number.
        Assert.True(float.IsFinite(scale) && scale > 0);
        // The stroke's share of the window, times the width and scale of the signature, is how
        // wide the name lies on its line.
        if (height > 0) Assert.InRange(width / Screen.Width * pad.signature.Rect.Width * scale, pad.check_rect.X * 0.5f, pad.check_rect.X * 1.1f);   // the first steps of a finger don't count
        Assert.True(Vector3.Distance(pad.check_pos.Position, pad.signature.Transform.Position) < 0.05f);
        Assert.Equal([], Errors);
    }
}
