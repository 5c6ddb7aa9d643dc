using tbl;

// What the player's character wears in scenes.
public sealed partial class GameCinematicService
{
    const string Tune = "Music_";

    bool isQuietlyDressed, isMerryAway;

    /// <summary>Whoever carries something puts it down for that long. Music of its own tells that a scene touches: then a party hat goes, too.</summary>
    void DressFor(FSequence scene)
    {
        if (Player is not { } person) return;
        var isTouching = scene.Object.GetAllBelow<FPlayGlobalAudioEvent>().Exists(static sound => sound.EventName.StartsWith(Tune, StringComparison.Ordinal));
        var (wardrobe, id) = (MakeUpService.Instance, MakeUpService.GetMainNPCId());
        var looks = wardrobe.GetClothingTextureIndexCopy(id);
        if (wardrobe.GetQuietClothes(id, looks, isTouching) is not { } outfit) return;
        wardrobe.Redress(person, id, outfit, looks);
        (isQuietlyDressed, isMerryAway) = (true, isTouching && MakeUpService.IsMerry(wardrobe.GetMakeUpData(id)));
    }

    /// <summary>The player's own choice comes back with the garden. "ClothesBack" follows if a part of it is merry, and the scene was no place for that.</summary>
    void DressAgain()
    {
        if (!isQuietlyDressed) return;
        isQuietlyDressed = false;
        var (wardrobe, id) = (MakeUpService.Instance, MakeUpService.GetMainNPCId());
        if (Player is { } person) wardrobe.Redress(person, id, wardrobe.GetMakeUpData(id), wardrobe.GetClothingTextureIndex(id));
        if (isMerryAway) LuaService.Instance.FireEvent("ClothesBack");
    }

    static SceneObject? Player => TableTaskPrefabUtility.Instance.Get(MakeUpService.GetMainNPCId()) is { } row ? NPCHolders.Instance.GetTarget(NPCHolders.GetRealPrefabName(row)) : null;
}
