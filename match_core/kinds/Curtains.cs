/*
 * Counts collected things for the curtains and removes a curtain's coverings once its count is
 * met. Collect lowers a counter in the position down to 0; Open then clears the cells and sets it
 * to -1, so a curtain opens once. Wants and IsFull read the same counters, while the array holds
 * only what the level fixes.
 */
namespace MatchCore;

/// <summary>A curtain closes all its cells until enough of something has been collected.</summary>
/// <remarks>Each has a counter: what it still wants; 0 when all is on its way there, -1 when it is open.</remarks>
sealed class Curtains : KindRule
{
    const int FirstId = 60008, Opened = -1;

    readonly (int Index, int Wants, int Count, int Counter, short Kind)[] curtains;

    /// <summary>
    /// A target's place in the list picks its covering: the third, number 2, gets id 60010.
    /// </summary>
    public Curtains(Level level, LevelRules rules) =>
        curtains = [.. level.Map.CurtainTargetList.Select((target, number) => (number + 1, target.Id, target.Count, rules.Count(target.Count), level.Kinds.Number(FirstId + number)))];

    /// <summary>What lies behind it is out of reach.</summary>
    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key) => true;

    internal override void Collect(Resolver play, int collectId, int id, int cell)
    {
        foreach (var (index, wants, count, counter, kind) in curtains)
        {
            ref var missing = ref play.Position.Counters[counter];
            // Full and open curtains are passed over, so of two that want the same thing the
            // earlier fills first, and one thing counts once.
            if (wants != collectId || missing <= 0) continue;
            missing--;
            // Tells how many have come: with 5 wanted and 4 still missing, 1.
            play.Tell(kind, id, cell, count - missing, index);
            return;
        }
    }

    internal override bool Wants(Position position, int collectId)
    {
        foreach (var curtain in curtains)
            if (curtain.Wants == collectId && position.Counters[curtain.Counter] > 0) return true;
        return false;
    }

    internal override bool IsFull(Position position, int collectId)
    {
        foreach (var curtain in curtains)
            if (position.Counters[curtain.Counter] == 0 && (collectId == 0 || curtain.Wants == collectId)) return true;
        return false;
    }

    internal override bool Open(Resolver play)
    {
        var opens = false;
        foreach (var (_, _, _, counter, kind) in curtains)
        {
            if (play.Position.Counters[counter] != 0) continue;
            play.Position.Counters[counter] = Opened;
            for (var cell = 0; cell < play.Layout.Count; cell++)
            {
                if (play.Board.Coverings[cell].Kind != kind) continue;
                // One strike serves all curtains that open in this call.
                if (!opens) play.Strike(CrashType.Curtain, cell);
                opens = true;
                play.Destroy(Layer.Covering, cell);
            }
        }
        // Stays false when a full curtain covers no cell, though its counter is now -1.
        return opens;
    }

    internal override long Show(Director stage, in Beat told, long tick)
    {
        // The told To is the curtain's index, which counts from 1.
        stage.Take(EventKind.evt_curtain_collect, tick, told.To, curtains[told.To - 1].Wants, told.Value, told.Id);
        return tick;
    }
}
