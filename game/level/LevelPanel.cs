/*
 * Drives the panel by game events, which it hears only while enabled. The start of a map closes
 * the old result and rebuilds the target slots in the list that BattleUIController counts on;
 * later events update the moves left and play the combo sounds. The result event starts a routine
 * that, for a win, first waits on the board's state and then fills and opens the result. Its
 * buttons lead back to Board.Play.
 */
using System.Collections;
using coremsg;
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;
using QmCore.Data;
using tbl;
using Vxf.UI;
using static GameEventDefine;

/// <summary>The plain panel of the stand-alone board: moves left, targets, the result, and the way to the same or the next level.</summary>
public sealed class LevelPanel : Component
{
    const int MostSteps = 7;
    [RowOf(typeof(AudioEventBase))] const int FirstMatchAudio = 40104, WinAudio = 20002, LossAudio = 20001;

    [Authored(Required = true)] public SceneObject Slot = null!;
    [Authored(Required = true)] public PlayTween Result = null!;
    [Authored(Required = true)] public GraphicRaycaster Touches = null!;   // of the result
    [Authored(Required = true)] public Transform Slots = null!;
    [Authored(Required = true)] public Text Level = null!, Steps = null!, Title = null!;
    [Authored(Required = true)] public Image Star = null!;
    [Authored(Required = true)] public SceneObject Glory = null!;   // rays and sparkles for a win
    [Authored(Required = true)] public Button Again = null!, Next = null!;

    static MapIndividualController Board => MapIndividualController.Instance!;

    protected override void OnCreate()
    {
        Again.Clicked += () => Go(Board.MapId);
        // ShowResult looks up the same sum and shows this button only when that level has a row.
        Next.Clicked += () => Go(Board.MapId + 1);
    }

    void Go(int level)
    {
        HideResult();
        Board.Play(level);
    }

    /// <summary>While it leaves it takes no more clicks.</summary>
    void HideResult()
    {
        Touches.Enabled = false;
        // OnMapInit comes here for each known map, also when no result is open, so an inactive one
        // is not played backwards.
        if (Result.Object.ActiveSelf) Result.Play(false);
    }

    protected override void OnEnable()
    {
        var events = GameEventManager.Instance;
        events.RegisterEvent(GAME_MAP_INIT, OnMapInit);
        events.RegisterEvent(GAME_STEP_CHANGED_EVENT, OnSteps);
        events.RegisterEvent(COMBO_ADD, OnCombo);
        events.RegisterEvent(GAME_RESULT, OnResult);
    }

    protected override void OnDisable()
    {
        var events = GameEventManager.Instance;
        events.UnregisterEvent(GAME_MAP_INIT, OnMapInit);
        events.UnregisterEvent(GAME_STEP_CHANGED_EVENT, OnSteps);
        events.UnregisterEvent(COMBO_ADD, OnCombo);
        events.UnregisterEvent(GAME_RESULT, OnResult);
    }

    void OnMapInit(GameEventArgs? argument)
    {
        // Another kind of argument, or a map without a row, leaves the panel and its targets as
        // they are.
        if (argument is not MapInitArg init || MapTableUtility.Instance.Get(init.MapID) is not { } map) return;
        // A routine still waiting for the last level would otherwise open its result over the new
        // one.
        StopRoutines();
        HideResult();
        Level.Content = $"Level {map.Id}";
        Steps.Content = map.MaxStep.ToString();
        // This is the screen's own list, not a copy. Its OnReached searches it and tests it for
        // completion, so destroyed slots must be cleared out before the new ones go in.
        var targets = BattleUIController.Instance!.Targets;
        foreach (var slot in targets) slot.Object.Destroy();
        targets.Clear();
        foreach (var target in map.Target)
        {
            var slot = Slot.Copy(Slots).Get<BattleTargetItemController>()!;
            // Gives the slot the id by which OnReached finds it, and starts its count at 0.
            slot.Show(target.Id, target.Count, IconOf(target.Id));
            targets.Add(slot);
        }
    }

    /// <summary>Colours are named by their skin; kinds with points by their group.</summary>
    static Sprite? IconOf(int target) => PieceTableUtility.Instance.Get(target) is { } kind
        ? Assets.Load<Sprite>("pieces/" + kind.Skin) ?? Assets.Load<Sprite>($"pieces/{kind.ItemType}_1")
        : null;

    void OnSteps(GameEventArgs? argument)
    {
        if (argument is StepChangedArg steps) Steps.Content = steps.Step.ToString();
    }

    /// <summary>Each step of a cascade sounds higher.</summary>
    void OnCombo(GameEventArgs? argument)
    {
        // The count is capped before it is added: 3 plays 40107, while 7 and 9 both play 40111.
        if (argument is ComboEndArg { CombType: (int)ComboEndArg.Type.Item } combo) AudioManager.Instance.PlayAudio(FirstMatchAudio + Math.Min(combo.Count, MostSteps));
    }

    void OnResult(GameEventArgs? argument)
    {
        if (argument is GameResultArg { result: var isWon }) StartRoutine(ShowResult(isWon));
    }

    /// <summary>A win is celebrated first: what is left of the moves turns into blasts.</summary>
    IEnumerator ShowResult(bool isWon)
    {
        while (isWon && Board.Context.State < (uint)QmEnumLevelStateType.EN_ELST_RESULT_STEPS) yield return null;
        // A loss gets here at once, a win only after the loop has seen the awaited state.
        Title.Content = isWon ? "Well done!" : "Out of moves";
        Star.Grey = isWon ? 0 : 1;
        Glory.ActiveSelf = false;
        Next.Object.ActiveSelf = isWon && MapTableUtility.Instance.Get(Board.MapId + 1) is not null;
        AudioManager.Instance.PlayAudio(isWon ? WinAudio : LossAudio);
        // HideResult switched the clicks off; without this the buttons would not answer.
        Touches.Enabled = true;
        Result.Play(true);
        Glory.ActiveSelf = isWon;
    }
}
