/*
 * Leads the player through two fixed moves on the board and then hands over to normal play.
 * GAME_MAP_INIT supplies the map, and Init_Guide shows the current stage and registers this object
 * with QmInputManager, so it has to come after the map is known. While input is Mask,
 * InputDownEnable filters the pressed cell and GuideDir the swipe. SwitchComplete starts the GoOn
 * routine, which waits, raises Cur_Mask and shows the next stage. Cur_Mask is the shared state: it
 * indexes the authored lists, and a missing entry mostly reads as 0.
 */
using System.Collections;
using System.Numerics;
using coremsg;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore;
using VX.Core.QmCore.Common;
using Vxf.UI;
using static GameEventDefine;

/// <summary>Shows the first two moves of the first battle, as its scene says.</summary>
public sealed class UITempGuide : Component, ILevelGuide, IPointerClick
{
    /// <summary>
    /// Stages 0 and 1 ask for a move; stage 2 only shows its picture for end_time seconds or until
    /// a click.
    /// </summary>
    const int end_mask = 2;
    const float end_time = 3;

    /// <summary>
    /// Runs from 0 to 3: two moves, the closing picture, and 3 once End has run.
    /// </summary>
    int Cur_Mask;
    EInput input;
    QmMapInfo? mapInfo;
    /// <summary>
    /// Index of the last accepted press. GuideDir needs it to know from which end the swipe
    /// started.
    /// </summary>
    int lastInputIndex;

    public enum EInput { All, Mask, Click, None }

    public static UITempGuide? Instance => Sole<UITempGuide>.Instance;

    /// <summary>A picture for each stage that leaves bright what it is about.</summary>
    [Authored] public List<SceneObject> MaskGameobject = [];

    /// <summary>The cells that may be pressed in the first stage and in the second.</summary>
    [Authored] public List<int> mapIndex = [], mapIndex2 = [];

    /// <summary>For each stage the cells between which the finger slides (0 for no finger), the way that a swipe must go, and the wait after it.</summary>
    [Authored] public List<int> from = [], to = [];
    [Authored] public List<QMEnumDirection> dir = [];
    [Authored] public List<float> delay_time = [];
    [Authored] public TweenPosition? finger;
    [Authored] public List<Text> hint = [];
    [Authored] public SceneObject? role, TextBG, GameTarget;

    public bool isDoubleClick { get; set; }

    bool ILevelGuide.IsMayClick => false;
    string ILevelGuide.ClickString => "";

    protected override void OnCreate() => Sole<UITempGuide>.Instance = this;

    protected override void OnEnable()
    {
        Listen(true);
        ShowGameTarget(false);
        Cur_Mask = 0;
        StartSwitch();
        role?.ActiveSelf = false;
    }

