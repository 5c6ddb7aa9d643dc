using tbl;

// How a crowded room gets its free floor back.
public sealed partial class HomeScene
{
    bool isTidying;

    /// <summary>The room is crowded, also with things of which it has several.</summary>
    public bool CanMakeRoom => !isTidying && IsCrowded && Doubles.Any();

    /// <summary>What stands there more often than a room needs it: one of a large kind is enough, the finest, and two of each small thing.</summary>
    IEnumerable<FurnitureInfo> Doubles => furnitureInfos.Values
        .Where(piece => !piece.IsCarried && !piece.Is(kFurnitureTypeFlag.Carpet) && CarriedBy(piece).Count == 0)
        .Select(static piece => (Piece: piece, Row: RowOf(piece.itemId)!)).Where(static one => one.Row is not null)
        .GroupBy(static one => IsLarge(one.Piece) ? FinestOf(one.Row) : one.Row.id)
        .SelectMany(alike => alike.OrderByDescending(static one => one.Row.popularity).ThenBy(one => IsInTheWay(one.Piece)).Skip(IsLarge(alike.First().Piece) ? 1 : 2))
        .Select(static one => one.Piece);

    /// <summary>Nobody needs two beds.</summary>
    static bool IsLarge(FurnitureInfo piece) => piece.Size.X * piece.Size.Y >= 6;

    /// <summary>What merging leads to in the end.</summary>
    static int FinestOf(FreeBuildFurniture row)
    {
        while (FreeBuildFurnitureUtility.Instance.Get(row.nextLevelId) is { } finer) row = finer;
        return row.id;
    }

    /// <summary>It hides something from the player.</summary>
    bool IsInTheWay(FurnitureInfo piece) => !IsInSight(piece.Footprint, hidesNone: true, [piece]);

    /// <summary>Takes all doubles into the bag, one after the other; what hides others goes before what doesn't.</summary>
    public async Task MakeRoom()
    {
        if (!CanMakeRoom) return;
        isTidying = true;
        while (Doubles.FirstOrDefault() is { } piece && await RemoveFurniture(piece.itemIndex)) { }   // asked anew each time: the player may put things away meanwhile
        isTidying = false;
    }
}
