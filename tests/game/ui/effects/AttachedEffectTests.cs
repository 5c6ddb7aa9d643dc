/*
 * Checks effects attached to things in the scene: their layers, trails, ways of following,
 * flights, and the element that plays them in a panel. Thing builds a small hierarchy with a point
 * to attach to, Attach creates an effect from a template on a named layer, and Step lets it age.
 * The glitter effect lasts about half a second, which several step counts rely on. Start comes
 * before the first Thing, and a test with a template of its own writes it before Start.
 */
using System.Numerics;
using Engine.Effects;
using Engine.Motion;
using Xunit;
using static GameEffect.AttachMode;

namespace Tests.Ui;

public class AttachedEffectTests : UiEffectTest
{
    const string Effect = "effects/Glitter";

    /// <summary>
    /// Builds a thing at x with an arm, a hand one unit above and a finger below the hand. The
    /// hierarchy is complete before GameAttachable is added.
    /// </summary>
    static GameEffectHolder Thing(string name, float x)
    {
        var thing = new SceneObject(name);
        thing.Transform.Position = new Vector3(x, 0, 0);
        var hand = new SceneObject("fx_hand", new SceneObject("Arm", thing.Transform).Transform);
        hand.Transform.LocalPosition = Vector3.UnitY;
        _ = new SceneObject("fx_finger", hand.Transform);
        thing.Add<GameAttachable>();
        return thing.Add<GameEffectHolder>();
    }

    [Fact]
    public void Effects_come_and_go_by_layers()
    {
        Start();
        var thing = Thing("Thing", 0);
        Assert.NotNull(thing.FindAttachPoint("fx_hand"));
        // A point that lies inside another point is not found.
        Assert.Null(thing.FindAttachPoint("fx_finger"));
        foreach (var layer in new[] { "aura", "aura", "aura_2" }) thing.Attach(Effect, layer, "fx_hand", FOLLOW);
        thing.Pause("");
        // Paused effects do not age: a second later they are still there, twice as long as the
        // glitter lasts.
        Step(60);
        // Find wants the exact layer, while FindSome takes layers that begin with the name, so
        // "aura_2" counts as the third.
        Assert.Equal((2, 3), (thing.Find("aura").Count, thing.FindSome("aura").Count));
        // Detach goes by the exact layer and spares "aura_2"; Resume goes by the beginning and so
        // wakes it.
        thing.Detach("aura");
        Assert.Equal((0, 1), (thing.Find("aura").Count, thing.FindSome("aura").Count));
        thing.Resume("aura");
        // After 28 frames the effect is still alive, after 33 it is gone.
        Step(28);
        Assert.Single(thing.Find("aura_2"));
        Step(5);
        Assert.Empty(thing.Find("aura_2"));
        Assert.Null(thing.Attach("effects/Nothing", "aura"));
    }

