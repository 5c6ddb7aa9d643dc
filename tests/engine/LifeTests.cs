/*
 * Pins down the order in which scene objects, components, routines and tasks come to life, run
 * within a frame and end, and how transforms and rectangles follow their parents. Most tests add
 * components that write a word to the shared list Heard whenever the engine calls them, move the
 * world on with Step, and compare the words. Told hands over the list and empties it, so each
 * check sees only what happened since the last one. Failures within a frame are looked up in
 * Errors.
 */
using System.Collections;
using System.Numerics;
using Xunit;

namespace Tests.Engine;

public class LifeTests : WorldTest
{
    /// <summary>
    /// Static, so that nested components and static routines can write to it without knowing the
    /// test. It can be shared because xUnit runs the tests of one class one after another.
    /// </summary>
    static readonly List<string> Heard = [];

    /// <summary>
    /// xUnit makes a new instance for each test, but the static list outlives it.
    /// </summary>
    public LifeTests() => Heard.Clear();

    class Teller : Component
    {
        /// <summary>
        /// Goes before each word without a space, so "a-" gives "a-attach" and tells two components
        /// apart.
        /// </summary>
        [Authored] public string Says = "";
        [Authored] public Teller? Friend;
        /// <summary>
        /// Lacks the attribute, to show that a copy doesn't take such a field along.
        /// </summary>
        public int NotAuthored;

        protected override void OnAttach() => Tell("attach");
        protected override void OnCreate() => Tell("create");
        protected override void OnEnable() => Tell("enable");
        protected override void OnStart() => Tell("start");
        protected override void OnFixedStep() => Tell("fixed");
        protected override void OnUpdate() => Tell("update");
        protected override void OnLateUpdate() => Tell("late");
        protected override void OnDisable() => Tell("disable");
        protected override void OnDestroy() => Tell("destroy");
        protected override void OnDetach() => Tell("detach");

        void Tell(string what) => Heard.Add(Says + what);
    }

    /// <summary>
    /// Tests also call this for its side effect alone, to drop the words of setting up.
    /// </summary>
    static string Told()
    {
        var told = string.Join(' ', Heard);
        Heard.Clear();
        return told;
    }

    [Fact]
    public void A_component_lives_in_order()
    {
        var thing = new SceneObject();
        var teller = thing.Add<Teller>();
        Assert.Equal("attach create enable", Told());
        Step();
        Assert.Equal("start fixed update late", Told());
        // Both changes are heard at once, before the frame. The start that came with the first
        // frame doesn't come again.
        teller.Enabled = false;
        teller.Enabled = true;
        Step();
        Assert.Equal("disable enable fixed update late", Told());
        // Destroying waits for the end of the next frame: until then the component is alive and
        // gets that frame's calls.
        thing.Destroy();
        Assert.True(teller.Alive());
        Step();
        Assert.Equal("fixed update late disable destroy detach", Told());
        Assert.False(teller.Alive());
        // The variable still holds the object; OrNone gives null because it is destroyed.
        Assert.Null(thing.OrNone());
    }

    [Fact]
    public void A_copied_tree_wakes_created_first_and_points_into_itself()
    {
        var template = SceneObject.Blueprint("Pair");
        var a = template.Add<Teller>();
        var below = SceneObject.Blueprint("Below");
        below.Transform.SetParent(template.Transform, keepWorld: false);
        var b = below.Add<Teller>();
        (a.Says, b.Says, a.Friend, a.NotAuthored) = ("a-", "b-", b, 7);
        // Components on a blueprint hear nothing, not even that they were attached.
        Assert.Equal("", Told());

        var copy = template.Copy();

        // Each stage passes through the whole tree before the next begins, so in its create a
        // component can count on all the others being attached.
        Assert.Equal("a-attach b-attach a-create b-create a-enable b-enable", Told());
        Assert.Equal("Pair(Clone)", copy.Name);
        var twin = copy.Get<Teller>()!;
        // The template's Friend is b; the copy's must be the copy of b, not b itself.
        Assert.Same(copy.Transform.Child(0).Get<Teller>(), twin.Friend);
        Assert.Equal(0, twin.NotAuthored);
    }

