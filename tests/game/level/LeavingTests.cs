/*
 * Checks what a level costs that is broken off, and when closing the window needs a question
 * first. App.Close returns false while the player is being asked and true once the program may
 * end. A level counts as begun with its first move, so tests call Move where something is to be
 * lost. AssertLost compares the requests in told with the player's own counters; the test of
 * crashes and logouts checks the counters after coming back instead.
 */
using Pb;
using QmNativeCore;
using Xunit;

namespace Tests.Game.Level;

/// <summary>What becomes of a level that the player, or the program, leaves in the middle.</summary>
public class LeavingTests : LevelTest
{
    const string Question = "You lose a heart, and this level starts again next time.";

    static int Defeats => LevelTagScoreService.Instance.GetCurrentFaileTimes();

    [Fact]
    public void Whoever_closes_the_window_in_a_level_is_asked_first()
    {
        // This test needs a host of its own, since it watches App.IsQuitting turn true after the
        // answer.
        using var program = new Host(new HostOptions(HostMode.None));
        Enter();
        Play(3);
        Move();
        Assert.False(App.Close());
        Person.Wait(0.5f);
        Assert.Contains(Question, Person.Reads());
        Person.Click("Buttons/Cancel");
        Person.Wait(0.5f);
        Assert.False(App.IsQuitting);
        // After Cancel the level must still take moves, and closing must ask again.
        Move();

        Assert.False(App.Close());
        Person.Wait(0.5f);
        Person.Click("Buttons/Confirm");
        Assert.True(App.IsQuitting);
        AssertLost(told.Take());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_closes_it_again_in_place_of_an_answer_wants_to_leave()
    {
        Enter();
        Play(3);
        Move();
        Assert.False(App.Close());
        Person.Wait(0.5f);
        // The question is still open, so a second closing counts as the answer yes, and the loss
        // is booked at once.
        Assert.True(App.Close());
        AssertLost(told.Take());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Where_nothing_is_lost_the_window_closes_at_once()
    {
        // Four moments are free of loss: before entering, in the garden, in a level without a
        // move, and during the celebration of a win.
        Assert.True(App.Close());
        Enter();
        Assert.True(App.Close());
        Player.CurrentLevel = 3;
        Play(3);
        Assert.True(App.Close());
        Move();
        QmRequest.Win(Core, 0);
        Person.WaitUntil("it is celebrated", static () => Player.CelebratedLevel != 0, 60);
        Assert.True(App.Close());
        // Level 3 was won, so 4 is reached although the window closed before the celebration was
        // over.
        Assert.Equal((4, 0), (GameLevelExport.GetReachedIndex(), Defeats));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_window_closes_even_if_the_scripts_fail_over_it()
    {
        Run("function OnWindowClosing() error('no') end");
        Assert.True(App.Close());
        Assert.Contains("no", Assert.Single(Errors));
        // The error was expected; it is taken away so that it doesn't count against the test
        // later.
        Errors.Clear();
    }

    /// <summary>Somebody may have pulled the plug, or the player has gone on at another computer.</summary>
    [Theory]
    [InlineData("dies")]
    [InlineData("dies again on the way")]
    [InlineData("logs out")]
    public void A_level_that_breaks_off_is_lost_and_the_player_hears_of_it_once(string how)
    {
        Enter();
        Player.CurrentLevel = 14;
        // A row of 3 is set up so that its loss, and its number in the message, can be seen.
        RewardService.Instance.RepeatWinNum = 3;
        Play(14);
        Move();
        // Read after the move, when the heart is already paid; coming back must not take another.
        var hearts = PlayerHeartService.Instance.Heart;
        // The first return tells of the loss, and the second must be silent with the same
        // counters: one defeat, one retry and no row.
        for (var visit = 0; visit < 2; visit++)
        {
            if (how == "logs out")
            {
                LoginModuleExport.Logout(clearAuth: false, relogin: true);
                WaitFor("Login");
            }
            else
            {
                Kill();
                Begin();
            }
            if (how == "dies again on the way")
            {
                Person.Click("Play");
                Person.WaitUntil("the player is known", static () => DataSyncController.LOCAL_DATA_ROOT != "");
                // The player's data is loaded by now but the garden is not reached, so the loss
                // may be booked and the message still unseen; the next start must show it all the
                // same.
                Person.Wait(0.1f);
                Kill();
                Begin();
            }
            Person.Click("Play");
            WaitFor("Garden");
            Person.Wait(1);
            Assert.Equal(visit == 0, Person.Reads().Contains("The game ended in the middle of this level. You lost a heart and your row of 3 wins, and the level starts again."));
            Assert.Equal((1, 1, 0, hearts), (Defeats, Player.LevelRetryTimes, RewardService.Instance.RepeatWinNum, PlayerHeartService.Instance.Heart));
            if (visit == 0) Person.Click("Buttons/Confirm");
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_is_logged_out_while_asked_whether_to_leave_is_asked_no_more()
    {
        Enter();
        Play(3);
        Move();
        Run("require('panels').leave()");
        Person.Wait(0.5f);
        Assert.Contains(Question, Person.Reads());
        LoginModuleExport.Logout(clearAuth: true, relogin: false);
        WaitFor("Login");
        // A second passes, so that a question that comes back late would be seen too.
        Person.Wait(1);
        Assert.DoesNotContain(Question, Person.Reads());
        Enter();
        Play(3);
        Move();
        // False means that the question is asked afresh: the one cut off by the logout doesn't
        // count as already open.
        Assert.False(App.Close());
        Assert.Empty(Errors);
    }

    static void AssertLost(IEnumerable<object> told)
    {
        // Exactly one start and one end may be told, and both must name the same battle. Result 1
        // stands for a loss, and of five hearts four are left.
        var (start, end) = (Assert.Single(told.OfType<GameLevelStartReq>()), Assert.Single(told.OfType<GameLevelEndReq>()));
        Assert.Equal((1, start.BattleId), (end.Result, end.BattleId));
        Assert.Equal((1, 1, 4), (Defeats, Player.LevelRetryTimes, PlayerHeartService.Instance.Heart));
    }
}
