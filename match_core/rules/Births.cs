namespace MatchCore;

/// <summary>Decides what is born: first what waits at the cell, then a drop item that is due, else a colour of the pool.</summary>
public sealed class Births(Level level)
{
    const int MostLuckyBombs = 3;

    readonly short dropItem = level.Kinds.Number(PieceIds.DropItem);
    readonly Luck luck = new(level);

    /// <summary>Something is about to fall.</summary>
    public void Renew() => luck.Renew();

    /// <summary>0 when there is nothing to draw from.</summary>
    public short Choose(Position position, int cell)
    {
        var queue = level.Queues[cell];
        if (position.QueueAt[cell] < queue.Length) return queue[position.QueueAt[cell]++];
        if (level.DropItems[cell] is { } items && IsDropItemDue(position))
        {
            position.StepOfLastDropItem = position.Steps;
            return items.Draw(ref position.Spawn);
        }
        if (level.Order.BombChance > 0 && position.LuckyBombs < MostLuckyBombs && position.Misc.Below(1000) < level.Order.BombChance)
        {
            position.LuckyBombs++;
            return level.Kinds.Number(position.Misc.Below(2) == 0 ? PieceIds.Row : PieceIds.Column);
        }
        if (level.OwnPools[cell] is { IsEmpty: false } own) return own.Draw(ref position.Spawn);
        return level.Colours.IsEmpty ? (short)0 : luck.Draw(position, cell);
    }

    /// <summary>Puts a colour on the cell that makes no group there, if the pool has one.</summary>
    public short ChooseQuietly(Position position, int cell)
    {
        var before = position.Board.Pieces[cell].Kind;
        var kinds = level.Colours.Kinds;
        var start = position.Spawn.Below(kinds.Length);
        for (var turn = 0; turn < kinds.Length; turn++)
        {
            var kind = kinds[(start + turn) % kinds.Length];
            if (StartBoard.IsQuiet(position, cell, kind)) return kind;
        }
        StartBoard.IsQuiet(position, cell, before);
        return before;
    }

    /// <summary>While drop items are needed there is always one on the board, and at most one more comes with each move until the limit is reached.</summary>
    bool IsDropItemDue(Position position)
    {
        var goal = level.GoalOf[dropItem];
        if (goal < 0) return false;
        var onBoard = 0;
        foreach (var piece in position.Board.Pieces)
        {
            if (piece.Kind == dropItem) onBoard++;
        }
        if (onBoard >= Math.Min(position.Missing[goal], Math.Max(level.Map.MinDropUpperlimit, 1))) return false;
        return onBoard == 0 || position.StepOfLastDropItem != position.Steps;
    }
}