    [Fact]
    public void An_inactive_object_wakes_when_first_shown_and_children_moved_out_survive()
    {
        // Under an inactive parent a component is attached at once, but create and enable wait
        // until the parent is shown.
        var parent = new SceneObject("Parent") { ActiveSelf = false };
        var child = new SceneObject("Child", parent.Transform);
        child.Add<Teller>();
        Assert.Equal("attach", Told());
        parent.ActiveSelf = true;
        Assert.Equal("create enable", Told());

        parent.Destroy();
        // The parent goes only with the next step, so a child moved out before that isn't taken
        // along.
        child.Transform.SetParent(null);
        Step();
        Assert.False(parent.Alive());
        Assert.True(child.Alive());
    }

    class Fleeting : Component
    {
        /// <summary>
        /// Removes the object while the copied tree is still being woken, which changes the
        /// children in the midst of it.
        /// </summary>
        protected override void OnEnable() => Object.DestroyNow();
    }

    [Fact]
    public void One_that_destroys_itself_when_it_wakes_keeps_no_other_from_waking()
    {
        var template = SceneObject.Blueprint("Parent");
        foreach (var name in new[] { "First", "Second" }) SceneObject.Blueprint(name).Transform.SetParent(template.Transform, keepWorld: false);
        template.Transform.Child(0).Object.Add<Fleeting>();
        template.Transform.Child(1).Object.Add<Teller>();
        var copy = template.Copy();
        Assert.Equal("attach create enable", Told());
        // Of two children only the second is left.
        Assert.Equal(1, copy.Transform.ChildCount);
    }

    [Fact]
    public void Parents_can_change_with_or_without_moving_the_child()
    {
        var parent = new SceneObject("Parent").Transform;
        parent.LocalPosition = new Vector3(10, 0, 0);
        parent.LocalEuler = new Vector3(0, 0, 90);
        parent.LocalScale = new Vector3(2);
        var child = new SceneObject("Child").Transform;
        child.Position = new Vector3(10, 4, 0);

        // The child lies (0, 4, 0) from the parent. Turned back by 90 degrees that is (4, 0, 0),
        // and divided by the scale of 2 it is (2, 0, 0). Its own scale becomes 1 / 2.
        child.SetParent(parent, keepWorld: true);
        Near(new Vector3(10, 4, 0), child.Position);
        Near(new Vector3(2, 0, 0), child.LocalPosition);
        Near(new Vector3(0.5f), child.LocalScale);

        // Without keepWorld the local numbers stay and the child moves: (2, 0, 0) now counts from
        // the world's origin.
        child.SetParent(null, keepWorld: false);
        Near(new Vector3(2, 0, 0), child.Position);
    }

    [Fact]
    public void A_rectangle_follows_its_parent_by_its_anchors()
    {
        var parent = new SceneObject("Parent", rectangle: true).Rect;
        var child = new SceneObject("Child", parent, rectangle: true).Rect;
        parent.Size = new Vector2(200, 100);
        // The margin is taken off on both sides: 200 - 20 = 180 and 100 - 20 = 80.
        child.Stretch(margin: 10);
        Assert.Equal(new Vector2(180, 80), child.Size);

        (child.AnchorMin, child.AnchorMax, child.Pivot) = (Vector2.One, Vector2.One, Vector2.One);
        (child.SizeDelta, child.AnchoredPosition) = (new Vector2(20, 20), new Vector2(-5, -5));
        // The parent's upper right corner is (100, 50) from its middle, and 5 less each way gives
        // (95, 45). The child's pivot is its own corner, so its size of 20 doesn't count.
        Near(new Vector3(95, 45, 0), child.LocalPosition);

        // Twice the width moves the corner from 100 to 200, and the child with it to 195.
        parent.Size = new Vector2(400, 100);
        Near(new Vector3(195, 45, 0), child.Position);
    }

