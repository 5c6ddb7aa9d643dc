/*
 * Checks the level texts of the game and the code that reads, builds and judges them. Some tests
 * load every text in the levels folder and let bots or whole random games play it, shuffle its
 * board, or compare it with the built table; others read a small level written in the test to pin
 * down one rule, such as the choice of a hint, the colours for a skill or the wording of an error.
 * Levels reads the files anew for each test that asks, so no test sees a map that another has
 * used.
 */
using MatchCore;
using Xunit;

namespace Tests.Match;

public class LevelTests
{
    static string Folder
    {
        get
        {
            // Climbs from the output folder until a parent holds content/levels. The base
            // directory ends in a separator, so the first step may only strip that. Above the root
            // GetDirectoryName gives null, and Path.Combine then throws, which ends the search.
            var folder = AppContext.BaseDirectory;
            while (!Directory.Exists(Path.Combine(folder, "content", "levels"))) folder = Path.GetDirectoryName(folder)!;
            return Path.Combine(folder, "content", "levels");
        }
    }

    /// <summary>
    /// Comes from the runtime configuration of the test program, not from the folder search above.
    /// </summary>
    static string Content => (string)AppContext.GetData("Tansy.Content")!;

    static IEnumerable<MapRow> Levels => Directory.GetFiles(Folder, "*.txt").Select(static file => LevelPicture.Load(file));

    [Fact]
    public void Every_level_can_be_won()
    {
        // The list keeps the games from being played again for each of the two assertions.
        var reports = Levels.Select(map => LevelCheck.Play(map, StandardKinds.Table, "greedy", games: 40)).ToList();
        // Assert.All passes on an empty sequence, so the count makes sure that levels were found
        // at all.
        Assert.True(reports.Count >= 30);
        Assert.All(reports, report => Assert.Empty(report.Problems));
    }

    /// <summary>Moves, items and gifts at any moment, bought steps, the bonus. <c>MatchBot fuzz</c> plays more of them.</summary>
    [Fact]
    public void Whole_games_leave_nothing_wrong()
    {
        foreach (var map in Levels)
            for (var seed = 1; seed <= 4; seed++) Assert.Null(new WholeGame(map, new Random(seed), (uint)seed).Play());
    }

    [Fact]
    public void A_level_without_end_whose_target_is_not_there_is_reported()
    {
        // Blue is a target but not among the colours, so no number of steps can win.
        var map = LevelPicture.Read("1.txt", "steps 999\ntargets blue 9\ncolours red, green, pink\nboard\no o o o\no o o o\no o o o\no o o o");
        Assert.Contains("none of 2 games was won", LevelCheck.Play(map, StandardKinds.Table, "greedy", games: 2).Problems);
    }

    /// <summary>
    /// Of 200 games at least 160 must be won; the next test, with its bound of 0.95, asks for 190.
    /// </summary>
    [Fact]
    public void Even_random_moves_mostly_win_the_first_levels() =>
        Assert.All(Levels.Where(map => map.Id <= 3), map => Assert.InRange(LevelCheck.Play(map, StandardKinds.Table, "random", games: 200).WinRate, 0.8, 1));

    /// <summary>The third level is the first that tells of specials.</summary>
    [Fact]
    public void Whoever_only_matches_wins_the_levels_before_specials_are_taught() =>
        Assert.All(Levels.Where(map => map.Id <= 2), map => Assert.InRange(LevelCheck.Play(map, StandardKinds.Table, "matching", games: 200).WinRate, 0.95, 1));

    [Fact]
    public void The_hint_cuts_a_vine_before_it_minds_the_pot()
    {
        var map = LevelPicture.Read("1.txt", """
            steps    9
            targets  flowerpot all
            colours  red, yellow, blue, green

            board
            f v
            r b
            r b
            y g
            r b

            legend
            f  flowerpot 1 (right 1)
            v  vine, green
            r  red
            y  yellow
            b  blue
            g  green
            """);
        var level = new Level(map, StandardKinds.Table, new StartOrder(1, 1));
        var moves = new MoveList(level);
        moves.Find(StartBoard.Build(level));
        // There are two moves: the lowest red or the lowest blue goes up one row and completes
        // three in its column. A cell's number is row times columns plus column, so the remainder
        // is the column: 7 % 2 = 1 for the blue side, 6 % 2 = 0 for the red.
        Assert.Equal((2, 1), (moves.Count, moves[moves.Best].To % map.Column));   // three blue ones below the vine, not three red ones below the pot
    }

    [Fact]
    public void A_level_whose_games_get_stuck_is_reported()
    {
        var map = BoardPicture.Read("aabac");
        // The row holds only three of this colour, so the one match it allows leaves the target
        // one short.
        map.Target.Add(new(50001, 4));
        Assert.Contains("5 of 5 games got stuck: no move was left, and no piece that a shuffle could use", LevelCheck.Play(map, StandardKinds.Table, "greedy", games: 5).Problems);
    }

