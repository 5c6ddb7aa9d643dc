/*
 * Keeps in each house's State whether its cat is out and whether the house was hit in this move.
 * TakeHit passes a hit on to the kind's traits only while the cat is out, and AfterMove turns the
 * cat and clears the mark. What the view must hear goes through TellCat as one number, which Show
 * unpacks.
 */
namespace MatchCore;

/// <summary>A cat looks out of its house every other move. Only then a hit hurts the house.</summary>
sealed class CatHouses : FollowingRule
{
    const int FirstWithCat = 50341;
    const int IsOut = 1, WasHit = 2;                  // the state's bits
    const int Fails = 1, Hides = 2, Appears = 3;      // what is told of the cat

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments)
    {
        if (position.Board.Piece(cell).Id >= FirstWithCat) position.Board.Put(layer, cell, position.Board.Pieces[cell] with { State = IsOut });
    }

    internal override bool Minds(Thing thing, byte key) => (thing.State & IsOut) != 0;

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        var house = play.Board.Pieces[cell];
        if (!Minds(house, key))
        {
            if (play.IsFirstHit(cell)) TellCat(play, house, cell, Fails);
            return true;
        }
        // The mark is put down before false hands the hit to the traits; AfterMove reads it.
        play.Board.Put(layer, cell, house with { State = house.State | WasHit });
        return false;
    }

    internal override bool AfterMove(Resolver play)
    {
        for (var cell = 0; cell < play.Layout.Count; cell++)
        {
            var house = play.Board.Pieces[cell];
            if (play.Level.Rules[house.Kind] != this) continue;
            // A house that was hit only loses its mark, 3 to 1, so its cat stays out for another
            // move; the others flip, 1 to 0 or 0 to 1.
            house.State = (house.State & WasHit) != 0 ? house.State & ~WasHit : house.State ^ IsOut;
            // The board still holds the old state here, so a house that was hit tells nothing.
            if (house.State != play.Board.Pieces[cell].State && (play.Board.Pieces[cell].State & WasHit) == 0) TellCat(play, house, cell, (house.State & IsOut) != 0 ? Appears : Hides, isHit: false);
            play.Board.Put(Layer.Piece, cell, house);
        }
        return false;
    }

    /// <summary>
    /// The two low bits hold the cat and the rest the points: 3 points with Hides give 3 &lt;&lt; 2
    /// | 2 = 14.
    /// </summary>
    static void TellCat(Resolver play, Thing house, int cell, int cat, bool isHit = true) => play.Tell(house.Kind, house.Id, cell, house.Points << 2 | cat, isHit: isHit);

    internal override long Show(Director stage, in Beat told, long tick)
    {
        stage.At(tick, Slot.Points).Points(told.Id, told.Value >> 2, cat: told.Value & 3);
        return stage.Last(told.Cell, tick, 0);
    }
}
