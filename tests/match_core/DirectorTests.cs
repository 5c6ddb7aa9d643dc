using MatchCore;
using Xunit;

namespace Tests.Match;

public class DirectorTests
{
    /// <summary>Games on boards with everything on them: whatever the core tells must make sense to a view that knows nothing else.</summary>
    [Theory]
    [InlineData("ooooooooo ooooooooo ooooooooo ooooooooo ooooooooo ooooooooo ooooooooo ooooooooo ooooooooo")]
    public void What_is_told_always_makes_sense(string board)
    {
        for (uint seed = 1; seed <= 20; seed++) PlayAndWatch(board, seed, moves: 40);
    }

    static void PlayAndWatch(string picture, uint seed, int moves)
    {
        var rows = picture.Split(' ');
        var map = new MapRow { Row = rows.Length, Column = rows[0].Length, MaxStep = moves };
        foreach (var _ in string.Concat(rows)) map.Board.Add(PieceIds.FirstTile);
        map.ItemsPool.AddRange(Enumerable.Range(50001, 4).Select(id => new MapRow.Share(id, 1)));
        map.Target.Add(new(50001, 9999));

        var kinds = StandardKinds.Table;
        var view = new ViewModel(kinds);
        var records = new ConfigRecords();
        var play = new LevelPlay(new Level(map, kinds, new StartOrder(1, seed)), new Timings(records), new BonusPrices(records), new MatchRecord(),
            message => view.Receive(message.Span), _ => { });
        var tick = 1L;
        play.Begin(tick);
        play.Do(new Command(CommandKind.LoadFinished, -1), tick);
        view.AssertEquals(play.Position.Board);

        var list = new MoveList(play.Position.Level);
        var luck = new MatchCore.Stream(seed, 7);
        while (play.State == LevelState.Playing)
        {
            list.Find(play.Position);
            var move = list[luck.Below(3) == 0 ? list.Best : luck.Below(list.Count)];
            var ids = (play.Position.Board.Pieces[move.From].Id, play.Position.Board.Pieces[move.To].Id);
            play.Do(move.IsTap ? new Command(CommandKind.Trigger, -1, ids.Item1) : new Command(CommandKind.Swap, -1, ids.Item1, ids.Item2), ++tick);
            for (var waited = 0; !play.IsStable; waited++)
            {
                Assert.True(waited < 10000, "a move never ends");
                view.Tick = tick; play.Advance(tick++, isSeen: true);
            }
            view.AssertEquals(play.Position.Board);
        }
        Assert.Equal(0, view.StepsLeft);
        Assert.False(view.Result);
    }
}
