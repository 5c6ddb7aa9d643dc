using MatchCore;
using Xunit;
using static MatchCore.EventKind;

namespace Tests.Match;

/// <summary>What is told when several things happen beside each other.</summary>
[Collection("match core")]
public class SideBySideTests
{
    static IEnumerable<(EventKind Kind, Message Content)> Told(CoreDriver core) => core.Events.Select(static bytes => Message.Event(bytes));

    static MapRow Level(string board, int target = 50005)
    {
        var map = BoardPicture.Read(board);
        (map.Id, map.MaxStep) = (1, 99);
        map.Target.Add(new(target, 99));
        return map;
    }

    /// <summary>A row bomb runs along the belt. The left groups have burst when the last column on the right still falls: it lands in the tick in which the belt moves, and is told after that.</summary>
    [Fact]
    public void A_belt_carries_nothing_that_still_falls()
    {
        var belt = string.Concat(Enumerable.Range(0, 7).Select(static x => $", belt ({(x == 0 ? "head" : x == 6 ? "tail" : "middle")} {(x == 6 ? "left" : "right")}) on ({x},2)"));
        var core = new CoreDriver(Level("acbabdb acbbccd Hcbcdcb" + belt)).Begin();
        core.Send(CommandKind.ButtonDown, message => CoreDriver.WriteCell(message, 1, 0, 2));
        core.Send(CommandKind.ButtonUp);
        core.Rest();   // the view sees to it
    }

    /// <summary>After a move on the left the belt brings three together, and what lies above them falls when they have burst.</summary>
    static CoreDriver BeginBesideBelt() =>
        new CoreDriver(Level("bcbdc bdacd cbcaa, belt (head down) on (2,0), belt (middle down) on (2,1), belt (tail up) on (2,2)")).Begin();

    [Fact]
    public void A_finger_on_a_belt_that_has_just_turned_touches_what_is_seen_there()
    {
        var core = BeginBesideBelt();
        core.Send(CommandKind.Move, 0, 2, 2);
        while (Told(core).Count(static told => told.Kind == evt_stop_move) < 3) core.Tick();
        var carried = Told(core).Single(static told => told.Kind == evt_stop_move && told.Content.Cell(5) == (2, 1)).Content;
        core.Send(CommandKind.ButtonDown, static message => CoreDriver.WriteCell(message, 1, 2, 1));
        core.Tick();
        Assert.Equal(carried.Int(1), Told(core).Last(static told => told.Kind == evt_button_down).Content.Int(1));
    }

    /// <summary>The second swap matches only when all rests.</summary>
    [Theory]
    [InlineData(2, 1)]    // right after the first move
    [InlineData(90, 2)]
    public void Where_belts_turn_a_swap_that_would_have_to_wait_for_long_is_forgotten(int ticksBetween, int swaps)
    {
        var core = BeginBesideBelt();
        core.Send(CommandKind.Move, 0, 2, 2);
        var pair = (core.View.IdOn(3, 0), core.View.IdOn(3, 1));
        core.Tick(ticksBetween);
        core.Send(CommandKind.Swap, pair.Item1, pair.Item2);
        core.Rest();
        Assert.Equal(swaps, Told(core).Count(static told => told.Kind == evt_swap));
    }

    /// <summary>The blast reaches paper and papers all its cells. That of its own cell counts in the rules, but is never told: counter and board stay one behind.</summary>
    [Theory]
    [InlineData(true)]    // the rake
    [InlineData(false)]   // a rainbow and a colour
    public void Wallpaper_on_the_cell_of_a_blast_is_told_too(bool isRake)
    {
        var map = LevelPicture.Read("1.txt", """
            steps    9
            targets  wallpaper 14
            colours  red, yellow, blue, green
            board
            o o o o o
            o o R r o
            w o o o o
            legend
            w  wallpaper, red
            R  rainbow
            r  red
            """);
        map.Id = 1;
        var core = new CoreDriver(map).Begin();
        if (isRake) core.UseItem((int)Item.CrossRemove, 1, 2);
        else core.Send(CommandKind.Move, 2, 1, 2);
        core.Rest();
        var papered = Told(core).Where(static told => told.Kind == evt_switch_wallpaper).Select(static told => told.Content.Int(1)).ToList();
        var counted = Told(core).Where(static told => told.Kind == evt_collect).SelectMany(static told => told.Content.All(2)).Select(static entry => entry.Cell(3)).ToList();
        Assert.Contains(isRake ? (1, 2) : (3, 1), counted);   // where the blast began
        Assert.Equal(papered.Count, counted.Count);
    }
}
