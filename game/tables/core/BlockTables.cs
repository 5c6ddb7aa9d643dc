using Wire;

namespace QmCore.Data;

/// <summary>All kinds of cells.</summary>
public sealed class QmBlockTable : CoreTable<QmBlockInfo>;
public sealed class BlockTableUtility : TableAccessor<BlockTableUtility, int, QmBlockInfo, QmBlockTable>;

/// <summary>A kind of cell and the layers it spans.</summary>
public sealed class QmBlockInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public string Name { get; set; } = "";
    [Tag(3)] public string Description { get; set; } = "";
    [Tag(4)] public List<int> Layers { get; } = [];
}

/// <summary>All large objects.</summary>
public sealed class QmDwarfTable : CoreTable<QmDwarfInfo>;
public sealed class DwarfTableUtility : TableAccessor<DwarfTableUtility, int, QmDwarfInfo, QmDwarfTable>;

/// <summary>A large object. It shares its ids with the kinds of pieces.</summary>
public sealed class QmDwarfInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public string Name { get; set; } = "";
    [Tag(3)] public string Description { get; set; } = "";
    [Tag(4)] public string Resource { get; set; } = "";
    [Tag(5)] public int Height { get; set; }
    [Tag(6)] public int Width { get; set; }
    [Tag(7)] public int CollectId { get; set; }
    [Tag(8)] public float CollectScale { get; set; }
    [Tag(9)] public int Direction { get; set; }
    [Tag(10)] public string ItemType { get; set; } = "";
    [Tag(11)] public string Skin { get; set; } = "";
}

/// <summary>The pools with names.</summary>
public sealed class QmItemPoolTable : CoreTable<QmItemPoolInfo>;
public sealed class ItemPoolTableUtility : TableAccessor<ItemPoolTableUtility, int, QmItemPoolInfo, QmItemPoolTable>;

/// <summary>A pool to draw from.</summary>
public sealed class QmItemPoolInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2)] public string Name { get; set; } = "";
    [Tag(3)] public List<QmItemPoolElement> Data { get; } = [];
}

/// <summary>All trains.</summary>
public sealed class QmTrainTable : CoreTable<QmTrainInfo>;
public sealed class TrainTableUtility : TableAccessor<TrainTableUtility, int, QmTrainInfo, QmTrainTable>;

/// <summary>A train by its head and its carriages.</summary>
public sealed class QmTrainInfo
{
    [Tag(1)] public int Id { get; set; }
    [Tag(2), RowOf(typeof(QmPieceInfo))] public int HeadPieceId { get; set; }
    [Tag(3), RowOf(typeof(QmPieceInfo))] public int BodyPieceId { get; set; }
}
