/*
 * Carries out steps of a scene on things in the garden and on the picture as a whole. Events with
 * OnTrigger act once, while those built on FTemporaryEvent pair Change with Undo. Targets come
 * from TaskObjectService by region or task, from a path in the scene, from an authored reference,
 * or from the Owner of the event. Where a target is missing, the step is logged or passed over.
 * FPlayerShowTaskObj alone hands its work to a routine that runs on the garden itself.
 */
using System.Collections;
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;

// In scenes: what tasks have put into the garden appears, changes and goes.

/// <summary>Switches something off or on, and back at its end.</summary>
public abstract class FSetEnableEvent : FTemporaryEvent
{
    [Authored] public bool Enable { get; set; }
    [Authored] public bool SetOppositeOnFinish { get; set; } = true;

    /// <summary>
    /// Read anew by both Change and Undo; null means there is nothing to switch, and both then do
    /// nothing.
    /// </summary>
    protected abstract Component? What { get; }

    protected override void Change() => What?.Enabled = Enable;

    protected override void Undo()
    {
        // Sets the opposite of Enable, not the state found before. With Enable false, the target
        // is on afterwards even if it was already off when the event began.
        if (SetOppositeOnFinish) What?.Enabled = !Enable;
    }
}

/// <summary>All that happens to one object of the scene.</summary>
public sealed class FTimelineSetEnableEvent : FSetEnableEvent
{
    [Authored(Required = true)] public FTimeline? timeline;

    protected override Component? What => timeline;
}

/// <summary>A single event of the scene.</summary>
public sealed class FTrackSetEnableEvent : FSetEnableEvent
{
    [Authored(Required = true)] public FEvent? track;

    protected override Component? What => track;
}

/// <summary>Hides all that tasks have put into a part of the garden.</summary>
public sealed class FHideChilds : FEvent
{
    [Authored] public int RegionID { get; set; } = 1;

    protected override void OnTrigger(float time)
    {
        if (TaskObjectService.Instance?.GetRegionGameObject(RegionID) is not { } region) return;
        // Only the direct children are switched off. The region itself stays active, so a thing
        // put into it later can still be seen. Nothing here switches them on again.
        foreach (var thing in region.Children) thing.Object.ActiveSelf = false;
    }
}

/// <summary>Brings a thing for as long as the event lasts.</summary>
public sealed class FloadObjectForPathAndSetParent : FEvent
{
    /// <summary>
    /// Kept from OnTrigger so that OnFinish can destroy the same copy; null until something has
    /// been loaded.
    /// </summary>
    SceneObject? objInst;

    [Authored(Required = true)] public string path = "";
    [Authored] public string parent = "";
    [Authored] public Vector3 postion;
    [Authored] public bool endDestory = true;

    protected override void OnTrigger(float time)
    {
        if (path == "")
        {
            VXDebug.LogError("path is empty");
            return;
        }
        objInst = ResManagerPrefabObject.LoadDynamicProps(path)?.Copy();
        if (objInst is null)
        {
            VXDebug.LogError("objInst is null");
            return;
        }
        // The parent comes first because postion counts from it. If none is found the error is
        // logged, yet the copy stays and is still placed.
        if (Scenes.FindObject(parent) is { } place) objInst.Transform.SetParent(place.Transform);
        else VXDebug.LogError("parentObj is null");
        ExtensionTransForm.ResetLocalPRS(objInst.Transform);
        // Set after the reset, which would otherwise undo it.
        objInst.Transform.LocalPosition = postion;
    }

    protected override void OnFinish()
    {
        if (endDestory) objInst.OrNone()?.Destroy();
    }

    /// <summary>
    /// A scene that is stopped clears up in the same way as one that runs to its end; with
    /// endDestory false the copy outlives both.
    /// </summary>
    protected override void OnStop() => OnFinish();
}

/// <summary>Brings things of tasks into a part of the garden.</summary>
public sealed class FLoadTaskObjForIDs : FEvent
{
    /// <summary>Rows of <see cref="tbl.TableTaskPrefab"/>.</summary>
    [Authored(Required = true)] public int[] ids = [];
    [Authored] public int RegionID { get; set; } = 1;

