using coremsg;
using Engine;
using Engine.Content;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Common;

namespace Bench;

/// <summary>Swipes on while pieces fall, on every level of the road: how soon do the pieces move, and is a swipe ever lost?</summary>
/// <remarks>The player here knows only what is to be seen. A swipe counts as one where all is settled if nothing around it changed until it was answered.</remarks>
static class PlayingOn
{
    public const string Argument = "play-on";

    const int Pause = 7, Near = 2, Quiet = 30, LongestLevel = 60 * 60 * 5;   // frames, but for the distance in cells
    const int BarOfFrames = 4;

    static readonly QMEnumDirection[] Ways = [QMEnumDirection.EN_DIRECTION_RIGHT, QMEnumDirection.EN_DIRECTION_DOWN];

    sealed record Swipe(int Id, int Partner, QmVector2 From, QmVector2 To, int Frame, bool IsAtRest, long Around)
    {
        public int ChangedAt = int.MaxValue;   // the first frame in which something around it was not as it had been
    }

    static readonly List<Swipe> open = [];
    static readonly List<int> settled = [], waited = [];   // frames until the answer
    static readonly Dictionary<QmVector2, QMEntityController> pieces = [];
    static int frame, atRest, lost;
    static bool isHidden;   // what comes next: a curtain may open or a vacuum cleaner drive off at any moment

    static MapIndividualController Board => MapIndividualController.Instance!;

    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        SilentCard.UseAtBestQuality();
        Assets.Steady = true;
        var load = Scenes.Load("Board");
        while (!load.IsDone || Board.Context.State != (uint)QmEnumLevelStateType.EN_ELST_GAME) Step();
        var levels = NormalMapSequenceBaseUtility.Instance.Data.Values.Select(static row => row.mapid).ToList();
        foreach (var level in levels) Play(level);
        Assets.Steady = false;

        settled.Sort();
        Console.WriteLine($"{levels.Count} levels, a swipe every {Pause} frames: {atRest + settled.Count + waited.Count} swaps, {settled.Count} of them while others moved and all was settled around them");
        Bars.Tell("such a swipe moves its pieces within", settled.Count == 0 ? double.NaN : settled[^1], "frames", BarOfFrames, more: settled.Count == 0 ? "" : $"usually {settled[settled.Count / 2]}");
        Bars.Tell("swipes lost that were legal at rest", lost, bar: 0);
        Console.WriteLine($"  {waited.Count} waited for pieces that still fell, {(waited.Count == 0 ? 0 : waited.Average()):0} frames on average");
    }

    static void Play(int level)
    {
        open.Clear();
        Board.RandomSeed = (uint)level;
        Board.Play(level);
        using var bot = new BoardPlayer(Board);
        Board.Context.OnEventProtocol += Hear;
        var (luck, quiet) = (new Random(level), 0);
        for (frame = 0; frame < LongestLevel && !bot.IsOver; frame++)
        {
            quiet = Board.Context.IsStable ? quiet + 1 : 0;
            LookAround();
            if (quiet == Quiet) CountLost();
            if (quiet > Quiet) bot.Act();   // what is left are moves with specials
            else if (frame % Pause == 0 && Board.Context.State == (uint)QmEnumLevelStateType.EN_ELST_GAME) MakeSwipe(luck);
            Step();
        }
        Board.Context.OnEventProtocol -= Hear;
        Board.DestroyLevel();
    }

    static void Step() => World.Current.Step(Time.FixedStep);

    static void LookAround()
    {
        FindPieces();
        foreach (var swipe in open)
            if (swipe.ChangedAt == int.MaxValue && HasChanged(swipe)) swipe.ChangedAt = frame;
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

    /// <summary>Any two pieces that rest, and would make a row of three if they were exchanged.</summary>
    static void MakeSwipe(Random luck)
    {
        var (chosen, way, found) = (default(QMEntityController), 0, 0);
        foreach (var (place, piece) in pieces)
        {
            for (var next = 0; next < Ways.Length; next++)
            {
                var other = new QmVector2(place.X + 1 - next, place.Y + next);
                if (IsLegal(place, other) && luck.Next(++found) == 0) (chosen, way) = (piece, next);
            }
        }
        if (chosen is null) return;
        var (from, to) = (chosen.Pos, new QmVector2(chosen.Pos.X + 1 - way, chosen.Pos.Y + way));
        var partner = pieces[to];
        open.RemoveAll(swipe => swipe.Id == chosen.InstanceID && swipe.Partner == partner.InstanceID);
        open.Add(new Swipe(chosen.InstanceID, partner.InstanceID, from, to, frame, Board.Context.IsStable, Look(from, to)));
        QmRequest.ButtonDown(Board.Context, from.X, from.Y);
        QmRequest.ButtonMove(Board.Context, Ways[way]);
    }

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
        FindPieces();
        if (swipe.IsAtRest) atRest++;
        else if (swipe.ChangedAt <= frame || HasChanged(swipe)) waited.Add(frame - swipe.Frame);
        else settled.Add(frame - swipe.Frame);
    }

    /// <summary>All rests, and somebody still waits for an answer.</summary>
    static void CountLost()
    {
        foreach (var swipe in open)
        {
            if (Board.Map.GetEntity(swipe.Id) is not { } piece || Board.Map.GetEntity(swipe.Partner) is not { } partner) continue;
            var (dx, dy) = (piece.Pos.X - partner.Pos.X, piece.Pos.Y - partner.Pos.Y);
            if (Math.Abs(dx) + Math.Abs(dy) == 1 && IsLegal(piece.Pos, partner.Pos)) lost++;
        }
        open.Clear();
    }
}
