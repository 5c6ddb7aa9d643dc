using System.Numerics;
using Engine.Content;
using Engine.Motion;
using QmCore.Data;
using Vxf.UI;

// In scenes of tasks: the story goes on elsewhere for a while, or asks the player to do something.

/// <summary>The camera flies to another place of the garden, and stays there.</summary>
public sealed class FTaskChangeHouse : FEvent
{
    /// <summary>A row of <see cref="tbl.TableNewGardenCameraConfig"/>.</summary>
    [Authored] public int houseId = 1;
    [Authored] public Ease curve = Ease.InOutSine;

    protected override void OnTrigger(float time)
    {
        if (WorldInputManager.Instance is not { worldController: { } controller } input) return;
        controller.CanOperation = false;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.ChangeHouseBegain);
        var camera = controller.Transform;
        var (from, fromTurn) = (camera.Position, camera.Rotation);
        var (place, turn) = (from, camera.Euler);   // it stays where no row says otherwise
        NewWorldCameraController.GetCameraTargetAttribute(houseId, ref place, ref turn);
        var toTurn = Turns.Euler(turn);
        Tween.Value(0, 1, Lasts, part =>
        {
            var way = Math.Clamp(Eases.At(curve, part), 0, 1);
            (camera.Position, camera.Rotation) = (Vector3.Lerp(from, place, way), Quaternion.Lerp(fromTurn, toTurn, way));
        }).Of(controller).WhenDone(() =>
        {
            controller.SetCurCameraData(houseId, false);
            controller.IsIncinematic = GameCinematicService.Instance.IsPlayingMainSequence();   // the player may have skipped the rest
            input.RecordWorldCameraPosition();
            controller.CanOperation = true;
            GameEventManager.Instance.RaiseEvent(GameEventDefine.ChangeHouseEnd);
        });
    }
}

/// <summary>Scripts show a broadcast while it lasts.</summary>
public sealed class FTaskDirectBroadcast : FTemporaryEvent
{
    protected override void Change() => LuaService.Instance.FireEvent("OpenDirectBroadcast");

    protected override void Undo()
    {
        VXDebug.LogWarning("OnFinish");
        LuaService.Instance.FireEvent("CloseDirectBroadcast");
    }
}

/// <summary>Scripts go on with another scene.</summary>
public sealed class FTaskGotoCinematic : FEvent
{
    protected override void OnTrigger(float time) => LuaService.Instance.FireEvent("OnGotoCinematic");
}

/// <summary>Scripts bring the player back to the garden.</summary>
public sealed class FTaskGotoHall : FEvent
{
    protected override void OnTrigger(float time) => LuaService.Instance.FireEvent("OnGotoHall");
}

/// <summary>Something lies in the garden that the player has to take away; the story waits until he has.</summary>
public sealed class FTaskInteractableObject : FEvent
{
    /// <summary>A tap will do, in place of a flick.</summary>
    [Authored] public bool IsClick { get; set; } = true;
    [Authored] public Vector3 position;

    /// <summary>Seconds that what takes its place is seen.</summary>
    [Authored] public float disappearTime;
    [Authored(Required = true)] public string objectAppearName = "";
    [Authored] public string objectDisappearName = "";

    /// <summary>The size of the place to touch, in interface units.</summary>
    [Authored] public Vector2 setSize = new(100, 100);

    /// <summary>Something flies from it in the end, on a bent way.</summary>
    [Authored] public bool ShowTrailing;
    [Authored] public string objectTrailingName = "";
    [Authored] public Vector3 TrailingStartPosition;
    [Authored] public Vector3 TrailingMiddlePosition;
    [Authored] public Vector3 TrailingEndPosition;
    [Authored] public float TrailingTime;

    protected override void OnTrigger(float time)
    {
        _ = Bring(objectAppearName, position);
        if (ShowTrailing) _ = BringTrail();
        Held.Pause();

        var place = TaskObjectService.ConvertWorldPosFromIsoToUI(position);
        var table = new Lua.LuaTable
        {
            ["x"] = place.X, ["y"] = place.Y, ["z"] = place.Z, ["width"] = setSize.X, ["height"] = setSize.Y, ["appearName"] = objectAppearName,
            ["disappearName"] = objectDisappearName, ["disappearTime"] = disappearTime, ["ShowTrailing"] = ShowTrailing, ["objectTrailingName"] = objectTrailingName, ["isClick"] = IsClick,
        };
        LuaService.Instance.FireEvent("OnGotoShowInteractableObject", table);
    }

    static async Task<SceneObject?> Bring(string name, Vector3 place)
    {
        if (await Assets.LoadAsync<SceneObject>(name) is not { } template || TaskObjectService.Instance is not { } garden) return null;
        var made = template.Copy();
        made.Name = name;
        made.Transform.SetParent(garden.GetOrMakeRegion(1));
        made.Transform.Position = place;
        return made;
    }

