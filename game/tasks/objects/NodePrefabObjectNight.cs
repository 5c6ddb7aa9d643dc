
/// <summary>A part of an object that is only there by night, and after its task. Its children are looks, named like those of the object.</summary>
public sealed class NodePrefabObjectNight : Component
{
    int prefabId;

    /// <summary>0 for none.</summary>
    [Authored] public int taskId;

    /// <summary>It isn't there while looks are tried on.</summary>
    [Authored] public bool turnOffWhenChangeSkin;

    /// <summary>Its children have nothing to do with looks.</summary>
    [Authored] public bool skipSkin;

    static TaskService Tasks => TaskService.Instance;

    protected override void OnStart()
    {
        GameObjectUtility.SetLayerRecursively(Object, LayerUtil.Night);
        if (!skipSkin && Object.GetAbove<PrefabObject>() is { ID: > 0 and var owner } && Tasks.taskPrefabs.IsPrefabWithSkin(owner))
        {
            prefabId = owner;
            Tasks.EventManager.RegisterEventOfPrefab(TaskEvents.SetSelectedSkin, prefabId, OnPrefabSkinSelected);
            if (Tasks.skins.GetSkinTable(Tasks.SkinOf(prefabId)) is { } skin) RefreshSelectedSkin(skin.SkinValue, false);
        }
        Listen(true);
        CheckNightStatus();
    }

    protected override void OnDestroy()
    {
        Listen(false);
        if (prefabId > 0 && !TaskService.IsQuiting) Tasks.EventManager.UnregisterEventOfPrefab(TaskEvents.SetSelectedSkin, prefabId, OnPrefabSkinSelected);
    }

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, GameEventDefine.OnGardenNight, CheckNightStatus);
        GameEventManager.Instance.Listen(isOn, GameEventDefine.OnTaskCinematicCompleted, CheckNightStatus);
    }

    void CheckNightStatus(GameEventArgs? args = null) =>
        Object.ActiveSelf = GardenService.Instance.Night.enable && (taskId <= 0 || Tasks.taskInfos.IsTaskComplete(taskId, nameof(NodePrefabObjectNight)));

    void OnPrefabSkinSelected(EventArgsPrefab? args)
    {
        if (args is EventArgsPrefabSelectedSkin skin) RefreshSelectedSkin(skin.skinValue, skin.preview);
    }

    void RefreshSelectedSkin(string skinValue, bool preview)
    {
        foreach (var look in Transform.Children) look.Object.ActiveSelf = look.Object.Name == skinValue && !(preview && turnOffWhenChangeSkin);
    }
}
