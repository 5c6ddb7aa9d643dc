/*
 * Keeps the matches still wanted of four colours as two-bit counts in one State. Begin fills the
 * counts, TakeHit takes one off on the root cell and destroys the roulette when none is left, and
 * Show unpacks them for the stage.
 */
namespace MatchCore;

/// <summary>A roulette covers four cells. Each of its four colours wants two matches of that colour beside it; then it opens.</summary>
sealed class Roulettes(KindTable kinds) : KindRule
{
    const int Colours = 4, Hits = 2;

    static int Shift(int colour) => 2 + colour * 2;   // behind the bits of the part

    static int Left(int state, int colour) => state >> Shift(colour) & 3;

    int ColourOf(byte key) => kinds.CrashId(key) - PieceIds.FirstColour;

    internal override bool Minds(Thing thing, byte key) => ColourOf(key) is >= 0 and < Colours and var colour && Left(thing.State, colour) > 0;

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments)
    {
        var roulette = position.Board.On(layer, cell);
        // Four counts of 2 add 8 + 32 + 128 + 512 = 680.
        for (var colour = 0; colour < Colours; colour++) roulette.State |= Hits << Shift(colour);
        position.Board.PutWide(layer, cell, roulette);
    }

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        var root = play.Board.Root(layer, cell);
        var roulette = play.Board.On(layer, root);
        // Minds is asked first, so a refused colour does not use up the first hit.
        if (!Minds(roulette, key) || !play.IsFirstHit(root)) return true;

        // Minds has found this count above 0, so nothing is borrowed from the next colour's bits.
        roulette.State -= 1 << Shift(ColourOf(key));
        play.Board.PutWide(layer, root, roulette);
        play.Tell(roulette.Kind, roulette.Id, root, roulette.State);
        if (roulette.State >> Shift(0) == 0) play.Destroy(layer, root);
        return true;
    }

    internal override long Show(Director stage, in Beat told, long tick)
    {
        stage.At(tick, Slot.Points).Roulette(told.Id, Left(told.Value, 0), Left(told.Value, 1), Left(told.Value, 2), Left(told.Value, 3));
        return tick;
    }
}
