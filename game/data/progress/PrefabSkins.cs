using Nrbf;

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

public sealed class PrefabSkinClientData(kDataLogicTag tag) : DataLogic<PrefabSkinDatas>(tag);
