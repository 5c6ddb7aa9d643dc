/*
 * Tests the boss bar on its own, copied into the screen of a running level and fed with hit points
 * directly. SetCurHP moves the front bar at once, while the lost number and the bar behind follow
 * later. Each test starts from three bars of 100, 100 and 50.
 */
using Engine.Content;
using Tests.Game.Board;
using Xunit;

namespace Tests.Game.Level;

/// <summary>The hit points of a boss with several bars.</summary>
public class BossBarTests : BoardTest
{
    readonly BattleUIBossHP bar;

    public BossBarTests()
    {
        // Comes first, because the bar is attached to the controller that this level brings.
        Play(6);
        bar = Assets.Load<SceneObject>("level/BossHP")!.Copy(BattleUIController.Instance!.Transform).Get<BattleUIBossHP>()!;
        bar.InitHP([100, 100, 50], dyingHP: 120);
        Step();
    }

    [Fact]
    public void Hits_of_a_moment_make_one_number_and_the_bar_behind_catches_up()
    {
        foreach (var left in new[] { 97, 93, 88 }) bar.SetCurHP(left);
        // The latest value is 88, so a call for 93 shows nothing yet. The call for 88 sums up all
        // three hits: 100 - 88 = 12.
        bar.PlayHPDelta(93);   // an earlier hit
        Person.Wait(0.1f);
        Assert.Equal((false, 0.88f, 1), (bar._textHPAnim.Object.ActiveSelf, bar._sliderHP.Value, bar._sliderHPDelta.Value));
        bar.PlayHPDelta(88);
        Person.Wait(0.25f);
        Assert.Equal(("-12", "UI_BossHP_lost1"), (bar._textHP.Content, bar._textHPAnim.Current!.Clip.Name));
        Assert.InRange(bar._sliderHPDelta.Value, 0.9f, 0.98f);
        Person.Wait(0.3f);
        Assert.Equal(0.88f, bar._sliderHPDelta.Value);
        bar.SetCurHP(79);
        Person.Wait(0.3f);
        Assert.Equal(("-9", "UI_BossHP_lost2"), (bar._textHP.Content, bar._textHPAnim.Current!.Clip.Name));
    }

    [Fact]
    public void The_bars_are_counted_down_and_the_last_of_them_look_different()
    {
        Assert.Equal("x3", bar._textHPIndex.Content);
        bar.SetCurHP(-5);
        // Below zero counts as zero: 0 + 100 + 50 = 150, not 145.
        Assert.Equal((0, 150), (bar._sliderHP.Value, bar.GetBossCurTotalHP()));
        bar.ResetCurHP(100, 1);
        // 70 + 50 = 120 equals dyingHP and changes nothing; 69 makes 119 and does.
        bar.SetCurHP(70);
        Assert.Equal(("x2", false), (bar._textHPIndex.Content, bar._dyingBg!.ActiveSelf));
        bar.SetCurHP(69);
        Assert.True(bar._dyingBg.ActiveSelf);
        bar.ResetCurHP(50, 2);
        Assert.Equal("", bar._textHPIndex.Content);
        bar.SetCurHP(20);
        // Discards the number still pending from the hit to 20.
        bar.InitHP([100], dyingHP: 10);   // the next fight
        Person.Wait(0.3f);
        Assert.False(bar._textHPAnim.Object.ActiveSelf);
    }
}
