/*
 * Plays one command on a small board and compares all that is told of it with one line of text.
 * The test sets up a LevelPlay, sends the command and advances tick by tick until the play is
 * stable. Meanwhile the local function Hear takes each message apart, has Names put it into words
 * and keeps these with the current tick. In the end the entries are grouped by tick into the
 * stream that the test data spell out.
 */
using MatchCore;
using Xunit;
using static MatchCore.EventKind;

namespace Tests.Match;

/// <summary>What the game is told of a move, tick by tick. The view is built on these streams.</summary>
public class TimingTests
{
    /// <summary>
    /// Puts an event into a few words, with the numbers that the streams compare. An event without
    /// an entry here is left out of the stream, so a new entry changes the expected text of each
    /// case in which that event occurs.
    /// </summary>
    static readonly Dictionary<EventKind, Func<Message, string>> Names = new()
    {
        [evt_collect] = static told => $"collect {told.All(2).Count}",
        [evt_left_operates] = static told => $"steps {told.Int(1)}",
        [evt_drop] = static told => "fall",
        [evt_stop_drop] = static told => "land",
        [evt_swap] = static told => "swap",
        [evt_stop_swap] = static told => "swapped",
        [evt_rocket] = static told => $"fly to {string.Join(' ', told.All(2).Select(cell => (cell.Int(1), cell.Int(2))))}",
        [evt_explode] = static told => $"explode {told.Int(1)}",
        [evt_crash] = static told => $"crash {told.Int(1)}/{told.Int(2)} of {told.Ints(4).Count}+{told.Ints(5).Count}+{told.Ints(6).Count}",
        [evt_combo_add] = static told => $"combo {told.Int(1)}",
        [evt_combo_finish] = static told => $"combo ends at {told.Int(1)}",
        [evt_rainbow] = static told => $"beams {told.Ints(2).Count}",
        [evt_dual_rainbow] = static told => "two rainbows",
        [evt_hit] = static told => $"shake {told.Ints(4).Count}",
        [evt_swap_enable] = static told => $"refused {told.Int(1)}",
        [evt_hp_sync] = static told => $"points {told.Int(2)}",
        [evt_create] = static told => $"create {told[1].Int(2)}/{told.Int(4)}",
        [evt_replace] = static told => "replace",
        [evt_simple_move] = static told => "merge",
        [evt_start_move] = static told => "carry",
        [evt_stop_move] = static told => "carried",
        [evt_vacuums_collect] = static told => $"cleaner has {told.Int(3)}",
        [evt_vacuums_move] = static told => "drive",
    };

