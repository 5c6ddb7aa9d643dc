using Lua;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

namespace Vxf;

/// <summary>What goes with what, and the lists that the dressing screens show.</summary>
public sealed partial class MakeUpService
{
    [RowOf(typeof(ClothingType))] public const int Suit = 1, Hair = ClothingRules.Hair;

    [RowOf(typeof(ClothingType))] const int Top = 220, Bottom = 230, Shoes = 240, Necklace = 253;

    const int AllSuits = 222;
    const int Head = 12, Brows = 13, Eyes = 14;   // middle kinds

    /// <summary>The places that the player's profile tells of.</summary>
    static readonly (int Key, Func<ClothingDefault, int> Worn)[] Profile =
    [
        (110, static outfit => outfit.hair), (220, static outfit => outfit.topBody), (230, static outfit => outfit.bottomBody),
        (240, static outfit => outfit.feet), (254, static outfit => outfit.backpack),
    ];

    /// <inheritdoc cref="ClothingRules.ChangePartReal"/>
    public static void ChangePartReal(int id, ClothingDefault clothingData) => ClothingRules.ChangePartReal(id, clothingData);

    /// <summary>Puts a thing on as a player does: after a suit the character's own clothes come back first, if they have some that ClothingDefault names.</summary>
    public void ChangePart(int id, ClothingDefault clothingData, int makeupId)
    {
        ChangeSuitPart(makeupId, id, clothingData);
        ChangePartReal(id, clothingData);
        Complete(clothingData, DefaultLook(PrefabOf(makeupId)));
    }

    /// <summary>The same, and the hair keeps its colour. A hat goes by the hair before, of which the outfit knows below it: see <see cref="ModelOf"/>.</summary>
    public void PutOn(int id, ClothingDefault outfit, Dictionary<int, int> looks, int makeupId)
    {
        var hair = outfit.hair;
        ChangePart(id, outfit, makeupId);
        if (outfit.hair == hair) return;
        KeepHairColor(hair, outfit.hair, looks);
        if (!ClothingRules.IsA(ClothingRules.Hat, outfit.hair)) outfit.ornament = 0;
        else if (ClothingRules.IsA(Hair, hair)) outfit.ornament = hair;
    }

    /// <summary>A dress pushes trousers off, and trousers a dress; slippers may be put away. Then something else has to be worn there: below clothes and shoes is no body.</summary>
    static void Complete(ClothingDefault outfit, ClothingDefault? own)
    {
        if (outfit.topBody == 0) ChangePartReal(own is { topBody: not 0 and var top } && KindOf(top)?.opposites.Count == 0 ? top : First(Top), outfit);
        if (outfit.bottomBody == 0 && KindOf(outfit.topBody)?.opposites.Count == 0) ChangePartReal(own is { bottomBody: not 0 and var bottom } ? bottom : First(Bottom), outfit);
        if (outfit.feet == 0) ChangePartReal(own is { feet: not 0 and var shoes } ? shoes : First(Shoes), outfit);
    }

    static int First(int type) => ClothingConfigUtility.Instance.Data.Values.First(thing => thing.type == type).id;

    public void ChangeSuitPart(int makeupId, int id, ClothingDefault clothingData)
    {
        if (!CheckHasSuitPart(clothingData, id, makeupId)) return;
        foreach (var own in DefaultLook(PrefabOf(makeupId))!.defaultClothingIds) ChangePartReal(own, clothingData);
    }

    /// <summary>Whether a piece of a suit is worn, and the thing replaces one of the character's own clothes.</summary>
    public bool CheckHasSuitPart(ClothingDefault clothingData, int id, int makeupId)
    {
        var worn = clothingData.GetClothingIds();
        if (!ClothingConfigUtility.Instance.Data.Values.Any(thing => thing.type == Suit && thing.suit.Exists(worn.Contains))) return false;
        return ThingOf(id) is { type: var type } && DefaultLook(PrefabOf(makeupId))?.defaultClothingIds.Exists(own => ThingOf(own)?.type == type) == true;
    }

    public static bool Isprohibit(List<int> cloths, int id) => ThingOf(id)?.prohibitObj.Exists(cloths.Contains) == true;

    /// <summary>Tells a script which two kinds don't go together.</summary>
    public static void IsprohibitText(List<int> cloths, int id, LuaTable table)
    {
        table.Set("flag", false);
        foreach (var other in ThingOf(id)?.prohibitObj.Where(cloths.Contains) ?? [])
        {
            table.Set("str1", KindOf(id)?.smallTypeName ?? "");
            table.Set("str2", KindOf(other)?.smallTypeName ?? "");
            table.Set("flag", true);
        }
    }

    /// <summary>The things of one kind that a task offers.</summary>
    public static LuaTable? GetClothingConfigsForType(int type, List<int> clothingIds)
    {
        if (ClothingTypeUtility.Instance.Get(type) is not { } kind)
        {
            VXDebug.LogError($"ClothingType data is null type: {type}");
            return null;
        }
        var datas = new LuaTable();
        foreach (var thing in clothingIds.Select(ThingOf).OfType<ClothingConfig>())
        {
            if (thing.type == type) Append(datas, GetClothingLuaData(thing));
            else VXDebug.LogError($"ClothingType data clothing.type != type , clothing.type:{thing.type}  type：{type}");
        }
        return new LuaTable
        {
            ["datas"] = datas, ["name"] = kind.smallTypeName, ["icon"] = kind.smallTypeIcon,
            ["IdleAnimation"] = kind.IdleAnimation, ["type"] = type, ["selectIndex"] = -1,
        };
    }

