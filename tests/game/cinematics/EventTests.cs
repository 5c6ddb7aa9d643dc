/*
 * Runs single scene events on an object called Somebody and compares the world during and after
 * them. Add creates a timeline for one event and binds it to Somebody by name, then a test plays
 * the shared sequence, steps it and looks at the owner or at global state such as fog, time and
 * volume. Stopping, pausing and leaping are tried too, since each asks something different of an
 * event.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using Engine.Physics;
using Engine.Sound;
using Tests.Engine;
using Xunit;

namespace Tests.Cinematics;

/// <summary>What events of a scene do to their owners, and what is left of it.</summary>
public class EventTests : WorldTest
{
    readonly SceneObject somebody;
    readonly FSequence sequence;

    public EventTests() => (somebody, sequence) = (new SceneObject("Somebody"), new SceneObject("Scene").Add<FSequence>());

    /// <summary>
    /// Each event gets a timeline of its own, named after its type. The sequence lasts 4, so the
    /// times given here must lie within that.
    /// </summary>
    T Add<T>(float at, float lasts) where T : FEvent, new()
    {
        sequence.Lasts = 4;
        var timeline = new SceneObject(typeof(T).Name, sequence.Transform);
        timeline.Add<FTimeline>().Owner = "Somebody";
        var added = timeline.Add<T>();
        (added.At, added.Lasts) = (at, lasts);
        return added;
    }

    [Theory]
    [InlineData(false)]   // the events come to their ends
    [InlineData(true)]    // the scene is stopped in the middle of them
    public void What_a_scene_takes_away_comes_back(bool isStopped)
    {
        var (shape, agent) = (somebody.Add<BoxCollider>(), somebody.Add<NavAgent>());
        var tree = new SceneObject("Tree", new SceneObject("Bushes").Transform) { Layer = LayerUtil.Dithering };   // fades before whoever stands behind it
        Add<FSetCullingLayerEvent>(0, 1);
        Add<FHideOthersEvent>(0, 1).Things = ["Bushes"];
        Add<FHideBoxColliderEvent>(0, 1);
        Add<FNpcDisableAvoidanceEvent>(0, 1);
        Add<FSetRenderFog>(0, 1).ReverseOnFinish = true;
        Add<FGlobalVolumeAudioEvent>(0, 1).To = 0;
        Add<FSetTimeSpeed>(0.3f, 0.5f).speed = 0.5f;
        sequence.Play();
        // At this point all the events above are in effect, also the change of speed, which begins
        // at 0.3 and lasts 0.5.
        Step(30);
        Assert.Equal((LayerUtil.Culling, LayerUtil.Culling, false, false, false, 0.5f), (somebody.Layer, tree.Layer, shape.Enabled, agent.Avoids, Atmosphere.HasFog, Time.Scale));
        if (!isStopped) Step(90);
        // The volume is still changed here, even where the events have run to their ends. It is
        // back at 1 after the stop.
        Assert.NotEqual(1, Mixer.Current.Master.Volume);
        sequence.Stop();
        Assert.Equal((LayerUtil.Default, LayerUtil.Dithering, true, true, true, 1f), (somebody.Layer, tree.Layer, shape.Enabled, agent.Avoids, Atmosphere.HasFog, Time.Scale));
        Assert.Equal(1, Mixer.Current.Master.Volume);
    }

    [Fact]
    public void A_scene_can_switch_its_own_events()
    {
        var place = Add<FSetTransformEvent>(1, 1);
        place.Position = new(5, 0, 0);
        // The switch holds the other event off until 1.5, although that one is due from 1 to 2.
        // After 80 frames nothing has moved; after 100 the switch is over and the event still has
        // time to act.
        Add<FTrackSetEnableEvent>(0, 1.5f).track = place;
        sequence.Play();
        Step(80);
        Assert.Equal(Vector3.Zero, somebody.Transform.Position);
        Step(20);
        Assert.Equal(place.Position, somebody.Transform.Position);
    }

    [Fact]
    public void An_effect_plays_what_belongs_to_the_state_of_its_task()
    {
        var (player, states) = (somebody.Add<ClipPlayer>(), somebody.Add<PrefabEffectTaskAnimationConfig>());
        states.configs.Add(new() { stateName = "New", clip = new Clip("Glow", 9) });
        Add<FPrefabEffectTaskEvent>(0, 0).StateName = "New";
        // No clip is configured for this state, so one error names it and the clip from before
        // keeps playing.
        Add<FPrefabEffectTaskEvent>(1, 0).StateName = "Lost";
        sequence.Play();
        Step(80);
        Assert.Equal("Glow", player.Current?.Clip.Name);
        Assert.EndsWith("Lost", Assert.Single(Errors));
    }

    [Fact]
    public void A_way_leads_from_where_somebody_is_to_its_end()
    {
        somebody.Transform.LocalPosition = new(1, 0, 0);
        var way = Add<FTweenPositionEvent>(1, 1);
        (way.To, way.NoFrom, way.Ease) = (new(3, 0, 0), true, Ease.Linear);
        sequence.Play();
        Step(90);
        // Without a start of its own the way begins at x = 1. Halfway to 3 with linear easing
        // gives 1 + (3 - 1) / 2 = 2.
        Assert.Equal(2, somebody.Transform.Position.X, 0.05f);
        Step(60);
        Assert.Equal(new Vector3(3, 0, 0), somebody.Transform.Position);
    }

    [Fact]
    public void Whoever_rides_goes_along_while_the_scene_waits()
    {
        var ride = Add<FRideEvent>(0, 2);
        ride.On = new SceneObject("Boat");
        sequence.Play();
        Step(10);
        sequence.Pause();
        // The boat moves while the sequence is paused, so the rider has to be updated outside the
        // running time.
        ride.On.Transform.Position = new(3, 0, 1);
        Step();
        Assert.Equal(ride.On.Transform.Position, somebody.Transform.Position);
    }

    [Fact]
    public void A_leap_passes_over_what_only_passes_but_not_over_what_follows_from_the_scene()
    {
        Add<FSetTransformEvent>(1, 0.5f).Position = new(5, 0, 0);
        var needed = Add<FSendFloatEventEvent>(1, 0.5f);
        (needed.EventName, needed.floatValue, needed.endValue, needed.TriggerOnSkip) = ("Test", 1, 2, true);
        var heard = new List<float>();
        GameEventManager.Instance.RegisterEvent("Test", args => heard.Add(((GameEventDefine.FloatArg)args!).value));
        sequence.Play();
        sequence.SetCurrentTime(100);
        // The leap passes over the whole event, so both its values arrive, first the one at its
        // beginning and then the one at its end. The move, which isn't marked, leaves its owner at
        // zero.
        Assert.Equal([1, 2], heard);
        Assert.Equal(Vector3.Zero, somebody.Transform.Position);
    }

    [Fact]
    public void A_scene_that_is_skipped_still_leads_into_its_level()
    {
        var leads = Add<FStartCommonBattleEvent>(2, 0.1f);
        // Unlike the event in the test above, this one needs no mark from outside to be triggered
        // by a leap.
        Assert.True(leads.ForceTriggerOnSkip);
        sequence.Play();
        sequence.SetCurrentTime(sequence.Length);
        Assert.True(leads.HasFinished);
    }
}
