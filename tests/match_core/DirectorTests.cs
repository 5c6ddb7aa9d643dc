/*
 * Plays seeded random games on a LevelPlay directly, without the entry points, and hands what it
 * tells to a ViewModel; whenever the play has come to rest, the view's board must equal the
 * core's. The tests turn a drawn board into a map and run several games on it at once. WatchedGame
 * drives one game in one of four ways: Play lets each command come to rest, Fumble sends random
 * commands, Hurry swaps while pieces still fall, and Follow plays the record of Hurry again. The
 * four go on from the same tick, which only rises, so a WatchedGame serves for a single game.
 */
using MatchCore;
using Xunit;

namespace Tests.Match;

/// <summary>Random games on boards with everything on them: whatever the core tells must make sense to a view that knows nothing else.</summary>
public class DirectorTests
{
    const string Plain = """
        board
        o o o o o o o o o
        o o o o o o o o o
        o o o o o o o o o
        o o o o o o o o o
        o o o o o o o o o
        o o o o o o o o o
        o o o o o o o o o
        """;

    /// <summary>
    /// The line of dashes and the upright strokes stand between cells and are no cells themselves:
    /// this board has eight rows of nine.
    /// </summary>
    const string Obstacles = """
        board
        . o o o s o o o .
        o o o o o o o o o
        o f o|o o o|o f o
            - -   - -
        o 2 2 o h o R 1 o
        o i i o h o i i o
        o I i r o r i I o
        o o j o J o j o o
        o o o E E E o o o
        legend
        s  source, drop item
        f  falling box 2
        1  box 1
        2  box 2
        R  red box 2
        h  hole
        i  ice 1
        I  ice 2
        r  rope 2
        j  jelly 1
        J  jelly 2, ice 1
        E  exit
        """;

    /// <summary>
    /// The dots part the upper rows into a left and a right half and cut both off from the three
    /// rows below. The leave and the arrive cell share the number 1 and the third column, one above
    /// the gap and one below it.
    /// </summary>
    const string Ways = """
        board
        o o o o . o o o o
        o w o o . o o o o
        o o o o . o o w o
        o o L o . o o o o
        . . . . . . . . .
        o o A o . o p o o
        o o o o . o o o o
        o o o o o o o o o
        legend
        w  wallpaper
        L  leave 1
        A  arrive 1
        p  first plane + rainbow + area bomb
        """;

    const string Vines = """
        board
        o o o o o o o o
        o f o o o o o o
        o o o o o o g o
        o o o o o o o o
        o o o F o o o o
        o o o o o o o o
        legend
        f  flowerpot 1 (right 3)
        g  flowerpot 1 (left 3)
        F  flowerpot 2 (up 2)
        """;

    /// <summary>
    /// High targets keep the goals from deciding a game, so its length depends on the steps.
    /// </summary>
    [Theory]
    [InlineData(Plain, "red 9999")]
    [InlineData(Obstacles, "drop item 99, ice 99, box 99")]
    [InlineData(Ways, "wallpaper 99")]
    [InlineData(Vines, "flowerpot 99")]
    public void What_is_told_always_makes_sense(string board, string targets)
    {
        var map = LevelPicture.Read("1.txt", $"steps 40\ntargets {targets}\ncolours red, yellow, blue, green\n{board}");
        // Seeds 1 to 6, since the upper bound is exclusive. The threads share one map, so nothing
        // that a game calls may write to it.
        Parallel.For(1, 7, seed => new WatchedGame(map, (uint)seed).Play());
    }

    /// <summary>Someone who touches everything at any time, and a view that reports its counters too early and twice.</summary>
    [Fact]
    public void Not_even_a_restless_player_confuses_the_view()
    {
        var map = LevelPicture.Read("1.txt", $"steps 30\ntargets red 60, box all\ncolours red, yellow, blue, green\n{Obstacles}");
        Parallel.For(1, 7, seed => new WatchedGame(map, (uint)seed).Fumble());
    }