    [Theory]
    [InlineData("<GameTrailEffect fadeInTime='0.5' lifeMode='Forever'/><TrailRenderer duration='2'/>", 2)]
    [InlineData("<GameTrail2Effect fadeInTime='0.5' lifeMode='Forever'/><TrailRenderer length='3'/>", 3)]
    public void Trails_grow_and_shrink(string template, float reach)
    {
        Write("templates/effects/Band.xml", $"<Object>{template.Replace('\'', '"')}</Object>");
        Start();
        var effect = (TrailEffect)Thing("Thing", 0).Attach("effects/Band", "band")!;
        var trail = effect.Get<TrailRenderer>()!;
        // One kind of trail grows by its duration, the other by its length.
        float Reach() => effect is GameTrailEffect ? trail.Duration : trail.Length;
        // A quarter of a second is half of the fade-in of 0.5, so half of the reach is expected.
        Step(15);
        Assert.Equal(reach / 2, Reach(), 0.1);
        Step(30);
        Assert.Equal(reach, Reach());
        effect.FadeOut(0.25f);
        Step(16);
        Assert.False(trail.Enabled);
        // The trail can be used again after fading out: it is switched on and grows to its full
        // reach once more.
        effect.StartTrail();
        Step(31);
        Assert.Equal((true, reach), (trail.Enabled, Reach()));
    }

    [Fact]
    public void Effects_stay_or_follow_as_their_mode_says()
    {
        Start();
        var (thing, other) = (Thing("Thing", 0), Thing("Other", 10));
        var up = Vector3.UnitY;
        var effects = new[] { STAY, FOLLOW, FOLLOW_POSITION }.Select(mode => thing.Attach(Effect, "all", "fx_hand", mode, up)!).ToList();
        // At first the modes agree: the hand at height 1 plus the offset of 1 gives 2.
        Assert.All(effects, static effect => Assert.Equal(new Vector3(0, 2, 0), effect.Transform.Position));
        thing.Transform.Position = new Vector3(3, 0, 0);
        Step(2);
        // After the move STAY keeps its place and FOLLOW moves along with its offset, while
        // FOLLOW_POSITION goes to the hand itself and loses the offset, hence height 1.
        Assert.Equal([new(0, 2, 0), new(3, 2, 0), new(3, 1, 0)], effects.Select(static effect => effect.Transform.Position));

        thing.Get<GameAttachable>()!.Swap(other.Get<GameAttachable>());
        thing.Swap(other);
        // The following effect now hangs on the other thing's hand at 10, without a frame in
        // between, while the staying one remains at 0.
        Assert.Equal([0, 10], effects.Take(2).Select(static effect => effect.Transform.Position.X));
    }

    [Fact]
    public void An_effect_flies_in_an_arc()
    {
        Start();
        var effect = Thing("Thing", 0).Attach(Effect, "way", Vector3.Zero, Quaternion.Identity)!;
        // The flight takes a second, and the glitter would be gone before it ends.
        effect.lifeMode = GameEffect.LifeMode.Forever;
        var flyer = effect.Object.Add<GameFlyer>();
        flyer.flyCurve = Curve.Parse("0: 0; 0.5: 0.25; 1: 0");
        flyer.StartFly(new Vector3(8, 0, 0), 1, reverse: false);
        Step(30);
        // Halfway the curve stands at 0.25, and the height grows with the distance: 0.25 * 8 = 2.
        Assert.Equal(0, Vector3.Distance(new Vector3(4, 2, 0), effect.Transform.Position), 0.01f);
        Step(31);
        Assert.Equal(8, effect.Transform.Position.X, 0.01f);
        flyer.StartFly(Vector3.One, 0, reverse: false);
        // A duration of exactly 0 is reported too, whatever the wording says.
        Assert.Contains("Flyer : Duration Less Than 0.", Errors);
    }

    [Fact]
    public void An_element_plays_one_effect_at_a_time()
    {
        Show($"""<Rect size="100, 100"><Rect name="spot" size="9, 9"><UIPlayEffect effectHolder="spot" sortingOrder="30"/></Rect></Rect>""");
        Name("spot");
        Assert.Equal("", Answer("return UIPlayEffectExport.GetEffectPath(spot)"));
        // Play with true must not start a second effect while one is running.
        Run($"UIPlayEffectExport.SetEffectPath(spot, '{Effect}') UIPlayEffectExport.Play(spot, false) UIPlayEffectExport.Play(spot, true)");
        var first = Assert.Single(Scenes.FindAll<GameEffect>());
        Run("UIPlayEffectExport.Play(spot, false)");
        Step();
        // Play with false replaces the running effect; the old one is gone a frame later.
        Assert.NotSame(first, Assert.Single(Scenes.FindAll<GameEffect>()));
        Step(35);
        Assert.Empty(Scenes.FindAll<GameEffect>());
        // Once the effect has run out, Play with true starts a new one.
        Run("UIPlayEffectExport.Play(spot, true)");
        Assert.Single(Scenes.FindAll<GameEffect>());
    }
}
