using System.Collections;
using coremsg;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore;
using VX.Core.QmCore.Common;
using VX.Game.LevelGuide;
using static GameEventDefine;

/// <summary>The tutorial of a level: a chain of steps, each of which points at one thing to do and lets nothing else happen.</summary>
/// <remarks>A step that can't be done, or has no row, is passed over: whatever the tables say, the level can be played.</remarks>
public sealed partial class LevelGuideUtil : Component, ILevelGuide, IPointerClick
{
    const float MoveLimit = 1.5f;   // seconds in which the core would have told of a move
    const int FirstItem = 100, LastItem = 103;
    [RowOf(typeof(AudioEventBase))] const int PressAudio = 20004;

    readonly List<int> complete_list = [];   // steps of the chain that are done
    int curLevelGuideId, nextLevelGuideId, curMode;
    float wait_opera_time, delay_time;
    bool IsReapeat, isdoubleclick;
    Step_State cur_step_state;
    QmVector2 enablePos = QmVector2.Invalid, secondenablePos = QmVector2.Invalid;
    QmVector2 slideEnd = QmVector2.Invalid;   // what lies there may be pulled to the other cell just as well
    QMEnumDirection curdir;
    int lastInputIndex = -1;
    MapControllerUtility? mapControllerUtility;

    /// <summary>What a step asks for.</summary>
    public enum InputMode { None, Drag, DoubleClick, SkipClick, All }

    public enum Step_State { None, Init, wait_Operate, wait_stab, over }

    public bool IsMayClick { get; set; }
    public string ClickString { get; set; } = "";

    /// <summary>The cell that a swipe begins on was pressed twice.</summary>
    public bool ISDoubleClick { get => isdoubleclick; set => isdoubleclick = value; }

    /// <summary>What is about to move must come to rest: the next step counts on where things lie.</summary>
    static bool IsBusy => Boards.Current is { Context: { State: (uint)QmEnumLevelStateType.EN_ELST_GAME, IsStable: false } };

    /// <summary>It waits for its level, and is not seen before.</summary>
    protected override void OnAttach() => Listen(true);

