using Engine.Ui;
using Lua;
using tbl;

/// <summary>The dressing room for scripts. All but opening it needs the room to be open.</summary>
public static partial class MakeUpExport
{
    static MakeUpService Service => MakeUpService.Instance;

    static MakeUpBase Room => Service.MakeupBase ?? throw new InvalidOperationException("The dressing room is not open.");

    /// <summary>Opens the room for a player who dresses somebody as they please.</summary>
    /// <param name="characterImage">The camera shows all of the character.</param>
    public static void InitMakeUp(int id, bool characterImage)
    {
        Service.IsFree = true;
        Service.LoadMakeUpBaseObjForCharacterId(id, "", characterImage);
    }

    public static void OutMakeUp() => Service.OutMakeUp();

    /// <summary>Lets the player dress their character in the garden: "OnOpenMakeUpFreeSystem" follows. HomeExport.GetBagItemInfoReq asks for the clothes before, and then does this by itself.</summary>
    public static void CommSceneOpenFreeMakeup() => Service.CommSceneOpenFreeMakeup();

    /// <summary>Keeps the outfit, and tells the server when the task under way is done.</summary>
    public static void SaveMakeUp(int roleID)
    {
        Room.Save(false, roleID);
        Room.reloadTaskObj();
    }

    /// <summary>Keeps the outfit and tells the server.</summary>
    public static void SaveMakeupFree(int roleID) => Room.Save(true, roleID);

    /// <summary>What a character wears, to be read only.</summary>
    public static ClothingDefault GetMakeUpData(int id) => Service.GetMakeUpData(id);

    /// <param name="onlyData">It is seen only when something else is put on.</param>
    public static void ChangePart(int id, bool onlyData)
    {
        if (onlyData) Room.OnlyChangePartData(id);
        else Room.ChangePart(id, true);
    }

    /// <summary>Puts a thing on and leaves the camera where it is.</summary>
    public static void OnlyChangePartData(int id) => Room.ChangePart(id, false);

    /// <summary>The character goes without a thing that it wears.</summary>
    public static void TakeOff(int id) => Room.TakeOff(id);

    public static void ChangePartTexture(int id, int textureIndex) => Room.ChangePartTexture(id, textureIndex);

    public static void ChangeFace(int id) => Room.ChangeFace(id);

    /// <summary>Whether something that is worn forbids the thing.</summary>
    public static bool Isprohibit(int id) => Room.Isprohibit(id);

    /// <summary>Fills in "flag", and the kinds "str1" and "str2" that don't go together.</summary>
    public static void IsProhibitText(int id, LuaTable table) => Room.IsprohibitText(id, table);

    /// <summary>Fills in true for the number of everything that is worn.</summary>
    public static void ClothingId(LuaTable clothingIds)
    {
        foreach (var id in Room.GetClothingIds()) clothingIds.Set(id, true);
    }

    /// <summary>Whether a thing is worn; of a suit, all of it.</summary>
    public static bool CheckClothIdDressUp(int id)
    {
        if (ClothingConfigUtility.Instance.Get(id) is not { } thing) return false;
        var worn = Room.GetClothingIds();
        return thing.type == MakeUpService.Suit ? thing.suit.TrueForAll(worn.Contains) : worn.Contains(id);
    }

    public static int ClothingTextureIndexForId(int id) => Room.ClothingTextureIndexForId(id);

    public static bool CheckClothingIsChange() => Room.CheckClothingIsChange();

    /// <summary>Does nothing: the things that a task offers come with the event that opens its dressing room.</summary>
    public static void GetClothingConfigsForType(int type) => VXDebug.Log($"The clothes of kind {type} come with \"OnOpenMakeUpSystem\".");

    /// <summary>Fills in the things of a kind that the player has and the character can wear; 222 are suits.</summary>
    public static void GetClothingConfigsForSmallType(LuaTable table, int type, int rooid) => Service.GetClothingConfigsForSmallType(table, type, rooid);

