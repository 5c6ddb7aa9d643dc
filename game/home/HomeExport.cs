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

    /// <inheritdoc cref="HomeService.HasNewFurniture"/>
    public static bool HasNewFurniture() => HomeService.HasNewFurniture;

    public static void GetHomeInfo() => _ = Service.GetHomeInfo();
    public static void RefreshHomeInfo() => GetHomeInfo();

    /// <summary>Asks for the player's furniture or clothes, to open what <paramref name="otherType"/> says.</summary>
    /// <param name="type">A type of items; 0 for all.</param>
    public static void GetBagItemInfoReq(int type, int otherType) => PlayerController.Instance.PlayerDataService.OnlineBag.Request(type, (ReqHomeOther)otherType);

    public static void ReloadNpc() => _ = Service.ReloadNpc();

    public static void EnterAssembling() => Service.EnterAssembling();
    public static void ExitAssembling() => Service.ExitAssembling();

    /// <inheritdoc cref="HomeService.TakeTouched"/>
    public static void TakeTouched() => Service.TakeTouched();

    /// <summary>Lets a thing fly from the bag to where it finds its place by itself. For a carpet as large as a floor the player says in which room.</summary>
    /// <returns>Whether there is a place for it. The server may still refuse.</returns>
    public static bool PutFurniture(int itemId) => Unpack(itemId, isPulled: false) is not null;

    /// <summary>Whether the thing is a carpet as large as a floor, for which the player is asked.</summary>
    public static bool NeedsRoom(int itemId) => HomeScene.IsFlooring(itemId);

    /// <summary>Lets a thing out of the bag hang under the finger that pulls it, until it is let go.</summary>
    /// <inheritdoc cref="PutFurniture"/>
    public static bool PullFurniture(int itemId, int finger)
    {
        if (Unpack(itemId, isPulled: true) is not { } unpacking) return false;
        HomeInputManager.Instance?.Pull(finger, unpacking);
        return true;
    }

    /// <summary>Lays a carpet as large as a floor in a room, by its number from the left, which begins with 1. Another one there makes way.</summary>
    public static void LayCarpet(int itemId, int room) => _ = HomeScene.Instance?.LayCarpet(itemId, room - 1);

    /// <summary>Lists the items of such carpets in all rooms, from the left to the right, and of the largest pieces that stand there; 0 for a room without.</summary>
    public static void GetRooms(LuaTable floors, LuaTable landmarks)
    {
        foreach (var (room, (floor, landmark)) in (HomeScene.Instance?.RoomItems ?? []).Index()) (floors[room + 1], landmarks[room + 1]) = (floor, landmark);
    }

    static Task<bool>? Unpack(int itemId, bool isPulled)
    {
        if (HomeScene.Instance?.Unpack(itemId, isPulled) is { } unpacking) return unpacking;
        VXDebug.LogError("can not place item id  " + itemId);
        return null;
    }

    public static void RotateFurniture() => HomeScene.Instance?.RotateFurniture();

    /// <inheritdoc cref="HomeScene.Approve"/>
    public static void ConfirmChanges() => _ = HomeScene.Instance?.Approve();

    /// <summary>Puts the selected piece back to where it was; one that has just been unpacked goes into the bag.</summary>
    public static void CancelChanges() => HomeScene.Instance?.PutBack();

    /// <summary>Takes the selected piece back into the bag.</summary>
    public static void RemoveFurniture() => _ = HomeScene.Instance?.RemoveFurniture();

    /// <inheritdoc cref="HomeService.ShowMade"/>
    public static void ShowMade(int item) => Service.ShowMade(item);

    /// <inheritdoc cref="HomeService.IsShowing"/>
    public static bool IsShowing() => Service.IsShowing;

    /// <inheritdoc cref="HomeScene.CanSpare"/>
    public static bool CanSpare() => HomeScene.Instance?.CanSpare is true;

    /// <inheritdoc cref="HomeScene.Treasures"/>
    public static bool HasTreasures() => HomeScene.Instance?.Treasures.Count > 0;

    /// <inheritdoc cref="HomeScene.CanMakeRoom"/>
    public static bool CanMakeRoom() => HomeScene.Instance?.CanMakeRoom is true;

    /// <inheritdoc cref="HomeScene.MakeRoom"/>
    public static void MakeRoom() => _ = HomeScene.Instance?.MakeRoom();

    /// <inheritdoc cref="HomeScene.CanRefill"/>
    public static bool CanRefill() => HomeScene.Instance?.CanRefill is true;

    /// <inheritdoc cref="HomeScene.Refill"/>
    public static void Refill() => _ = HomeScene.Instance?.Refill();

    /// <summary>Where in the interface a piece is seen: x, y and z, which "item" it is, and whether the selected one "CanPlace" where it is.</summary>
    public static void GetFurnitureInfoWorldPos(SceneObject? obj, LuaTable posTable)
    {
        if (!obj.Alive()) return;
        var place = TaskObjectService.ConvertWorldPosFromIsoToUI(obj.Transform.Position with { Y = 0 });
        (posTable["x"], posTable["y"], posTable["z"]) = (place.X, place.Y, place.Z);
        (posTable["item"], posTable["CanPlace"]) = (HomeScene.Instance?.GetFurnitureInfo(obj)?.itemId ?? 0, HomeScene.Instance?.CanPlace is true);
    }

    /// <summary>Asks the player whether they want to visit somebody who invites them. A yes comes as "OpenEnterFree".</summary>
    public static void FreeEnterConfirm() => _ = Service.Invite();

    /// <summary>Asks the player whether they want to go home. A yes comes as "FreeEnterBackHome".</summary>
    public static void BackHomeConfirm() =>
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum("", "Back_Home_Tips", new ButtonInfo(HomeService.EventBackHomeConfirm), new ButtonInfo("")));

    /// <summary>Takes the player to somebody else: "JumpSceneReq" tells that they are there, "OnVisitFailed" that nobody is at home.</summary>
    public static void FreeEnter() => _ = Service.FreeEnterHome();

    public static void BackHome() => _ = Service.BackHome();

    /// <summary>The home on the screen is somebody else's.</summary>
    public static bool IsVisiting() => Service.isOtherHome;

    /// <summary>How popular the home is that is visited, and whose it is.</summary>
    public static int FreeEnterLevel() => Service.freehomeInfo?.Grade ?? 0;
    public static string FreeEnterName() => Service.freehomeInfo?.Name ?? "";

    /// <summary>Somebody who can be visited has something new.</summary>
    public static bool HasInvitation() => Hosts.WithNews.Any();

    /// <inheritdoc cref="HomeService.Expected"/>
    public static string GetInvitation() => Service.Expected;

    /// <summary>The player looks at their home and nothing else: those whom its fame has brought come, or go.</summary>
    public static void GreetFans() => HomeFan.Greet();

    /// <inheritdoc cref="HomeFan.AdmireClothes"/>
    public static void AdmireClothes() => HomeFan.AdmireClothes();

    /// <inheritdoc cref="HomeFan.Wish"/>
    public static void Wish(int item) => HomeFan.Wish(item);

    /// <inheritdoc cref="HomeFan.Promise"/>
    public static void PromiseFan(int item) => HomeFan.Promise(item);

    /// <inheritdoc cref="HomeFan.Friends"/>
    public static int CountFriends() => HomeFan.Friends;

    /// <inheritdoc cref="HomeFan.IsMissed"/>
    public static bool IsMissed(int item) => HomeFan.IsMissed(item);

    /// <summary>How much waits at home: new kinds of furniture, and people with something new.</summary>
    public static int CountNews() => HomeService.CountNewFurniture + Hosts.WithNews.Distinct().Count();

    /// <inheritdoc cref="HomeService.Welcome"/>
    public static void Welcome() => Service.Welcome();

    /// <inheritdoc cref="HomeService.ShowNews"/>
    public static void ShowNews() => Service.ShowNews();

    /// <summary>How many things have a mark in the home that is visited, and how many of them the player has touched. "SightTouched" tells of another, and of each tap that one takes.</summary>
    public static int CountSights() => Service.Seen.All;
    public static int CountTouchedSights() => Service.Seen.Touched;

    /// <inheritdoc cref="HomeService.Gift"/>
    public static int GetGift() => Service.Gift;

    /// <summary>Small things go up the steps that are new.</summary>
    public static void LineUp() => _ = HomeScene.Instance?.CallTogether();

    /// <inheritdoc cref="HomeService.Treat"/>
    public static int GetTreat() => Service.Treat;

    /// <inheritdoc cref="HomeService.SightsWords"/>
    public static string GetSightsWords() => Service.SightsWords;

    /// <inheritdoc cref="HomeService.HasCheered"/>
    public static bool HasCheered() => Service.HasCheered;

    /// <inheritdoc cref="HomeService.TapsLeft"/>
    public static int CountTapsLeft() => Service.TapsLeft;

    /// <summary>Only the surprise is left of all that has a mark.</summary>
    public static bool IsLastSight() => Service.IsLastSight;

    /// <inheritdoc cref="HomeService.RemindOfStars"/>
    public static bool RemindOfStars() => Service.RemindOfStars();

    /// <inheritdoc cref="HomeService.TakeLeave"/>
    public static int TakeLeave() => Service.TakeLeave();

    /// <inheritdoc cref="HomeService.SayGoodbye"/>
    public static void SayGoodbye() => Service.SayGoodbye();

    /// <summary>The player has what a host had for them, although they never said goodbye.</summary>
    /// <param name="isNew">It has come with something new; else it is what there is each day.</param>
    public static void TakeOwed(string host, bool isNew)
    {
        if (isNew) Hosts.Give(host);
        else Hosts.GiveTreat(host);
    }
}