    async Task BringTrail()
    {
        if (await Bring(objectTrailingName, TrailingStartPosition) is not { } trail) return;
        if (TweenBezier.Begin(trail, TrailingTime, TrailingStartPosition, TrailingEndPosition, true, 0) is { } way) way.curve.P1 = TrailingMiddlePosition;
        trail.ActiveSelf = false;   // until scripts let it fly
    }
}

/// <summary>The player cooks; the story waits.</summary>
public sealed class FTaskMakeFood : FEvent
{
    [Authored, RowOf(typeof(tbl.TableFoodTask))] public int FoodTaskId { get; set; } = 1001;

    protected override void OnTrigger(float time)
    {
        Held.Pause();
        LuaService.Instance.FireEvent("ShowMakeFood", FoodTaskId);
    }

    protected override void OnFinish() => GameEventManager.Instance.RaiseEvent(GameEventDefine.MakeFoodFinish, new GameEventDefine.MakeFoodFinishArgs { task_id = FoodTaskId });
}

/// <summary>A new day of the story begins. It does even when the player skips, and who quits now has seen the scene: its task is done.</summary>
public sealed class FTaskNewDay : FEvent
{
    public override bool ForceTriggerOnSkip => true;

    /// <summary>What the caption says: keys of texts.</summary>
    [Authored(Required = true)] public string DayName { get; set; } = "";
    [Authored] public string Content { get; set; } = "";
    [Authored] public string AniName { get; set; } = "";

    protected override void OnTrigger(float time)
    {
        Held.PauseFollowingEvents(true);
        TaskService.Instance.OnStoryTold(Held);
        LuaService.Instance.FireEvent("OnCinematicTaskNewDay", DayName, Content, AniName);
    }
}

/// <summary>The player walks the main character to a mark, by tapping the ground; the story waits.</summary>
public sealed class FTaskNpcMoveToPosition : FEvent
{
    SceneObject? effectObject;
    bool arrivePosition = true;
    Vector3 hand;

    [Authored] public string effectName = "FX_UI_Click_To_Move_Goal";
    [Authored] public Vector3 effectPosition;

    /// <summary>Where a hand points, as a place in the world of the interface; at the mark unless it is set.</summary>
    [Authored] public Vector3 handPosition;

    /// <summary>How near is near enough.</summary>
    [Authored] public float Range { get; set; } = 0.2f;
    [Authored] public string moveAnimation = "Walk";

    static Agent? Main => AgentService.Instance.MainAgent;

    protected override void OnInit()
    {
        VXDebug.Log("Enter Npc Move");
        _ = Mark();
    }

    async Task Mark()
    {
        var template = await ResourceService.Instance.GetResourceLoader(ResourceType.Effect)!.LoadAsync<SceneObject>(effectName);
        if (template is null || !this.Alive() || TaskObjectService.Instance is not { } garden) return;
        effectObject = template.Copy();
        effectObject.Name = "NpcEffect" + effectName;
        effectObject.Transform.SetParent(garden.GetOrMakeRegion(1));
        effectObject.Transform.Position = effectPosition;
        effectObject.ActiveSelf = HasTriggered && !arrivePosition;
        effectObject.Get<GoalMark>()?.Tapped += Walk;
    }

    protected override void OnTrigger(float time)
    {
        effectObject.OrNone()?.ActiveSelf = true;
        Held.Pause();
        (arrivePosition, GameCinematicExport.GoalSkip) = (false, false);
        ShowHand();
        Main?.EnableUpdate = true;   // nobody else has a will of his own in the scene of a task
    }

    protected override void OnUpdate()
    {
        if (arrivePosition || Main is not { } walker) return;
        if (handPosition == default && TaskObjectService.ConvertWorldPosFromIsoToUI(effectPosition) != hand) ShowHand();   // the window has another shape
        if (GameCinematicExport.GoalSkip)
        {
            GameCinematicExport.GoalSkip = false;
            Walk();
        }
        if (Vector3.Distance(walker.GetWorldPosition(), effectPosition) >= Range) return;
        Arrive();
        GameCinematicService.Instance.Resume(GameCinematicService.Instance.MainCinematicId);
        LuaService.Instance.FireEvent("StopMoveToPosition", Sequence.FrameFrom(Until));
    }

    void ShowHand()
    {
        hand = handPosition == default ? TaskObjectService.ConvertWorldPosFromIsoToUI(effectPosition) : handPosition;
        LuaService.Instance.FireEvent("ShowMoveToPositionSkipButton", Sequence.FrameFrom(Until), hand.X, hand.Y);
    }

    void Walk() => Main?.MoveInClickFloor(effectPosition, moveAnimation);

    void Arrive()
    {
        arrivePosition = true;
        Walk();   // onto the mark itself
        effectObject.OrNone()?.Destroy();
    }

    protected override void OnFinish()
    {
        if (!arrivePosition) Arrive();
    }

    protected override void OnStop() => effectObject.OrNone()?.Destroy();
}

/// <summary>The ring around a mark. A tap anywhere in it leads to its middle, whatever lies behind it.</summary>
public sealed class GoalMark : Component, ISceneButton
{
    public event Action? Tapped;

    public void OnClick() => Tapped?.Invoke();
}