    [Fact]
    public void Routines_run_to_their_first_wait_at_once_and_end_with_their_object()
    {
        var owner = new SceneObject().Add<Teller>();
        owner.StartRoutine(Steps());
        Assert.EndsWith("one", Told());
        // Each null waits for one frame. The routine goes on after the updates and before the late
        // ones.
        Step(2);
        Assert.EndsWith("two late", Told());
        Step(30);
        Assert.Contains("three", Told());
        // Switching the object off ends its routines for good; switching it on again doesn't
        // resume them.
        owner.Object.ActiveSelf = false;
        owner.Object.ActiveSelf = true;
        Step(5);
        Assert.DoesNotContain("four", Told());

        static IEnumerator Steps()
        {
            Heard.Add("one");
            yield return null;
            yield return null;
            Heard.Add("two");
            yield return Wait.Seconds(0.4f);
            Heard.Add("three");
            yield return Wait.Seconds(0.1f);
            Heard.Add("four");
        }
    }

    class Starter : Component
    {
        protected override void OnStart() => StartRoutine(Frames());

        static IEnumerator Frames()
        {
            Heard.Add($"{Time.Frame}");
            yield return null;
            Heard.Add($"{Time.Frame}");
            yield return Wait.FrameEnd;
            Heard.Add($"end of {Time.Frame}");
            yield return null;
            Heard.Add($"{Time.Frame}");
        }
    }

    [Fact]
    public void A_routine_started_within_a_frame_goes_on_in_the_next_one()
    {
        new SceneObject().Add<Starter>();
        Step(3);
        // The routine starts in frame 1 and its first wait lasts until frame 2, or "1 1" would be
        // heard. FrameEnd goes on within the same frame, and the last null leads to frame 3.
        Assert.Equal("1 2 end of 2 3", Told());
    }

    [Fact]
    public void A_step_that_fails_ends_the_routines_around_it_in_good_order()
    {
        new SceneObject().Add<Teller>().StartRoutine(Outer());
        Told();
        Step();
        // The exception passes from Inner into Outer at its yield: "never" is skipped, the finally
        // block runs, and the frame still gets to its late updates.
        Assert.Equal("start fixed update inner outer late", Told());
        // Single also makes sure that the failure is reported once, not once for each routine.
        Assert.Contains("no way on", Assert.Single(Errors));

        static IEnumerator Outer()
        {
            try
            {
                yield return Inner();
                Heard.Add("never");
            }
            finally
            {
                Heard.Add("outer");
            }
        }

        static IEnumerator Inner()
        {
            yield return null;
            Heard.Add("inner");
            throw new InvalidOperationException("no way on");
        }
    }

    [Fact]
    public async Task Tasks_that_wait_for_a_frame_go_on_before_its_updates()
    {
        new SceneObject().Add<Teller>();
        var task = Run();
        Told();
        Step();
        Assert.StartsWith("task start", Told());
        // The task has run on within the step; awaiting it brings up any exception it ended with.
        await task;

        static async Task Run()
        {
            await Frames.Next;
            Heard.Add("task");
        }
    }

    class Called : Component
    {
#pragma warning disable IDE0051   // called by name
        void OnHit() => Heard.Add("hit");
#pragma warning restore IDE0051
        public void OnHit(int strength) => Heard.Add($"hit by {strength}");
    }

    /// <summary>
    /// Adds nothing of its own: reflection on a derived type doesn't list private methods of its
    /// base, so the call has to look there too.
    /// </summary>
    sealed class CalledToo : Called;

    [Fact]
    public void Methods_are_called_by_name_also_private_ones_of_a_base_type()
    {
        var thing = new SceneObject();
        thing.Add<CalledToo>();
        Assert.True(thing.Call("OnHit"));
        // The argument is text, and the method that takes a number gets it as 3. Without an
        // argument the private one is called.
        Assert.True(thing.Call("OnHit", "3"));
        Assert.False(thing.Call("OnMissed"));
        Assert.Equal("hit hit by 3", Told());
    }

    [Fact]
    public void A_part_of_the_frame_that_fails_does_not_end_the_program()
    {
        new SceneObject().Add<Teller>();
        // Runs in the input part of the frame, ahead of the calls that are expected below.
        World.Current.Each(FrameMoment.Input, static () => throw new InvalidOperationException("broken"));
        Told();
        Step();
        Assert.Equal("start fixed update late", Told());
        Assert.Contains("broken", Assert.Single(Errors));
    }

    /// <summary>
    /// Turning and scaling leave small rounding errors, so points less than 0.0001 apart count as
    /// equal.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-4f, $"expected {expected}, got {actual}");
}
