using coremsg;
using Engine;
using Engine.Content;
using MatchCore;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Common;

namespace Bench;

/// <summary>Swipes on while pieces fall, on every level of the road: how soon do the pieces move, and is a swipe ever lost?</summary>
/// <remarks>The player here knows only what is to be seen. A swipe counts as one where all is settled if nothing around it changed until its pieces had changed places, and no rules follow each move: there the next one may wait.</remarks>
static class PlayingOn
{
    const int Games = 3;   // of each level
    const int Pause = 7, LongestPress = 6, Swapping = 8, Near = 2, Quiet = 30, LongestLevel = 60 * 60 * 5;   // frames, but for the distance in cells
    const int BarOfFrames = 4;

    static readonly QMEnumDirection[] Ways = [QMEnumDirection.EN_DIRECTION_RIGHT, QMEnumDirection.EN_DIRECTION_DOWN];

    sealed record Swipe(int Id, int Partner, QmVector2 From, QmVector2 To, int Frame, bool IsAtRest, long Around)
    {
        public bool HasChanged;   // something around it is not as it was
        public int AnsweredAt;

        public bool Has(int id) => Id == id || Partner == id;
    }

    static readonly List<Swipe> open = [], answered = [];
    static readonly List<int> settled = [], waited = [];   // frames until the answer
    static readonly Dictionary<QmVector2, QMEntityController> pieces = [];
    static (int Id, int Way, int Until)? pressed;
    static int frame, atRest, lost, forgotten;
    static HashSet<int> followed = [];   // levels with belts, cats or their like
    static bool isHidden;   // what comes next: a curtain may open or a vacuum cleaner drive off at any moment

    static MapIndividualController Board => MapIndividualController.Instance!;

    [Word("play-on", Purpose.Fault, "somebody swipes on while pieces fall, on all levels: how soon they move, and whether a swipe is lost")]
    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        SilentCard.UseAtBestQuality();
        Assets.Steady = true;
        var load = Scenes.Load("Board");
        while (!load.IsDone || Board.Context.State != (uint)QmEnumLevelStateType.EN_ELST_GAME) Step();
        var levels = NormalMapSequenceBaseUtility.Instance.Data.Values.Select(static row => row.mapid).ToList();
        var kinds = KindTable.Read(QmTableConst.ReadFile("PieceTable"));
        followed = [.. MapRow.ReadTable(QmTableConst.ReadFile("MapTable")).Values.Where(map => new Level(map, kinds, new StartOrder(map.Id, 1)).IsFollowed).Select(static map => map.Id)];
        for (var game = 0; game < Games; game++)
            foreach (var level in levels) Play(level, seed: level + 100 * game);
        Assets.Steady = false;

