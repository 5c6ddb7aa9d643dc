using Lua;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

namespace Vxf;

/// <summary>What goes with what, and the lists that the dressing screens show.</summary>
public sealed partial class MakeUpService
{
    [RowOf(typeof(ClothingType))] public const int Suit = 1, Hair = ClothingRules.Hair;

    [RowOf(typeof(ClothingType))] const int Top = 220, Bottom = 230, Shoes = 240, Glasses = 212, Held = 251, EarRings = 252, Necklace = 253;

    [RowOf(typeof(ItemBase))] const int FirstWardrobe = 8001;

    const int AllSuits = 222;
    const int AnySuit = 0, Head = 12, Brows = 13, Eyes = 14, MakeUp = 15, Tops = 22, Extras = 25;   // middle kinds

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

    /// <summary>The same, and the hair keeps its colour, also below a hat.</summary>
    public void PutOn(int id, ClothingDefault outfit, Dictionary<int, int> looks, int makeupId)
    {
        var hair = outfit.hair;
        ChangePart(id, outfit, makeupId);
        if (outfit.hair == hair) return;
        KeepHairColor(hair, outfit.hair, looks);
        if (!ClothingRules.IsA(ClothingRules.Hat, outfit.hair)) outfit.ornament = 0;
        else if (ClothingRules.IsA(Hair, hair) && !IsOfSuit(hair)) outfit.ornament = hair;
        else if (!ClothingRules.IsA(Hair, outfit.ornament))   // one hat after another leaves what is below it; who came in a hat has had its hair, and keeps their own below the next
        {
            outfit.ornament = GetOwnHair(makeupId);
            KeepHairColor(outfit.hair, outfit.ornament, looks);
        }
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
        var kind = KindOf(id)?.midType;
        return kind is not null && DefaultLook(PrefabOf(makeupId))?.defaultClothingIds.Exists(own => KindOf(own)?.midType == kind) == true;
    }

    public static bool IsOfSuit(int id) => ClothingConfigUtility.Instance.Data.Values.Any(thing => thing.type == Suit && thing.suit.Contains(id));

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
        var (role, wanted, own) = (GetCharacterId(rooID), type == AllSuits ? Suit : type, GetClothingDefaultForID(rooID).GetClothListIDs());
        foreach (var thing in ClothingConfigUtility.Instance.Data.Values)
            if ((thing.roleId.Count == 0 || thing.roleId.Contains(role)) && thing.type == wanted && (own.Contains(thing.id) || CheckIsHave(thing.id)) == isOwned) Append(datas, GetClothingLuaData(thing));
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

    /// <summary>What a character wears of a present that is chosen as an outfit: hair, make-up and jewellery stay as they are. What only the head wears is none.</summary>
    public static IEnumerable<int> GetOutfit(int item, int rooID) => Dress(item, rooID) is { topBody: 0, bottomBody: 0, feet: 0 } ? []
        : GetWearable(item, rooID).Where(static thing => KindOf(thing) is not ({ midType: MakeUp } or { smallType: Hair or EarRings or Necklace }));

    /// <summary>All that a character can wear at once of a present. As on its picture, what is made for them comes before what all can wear, then the first of a kind before others. Suits are whole by themselves, and a face is nobody's clothes.</summary>
    public static IEnumerable<int> GetWearable(int item, int rooID) =>
        ThingsOf(item, rooID).FirstOrDefault(static thing => thing.type == Suit) is { } suit ? [suit.id] : ClothingRules.Worn(Dress(item, rooID));

    static IEnumerable<ClothingConfig> ThingsOf(int item, int rooID)
    {
        var role = GetCharacterId(rooID);
        return ItemBaseUtility.Instance.Get(item)?.item_extents.Select(ThingOf).OfType<ClothingConfig>().Where(thing => thing.roleId.Count == 0 || thing.roleId.Contains(role)) ?? [];
    }

