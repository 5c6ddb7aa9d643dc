/*
 * Plays groups of staged animations on a thing with three parts and checks their order, their end
 * and the places the parts are left in. The constructor builds the thing switched off; a test adds
 * animations with Add, switches the thing on and starts a group with Play. Animations are found by
 * where they hang: each group is a child of "animations", and each animation has an object of its
 * own in it. The list "told" gathers the start and end of what was played.
 */
using System.Numerics;
using Engine.Drawing;
using Tests.Engine;
using Xunit;

namespace Tests.Ui;

/// <summary>A thing of three parts that are staged.</summary>
public class StagingTests : WorldTest
{
    readonly SceneObject thing;
    readonly SceneObject[] parts;
    readonly List<string> told = [];
    readonly DTAnimMgr stage;

    public StagingTests()
    {
        // It stays off while it is being built, so that its components wake when parts, groups and
        // settings are in place.
        thing = new SceneObject("Thing") { ActiveSelf = false };
        var whole = new SceneObject("Whole", thing.Transform);
        parts = [.. Enumerable.Range(0, 3).Select(i => new SceneObject($"Part {i}", whole.Transform))];
        foreach (var part in parts) part.Add<StagePart>();
        stage = thing.Add<DTAnimMgr>();
        _ = new SceneObject("animations", thing.Transform);
    }

    T Add<T>(string group) where T : DTAnim, new()
    {
        var groups = thing.Transform.Find("animations")!;
        // A group is made when first asked for and used again afterwards, so several animations
        // can share a name.
        var place = groups.Find(group) ?? new SceneObject(group, groups).Transform;
        var animation = new SceneObject(typeof(T).Name, place).Add<T>();
        animation.target = thing.Transform.Find("Whole");
        return animation;
    }

    void Play(string group) => stage.Play(group, new() { param = group, OnStart = text => told.Add("start " + text), OnComplete = text => told.Add("end " + text) });

    [Fact]
    public void Parts_drop_into_place_one_after_another()
    {
        var drop = Add<DTAnimMove>("Come");
        drop.delay = 0.5f;
        thing.ActiveSelf = true;
        Play("Come");
        // One sign for each part: "-" is hidden, "v" is above its place, "_" has landed.
        string Shown() => string.Concat(parts.Select(static part => !part.ActiveSelf ? '-' : part.Transform.Position.Y > 0.001f ? 'v' : '_'));
        var seen = new List<string>();
        for (var frame = 0; frame < 70; frame++)
        {
            Step();
            // Keeps a line when it differs from the last, so the list tells the order of changes
            // and not the number of frames.
            if (seen.Count == 0 || seen[^1] != Shown()) seen.Add(Shown());
        }
        // The two lines taken out may or may not turn up between the others; the test does not
        // depend on them.
        Assert.Equal(["---", "v--", "vv-", "_v-", "_vv", "__v", "___"], seen.Where(static line => line is not ("vvv" or "_v_")).ToList());
        Assert.Equal(["start Come", "end Come"], told);
    }

    [Fact]
    public void A_group_ends_with_the_last_of_its_animations_that_play()
    {
        Add<DTAnimScale>("Grow").duration = 1;
        Add<DTAnimRotate>("Grow").endAngle = new Vector3(0, 0, 90);
        // An animation whose object is off does not take part, and must not keep the group from
        // ending.
        Add<DTAnimScale>("Grow").Object.ActiveSelf = false;
        thing.ActiveSelf = true;
        Play("Grow");
        Step(60);
        // After one second the group still plays; the end is told within the next twenty frames.
        Assert.Equal(["start Grow"], told);
        Step(20);
        Assert.Equal(["start Grow", "end Grow"], told);
        Assert.Equal(1, parts[2].Transform.LocalScale.X, 0.001f);
    }

    [Fact]
    public void Without_a_name_the_usual_group_plays_alone()
    {
        Add<DTAnimSetTransform>("Shift").position = Vector3.UnitX;
        Add<DTAnimSetTransform>("Rise").position = Vector3.UnitY;
        stage.defaultAnim = thing.Transform.Find("animations/Rise");
        thing.ActiveSelf = true;
        Play("");
        // The part moved by Rise alone. Had Shift played too, X would not be 0. No Step is needed,
        // since this animation sets its values at once.
        Assert.Equal(Vector3.UnitY, parts[0].Transform.LocalPosition);
    }

    /// <summary>What rests as "SelectIdle" begins it anew whenever it ends.</summary>
    [Fact]
    public void A_thing_that_rests_without_a_motion_rests()
    {
        var moves = new SceneObject("Moves", thing.Transform).Add<PrefabAnimationDT>();
        moves.data.states.Add(new() { name = "Rest" });
        moves.data.parameters.Add(new() { parameter = PrefabAnimation.PARAMETER_SELECTIDLE, state = "Rest" });
        thing.ActiveSelf = true;
        // That Play returns at all is part of the check: a state ending at once and begun anew
        // each time would go on without end.
        Assert.True(moves.Play(PrefabAnimation.PARAMETER_SELECTIDLE));
    }

    [Fact]
    public void A_play_begins_from_how_the_parts_were_found()
    {
        var move = Add<DTAnimSetTransform>("Shift");
        (move.position, move.scale) = (Vector3.UnitX, Vector3.One);
        thing.ActiveSelf = true;
        // The values are added to what was found at first: position 0 + 1 and scale 1 + 1. Adding
        // to the result of the first play would give 2 and 3.
        for (var i = 0; i < 2; i++) Play("Shift");
        Assert.Equal((Vector3.UnitX, new Vector3(2)), (parts[0].Transform.LocalPosition, parts[0].Transform.LocalScale));
        Assert.Equal(["start Shift", "end Shift", "start Shift", "end Shift"], told);
        thing.ActiveSelf = false;
        thing.ActiveSelf = true;
        // Switching the thing off and on before a reset must leave no error behind.
        stage.Reset();
        Assert.Empty(Errors);
    }

    [Fact]
    public void Sprites_fade_in()
    {
        var sprite = parts[1].Add<SpriteRenderer>();
        Add<DTAnimFade>("Appear").relative = false;
        thing.ActiveSelf = true;
        Play("Appear");
        // The sprite is clear as soon as Play returns, before any frame, so it does not flash up
        // at full strength. The other two parts have no sprite.
        Assert.Equal(0, sprite.Color.A);
        Step(20);
        Assert.Equal(Color.White, sprite.Color);
    }
}
