/*
 * Checks the figure that stands beside the board: its state machine alone, then its answers to
 * game events within a level. The first test builds a bare figure and asks for states by hand; the
 * others start a level, raise events through Raise and read Friend or its panel afterwards. No
 * moves are played, so an event's argument alone decides what the figure learns. The order of
 * events matters, since a state already entered can hold off a later one.
 */
using coremsg;
using Engine.Content;
using Engine.Motion;
using tbl;
using Tests.Game.Board;
using Xunit;
using static GameEventDefine;

namespace Tests.Game.Level;

/// <summary>The player's friend, who lives through a level beside its board.</summary>
public class FriendTests : BoardTest
{
    static UIBattlePlayerController Friend => Screen("UIBattleCharacterStagePanel").GetBelow<UIBattlePlayerController>(inactiveToo: true)!;

    /// <summary>
    /// Panels are created from prefabs, and the engine's copies carry "(Clone)" after their name.
    /// </summary>
    static SceneObject Screen(string panel) => BattleUILoader.Instance!.Transform.Find(panel + "(Clone)")!.Object;

    static void Raise(string name, GameEventArgs argument) => GameEventManager.Instance.RaiseEvent(name, argument);

    [Fact]
    public void A_figure_passes_from_state_to_state_by_their_ranks()
    {
        var figure = new SceneObject("Figure");
        figure.Add<Skeleton>().Data = Assets.Load<SkeletonData>("Hedgehog");   // "Cheer" takes 0.8 seconds
        var states = figure.Add<QmSkeletonStateController>();
        states.StateInfos =
        [
            new() { State = "idle", AnimationSequence = ["Idle"] },
            new() { State = "busy", AnimationSequence = ["Cheer"], StateLevel = 1, CanInterruput = false, NextStateName = "next" },
            new() { State = "next", AnimationSequence = ["Cheer", "Nothing"], StateLevel = 1, CanInterruput = false, NextStateName = "idle" },
            new() { State = "first", AnimationSequence = ["Idle"], StateLevel = 2 },
        ];
        // The states are given before the first step, after which the figure must stand in the
        // first of them.
        Step();
        Assert.Equal("idle", states.currentState);
        // A state that is not in the list changes nothing.
        Ask("unknown", "idle");
        Ask("busy", "busy");
        Ask("next", "busy");   // it may not be interrupted
        // 0.9 seconds outlast the 0.8 of "Cheer", so "busy" has ended and its NextStateName has
        // taken over.
        Person.Wait(0.9f);
        Assert.Equal("next", states.currentState);
        Person.Wait(0.9f);
        Assert.Equal("next", states.currentState);   // nobody hears of the end of a row that lacks one
        // "idle" has rank 0 and "next" has rank 1, so the request is refused; "busy" has the same
        // rank as "next" and is let in, and "first" with rank 2 breaks into "busy" although that
        // can't be interrupted.
        Ask("idle", "next");   // a lower rank waits for ever
        Ask("busy", "busy");
        Ask("first", "first");   // a higher one never does

        void Ask(string state, string expected)
        {
            states.ChangeState(state);
            Assert.Equal(expected, states.currentState);
        }
    }

    [Fact]
    public void He_follows_what_happens_in_the_level()
    {
        Play(6);
        Raise(GAME_COLLECT_REACHED, new CollectReachedArg { CollectID = 50001, Delta = 1 });
        Assert.Equal("Collect", Friend.currentState);
        Raise(GAME_STEP_CHANGED_EVENT, new StepChangedArg { Step = 10 });
        Assert.Equal("StepWarning", Friend.currentState);
        // The warning must have run out, or the last check could not tell a new warning from the
        // old one.
        Person.Wait(2);
        Raise(GAME_STEP_CHANGED_EVENT, new StepChangedArg { Step = 12 });
        Raise(GAME_STEP_CHANGED_EVENT, new StepChangedArg { Step = 10 });   // bought moves worry nobody again
        Assert.Equal("idle", Friend.currentState);
        Hand.ResetHint();
        // The hint was reset just before, so 9.9 and then 10.1 seconds lie on either side of the
        // ten after which he is bored.
        Person.Wait(9.9f);
        Assert.Equal("idle", Friend.currentState);
        Person.Wait(0.2f);
        Assert.Equal("boring", Friend.currentState);
        Raise(GAME_RESULT, new GameResultArg { result = true });
        Raise(GAMEPLAY_STATE_CHANGE, new GamePlayStateChangedArg { State = (int)QmEnumLevelStateType.EN_ELST_SUCCESS });
        Person.Wait(3);
        Assert.Equal("Success", Friend.currentState);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Neighbouring_levels_have_different_places_and_company()
    {
        Play(21);
        Assert.Equal("mouse", Friend.Get<Skeleton>()!.Skin);
        // The event alone brings the change of skin; level 21 goes on running.
        Raise(GAME_MAP_INIT, new MapInitArg { MapID = 22 });
        Assert.Equal("frog", Friend.Get<Skeleton>()!.Skin);
        // The list is paired with itself shifted by one: a, b, c gives (a, b) and (b, c), so equal
        // neighbours show as a pair of twins.
        var places = NormalMapSequenceBaseUtility.Instance.Data.Values.OrderBy(static level => level.sequence).Select(static level => level.map_bg_name).ToList();
        Assert.DoesNotContain(places.Zip(places.Skip(1)), static pair => pair.First == pair.Second);
    }

    [Fact]
    public void He_counts_coins_until_their_number_is_final()
    {
        Play(6);
        var panel = Screen("UIBattleCharacterStagePanel").Get<UIBattleCharacterStagePanel>()!;
        Assert.False(panel.Money!.ActiveSelf);
        // Two catches give 2 although each has a Delta of 4. The event with 20 then sets the
        // number, and three more make 23. After the one with IgnoreCollect the number stays 30,
        // whatever is still caught.
        Catch(2, "2");
        Raise(GAME_MONEY_CHANGED_EVENT, new MoneyChangeArg { Count = 20 });
        Catch(3, "23");
        Raise(GAME_MONEY_CHANGED_EVENT, new MoneyChangeArg { Count = 30, IgnoreCollect = true });
        Catch(1, "30");

        void Catch(int coins, string expected)
        {
            for (var i = 0; i < coins; i++) Raise(GAME_COLLECT_REACHED, new CollectReachedArg { CollectID = 7001, Delta = 4 });   // the rules say that each is one coin
            Assert.Equal((true, expected), (panel.Money.ActiveSelf, panel.MoneyLabel!.Content));
        }
    }
}
