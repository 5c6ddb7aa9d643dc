namespace MatchCore;

/// <summary>Where a play stands: all that decides how it goes on. Players copy it to look ahead.</summary>
public sealed class Position
{
    public readonly Level Level;
    public readonly Board Board;

    /// <summary>How many are still needed for each goal.</summary>
    public readonly int[] Missing;

    internal Stream Fill, Spawn, Aim, Shuffle, Misc;
    internal readonly int[] QueueAt;
    internal int StepOfLastDropItem, LuckyBombs, HelpfulPieces, StepOfHelp;
    internal bool HadLastHelp;

    /// <summary>What the rules of kinds count for the whole board.</summary>
    internal readonly int[] Counters;

    public int Steps { get; internal set; }

    public Position(Level level)
    {
        Level = level;
        Board = new Board(level.Layout, level.Kinds);
        Missing = [.. level.Goals.Select(goal => goal.Count)];
        QueueAt = new int[level.Layout.Count];
        Counters = [.. level.Rules.Counters];
        Steps = level.Map.MaxStep;
        var seed = level.Order.Seed;
        Fill = new(seed, 1);
        Spawn = new(seed, 2);
        Aim = new(seed, 3);
        Shuffle = new(seed, 4);
        Misc = new(seed, 5);
    }

    public bool IsComplete
    {
        get
        {
            foreach (var missing in Missing)
            {
                if (missing > 0) return false;
            }
            return true;
        }
    }

    /// <summary>An open goal asks for objects of this kind, or for their points.</summary>
    public bool Needs(Thing thing) => IsOpen(Level.GoalOf[thing.Kind]) || IsOpen(Level.PointGoalOf[thing.Kind]) || Level.Rules.Used.Length > 0 && IsWanted(Level.Kinds[thing.Kind].CollectId);

    /// <summary>Something on the board collects it.</summary>
    bool IsWanted(int collectId)
    {
        foreach (var rule in Level.Rules.Used)
        {
            if (collectId != 0 && rule.Wants(this, collectId)) return true;
        }
        return false;
    }

    bool IsOpen(sbyte goal) => goal >= 0 && Missing[goal] > 0;

    public void CopyFrom(Position other)
    {
        Board.CopyFrom(other.Board);
        other.Missing.CopyTo(Missing, 0);
        other.QueueAt.CopyTo(QueueAt, 0);
        other.Counters.CopyTo(Counters, 0);
        Fill = other.Fill;
        Spawn = other.Spawn;
        Aim = other.Aim;
        Shuffle = other.Shuffle;
        Misc = other.Misc;
        (Steps, StepOfLastDropItem, LuckyBombs) = (other.Steps, other.StepOfLastDropItem, other.LuckyBombs);
        (HelpfulPieces, StepOfHelp, HadLastHelp) = (other.HelpfulPieces, other.StepOfHelp, other.HadLastHelp);
    }
}
