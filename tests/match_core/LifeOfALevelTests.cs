/*
 * Plays small levels through CoreDriver, which sends commands, ticks the core and keeps the events
 * and states that come back, and then checks these together with the view's picture and counters.
 * The boards are drawn so that a known swap makes a known match, and many tests send the next
 * command after a chosen number of ticks to catch the core in the middle of a fall. Goals count as
 * reached only when the view reports its counters, so tests that win send CollectAll or let
 * PlayToTheEnd do it. The shared collection keeps these tests from running beside others in it,
 * since CoreDriver installs tables and log sinks that don't belong to one core.
 */
using MatchCore;
using Xunit;
using static MatchCore.EventKind;

namespace Tests.Match;

/// <summary>A level from start to end through the core's entry points, as the game plays it.</summary>
[Collection("match core")]
public class LifeOfALevelTests
{
    /// <summary>
    /// The numbers that Move and ButtonMove take for a direction. Rows count downwards from 0, so
    /// Up leads to the smaller y.
    /// </summary>
    const int Up = 1, Right = 2, Left = 4;

    /// <summary>
    /// The map gets the id 1 because Begin starts level 1. The default colour is the letter a of
    /// the pictures; b is 50002.
    /// </summary>
    static MapRow Level(string board, int steps, int target, int colour = 50001)
    {
        var map = BoardPicture.Read(board);
        (map.Id, map.MaxStep) = (1, steps);
        map.Target.Add(new(colour, target));
        return map;
    }

    [Fact]
    public void Collecting_more_than_is_needed_tells_only_what_is_needed()
    {
        // The swap of most tests here: the b at (2,2) changes places with the a above it, and the
        // bottom row aabc becomes aaac. Three of a burst, although one is wanted.
        var core = new CoreDriver(Level("abcd cdab aabc", steps: 1, target: 1)).Begin();
        core.Drag(2, 2, Up);
        var collected = core.Events.Select(bytes => Message.Event(bytes)).Where(told => told.Kind == evt_collect).ToList();
        // Single insists on one event with one entry, so the two surplus pieces must not be told
        // in any form.
        Assert.Equal((1, 1), (collected.Single().Content.All(2).Single().Int(5), collected.Single().Content.All(2).Single().Int(6)));
    }

    [Fact]
    public void A_rubber_ball_crushes_a_whole_stack_and_each_of_it_counts()
    {
        const int tins = 50431;
        var core = new CoreDriver(Level("abcd cdab aabc, rubber ball on (3,1), lying cat food on (0,0)", steps: 9, target: 2, tins)).Begin();
        // Each hit plays out before the next is sent, so the ball takes three separate ones.
        for (var hits = 0; hits < 3; hits++)
        {
            core.UseItem((int)Item.SpotRemove, 3, 1);
            core.Rest();
        }
        core.Drag(2, 2, Up);
        // Without this report the result would stay open, even with the target met.
        core.Send(CommandKind.CollectAll);
        core.Tick();
        Assert.True(core.View.Result);
    }

