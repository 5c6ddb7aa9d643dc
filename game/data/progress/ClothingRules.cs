/*
 * Dresses a ClothingDefault, whose fields hold the ids of the things worn, with 0 for an empty
 * place. ChangePartReal and TakeOff look up the thing's row and its kind, then share Place, which
 * searches the Places table for the field to write. PutOn works through a list on top of that and
 * treats hair under a hat apart. The outfit passed in is changed directly, and saving it is left
 * to the caller.
 */
using QmCore.Data;
using tbl;

/// <summary>Where a thing to wear goes, and what it pushes off.</summary>
public static class ClothingRules
{
    /// <summary>
    /// These belong to different columns: Suit is compared with a thing's type, Body with a kind's
    /// bigType, Accessories with its midType.
    /// </summary>
    const int Suit = 1, Body = 2, Accessories = 25;

    [RowOf(typeof(ClothingType))] public const int Hair = 110, Hat = 111;

    /// <summary>The kinds of a thing, in three levels, and its place; 0 = any.</summary>
    static readonly (int Big, int Middle, int Small, Action<ClothingDefault, int> PutOn)[] Places =
    [
        (1, 12, 0, static (outfit, id) => outfit.head = id),
        (1, 13, 0, static (outfit, id) => outfit.eyebrow = id),
        (1, 14, 140, static (outfit, id) => outfit.eye = id),
        (1, 14, 141, static (outfit, id) => outfit.eyeGlass = id),
        (1, 15, 150, static (outfit, id) => outfit.eyeShadow = id),
        (1, 15, 151, static (outfit, id) => outfit.blusher = id),
        (1, 15, 152, static (outfit, id) => outfit.lipstick = id),
        (1, 21, 0, static (outfit, id) => outfit.hair = id),
        (Body, 22, 0, static (outfit, id) => outfit.topBody = id),
        (Body, 23, 0, static (outfit, id) => outfit.bottomBody = id),
        (Body, 24, 0, static (outfit, id) => outfit.feet = id),
        (Body, Accessories, 212, static (outfit, id) => outfit.glass = id),
        (Body, Accessories, 251, static (outfit, id) => outfit.hand = id),
        (Body, Accessories, 252, static (outfit, id) => outfit.earRings = id),
        (Body, Accessories, 253, static (outfit, id) => outfit.necklace = id),
        (Body, Accessories, 254, static (outfit, id) => outfit.backpack = id),
    ];

    /// <summary>Puts a thing on the outfit, or all pieces of a suit.</summary>
    public static void ChangePartReal(int id, ClothingDefault clothingData)
    {
        // An id without a row, or a type without a kind, leaves the outfit as it is. A suit needs
        // its own kind too, or its pieces aren't reached.
        if (RowOf(id) is not { } thing || ClothingTypeUtility.Instance.Get(thing.type) is not { } kind) return;
        if (thing.type == Suit)
        {
            // Pieces take the same way as single things, so each pushes off its own opposites and
            // a later piece can displace an earlier one. A suit's list must not lead back to the
            // suit, as nothing else ends the recursion.
            foreach (var piece in thing.suit) ChangePartReal(piece, clothingData);
            return;
        }
        // The thing is in place before the opposites are checked, so a top or bottom whose kind
        // listed its own type would be cleared again at once.
        Place(thing, kind, thing.id, clothingData);
        // Only the top and the bottom can be pushed off; an opposite type worn elsewhere stays.
        foreach (var opposite in kind.opposites)
        {
            if (RowOf(clothingData.topBody)?.type == opposite) clothingData.topBody = 0;
            if (RowOf(clothingData.bottomBody)?.type == opposite) clothingData.bottomBody = 0;
        }
    }

    /// <summary>Puts on things that are worn together: hair after a hat is what lies below it.</summary>
    public static void PutOn(IEnumerable<int> things, ClothingDefault outfit)
    {
        // The order of the list counts: hat then hair puts the hair into ornament, hair then hat
        // sends it through ChangePartReal. A hat that the outfit already wore isn't considered.
        var hasHat = false;
        foreach (var id in things)
        {
            hasHat |= IsA(Hat, id);
            if (hasHat && IsA(Hair, id)) outfit.ornament = id;
            else ChangePartReal(id, outfit);
        }
    }

    /// <summary>
    /// An unknown id has no type and so gives false.
    /// </summary>
    public static bool IsA(int type, int id) => RowOf(id)?.type == type;

    /// <summary>The outfit goes without a thing.</summary>
    public static void TakeOff(int id, ClothingDefault outfit)
    {
        // The id only tells which place to empty; whatever is worn there goes, even if it is
        // another thing.
        if (RowOf(id) is { } thing && ClothingTypeUtility.Instance.Get(thing.type) is { } kind) Place(thing, kind, 0, outfit);
    }

    /// <summary>All that an outfit consists of.</summary>
    public static IEnumerable<int> Worn(ClothingDefault outfit) => new[]
    {
        outfit.blusher, outfit.eye, outfit.eyeGlass, outfit.eyebrow, outfit.face, outfit.feet, outfit.hair, outfit.hand, outfit.head, outfit.lipstick, outfit.ornament,
        outfit.bottomBody, outfit.eyeShadow, outfit.topBody, outfit.earRings, outfit.necklace, outfit.backpack, outfit.glass,
    }.Where(static thing => thing != 0);

    /// <param name="worn">What comes to the thing's place.</param>
    static void Place(ClothingConfig thing, ClothingType kind, int worn, ClothingDefault outfit)
    {
        // Accessories are told apart by the kind's smallType, everything else by the thing's own
        // type. With bigType 1, midType 14 and type 141, the row for 140 is passed over and the
        // next one sets eyeGlass.
        var small = kind.midType == Accessories ? kind.smallType : thing.type;
        foreach (var place in Places)
        {
            if (place.Big != kind.bigType || place.Middle != kind.midType || place.Small != 0 && place.Small != small) continue;
            place.PutOn(outfit, worn);
            return;
        }
        // Only body things without a place are logged; others are dropped silently.
        if (kind.bigType != Body) return;
        var unknown = kind.midType == Accessories ? $"smallType:{small}" : $"midType:{kind.midType}";
        VXDebug.Log($"没有此类型数据 {unknown}  id:{thing.id}");
    }

    static ClothingConfig? RowOf(int id) => ClothingConfigUtility.Instance.Get(id);
}
