/*
 * Checks how a level opens with its goals and how a won board hands over to the next choice. The
 * constructor enters the game, starts level 6 by script and returns once the goals panel is
 * active, so a test begins while the goals are on show. Waits then place each check before or
 * after the moment at which the panel should change.
 */
using Engine.Ui;
using QmNativeCore;
using Xunit;
using static GameEventDefine;

namespace Tests.Game.Level;

/// <summary>How a level comes and goes, and that nobody has to wait for it.</summary>
public class ComingAndGoingTests : LevelTest
{
    static BattleUIStartPanel Opening => BattleUIStartPanel.Instance!;

    public ComingAndGoingTests()
    {
        Enter();
        Run("require('level').play(6)");
        Person.WaitUntil("the goals are seen", static () => BattleUIStartPanel.Instance is { StartUp.ActiveSelf: true });
    }

    [Fact]
    public void Play_begins_once_when_the_goals_have_been_seen()
    {
        // The handler counts the events, so a second start would show as 2; the count must still
        // be 0 after half a second.
        var begun = 0;
        GameEventManager.Instance.RegisterEvent(START_GAME, _ => begun++);
        Assert.True(BattleUIController.Instance!.LoadingEnd);
        Person.Wait(0.5f);
        Assert.Equal("Level_Goals", Opening.TextCollectTarget!.Content);
        Assert.Equal((3, 0), (Opening.StartUpItemGrid.GetAllBelow<Text>().Count, begun));
        Person.Wait(2);
        Assert.Equal((false, 1, true), (Opening.StartUp.ActiveSelf, begun, IsAtRest));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_touch_passes_over_it()
    {
        Person.Wait(0.5f);
        Person.Click("Touch");
        Person.Wait(0.4f);
        Assert.False(Opening.StartUp.ActiveSelf);
    }

    [Fact]
    public void A_touch_also_ends_the_gathering_of_a_won_board()
    {
        WaitForMove();
        QmRequest.Win(Core, 0);
        Person.WaitUntil("the level is over", static () => Ends == 1, 60);
        // Ends turns 1 before Ways/Next appears, so the touch falls between the two.
        Person.Wait(0.3f);
        Assert.False(Person.Sees("Ways/Next"));
        Person.Click("Touch");
        Person.Wait(0.5f);
        Assert.True(Person.Sees("Ways/Next"));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Through params a row may also hold no numbers, which must count as no reward.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(false, 9, 4)]
    [InlineData(false, 9, 5, 9, 3)]
    [InlineData(true, 9, 5, 1, 50)]
    public void Only_a_special_reward_is_announced(bool expected, params int[] reward) => Assert.Equal(expected, BattleUIStartPanel.HasReward([.. reward]));
}
