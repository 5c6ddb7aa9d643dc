namespace MatchCore;

/// <summary>Broken pieces of a puzzle fly into their picture. When it is whole, the cells behind it open.</summary>
/// <remarks>A cell of a picture has the picture's number and, in the lowest bit, whether its piece has come.</remarks>
sealed class Puzzles(LevelRules rules) : KindRule
{
    const int FirstPicture = 60111;

    readonly int whole = rules.Count(0);   // a bit for each picture that is whole and still there

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments)
    {
        if (layer == Layer.Covering) position.Board.Put(layer, cell, position.Board.Coverings[cell] with { State = Math.Clamp(arguments.FirstOrDefault(), 0, 30) << 1 });
    }

    bool IsPicture(Resolver play, int cell) => play.Level.Rules[play.Board.Coverings[cell].Kind] == this;

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key) => layer == Layer.Covering;

    internal override void Gone(Resolver play, int cell, Thing thing)
    {
        if (play.Level.Kinds[thing.Kind].Id >= FirstPicture) return;
        var (place, state) = (Layout.Nowhere, int.MaxValue);
        for (var at = 0; at < play.Layout.Count; at++)
            if (IsPicture(play, at) && play.Board.Coverings[at].State is var other && (other & 1) == 0 && other < state) (place, state) = (at, other);
        if (place == Layout.Nowhere) return;

        play.Board.Put(Layer.Covering, place, play.Board.Coverings[place] with { State = state | 1 });
        play.Tell(thing.Kind, thing.Id, cell, play.Board.Coverings[place].Id, place);
        for (var at = 0; at < play.Layout.Count; at++)
            if (IsPicture(play, at) && play.Board.Coverings[at].State == state) return;
        play.Position.Counters[whole] |= 1 << (state >> 1);
    }

    internal override bool Open(Resolver play)
    {
        var pictures = play.Position.Counters[whole];
        if (pictures == 0) return false;
        play.Position.Counters[whole] = 0;
        var begins = true;
        for (var cell = 0; cell < play.Layout.Count; cell++)
        {
            if (!IsPicture(play, cell) || (pictures >> (play.Board.Coverings[cell].State >> 1) & 1) == 0) continue;
            if (begins) play.Strike(CrashType.Puzzle, cell);
            begins = false;
            play.Destroy(Layer.Covering, cell);
        }
        return true;
    }

    internal override long Show(Director stage, in Beat told, long tick)
    {
        stage.At(tick, Slot.Flight).Fragment(told.Id, told.Value);
        return stage.Last(told.To, tick, stage.Timings.Fragment);
    }
}
