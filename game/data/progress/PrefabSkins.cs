using Nrbf;
using tbl;

/// <summary>The look that the player has chosen for an object.</summary>
[StoredName("VX.Game.Task.PrefabSkinData")]
public sealed class PrefabSkinData
{
    public int id, selectedSkinId;
}

/// <summary>A look that waits for something, and what the player has seen of it.</summary>
[StoredName("VX.Game.Task.ConditionSkin")]
public sealed class ConditionSkin
{
    public int id;
    public uint time;   // since when it can be had
    public bool anim, reddot;
}

/// <summary>The looks of objects that the player has and has chosen. Only this computer knows them.</summary>
[StoredName("VX.Game.Task.PrefabSkinDatas")]
public sealed class PrefabSkinDatas
{
    public List<int> skins = [];
    public List<PrefabSkinData> prefabSkins = [];
    public List<ConditionSkin> conditionSkins = [];
}

public sealed class PrefabSkinClientData(kDataLogicTag tag) : DataLogic<PrefabSkinDatas>(tag)
{
    public bool IsUnlocked(int skinId) => Data.skins.Contains(skinId);

    /// <returns>False when the player has it already.</returns>
    public bool UnlockSkin(int skinId)
    {
        if (IsUnlocked(skinId)) return false;
        Data.skins.Add(skinId);
        Save();
        return true;
    }

    public ConditionSkin? FindConditionSkin(int skinId) => Data.conditionSkins.Find(skin => skin.id == skinId);

    ConditionSkin Condition(int skinId)
    {
        if (FindConditionSkin(skinId) is not { } skin) Data.conditionSkins.Add(skin = new ConditionSkin { id = skinId });
        return skin;
    }

    /// <summary>The player has seen how the look was unlocked.</summary>
    public void SkinAniPlayed(int skinId)
    {
        if (IsSkinAniPlayed(skinId)) return;
        Condition(skinId).anim = true;
        Save();
    }

    public bool IsSkinAniPlayed(int skinId) => FindConditionSkin(skinId)?.anim ?? false;

    /// <summary>The player has seen that there is a new look.</summary>
    /// <returns>False when that was so before.</returns>
    public bool SkinReddoted(int skinId)
    {
        if (FindConditionSkin(skinId)?.reddot == true) return false;
        Condition(skinId).reddot = true;
        Save();
        return true;
    }

    /// <summary>Whoever has chosen a look has seen it.</summary>
    public bool IsSkinReddotSeted(int skinId)
    {
        if (TableObjectSkinUtility.Instance.Get(skinId) is { ObjID: > 0 and var prefab } && GetSelectedSkinId(prefab) == skinId) SkinReddoted(skinId);
        return FindConditionSkin(skinId)?.reddot ?? false;
    }

    /// <summary>Notes since when the player could have the look; the first time counts.</summary>
    public void SetSkinTime(int skinId, uint time)
    {
        if (FindConditionSkin(skinId) is not null) return;
        Condition(skinId).time = time;
        Save();
    }

    public uint GetSkinTime(int skinId) => FindConditionSkin(skinId)?.time ?? 0;

    /// <summary>The look that the player has chosen for an object; 0 for none.</summary>
    public int GetSelectedSkinId(int prefabId) => Data.prefabSkins.Find(chosen => chosen.id == prefabId)?.selectedSkinId ?? 0;

    public void OnSkinSelected(int prefabId, int skinId)
    {
        if (Data.prefabSkins.Find(chosen => chosen.id == prefabId) is not { } choice) Data.prefabSkins.Add(choice = new PrefabSkinData { id = prefabId });
        choice.selectedSkinId = skinId;
        Save();
    }
}
