/*
 * Checks where speech bubbles place themselves, and how skins, fades and the alarm clock change
 * what is seen. The bubble tests share a sequence: name the camera "UICamera", build bubbles with
 * the Bubble helper, raise POPUPCHAT_UPDATE_POSITION with the speaker's place, and step some
 * frames before measuring. Speaker places travel in world coordinates and faces in screen pixels,
 * while most checks are made in canvas units, hence the many conversions. FindFaces is set on the
 * controller type, so it is shared by the bubbles of a test.
 */
using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using Tests.Engine.Ui;
using Vxf.UI;
using Xunit;

namespace Tests.Ui;

public class WidgetTests : UiTest
{
    /// <summary>
    /// The columns are the speaker's place, the wished side, and the signs of the direction in
    /// which the bubble should open. With side 0 it opens towards the middle, so a speaker at 300
    /// gets it on the left; side 2 puts it on the right even there. At 950 the upper edge at 960 is
    /// too near, and the bubble opens downwards.
    /// </summary>
    [Theory]
    [InlineData(300, 0, 0, -1, 1)]
    [InlineData(-300, 0, 0, 1, 1)]
    [InlineData(300, 0, 2, 1, 1)]
    [InlineData(-300, 950, 0, 1, -1)]
    public void A_speech_bubble_opens_to_where_there_is_room(float x, float y, int side, int sideX, int sideY)
    {
        Eye.Object.Name = "UICamera";
        var chat = Bubble(7);

        var place = Canvas.Transform.ToWorld(new Vector3(x, y, 0));
        // The second event is meant for bubble 8 and carries another x. Bubble 7 has to ignore it,
        // or it would end up near 99.
        foreach (var id in new[] { 7, 8 })
            GameEventManager.Instance.RaiseEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, new GameEventDefine.PopupChatUpdatePositionEventArgs { id = id, x = id == 7 ? place.X : 99, y = place.Y, dir = side });
        Step(3);
        var half = chat.bg!.Rect.Size / 2;
        // The background takes exactly the size of the arranged text, so its half size can serve
        // for the expected place.
        Assert.Equal(chat.label!.Arranged.Size / 2, half);
        var at = Canvas.Transform.ToLocal(chat.all!.Transform.Position);
        Assert.Equal(x + half.X * sideX, at.X, 0.1f);
        // The centre lies half a bubble away from the speaker, but the top may not pass the canvas
        // edge at 960.
        Assert.Equal(Math.Min(y + half.Y * sideY, 960 - half.Y), at.Y, 0.1f);
    }

    /// <summary>
    /// Each face is 30 in radius and near the speaker, who is at the middle of the canvas. The
    /// wished side is the one the face is on, so the bubble must give way by itself.
    /// </summary>
    [Theory]
    [InlineData(60, 30)]
    [InlineData(-60, 30)]
    [InlineData(10, 40)]
    public void A_speech_bubble_hides_no_face(float x, float y)
    {
        Eye.Object.Name = "UICamera";
        var chat = Bubble(7);
        chat.raised = 150;
        var scale = Canvas.PixelsPerUnit;
        var speaker = Canvas.Transform.ToWorld(Vector3.Zero);
        var head = Eye.WorldToScreen(Canvas.Transform.ToWorld(new Vector3(x, y, 0)));
        PopChatTextController.FindFaces = faces => faces.Add(new SeenFace(new Vector2(head.X, head.Y), 30 * scale, 1));
        GameEventManager.Instance.RaiseEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, new GameEventDefine.PopupChatUpdatePositionEventArgs { id = 7, x = speaker.X, y = speaker.Y, dir = x < 0 ? 1 : 2 });
        Step(3);
        var at = Canvas.Transform.ToLocal(chat.all!.Transform.Position);
        // Per axis this is the gap between the face's centre and the bubble's edge; one axis with
        // a gap of 30 is enough to keep clear. A centre 100 above the face with a half height of
        // 20 leaves 80. The 29.9 allows for rounding.
        var free = Vector2.Abs(new Vector2(at.X - x, at.Y - y)) - chat.bg!.Rect.Size / 2;
        Assert.True(MathF.Max(free.X, free.Y) >= 29.9f, $"the bubble at {at.X:0}, {at.Y:0} lies over the face");
        var tail = Canvas.Transform.ToLocal(chat.point!.Transform.Position);
        // The tail is measured the same way, though its width is left out and half its height is
        // taken off.
        Assert.True(MathF.Max(MathF.Abs(tail.X - x), MathF.Abs(tail.Y - y) - chat.point.Rect.Size.Y / 2) >= 29.9f, $"its tail at {tail.X:0}, {tail.Y:0} lies over the face");
    }

    [Fact]
    public void Where_there_is_no_room_above_a_speaker_the_bubbles_tail_ends_at_the_side_of_the_head()
    {
        const float below = 40, radius = 30;
        Eye.Object.Name = "UICamera";
        var chat = Bubble(7);
        chat.besideHead = 200;
        // The head point is 20 below the canvas edge, which leaves no room for a bubble above. The
        // face's centre is 40 lower, at 900, and below and radius are sent in pixels, so they are
        // multiplied by the scale.
        var (head, scale) = (new Vector2(0, 940), Canvas.PixelsPerUnit);
        var speaker = Canvas.Transform.ToWorld(new Vector3(head, 0));
        GameEventManager.Instance.RaiseEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, new GameEventDefine.PopupChatUpdatePositionEventArgs { id = 7, x = speaker.X, y = speaker.Y, below = below * scale, radius = radius * scale });
        Step(3);
        var tail = chat.point!.Transform;
        // The tail's tip is its lower end in its own space. Going through ToWorld takes its
        // rotation along, so the check holds for a tail that points sideways.
        var end = Canvas.Transform.ToLocal(tail.ToWorld(new Vector3(0, -chat.point.Rect.Size.Y / 2, 0))).AsVector2();
        Assert.Equal(radius, Vector2.Distance(end, head - below * Vector2.UnitY), 8f);
    }

    [Fact]
    public void Of_two_speech_bubbles_that_meet_the_older_one_goes_until_it_speaks_again()
    {
        Eye.Object.Name = "UICamera";
        var (older, younger, far) = (Bubble(1, width: 900), Bubble(2, width: 900), Bubble(3));   // there is no room for both
        void Speak(int id, float y)
        {
            var place = Canvas.Transform.ToWorld(new Vector3(0, y, 0));
            GameEventManager.Instance.RaiseEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, new GameEventDefine.PopupChatUpdatePositionEventArgs { id = id, x = place.X, y = place.Y });
        }
        // A bubble that had to go is not switched off but moved far to the side, so its x tells
        // whether it can be seen.
        bool[] Seen() => [.. new[] { older, younger, far }.Select(chat => chat.all!.Transform.Position.X < UITips.REMOTE_DISTANCE / 2)];

        Speak(1, 0);
        Speak(2, 10);
        Speak(3, -600);
        Step(3);
        Assert.Equal([false, true, true], Seen());

        // At 500 the older bubble would no longer meet the younger, but a new position alone does
        // not bring it back. Switching it off and on does, as that is how it speaks again.
        Speak(1, 500);
        Step();
        Assert.Equal([false, true, true], Seen());

        older.Object.ActiveSelf = false;
        older.Object.ActiveSelf = true;
        Step(3);
        Assert.Equal([true, true, true], Seen());
    }

    [Fact]
    public void A_speech_bubble_makes_way_for_another_and_for_what_comes_to_be_looked_for()
    {
        Eye.Object.Name = "UICamera";
        var (older, younger) = (Bubble(1), Bubble(2));
        void Speak(int id, float x, float y)
        {
            var place = Canvas.Transform.ToWorld(new Vector3(x, y, 0));
            GameEventManager.Instance.RaiseEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, new GameEventDefine.PopupChatUpdatePositionEventArgs { id = id, x = place.X, y = place.Y });
        }
        // These bubbles are narrow enough to sit next to each other, so neither may be sent away.
        Speak(1, -40, 0);
        Speak(2, 40, -20);
        Step(3);
        Assert.DoesNotContain([older, younger], static chat => chat.all!.Transform.Position.X > UITips.REMOTE_DISTANCE / 2);

        var thing = Eye.WorldToScreen(younger.all!.Transform.Position).AsVector2();
        // The sought thing is put right under the middle of the younger bubble, which then gets
        // two seconds to move off.
        PopChatTextController.FindFaces = faces => faces.Add(new SeenFace(thing, 20, SeenFace.Sought));
        Step(120);
        var half = younger.bg!.Rect.Size / 2 * Canvas.PixelsPerUnit;
        // Above zero on one axis means that the thing's centre is outside the bubble, here
        // measured in pixels.
        var away = Vector2.Abs(Eye.WorldToScreen(younger.all.Transform.Position).AsVector2() - thing) - half;
        Assert.True(MathF.Max(away.X, away.Y) > 0, "the bubble still hides it");
    }

    /// <summary>
    /// Builds a bubble with its parts. The id goes into the object's name and nowhere else, so that
    /// name ties the bubble to its events. The object stays inactive until the fields are filled,
    /// so the controller wakes with its parts in place.
    /// </summary>
    PopChatTextController Bubble(int id, float width = 300)
    {
        var bubble = Place("PopChatText" + id, 0, 0, 10, 10);
        bubble.ActiveSelf = false;
        var chat = bubble.Add<PopChatTextController>();
        (chat.all, chat.targetPos) = (Place("All", 0, 0, 10, 10, bubble), Place("Speaker", 0, 0, 10, 10));
        (chat.bg, chat.point) = (Make<Image>("Back", 0, 0, 10, 10, chat.all), Make<Image>("Tail", 0, 0, 10, 10, chat.all));
        chat.label = Make<Text>("Text", 0, 0, width, 100, chat.all);
        chat.label.Content = "Hello!";
        bubble.ActiveSelf = true;
        return chat;
    }

    [Fact]
    public void Looks_change_colours_and_gradients()
    {
        var image = Make<Image>("Image", 0, 0, 10, 10);
        var gradient = image.Object.Add<Gradient>();
        var skin = Canvas.Object.Add<UISkin>();
        UISkinData Change(SkinComponentType type, string value) => new() { GameObject = image.Object, type = type, attribute = AttributeType.Color, skinValue = value };
        // Skin 1 changes the image and its gradient. The four colours begin with the upper right
        // and the lower left corner; the last change has one colour instead of four and must leave
        // the gradient alone.
        skin.SkindatasList =
        [
            new() { SkindataList = [Change(SkinComponentType.Image, "ff0000")] },
            new() { SkindataList = [Change(SkinComponentType.Image, "00ff0080"), Change(SkinComponentType.GradientColor, "ff0000;00ff00;ffffff;ffffff"), Change(SkinComponentType.GradientColor, "000000")] },
        ];
        skin.EnableSkinIndex = 1;
        Assert.Equal((0x80, new Color(1, 0, 0), new Color(0, 1, 0)), ((int)MathF.Round(image.Color.A * 255), gradient.TopRight, gradient.BottomLeft));
        // A value of six digits brings full opacity back, so the 0x80 of skin 1 does not linger.
        skin.EnableSkinIndex = 0;
        Assert.Equal(new Color(1, 0, 0), image.Color);
    }

    [Fact]
    public void A_fade_needs_something_to_fade_and_never_overshoots()
    {
        var image = Make<Image>("Image", 0, 0, 10, 10);
        // Without a matching component Begin returns null, and it must not add a graphic of its
        // own to have something to fade.
        Assert.Null(TweenCanvasAlpha.Begin(image.Object, 1, 0, 1));
        Assert.Null(TweenSkeletonAlpha.Begin(image.Object, 1, 0, 1));
        Assert.Single(image.Object.Components.ToArray().OfType<Graphic>());

        var tween = TweenImageAlpha.Begin(image.Object, 1, 0, 0.8f)!;
        // After half a second the curve stands at 2, which would give 0 + 2 * 0.8 = 1.6; the alpha
        // has to stop at the end value of 0.8.
        tween.animationCurve = Curve.Parse("0: 0; 0.5: 2; 1: 1");
        Step(30);
        Assert.Equal(0.8f, image.Alpha, 0.001f);
        Assert.NotNull(TweenCanvasAlpha.Begin(Canvas.Object, 1, 0, 1));
        Step(30);
        Assert.Equal(0.5f, Canvas.Get<CanvasGroup>()!.Alpha, 0.05f);
    }

    [Fact]
    public void An_alarm_clock_shakes_rests_and_shakes_again()
    {
        var clock = Make<Image>("Clock", 0, 0, 10, 10).Object;
        clock.ActiveSelf = false;
        var alarm = clock.Add<UIAlarmClockEffect>();
        (alarm.from, alarm.to, alarm.loops, alarm.repeatDelay) = (new(0, 0, 20), new(0, 0, 340), 4, 1);
        clock.ActiveSelf = true;
        // Squaring Z makes the check independent of the direction of the turn.
        bool IsTurned() => clock.Transform.LocalRotation.Z * clock.Transform.LocalRotation.Z > 1e-6f;
        var turned = new List<bool>();
        // Nine samples, 0.2 seconds apart. The shaking is seen at 0.2 and 0.4, is over by 0.6, and
        // after the rest of one second is seen again at 1.6 and 1.8.
        for (var i = 0; i < 9; i++)
        {
            Step(12);
            turned.Add(IsTurned());
        }
        Assert.Equal([true, true, false, false, false, false, false, true, true], turned);
        clock.ActiveSelf = false;
        clock.ActiveSelf = true;
        // No frame passes in between: switching the clock on must turn it at once.
        Assert.True(IsTurned());
    }
}