    protected override void OnTrigger(float time)
    {
        if (ids.Length == 0) VXDebug.LogError("objNames is null");
        // Each row stands alone: one that is unknown or can't be loaded is logged, and the next is
        // still tried.
        foreach (var id in ids)
        {
            if (tbl.TableTaskPrefabUtility.Instance.Get(id) is not { } row) VXDebug.LogError("tableData is null");
            else if (ResManagerPrefabObject.LoadDynamicProps(row.prefab)?.Copy() is not { } made) VXDebug.LogError("objInst is null");
            else
            {
                made.Name = row.instName;
                // Without the region the copy is kept, named but given no parent. The event holds
                // no reference to what it makes, so it doesn't take it away at its end.
                if (TaskObjectService.Instance?.GetRegionGameObject(RegionID) is { } region) made.Transform.SetParent(region);
                else VXDebug.LogError("regionTrans is null");
            }
        }
    }
}

/// <summary>Hides things of tasks while the event lasts.</summary>
public sealed class FPlayerHideTaskObj : FTemporaryEvent
{
    /// <summary>
    /// What Change has switched off, so that Undo shows these objects again without looking the ids
    /// up a second time.
    /// </summary>
    readonly List<SceneObject> _hideGameObjects = [];

    [Authored(Required = true)] public int[] hideTaskIdList = [];

    protected override void Change()
    {
        foreach (var id in hideTaskIdList)
        {
            // An id with nothing in the garden is skipped silently.
            if (TaskObjectService.Instance?.GetTableTaskPrefabById(id)?.Object is not { } thing) continue;
            _hideGameObjects.Add(thing);
            thing.ActiveSelf = false;
        }
    }

    protected override void Undo()
    {
        foreach (var thing in _hideGameObjects) thing.OrNone()?.ActiveSelf = true;
        // Emptied so that a further Undo, as from OnDisable, finds nothing left to show and can't
        // bring back what was hidden by others since.
        _hideGameObjects.Clear();
    }

    protected override void OnDisable() => Undo();
}

/// <summary>What was there goes, and the one that the player has chosen comes. The scene doesn't wait for it.</summary>
public sealed class FPlayerShowTaskObj : FEvent
{
    [Authored(Required = true)] public int taskID;
    [Authored] public float playerAnimationSpped = 1;
    [Authored] public string hideAnimation = PrefabAnimation.PARAMETER_HIDE;
    [Authored] public string ShowAnimation = "Idle00_to_Idle01";
    [Authored] public float delayTimeForAnimation = 0.3f;
    [Authored] public int[] hideTaskIdList = [];
    [Authored] public bool playerEffect = true;

    protected override void OnTrigger(float time)
    {
        if (TaskObjectService.Instance is { } garden) garden.StartRoutine(Swap(garden));   // goes on when the scene has ended
    }

    IEnumerator Swap(TaskObjectService garden)
    {
        var old = garden.getTaskOldPrefabByTaskId(taskID);
        foreach (var thing in old)
        {
            // A thing without PrefabAnimation has nothing to play and vanishes at once. The others
            // are made active first, so that their hiding can be seen.
            if (thing.Get<PrefabAnimation>() is not { } animation) thing.Object.ActiveSelf = false;
            else
            {
                thing.Object.ActiveSelf = true;
                animation.Play(hideAnimation, playerAnimationSpped);
            }
        }
        // Gathered into a list before the wait, so that the things destroyed afterwards are the
        // same that were told to hide. Ids that lead to nothing drop out through OfType.
        List<Transform> others = [.. hideTaskIdList.Select(garden.GetTableTaskPrefabById).OfType<Transform>()];
        foreach (var thing in others) thing.Get<PrefabAnimation>()?.Play(hideAnimation, playerAnimationSpped);
        // The wait is fixed and doesn't ask whether the animation has ended: with 0.3 the things
        // go after 0.3 seconds, however long the clip is. At zero or below they go in the same
        // step.
        if (delayTimeForAnimation > 0) yield return Wait.Seconds(delayTimeForAnimation);
        // OrNone, because a thing may have gone during the wait.
        foreach (var thing in old.Concat(others)) thing.OrNone()?.Object.DestroyNow();
        Show(garden);
    }