    /// <summary>The things of one kind that the player owns, or doesn't, and the character may wear. What it came in is its own.</summary>
    public void GetClothingConfigsForSmallType(LuaTable datas, int type, int rooID, bool isOwned = true)
    {
        var role = GetCharacterId(rooID);
        var wanted = type == AllSuits ? Suit : type;
        var own = GetClothingDefaultForID(rooID).GetClothListIDs();
        foreach (var thing in ClothingConfigUtility.Instance.Data.Values)
        {
            if (thing.type != wanted || thing.roleId.Count > 0 && !thing.roleId.Contains(role)) continue;
            var isHad = own.Contains(thing.id) || CheckIsHave(thing.id);
            if (isHad == isOwned) Append(datas, GetClothingLuaData(thing));
        }
    }

    public static LuaTable GetClothingLuaData(ClothingConfig data)
    {
        var looks = new LuaTable();
        foreach (var id in data.textureId)
        {
            var look = new LuaTable { ["id"] = id };
            if (ClothingTextureUtility.Instance.Get(id) is { } row) look["icon"] = row.icon;
            Append(looks, look);
        }
        return new LuaTable
        {
            ["id"] = data.id, ["clothingName"] = data.clothingName, ["clothingIcon"] = data.clothingIcon, ["isLock"] = true, ["onDress"] = false,
            ["textureData"] = new LuaTable { ["currTextureIndex"] = data.currTextureIndex, ["data"] = looks },
        };
    }

    /// <summary>What a character wears where a picture has no room for what it carries.</summary>
    public ClothingDefault GetClothesWithFreeHands(int id)
    {
        var outfit = GetMakeUpDataCopy(id);
        outfit.hand = 0;
        return outfit;
    }

    /// <summary>The clothes that a character came in, with the face and the hair that it has now.</summary>
    public ClothingDefault GetOwnClothes(int id)
    {
        var outfit = GetClothingDefaultForID(id).GetCopyData();
        foreach (var worn in ClothingRules.Worn(GetMakeUpData(id)))
            if (KindOf(worn) is { midType: Head or Brows or Eyes } or { smallType: Hair }) ChangePartReal(worn, outfit);
        return outfit;
    }

    /// <summary>Other hair, or a hat with hair of its own, has the colour of the hair before.</summary>
    static void KeepHairColor(int before, int now, Dictionary<int, int> looks)
    {
        if (ThingOf(before) is not { } old || ThingOf(now) is not { } hair) return;
        var color = old.textureId.ElementAtOrDefault(looks.GetValueOrDefault(before, old.currTextureIndex));
        if (hair.textureId.IndexOf(color) is >= 0 and var index) looks[now] = index;
    }

    /// <summary>What stored outfits hold may be made for somebody else by now: then it is the thing of the same name that this character can wear, if there is one.</summary>
    static int GetOwnForm(int id, int rooID)
    {
        var role = GetCharacterId(rooID);
        if (ThingOf(id) is not { roleId.Count: > 0 } thing || thing.roleId.Contains(role)) return id;
        return ClothingConfigUtility.Instance.Data.Values.FirstOrDefault(own => own.type == thing.type && own.clothingName == thing.clothingName && own.roleId.Contains(role))?.id ?? id;
    }

    /// <summary>Whether the player owns the thing.</summary>
    public static bool CheckIsHave(int id) => PlayerController.Instance.PlayerDataService.OnlineBag.GetItemsByType((int)ItemTableHelper.ItemType.Clothing)
        .Exists(item => ItemBaseUtility.Instance.Get(item.id)?.item_extents.Contains(id) == true);

    public static LuaTable GetClothingMidTypeIcon(int[] types)
    {
        var all = new LuaTable();
        foreach (var type in types)
            if (ClothingTypeUtility.Instance.Data.Values.FirstOrDefault(kind => kind.midType == type) is { } kind)
                Append(all, new LuaTable { ["type"] = type, ["name"] = kind.midTypeName, ["icon"] = kind.midTypeIcon, ["smallData"] = GetClothingSmallTypeForMidType(type) });
        return all;
    }

    public static LuaTable GetClothingSmallTypeForMidType(int midType)
    {
        var all = new LuaTable();
        foreach (var kind in ClothingTypeUtility.Instance.Data.Values)
            if (kind.midType == midType) Append(all, new LuaTable { ["type"] = kind.smallType, ["name"] = kind.smallTypeName, ["icon"] = kind.smallTypeIcon });
        return all;
    }

    /// <summary>The names of what the character wears in place of its own clothes.</summary>
    public LuaTable GetProfleInfoNames(int id)
    {
        var (worn, own, names) = (GetMakeUpData(id), GetClothingDefaultForID(id), new LuaTable());
        foreach (var (key, place) in Profile) ProfleData(place(worn), place(own), names, key);
        return names;
    }

    public static void ProfleData(int data1, int data2, LuaTable datas, int id) =>
        datas.Set(id, data1 == data2 ? "" : ThingOf(data1)?.clothingName ?? "");

    static void Append(LuaTable list, LuaTable item) => list[list.ArrayLength + 1] = item;

    static ClothingConfig? ThingOf(int id) => ClothingConfigUtility.Instance.Get(id);

    static ClothingType? KindOf(int id) => ThingOf(id) is { } thing ? ClothingTypeUtility.Instance.Get(thing.type) : null;
}
