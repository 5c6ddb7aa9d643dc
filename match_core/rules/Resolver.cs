namespace MatchCore;

/// <summary>How a play stands when the board has come to rest.</summary>
public enum Outcome { Playing, Won, Lost, Stuck, Waiting }

/// <summary>Works out what a move does. How long things take to look at is not its concern: it only asks whether pieces have landed.</summary>
/// <remarks>
/// A move runs in waves. In each of them planes land, groups vanish, specials go off and set off others, and pieces fall until all rests.
/// When a wave changes nothing the move is over. The files of this class follow that order; <c>rules.md</c> tells the rules in full.
/// Bots see the end at once, and so does everybody where rules of kinds follow each move. Else, for those who watch, groups that a wave leaves burst in their own time (<see cref="GoOn"/>), and a move made before that joins them.
/// </remarks>
public sealed partial class Resolver
{
    /// <summary>From this wave on new pieces avoid groups, so that every move ends.</summary>
    const int QuietWave = 13;

    /// <summary>A move that gets this far is a fault of the rules.</summary>
    public const int MostWaves = 100;

    const int SecondPlaneBuff = 9001;

    readonly Level level;
    readonly Layout layout;
    readonly KindTable kinds;
    readonly Trace? trace;
    readonly GroupFinder finder;
    readonly Gravity gravity;
    readonly Aim aim;

    readonly Position position;
    readonly Board board;
    int wave;
    bool isToFollow;     // a move has been made, and the rules of kinds follow it when the board rests
    bool isQuiet;        // new pieces avoid groups

    /// <param name="position">The play to go on with.</param>
    /// <param name="trace">Takes down what happens, for those who want to see it.</param>
    public Resolver(Position position, Trace? trace = null)
    {
        (this.position, board, this.trace) = (position, position.Board, trace);
        (level, layout, kinds) = (position.Level, position.Level.Layout, position.Level.Kinds);
        finder = new GroupFinder(layout);
        gravity = new Gravity(level, trace);
        aim = new Aim(level);
        Tally = new int[kinds.Count];
        Cleared = new bool[layout.Count];
        touched = new int[layout.Count];
        trembles = new bool[layout.Count];
        struck = new int[layout.Count];
        arrivals = new int[layout.Count];
        (ring, scout) = (new int[layout.Count], new int[layout.Count]);
    }

    public Position Position => position;

    /// <summary>Groups lie on the board that are still to burst.</summary>
    public bool HasMore { get; private set; }

    /// <summary>One of them has landed.</summary>
    public bool CanGoOn
    {
        get
        {
            for (var number = 0; HasMore && number < finder.Count; number++)
                if (!IsOnItsWay(finder[number])) return true;
            return false;
        }
    }

    /// <summary>How many of each kind the last move destroyed, with all that have joined it.</summary>
    public int[] Tally { get; }

    /// <summary>Cells on which something was ever destroyed.</summary>
    public bool[] Cleared { get; }

    /// <summary>Waves with groups in the last move: the player's combo.</summary>
    public int Combo { get; private set; }

    public int Waves => wave;

    /// <summary>Swaps two neighbours if the rules allow it, and works out what follows.</summary>
    public Verdict Swap(int from, int to)
    {
        var verdict = LegalMoves.Judge(board, from, to);
        if (verdict != Verdict.Allowed) return verdict;

        Begin();
        var areRainbows = board.Piece(from).Special == Special.Rainbow && board.Piece(to).Special == Special.Rainbow;
        trace?.Add(BeatKind.Swap, board.Pieces[from].Id, from, to, board.Pieces[to].Id, areRainbows ? 1 : 0);
        PayStep();
        Exchange(from, to);
        StartWave();
        SetOffSwapped(to, from);
        Run(to, from);
        return verdict;
    }

    /// <summary>Sets off the special on a cell; false when there is none.</summary>
    public bool Tap(int cell)
    {
        if (cell < 0 || !LegalMoves.CanTap(board, cell)) return false;
        Begin();
        PayStep();
        StartWave();
        SetOffAlone(cell, planes: level.Order.Buffs.Contains(SecondPlaneBuff) ? 2 : 1);
        Run();
        return true;
    }

    /// <summary>Works out the next wave.</summary>
    public void GoOn()
    {
        HasMore = false;
        StartWave();
        Run();
    }

    /// <summary>What the board comes to, as far as is known while there is more. A board without a move is shuffled before it is judged.</summary>
    public Outcome Rest()
    {
        if (WaitsForView && IsAnythingFull()) return Outcome.Waiting;
        if (position.IsComplete) return Outcome.Won;
        if (position.Steps <= 0 && !level.IsEndless) return level.IsForCoins ? Outcome.Won : Outcome.Lost;
        return HasMore || LegalMoves.Exist(board) || Reshuffle() ? Outcome.Playing : Outcome.Stuck;
    }

    /// <summary>What begins between two waves joins those that are under way.</summary>
    void Begin()
    {
        late.Clear();
        wave = 0;
        if (!HasMore)
        {
            Array.Clear(Tally);
            Combo = 0;
        }
        HasMore = false;
    }

    void PayStep()
    {
        isToFollow = true;
        if (!level.IsEndless) position.Steps--;
        trace?.Add(BeatKind.Step, value: position.Steps);
    }

    void Exchange(int one, int other)
    {
        var (first, second) = (board.Pieces[one], board.Pieces[other]);
        board.Put(Layer.Piece, one, second);
        board.Put(Layer.Piece, other, first);
    }

    void StartWave()
    {
        wave++;
        waves++;
        trace?.Add(BeatKind.Wave, value: wave);
    }

    /// <summary>Runs waves until nothing happens any more, or until only that is left which can wait for its time. The first wave has begun and may have specials on fire.</summary>
    void Run(int dragged = Layout.Nowhere, int partner = Layout.Nowhere)
    {
        for (var acts = false; ; acts = LandPlanes())
        {
            var groups = finder.Find(board, dragged, partner);
            for (var number = 0; number < groups; number++) ClearGroup(finder[number], dragged, partner);
            if (groups > 0) Combo++;
            acts |= Burn() || groups > 0 || flightCount > 0;
            acts |= gravity.Settle(position, isQuiet || wave >= QuietWave);
            if (CollectAtExits() || ThrowLate()) acts = true;   // the next fall begins at once
            else if (CanWait && finder.Find(board) > 0)
            {
                HasMore = true;
                return;
            }
            else if (!acts) acts = ActAtRest();
            if (!acts || wave >= MostWaves) return;
            (dragged, partner) = (Layout.Nowhere, Layout.Nowhere);
            StartWave();
        }
    }

    bool IsOnItsWay(in Group group)
    {
        foreach (var cell in finder.CellsOf(group))
            if (StillComes(cell)) return true;
        return false;
    }

    /// <summary>Somebody watches, no plane in the air has to know where it will land, and nothing follows each move: belts turn once for every step that is paid.</summary>
    bool CanWait => WaitsForView && !level.IsFollowed && flightCount == 0 && prices is null && wave < MostWaves;
}