    /// <summary>Someone who swipes on while pieces fall. The record of it leads to the same end.</summary>
    [Theory]
    [InlineData(Plain, "red 9999")]
    [InlineData(Obstacles, "drop item 99, ice 99, box 99")]
    [InlineData(Ways, "wallpaper 99")]
    [InlineData(Vines, "flowerpot 99")]
    public void Moves_that_are_told_side_by_side_make_sense_too(string board, string targets)
    {
        var map = LevelPicture.Read("1.txt", $"steps 40\ntargets {targets}\ncolours red, yellow, blue, green\n{board}");
        Parallel.For(32, 44, seed =>   // two of these let a piece fall that was still being swapped
        {
            var game = new WatchedGame(map, (uint)seed);
            game.Hurry();
            // The follower needs the same map and seed: the record holds what the player sent,
            // while the board and all that is born come from the seed.
            Assert.Equal(game.Board, new WatchedGame(map, (uint)seed).Follow(game));
        });
    }

    sealed class WatchedGame
    {
        readonly ViewModel view = new(StandardKinds.Table);
        readonly LevelPlay play;
        readonly MoveList moves;
        readonly MatchRecord record = new();
        /// <summary>
        /// Draws the player's choices. It is seeded from the game's seed, so a seed that fails can
        /// be played again.
        /// </summary>
        MatchCore.Stream luck;
        /// <summary>
        /// The time of the game, counted on by whichever method drives it. Follow reads it from the
        /// other game to know when to stop.
        /// </summary>
        long tick = 1;

        public WatchedGame(MapRow map, uint seed)
        {
            var records = new ConfigRecords();
            var level = new Level(map, StandardKinds.Table, new StartOrder(1, seed));
            // The view must have taken in a message by the time Do or Advance returns, since the
            // boards are compared right after. The last callback is dropped; the games read the
            // state from the play.
            play = new LevelPlay(level, new Timings(records), new BonusPrices(records), record, message => view.Receive(message.Span), _ => { });
            moves = new MoveList(level);
            luck = new(seed, 7);
        }

        public void Play()
        {
            play.Begin(tick);
            view.AssertEquals(play.Position.Board);
            Do(CommandKind.Boosters, 1, 1, 1);
            Do(CommandKind.StreakGifts, 1, 1, 1, 1);
            Do(CommandKind.LoadFinished);
            while (play.State == LevelState.Playing && play.Position.Steps > 5) MakeMove();
            // The loop stops at five steps or fewer, so the forced win still finds steps to use
            // up, and the view must have followed them down to 0.
            Do(CommandKind.ForceWin, 1);
            Assert.Equal((LevelState.Over, true, 0), (play.State, view.Result, view.StepsLeft));
            Assert.Equal(play.Coins, view.Coins);
        }

        public void Fumble()
        {
            play.Begin(tick);
            Do(CommandKind.LoadFinished);
            // Repeated entries are weights: ButtonDown holds 3 of the 18 places, so one command in
            // six is a press.
            CommandKind[] any =
            [
                CommandKind.ButtonDown, CommandKind.ButtonDown, CommandKind.ButtonDown, CommandKind.ButtonMove, CommandKind.ButtonMove, CommandKind.ButtonUp, CommandKind.ButtonClear,
                CommandKind.Move, CommandKind.GetSwapList, CommandKind.GetDropHints, CommandKind.UseItem, CommandKind.CollectAll, CommandKind.AddSteps,
                CommandKind.LoadFinished, CommandKind.ManualReload, CommandKind.Trigger, CommandKind.UseTool, CommandKind.Boosters,
            ];
            for (; tick < 20000 && play.State != LevelState.Over; tick++)
            {
                if (luck.Below(6) == 0)
                {
                    var kind = any[luck.Below(any.Length)];
                    // Both run from 0 to 9 on a board of nine columns and eight rows, so column 9
                    // and rows 8 and 9 lie outside it.
                    var (x, y) = (luck.Below(10), luck.Below(10));
                    // The numbers stand in different places for different kinds: an item comes
                    // before its cell and the cell to the right, ButtonMove has its direction
                    // first, and the others get the cell and then a direction. A direction of 0 is
                    // none of the four.
                    play.Do(kind == CommandKind.UseItem ? new Command(kind, -1, luck.Below(4), x, y, x + 1, y)
                        : kind == CommandKind.ButtonMove ? new Command(kind, -1, luck.Below(5)) : new Command(kind, -1, x, y, luck.Below(5)), tick);
                }
                play.Advance(tick, isSeen: luck.Below(2) == 0);
                if (play.IsStable) view.AssertEquals(play.Position.Board);
            }
            // The view's count is -1 until it is told of a step, so this fails if the whole game
            // passed without one.
            Assert.True(view.StepsLeft >= 0, "nothing was played");
        }