    protected override void OnDetach() => Listen(false);

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, LEVEL_GUIDE_INIT, Begin);
        GameEventManager.Instance.Listen(isOn, GAME_RESULT, OnResult);
    }

    /// <summary>The board stands there, and its level has a tutorial that is new to the player.</summary>
    void Begin(GameEventArgs? argument)
    {
        if (Boards.Current is not { } board || QmInputManager.Instance is not { } input) return;
        GameEventManager.Instance.RaiseEvent(GAME_READY);
        LuaService.Instance.FireEvent(GAME_READY);
        input.SetLevelUtil(this);
        input.DisableNewbie = true;   // who learns may be slow
        SetMapControllerUtility(board.GetMap());
        Object.ActiveSelf = true;
        SetLevelGuide(board.GetMap().IsLevelGuide());
    }

    /// <summary>Whoever has won already needs no lesson.</summary>
    void OnResult(GameEventArgs? argument)
    {
        if (argument is GameResultArg { result: true } && Object.ActiveSelf) Leave();
    }

    void Leave()
    {
        QmInputManager.Instance?.DisableNewbie = false;
        QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.Idle);
        Object.ActiveSelf = false;
    }

    public void SetMapControllerUtility(MapControllerUtility utility) => mapControllerUtility = utility;

    protected override void OnEnable() => ResetView();

    protected override void OnDisable()
    {
        ResetView();
        StopRoutines();
        curLevelGuideId = nextLevelGuideId = 0;
        curMode = -1;
        wait_opera_time = delay_time = 0;
        (enablePos, secondenablePos, slideEnd, curdir) = (QmVector2.Invalid, QmVector2.Invalid, QmVector2.Invalid, QMEnumDirection.EN_DIRECTION_NONE);
        isdoubleclick = IsMayClick = IsReapeat = false;
        complete_list.Clear();
    }

    /// <summary>Begins a step.</summary>
    public void SetLevelGuide(int id)
    {
        if (mapControllerUtility is null) return;
        if (Row(id) is not { } row)
        {
            Finish();
            return;
        }
        ResetView();
        (cur_step_state, curLevelGuideId, nextLevelGuideId, curMode) = (Step_State.Init, id, row.next_id, row.mode);
        (IsMayClick, ClickString, IsReapeat) = (false, "", row.repeat);
        (wait_opera_time, delay_time) = (Math.Max(row.wait_operate_time, 0), Math.Max(row.delay_time, 0));
        backGround?.ActiveSelf = true;
        ShowMask(row);
        SetEnabledCells(row);
        ShowCopy(row);
        if (!CanBeDone)
        {
            VXDebug.LogError($"[LevelGuideUtil]step {id} asks for nothing that a player can do: look at its mode, start_block, end_block and clone_path");
            EndStep();
            return;
        }
        ShowDialogue(row);
        StartRoutine(AcceptInput());
        PlayHint(row);
        if (row.click_item_id is >= FirstItem and <= LastItem)
        {
            QmInputManager.Instance?.SetInsideItemId(row.click_item_id - FirstItem + 1);
            QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.LevelGuideInsideItem);
            SelectCopy();
        }
        else QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.LevelGuide);
    }

    bool CanBeDone => (InputMode)curMode switch
    {
        InputMode.SkipClick => true,
        InputMode.DoubleClick => IsMayClick || enablePos != QmVector2.Invalid,
        InputMode.Drag => IsMayClick || enablePos != QmVector2.Invalid && curdir != QMEnumDirection.EN_DIRECTION_NONE,
        _ => false,
    };

    static TableLevelGuide? Row(int id)
    {
        var row = TableLevelGuideUtility.Instance.Get(id);
        if (row is null) VXDebug.LogError("TableLevelGuideUtility not have :" + id);
        return row;
    }

    /// <summary>The table counts cells from 1.</summary>
    void SetEnabledCells(TableLevelGuide row)
    {
        takesAllPresses?.HitTarget = curMode >= (int)InputMode.SkipClick;
        slideEnd = QmVector2.Invalid;
        if (curMode >= (int)InputMode.SkipClick) (enablePos, secondenablePos) = (QmVector2.Invalid, QmVector2.Invalid);
        else if (row.start_block is [var x, var y, ..])
        {
            enablePos = new QmVector2(x - 1, y - 1);
            secondenablePos = row.start_block is [_, _, var nextX, var nextY, ..] ? new QmVector2(nextX - 1, nextY - 1) : QmVector2.Invalid;
            curdir = QMEnumDirection.EN_DIRECTION_NONE;
            if (!isSlideMode()) PlaceHint(enablePos);
            else if (row.end_block is [var endX, var endY, ..])
            {
                slideEnd = new QmVector2(endX - 1, endY - 1);
                PlaceHint(slideEnd);
                curdir = DirectionOf(enablePos, slideEnd);
            }
            else VXDebug.LogError("局内引导 滑动模式下 必须配置end_block 位置 引导id ：" + row.id);
        }
    }

    static QMEnumDirection DirectionOf(QmVector2 start, QmVector2 end)
    {
        if (start.X == end.X && start.Y != end.Y) return start.Y < end.Y ? QMEnumDirection.EN_DIRECTION_DOWN : QMEnumDirection.EN_DIRECTION_UP;
        if (start.Y == end.Y && start.X != end.X) return start.X < end.X ? QMEnumDirection.EN_DIRECTION_RIGHT : QMEnumDirection.EN_DIRECTION_LEFT;
        VXDebug.LogError($"start block:{start},end block :{end}");
        return QMEnumDirection.EN_DIRECTION_DOWN;
    }

    IEnumerator AcceptInput()
    {
        if (wait_opera_time > 0) yield return Wait.Seconds(wait_opera_time);
        while (IsBusy) yield return null;
        cur_step_state = Step_State.wait_Operate;
    }

    public bool isSlideMode() => curMode == (int)InputMode.Drag;
    public bool isDoubleMode() => curMode == (int)InputMode.DoubleClick;
    public bool WaitSkip() => curMode == (int)InputMode.SkipClick && cur_step_state == Step_State.wait_Operate;
    public bool IsOperation() => isSlideMode() && cur_step_state == Step_State.wait_Operate;

    public bool InputDownEnable(QmVector2 cell)
    {
        if (curMode > (int)InputMode.DoubleClick || cur_step_state != Step_State.wait_Operate) return WaitSkip();
        if (cell == slideEnd) (enablePos, slideEnd, curdir) = (slideEnd, enablePos, DirectionOf(slideEnd, enablePos));
        if (!isSlideMode() && cell == secondenablePos) (enablePos, secondenablePos) = (secondenablePos, enablePos);   // of two that are lit the player may tap either first
        if (cell != enablePos || mapControllerUtility?.MapInfo is not { } map)
        {
            if (Boards.Current is { } board) QmRequest.ButtonClear(board.Context);
            lastInputIndex = -1;
            return false;
        }
        var index = QmMap.GetIndex(cell.X, cell.Y, map.Column);
        if (isSlideMode()) isdoubleclick |= index == lastInputIndex;
        else if (secondenablePos != QmVector2.Invalid && secondenablePos != enablePos)
        {
            enablePos = secondenablePos;
            PlaceHint(enablePos);
            hideDialogue();
        }
        lastInputIndex = index;
        return true;
    }

    public bool GuideDir(QMEnumDirection dir)
    {
        if (!IsOperation() || dir != curdir) return false;
        StartRoutine(EndWithoutMove());
        return true;
    }

    /// <summary>The player has done what the hand shows. If that was no move, the board has changed since the step was written.</summary>
    IEnumerator EndWithoutMove()
    {
        yield return Wait.Seconds(MoveLimit);
        while (IsBusy) yield return null;
        VXDebug.LogWarning($"[LevelGuideUtil]step {curLevelGuideId} asks for a swipe that is no move");
        SwitchComplete();
    }

    public void ClearDoubleClick() => (isdoubleclick, lastInputIndex) = (false, -1);

    public void ClickUseItem(QmVector2 cell)
    {
        if (Row(curLevelGuideId) is { click_item_id: >= 1 and var item } && ItemBaseUtility.Instance.Get(item) is not null) QmInputManager.Instance?.ForceUseItemById(item, cell);
    }

    public void SwitchComplete()
    {
        if (cur_step_state is Step_State.wait_stab or Step_State.over) return;   // a step ends once
        cur_step_state = Step_State.wait_stab;
        ResetView();
        StopRoutines();
        StartRoutine(EndAfterDelay());
    }

    IEnumerator EndAfterDelay()
    {
        if (delay_time > 0) yield return Wait.Seconds(delay_time);
        while (IsBusy && nextLevelGuideId > 0) yield return null;   // after the last step the player may go on at once
        EndStep();
    }

    public void SkipComplete()
    {
        cur_step_state = Step_State.None;
        StopRoutines();
        EndStep();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!WaitSkip()) return;
        AudioManager.Instance.PlayAudio(PressAudio);
        SkipComplete();
    }

    /// <summary>A chain that leads back to one of its steps ends there.</summary>
    void EndStep()
    {
        complete_list.Add(curLevelGuideId);
        if (nextLevelGuideId < 1 || complete_list.Contains(nextLevelGuideId))
        {
            Finish();
            return;
        }
        cur_step_state = Step_State.None;
        SetLevelGuide(nextLevelGuideId);
    }

    /// <summary>The chain is over, and the level begins in earnest. A chain that repeats itself counts when the level is won.</summary>
    void Finish()
    {
        cur_step_state = Step_State.over;
        var player = PlayerController.Instance;
        if (IsReapeat) player.AddLevelGuideComplete(complete_list);
        else
        {
            var guides = DataSyncController.Instance.GetLogicData<LevelGuideClientData>();
            foreach (var id in complete_list) guides.AddLevelGuide(id, LevelGuideClientData.Inside, complete: true);
        }
        Leave();
        player.OverLevelGuide();
    }
}