    /// <summary>
    /// The data are board, x, y, direction and stream. In the first case the b on (2,2) changes
    /// places with the a above it, and the lowest row becomes a a a c. The swap is told at 0 and
    /// ends at 15, where three pieces crash; at 25 the two rows above those three cells fall, hence
    /// 6 x fall, and at 36 they land. In the second case four crash, but the created piece fills
    /// one of the cells, and 3 x fall remain.
    /// </summary>
    [Theory]
    [InlineData("abcd cdab aabc", 2, 2, 1, "0: swap, steps 98 | 15: swapped, collect 3, crash 2/0 of 3+0+0, combo 1 | 25: 6 x fall | 36: 6 x land, combo ends at 1")]
    [InlineData("cdcbd aacab dcadc", 2, 2, 1, "0: swap, steps 98 | 15: swapped, collect 4, crash 4/0 of 4+0+0, combo 1 | 27: create 50106/7, 3 x fall | 38: 3 x land, combo ends at 1")]
    [InlineData("abcd cdab abca", 0, 0, 2, "0: refused 2")]
    [InlineData("dbcd aca2 bacd", 1, 2, 1, "0: swap, steps 98 | 15: swapped, points 1, collect 3, crash 2/0 of 3+0+0, combo 1 | 25: 3 x fall | 36: 3 x land, combo ends at 1")]
    [InlineData("dbcd aca1 bacd", 1, 2, 1, "0: swap, steps 98 | 15: swapped, points 0, collect 3, crash 2/0 of 3+1+0, combo 1 | 25: 4 x fall | 36: 4 x land, combo ends at 1")]
    [InlineData("abcab cabdc bHcda dcabd", 1, 2, 0, "0: steps 98, explode 9, shake 2, crash 9/0 of 1+0+0 | 8: 2 x shake 2, crash 9/0 of 2+0+0 | 10: 2 x fall | 16: shake 2, crash 9/0 of 1+0+0 | 18: 4 x fall | 21: 2 x land | 24: collect 1, shake 2, crash 9/0 of 1+0+0 | 26: 2 x fall | 29: 4 x land | 34: 2 x fall | 37: 2 x land | 45: 2 x land, combo ends at 0")]
    [InlineData("abcd bPda cab1", 1, 1, 0, "0: steps 98, collect 1, explode 15, fly to (1, 2), 2 x shake 2, shake 1, crash 15/0 of 4+0+0 | 10: 2 x fall | 21: land | 26: land | 48: collect 1, crash 19/0 of 1+0+0 | 58: 2 x fall | 69: 2 x land, combo ends at 0 | 109: replace, create 50104/7")]
    [InlineData("abcab caRbc bcabc abcab", 2, 1, 4, "0: swap, steps 98 | 15: swapped, beams 6 | 78: collect 6, crash 13/2 of 7+0+0 | 88: 7 x fall | 99: 6 x land | 103: crash 1/1 of 3+0+0, combo 1 | 104: land | 108: crash 2/1 of 3+0+0 | 113: 2 x fall | 118: fall | 124: 2 x land | 129: land, combo ends at 1")]
    [InlineData("abcab caRHc bcabc abcab", 2, 1, 2, "0: swap, steps 98 | 15: swapped, beams 6 | 63: collect 1, replace, create 50107/10 | 66: collect 1, replace, create 50106/10 | 69: collect 1, replace, create 50107/10 | 72: collect 1, replace, create 50106/10 | 75: collect 1, replace, create 50107/10 | 78: collect 1, replace, create 50106/10 | 90: 3 x explode 9, 3 x explode 10, shake 1, crash 13/3 of 2+0+0, 3 x crash 9/3 of 1+0+0, 3 x crash 10/3 of 1+0+0 | 98: shake 1, 3 x crash 9/0 of 1+0+0, 2 x crash 10/0 of 1+0+0 | 100: fall | 106: shake 1, crash 9/0 of 1+0+0 | 108: fall | 111: land | 114: crash 9/0 of 1+0+0 | 119: land | 122: 2 x crash 9/0 of 1+0+0 | 132: fall | 143: land, combo ends at 0 | 183: replace, create 50104/7")]
    [InlineData("abcab caRRc bcabc abcab", 2, 1, 2, "0: swap, steps 98 | 15: swapped, two rainbows | 144: collect 6, crash 25/0 of 20+0+0 | 154: combo ends at 0")]
    [InlineData("abcab caOOc bcabc abcab", 2, 1, 2, "0: swap, steps 98 | 15: swapped, merge | 45: create 50102/9, 2 x replace, explode 12 | 65: 2 x collect 1, collect 3, shake 1, crash 12/0 of 1+0+0, 2 x crash 12/0 of 3+0+0, crash 12/0 of 6+0+0, crash 12/0 of 5+0+0 | 75: combo ends at 0 | 115: replace, create 50104/7")]
    [InlineData("abcab caPHc bcabc abc1b", 2, 1, 2, "0: swap, steps 98 | 15: swapped, create 50110/9, 2 x replace, fly to (2, 2) | 27: 2 x fall | 38: 2 x land | 63: collect 1, explode 21, shake 2, crash 21/0 of 1+0+0 | 69: 2 x shake 2, crash 21/0 of 2+0+0 | 73: fall | 75: 2 x shake 2, crash 21/0 of 2+0+0 | 79: 3 x fall | 84: land | 85: 4 x fall | 90: 3 x land | 96: 4 x land, combo ends at 0")]
    [InlineData("abcab caPPc bcabc abc1b", 2, 1, 2, "0: swap, steps 98 | 15: swapped, collect 1, explode 16, fly to (2, 2) (0, 0) (0, 3), 2 x shake 2, 2 x shake 1, 2 x crash 16/0 of 1+0+0, crash 16/0 of 3+0+0 | 25: 2 x fall | 36: land, fall | 41: 2 x land | 71: 3 x collect 1, 3 x crash 19/0 of 1+0+0 | 81: 3 x fall | 92: 3 x land, combo ends at 0")]
    [InlineData("dbcd acab bacd, belt (head down) on (3,0), belt (middle down) on (3,1), belt (tail up) on (3,2)", 1, 2, 1, "0: swap, steps 98 | 15: swapped, collect 3, crash 2/0 of 3+0+0, combo 1 | 25: 3 x fall | 36: 3 x land | 40: 3 x carry | 60: 3 x carried, combo ends at 1")]
    [InlineData("dbcdc acabb bacdd, vacuum (red 3 left 2) on (4,0)", 1, 2, 1, "0: swap, steps 98 | 15: swapped, collect 3, cleaner has 1, cleaner has 2, cleaner has 3, crash 2/0 of 3+0+0, combo 1 | 25: 3 x fall | 36: 3 x land, combo ends at 1 | 217: drive | 226: crash 42/0 of 1+0+0 | 246: crash 41/0 of 0+1+0 | 256: combo ends at 0")]
    public void A_move_is_told_in_good_time(string board, int x, int y, int direction, string expected)
    {
        var map = BoardPicture.Read(board);
        map.Target.Add(new(50001, 99));
        var records = new ConfigRecords();
        // Hear reads this tick when a message arrives. It stays 0 through Begin and both calls of
        // Do, and the loop then moves it on.
        var (tick, told) = (0L, new List<(long Tick, string What)>());
        var play = new LevelPlay(new Level(map, StandardKinds.Table, new StartOrder(1, 1)), new Timings(records), new BonusPrices(records), new MatchRecord(), Hear, _ => { });
        play.Begin(1);
        play.Do(new Command(CommandKind.LoadFinished, -1), 1);
        // Pieces are held row by row: (1,2) on a board of five columns is 1 + 2 * 5 = 11. The id
        // is taken before the command, while the piece still lies there.
        var id = play.Position.Board.Pieces[x + y * map.Column].Id;
        // Direction 0 stands for no move at all: the piece is triggered where it lies, and its id
        // is needed instead of the cell.
        play.Do(direction == 0 ? new Command(CommandKind.Trigger, -1, id) : new Command(CommandKind.Move, -1, x, y, direction), 2);
        // The limit ends a play that does not come to rest; its stream up to tick 999 is then
        // compared like any other.
        for (tick = 2; tick < 1000 && !play.IsStable; tick++) play.Advance(tick, isSeen: false);

        // The command is given for tick 2, so 2 is taken off and each stream begins at 0. Equal
        // words within a tick are drawn together at the place of the first, as in "6 x land". The
        // order of different words counts, but how equal ones were mixed with others is lost.
        var stream = string.Join(" | ", told.GroupBy(entry => entry.Tick).Select(group => $"{group.Key - 2}: {string.Join(", ", group.GroupBy(entry => entry.What).Select(same => same.Count() > 1 ? $"{same.Count()} x {same.Key}" : same.Key))}"));
        Assert.Equal(expected, stream);

        void Hear(ReadOnlyMemory<byte> message)
        {
            var (kind, content) = Message.Event(message.Span);
            // Leaves out what is told before the loop starts, such as the building of the board,
            // because tick is still 0 then.
            if (tick > 1 && Names.TryGetValue(kind, out var name)) told.Add((tick, name(content)));
        }
    }
}