    protected override void OnDisable()
    {
        Listen(false);
        StopRoutines();
    }

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        events.Listen(isOn, GAME_RESULT, OnResult);
    }

    /// <summary>Begins the stage that is due. From now on the board's input asks here.</summary>
    public void Init_Guide()
    {
        SwitchInput(EInput.Mask);
        ShowGameTarget(false);
        if (!ShowOnly(MaskGameobject, Cur_Mask)) return;
        ShowFinger();
        role?.ActiveSelf = true;
        ShowHint();
        QmInputManager.Instance?.SetLevelUtil(this);
        QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.LevelGuide);
    }

    /// <summary>
    /// Returns false without touching the pictures when the stage has none, so a caller that wants
    /// them hidden must do that first.
    /// </summary>
    static bool ShowOnly(List<SceneObject> stages, int stage)
    {
        if (stage >= stages.Count) return false;
        for (var i = 0; i < stages.Count; i++) stages[i].ActiveSelf = i == stage;
        return true;
    }

    void ShowHint()
    {
        TextBG?.ActiveSelf = true;
        for (var i = 0; i < hint.Count; i++) hint[i].Object.ActiveSelf = i == Cur_Mask;
    }

    void ShowFinger()
    {
        // ElementAtOrDefault gives 0 for a stage without an entry, the same as "no finger". Past
        // this check both lists hold Cur_Mask, which AimFinger relies on when it indexes them
        // directly.
        if (finger is null || mapInfo is not { } map || from.ElementAtOrDefault(Cur_Mask) is 0 || to.ElementAtOrDefault(Cur_Mask) is 0) return;
        finger.Object.ActiveSelf = true;
        finger.style = Tweener.Style.Loop;
        AimFinger(finger, map);
        finger.ResetToBeginning();
        finger.PlayForward();
    }

    void AimFinger(TweenPosition finger, QmMapInfo map)
    {
        (finger.from, finger.to) = (PlaceOf(from[Cur_Mask]), PlaceOf(to[Cur_Mask]));

        // Cells are numbered row by row: with 9 columns, cell 22 is column 22 % 9 = 4, row 22 / 9
        // = 2.
        Vector3 PlaceOf(int cell) => Boards.Current?.GetLayoutPosition(new QmVector2(cell % map.Column, cell / map.Column)) ?? default;
    }

    /// <summary>In another window the cells lie elsewhere.</summary>
    protected override void OnUpdate()
    {
        if (finger is { Object.ActiveSelf: true } && mapInfo is { } map) AimFinger(finger, map);
    }

    /// <summary>The move of this stage has been made.</summary>
    public void StopSwitch()
    {
        // Ends a GoOn that is still waiting, so that two of them cannot both raise Cur_Mask.
        StopRoutines();
        StartRoutine(GoOn());
    }

    IEnumerator GoOn()
    {
        QmInputManager.CachedEnableInput = false;
        // Hides the finger before Cur_Mask rises; otherwise OnUpdate would aim it with the new
        // stage, which may have no entry in from and to.
        StartSwitch();
        // Cur_Mask still names the stage just played, so this is that stage's own wait, or 0 if
        // none is authored.
        yield return Wait.Seconds(delay_time.ElementAtOrDefault(Cur_Mask));

        Cur_Mask++;
        ShowOnly(MaskGameobject, Cur_Mask);
        ShowHint();
        if (Cur_Mask < end_mask)
        {
            ShowFinger();
            QmInputManager.CachedEnableInput = true;
            yield break;
        }
        // The cell and swipe filters now let everything pass, but CachedEnableInput stays false
        // until End.
        SwitchInput(EInput.All);
        yield return Wait.Seconds(end_time);
        End();
    }

    /// <summary>Normal play begins.</summary>
    void End()
    {
        Cur_Mask++;
        QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.Idle);
        QmInputManager.CachedEnableInput = true;
        ShowGameTarget(true);
        role?.ActiveSelf = false;
        StartSwitch();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        // Only the closing picture can be clicked away. Stopping the routine first keeps GoOn from
        // calling End a second time.
        if (Cur_Mask != end_mask) return;
        StopRoutines();
        End();
    }

    public void StartSwitch()
    {
        finger?.Object.ActiveSelf = false;
        foreach (var mask in MaskGameobject) mask.ActiveSelf = false;
        TextBG?.ActiveSelf = false;
    }

    public void SwitchInput(EInput to) => input = to;

    public void ShowGameTarget(bool isShown) => GameTarget?.ActiveSelf = isShown;

    public void GetMapInfo(int mapId) => mapInfo = MapTableUtility.Instance.Get(mapId);

    public bool IsGuide() => input == EInput.Mask;

    public bool InputDownEnable(QmVector2 cell)
    {
        if (!IsGuide()) return true;
        // Without a picture for the stage or a known map, every press is refused while the guide
        // is on.
        if (Cur_Mask >= MaskGameobject.Count || mapInfo is not { } map) return false;
        var index = QmMap.GetIndex(cell.X, cell.Y, map.Column);
        // Besides the listed cells, the finger's target cell is accepted, since the swap can be
        // pulled from either end.
        if (!(Cur_Mask switch { 0 => mapIndex, 1 => mapIndex2, _ => [] }).Contains(index) && !IsOtherSide(index))
        {
            QmRequest.ButtonClear(NativeCoreImport.Context);
            return false;
        }
        // Stays true once the same cell is accepted twice in a row, until ClearDoubleClick.
        isDoubleClick |= index == lastInputIndex;
        lastInputIndex = index;
        return true;
    }

    /// <summary>
    /// A swipe begun at the target cell is reversed before comparing. With from 12, to 13 and dir
    /// right, pressing 13 and swiping left counts as right and is allowed. A stage without a dir
    /// entry allows any way.
    /// </summary>
    public bool GuideDir(QMEnumDirection way) => !IsGuide() || Cur_Mask >= dir.Count || dir[Cur_Mask] == (IsOtherSide(lastInputIndex) ? Back(way) : way);

    /// <summary>Two pieces change places whichever of them is pulled.</summary>
    bool IsOtherSide(int cell) => cell != 0 && cell == to.ElementAtOrDefault(Cur_Mask);

    static QMEnumDirection Back(QMEnumDirection way) => way switch
    {
        QMEnumDirection.EN_DIRECTION_LEFT => QMEnumDirection.EN_DIRECTION_RIGHT,
        QMEnumDirection.EN_DIRECTION_RIGHT => QMEnumDirection.EN_DIRECTION_LEFT,
        QMEnumDirection.EN_DIRECTION_UP => QMEnumDirection.EN_DIRECTION_DOWN,
        QMEnumDirection.EN_DIRECTION_DOWN => QMEnumDirection.EN_DIRECTION_UP,
        _ => way,
    };

    public void ClearDoubleClick() => (isDoubleClick, lastInputIndex) = (false, 0);

    bool ILevelGuide.WaitSkip() => false;
    void ILevelGuide.SkipComplete() { }
    bool ILevelGuide.isSlideMode() => IsGuide();
    bool ILevelGuide.isDoubleMode() => false;
    void ILevelGuide.ClickUseItem(QmVector2 cell) { }
    void ILevelGuide.SwitchComplete() => StopSwitch();
    void ILevelGuide.DisableHint() => finger?.Object.ActiveSelf = false;

    void OnMapInit(GameEventArgs? argument)
    {
        if (argument is MapInitArg { MapID: var id }) GetMapInfo(id);
    }

    void OnResult(GameEventArgs? argument)
    {
        if (argument is GameResultArg { result: true }) ShowGameTarget(false);
    }
}
