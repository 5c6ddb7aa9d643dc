/*
 * Checks the pictures that are taken of characters on small stages of their own and shown in the
 * interface. Requests go to GetPicsService directly or through the functions that scripts call,
 * and they finish some time later, so the tests let the game go on until the picture is there.
 * They then look at the texture, at who is active on the stage, and at whether stages and textures
 * are gone once they are no longer needed.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using Xunit;

namespace Tests.Gardens;

/// <summary>Characters on pictures of the interface.</summary>
public class PortraitTests : GameTest
{
    [Fact]
    public void One_character_at_a_time_stands_for_its_picture()
    {
        var portraits = GetPicsService.Instance;
        // A character keeps its texture: asking for 2004 again below must give this same object,
        // although 2002 was shown in between and Tansy was switched off for it.
        var first = Await(portraits.NameGetTex(2004, "Idle", Vector3.Zero));
        Assert.NotSame(first, Await(portraits.NameGetTex(2002, "Wave", Vector3.Zero)));
        var (tansy, basil) = (portraits.GetGameObject("Tansy")!, portraits.GetGameObject("Basil")!);
        Assert.Equal((false, true), (tansy.ActiveSelf, basil.ActiveSelf));
        Assert.Same(first, Await(portraits.NameGetTex(2004, "Idle", Vector3.Zero)));
        Assert.Same(tansy, portraits.GetGameObject("Tansy"));

        portraits.DestroyGetPics();
        // An unknown id gives null and one logged error, not an exception.
        Assert.Null(Await(portraits.NameGetTex(99999, "Idle", Vector3.Zero)));
        Assert.Equal(["TableTask is null id: 99999"], Errors);
    }

    [Fact]
    public void Who_was_asked_for_last_stays_and_does_again_what_it_should()
    {
        var portraits = GetPicsService.Instance;
        // Tansy is switched off while 2002 is shown, so the third round checks that she takes up
        // her pose again when she comes back.
        foreach (var id in new[] { 2004, 2002, 2004 })
        {
            Await(portraits.NameGetTex(id, "Sit", Vector3.Zero));
            Person.Wait(0.1f);
        }
        Assert.Equal("Sit", Does("Tansy"));

        // This request isn't awaited before the next one is made. When it finishes late, it must
        // not push aside Basil, who was asked for after it.
        var late = portraits.NameGetTex(2003, "Sit", Vector3.Zero);
        portraits.InitMode(2002, "Happy", Vector3.Zero);
        Await(late);
        Person.Wait(0.1f);
        Assert.Equal((true, "Happy"), (portraits.GetGameObject("Basil")!.ActiveSelf, Does("Basil")));
        Assert.Null(AgentService.Instance.GetAgent("Basil"));   // nobody who lives in a garden

        string Does(string name) => portraits.GetGameObject(name)!.GetBelow<Animator>()!.Layers[0].State.Name;
    }

    [Fact]
    public void Scripts_show_characters_by_their_template_or_their_row()
    {
        var photo = new SceneObject("Photo", PanelService.PanelRoot!.Transform, rectangle: true);
        // Scripts address the image by the number of its window, so the object has to be added as
        // a window before the calls below.
        var (image, id) = (photo.Add<RawImage>(), PanelService.Instance!.AddWindow(photo, 0));
        image.Rect.Size = new Vector2(120, 90);
        // The coin is set first, so the picture of the dog has to replace the texture and whatever
        // part of it UvRect had picked.
        Run($"UIImageExport.SetName({id}, 'coin', false) UIImageExport.Set3DSprite({id}, 'people/Dog', 'Idle', 1, 0, 0, 0)");
        Assert.Equal((120, 90, new Vector4(0, 0, 1, 1)), (image.Texture?.Width, image.Texture?.Height, image.UvRect));   // all of it, in the size of the image
        var dog = image.Texture;
        var camera = Camera.All.Single(static camera => camera.Object.GetAbove<GetPicsTexture>() is not null).Transform;
        var before = camera.Position;
        // The camera is moved away, and the next request has to bring it back to where it stood
        // for the dog.
        GetPicsService.Instance.SetCameraPos(new Vector3(0, 9, 0), default, Vector3.One);   // as a dance does
        Run($"UIImageExport.Set3DSprite({id}, 2004, 'Idle', {{ x = 0, y = 0, z = 0 }}, 3)");
        Person.WaitUntil("the other one is shown", () => image.Texture != dog);
        Assert.Equal(before, camera.Position);

        photo.Add<UISkeletonOrImage>();
        // Another function asks for the same template and must get the texture that is already
        // there.
        Run($"UISkeletonOrImageExport.Set3DImage({id}, 'people/Dog', 'Idle', 0, 0, 0)");
        Assert.Same(dog, image.Texture);
        Assert.Empty(Errors);
    }

    [Fact]
    public void After_the_journey_to_the_next_garden_nobody_draws_its_crew_any_more()
    {
        EnterGarden();
        Run("require('events').raise('StartGardenTransition', 1)");
        // Seeing one stage first matters: without it, the count of 0 at the end would also hold if
        // no picture had ever been taken.
        Person.WaitUntil("the crew stands for its pictures", () => Person.Sees("Boat") && Stages == 1);
        Person.WaitUntil("the journey is over", () => !Person.Sees("Boat"));
        Assert.Equal(0, Stages);
    }

    /// <summary>
    /// Counts anew at each use, by the cameras that stand below a GetPicsTexture.
    /// </summary>
    static int Stages => Camera.All.Count(static camera => camera.Object.GetAbove<GetPicsTexture>() is not null);

    [Fact]
    public void The_player_s_character_glows_on_the_portrait_of_its_fame()
    {
        var photo = new SceneObject("Fame", PanelService.PanelRoot!.Transform, rectangle: true);
        var (image, id) = (photo.Add<RawImage>(), PanelService.Instance!.AddWindow(photo, 0));
        var level = GameQualityLevel.Instance.GetQualityLevel();
        // Called twice on purpose: there still has to be one stage with one Tansy on it.
        Run($"PopularityExport.InitMakeUpBase({id}) PopularityExport.InitMakeUpBase({id})");
        Assert.False(image.Enabled);
        Person.WaitUntil("the portrait is there", () => image.Enabled);
        var stage = Scenes.FindAll<PopularityMakeupBase>().Single();
        Assert.Equal(["Tansy"], stage.roleParent!.Children.ToArray().Select(static who => who.Object.Name));
        // Taking the portrait must leave the quality level as it was before.
        Assert.Equal(level, GameQualityLevel.Instance.GetQualityLevel());

        Run("PopularityExport.RelasePopularityMakeupBase()");
        // The image still refers to its texture after the release, so the test can see that the
        // texture itself was destroyed.
        Assert.True(!stage.Alive() && image.Texture!.IsDestroyed);
        Assert.Empty(Errors);
    }

    static Texture? Await(Task<Texture?> picture)
    {
        Person.WaitUntil("the picture is taken", () => picture.IsCompleted);
        // The task is complete by now, so reading its result doesn't block; if it failed, its
        // exception is thrown here and ends the test.
        return picture.Result;
    }
}
