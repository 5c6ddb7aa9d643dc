/*
 * Renders views of a place and checks their pixels, their texture and what they leave behind in
 * the world, then checks that a landmark heeds the window's shape. The picture tests stretch a
 * Vista over a canvas, name its place and call Look for the picture; Step lets frames pass where
 * something settles only later.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Engine.Ui;

public class VistaTests : PictureTest
{
    [PictureFact]
    public void A_place_becomes_a_picture_and_leaves_the_world()
    {
        Assets.Steady = true;
        var canvas = new SceneObject("Canvas", rectangle: true).Add<Canvas>();
        var view = new SceneObject("View", canvas.Transform, rectangle: true).Add<Vista>();
        view.Rect.Stretch();
        view.Place = "places/Orchard";
        var picture = Look();
        // Rows count from the bottom, so 97 is in the sky and 4 on the lawn.
        var (sky, lawn) = (picture[50, 97], picture[40, 4]);
        Assert.True(sky.B - lawn.B > 0.15f && lawn.G > lawn.B, $"There is {sky} above {lawn}.");   // at any hour
        Assert.Empty(Scenes.FindAll<Light>(inactiveToo: true));

        Screen.Resize(200, 100);
        Look();
        // One look after the resize the texture still has its old width; it follows once the steps
        // have passed.
        Assert.Equal(100, view.Texture!.Width);   // it may go on changing
        Step(40);
        Assert.Equal(200, view.Texture!.Width);

        view.Object.ActiveSelf = false;
        Assert.Null(view.Texture);
        view.Object.ActiveSelf = true;
        Look();
        Assert.NotNull(view.Texture);
    }

    [PictureFact]
    public void What_lies_softly_behind_a_dialog_follows_a_place_into_a_window_of_another_shape()
    {
        Assets.Steady = true;
        var canvas = new SceneObject("Canvas", rectangle: true).Add<Canvas>();
        var view = new SceneObject("View", canvas.Transform, rectangle: true).Add<Vista>();
        view.Rect.Stretch();
        view.Place = "places/Orchard";
        var dialog = new SceneObject("Dialog", canvas.Transform, rectangle: true).Add<Canvas>();
        (dialog.OverridesSorting, dialog.SortingOrder) = (true, 10);
        dialog.Object.Rect.Stretch();
        var behind = new SceneObject("Behind", dialog.Transform, rectangle: true).Add<Backdrop>();
        behind.Rect.Stretch();
        Screen.Resize(60, 200);
        Step(40);
        // Taken in a tall window of 60 by 200. The window then turns wide, so the backdrop must
        // follow the view to show sky at the top.
        behind.Take(1, 1);
        Screen.Resize(200, 100);
        Step(80);
        var sky = Look()[100, 98];   // the middle of the old picture has none
        Assert.True(sky.B > sky.G, $"There is {sky} at the top.");
    }

    [PictureFact]
    public void A_place_with_an_hour_of_its_own_changes_no_day()
    {
        Assets.Steady = true;
        Day.Hour = 11;
        var canvas = new SceneObject("Canvas", rectangle: true).Add<Canvas>();
        var view = new SceneObject("View", canvas.Transform, rectangle: true).Add<Vista>();
        view.Rect.Stretch();
        view.Place = "places/Bigbg01";
        Look();
        Assert.NotNull(view.Texture);
        Assert.Equal(11, Day.Hour, 0.1f);
    }

    [Theory]
    [InlineData(200, 100, true)]
    [InlineData(100, 200, false)]
    public void A_landmark_stays_out_of_windows_that_would_cut_it_off(int width, int height, bool isThere)
    {
        Screen.Resize(width, height);
        // Inactive until From is set, so the component first wakes with its limit in place.
        var mill = new SceneObject("Mill") { ActiveSelf = false };
        mill.Add<WindowShape>().From = 1.5f;
        mill.ActiveSelf = true;
        // 200 / 100 is 2, above 1.5, and the mill shows; 100 / 200 is 0.5, and it is gone although
        // ActiveSelf was just set to true.
        Assert.Equal(isThere, mill.ActiveInHierarchy);
    }
}
