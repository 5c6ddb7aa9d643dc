using Pb;
using Protocol;
using QmCore.Data;
using tbl;

namespace Vxf;

/// <summary>Knows what each character wears, and builds dressed characters for every scene that shows one.</summary>
/// <remarks>
/// Outfits in the record are never changed in place: whoever changes clothes takes a copy and gives it to <see cref="SaveMakeUp"/>.
/// </remarks>
public sealed partial class MakeUpService : Singleton<MakeUpService>
{
    /// <summary>The row of the player's home, and of its camera.</summary>
    [RowOf(typeof(TableHome))] public const int PlayersHome = 1111;

    bool _isFree;

    static MakeUpClientData makeUpData => DataSyncController.Instance.GetLogicData<MakeUpClientData>();

    /// <summary>What the main character of the home that is visited wears, and in which looks.</summary>
    public ClothingDefault FreeEnterClothing { get; private set; } = new();
    public Dictionary<int, int> FreeEnterTexture { get; private set; } = [];

    /// <summary>The player dresses as they please; for a task nothing is written until it is done.</summary>
    public bool IsFree
    {
        get => _isFree;
        set => makeUpData.canSave = _isFree = value;
    }

    /// <summary>The stored outfit, to be read only; at first the one that the character comes in. A hat that has been made for somebody else since then is exchanged.</summary>
    public ClothingDefault GetMakeUpData(int id)
    {
        var stored = makeUpData.Data.clothings;
        if (!stored.TryGetValue(id, out var outfit)) return stored[id] = GetClothingDefaultForID(id);
        var hair = GetOwnForm(outfit.hair, id);
        if (hair == outfit.hair) return outfit;
        ChangePartReal(hair, outfit = outfit.GetCopyData());
        return stored[id] = outfit;
    }

    public ClothingDefault GetMakeUpDataCopy(int id) => GetMakeUpData(id).GetCopyData();

    public ClothingDefault GetCopyData(ClothingDefault clothingData) => clothingData.GetCopyData();

    /// <summary>What the character comes in.</summary>
    public static ClothingDefault GetClothingDefaultForID(int id) => DefaultLook(PrefabOf(id)) ?? new ClothingDefault();

    /// <summary>The chosen look of each thing that the character wears: the stored choices themselves, or those that the things come in.</summary>
    public Dictionary<int, int> GetClothingTextureIndex(int id)
    {
        if (makeUpData.Data.clothingTextureIndex.TryGetValue(id, out var looks)) return looks;
        var own = new Dictionary<int, int>();
        foreach (var worn in GetMakeUpData(id).GetClothingIds())
            if (ClothingConfigUtility.Instance.Get(worn) is { } thing) own[worn] = thing.currTextureIndex;
        return own;
    }

    public Dictionary<int, int> GetClothingTextureIndexCopy(int id) => new(GetClothingTextureIndex(id));

    /// <param name="saveId">The character whose change was made outside a task.</param>
    public void SaveMakeUp(int id, ClothingDefault cloth, Dictionary<int, int> textureIndexs, int saveId, bool sendServ)
    {
        makeUpData.Data.clothings[id] = cloth.GetCopyData();
        var looks = new Dictionary<int, int>();
        foreach (var worn in cloth.GetClothListIDs()) looks[worn] = textureIndexs.GetValueOrDefault(worn);
        makeUpData.Data.clothingTextureIndex[id] = looks;
        if (sendServ) SendToServ(saveId, 1);
    }

    /// <summary>Tells the server when the task that is under way is done.</summary>
    public void SaveMakeUpForTaskComp() => GameEventManager.Instance.RegisterEvent(GameEventDefine.TaskComplete, OnTaskComp);

    public void SendToServ(int saveId, int check)
    {
        var request = new GameClothDataUploadReq { BaseInfo = new GameOfflineBaseInfo() };
        foreach (var (character, outfit) in makeUpData.Data.clothings)
        {
            var looks = GetClothingTextureIndex(character);
            request.Data.Add(new GameAvataClothData
            {
                AvataId = character,
                Check = check == 1 && character != saveId ? 0 : check,
                Data = { outfit.GetClothListIDs().Where(static worn => worn != 0).Select(worn => new GameClothData { CId = worn, TId = looks.GetValueOrDefault(worn) }) },
            });
        }
        makeUpData.canSave = true;
        makeUpData.Save();
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameClothDataUploadReq, request);
    }

    /// <summary>Forgets all outfits, for a player who has chosen another character.</summary>
    public void ResetMakeupData() => makeUpData.Reset();

    public void PullMakeupData() => makeUpData.Pull();

    public void ReqAllMakeupData() => makeUpData.Request();

    /// <summary>Takes over what the player who is visited wears. Who has never dressed has told of nothing, and has the clothes with which everybody begins.</summary>
    public void OnRspFreeEnterMakeUpData(GameAvataClothData data, int result)
    {
        if (result != 0)
        {
            VXDebug.LogError($"[MakeUpService][OnRspFreeEnterMakeUpData]server error: {result}");
            return;
        }
        (FreeEnterClothing, FreeEnterTexture) = (new ClothingDefault(), []);
        var first = ClothingDefaultUtility.Instance.Get(GetMainNPCId())?.GetClothListIDs() ?? [];
        ClothingRules.PutOn(first.Concat(data.Data.Select(static worn => worn.CId)), FreeEnterClothing);
        foreach (var worn in data.Data) FreeEnterTexture[worn.CId] = worn.TId;
    }

    /// <summary>Who is shown in a character's place: the player's choice of a role swaps the two.</summary>
    public static int GetCharacterId(int id)
    {
        var (real, main) = (PlayerController.Instance.PlayerDataService.RealRoleId, GetMainNPCId());
        if (real == 0 || real == main) return id;
        if (id == main) return real;
        return id == real && ClothingDefaultUtility.Instance.Get(id) is { replace_id: not 0 and var other } ? other : id;
    }

    public static int GetMainNPCId() => TableHomeUtility.Instance.Get(PlayersHome)?.role_id ?? 0;

    void OnTaskComp(GameEventArgs? arg)
    {
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.TaskComplete, OnTaskComp);
        SendToServ(0, 0);
    }

    static TableTaskPrefab PrefabOf(int id) =>
        TableTaskPrefabUtility.Instance.Get(id) ?? throw new ArgumentException($"There is no character {id} in TableTaskPrefab.");

    static ClothingDefault? DefaultLook(TableTaskPrefab character) => ClothingDefaultUtility.Instance.Get(GetCharacterId(character.defaultClothingId));
}