    [Fact]
    public void Every_shuffle_leaves_the_same_pieces_a_move_and_no_group()
    {
        foreach (var map in Levels)
        {
            for (var seed = 1u; seed <= 20; seed++)
            {
                var position = StartBoard.Build(new Level(map, StandardKinds.Table, new StartOrder(map.Id, seed)));
                // Taken before the shuffle, which works on this same position. The ids must be the
                // same when sorted, but not in the same order, so pieces change places and none is
                // swapped for a new one.
                var pieces = Pieces(position);
                Assert.True(new Resolver(position).Reshuffle());
                Assert.Equal(pieces.Order(), Pieces(position).Order());
                Assert.NotEqual(pieces, Pieces(position));
                Assert.True(LegalMoves.Exist(position.Board));
                Assert.Equal(0, new GroupFinder(position.Level.Layout).Find(position.Board));
            }
        }
    }

    /// <summary>
    /// Copies the ids in the order of the cells, so a list taken earlier doesn't change with the
    /// board.
    /// </summary>
    static List<int> Pieces(Position position) => [.. position.Board.Pieces.ToArray().Select(piece => piece.Id)];

    [Fact]
    public void What_hangs_over_an_empty_cell_falls_before_the_level_begins()
    {
        // Five of the twelve cells are drawn as nothing, two of them below the box in the third
        // column. Once the board is built a piece must be in each, and no group may have come
        // about on the way.
        var map = LevelPicture.Read("1.txt", """
            steps    9
            targets  red 9
            colours  red, yellow, blue, green
            board
            o o 2 o
            n o n n
            o n n o
            legend
            2  box 2
            n  nothing
            """);
        var position = StartBoard.Build(new Level(map, StandardKinds.Table, new StartOrder(1, 1)));
        Assert.All(position.Board.Pieces.ToArray(), piece => Assert.True(piece.Exists));
        Assert.Equal(0, new GroupFinder(position.Level.Layout).Find(position.Board));
    }

    [Fact]
    public void The_levels_of_the_game_are_those_that_the_bots_play()
    {
        var built = MapRow.ReadTable(File.ReadAllBytes(Path.Combine(Content, "tables", "MapTable.bytes")));
        // A text that was changed without building the table again fails here. The strict
        // comparison also refuses members that only one side has.
        Assert.All(Levels, level => Assert.Equivalent(level, built[level.Id], strict: true));
    }

    [Theory]
    [InlineData(0, 50001)]   // not judged yet
    [InlineData(1, 50002)]
    [InlineData(2, 50001)]
    [InlineData(3, 50003)]
    public void Players_get_the_colours_for_their_skill(int playerTag, int colour)
    {
        var map = LevelPicture.Read("1.txt", "steps 9\ntargets red 9\ncolours red\nbeginners yellow\nexperts blue 5\nboard\no");
        var level = new Level(map, StandardKinds.Table, new StartOrder(1, 1) { PlayerTag = playerTag });
        // The level's colours are indices into its Kinds, so the id is looked up there. Tag 1
        // takes the line for beginners and tag 3 the one for experts; 0 and 2 keep the plain
        // colours.
        Assert.Equal(colour, level.Kinds[Assert.Single(level.Colours.Kinds.ToArray())].Id);
    }

    /// <summary>
    /// The number in brackets counts the lines of the text from 1. A line that is missing
    /// altogether is told at the last line, as 4 in the first case; a curtain that is no rectangle
    /// at the row that spoils it, as 6.
    /// </summary>
    [Theory]
    [InlineData("targets box all\ncolours red\nboard\no o", "1.txt(4): the line 'steps' is missing")]
    [InlineData("steps 9\ncolours red\nboard\no o\no", "1.txt(5): this row has 1 cells, the first one 2")]
    [InlineData("steps 9\ncolours red\nboard\no x", "1.txt(4): the legend does not explain 'x'")]
    [InlineData("steps 9\ncolours red\nboard\no x\nlegend\nx  bix 2", "1.txt(4): 'bix 2' is no board object: tables/PieceTable.txt has no such name")]
    [InlineData("steps 9\ncolours red\ncurtain red 9\nboard\nc c\nc o\nlegend\nc  curtain 1", "1.txt(6): curtain 1 must cover a rectangle")]
    [InlineData("steps 9\ncolours red\nboard\nc o\nlegend\nc  curtain 1", "1.txt(4): nothing opens curtain 1: that needs a line such as 'curtain red 12'")]
    [InlineData("steps 9\ncolours red\nboard\np p\nd o\nlegend\np  picture 1 (1)\nd  puzzle piece 1", "1.txt(5): the pictures take 2 puzzle pieces, and the board has 1")]
    [InlineData("steps 9\ntargets red 9\ncolours red\ncurtain red 9\nboard\nc o\nlegend\nc  curtain 1", "1.txt(2): 'red' can't be a target, since a curtain or vacuum cleaner wants it: no piece flies to both")]
    public void A_mistake_in_a_level_is_told_with_its_line(string text, string message) =>
        Assert.Equal(message, Assert.Throws<LevelException>(() => LevelPicture.Read("1.txt", text)).Message);
}
