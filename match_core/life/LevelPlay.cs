namespace MatchCore;

/// <summary>One level from its start command to its end: takes commands, has them worked out, and tells what there is to see when its time comes.</summary>
/// <remarks>
/// The rules work out a wave at once, or a whole move where other rules follow it, and it is told over many ticks; then comes the next one (<see cref="GoOn"/>). Until the end of that the board is busy.
/// A move need not wait for it: it begins as soon as its pieces stand still (<see cref="MakeMoves"/>), and is told beside what is still shown.
/// What there is to say about the end comes when all has been told: the account of the moves, whether the board is stable, and whether the level is decided.
/// A won level waits until the view has filled its counters before it pays the bonus; a lost one can be continued with more steps.
/// </remarks>
public sealed partial class LevelPlay
{
    const int BoughtSteps = 5;
    const int LongestWaitForView = 600;
    const int LongestWaitForArrival = 180;

    readonly Level level;
    readonly Layout layout;
    readonly Position position;
    readonly Resolver resolver;
    readonly MoveList moves;
    readonly Trace trace = new();
    readonly Timings timings;
    readonly Timeline timeline;
    readonly FallingPieces falls;
    readonly Accounts accounts;
    readonly Director director;
    readonly EventWriter answers;
    readonly Action sendAnswer;
    readonly MatchRecord record;
    readonly Action<ReadOnlyMemory<byte>> sendEvent;
    readonly Action<LevelState> sendState;
    readonly BonusPrices prices;

    long now;
    Outcome outcome;
    long endsBy = -1;             // when the end of a level that is decided is told, -1 while it is open: a win waits for the view, a loss for items that may avert it
    bool hasViewCounted;
    readonly List<int> arrived = [];   // of what things on the board collect: the kinds of which the last has flown there
    bool isBusy;                  // something is still to be told,
    long rest;                    // at least until then
    bool owesReport;              // the game waits for a report that play goes on

    public LevelPlay(Level level, Timings timings, BonusPrices prices, MatchRecord record, Action<ReadOnlyMemory<byte>> sendEvent, Action<LevelState> sendState)
    {
        this.level = level;
        layout = level.Layout;
        this.timings = timings;
        this.prices = prices;
        this.record = record;
        this.sendEvent = sendEvent;
        this.sendState = sendState;
        position = StartBoard.Build(level);
        resolver = new Resolver(position, trace) { WaitsForView = true, StillComes = StillComes };
        moves = new MoveList(level);
        timeline = new Timeline(layout);
        falls = new FallingPieces(layout, timings);
        accounts = new Accounts(level, timeline);
        director = new Director(level, timings, timeline, falls, accounts);
        answers = new EventWriter(layout);
        sendAnswer = Answer;
        seen = new int[layout.Count];
    }

    /// <summary>Where the play stands. It runs ahead of what has been told.</summary>
    public Position Position => position;

    /// <summary>How many the last move or bonus took to come to rest.</summary>
    public int Waves => resolver.Waves;

    public LevelState State { get; private set; }

    /// <summary>Nothing moves and nothing is still to come: the game may stop ticking until the next command.</summary>
    public bool IsStable { get; private set; }

    public bool IsWon { get; private set; }

    /// <summary>There is something to tell about how the level went.</summary>
    public bool HasResult { get; private set; }

    public int Coins { get; private set; }

    /// <summary>The board is told in the tick of the start command, and nothing else: the view needs some frames to build it.</summary>
    public void Begin(long tick)
    {
        now = tick;
        GiveTools();
        ChangeState(LevelState.Start);
        answers.Init(position);
        Answer();
        SeeAll();
        TellPoints();
        ChangeState(LevelState.Waiting, isStable: true);
    }

    /// <summary>The view knows the points of a kind, but not those that the map gives to a single thing.</summary>
    void TellPoints()
    {
        for (var cell = 0; cell < layout.Count && level.Rules.Used.Length > 0; cell++)
        {
            var piece = position.Board.Pieces[cell];
            if (level.Rules[piece.Kind] is null || piece.Points == level.Kinds[piece.Kind].Points) continue;
            answers.PointsAtStart(piece.Id, piece.Points);
            Answer();
        }
    }

    void GiveTools()
    {
        var gifts = new List<int>();
        foreach (var tool in level.Order.Tools) gifts.AddRange(tool switch { 6 => PlaneBooster, 7 => BombBooster, 8 => RainbowBooster, _ => [] });
        resolver.Give([.. gifts], CreateType.Booster);
    }

    /// <summary>Begins moves that have waited, and tells what is due. Places of falling pieces are only told in the last tick of a call: the others are never seen.</summary>
    public void Advance(long tick, bool isSeen)
    {
        now = tick;
        MakeMoves();
        if (resolver.CanGoOn) GoOn();
        while (timeline.TryTake(now, out var due)) Tell(due);
        if (isSeen) falls.Tell(now, answers, sendAnswer);
        if (isBusy && now >= rest && timeline.IsEmpty && !resolver.HasMore) ComeToRest();
        if (endsBy >= 0 && (!isBusy || outcome == Outcome.Waiting) && (now >= endsBy || HasViewAnswered)) End();
    }

    /// <summary>What the end has waited for has been seen to arrive.</summary>
    bool HasViewAnswered => outcome switch
    {
        Outcome.Won => hasViewCounted,
        Outcome.Waiting => arrived.Count > 0 && !resolver.IsAnythingInFlight(arrived),
        _ => false,
    };

