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
}

partial class BuildingInfo : IPlacedFurniture;
partial class PutBuildingUpInfo : IPlacedFurniture;
