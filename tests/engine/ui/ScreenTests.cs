/*
 * Builds a screen from markup, copies it twice and works the copy by pointer, to see that its
 * button, slider, handle and font came through. Write, Build and Load must run in this order,
 * since Load takes what Build made.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Content;
using Xunit;

namespace Tests.Engine.Ui;

public class ScreenTests : ContentTest
{
    [Fact]
    public void A_screen_from_markup_works_and_so_does_its_copy()
    {
        Write("templates/Screen.xml", """
            <Rect>
              <Canvas/>
              <Rect name="Play" position="0, 100" size="200, 80">
                <Image color="#40c040"/>
                <Button pressedColor="#808080" face="Play"/>
                <Rect name="Label" anchor="fill"><Text content="Play" font="title" fontSize="40" align="middleCenter"/></Rect>
              </Rect>
              <Rect name="Volume" size="200, 40">
                <Image/>
                <Slider handle="Volume/Handle" maxValue="10" value="4"/>
                <Rect name="Handle" size="20, 0"><Image color="#ff0000"/></Rect>
              </Rect>
            </Rect>
            """);
        Assert.Equal("", Mistakes(Build()));
        new SceneObject("Camera").Add<Camera>();
        // A copy of a copy still has to find its own handle, which the markup names by path.
        var screen = Assets.Load<SceneObject>("Screen")!.Copy().Copy();

        var clicks = 0;
        screen.Transform.Find("Play")!.Get<Button>()!.Clicked += () => clicks++;
        var middle = Screen.Size / 2;
        Input.Post(new InputEvent(InputKind.PointerDown, middle + new Vector2(0, 100)));
        Input.Post(new InputEvent(InputKind.PointerUp, middle + new Vector2(0, 100)));
        // The slider is 200 wide around the middle, so 60 to the right is (60 + 100) / 200 = 0.8
        // of it, and 0.8 of 10 is 8. The press alone sets it.
        Input.Post(new InputEvent(InputKind.PointerDown, middle + new Vector2(60, 0)));
        Step();

        Assert.Equal(1, clicks);
        Assert.Equal(8, screen.Transform.Find("Volume")!.Get<Slider>()!.Value, 0.01f);
        Assert.Equal(0.8f, ((RectTransform)screen.Transform.Find("Volume/Handle")!).AnchorMin.X, 0.01f);
        Assert.Equal("Title", screen.Transform.Find("Play/Label")!.Get<Text>()!.Font.Name);
        Assert.Empty(Errors);
    }
}
