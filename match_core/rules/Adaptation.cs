namespace MatchCore;

/// <summary>The numbers by which a level adapts itself to its player.</summary>
public sealed class Adaptation(ConfigRecords records)
{
    const string Record = "GameConstConfig";

    /// <summary>What one of a target weighs in a level's progress.</summary>
    readonly int pieceWeight = records.Get(Record, 11, 1), dropItemWeight = records.Get(Record, 12, 12), obstacleWeight = records.Get(Record, 13, 3);

    /// <summary>Help comes after so many steps, then always after so many more, and is good for so many pieces.</summary>
    internal readonly int FirstHelp = records.Get(Record, 14, 5), HelpInterval = records.Get(Record, 15, 4), HelpfulPieces = records.Get(Record, 16, 2);

    /// <summary>It comes once more when no more steps are left than these, and so much is done.</summary>
    internal readonly int LastSteps = records.Get(Record, 21, 4), LastProgress = records.Get(Record, 22, 80), LastPieces = records.Get(Record, 23, 3);

    internal readonly PoolShift Shift = new(records.Get(Record, 35, 5.0), records.Get(Record, 36, 15.0), records.Get(Record, 37, 30.0));

    /// <summary>How much of the goals is done, in per cent.</summary>
    internal int Progress(Position position)
    {
        var (done, all) = (0, 0);
        for (var goal = 0; goal < position.Missing.Length; goal++)
        {
            var (id, count) = position.Level.Goals[goal];
            var weight = id is >= PieceIds.FirstColour and <= PieceIds.LastColour or >= 500010 and <= 500060 ? pieceWeight : id == PieceIds.DropItem ? dropItemWeight : obstacleWeight;
            done += (count - position.Missing[goal]) * weight * 100;
            all += count * weight;
        }
        return all == 0 ? 100 : done / all;
    }
}
