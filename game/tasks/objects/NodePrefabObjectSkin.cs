/*
 * Changes an object's parts, animation, obstacles and related objects to fit one look, driven by
 * events raised for the object's ID. A SetSkin event is resolved to a row of looks, which is
 * applied first; only then is SetSelectedSkin raised, so listeners such as NodePrefabObjectNight
 * follow a finished change. Parts and obstacles are collected once at construction, inactive ones
 * included. Release has to be called to end the two registrations.
 */
using Engine.Navigation;
using tbl;

/// <summary>Gives an object the look that the player has chosen or tries on.</summary>
public sealed class NodePrefabObjectSkin
{
    readonly PrefabObject owner;
    readonly List<PrefabSkin> parts;
    readonly List<NavObstacle> obstacles;

    static TaskService Tasks => TaskService.Instance;

    public NodePrefabObjectSkin(PrefabObject owner)
    {
        (this.owner, parts, obstacles) = (owner, owner.Object.GetAllBelow<PrefabSkin>(inactiveToo: true), owner.Object.GetAllBelow<NavObstacle>(inactiveToo: true));
        Tasks.EventManager.RegisterEventOfPrefab(TaskEvents.SetSkin, owner.ID, OnPrefabSkinSetSkin);
        Tasks.EventManager.RegisterEventOfPrefab(TaskEvents.SkinOnSelect, owner.ID, OnPrefabSkinSelect);
    }

    public void Release()
    {
        Tasks.EventManager.UnregisterEventOfPrefab(TaskEvents.SetSkin, owner.ID, OnPrefabSkinSetSkin);
        Tasks.EventManager.UnregisterEventOfPrefab(TaskEvents.SkinOnSelect, owner.ID, OnPrefabSkinSelect);
    }

    void OnPrefabSkinSelect(EventArgsPrefab? args) => owner.PlayAnimation(kLogicObjectAni.Select);

    void OnPrefabSkinSetSkin(EventArgsPrefab? args)
    {
        // Without fitting arguments the id is 0, which means the look that SkinOf gives, neither
        // as a preview nor animated. If no row is found, nothing changes and nobody is told.
        var (asked, preview, ani) = args is EventArgsPrefabSkinSetSkin set ? (set.skinId, set.preview, set.ani) : (0, false, false);
        if (Tasks.taskPrefabSkins.GetPrefabSkin(owner.ID, asked != 0 ? asked : Tasks.SkinOf(owner.ID)) is not { } skin) return;
        SetSkin(skin, preview, ani);
        Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.SetSelectedSkin, owner.ID, new EventArgsPrefabSelectedSkin(skin.ID, skin.SkinValue, preview));
    }

    void SetSkin(TableObjectSkin skin, bool preview, bool ani)
    {
        var part = parts.Find(part => part.FindSkin(skin.SkinValue) >= 0);
        if (part is null) CommonPopupText.DebugAlert($"{owner.Object.Name} 没有 皮肤配置 PrefabSkinMixed! {skin.SkinValue}");
        // A single part stays active even if it lacks the look. With several, only the matching
        // one stays, and if none matches, all are hidden.
        if (parts.Count > 1)
            foreach (var other in parts) other.Object.ActiveSelf = other == part;
        part?.SetSkin(skin.SkinValue);

        // The request to animate wins, even in a preview. A preview without it leaves the
        // animation as it is.
        if (ani) owner.PlayAnimation(kLogicObjectAni.Select);
        else if (!preview && HasBeenChosen) owner.PlayAnimation(kLogicObjectAni.SkinIdle);
        foreach (var obstacle in obstacles) obstacle.Enabled = skin.Hide != 1;
        SetActiveOfRelatedPrefabs(skin);
    }

    bool HasBeenChosen => Tasks.taskInfos.ContainsCategory(owner.TaskID, kTaskCategory.Skin) || Tasks.taskPrefabSkins.IsFirstTaskOfSkinCompleted(owner.ID);

    /// <summary>Other objects are there only with some of the looks.</summary>
    void SetActiveOfRelatedPrefabs(TableObjectSkin chosen)
    {
        // Collects over all looks before switching, since an object can be listed by several. If
        // look 1 lists 7 and 8, look 2 lists 8 and 9, and 2 is chosen, then 7 ends false, 8 and 9
        // true, in whichever order the looks come.
        var shown = new Dictionary<int, bool>();
        foreach (var skin in Tasks.taskPrefabSkins.GetPrefabSkins(owner.ID))
            foreach (var id in TaskLists.Numbers(TableObjectSkinSetActiveUtility.Instance.Get(skin.SetActiveId)?.PrefabIds, ','))
                shown[id] = shown.GetValueOrDefault(id) || skin.ID == chosen.ID;
        foreach (var (id, isShown) in shown)
            if (TableTaskPrefabUtility.Instance.Get(id) is { } row) TaskObjectService.Instance?.GetPrefab(row)?.Object.ActiveSelf = isShown;
    }
}
