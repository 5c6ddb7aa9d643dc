using MatchCore;

/// <summary>A game of somebody who follows the hints and doesn't wait for the board to rest.</summary>
sealed class HastyGame
{
    const int LongestGame = 60 * 60 * 10, Flight = 60;   // ticks; what was collected takes about a second to get there

    static readonly Timings Timings = new(new ConfigRecords());
    static readonly BonusPrices Prices = new(new ConfigRecords());

    readonly LevelPlay play;
    readonly MoveList moves;
    readonly Resolver judge;
    readonly Dictionary<int, int> flying = [];   // for how long something that collects these has been full

    public HastyGame(MapRow map, uint seed)
    {
        var level = new Level(map, StandardKinds.Table, new StartOrder(map.Id, seed));
        Groups = new SeenGroups(level);
        play = new LevelPlay(level, Timings, Prices, new MatchRecord(), message => Groups.Hear(message.Span), static _ => { });
        (moves, judge) = (new MoveList(level), new Resolver(play.Position));
        foreach (var id in Enumerable.Range(1, level.Kinds.Count - 1).Select(kind => level.Kinds[(short)kind].CollectId).Where(static id => id > 0)) flying[id] = 0;
    }

    public SeenGroups Groups { get; }

    public bool IsWon => play.IsWon || play.Position.IsComplete;

    public void Play(int pace)
    {
        play.Begin(1);
        Groups.Look(play.Position.Board, 1);   // the first move changes the board before anything of it is seen
        play.Do(new Command(CommandKind.LoadFinished, -1), 1);
        for (long now = 2, next = 2; now < LongestGame && !IsWon && play.State is LevelState.Playing or LevelState.Shuffling; now++)
        {
            if (play.IsStable || now >= next)
            {
                Move(now);
                next = now + Math.Min(pace, LongestGame);
            }
            TellArrivals(now);
            play.Advance(now, isSeen: false);
            Groups.Look(play.Position.Board, now);
        }
    }

    void Move(long now)
    {
        moves.Find(play.Position);
        if (moves.Count == 0) return;
        var move = moves[moves.Best];
        var pieces = play.Position.Board.Pieces;
        play.Do(move.IsTap ? new Command(CommandKind.Trigger, -1, pieces[move.From].Id) : new Command(CommandKind.Swap, -1, pieces[move.From].Id, pieces[move.To].Id), now);
    }

    void TellArrivals(long now)
    {
        foreach (var id in flying.Keys)
        {
            flying[id] = judge.IsAnythingFull(id) ? flying[id] + 1 : 0;
            if (flying[id] >= Flight) play.Do(new Command(CommandKind.PieceCollected, -1, id), now);
        }
    }
}
