using VX.Core.QmCore.Data.TableHelper;
using Item = BagStaticsSaveData.Item;

// What is new in the bag.
public sealed partial class HomeService
{
    /// <summary>The player has been given furniture since they last looked into the bag for it.</summary>
    public static bool HasNewFurniture => Owned.Exists(static item => IsNew(item.id));

    static List<Item> Owned => PlayerController.Instance.BagData.GetItemsByType((int)ItemTableHelper.ItemType.FreeBuildFurniture);

    public static bool IsNew(int item) => PlayerController.Instance.BagData.GetItemCountWithId(item) > Record.Data.known.Count(known => known == item);

    /// <summary>When the last piece of an item came: the later, the higher.</summary>
    public static int Arrival(int item) => IsNew(item) ? Record.Data.known.Count + Owned.FindIndex(owned => owned.id == item) : Record.Data.known.LastIndexOf(item);
}