    void Show(TaskObjectService garden)
    {
        // Matches a list of exactly one. With none or several the error is logged and nothing
        // appears, though the old things have been destroyed by now.
        if (garden.getTaskPrefabByTaskId(taskID) is not [var shown] all)
        {
            VXDebug.LogError("数据错误 list.Cout = " + garden.getTaskPrefabByTaskId(taskID).Count);
            return;
        }
        // The selected slot counts from 1 and the array from 0, so slot 2 takes choices[1]. Zero
        // is passed on when nothing is selected or the task hasn't exactly three choices. A slot
        // must not exceed 3, or the index leaves the array.
        var chosen = TaskService.Instance.getTaskItemSelect(taskID) is > 0 and var slot && TaskService.ChoicesOf(taskID) is { Length: 3 } choices ? choices[slot - 1] : 0;
        TaskObjectService.Appear(shown, chosen, ShowAnimation, playerAnimationSpped, playerEffect);
    }
}

/// <summary>Shows or hides all pictures of its owner.</summary>
public sealed class FTaskObjectSetVisibleEvent : FTemporaryEvent
{
    List<Renderer> objRenderers = [];

    [Authored] public bool Visible { get; set; } = true;
    [Authored] public bool ReverseOnFinish { get; set; }

    /// <summary>
    /// Gathered once, inactive ones too; renderers added to the owner later aren't touched. Without
    /// an owner the list is empty and the event does nothing.
    /// </summary>
    protected override void OnInit() => objRenderers = Owner?.Object.GetAllBelow<Renderer>(inactiveToo: true) ?? [];

    protected override void Change() => Set(Visible);

    protected override void Undo()
    {
        // Sets the opposite of Visible for all of them, whatever each was before.
        if (ReverseOnFinish) Set(!Visible);
    }

    void Set(bool isSeen) => objRenderers.ForEach(shown => shown.Enabled = isSeen);
}

/// <summary>Fades all pictures of its owner.</summary>
public sealed class FTaskObjectFadeEvent : FEvent
{
    [Authored] public float fromValue;
    [Authored] public float toValue = 1;

    /// <summary>Seconds.</summary>
    [Authored] public float duration = 1;

    protected override void OnTrigger(float time)
    {
        foreach (var picture in Owner?.Object.GetAllBelow<Renderer>() ?? [])
        {
            if (picture is not IColored shown) continue;
            // Only the alpha jumps to fromValue, so that the fade starts there; the rest of the
            // colour stays. The tween then runs for duration, not for the length of the event.
            shown.Color = shown.Color with { A = fromValue };
            Tween.Fade(shown, toValue, duration);
        }
    }
}

/// <summary>All that moves in an object of the garden plays a state.</summary>
public sealed class FTaskObjectEngineSkinAnimator : FEvent
{
    [Authored(Required = true)] public string State { get; set; } = "";
    [Authored(Required = true)] public string HierarchyPath { get; set; } = "";

    protected override void OnTrigger(float time)
    {
        if (Scenes.FindObject(HierarchyPath) is { } thing) new PrefabAnimationWrapper(thing).PlayAnimation(State, includeInactive: false);
        else VXDebug.LogError("[FTaskObjectEngineSkinAnimator]can't find " + HierarchyPath);
    }
}

/// <summary>What a task has brought plays a state.</summary>
public sealed class FTaskSetNewPrefab : FEvent
{
    [Authored(Required = true)] public int taskID;
    [Authored(Required = true)] public string TriggerName { get; set; } = "";
    [Authored] public float Speed { get; set; } = 1;

    protected override void OnTrigger(float time)
    {
        // Takes the first thing of the task and ignores further ones. A missing service and an
        // empty list both end in the error.
        if (TaskObjectService.Instance?.getTaskPrefabByTaskId(taskID) is not [var shown, ..])
        {
            VXDebug.LogError("[FTaskSetNewPrefab] NewObject为空，拿不到新物件");
            return;
        }
        // The first kind found wins: PrefabAnimation on the thing itself, then a character below
        // it, then a plain Animator. Speed reaches only the last. If none is there, nothing
        // happens and nothing is logged.
        if (shown.Get<PrefabAnimation>() is { } animation) animation.Play(TriggerName);
        else if (shown.Object.GetBelow<NPCAnimationState>() is { } character) character.TriggerAnimation(TriggerName, false, 1, "", "", 0);
        else if (shown.Object.GetBelow<Animator>() is { } animator)
        {
            animator.Speed = Speed;
            animator.Trigger(TriggerName);
        }
    }
}

