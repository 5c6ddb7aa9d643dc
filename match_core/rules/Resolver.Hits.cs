namespace MatchCore;

/// <summary>Hits: what a group or a blast does to coverings, pieces, floors and walls.</summary>
public sealed partial class Resolver
{
    static readonly int[] Sides = [1, 4, 2, 3];   // up, left, right, down: reading order

    readonly int[] touched;   // the last group that touched a cell; each object next to a group is hit once, however many cells touch it
    int group;
    int impactBeat;
    (int Type, int Centre, int Cause, int Distance, bool IsOwn) impact;

    /// <summary>All hits up to the next call are one impact for the eye. It enters the trace with the first of them.</summary>
    void BeginImpact(int type, int centre, int cause = -1, int distance = 0, bool isOwn = false) => (impact, impactBeat) = ((type, centre, cause, distance, isOwn), -1);

    int ImpactBeat()
    {
        if (trace != null && impactBeat < 0) impactBeat = trace.Add(BeatKind.Impact, impact.IsOwn ? 1 : 0, impact.Centre, other: impact.Cause, value: impact.Distance, type: impact.Type);
        return impactBeat;
    }

    void ClearGroup(in Group found, int dragged, int partner)
    {
        var cells = finder.CellsOf(found);
        // The bonus only sets specials off. Told as a run of three, a group bursts where it lies, and doesn't fly together to become one.
        var (shape, special) = prices is not null && found.SpecialId != 0 ? (Shape.ThreeAcross, 0) : (found.Shape, found.SpecialId);
        BeginImpact((int)shape, found.Centre, isOwn: dragged != Layout.Nowhere && (cells.Contains(dragged) || cells.Contains(partner)));
        group++;
        strike = ++strikes;
        foreach (var cell in cells) touched[cell] = group;
        foreach (var cell in cells) Match(cell);
        foreach (var cell in cells)
        {
            foreach (var side in Sides)
            {
                var beside = layout.Next(cell, side);
                if (beside == Layout.Nowhere || touched[beside] == group || board.IsWalled(cell, beside)) continue;
                touched[beside] = group;
                HitBeside(beside, found.Key);
            }
        }
        if (board.HasWalls) HitWalls(cells);
        Paper(cells);
        if (special != 0 && FreeOf(found.Centre, cells) is var place and not Layout.Nowhere) Make(place, special);
    }

    /// <summary>The cell, or the nearest other of these when something has risen from its floor.</summary>
    int FreeOf(int cell, ReadOnlySpan<int> cells)
    {
        if (!board.Pieces[cell].Exists) return cell;
        var nearest = Layout.Nowhere;
        foreach (var other in cells)
        {
            if (!board.Pieces[other].Exists && (nearest == Layout.Nowhere || Math.Abs(other - cell) < Math.Abs(nearest - cell))) nearest = other;
        }
        return nearest;
    }

    /// <summary>A covering through which its piece matches takes the hit, and the piece stays.</summary>
    void Match(int cell)
    {
        if (IsArriving(cell)) return;
        if (board.Coverings[cell].Exists) Hurt(Layer.Covering, cell);
        else Hurt(Layer.Piece, cell);
    }

    void HitBeside(int cell, byte key)
    {
        if (IsArriving(cell)) return;
        if (board.Coverings[cell] is { Exists: true } covering)
        {
            if (IsTaken(Layer.Covering, cell, covering, key)) return;
            var kind = kinds[covering.Kind];
            if (kind.Is(Trait.HurtBeside))
            {
                Hurt(Layer.Covering, cell);
                return;
            }
            if (!kind.Is(Trait.MatchesThrough)) return;   // closed: nothing reaches what lies below
        }
        var piece = board.Pieces[cell];
        if (IsTaken(Layer.Piece, cell, piece, key)) return;
        if (piece.Exists && kinds[piece.Kind].Is(Trait.HurtBeside) && kinds.Keys[piece.Kind] is var own && (own == 0 || own == key)) Hurt(Layer.Piece, cell);
    }

    /// <summary>A hit from a blast asks covering, piece and floor, and stops at the first that takes it.</summary>
    internal void HitByBlast(int cell)
    {
        if (IsArriving(cell)) return;
        if (board.Coverings[cell] is { Exists: true } covering)
        {
            if (IsTaken(Layer.Covering, cell, covering)) return;
            var kind = kinds[covering.Kind];
            if (kind.Is(Trait.HurtByBlast))
            {
                Hurt(Layer.Covering, cell);
                if (!kind.Is(Trait.BlastsThrough)) return;
            }
            else if (!kind.Is(Trait.MatchesThrough)) return;
        }
        var piece = board.Pieces[cell];
        if (IsTaken(Layer.Piece, cell, piece)) return;
        if (piece.Exists && kinds[piece.Kind].Is(Trait.HurtByBlast))
        {
            if (kinds[piece.Kind].Special == Special.None) Hurt(Layer.Piece, cell);
            else SetOff(cell);
        }
        else if (board.Floors[cell].Exists && kinds[board.Floors[cell].Kind].Is(Trait.HurtByBlast)) Hurt(Layer.Floor, cell);
    }

    /// <summary>Takes a point; with the last one the object goes.</summary>
    internal void Hurt(Layer layer, int cell)
    {
        var thing = board.On(layer, cell);
        var isWide = kinds[thing.Kind].Is(Trait.Wide);
        if (isWide)
        {
            thing = board.On(layer, cell = board.Root(layer, cell));
            if (!IsFirstHit(cell)) return;
        }
        Count(level.PointGoalOf[thing.Kind], thing.Id, cell, isPoint: !isWide);   // wide things send their points themselves
        if (thing.Points > 0)
        {
            thing.Points--;
            if (isWide) board.PutWide(layer, cell, thing);
            else board.Put(layer, cell, thing);
            if (trace != null)
            {
                ImpactBeat();
                trace.Add(BeatKind.Hurt, thing.Id, cell, value: thing.Points);
            }
        }
        level.Rules[thing.Kind]?.Hurt(this, cell, thing);
        if (thing.Points <= 0) Destroy(layer, cell);
    }

