using System.ComponentModel.DataAnnotations;
using Engine.Content;
using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A home with its scene, the one who lives there and what stands in it.</summary>
public sealed class TableHome
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3), Asset(typeof(SceneFile), byPath: true)] public string staticHomeRes { get; set; }   // name of the scene
    [Column(4)] public string role_name { get; set; }
    [Column(5), RowOf(typeof(ClothingDefault))] public int role_id { get; set; }   // prefab and outfit at once
    [Column(6), RowOf(typeof(TableTaskPrefab))] public List<int> dynamics { get; } = [];
    [Column(7), RowOf(typeof(TableGardenAudio))] public List<int> audios { get; } = [];
}

public sealed class TableHome_Tbl : GameTable<TableHome>;
public sealed class TableHomeUtility : TableAccessor<TableHomeUtility, int, TableHome, TableHome_Tbl>;

/// <summary>A home that the server knows: the first is how all players find theirs, the others belong to people who can be visited.</summary>
public sealed class TableHomeOf
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string owner { get; set; }
    [Column(3)] public int grade { get; set; }
    [Column(4), RowOf(typeof(ClothingConfig))] public List<int> clothes { get; } = [];
    [Column(5)] public List<HomePiece> pieces { get; } = [];
    [Column(6), RowOf(typeof(ItemBase))] public List<int> bag { get; } = [];   // what waits to be placed
    [Column(7), Asset(typeof(Material))] public string wallpaper { get; set; }   // on the walls, where it isn't the usual one
    [Column(10), RowOf(typeof(AIUnit))] public int greeting { get; set; }
    [Column(19), Asset(typeof(Material))] public string cloth { get; set; }   // on the door and at the windows, where it isn't the usual one
}

public sealed class TableHomeOf_Tbl : GameTable<TableHomeOf>;
public sealed class TableHomeOfUtility : TableAccessor<TableHomeOfUtility, int, TableHomeOf, TableHomeOf_Tbl>;

/// <summary>A piece of furniture in a home.</summary>
public sealed class HomePiece
{
    [Column(1), RowOf(typeof(ItemBase))] public int item { get; set; }
    [Column(2), NotNegative] public int x { get; set; }   // the first cell that it covers
    [Column(3), NotNegative] public int y { get; set; }
    [Column(4), Range(0, 3)] public int turn { get; set; }   // quarters
    [Column(5), NotNegative] public int on { get; set; }   // the piece on which it stands, counted from 1; 0 = the floor
}

/// <summary>A piece of furniture to place and to merge.</summary>
public sealed class FreeBuildFurniture
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string furnitureName { get; set; }
    [Column(3)] public int furnitureType { get; set; }   // sum of 2 carries others, 4 stands on others, 8 carpet, 16 as large as a floor
    [Column(4)] public string furnitureSize { get; set; }   // cells, as "2*3"
    [Column(5), Asset(typeof(SceneObject), byPath: true)] public string furnitureAddress { get; set; }
    [Column(6), RowOf(typeof(FreeBuildFurniture))] public int nextLevelId { get; set; }   // what two of them merge into, 0 = nothing
    [Column(7)] public int rarity { get; set; }
    [Column(8)] public int popularity { get; set; }   // for each one owned
}

public sealed class FreeBuildFurniture_Tbl : GameTable<FreeBuildFurniture>;
public sealed class FreeBuildFurnitureUtility : TableAccessor<FreeBuildFurnitureUtility, int, FreeBuildFurniture, FreeBuildFurniture_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class MainFreeTable
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int isFree { get; set; }
}

public sealed class MainFreeTable_Tbl : GameTable<MainFreeTable>;

/// <summary>One look of an object in a garden.</summary>
public sealed class TableObjectSkin
{
    [Column(1)] public int ID { get; set; }
    [Column(2), RowOf(typeof(ItemBase))] public int ItemId { get; set; }   // owning it is owning the look, 0 = no item
    [Column(3)] public int SkinIcon { get; set; }
    [Column(4)] public string SkinName { get; set; }
    [Column(5)] public string SkinValue { get; set; }
    [Column(6)] public string SkinDesc { get; set; }
    [Column(7)] public string SkinQuality { get; set; }
    [Column(8), Asset(typeof(Sprite))] public string SkinQualityIcon { get; set; }
    [Column(9), Asset(typeof(Sprite))] public string SkinPreview { get; set; }
    [Column(10), Asset(typeof(Sprite))] public string SkinBag { get; set; }
    [Column(11)] public int ShowOrder { get; set; }   // 1 = worn from the start
    [Column(12), RowOf(typeof(TableTaskPrefab))] public int ObjID { get; set; }
    [Column(13), RowOf(typeof(TableGarden))] public int GardenId { get; set; }
    [Column(14)] public int AreaId { get; set; }
    [Column(15), RowOf(typeof(TableTask))] public int TaskID { get; set; }
    [Column(16)] public int Hide { get; set; }   // 1 = the object is not there
    [Column(17), RowOf(typeof(TableTask))] public int FirstUseTaskID { get; set; }
    [Column(18), RowOf(typeof(TableObjectSkinSetActive))] public int SetActiveId { get; set; }
}

public sealed class TableObjectSkin_Tbl : GameTable<TableObjectSkin>;
public sealed class TableObjectSkinUtility : TableAccessor<TableObjectSkinUtility, int, TableObjectSkin, TableObjectSkin_Tbl>;

/// <summary>Objects that show only with one of the looks.</summary>
public sealed class TableObjectSkinSetActive
{
    [Column(1)] public int ID { get; set; }
    [Column(2), RowOf(typeof(TableTaskPrefab))] public string PrefabIds { get; set; }   // "id,id"
}

public sealed class TableObjectSkinSetActive_Tbl : GameTable<TableObjectSkinSetActive>;
public sealed class TableObjectSkinSetActiveUtility : TableAccessor<TableObjectSkinSetActiveUtility, int, TableObjectSkinSetActive, TableObjectSkinSetActive_Tbl>;

/// <summary>A car on offer, in three colours.</summary>
public sealed class TableCarSkin
{
    [Column(1)] public int id { get; set; }
    [Column(2), Asset(typeof(SceneObject))] public string model_path { get; set; }
    [Column(3)] public string material_path { get; set; }
    [Column(4), Asset(typeof(Material))] public string material_1 { get; set; }
    [Column(5), Asset(typeof(Material))] public string material_2 { get; set; }
    [Column(6), Asset(typeof(Material))] public string material_3 { get; set; }
    [Column(7)] public List<float> car_pos { get; } = [];   // x, y, z
    [Column(8)] public List<float> car_roa { get; } = [];   // x, y, z in degrees
    [Column(9), NotNegative] public int cost { get; set; }
}

public sealed class TableCarSkin_Tbl : GameTable<TableCarSkin>;
public sealed class TableCarSkinUtility : TableAccessor<TableCarSkinUtility, int, TableCarSkin, TableCarSkin_Tbl>;