/// <summary>An effect plays what belongs to a state of its task.</summary>
public sealed class FPrefabEffectTaskEvent : FEvent
{
    [Authored(Required = true)] public string StateName { get; set; } = "";

    protected override void OnTrigger(float time)
    {
        // The checks run in order, and the last one does the work: Play is called only when both
        // components are there, and its false result is what gets logged.
        if (Owner?.Get<PrefabEffectTaskAnimationConfig>() is not { } clips) Tell("找不着PrefabEffectTaskAnimationConfig");
        else if (Owner.Get<ClipPlayer>() is null) Tell("找不着Animation");
        else if (!clips.Play(StateName)) Tell("找不着任务特效状态 " + StateName);
    }

    void Tell(string fault) => VXDebug.LogError($"[FPrefabEffectTaskEvent]{Owner?.Object.Name} {fault}");
}

/// <summary>The camera of the story plays a clip.</summary>
public sealed class FSendCSAnimation : FEvent
{
    [Authored(Required = true)] public string animationName = "";

    protected override void OnTrigger(float time) => GameEventManager.Instance.RaiseEvent(GameEventDefine.CSAnimation, new GameEventDefine.StringArg { value = animationName });
}

/// <summary>Time runs slower or faster for a while.</summary>
public sealed class FSetTimeSpeed : FTemporaryEvent
{
    [Authored] public float speed = 1;

    protected override void Change() => Time.Scale = speed;
    /// <summary>
    /// Returns to 1, not to the scale found before. Of two such events that overlap, the first to
    /// end also ends the other's speed.
    /// </summary>
    protected override void Undo() => Time.Scale = 1;
}

/// <summary>Only what is so far away is sharp.</summary>
public sealed class FTaskActiveDOF : FTemporaryEvent
{
    [Authored] public int DOFFocusDistance { get; set; } = 5;

    protected override void Change() => Tell(1);
    protected override void Undo() => Tell(0);

    /// <summary>
    /// The focus distance goes along when switching off too; x is 1 for on and 0 for off.
    /// </summary>
    void Tell(int isOn) => GameEventManager.Instance.RaiseEvent(GameEventDefine.ChangeDof, new GameEventDefine.IntVec2 { x = isOn, y = DOFFocusDistance });
}

/// <summary>Light swells up and goes back while the event lasts.</summary>
public sealed class FTaskChangeBloom : FEvent
{
    /// <summary>
    /// Raised once with the length of the event; whoever listens has to bring the light back within
    /// that time.
    /// </summary>
    protected override void OnTrigger(float time) => GameEventManager.Instance.RaiseEvent("ChangeBloom", new GameEventDefine.FloatArg { value = Lasts });
}

/// <summary>With or without haze over what is far away.</summary>
public sealed class FSetRenderFog : FTemporaryEvent
{
    [Authored] public bool disAbleFog = true;
    [Authored] public bool ReverseOnFinish { get; set; }

    protected override void Change() => Atmosphere.HasFog = !disAbleFog;

    protected override void Undo()
    {
        // Turns round whatever holds at the end. With disAbleFog true the fog goes off and comes
        // back, but if something else switched it on meanwhile, this switches it off.
        if (ReverseOnFinish) Atmosphere.HasFog = !Atmosphere.HasFog;
    }
}

/// <summary>Its owner stands aside from the ways of others while the event lasts.</summary>
public sealed class FTaskObjectDisableNavMeshAgent : FTemporaryEvent
{
    /// <summary>
    /// Looked up once in OnInit. It may be missing or gone later, hence OrNone at both uses.
    /// </summary>
    NavAgent? agent;

    protected override void OnInit() => agent = Owner?.Get<NavAgent>();
    protected override void Change() => agent.OrNone()?.Enabled = false;
    protected override void Undo() => agent.OrNone()?.Enabled = true;
}
