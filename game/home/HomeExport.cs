using Lua;
using static QmPlayerOnLineBagDataService;

/// <summary>The home for scripts. What takes its time tells them later, by events.</summary>
public static class HomeExport
{
    static HomeService Service => HomeService.Instance;

    /// <summary>Asks for everything that the home needs; then comes "GardenEnterHome".</summary>
    public static void EnterHome()
    {
        _ = Service.EnterHome();
        GetBagItemInfoReq(0, 0);
        VXDebug.Log("[流程]: 同步在线背包数据");
    }

    /// <summary>The player has been given furniture since they last looked into the bag for it.</summary>
    public static bool HasNewFurniture() => HomeService.Record.HasNews;

    public static void GetHomeInfo() => _ = Service.GetHomeInfo();
    public static void RefreshHomeInfo() => GetHomeInfo();

    /// <summary>Asks for the player's furniture or clothes, to open what <paramref name="otherType"/> says.</summary>
    /// <param name="type">A type of items; 0 for all.</param>
    public static void GetBagItemInfoReq(int type, int otherType) => PlayerController.Instance.PlayerDataService.OnlineBag.Request(type, (ReqHomeOther)otherType);

    public static void ReloadNpc() => _ = Service.ReloadNpc();

    public static void EnterAssembling() => Service.EnterAssembling();
    public static void ExitAssembling() => Service.ExitAssembling();

    /// <summary>Lets a thing fly from the bag to a free place near the player's character.</summary>
    /// <returns>Whether there is a place for it. The server may still refuse.</returns>
    public static bool PutFurniture(int itemId) => Unpack(itemId, isPulled: false) is not null;

    /// <summary>Lets a thing out of the bag hang under the finger that pulls it, until it is let go.</summary>
    /// <inheritdoc cref="PutFurniture"/>
    public static bool PullFurniture(int itemId, int finger)
    {
        if (Unpack(itemId, isPulled: true) is not { } unpacking) return false;
        HomeInputManager.Instance?.Pull(finger, unpacking);
        return true;
    }

    static Task<bool>? Unpack(int itemId, bool isPulled)
    {
        if (HomeScene.Instance?.TryPlaceFurniture(itemId, out var place, out var degree) is true) return HomeScene.PutFurniture(itemId, place, degree, isPulled);
        VXDebug.LogError("can not place item id  " + itemId);
        return null;
    }

    public static void RotateFurniture() => HomeScene.Instance?.RotateFurniture();

    /// <summary>Puts the selected piece down.</summary>
    public static void ConfirmChanges() => _ = HomeScene.Instance?.ConfirmChanges();

    /// <summary>Puts the selected piece back to where it was; one that has just been unpacked goes into the bag.</summary>
    public static void CancelChanges() => HomeScene.Instance?.PutBack();

    /// <summary>Takes the selected piece back into the bag.</summary>
    public static void RemoveFurniture() => _ = HomeScene.Instance?.RemoveFurniture();

    /// <summary>Where in the interface a piece is seen: x, y and z, and whether the selected one "CanPlace" where it is.</summary>
    public static void GetFurnitureInfoWorldPos(SceneObject? obj, LuaTable posTable)
    {
        if (!obj.Alive()) return;
        var place = TaskObjectService.ConvertWorldPosFromIsoToUI(obj.Transform.Position with { Y = 0 });
        (posTable["x"], posTable["y"], posTable["z"], posTable["CanPlace"]) = (place.X, place.Y, place.Z, HomeScene.Instance?.CanPlace is true);
    }

    /// <summary>Asks the player whether they want to visit somebody. A yes comes as "OpenEnterFree".</summary>
    public static void FreeEnterConfirm() => Ask("Free_Enter_Tips", HomeService.EventFreeOnEnterConfirm);

    /// <summary>Asks the player whether they want to go home. A yes comes as "FreeEnterBackHome".</summary>
    public static void BackHomeConfirm() => Ask("Back_Home_Tips", HomeService.EventBackHomeConfirm);

    static void Ask(string message, string yes) => CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum("", message, new ButtonInfo(yes), new ButtonInfo("")));

    /// <summary>Takes the player to somebody else: "JumpSceneReq" tells that they are there, "OnVisitFailed" that nobody is at home.</summary>
    public static void FreeEnter() => _ = Service.FreeEnterHome();

    public static void BackHome() => _ = Service.BackHome();

    /// <summary>How popular the home is that is visited, and whose it is.</summary>
    public static int FreeEnterLevel() => Service.freehomeInfo?.Grade ?? 0;
    public static string FreeEnterName() => Service.freehomeInfo?.Name ?? "";

    /// <inheritdoc cref="HomeService.Greet"/>
    public static void Greet() => Service.Greet();
}
