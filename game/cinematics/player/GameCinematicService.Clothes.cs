using tbl;

// What the player's character wears in scenes.
public sealed partial class GameCinematicService
{
    const string Tune = "Music_";

    bool isQuietlyDressed;

    /// <summary>Music of its own tells that a scene touches: then a party hat goes for that long. All others see what the player has chosen.</summary>
    void DressFor(FSequence scene)
    {
        if (Player is not { } person || !scene.Object.GetAllBelow<FPlayGlobalAudioEvent>().Exists(static sound => sound.EventName.StartsWith(Tune, StringComparison.Ordinal))) return;
        var (wardrobe, id) = (MakeUpService.Instance, MakeUpService.GetMainNPCId());
        var looks = wardrobe.GetClothingTextureIndexCopy(id);
        if (wardrobe.GetQuietClothes(id, looks) is not { } outfit) return;
        wardrobe.Redress(person, id, outfit, looks);
        isQuietlyDressed = true;
    }

    /// <summary>The player's own choice comes back with the garden. "ClothesBack" follows, for the scene was no place for it.</summary>
    void DressAgain()
    {
        if (!isQuietlyDressed) return;
        isQuietlyDressed = false;
        var (wardrobe, id) = (MakeUpService.Instance, MakeUpService.GetMainNPCId());
        if (Player is { } person) wardrobe.Redress(person, id, wardrobe.GetMakeUpData(id), wardrobe.GetClothingTextureIndex(id));
        LuaService.Instance.FireEvent("ClothesBack");
    }

    static SceneObject? Player => TableTaskPrefabUtility.Instance.Get(MakeUpService.GetMainNPCId()) is { } row ? NPCHolders.Instance.GetTarget(NPCHolders.GetRealPrefabName(row)) : null;
}