    [Fact]
    public void The_last_step_that_completes_the_last_goal_wins_once_the_view_has_counted()
    {
        // The swap collects exactly the three that are wanted, with the only step there is.
        var core = new CoreDriver(Level("abcd cdab aabc", steps: 1, target: 3)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        // A fixed number of ticks instead of Drag, whose Rest would go on ticking for as long as
        // the counters keep the core unstable.
        core.Tick(100);
        Assert.Equal(LevelState.Playing, core.States[^1]);
        Assert.False(core.IsStable);   // the counters of the view still fill
        Assert.Null(core.View.Result);

        core.Send(CommandKind.CollectAll);
        core.Tick();
        Assert.True(core.View.Result);
        core.Rest();
        Assert.Equal([LevelState.Won, LevelState.BonusSpecials, LevelState.Counting, LevelState.Over], core.States[^4..]);

        var result = core.End();
        // The first number is the last ten digits of the text that Begin sends, the second the
        // level. Then come the coins, 20 for a win that leaves no step for the bonus, and 1 for
        // won.
        Assert.Equal((1700000000, 1, 20, 1), (result.Int(1), result.Int(2), result.Int(3), result.Int(4)));
    }

    [Fact]
    public void A_level_for_coins_ends_with_its_steps_and_pays_what_was_gathered()
    {
        // The target of 50 can't be met with one step. The level must be won all the same, since
        // in this mode running out of steps ends it.
        var map = Level("abcd cdab aabc dbcb adad", steps: 1, target: 50);
        map.LevelModel = 2;
        var core = new CoreDriver(map).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        core.Tick(100);
        Assert.Equal(3, Assert.Single(core.Events.Select(static bytes => Message.Event(bytes)), static told => told.Kind == evt_gold_level_success).Content.Int(1));
        core.Send(CommandKind.CollectAll);
        core.Rest();
        // 23 coins are the 20 of a plain win and the 3 that the event has told.
        Assert.Equal((true, LevelState.Over, 23), (core.View.Result, core.States[^1], core.End().Int(3)));
    }

    [Fact]
    public void A_lost_level_goes_on_with_more_steps()
    {
        // The step collects 3 of 9, so the level is lost as soon as the board rests.
        var core = new CoreDriver(Level("abcd cdab aabc dbcb adad", steps: 1, target: 9)).Begin();
        core.Drag(2, 2, Up);
        Assert.Equal((LevelState.Failed, false), (core.States[^1], core.View.Result));
        Assert.True(core.IsStable);

        core.Send(CommandKind.AddSteps);
        core.Rest();
        // The last step was used up, so the 5 are those that were bought.
        Assert.Equal((LevelState.Playing, 5), (core.States[^1], core.View.StepsLeft));
        Assert.Equal(0, core.End().Int(4));
    }

    /// <summary>Nothing is born on this board, so its pieces run out.</summary>
    [Fact]
    public void Bought_steps_have_a_move_while_there_is_a_piece_to_move()
    {
        var core = new CoreDriver(Level("aabac", steps: 1, target: 9)).Begin();
        // The row aabac becomes aaabc and the three of a burst, which leaves b and c. They can't
        // match each other, so the hint further down has a move only if the core provides one
        // along with the steps.
        core.Drag(3, 0, Left);
        core.Send(CommandKind.AddSteps);
        core.Rest();
        core.FollowHint();
        Assert.Equal(4, core.View.StepsLeft);
        // Lost with 4 steps in hand, because no piece is left to move. More steps can't change
        // that, as the second purchase shows.
        Assert.Equal((LevelState.Failed, true), (core.States[^1], core.IsStable));

        core.Send(CommandKind.AddSteps);
        core.Rest();
        Assert.Equal((LevelState.Failed, true), (core.States[^1], core.IsStable));
    }

    [Fact]
    public void An_item_used_while_the_last_step_plays_out_can_still_win()
    {
        // The match brings 3 of the 4. The last one is the a at (0,4), in the bottom row, which
        // the item takes.
        var core = new CoreDriver(Level("abcd cdab aabc dbcb adad", steps: 1, target: 4)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        // A single tick, so that the item arrives while the step is still playing out and the
        // level isn't lost yet.
        core.Tick();
        core.UseItem(1, x: 0, y: 4);
        core.Tick(200);
        core.Send(CommandKind.CollectAll);
        core.Tick();
        Assert.True(core.View.Result);
    }

    [Fact]
    public void An_item_that_comes_after_the_loss_waits_for_more_steps()
    {
        var core = new CoreDriver(Level("abcd cdab aabc dbcb adad", steps: 1, target: 9)).Begin();
        core.Drag(2, 2, Up);
        // Kept to show that the item changes nothing while the level is lost.
        var lost = core.View.Picture;
        core.UseItem(1, x: 3, y: 4);
        core.Rest();
        Assert.Equal((LevelState.Failed, lost), (core.States[^1], core.View.Picture));

        core.Send(CommandKind.AddSteps);
        core.Rest();
        // Pieces are counted by their opening brackets in the picture. One fewer means that the
        // item was kept and used once the steps were bought.
        Assert.Equal((LevelState.Playing, lost.Count(symbol => symbol == '(') - 1), (core.States[^1], core.View.Picture.Count(symbol => symbol == '(')));
    }

    [Fact]
    public void An_item_that_the_core_does_not_know_does_nothing()
    {
        var core = new CoreDriver(Level("abcd cdab aabc", steps: 1, target: 1)).Begin();
        var before = core.View.Picture;
        core.UseItem(4, x: 1, y: 1);
        core.Rest();
        Assert.Equal(before, core.View.Picture);
    }

    [Fact]
    public void Sizes_that_are_impossible_make_no_call_throw()
    {
        foreach (var size in new[] { -1, int.MaxValue })
        {
            // A size that can't be met gives null here, while the copy below has no result to
            // check: it fails the test only by throwing.
            Assert.Null(NativeCore.qm_core_context_configure_resize(new CoreBuffer(), size));
            NativeCore.qm_core_context_configure_memcpy(new byte[2], new byte[2], size);
        }
    }

    [Fact]
    public void The_next_move_begins_while_the_last_is_still_shown()
    {
        // In the bottom row aabcefaabc the swaps at columns 2 and 8 each complete three of a, far
        // enough apart not to touch each other.
        var core = new CoreDriver(Level("abcdefabcd cdabfecdab aabcefaabc", steps: 9, target: 99)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        core.Tick(5);
        core.Send(CommandKind.Move, 8, 2, Up);   // settled: begins at once
        core.Send(CommandKind.Move, 3, 2, Up);   // beside the first match: waits, and has no match in the end
        core.Tick();
        // 9 - 2 = 7 steps: two swaps have begun, and the third is still waiting.
        Assert.Equal((7, 2, false), (core.View.StepsLeft, Told(core, evt_swap), core.IsStable));

        core.Rest();
        // The third swap has cost no step and told no swap. Both matches count for the combo,
        // which finishes once for the two.
        Assert.Equal((7, 2, 1), (core.View.StepsLeft, Told(core, evt_combo_add), Told(core, evt_combo_finish)));
        Assert.Equal([LevelState.Waiting, LevelState.Playing, LevelState.Playing], core.States[^3..]);
    }

    /// <summary>The first match lets three of b meet in the bottom row. Before they burst the player has swapped again, on the other side.</summary>
    [Fact]
    public void A_move_between_two_waves_joins_them()
    {
        // The first swap clears the a's at columns 0 to 2. What lies above drops one row, and the
        // b's at columns 1 and 2 land beside the b at column 3. The second swap lifts the b at
        // (7,2) and completes aaa at columns 5 to 7.
        var core = new CoreDriver(Level("cdefccdef cbadedcad aabbfaabc", steps: 9, target: 99)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        // Late enough for the first match to have burst, and early enough for the three b's not to
        // have.
        core.Tick(30);
        Assert.Equal(1, Told(core, evt_combo_add));
        core.Send(CommandKind.Move, 7, 2, Up);
        core.Tick();
        Assert.Equal((7, 2), (core.View.StepsLeft, Told(core, evt_swap)));

        core.Rest();
        var crashes = core.Events.Select(static bytes => Message.Event(bytes)).Where(static told => told.Kind == evt_crash).Select(static told => told.Content.Int(2));
        Assert.Equal([0, 1, 0], crashes);                                    // what the first move has left bursts when it has landed, beside the match of the second,
        Assert.Equal((2, 1), (Told(core, evt_combo_add), Told(core, evt_combo_finish)));   // and in one wave with it
    }

    /// <summary>The first match lets three of b meet. While they still fall, the player makes a match right below one of them.</summary>
    [Fact]
    public void What_matches_bursts_whatever_the_player_does_below_it()
    {
        // The second swap brings a c to (5,3) and completes ccc at columns 3 to 5 of the lowest
        // row. That takes the ground from under the b at (3,2), which would sink out of its group.
        var core = new CoreDriver(Level("cdefccdef cbadedcad aabbfaaec dceccfcde", steps: 9, target: 99)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        core.Tick(30);
        core.Send(CommandKind.Move, 5, 3, Right);
        core.Rest();
        // The board has only three of b, so none may be left in the picture if the group has
        // burst.
        Assert.DoesNotContain("50002/", core.View.Picture);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(300)]   // when all rests
    public void Pipes_turn_once_for_each_step_at_any_pace(int pace)
    {
        // The pace is the number of ticks between the two steps: the second comes during the fall
        // or after it, and in each case two steps must turn the pipes twice.
        var core = new CoreDriver(Level("cdefccdef cbadedcad aabbfaabc, pipe 1 on (4,0)", steps: 9, target: 99)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        core.Tick(pace);
        core.Send(CommandKind.Move, 7, 2, Up);
        core.Rest();
        Assert.Equal((7, 2), (core.View.StepsLeft, Told(core, evt_pipe_dir_sync)));
    }

    /// <summary>It has all that it wants, and drives off three seconds after the board has come to rest for the first time.</summary>
    [Fact]
    public void Who_plays_on_neither_waits_for_a_vacuum_cleaner_nor_puts_it_off()
    {
        // The first swap makes aaa in the middle row and gives the cleaner the 2 red it lacks. The
        // second makes bbb there from what has dropped since.
        var core = new CoreDriver(Level("dbcdc acabb bacdd, vacuum (red 3 left 2) on (4,0)", steps: 9, target: 99)).Begin();
        core.Send(CommandKind.Move, 1, 2, Up);
        core.Tick(60);
        core.Send(CommandKind.Move, 1, 1, Right);
        core.Tick();
        Assert.Equal(2, Told(core, evt_swap));
        // Counted from the first swap, 60 + 1 + 150 = 211 ticks pass with no departure, and it
        // must come within the next 10. Had the second swap started the wait again, it would come
        // later.
        core.Tick(150);
        Assert.Equal(0, Told(core, evt_vacuums_move));
        core.Tick(10);
        Assert.Equal(1, Told(core, evt_vacuums_move));
    }

    /// <summary>The first one has all that it wants when the player fills the second: neither drives off while pieces still fly to one of them.</summary>
    [Fact]
    public void Vacuum_cleaners_wait_until_all_has_arrived_in_each_that_is_full()
    {
        // The swap at column 2 completes three red for the cleaner at (3,0), and the one at column
        // 7 three yellow for the cleaner at (9,0). Each lacks only one.
        var core = new CoreDriver(Level("defcdefcde cdafedcbef aadefbbecd, vacuum (red 3 left 1) on (3,0), vacuum (yellow 3 left 1) on (9,0)", steps: 9, target: 99)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        core.Tick(5);
        core.Send(CommandKind.Move, 7, 2, Up);
        core.Tick(80);
        // Reports the red ones alone. The yellow ones still count as flying, which must hold back
        // both cleaners.
        core.Send(CommandKind.PieceCollected, 50001);
        core.Tick(40);
        Assert.Equal(0, Told(core, evt_vacuums_move));
        core.Send(CommandKind.PieceCollected, 50002);
        core.Tick(5);
        Assert.Equal(2, Told(core, evt_vacuums_move));
    }

    /// <summary>A match that is still to burst makes the ball swell, and so does the plane that the player sets off before.</summary>
    [Fact]
    public void What_is_hit_by_two_moves_shows_one_hit_after_the_other()
    {
        // The first swap lets three b's meet at columns 1 to 3, right beside the ball at (4,2).
        // The plane P lies directly above the ball.
        var core = new CoreDriver(Level("cdefccdef cbadPdcad aabbfaabc, rubber ball on (4,2)", steps: 9, target: 99)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        core.Tick(5);
        // A press and a release on the same cell are a tap, which sets the plane off before the
        // b's have burst.
        core.Send(CommandKind.ButtonDown, message => CoreDriver.WriteCell(message, 1, 4, 1));
        core.Send(CommandKind.ButtonUp);
        core.Rest();
        var swells = core.Events.Select(static bytes => Message.Event(bytes)).Where(static told => told.Kind == evt_hp_sync && told.Content.Int(2) > 0).Select(static told => told.Content.Int(2));
        // The two hits must be told as rising values, first 1 and then 2. Events with 0 are
        // filtered out.
        Assert.Equal([1, 2], swells);
    }

    static int Told(CoreDriver core, EventKind kind) => core.Events.Count(bytes => Message.Event(bytes).Kind == kind);

    [Fact]
    public void Touches_drag_select_and_set_off()
    {
        // The touches build on one another: each finds the selection that the one before has left,
        // so their order matters. A refused swap also ends the selection, which is why the third
        // touch selects again.
        var core = new CoreDriver(Level("Habcd cabab bcdcd cadab", steps: 9, target: 99)).Begin();
        Assert.Equal("select", Touch(core, 1, 0, 0));      // a tap selects,
        Assert.Equal("refuse", Touch(core, 2, 0, 0));      // a tap on the neighbour swaps: no match here
        Assert.Equal("select", Touch(core, 2, 1, 0));
        Assert.Equal("unselect", Touch(core, 2, 1, 0));    // the same piece again puts it back
        Assert.Equal("refuse", Touch(core, 1, 1, 2));
        // The view has no count before the first step is told, and -1 stands for that.
        Assert.Equal(-1, core.View.StepsLeft);             // none of it costs a step
        Assert.Equal("step", Touch(core, 0, 0, 0));        // a special goes off at once
        Assert.Equal(8, core.View.StepsLeft);
    }

    [Fact]
    public void A_swipe_moves_the_piece_that_was_pressed_also_when_it_has_fallen_since()
    {
        // The c at (0,1) is pressed while the match below it is still playing out. When the a's
        // have burst, it drops to (0,2).
        var core = new CoreDriver(Level("abcdefabcd cdabfecdab aabcefaabc", steps: 9, target: 99)).Begin();
        core.Send(CommandKind.Move, 2, 2, Up);
        core.Tick(5);
        core.Send(CommandKind.ButtonDown, message => CoreDriver.WriteCell(message, 1, 0, 1));
        core.Rest();
        core.Send(CommandKind.ButtonMove, Right);
        core.Rest();
        var (pressed, refused) = (Last(core, evt_button_down), Last(core, evt_swap_enable));
        // The swap is refused, and the refusal must name the pressed piece and the cell where it
        // lies now.
        Assert.Equal((pressed.Int(1), (0, 2)), (refused.Int(3), refused.Cell(6)));
    }

    [Fact]
    public void What_an_item_moves_is_no_longer_selected()
    {
        var core = new CoreDriver(Level("Habcd cabab bcdcd cadab", steps: 9, target: 99)).Begin();
        Assert.Equal("select", Touch(core, 4, 1, 0));
        // Takes the piece at (4,3), so the column above it moves down, the selected piece
        // included.
        core.UseItem(1, 4, 3);
        core.Rest();
        // (3,1) is the neighbour of the cell that was tapped first. Were that still selected, this
        // tap would try a swap.
        Assert.Equal("select", Touch(core, 3, 1, 0));
    }

    /// <summary>
    /// Throws when no such event was told, which fails the test.
    /// </summary>
    static Message Last(CoreDriver core, EventKind kind) => core.Events.ConvertAll(static bytes => Message.Event(bytes)).Last(told => told.Kind == kind).Content;

    /// <summary>A press on a cell, then a drag in a direction or a tap; tells what the core made of it.</summary>
    static string Touch(CoreDriver core, int x, int y, int direction)
    {
        // Forgets what was told before, so that the answer comes from this touch alone.
        core.Events.Clear();
        core.Send(CommandKind.ButtonDown, message => CoreDriver.WriteCell(message, 1, x, y));
        if (direction == 0) core.Send(CommandKind.ButtonUp);
        else core.Send(CommandKind.ButtonMove, direction);
        core.Rest();
        var told = core.Events.ConvertAll(bytes => Message.Event(bytes).Kind);
        // One touch may tell several of these, so the order decides: a step outweighs a refusal,
        // and both outweigh a change of the selection.
        return told.Contains(evt_left_operates) ? "step" : told.Contains(evt_swap_enable) ? "refuse" : told.Contains(evt_select) ? "select" : told.Contains(evt_unselect) ? "unselect" : "nothing";
    }

    /// <summary>Random colours on a board with a bit of everything.</summary>
    static MapRow Garden(int steps = 14)
    {
        var map = LevelPicture.Read("1.txt", $"""
            steps    {steps}
            targets  red 12, box all, ice 4
            colours  red, yellow, blue, green
            board
            o o o o o o o
            o o o o o o o
            o i i|i i o o
            o o 2 2 o r o
            o o o o o o o
            o j o o o o o
            legend
            i  ice 2
            2  box 2
            r  rope 1
            j  jelly 1
            """);
        return map;
    }

    [Fact]
    public void A_play_comes_out_the_same_at_any_pace_and_from_its_record()
    {
        // The list at the end plays the three games once. Left lazy, the query would play them
        // again at each use.
        var plays = new[] { 1, 2, 7 }.Select(pace =>
        {
            var core = new CoreDriver(Garden()) { TicksPerCall = pace }.Begin(seed: 5).PlayToTheEnd();
            // PlayToTheEnd stops as soon as the result is known; the bonus still has to run before
            // the coins are final.
            core.Rest();
            return (core, Result: core.End());
        }).ToList();
        foreach (var (core, result) in plays) Assert.Equal(Outcome(plays[0].core, plays[0].Result), Outcome(core, result));

        // No Begin here: the record itself holds the start command. The core gets the commands
        // before its first tick, so the times in them must put them in their places.
        var replayed = new CoreDriver(Garden());
        foreach (var command in new Message(plays[0].core.Record).Fields(1)) Assert.Equal(0, replayed.Send(command));
        // Rest may stop at a quiet moment between two commands, so the loop after it goes on until
        // the level is over or lost.
        replayed.Rest(most: 20000);
        while (replayed.States[^1] is not (LevelState.Over or LevelState.Failed)) replayed.Tick();
        Assert.Equal(Outcome(plays[0].core, plays[0].Result), Outcome(replayed, replayed.End()));
        // Only the recorded side is filtered, so the replay must not tell a list of swaps at all.
        Assert.Equal(plays[0].core.Events.Where(bytes => Message.Event(bytes).Kind != evt_swap_list), replayed.Events);   // hints are asked for by hand
    }

    static (int Coins, int IsWon, int Steps, string Board) Outcome(CoreDriver core, Message result) => (result.Int(3), result.Int(4), core.View.StepsLeft, core.View.Picture);

    /// <summary>Else boards with few colours go on for minutes. Four of a kind meet where the row bomb has been.</summary>
    [Fact]
    public void Groups_of_the_bonus_leave_no_specials()
    {
        // The row bomb H clears the middle row, and the a's above it drop onto those below: four
        // in a column, which burst without leaving a special. The second column keeps b, c, d and
        // b, which settle in the two lowest rows.
        var resolver = new Resolver(StartBoard.Build(new Level(Level("ab ac Hb ad ab", steps: 0, target: 9), StandardKinds.Table, new StartOrder(1, 1))));
        Assert.Equal(2, resolver.PlayBonus(new BonusPrices(new ConfigRecords()), coinsBefore: 0));
        Assert.Equal(".. .. .. bc db", BoardPicture.Write(resolver.Position.Board));
    }

    [Fact]
    public void Skipping_the_bonus_pays_as_much_as_watching_it()
    {
        // Both play the same seed by the same hints, so they reach the bonus with equal boards and
        // steps.
        var (patient, hasty) = (new CoreDriver(Garden(steps: 30)).Begin().PlayToTheEnd(), new CoreDriver(Garden(steps: 30)).Begin().PlayToTheEnd());
        hasty.Send(CommandKind.JumpSuccess);
        hasty.Tick();
        Assert.Equal(LevelState.Over, hasty.States[^1]);
        patient.Rest();
        Assert.Equal((LevelState.Over, true), (patient.States[^1], patient.IsStable));
        var (watched, skipped) = (patient.End(), hasty.End());
        Assert.Equal(watched.Int(3), skipped.Int(3));
        // More than the 20 of a win without a bonus. Otherwise the equality above would hold even
        // if neither way paid anything.
        Assert.True(watched.Int(3) > 20);
        Assert.Equal(watched.Int(3), patient.View.Coins);
    }
}
