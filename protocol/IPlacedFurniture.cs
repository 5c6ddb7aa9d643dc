namespace Pb;

/// <summary>A piece of furniture and where it stands. Two messages say it, each under numbers of its own.</summary>
public interface IPlacedFurniture
{
    int Index { get; set; }
    int Itemid { get; set; }
    int CoordinateX { get; set; }
    int CoordinateY { get; set; }
    int Rotation { get; set; }
    int ParentIndex { get; set; }
    int ParentId { get; set; }

    /// <summary>The same in the other message.</summary>
    T As<T>() where T : IPlacedFurniture, new() => new()
    {
        Index = Index, Itemid = Itemid, CoordinateX = CoordinateX, CoordinateY = CoordinateY, Rotation = Rotation, ParentIndex = ParentIndex, ParentId = ParentId,
    };

    /// <summary>Homes grow at the front, from where cells are counted: what was kept in a smaller one stays where it stands.</summary>
    /// <param name="kept">The cells from front to back then; 0 for a home without a terrace.</param>
    static void Deepen(IEnumerable<IPlacedFurniture> home, int kept, int depth)
    {
        const int room = 32;
        foreach (var piece in home) piece.CoordinateY += Math.Max(depth - (kept == 0 ? room : kept), 0);
    }
}

partial class BuildingInfo : IPlacedFurniture;
partial class PutBuildingUpInfo : IPlacedFurniture;
