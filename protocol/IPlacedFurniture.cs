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

    /// <summary>Homes grow on the left and at the front, from where cells are counted: what was kept in a smaller one stays where it stands.</summary>
    /// <param name="kept">The cells of the home then; 0 for one with a single room, and for one without a terrace.</param>
    static void Grow(IEnumerable<IPlacedFurniture> home, (int Width, int Depth) kept, (int Width, int Depth) now)
    {
        const int room = 24, deep = 32;
        foreach (var piece in home)
        {
            piece.CoordinateX += Math.Max(now.Width - (kept.Width == 0 ? room : kept.Width), 0);
            piece.CoordinateY += Math.Max(now.Depth - (kept.Depth == 0 ? deep : kept.Depth), 0);
        }
    }
}

partial class BuildingInfo : IPlacedFurniture;
partial class PutBuildingUpInfo : IPlacedFurniture;
