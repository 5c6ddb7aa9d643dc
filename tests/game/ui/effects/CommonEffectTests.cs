/*
 * Plays effects of the common table on one interface element and on one object with states, and
 * checks how long they live, where they stand and what ends them. Gift shows the panel and then
 * fills rows 7 and 12, so a test first calls Gift and then plays by row number. Time passes only
 * through Step, and Seen counts the effects that are still there. Scripts and direct calls reach
 * the same controller, so both ways are mixed within one test.
 */
using Engine.Effects;
using Xunit;

namespace Tests.Ui;

public class CommonEffectTests : UiEffectTest
{
    const string Panel = """<Rect size="1000, 800"><Rect name="gift" anchor="bottom" size="100, 100"><UIEffectController effectID="12"/></Rect></Rect>""";

    UIEffectController Gift()
    {
        var effects = Show(Panel).GetBelow<UIEffectController>()!;
        Name("gift");
        Row(7, life: 0.5f);
        Row(12, life: 1);
        return effects;
    }

    [Fact]
    public void An_effect_lives_as_long_as_its_row_says()
    {
        Gift();
        // Effect 0 falls back on the element's own effectID 12 with life 1, row 7 says 0.5, and 99
        // has no row, so it gives 0 and leaves nothing to see.
        Assert.Equal("1 0.5 0", Answer("local E = UIEffectExport return E.PlayByID(gift, 0, 0, false, ''), E.PlayByID(gift, 7, 0, false, ''), E.PlayByID(gift, 99, 0, false, '')"));
        Assert.Equal(2, Seen);
        // 35 steps outlast the life of 0.5 but not that of 1; the next 30 outlast both.
        Step(35);
        Assert.Equal(1, Seen);
        Step(30);
        Assert.Equal(0, Seen);
    }

    [Fact]
    public void An_effect_stands_in_the_middle_of_its_element_and_before_its_panel()
    {
        var gift = Gift();
        gift.PlayEffect(7);
        var dots = gift.Object.GetBelow<ParticleSystem>()!;
        Assert.Equal((10 + 2 + 2, LayerUtil.UI), (dots.SortingOrder, dots.Object.Layer));
        // The element is 100 high and has its origin at the bottom, so its middle is 50 above it.
        Assert.Equal(gift.Transform.ToWorld(new(0, 50, 0)), dots.Transform.Position);
    }

    [Fact]
    public void On_a_hidden_element_nothing_begins_that_nobody_would_end()
    {
        var gift = Gift();
        gift.Object.ActiveSelf = false;
        Assert.Equal(0, gift.PlayEffect(7));
        gift.Object.ActiveSelf = true;
        // PlayOnEnable is not set here, so an effect seen now would be the refused one, begun
        // late.
        Assert.Equal(0, Seen);
    }

    [Fact]
    public void An_endless_effect_plays_once_at_a_time_and_goes_with_its_element()
    {
        var gift = Gift();
        // The second call gives 0 because the endless effect already plays. 100 steps outlast the
        // row's life of 1, so only ClearLoopEffect ends it.
        Assert.Equal("1 0", Answer("local E = UIEffectExport return E.PlayByID(gift, 12, 0, true, ''), E.PlayByID(gift, 12, 0, true, '')"));
        Step(100);
        Assert.Equal(1, Seen);
        Run("UIEffectExport.ClearLoopEffect(gift)");
        Assert.Equal(0, Seen);

        gift.PlayOnEnable = gift.loop = true;
        gift.Object.ActiveSelf = false;
        gift.Object.ActiveSelf = true;
        Assert.Equal(0, gift.Play(0, 0, true, ""));   // the element's own effect, which plays
        Assert.Equal(1, Seen);
        gift.Object.ActiveSelf = false;
        Assert.Equal(0, Seen);
    }

    [Fact]
    public void An_effect_of_several_stages_is_one_object_until_its_last_stage_is_over()
    {
        var gift = Gift();
        gift.EndId = 1;
        // The time told is the length of the clip "Short", 0.25, and not the row's life of 0.5.
        Assert.Equal(0.25f, gift.Play(7, 1, false, "Short"));
        Step(100);
        Assert.Equal(1, gift.Play(7, 2, false, "Long"));
        Step(50);
        // A count of 1 rules out a second object for stage 2; 15 steps later the clip "Long", 1
        // second, is over.
        Assert.Equal(1, Seen);
        Step(15);
        Assert.Equal(0, Seen);
    }

    [Fact]
    public void Effects_come_with_the_states_of_a_thing_and_with_its_skin()
    {
        Gift();
        var thing = new SceneObject("Tree");
        // Inactive while it is put together, so that the component wakes with its player and its
        // EffectParams in place.
        thing.ActiveSelf = false;
        var player = thing.Add<Player>();
        thing.Add<AnimEffectComponent>().EffectParams =
        [
            new() { EffectID = 7, Event = AnimEffectData.EventType.Start, AnimationParameter = "Grow" },
            new() { EffectID = 12, Event = AnimEffectData.EventType.Time, TimeParam = 0.75f, ProcessLoop = true, AnimationParameter = "Grow" },
            new() { Event = AnimEffectData.EventType.End, AnimationParameter = "Bloom", skin = true, selectSkinDatas = [new() { skinName = "Pink", effectId = 7, skinOccurance = AnimEffectData.SelectSkinOccurance.Garden }] },
        ];
        thing.ActiveSelf = true;

        player.Start("Grow");
        Assert.Equal(1, Seen);
        // 40 steps outlast effect 7 (0.5) but do not reach 0.75; 10 more do, and effect 12 begins.
        Step(40);
        Assert.Equal(0, Seen);
        Step(10);
        Assert.Equal(1, Seen);
        Step(65);
        // The end of a round starts the time anew for an effect with ProcessLoop: 50 steps later
        // it has passed 0.75 again.
        player.End("Grow");
        Step(50);
        Assert.Equal(1, Seen);
        Step(65);

        // The same end is told twice: without the skin "Pink" it brings nothing, with it effect 7.
        player.End("Bloom");
        Assert.Equal(0, Seen);
        Skins.LastSelected = "Pink";
        player.End("Bloom");
        Assert.Equal(1, Seen);
        thing.ActiveSelf = false;
        thing.ActiveSelf = true;
        Assert.Equal(0, Seen);
    }

    sealed class Player : Component, IPlaysStates
    {
        public event Action<string>? AnimationStartEvent;
        public event Action<string>? AnimationEndEvent;
        public bool TellsRounds => true;
        public void Start(string state) => AnimationStartEvent?.Invoke(state);
        public void End(string state) => AnimationEndEvent?.Invoke(state);
    }
}