    static ClothingDefault Dress(int item, int rooID)
    {
        var outfit = new ClothingDefault();
        foreach (var thing in ThingsOf(item, rooID).Where(static thing => thing.type != Suit).OrderByDescending(static thing => thing.roleId.Count > 0).Reverse())   // the last one stays on
            if (KindOf(thing.id)?.midType is not (Head or Brows or Eyes)) ChangePartReal(thing.id, outfit);
        return outfit;
    }

    /// <summary>What a character wears, and in which looks, with more things on.</summary>
    /// <param name="keepsHat">A hat that the player has chosen stays on with an outfit: pictures show that wholly.</param>
    public (ClothingDefault Outfit, Dictionary<int, int> Looks) GetClothesWith(IEnumerable<int> things, int id, bool keepsHat = false)
    {
        var (outfit, looks) = (GetMakeUpDataCopy(id), GetClothingTextureIndexCopy(id));
        if (things.Any(static thing => KindOf(thing)?.midType is AnySuit or Tops)) LeaveLook(outfit, looks, id);
        if (keepsHat && things.Any(static thing => KindOf(thing)?.midType is Tops)) things = BesideHat(outfit.hair, things, id);
        var (hat, with) = (outfit.hair, WornWith(outfit.hair, ClothingRules.Worn(outfit)).Except(things).ToList());
        foreach (var thing in things) PutOn(thing, outfit, looks, id);
        if (ClothingRules.IsA(ClothingRules.Hat, hat) && ClothingRules.IsA(Hair, outfit.hair)) PutOn(hat, outfit, looks, id);   // other hair comes below it
        if (outfit.hair != hat && things.Skip(1).Any())   // a whole look with a hat of its own leaves nothing of another
            foreach (var thing in with.Intersect(ClothingRules.Worn(outfit)).ToList()) ClothingRules.TakeOff(thing, outfit);
        return (outfit, looks);
    }

    /// <summary>Takes off a suit, and what an outfit has brought beside its clothes, before another whole look is put on. What was chosen by itself stays, and in place of what is left of a suit come the character's own clothes.</summary>
    /// <param name="brought">Null for all of that kind with an outfit that is worn wholly.</param>
    public void LeaveLook(ClothingDefault outfit, Dictionary<int, int> looks, int id, ICollection<int>? brought = null)
    {
        brought ??= [.. OutfitsOn(outfit, id).SelectMany(static look => look).Where(IsBesideClothes)];
        foreach (var thing in ClothingRules.Worn(outfit).Where(thing => IsOfSuit(thing) || brought.Contains(thing)).ToList())
            if (thing == outfit.hair) PutOn(HairOf(outfit, id), outfit, looks, id);
            else if (IsOfSuit(thing)) PutOn(GetOwnInPlaceOf(thing, id), outfit, looks, id);
            else ClothingRules.TakeOff(thing, outfit);
    }

    /// <summary>Hats, and what one hangs on oneself or carries.</summary>
    public static bool IsBesideClothes(int thing) => KindOf(thing)?.midType is Extras || ClothingRules.IsA(ClothingRules.Hat, thing);

    /// <summary>Whether it is seen on a picture of the head.</summary>
    public static bool IsOfHead(int thing) => KindOf(thing) is { midType: not Extras, bigType: 1 } or { smallType: Glasses or EarRings or Necklace };

    public static bool IsCarried(int thing) => ClothingRules.IsA(Held, thing);

    /// <summary>What a character wears where a picture has no room for what it carries.</summary>
    public ClothingDefault GetClothesWithFreeHands(int id)
    {
        var outfit = GetMakeUpDataCopy(id);
        outfit.hand = 0;
        return outfit;
    }

    /// <summary>What is put on of an outfit: a hat that the player has chosen stays in place of the outfit's own. The one in which a character came, nobody has chosen.</summary>
    public static List<int> BesideHat(int hat, IEnumerable<int> outfit, int id) =>
        [.. outfit.Where(thing => !ClothingRules.IsA(ClothingRules.Hat, thing) || !ClothingRules.IsA(ClothingRules.Hat, hat) || hat == GetClothingDefaultForID(id).hair)];