        settled.Sort();
        int[] all = [.. settled.Concat(waited).Order()];
        Console.WriteLine($"{Games} games on each of {levels.Count} levels, a swipe every {Pause} frames: "
            + $"{atRest + all.Length} swaps, {settled.Count} of them while others moved and all was settled around them");
        var (longest, usual) = settled.Count == 0 ? (double.NaN, "") : (settled[^1], $"usually {settled[settled.Count / 2]}");
        Bars.Tell("such a swipe moves its pieces within", longest, "frames", BarOfFrames, more: usual);
        Bars.Tell("swipes lost that were legal at rest", lost, bar: 0);
        if (all.Length > 0)
            Console.WriteLine($"  while others move, legal swipes on pieces that stand still wait for {all[all.Length / 2]} frames; "
                + $"1 in 20 for {all[all.Length * 19 / 20]} or more, the longest for {all[^1]}");
        Console.WriteLine($"  {forgotten} more were overtaken: their pieces went, or no longer match");
    }

    static void Play(int level, int seed)
    {
        open.Clear();
        answered.Clear();
        pressed = null;
        Board.RandomSeed = (uint)seed;
        Board.Play(level);
        using var bot = new BoardPlayer(Board);
        Board.Context.OnEventProtocol += Hear;
        var (luck, quiet) = (new Random(seed), 0);
        for (frame = 0; frame < LongestLevel && !bot.IsOver; frame++)
        {
            quiet = Board.Context.IsStable ? quiet + 1 : 0;
            LookAround();
            if (quiet == Quiet) CountLost();
            if (pressed is { } press) Drag(press);
            else if (quiet > Quiet) bot.Act();   // what is left are moves with specials
            else if (frame % Pause == 0 && Board.Context.State == (uint)QmEnumLevelStateType.EN_ELST_GAME) Press(luck);
            Step();
        }
        Board.Context.OnEventProtocol -= Hear;
        Board.DestroyLevel();
    }

    static void Step() => World.Current.Step(Time.FixedStep);

    static void LookAround()
    {
        FindPieces();
        foreach (var swipe in open) swipe.HasChanged |= HasChanged(swipe);
        for (var at = answered.Count - 1; at >= 0; at--)
        {
            var swipe = answered[at];
            if (!HasChanged(swipe) && frame < swipe.AnsweredAt + Swapping) continue;
            answered.RemoveAt(at);
            (HasChanged(swipe) || followed.Contains(Board.Map.MapInfo!.Id) ? waited : settled).Add(swipe.AnsweredAt - swipe.Frame);
        }
    }

    static void FindPieces()
    {
        pieces.Clear();
        isHidden = Board.Map.GetCurtain(1) is not null;
        foreach (var piece in Board.Map.Entities)
        {
            isHidden |= piece.CurrentState == EEntityState.VacuumsCollect;
            if (piece.EnumLayer == QmCore.Data.QmPieceInfo.QmEnumLayer.LayerPiece && piece.Pos != QmVector2.Invalid) pieces[piece.Pos] = piece;
        }
    }

    static bool HasChanged(Swipe swipe) => Look(swipe.From, swipe.To) is var around && (around == 0 || around != swipe.Around);

    /// <summary>What lies around two neighbours, as one number; 0 where something is missing or moves, or nobody can know what comes.</summary>
    static long Look(QmVector2 from, QmVector2 to)
    {
        if (isHidden) return 0;
        var (seen, size) = (17L, Board.Map.Grid.Size);
        for (var y = from.Y - Near; y <= to.Y + Near; y++)
        {
            for (var x = from.X - Near; x <= to.X + Near; x++)
            {
                var cell = new QmVector2(x, y);
                if (!cell.In(size) || Math.Min(cell.Distance(from), cell.Distance(to)) is 0 or > Near || !GridBoardGraphic.ISHavePiece(Board.Map.MapInfo!, cell)) continue;
                var covering = Board.Map.GetCovering(cell);
                if (!pieces.TryGetValue(cell, out var piece) || !IsAtRest(piece)) return 0;
                if (covering is not null && (covering.IsRoulette || !IsAtRest(covering))) return 0;   // a roulette counts within itself
                foreach (var part in (ReadOnlySpan<int>)[piece.InstanceID, piece.Hp, covering?.InstanceID ?? 0, covering?.Hp ?? 0]) seen = seen * 31 + part;
            }
        }
        return seen;
    }

    static bool IsAtRest(QMEntityController piece) => piece.CurrentState is EEntityState.Idle or EEntityState.Hint or EEntityState.Hp or EEntityState.Click;

    /// <summary>Any of two pieces that rest, and would make a row of three if they were exchanged.</summary>
    static void Press(Random luck)
    {
        var (chosen, way, found) = (default(QMEntityController), 0, 0);
        foreach (var (place, piece) in pieces)
        {
            for (var next = 0; next < Ways.Length; next++)
                if (IsLegal(place, Beside(place, next)) && luck.Next(++found) == 0) (chosen, way) = (piece, next);
        }
        if (chosen is null) return;
        pressed = (chosen.InstanceID, way, frame + luck.Next(LongestPress + 1));
        QmRequest.ButtonDown(Board.Context, chosen.Pos.X, chosen.Pos.Y);
    }

    /// <summary>Pulls the piece after a moment, in which others may have changed: what is counted is a swipe that still looks legal.</summary>
    static void Drag((int Id, int Way, int Until) press)
    {
        if (frame < press.Until) return;
        pressed = null;
        if (Board.Map.GetEntity(press.Id) is { } piece && Beside(piece.Pos, press.Way) is var to && IsLegal(piece.Pos, to))
        {
            var partner = pieces[to];
            open.RemoveAll(swipe => swipe.Has(piece.InstanceID) || swipe.Has(partner.InstanceID));   // the newer one counts
            open.Add(new Swipe(piece.InstanceID, partner.InstanceID, piece.Pos, to, frame, Board.Context.IsStable, Look(piece.Pos, to)));
        }
        QmRequest.ButtonMove(Board.Context, Ways[press.Way]);
    }

    static QmVector2 Beside(QmVector2 place, int way) => new(place.X + 1 - way, place.Y + way);

    static bool IsLegal(QmVector2 one, QmVector2 other) =>
        IsFree(one) && IsFree(other) && pieces[one].EntityID != pieces[other].EntityID && (MakesRow(other, one) || MakesRow(one, other));

    static bool IsFree(QmVector2 cell) => pieces.TryGetValue(cell, out var piece) && piece.IsNormal && IsAtRest(piece) && Board.Map.GetCovering(cell) is null;

    /// <summary>The piece of one cell has two like it in a line with the other one.</summary>
    static bool MakesRow(QmVector2 from, QmVector2 to)
    {
        var colour = pieces[from].EntityID;
        int Reach(int x, int y)
        {
            var reach = 0;
            while (new QmVector2(to.X + x * (reach + 1), to.Y + y * (reach + 1)) is var next && next != from && IsFree(next) && pieces[next].EntityID == colour) reach++;
            return reach;
        }
        return Reach(1, 0) + Reach(-1, 0) >= 2 || Reach(0, 1) + Reach(0, -1) >= 2;
    }

    /// <summary>The core answers by a swap, or by a refusal: then a wall forbids it, or what has fallen in between.</summary>
    static void Hear(Context context, CoreMsg message)
    {
        if ((message.body?.evt_swap ?? message.body?.evt_swap_enable) is not { } answer) return;
        if (open.Find(swipe => swipe.Id == answer.src_id && swipe.Partner == answer.trg_id) is not { } swipe) return;
        open.Remove(swipe);
        if (answer.result != QmEnumSwapCond.EN_SUCCESS) return;
        swipe.AnsweredAt = frame;
        if (swipe.IsAtRest) atRest++;
        else if (swipe.HasChanged) waited.Add(frame - swipe.Frame);
        else answered.Add(swipe);
    }

    /// <summary>All rests, and somebody still waits for an answer.</summary>
    static void CountLost()
    {
        foreach (var swipe in open)
        {
            var isLost = Board.Map.GetEntity(swipe.Id) is { } piece && Board.Map.GetEntity(swipe.Partner) is { } partner
                && Math.Abs(piece.Pos.X - partner.Pos.X) + Math.Abs(piece.Pos.Y - partner.Pos.Y) == 1 && IsLegal(piece.Pos, partner.Pos);
            if (isLost) lost++;
            else forgotten++;
        }
        open.Clear();
    }
}
