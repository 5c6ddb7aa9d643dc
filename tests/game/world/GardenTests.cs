/*
 * Plays the whole garden through clicks, wheel, keys and scripts, and checks what the player would
 * see. Each test enters the garden first; those that measure the view or the people also skip the
 * opening scene and wait until things are at rest. Services shared by the game give access to the
 * people and the camera, and Person lets time pass until a condition holds. Many tests end by
 * asking that no error was reported on the way.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Navigation;
using Xunit;

namespace Tests.Gardens;

/// <summary>The garden as a player meets it.</summary>
public class GardenTests : GameTest
{
    /// <summary>
    /// Read anew on each use, after EnterGarden has made the main character.
    /// </summary>
    static Agent Walker => AgentService.Instance.MainAgent!;

    /// <summary>
    /// Drops the depth and keeps the pixel position, as a click needs it.
    /// </summary>
    static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToScreen(place) is var screen ? new(screen.X, screen.Y) : default;

    [Fact]
    public void The_main_character_walks_where_the_player_taps()
    {
        EnterGarden();
        var place = Walker.GetWorldPosition() + new Vector3(2, 0, 0.5f);
        Person.Click(OnScreen(place));
        // Both conditions are needed: before the tap has been handled there is no walking goal
        // either, and near the place the walk may still go on.
        Person.WaitUntil("the walk is over", () => Walker.Brain.FindCurrentGoal() is not GoalMoveToPosition && Vector3.Distance(Walker.GetWorldPosition(), place) < 0.3f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_wheel_comes_nearer_and_the_right_button_turns_the_view_without_sending_anybody()
    {
        EnterGarden();
        GameCinematicExport.SkipMainToFrameEnd();
        // The measurements below need a camera at rest.
        Person.Wait(2);
        var (eye, middle) = (Camera.Main!.Transform, Screen.Size / 2);
        var (place, height, way) = (Walker.GetWorldPosition(), eye.Position.Y, eye.Forward);
        Input.Post(new InputEvent(InputKind.Wheel, middle, Wheel: 2));
        Person.Wait(0.5f);
        Assert.InRange(eye.Position.Y, height * 0.7f, height * 0.9f);
        // Coming nearer must not turn the view.
        Assert.True(Vector3.Distance(way, eye.Forward) < 0.05f);

        Input.Post(new InputEvent(InputKind.PointerDown, middle, Input.RightButton));
        Person.Wait(0.1f);
        // One move for each fixed step, 120 pixels in all, so that it arrives as a drag and not as
        // one jump.
        for (var i = 1; i <= 10; i++)
        {
            Input.Post(new InputEvent(InputKind.PointerMove, middle + new Vector2(i * 12, 0), Input.RightButton));
            Person.Wait(Time.FixedStep);
        }
        Input.Post(new InputEvent(InputKind.PointerUp, middle + new Vector2(120, 0), Input.RightButton));
        Person.Wait(1);
        // The distance between two directions of length 1: 0.9 is a turn of about 53 degrees.
        Assert.InRange(Vector3.Distance(way, eye.Forward), 0.1f, 0.9f);
        // Exactly equal, since the right button must not count as a tap on the ground.
        Assert.Equal(place, Walker.GetWorldPosition());
    }

    /// <summary>Those who were visited have their day for themselves again.</summary>
    [Fact]
    public void Somebody_visits_another_one_and_they_talk()
    {
        EnterGarden();
        GameCinematicExport.SkipMainToFrameEnd();
        Gather();
        var (guest, host) = (AgentService.Instance.GetAgent("Willow")!, AgentService.Instance.GetAgent("Clover")!);
        Run("require('chats').hush(false)");   // a guide for new players speaks, too
        // 218 is the group in which the visit takes place; it is asked for again below to see that
        // the guest has left it.
        AgentExport.OnClickAI(218);
        Person.WaitUntil("she has come, and says something", () => Person.Reads().Contains("Were you born old?"), 60);
        // Near enough to talk, but not standing inside each other.
        Assert.InRange(Vector3.Distance(guest.GetWorldPosition(), host.GetWorldPosition()), 0.5f, 2);
        Person.WaitUntil("both do something else", () => guest.GetCurrentAIGroup() != 218 && host.GetCurrentAIGroup() != 0, 60);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Elements_of_the_interface_stay_over_people_and_marked_things()
    {
        EnterGarden();
        var (over, beside) = (new SceneObject("Over", PanelService.PanelRoot!.Transform, rectangle: true), new SceneObject("Beside", PanelService.PanelRoot!.Transform, rectangle: true));
        over.Add<NPCHead>();
        beside.Add<OnClickAiPanel>().ParentRectTransform = PanelService.PanelRoot!.Rect;
        // Scripts know the element by this number.
        var id = PanelService.Instance!.AddWindow(over, 0);
        Assert.False(UIWindowExport.SetNPCHead(id, "0", 0, "Nobody"));
        Assert.Equal(["SetNPCHead can't find target 0 0 Nobody"], Errors);
        Errors.Clear();
        // The largest number of 64 bits, given as text, would not fit a signed one.
        Assert.True(UIWindowExport.SetNPCHead(id, "18446744073709551615", 0, Walker.Object.Name));

        // The walk moves both the character and the camera, so the elements have to follow and can
        // not just be placed once.
        Person.Click(OnScreen(Walker.GetWorldPosition() + new Vector3(2, 0, 0.5f)));
        // The marked place is where the character stands now, and stays there when he walks on.
        GardenService.Instance.currentSelectItem = new Marked(Walker.GetWorldPosition());
        Person.Wait(1);   // the camera goes along
        // Differences in pixels: the character's feet must be more than 50 below the element over
        // him, while the other element must lie on its place to within one pixel.
        var (head, feet) = (OnScreen(Walker.GetWorldPosition()) - Shown(over), OnScreen(GardenService.Instance.currentSelectItem.PointPos) - Shown(beside));
        Assert.True(MathF.Abs(head.X) < 20 && head.Y < -50, $"{head}");
        Assert.True(feet.Length() < 1, $"{feet}");

        // Elements are seen by the interface camera, so their pixels come from it and not from the
        // main one.
        static Vector2 Shown(SceneObject element) => CameraUtil.uiCamera!.WorldToScreen(element.Transform.Position) is var screen ? new(screen.X, screen.Y) : default;
    }

    sealed record Marked(Vector3 PointPos) : IMarkable
    {
        /// <summary>
        /// Only the place matters here, so marking shows nothing.
        /// </summary>
        public void EffectToggle(float value) { }
    }

    [Fact]
    public void After_a_level_the_garden_is_as_it_was()
    {
        EnterGarden();
        KnowAll();
        var cottage = Scenes.FindObject("Cottage");
        // Taken after KnowAll, so that the same people are compared before and after the level.
        var words = Words();
        EnterLevel();
        WaitForMove();
        // The cottage is hidden and not destroyed; the check for the same object below shows that
        // the garden was not built a second time.
        Assert.False(cottage!.ActiveInHierarchy);
        Press(Key.Escape);
        WaitFor("Garden");
        Assert.Same(cottage, Scenes.FindObject("Cottage"));
        Assert.NotNull(AgentService.Instance.MainAgent);
        Assert.Equal(words, Words());
        Assert.Empty(Errors);

        // With what everybody answers a tap.
        static IEnumerable<string> Words() =>
            [.. AgentService.Instance.Agents.Select(static agent => $"{agent.npcName} {agent.Get<InteractWithTouch>()!.aiGroupForInterrupt} {agent.Get<InteractWithTouch>()!.aiUnitForBusy}").Order()];
    }

    [Fact]
    public void The_house_fades_while_the_main_character_is_behind_it()
    {
        EnterGarden();
        var house = Scenes.FindObject("Cottage")!.Get<MeshRenderer>()!;
        var start = Walker.GetWorldPosition();
        Assert.Equal(1, house.Color.A);

        // Warp sets him there at once, so nothing depends on finding a way behind the house.
        Walker.Get<NavAgent>()!.Warp(house.Transform.Position + new Vector3(0, 0, 3.4f));
        Person.WaitUntil("the house has faded", () => house.Color.A is > 0.2f and < 0.31f);
        Assert.Equal(LayerUtil.TagDithering, house.Object.Tag);

        WorldInputManager.Instance!.worldController.IsIncinematic = true;
        Person.WaitUntil("it is whole for whoever looks at something else", () => house.Color.A == 1);
        // He has not moved, so the house fades again only because the scene is over.
        WorldInputManager.Instance.worldController.IsIncinematic = false;
        Person.WaitUntil("it fades again", () => house.Color.A < 1);

        Walker.Get<NavAgent>()!.Warp(start);
        Person.WaitUntil("the house is back", () => house.Color.A == 1);

        Walker.Get<NavAgent>()!.Warp(house.Transform.Position - new Vector3(0, 0, 2.9f));   // before its door, below the roof
        // A fixed wait, because the house staying as it is gives no event to wait for.
        Person.Wait(2);
        Assert.Equal(1, house.Color.A);
        Assert.Equal(LayerUtil.Untagged, house.Object.Tag);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Somebody_between_the_camera_and_the_main_character_fades_but_not_in_a_scene()
    {
        EnterGarden();
        // People do not fade during a scene, and the garden opens with one.
        GameCinematicExport.SkipMainToFrameEnd();
        Gather();
        Person.Wait(2);
        var clover = AgentService.Instance.GetAgent("Clover")!;
        var body = clover.Object.GetBelow<SkinnedMeshRenderer>()!;
        // Keeps Clover from walking off the spot where she is put.
        AgentService.Instance.EnableUpdate = false;
        // Height is taken out so that she stands on the ground, 1.2 from the main character on the
        // way to the camera.
        var toCamera = (Camera.Main!.Transform.Position - Walker.GetWorldPosition()) with { Y = 0 };
        clover.Transform.Position = Walker.GetWorldPosition() + Vector3.Normalize(toCamera) * 1.2f;
        Person.WaitUntil("she has faded", () => body.Color.A < 0.3f);

        WorldInputManager.Instance!.worldController.IsIncinematic = true;
        Person.WaitUntil("she is seen again", () => body.Color.A == 1);
    }

    [Fact]
    public void Whoever_stands_before_the_main_character_steps_aside()
    {
        EnterGarden();
        GameCinematicExport.SkipMainToFrameEnd();
        Gather();
        Person.Wait(2);
        AgentService.Instance.IsQuiet = false;   // something may have come up before the player, and then nobody goes
        var clover = AgentService.Instance.GetAgent("Clover")!;
        foreach (var other in AgentService.Instance.Agents.Where(agent => agent != clover && agent != Walker).ToList()) other.Object.DestroyNow();   // where it is crowded she may find no place
        var (body, place) = (clover.Object.GetBelow<SkinnedMeshRenderer>()!, Walker.GetWorldPosition() + AgentDirection.GetDirection(AgentDirectionType.Camera) * 1.2f);
        clover.Brain.RemoveAllSubgoals();
        // Idling for 60 is longer than both waits of 10, so if she leaves it is to step aside and
        // not for a plan of her own.
        clover.Brain.AddSubgoal(new GoalIdleAction(clover, 60, null));
        clover.SetWorldPosition(place);
        // She stood 1.2 before him; more than 1 away from that spot counts as gone.
        Person.WaitUntil("she has gone", () => Vector3.Distance(clover.GetWorldPosition(), place) > 1, 10);
        Person.WaitUntil("she is seen", () => body.Color.A == 1, 10);
        Assert.Empty(Errors);
    }
}
