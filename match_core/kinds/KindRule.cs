namespace MatchCore;

/// <summary>What a kind does that no mixture of traits can say. A level has one for each such kind on its map.</summary>
/// <remarks>
/// It holds only what never changes in a level. What changes lies on the board, in <see cref="Thing.State"/>, or in <see cref="Position.Counters"/>:
/// players copy a position and look ahead.
/// </remarks>
public abstract class KindRule
{
    /// <summary>The start board has been laid out, with a thing of this kind on it.</summary>
    /// <param name="position">The play.</param>
    /// <param name="layer">Where the thing lies.</param>
    /// <param name="cell">Where the thing lies.</param>
    /// <param name="arguments">The numbers that the map gives it.</param>
    internal virtual void Begin(Position position, Layer layer, int cell, int[] arguments) { }

    /// <summary>A match beside the thing or a blast hits it. True when that has been dealt with; else the kind's traits tell what happens.</summary>
    /// <param name="play">The play.</param>
    /// <param name="layer">Where the thing lies.</param>
    /// <param name="cell">The cell that is hit.</param>
    /// <param name="key">The colour of the match; 0 for a blast.</param>
    internal virtual bool TakeHit(Resolver play, Layer layer, int cell, byte key) => false;

    /// <summary>Whether such a hit does anything to the thing as it is now. Hints and planes ask before they choose.</summary>
    internal virtual bool Minds(Thing thing, byte key) => true;

    /// <summary>The thing has lost a point.</summary>
    internal virtual void Hurt(Resolver play, int cell, Thing thing) { }

    /// <summary>The thing was destroyed and has left its cell. The group or blast that did it still deals out its hits: new ones wait for <see cref="Open"/>.</summary>
    internal virtual void Gone(Resolver play, int cell, Thing thing) { }

    /// <summary>Something was destroyed that others collect.</summary>
    internal virtual void Collect(Resolver play, int collectId, int id, int cell) { }

    /// <summary>It still collects such things, or turns them into what a goal needs: whatever hits them helps.</summary>
    internal virtual bool Wants(Position position, int collectId) => false;

    /// <summary>An open goal asks for things of this kind.</summary>
    private protected static bool IsNeeded(Position position, int kindId) => position.Needs(new Thing { Kind = position.Level.Kinds.Number(kindId) });

    /// <summary>All that was collected has arrived: what is full acts. True when it did. Asked whenever the board comes to rest, after moves and items alike.</summary>
    internal virtual bool Open(Resolver play) => false;

    /// <summary>It has all that it wants of a kind, and acts when the last of it has flown there. 0 asks for any kind.</summary>
    internal virtual bool IsFull(Position position, int collectId = 0) => false;

    /// <summary>What the view is told of a thing when the level begins.</summary>
    internal virtual void Describe(EventWriter init, Board board, Layer layer, int cell) { }

    /// <summary>Shows what <see cref="Resolver.Tell"/> took down; returns when the hits begin that follow from it. The usual thing to tell are a kind's points.</summary>
    internal virtual long Show(Director stage, in Beat told, long tick)
    {
        var fails = told.Value < 0;
        stage.At(tick, Slot.Points).Points(told.Id, fails ? ~told.Value : told.Value, fails);
        return tick;
    }

    /// <summary>Tells how many points the thing has now, or that a hit could not take any.</summary>
    private protected static void TellPoints(Resolver play, Thing thing, int cell, int points, bool fails = false) => play.Tell(thing.Kind, thing.Id, cell, fails ? ~points : points);
}