    /// <summary>The same with what the player doesn't have yet.</summary>
    public static void GetLockedClothing(LuaTable table, int type, int rooid) => Service.GetClothingConfigsForSmallType(table, type, rooid, isOwned: false);

    /// <summary>Whether the present unlocks that.</summary>
    public static bool IsClothingOf(int item, int clothing) => ItemBaseUtility.Instance.Get(item)?.item_extents.Contains(clothing) == true;

    // What is seen.

    /// <param name="direction">1 or -1.</param>
    public static void Rotate(int direction, float speed) => Room.Rotate(direction, speed);

    public static void ResetPeopleRotate() => Room.ResetRotate();

    public static void PlayerAnimation(string animaName) => Room.PlayerAnimation(animaName, 0);

    /// <summary>Shows how the character got its new look, with a thing of the story; tells how many seconds that takes.</summary>
    /// <inheritdoc cref="MakeUpBase.LoadOtherThings"/>
    public static float PlayerAnimationWithOtherThings(string animaName, string otherThings, float otherThingTime, int taskID, int selectIndex)
    {
        Room.LoadOtherThings(otherThings, otherThingTime, taskID, selectIndex);
        return Room.PlayerAnimation(animaName, 0);
    }

    public static void PlayerCameraAnimation(string name, bool showMainCamera) => Room.PlayerCameraAnimation(name);

    public static void PlayerBgAnimation(string name) => Room.PlayerBgAnimation(name);

    /// <summary>The camera comes to where a thing is worn, also if it is there.</summary>
    public static void PlayerClothingCameraWithAnimation(int id)
    {
        if (ClothingConfigUtility.Instance.Get(id) is { } thing) Room.PlayerClothingWithAnimationForCameraId(MakeUpBase.ViewOf(thing));
    }

    public static void ClearCameraAnimationState() => Room.ClearCameraAnimationState();

    /// <summary>The camera comes to where things of a kind are worn.</summary>
    public static void PlayerClothingWithAnimationForMinType(int type)
    {
        if (ClothingTypeUtility.Instance.Get(type) is not { } kind) VXDebug.LogError("ClothingTypeUtility config type is null：" + type);
        else Room.PlayerClothingWithAnimationForCameraId(Service.IsFree ? kind.cameraTypeFree : kind.cameraType);
    }

    public static void PlayerClothingWithAnimationForCameraId(int id) => Room.PlayerClothingWithAnimationForCameraId(id);

    /// <inheritdoc cref="MakeUpBase.PlayerClothingWithAnimationForCameraIds"/>
    public static void PlayerClothingWithAnimationForCameraIds(int beginId, int endId, float value) => Room.PlayerClothingWithAnimationForCameraIds(beginId, endId, value);

    public static float CameraWithCharacterDistance() => Room.CameraWithCharacterDistance();

    /// <summary>Shows the room's own picture on an element.</summary>
    public static void SetRoleImage(uint windowId)
    {
        if (PanelService.GetWindowObject(windowId)?.Get<RawImage>() is { } image) image.Texture = Room.gerRendertexture();
    }

    /// <summary>The camera of the place sees again.</summary>
    public static void RecoverCSCamera()
    {
        VXDebug.Log("RecoverCSCamera()...");
        GameEventManager.Instance.RaiseEvent(GameEventDefine.RecoverCSCamera);
    }

    public static void HideBaseCamera() => Room.HideBaseCamera();

    public static void ChangeEv() => Room.ChangeEv();

    public static void SetIsFreeMakeup(bool isFree) => Service.IsFree = isFree;

    public static bool IsInGarden() => LevelManager.Instance.IsInGarden();

    /// <summary>The picture of who stands in a character's place; empty for who has none.</summary>
    public static string Role_Portrait(int id) => ClothingDefaultUtility.Instance.Get(MakeUpService.GetCharacterId(id))?.role_portrait ?? "";
}