    void Tell(in Due due)
    {
        switch (due.Kind)
        {
            case DueKind.Message: sendEvent(timeline.MessageOf(due)); break;
            case DueKind.State: ChangeState((LevelState)due.Number, due.IsStable); break;
            case DueKind.Place: See(due.Number, due.Cell); break;
            default: accounts.Tell(due, answers, sendAnswer); break;
        }
    }

    void ChangeState(LevelState state, bool isStable = false)
    {
        IsStable = isStable;
        if (state == LevelState.None) return;
        State = state;
        sendState(state);
    }

    void Answer()
    {
        sendEvent(answers.Wire.Slice(0, answers.Wire.Length));
        answers.Wire.Clear();
    }

    /// <summary>A command is about to act. What was told to the end is forgotten.</summary>
    void PrepareShow(bool isRefused = false)
    {
        Unselect();
        trace.Clear();
        if (!isRefused && !resolver.HasMore) director.BeginChain();
        if (!isBusy) Forget();
    }

    void Forget()
    {
        timeline.Clear();
        falls.Clear();
        accounts.Clear();
    }

    /// <summary>Begins to show what the resolver has taken down. Returns when the last of it is told.</summary>
    long Show(long from)
    {
        var end = director.Show(trace, from);
        StayBusy(end);
        return end;
    }

    void StayBusy(long until)
    {
        rest = isBusy ? Math.Max(rest, until) : until;
        (isBusy, IsStable) = (true, false);
        timeline.Sort();
    }

    /// <summary>Shows what was done, and settles what the board comes to when it rests.</summary>
    /// <param name="isMove">The resolver has counted what it has broken.</param>
    void ShowAndJudge(bool isMove)
    {
        if (isBusy && outcome == Outcome.Waiting && endsBy < 0) endsBy = rest + LongestWaitForArrival;   // who plays on doesn't put it off
        Judge(isMove);
        owesReport = true;
        Show(now);
    }

    void Judge(bool isMove)
    {
        outcome = resolver.Rest();
        if (isMove && !resolver.HasMore) accounts.Open(resolver.Tally);
    }

    /// <summary>Groups that the last wave has left burst now.</summary>
    void GoOn()
    {
        trace.Clear();
        resolver.GoOn();
        if (CellOf(selected.Id) != selected.Cell) Unselect();
        Judge(isMove: true);
        Show(now);
    }

    /// <summary>The player sees pieces that come with it still fall.</summary>
    bool StillComes(int cell) => isBusy && now < director.Bursts(cell);

    void ComeToRest()
    {
        accounts.Close(answers, sendAnswer);
        isBusy = false;
        SeeAll();
        if (State == LevelState.Over) return;
        if (outcome == Outcome.Playing) ChangeState(owesReport && State != LevelState.Waiting ? LevelState.Playing : LevelState.None, isStable: true);
        owesReport = false;
        endsBy = outcome switch { Outcome.Playing => -1, Outcome.Won => now + LongestWaitForView, Outcome.Waiting => endsBy >= 0 ? endsBy : now + LongestWaitForArrival, _ => now + timings.Fail };
        if (endsBy >= 0) IsStable = false;
        if (outcome == Outcome.Won) TellGathered();
        DoWhatWaited();
    }

    /// <summary>A level for coins is complete when all that were gathered have arrived in the view.</summary>
    void TellGathered()
    {
        if (!level.IsForCoins) return;
        answers.CoinsGathered(Gathered);
        Answer();
    }

    int Gathered => level.Goals.Length > 0 ? level.Goals[0].Count - position.Missing[0] : 0;

    void End()
    {
        if (outcome == Outcome.Waiting)
        {
            PrepareShow();
            (outcome, endsBy) = (Outcome.Playing, -1);
            arrived.Clear();
            resolver.Resume();
            ShowAndJudge(isMove: true);
            return;
        }
        if (outcome == Outcome.Won)
        {
            OpenWin();
            return;
        }
        (endsBy, HasResult) = (-1, true);
        answers.Result(false, outcome == Outcome.Stuck);
        Answer();
        ChangeState(LevelState.Failed, isStable: true);
    }

    void OpenWin()
    {
        (endsBy, IsWon, HasResult) = (-1, true, true);
        waiting.Clear();
        if (outcome != Outcome.Won) TellGathered();
        outcome = Outcome.Won;
        var (firstCoins, gathered) = (prices.First(level.Map.Diff), Gathered);
        Array.Clear(position.Missing);
        answers.Result(true, false);
        Answer();
        ChangeState(LevelState.Won);
        answers.FirstCoins(firstCoins);
        Answer();

        PrepareShow();
        Coins = resolver.PlayBonus(prices, firstCoins);
        if (level.IsForCoins) Coins = firstCoins + gathered;   // they are its prize, and the blasts pay nothing on top
        var start = now + (trace.Count > 0 ? timings.Success : 0);
        timeline.ChangeState(start, LevelState.BonusSpecials);
        var end = Show(start);
        timeline.ChangeState(end, LevelState.Counting);
        var isShort = !level.IsForCoins && end + timings.SuccessResult / 2 < now + timings.RewardTurns;
        end = isShort ? Math.Max(end + timings.SuccessResult / 2, now + timings.Joy) : Math.Max(end + timings.SuccessResult, now + timings.Reward);
        timeline.ChangeState(end, LevelState.Over, isStable: true);
        StayBusy(end);
    }

    /// <summary>The player does not want to watch the bonus: its end is told at once.</summary>
    void SkipBonus()
    {
        Forget();
        if (!level.IsEndless)
        {
            answers.Steps(position.Steps, 0, 0);
            Answer();
        }
        answers.Coins(0, 0, Coins);
        Answer();
        isBusy = false;
        ChangeState(LevelState.Over, isStable: true);
    }
}
