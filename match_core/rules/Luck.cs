namespace MatchCore;

/// <summary>Bends what is born for or against the player, as the start command asks.</summary>
/// <remarks>It looks at the board as it will lie when all has fallen straight down. What slides aside or meets a wall lands elsewhere, and is then just born.</remarks>
sealed class Luck(Level level)
{
    const int Redraws = 3;

    readonly Layout layout = level.Layout;
    readonly short[] resting = new short[level.Layout.Count];   // kinds
    readonly int[] seen = new int[level.Layout.Count];
    int search;
    Pool pool = level.Colours;
    bool isBegun, looksAhead;

    /// <summary>Something is about to fall.</summary>
    public void Renew() => isBegun = false;

    /// <summary>A colour for the cell where one is born.</summary>
    public short Draw(Position position, int cell)
    {
        if (!isBegun) Begin(position);
        if (!looksAhead) return pool.Draw(ref position.Spawn);
        LetRest(position.Board);
        var place = Landing(position.Board, cell);
        if (position.HelpfulPieces > 0 && FindMostFrequent(place) is var match and not 0)
        {
            position.HelpfulPieces--;
            return resting[place] = match;
        }
        resting[place] = pool.Draw(ref position.Spawn);
        for (var left = Redraws; left > 0 && IsCrowded(place); left--) resting[place] = pool.Draw(ref position.Spawn);
        return resting[place];
    }

    void Begin(Position position)
    {
        isBegun = true;
        pool = level.Stages is { } stages ? stages.Choose(position) : level.Colours;
        if (level.Order.HelpsPlayer) GiveHelp(position);
        looksAhead = position.HelpfulPieces > 0 || level.MostTogether < PoolShift.AnyNumber;
    }

    void GiveHelp(Position position)
    {
        var (numbers, used) = (level.Adaptation, level.Map.MaxStep - position.Steps);
        if (used >= numbers.FirstHelp && (used - numbers.FirstHelp) % numbers.HelpInterval == 0 && position.StepOfHelp != position.Steps)
            (position.HelpfulPieces, position.StepOfHelp) = (numbers.HelpfulPieces, position.Steps);
        if (position.HadLastHelp || position.Steps > numbers.LastSteps || numbers.Progress(position) < numbers.LastProgress) return;
        position.HadLastHelp = true;
        position.HelpfulPieces += numbers.LastPieces;
    }

    void LetRest(Board board)
    {
        for (var cell = 0; cell < layout.Count; cell++) resting[cell] = board.Pieces[cell].Kind;
        var moves = true;
        for (var round = 0; moves && round < Layout.MostCells; round++)
        {
            moves = false;
            for (var cell = layout.Count - 1; cell >= 0; cell--)
            {
                var feed = layout.Feed[cell];
                if (feed == Layout.Nowhere || resting[cell] != 0 || resting[feed] == 0 || !board.IsOpen(cell) || board.IsHeld(feed) || !level.Kinds[resting[feed]].Is(Trait.Falls)) continue;
                (resting[cell], resting[feed], moves) = (resting[feed], 0, true);
            }
        }
    }

    int Landing(Board board, int cell)
    {
        for (var steps = layout.Count; steps > 0 && layout.Drain[cell] is var next and not Layout.Nowhere && resting[next] == 0 && board.IsOpen(next); steps--) cell = next;
        return cell;
    }

    /// <summary>The colour that most of a cell's eight neighbours have; 0 when none of them has one of the level's.</summary>
    short FindMostFrequent(int place)
    {
        var (best, most) = ((short)0, 0);
        for (var neighbour = 0; neighbour < 9; neighbour++)
        {
            var kind = Around(place, neighbour);
            if (kind == 0 || !level.Colours.Kinds.Contains(kind)) continue;
            var count = 0;
            for (var other = 0; other < 9; other++) count += Around(place, other) == kind ? 1 : 0;
            if (count > most) (best, most) = (kind, count);
        }
        return best;
    }

    short Around(int place, int neighbour)
    {
        const int centre = 4;
        var cell = neighbour == centre ? Layout.Nowhere : layout.Cell(layout.X(place) + neighbour % 3 - 1, layout.Y(place) + neighbour / 3 - 1);
        return cell == Layout.Nowhere ? (short)0 : resting[cell];
    }

    bool IsCrowded(int place)
    {
        if (level.MostTogether >= PoolShift.AnyNumber) return false;
        search++;
        return CountTogether(place, resting[place]) > level.MostTogether;
    }

    int CountTogether(int cell, short kind)
    {
        if (cell == Layout.Nowhere || resting[cell] != kind || seen[cell] == search) return 0;
        seen[cell] = search;
        var count = 1;
        for (var direction = 1; direction <= 4; direction++) count += CountTogether(layout.Next(cell, direction), kind);
        return count;
    }
}

/// <summary>The colours that are born while a level goes badly.</summary>
/// <param name="Danger">Below this progress for the steps that are used, and</param>
/// <param name="LastChance">below this one, in per cent.</param>
/// <param name="InDanger">Colours for the first case, and</param>
/// <param name="AtLast">for the second.</param>
sealed record DropStages(int Danger, int LastChance, Pool InDanger, Pool AtLast)
{
    public Pool Choose(Position position)
    {
        var (level, most) = (position.Level, position.Level.Map.MaxStep);
        if (level.IsEndless || position.Steps >= most) return level.Colours;
        var progress = level.Adaptation.Progress(position) * most / (most - position.Steps);
        return progress >= Danger ? level.Colours : progress >= LastChance ? InDanger : AtLast;
    }
}
