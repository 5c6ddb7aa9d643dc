using System.Numerics;
using Lua;

/// <summary>A part of an object in the garden that answers fingers.</summary>
public class LogicObject : Component, ILogicObject
{
    AudioComponent? audio;

    /// <summary>A row of <see cref="tbl.TableTaskPrefab"/>.</summary>
    public int prefabId { get; set; }

    /// <summary>The task to which the object belongs; -1 for none.</summary>
    public int taskId { get; set; } = -1;

    /// <summary>What it does for a finger now.</summary>
    [Authored] public kLogicObjectAni Ani;

    protected Vector3 pointPos { get; private set; }

    protected static TaskService Tasks => TaskService.Instance;
    protected static bool AreTapsBlocked => PanelService.Instance is { CanClickFloor: false };

    /// <summary>A look is being chosen: a tap is as good as holding on.</summary>
    protected bool IsChosen => Ani == kLogicObjectAni.Select || TaskObjectService.Instance?.IsInSelect() == true;

    public void SetPointPos(Vector3 worldPos) => pointPos = worldPos;

    public virtual void OnClick()
    {
        if (AreTapsBlocked || taskId != -1 && !Tasks.taskInfos.IsTaskComplete(taskId, nameof(LogicObject))) return;
        Answer();
        if (!TaskService.isThreeChooseItem(taskId, prefabId))
        {
            PlayAnimationBrowse();
            return;
        }
        if (Tasks.getTaskItemConfigSelect(taskId) is var chosen && (chosen == 0 || chosen == prefabId)) PlayAnimationBrowse();
        LuaService.Instance.FireEvent("OnUpdate3Choose1Panel", taskId, Tasks.getTaskItemSelect(taskId), true);
    }

    /// <summary>Sounds of things hang on one of their parts, which may come late.</summary>
    protected void Sound() => (audio = audio.OrNone() ?? Object.GetBelow<AudioComponent>())?.OnClick();

    /// <summary>Makes its sound, and tells that it was tapped.</summary>
    protected void Answer()
    {
        Sound();
        Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.Click, prefabId, new EventArgsPrefabLogicObjectClick(this));
    }

    protected void PlayAnimationBrowse()
    {
        Ani = kLogicObjectAni.Browse;
        var browse = new EventArgsPrefabPlayAnimationWithName(PrefabAnimation.PARAMETER_BROWSE, parent: Transform, checkTransitionIn: true);
        Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.AnimationWithName, prefabId, browse);
    }

    /// <summary>Who has chosen this one of three may choose again.</summary>
    public virtual void OnLongPress()
    {
        if (AreTapsBlocked) return;
        LuaService.Instance.FireEvent("OnClickFloor");
        if (!Tasks.taskInfos.IsTaskComplete(taskId, nameof(LogicObject)) || !TaskService.isThreeChooseItem(taskId, prefabId)) return;
        var place = TaskObjectService.ConvertWorldPosFromIsoToUI(pointPos);
        LuaService.Instance.FireEvent("StartPress", taskId, Tasks.getTaskItemSelect(taskId), new LuaTable { ["x"] = place.X, ["y"] = place.Y, ["z"] = place.Z });
    }

    public virtual void OnLongPressComplete() => LuaService.Instance.FireEvent("EndPress");

    public virtual void OnMidLongPressBegin(Vector3 worldPos) { }
}