        public string Board => BoardPicture.Write(play.Position.Board);

        /// <summary>Plays the record of another game, and returns the last board.</summary>
        public string Follow(WatchedGame other)
        {
            var commands = new Queue<Command>(new Message(other.record.ToBytes(1, 0, default)).Fields(1).Select(static bytes => Command.Read(bytes)));
            play.Begin(tick);
            // A command is due once its SentAt lies below the tick, and goes in before that tick's
            // Advance, in the order in which Hurry does both.
            for (; tick < other.tick; tick++)
            {
                while (commands.TryPeek(out var next) && next.SentAt < tick) play.Do(commands.Dequeue(), tick);
                play.Advance(tick, isSeen: true);
            }
            return Board;
        }

        public void Hurry()
        {
            play.Begin(tick);
            play.Do(Command.Read([0x12, 0x03, 0xba, 0x06, 0x00]), ++tick);   // as a message: the record keeps it
            var layout = play.Position.Level.Layout;
            for (; tick < 20000 && play.State is LevelState.Playing or LevelState.Shuffling; tick++)
            {
                if (luck.Below(6) == 0)
                {
                    moves.Find(play.Position);
                    if (moves.Count == 0) continue;
                    var move = moves[luck.Below(moves.Count)];
                    // Cleared first, so that an id from an earlier press can't pass for the answer
                    // to this one.
                    view.Pressed = 0;
                    play.Do(new Command(CommandKind.ButtonDown, -1, layout.X(move.From), layout.Y(move.From)), tick);
                    // The core's board runs ahead of the picture. A pressed piece that the view
                    // still has in another cell must be the one that the core already keeps in
                    // this cell.
                    if (view.LiesElsewhere(view.Pressed, (layout.X(move.From), layout.Y(move.From)))) Assert.Equal(play.Position.Board.Pieces[move.From].Id, view.Pressed);   // it will come there
                    // Stays 0 for a tap. For a swap it becomes the direction whose neighbour is
                    // the target: if Next(From, 2) is To, it is 2.
                    var way = 0;
                    for (var direction = 1; direction <= 4 && !move.IsTap; direction++) if (layout.Next(move.From, direction) == move.To) way = direction;
                    play.Do(new Command(CommandKind.ButtonMove, -1, way), tick);
                }
                play.Advance(tick, isSeen: true);
                if (play.IsStable) view.AssertEquals(play.Position.Board);
            }
            // Also fails when the loop ran out of ticks with steps unused.
            Assert.Equal(0, view.StepsLeft);
        }

        void MakeMove()
        {
            moves.Find(play.Position);
            // One time in three the best move, else any from the list. This needs at least one
            // move, so it is called only at rest and while the level is being played.
            var move = moves[luck.Below(3) == 0 ? moves.Best : luck.Below(moves.Count)];
            var layout = play.Position.Level.Layout;
            var pieces = play.Position.Board.Pieces;
            if (luck.Below(8) == 0) Do(CommandKind.UseItem, 1 + luck.Below(3), layout.X(move.From), layout.Y(move.From), layout.X(move.To), layout.Y(move.To));
            else if (move.IsTap) Do(CommandKind.Trigger, pieces[move.From].Id);
            else Do(CommandKind.Swap, pieces[move.From].Id, pieces[move.To].Id);
        }

        void Do(CommandKind kind, int a = 0, int b = 0, int c = 0, int d = 0, int e = 0)
        {
            // The command takes a new tick, and the loop advances from that same one: from 10, the
            // command comes at 11 and the Advances at 11, 12 and so on.
            play.Do(new Command(kind, -1, a, b, c, d, e), ++tick);
            for (var waited = 0; !play.IsStable; waited++)
            {
                Assert.True(waited < 20000, $"{kind} never ends");
                play.Advance(tick++, isSeen: true);
            }
            view.AssertEquals(play.Position.Board);
        }
    }
}
