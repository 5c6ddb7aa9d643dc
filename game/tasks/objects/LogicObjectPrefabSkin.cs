using System.Numerics;

/// <summary>A part of an object with looks to choose from: who holds it gets the choice.</summary>
public class LogicObjectPrefabSkin : LogicObject
{
    bool HasLooks => Tasks.taskPrefabSkins.HasPrefabSkin(prefabId);

    /// <summary>The player can choose when the task of the looks is done, no scene plays, and there is more than one.</summary>
    bool CanShowPrefabSkin()
    {
        var skins = Tasks.taskPrefabSkins;
        if (skins.IsSkinTaskCompelte(prefabId)) return !Tasks.IsStoryPlaying && skins.CanShowSkin(prefabId);
        if (skins.IsFirstTaskOfSkinCompleted(prefabId)) CommonPopupText.ToastEnumText("TaskSkin_Hint");
        return false;
    }

    public override void OnClick()
    {
        if (!Tasks.taskPrefabSkins.IsFirstTaskOfSkinCompleted(prefabId)) return;
        Answer();
        if (IsChosen) OnLongPress();
        else Browse();
    }

    protected virtual void Browse() => PlayAnimationBrowse();

    public override void OnLongPress()
    {
        if (!HasLooks) base.OnLongPress();
        else if (CanShowPrefabSkin()) TaskObjectService.Instance?.OnSelect(taskId, prefabId);
    }

    public override void OnMidLongPressBegin(Vector3 worldPos)
    {
        if (HasLooks && CanShowPrefabSkin()) TaskObjectService.Instance?.OnPreSelectBegin(worldPos);
    }
}

/// <summary>One that doesn't move when it is tapped.</summary>
public sealed class LogicObjectPrefabSkinNoBrowse : LogicObjectPrefabSkin
{
    protected override void Browse() { }
}
