namespace MatchCore;

/// <summary>What boxes throw out lands in the place of free colours, or where the map says.</summary>
public abstract class ThrowingBoxes : KindRule
{
    /// <summary>How the flight looks, as the messages number it. What is food flies itself; of everything else a trail is seen, and it appears where that ends.</summary>
    public const int Question = 0, Drop = 1, Pumpkin = 2, Food = 3;

    /// <summary>A thing flies out of the box; else it is the box's points.</summary>
    internal override long Show(Director stage, in Beat told, long tick)
    {
        if (told.To == Layout.Nowhere) return base.Show(stage, told, tick);
        var time = stage.Timings.Thrown;
        if (told.Value != Food) stage.At(tick, Slot.Flight).Throw(told.Cell, told.To, time, told.Value);
        return stage.Last(told.To, tick, time);
    }
}

/// <summary>A question box throws out all that it holds when it breaks.</summary>
sealed class QuestionBoxes : ThrowingBoxes
{
    const int ToBirthPlaces = 1, ToGivenPlaces = 2;

    readonly Dictionary<int, int> numbers = [];   // of the box's contents, by its id

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments) => numbers[position.Board.Pieces[cell].Id] = arguments.FirstOrDefault();

    internal override void Gone(Resolver play, int cell, Thing thing)
    {
        if (play.Level.Map.QuestionBox.Find(box => box.Number == numbers.GetValueOrDefault(thing.Id)) is not { } box) return;
        foreach (var content in box.Contents)
        {
            var (kind, count, places) = content;
            var thrown = 0;
            if (places == ToGivenPlaces)
                foreach (var (x, y) in content.Cells) thrown += play.ThrowTo(cell, play.Layout.Cell(x, y), kind, thing.Kind, Question) ? 1 : 0;
            for (var at = 0; places == ToBirthPlaces && at < play.Layout.Count && thrown < count; at++)
                if (play.Layout.Born[at]) thrown += play.ThrowTo(cell, at, kind, thing.Kind, Question) ? 1 : 0;
            for (; thrown < count; thrown++) play.Throw(cell, kind, thing.Kind, Question);
        }
    }
}

/// <summary>A drop box throws out a thing with every point that it loses. What it throws stands behind its look on the map.</summary>
sealed class DropBoxes : ThrowingBoxes
{
    readonly Dictionary<int, int> things = [];   // by the box's id

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments) =>
        things[position.Board.Pieces[cell].Id] = arguments is [_, var thing, ..] ? thing : PieceIds.Plane;

    internal override void Hurt(Resolver play, int cell, Thing thing) => play.Throw(cell, things.GetValueOrDefault(thing.Id, PieceIds.Plane), thing.Kind, Drop);
}

/// <summary>A pumpkin box fills up with four hits, throws out a pumpkin, and begins anew.</summary>
sealed class PumpkinBoxes : ThrowingBoxes
{
    const int BoxId = 50361, PumpkinId = 50371, Empty = 4;

    internal override bool Wants(Position position, int collectId) => collectId == BoxId && IsNeeded(position, PumpkinId);

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        if (!play.IsFirstHit(cell)) return true;
        var box = play.Board.Pieces[cell];
        var isReady = box.Points <= 1;
        box.Points = isReady ? (short)Empty : (short)(box.Points - 1);
        play.Board.Put(layer, cell, box);
        TellPoints(play, box, cell, box.Points);
        if (isReady) play.Throw(cell, PumpkinId, box.Kind, Pumpkin);
        return true;
    }
}

/// <summary>A box of cat food spills its tins when it breaks. Behind its look the map says what they are, and how many.</summary>
sealed class CatFoodBoxes : ThrowingBoxes
{
    const int BoxId = 50441, TinId = 50431;

    readonly Dictionary<int, (int Kind, int Count)> tins = [];   // by the box's id

    internal override bool Wants(Position position, int collectId) => collectId == BoxId && IsNeeded(position, TinId);

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments)
    {
        if (arguments is [_, var kind, var count, ..]) tins[position.Board.Pieces[cell].Id] = (kind, count);
    }

    internal override void Gone(Resolver play, int cell, Thing thing)
    {
        for (var (kind, count) = tins.GetValueOrDefault(thing.Id); count > 0; count--) play.Throw(cell, kind, thing.Kind, Food);
    }
}
