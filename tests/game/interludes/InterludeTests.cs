/*
 * Plays a sample scene of the story and checks that each panel at which it pauses can be answered,
 * dismissed or left, with the garden in order afterwards. Play starts the scene, calls the given
 * action at each standstill and returns which panels were seen, while IsThePlayers checks that
 * control is back with the player. The scene is looked up in GameCinematicService, and the lookup
 * gives null once it is over. One test pauses the scene itself and takes a photograph instead.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Interludes;

/// <summary>Scenes of the story stop until the player has answered on a panel.</summary>
public class InterludeTests : GameTest
{
    static readonly string[] Answers = ["Answer", "Ok", "Sheet/Take", "Touch"];

    /// <summary>What is seen of the panels for which the scene stops, in their order.</summary>
    static readonly string[] Panels =
    [
        "Sheet/Paragraph", "Sheet/Glass", "Sheet/Answers", "Sheet/Answers", "Sheet/Answers", "Paper/Field", "Sheet/Cards", "Sheet/Before", "Sheet/Before", "Sheet/Field", "Sheet/Cover",
    ];

    static FSequence? Scene => GameCinematicService.Instance.Find(GameCinematicService.Instance.MainCinematicId);

    public InterludeTests() => EnterGarden();

    static void Answer()
    {
        if (Array.Find(Answers, Person.Sees) is { } answer) Person.Click(answer);
    }

    /// <summary>Plays the scene that has all panels. Whenever it stands still, the player does something.</summary>
    /// <returns>What it has stopped for.</returns>
    static List<string?> Play(Action act)
    {
        // The time starts at -1, which no scene time equals, so that a stop at 0 counts too.
        var (stops, last) = (new List<string?>(), -1f);
        Assert.True(GameCinematicExport.PlayMainCinematic(0, "samples/Interludes", 2, false) > 0);
        Person.WaitUntil("the scene is over", () =>
        {
            if (Scene is not { IsPaused: true } scene) return Scene is null;
            Person.Wait(0.5f);   // the panel arrives, or the scene goes on from the last one
            if (!scene.IsPaused) return false;
            // One stop may need several rounds of act. It is noted only when the scene's time has
            // changed since the last round, and as null when none of the Panels is in sight.
            if (scene.CurrentTime != last) stops.Add(Panels.FirstOrDefault(Person.Sees));
            last = scene.CurrentTime;
            act();
            return false;
        }, 200);
        return stops;
    }

    void IsThePlayers()
    {
        Person.WaitUntil("the hall is there again", static () => Person.Sees("Levels") && !Person.Sees("Skip"));
        Person.Wait(1);
        Assert.False(GameCinematicExport.prevent_Recover);
        Assert.True(WorldInputManager.Instance!.worldController.CanOperation);
        Assert.True(AgentService.Instance.MainAgent!.Object.ActiveInHierarchy);
        Assert.Equal([], Panels.Where(Person.Sees));
        Assert.Equal([], Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_panel_lets_the_story_go_on(bool isImpatient)
    {
        var stops = Play(() =>
        {
            if (isImpatient) Press(Key.Escape);
            else Answer();
        });
        Assert.Equal(Panels, stops);
        IsThePlayers();
    }

    [Fact]
    public void Who_the_player_has_chosen_walks_in_the_garden()
    {
        const int tansy = 2004, second = 2021;
        var hair = MakeUpService.Instance.GetMakeUpData(tansy).hair;
        Play(() =>
        {
            if (Person.Reads().Contains("Who is coming?")) Person.Click("Sheet/After");
            Answer();
        });
        IsThePlayers();
        Assert.Equal(second, PlayerController.Instance.PlayerDataService.RealRoleId);
        Assert.NotEqual(hair, MakeUpService.Instance.GetMakeUpData(tansy).hair);
        var walker = AgentService.Instance.MainAgent!;
        var from = walker.Transform.Position;
        // The goal is far from wherever the walker stands: right of -4 it is -8, more than 4 away,
        // otherwise -1, at least 3 away. Either is well beyond the 0.3 that counts as walking.
        walker.MoveInClickFloor(new(from.X > -4 ? -8 : -1, 0, 1), "Walk");
        Person.WaitUntil("they walk", () => System.Numerics.Vector3.Distance(walker.Transform.Position, from) > 0.3f);
    }

    [Fact]
    public void A_photograph_finds_all_eyes_open_and_leaves_everybody_where_they_were()
    {
        var (shoot, who) = (PhotoShoot.Current, AgentService.Instance.MainAgent!);
        Transform[] moved = [who.Transform, WorldInputManager.Instance!.worldController.Transform];
        List<(Vector3, Quaternion)> Places() => [.. moved.Select(static thing => (thing.Position, thing.Rotation))];
        Assert.True(GameCinematicExport.PlayMainCinematic(0, "samples/Interludes", 2, false) > 0);
        Person.Wait(0.5f);
        Scene!.Pause();
        shoot.NpcInfos.Clear();
        shoot.NpcInfos.Add(new(who.npcName, [new(-2, 0, 0), new(-3, 0, 0), new(-4, 0, 0)], [180, 90, 0], ["Happy", "Idle", "Wave"]));
        var before = Places();
        shoot.Begin();
        for (var i = 0; i < 3; i++) shoot.Pose(i);
        Person.Wait(0.1f);
        // Without this, the comparison at the end would hold even if the poses had moved nobody.
        Assert.NotEqual(before, Places());

        var face = who.Object.GetBelow<Expression>()!;
        // Eyes is set before the picture is taken, so the zeros asked for below must come from the
        // shoot itself.
        face.Eyes = 1;
        shoot.Take();
        var shut = new List<float>();
        Person.WaitUntil("it is taken", () =>
        {
            // Notes the largest value on any part of the body at each look while the camera is on.
            // The wait ends as soon as the camera is off, so one that didn't come on leaves the
            // list empty.
            if (shoot.photoCamera!.ActiveSelf) shut.Add(who.Object.GetAllBelow<SkinnedMeshRenderer>().Max(static part => part.Shape("biyan")));
            return !shoot.photoCamera.ActiveSelf;
        });
        Assert.NotEmpty(shut);
        Assert.All(shut.Skip(1), static amount => Assert.Equal(0, amount));   // the first is from before the flash
        shoot.End();
        Assert.Equal(before, Places());
    }

    [Fact]
    public void Whoever_leaves_at_a_panel_finds_the_garden_as_it_was()
    {
        var role = PlayerController.Instance.PlayerDataService.RealRoleId;
        for (var stop = 1; stop <= Panels.Length; stop++)
        {
            // A copy for each round, as the action counts it down. With 3, the first two stops
            // give 2 and 1 and the scene plays on from its current frame without an answer; the
            // third gives 0 and skips the rest.
            var left = stop;
            Play(() =>
            {
                if (--left > 0 && Scene is { } scene) scene.Play(scene.CurrentFrame);   // on to the next one, whatever is still open
                else GameCinematicExport.SkipMainToFrameEnd();
            });
            IsThePlayers();
        }
        Assert.Equal(role, PlayerController.Instance.PlayerDataService.RealRoleId);
    }
}
