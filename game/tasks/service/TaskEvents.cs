/// <summary>What <see cref="EventManager"/> tells.</summary>
public static class TaskEvents
{
    // To all.
    public const string AnimationRefreshStatusOfAll = "Common_Animation_RefreshStatus";
    public const string SkinCancel = "Common_Skin_Cancle";
    public const string SkinConfirm = "Common_Skin_Confirm";

    // To the objects of a task.
    public const string AnimationRefreshStatus = "Task_Animation_RefreshStatus";
    public const string TimeTaskStart = "TimeTask_UIStart";
    public const string TimeTaskConfirm = "TimeTask_UIConfirm";
    public const string TimeTaskComplete = "TimeTask_UIComplete";

    // To one object.
    public const string TaskUpdate = "Prefab_Task_Update";
    public const string Destroy = "Prefab_Destroy";
    public const string AnimationWithName = "Prefab_Animation_WithName";
    public const string AnimationWithType = "Prefab_Animation_WithType";
    public const string Click = "Prefab_Click";
    public const string LookAtMe = "Prefab_Bounds_LookAtMe";
    public const string SkinOnSelect = "Prefab_Skin_OnSelect";
    public const string SetSkin = "TASK_Skin_SetSkin";
    public const string SetSelectedSkin = "TASK_Skin_SetSelectedSkin";
    public const string ItemSkin = "TASK_Skin_ItemSkin";
}

public abstract record EventArgsCommon;
public abstract record EventArgsTask;
public abstract record EventArgsPrefab;

/// <summary>The objects that share this task look again at how far it is.</summary>
public sealed record EventArgsCommonAnimatonRefreshStatus(int taskId) : EventArgsCommon;

/// <summary>The object belongs to another task from now on.</summary>
public sealed record EventArgsTaskUpdate(int taskId) : EventArgsPrefab;

/// <summary>The object takes on a look; 0 is the one that the player has chosen for it.</summary>
public sealed record EventArgsPrefabSkinSetSkin(int skinId, bool preview, bool ani) : EventArgsPrefab;

/// <summary>The object has taken on a look.</summary>
public sealed record EventArgsPrefabSelectedSkin(int skinId, string skinValue, bool preview) : EventArgsPrefab;

/// <summary>The object shows, so many seconds later, what an item has changed.</summary>
public sealed record EventArgsPrefabItemSkin(float time) : EventArgsPrefab;

public sealed record EventArgsPrefabPlayAnimationWithType(kLogicObjectAni type) : EventArgsPrefab;

/// <param name="parent">Only what is below it moves.</param>
public sealed record EventArgsPrefabPlayAnimationWithName(string aniName, bool includeInactive = true, Transform? parent = null, bool checkTransitionIn = false) : EventArgsPrefab;

/// <summary>A part of the object was tapped.</summary>
public sealed record EventArgsPrefabLogicObjectClick(LogicObject logicObject) : EventArgsPrefab;

/// <summary>What an object does for the player's finger.</summary>
public enum kLogicObjectAni { SkinIdle, Browse, Select, Crash }
