using tbl;

// What scripts ask about furniture.
public static partial class LuaGamePlayExport
{
    /// <summary>The furniture that an item is; -1 for an unknown item.</summary>
    public static int GetFurnitureId(int itemId) => ItemBaseUtility.Instance.Get(itemId)?.item_extents is [var furniture, ..] ? furniture : FurnitureInfo.None;
}