    /// <summary>The outfits of presents of which all is worn, though maybe with another hat.</summary>
    static IEnumerable<List<int>> OutfitsOn(ClothingDefault outfit, int id)
    {
        var worn = ClothingRules.Worn(outfit).ToHashSet();
        return ItemBaseUtility.Instance.Data.Values.Where(static present => present is { item_type: (int)ItemTableHelper.ItemType.Clothing, id: not FirstWardrobe })
            .Select(present => GetOutfit(present.id, id).ToList()).Where(look => look.Count > 1 && look.TrueForAll(thing => worn.Contains(thing) || ClothingRules.IsA(ClothingRules.Hat, thing)));
    }

    /// <summary>What the character came in, where it wears something else now; 0 for nothing.</summary>
    static int GetOwnInPlaceOf(int thing, int id) => ClothingRules.Worn(GetClothingDefaultForID(id)).FirstOrDefault(own => KindOf(own)?.midType == KindOf(thing)?.midType);

    /// <summary>What goes with a hat: no whiskers and no bell without the ears. Glasses go with any.</summary>
    public static List<int> WornWith(int hat, IEnumerable<int> worn) => !ClothingRules.IsA(ClothingRules.Hat, hat) ? [] :
        [.. PresentsWith(hat).SelectMany(static present => present.item_extents).Where(thing => KindOf(thing) is { midType: MakeUp or Extras, smallType: not Glasses }).Intersect(worn)];

    /// <summary>The presents that hold a thing. What the wardrobe begins with came from many places.</summary>
    static IEnumerable<ItemBase> PresentsWith(int thing) => ItemBaseUtility.Instance.Data.Values
        .Where(present => present is { item_type: (int)ItemTableHelper.ItemType.Clothing, id: not FirstWardrobe } && present.item_extents.Contains(thing));

    /// <summary>The clothes that a character came in, with the face and the hair that it has now.</summary>
    public ClothingDefault GetOwnClothes(int id)
    {
        var outfit = GetClothingDefaultForID(id).GetCopyData();
        foreach (var worn in ClothingRules.Worn(GetMakeUpData(id)))
            if (KindOf(worn) is { midType: Head or Brows or Eyes } or { smallType: Hair } && !IsOfSuit(worn)) ChangePartReal(worn, outfit);
        return outfit;
    }

    /// <summary>The hair that a character comes in; who comes in a hat has the first that is made for them. 0 for none.</summary>
    public static int GetOwnHair(int id) => GetClothingDefaultForID(id) is var own && ClothingRules.IsA(Hair, own.hair) ? own.hair
        : ClothingConfigUtility.Instance.Data.Values.FirstOrDefault(thing => thing.type == Hair && thing.roleId.Contains(own.id))?.id ?? 0;

    /// <summary>The hair that somebody has, also below a hat.</summary>
    static int HairOf(ClothingDefault outfit, int id) =>
        Array.Find([outfit.hair, outfit.ornament], static worn => ClothingRules.IsA(Hair, worn) && !IsOfSuit(worn)) is not 0 and var hair ? hair : GetOwnHair(id);

    /// <summary>Only the face, the hair and the shoes of somebody who will put an outfit on.</summary>
    public static ClothingDefault WithoutClothes(ClothingDefault outfit, int id)
    {
        var copy = outfit.GetCopyData();
        (copy.hair, copy.ornament) = (HairOf(outfit, id), 0);
        copy.topBody = copy.bottomBody = copy.glass = copy.hand = copy.earRings = copy.necklace = copy.backpack = 0;
        return copy;
    }

    /// <summary>Other hair, or a hat with hair below it, has the colour of the hair before.</summary>
    public static void KeepHairColor(int before, int now, Dictionary<int, int> looks)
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