    internal void Destroy(Layer layer, int cell)
    {
        var thing = board.On(layer, cell);
        var kind = kinds[thing.Kind];
        Tally[thing.Kind]++;
        Cleared[cell] = true;
        Count(level.GoalOf[thing.Kind], thing.Id, cell);
        if (level.Rules.Used.Length > 0) Offer(kind.CollectId, thing.Id, cell);
        if (trace != null)
        {
            ImpactBeat();
            trace.Add(BeatKind.Gone, thing.Id, cell, kind.Is(Trait.Wide) ? cell - layout.Columns - 1 : cell, type: (int)layer, value: kind.Is(Trait.Matches) || kind.Special != Special.None ? 1 : 0);
        }
        if (kind.Is(Trait.Wide)) board.PutWide(layer, cell, default);
        else board.Put(layer, cell, default);
        if (kind.NextId != 0) Make(cell, kind.NextId, layer);
        level.Rules[thing.Kind]?.Gone(this, cell, thing);
        HurtFloor(cell, thing.Kind);
    }

    /// <summary>What a piece lay on may mind its end.</summary>
    void HurtFloor(int cell, short above)
    {
        if (!kinds[above].Is(Trait.HurtsFloor) || !board.Floors[cell].Exists) return;
        var floor = board.Floors[cell].Kind;
        if (kinds[floor].Is(Trait.MindsPieces) && kinds.Keys[floor] is var key && (key == 0 || key == kinds.Keys[above])) Hurt(Layer.Floor, cell);
    }

    void Count(sbyte goal, int id, int cell, bool isPoint = false)
    {
        if (goal < 0 || position.Missing[goal] == 0) return;   // a surplus is never told: it would complete the goal again
        position.Missing[goal]--;
        if (trace == null) return;
        ImpactBeat();
        trace.Add(BeatKind.Counted, id, cell, type: goal, other: isPoint ? 1 : 0);
    }

    internal int Make(int cell, int kindId, Layer layer = Layer.Piece, int how = CreateType.Combined)
    {
        var kind = kinds.Number(kindId);
        var thing = new Thing { Id = board.NewId(), Kind = kind, Points = (short)kinds[kind].Points };
        board.Put(layer, cell, thing);
        if (trace == null) return thing.Id;
        ImpactBeat();
        trace.Add(BeatKind.Born, thing.Id, cell, type: kind, value: how);
        return thing.Id;
    }

    /// <summary>Every wall on the edges of a group's cells loses a point, once.</summary>
    void HitWalls(ReadOnlySpan<int> cells)
    {
        foreach (var cell in cells)
        {
            HitWall(cell, 1, 1);
            if (layout.Next(cell, 3) is var below and not Layout.Nowhere && !cells.Contains(below)) HitWall(below, 1, 0);
            if (layout.Next(cell, 2) is var right and not Layout.Nowhere && !cells.Contains(right)) HitWall(right, 0, 1);
        }
    }

    void HitWall(int cell, int up, int left)
    {
        var wall = board.Walls[cell];
        var (newUp, newLeft) = (Math.Max(wall.Up - up, 0), Math.Max(wall.Left - left, 0));
        if (newUp == wall.Up && newLeft == wall.Left) return;

        Cleared[cell] = true;
        var kind = kinds.Number(PieceIds.Wall);
        for (var fallen = (newUp < wall.Up && newUp == 0 ? 1 : 0) + (newLeft < wall.Left && newLeft == 0 ? 1 : 0); fallen > 0; fallen--) Count(level.GoalOf[kind], wall.Id, cell, isPoint: true);
        (wall.Up, wall.Left) = ((byte)newUp, (byte)newLeft);
        board.SetWall(cell, wall);
        if (trace == null) return;
        ImpactBeat();
        trace.Add(BeatKind.WallHurt, wall.Id, cell, value: wall.Up, other: wall.Left);
    }

    /// <summary>Wallpaper spreads: a group or blast that touches a papered cell papers all its other cells.</summary>
    void Paper(ReadOnlySpan<int> cells)
    {
        if (!level.HasWallpaper || !HasPaper(cells)) return;
        foreach (var cell in cells) Paper(cell);
    }

    bool HasPaper(ReadOnlySpan<int> cells)
    {
        foreach (var cell in cells)
        {
            if (board.Floors[cell].Points == 1 && kinds[board.Floors[cell].Kind].Id == PieceIds.Wallpaper) return true;
        }
        return false;
    }

    void Paper(int cell)
    {
        var floor = board.Floors[cell];
        if (floor.Points != 0 || kinds[floor.Kind].Id != PieceIds.Wallpaper) return;
        board.Put(Layer.Floor, cell, floor with { Points = 1 });
        Cleared[cell] = true;
        Count(level.GoalOf[floor.Kind], floor.Id, cell);
        if (trace == null) return;
        ImpactBeat();
        trace.Add(BeatKind.Papered, floor.Id, cell);
    }

    /// <summary>Drop items that rest on an exit leave the board there.</summary>
    bool CollectAtExits()
    {
        var any = false;
        foreach (var cell in layout.Exits)
        {
            if (board.Piece(cell).Id != PieceIds.DropItem) continue;
            BeginImpact((int)CrashType.Neighbour, cell);
            Destroy(Layer.Piece, cell);
            any = true;
        }
        return any;
    }
}
