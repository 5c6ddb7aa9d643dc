using tbl;

namespace Vxf;

/// <summary>The places of an outfit, in the orders in which the others go through them.</summary>
public static class Outfit
{
    static readonly (Func<ClothingDefault, int> Get, Action<ClothingDefault, int> Set)[] Slots =
    [
        (static worn => worn.blusher, static (worn, id) => worn.blusher = id),
        (static worn => worn.eye, static (worn, id) => worn.eye = id),
        (static worn => worn.eyeGlass, static (worn, id) => worn.eyeGlass = id),
        (static worn => worn.eyebrow, static (worn, id) => worn.eyebrow = id),
        (static worn => worn.face, static (worn, id) => worn.face = id),
        (static worn => worn.feet, static (worn, id) => worn.feet = id),
        (static worn => worn.hair, static (worn, id) => worn.hair = id),
        (static worn => worn.hand, static (worn, id) => worn.hand = id),
        (static worn => worn.head, static (worn, id) => worn.head = id),
        (static worn => worn.lipstick, static (worn, id) => worn.lipstick = id),
        (static worn => worn.ornament, static (worn, id) => worn.ornament = id),
        (static worn => worn.bottomBody, static (worn, id) => worn.bottomBody = id),
        (static worn => worn.eyeShadow, static (worn, id) => worn.eyeShadow = id),
        (static worn => worn.topBody, static (worn, id) => worn.topBody = id),
        (static worn => worn.earRings, static (worn, id) => worn.earRings = id),
        (static worn => worn.necklace, static (worn, id) => worn.necklace = id),
        (static worn => worn.backpack, static (worn, id) => worn.backpack = id),
        (static worn => worn.glass, static (worn, id) => worn.glass = id),
    ];

    /// <summary>What is worn in all 18 places, 0 for nothing.</summary>
    public static List<int> GetClothListIDs(this ClothingDefault outfit) => [.. Slots.Select(slot => slot.Get(outfit))];

    /// <summary>The same without the colour of the eyes.</summary>
    public static List<int> GetClothingIds(this ClothingDefault outfit)
    {
        var ids = outfit.GetClothListIDs();
        ids.RemoveAt(2);
        return ids;
    }

    /// <summary>An outfit of its own with what the other one wears, and nothing else of it.</summary>
    public static ClothingDefault GetCopyData(this ClothingDefault outfit)
    {
        var copy = new ClothingDefault();
        foreach (var (get, set) in Slots) set(copy, get(outfit));
        return copy;
    }
}
