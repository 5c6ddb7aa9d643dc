using System.Collections;
using Engine.Ui;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using Vxf.UI;
using static GameEventDefine;

/// <summary>Shows the moves that are left. More of them come one by one, and few are a warning.</summary>
public sealed class StepCounter : Component
{
    const int MostSteps = 998;   // a level with more goes on without end
    [RowOf(typeof(AudioEventBase))] const int FewStepsAudio = 40009, MoreStepsAudio = 40325;

    Routine? countUp;
    int shownSteps;
    bool isWon;

    [Authored] public Text? CurrentStepLable;

    /// <summary>Says below the number what it counts.</summary>
    [Authored] public Text? Word;

    /// <summary>Shown in place of the number when the level has no end.</summary>
    [Authored] public SceneObject? infinite;

    /// <summary>So many moves are few.</summary>
    [Authored] public int warnStep = 5;

    /// <summary>Moves and shines while few moves are left.</summary>
    [Authored] public Tweener? StepWarnAni;
    [Authored] public SceneObject? StepEffect;

    /// <summary>The wins in a row that this level would end, on a flag that stirs while few moves are left.</summary>
    [Authored] public Text? Row;
    [Authored] public Tweener? RowWarnAni;

    /// <summary>Welcomes each move that comes.</summary>
    [Authored] public Tweener? StepAddedAni;

    public bool IsEndless => infinite is { ActiveSelf: true };

    public static bool HasNoEnd(QmMapInfo map) => map.MaxStep > MostSteps;

    static float AddStepTweenIntervalTime => Time.FixedStep * QmConfig.Instance.ResultConfig.AddStepInterval;

    protected override void OnEnable() => Listen(true);

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        events.Listen(isOn, GAME_STEP_CHANGED_EVENT, OnNotifyGameStepChanged);
        events.Listen(isOn, GAME_RESULT, OnResult);
    }

    void OnMapInit(GameEventArgs? argument)
    {
        if (argument is not MapInitArg init || MapTableUtility.Instance.Get(init.MapID) is not { } map) return;
        var isEndless = HasNoEnd(map);
        isWon = false;
        countUp?.Stop();
        infinite?.ActiveSelf = isEndless;
        CurrentStepLable?.Object.ActiveSelf = !isEndless;
        CurrentStepLable?.OutlineColor = LevelColors.Edge(map.Diff);
        ShowRow();
        ShowNumber(map.MaxStep);
        ShowWarning(map.MaxStep <= warnStep);
    }

    void OnNotifyGameStepChanged(GameEventArgs? argument)
    {
        if (argument is not StepChangedArg { Step: var steps } || IsEndless) return;
        var isFew = IsFew(steps);
        countUp?.Stop();
        if (steps > shownSteps) countUp = StartRoutine(CountUp(steps));
        else
        {
            ShowNumber(steps);
            if (steps == warnStep && isFew) AudioManager.Instance.PlayAudio(FewStepsAudio);
        }
        ShowWarning(isFew);
    }

    /// <summary>The player should be warned. When the level is won, moves turn into blasts.</summary>
    public bool IsFew(int steps) => steps <= warnStep && !isWon && !IsEndless;

    void OnResult(GameEventArgs? argument)
    {
        if (argument is not GameResultArg { result: true }) return;
        isWon = true;
        ShowRow();
        ShowWarning(false);
    }

    /// <summary>More moves come one by one, all within the same time.</summary>
    IEnumerator CountUp(int steps)
    {
        var interval = AddStepTweenIntervalTime / (steps - shownSteps);
        while (true)
        {
            ShowNumber(shownSteps + 1);
            AudioManager.Instance.PlayAudio(MoreStepsAudio);
            StepAddedAni?.ResetToBeginning();
            StepAddedAni?.PlayForward();
            if (shownSteps >= steps) yield break;
            yield return Wait.Seconds(interval);
        }
    }

    void ShowNumber(int steps)
    {
        shownSteps = steps;
        CurrentStepLable?.Content = steps.ToString();
        Word?.Content = steps == 1 ? "Level_Move" : "Level_Moves";
    }

    void ShowRow()
    {
        var wins = LuaGamePlayExport.IsCurLevelRepeatWin() && SystemUnlocks.IsOpen(SystemUnlocks.WinStreak) ? QmNativeCore.LevelSurroundings.Current.WinStreak : 0;
        RowWarnAni?.Object.ActiveSelf = wins > 1;
        Row?.Content = wins.ToString();
    }

    void ShowWarning(bool isOn)
    {
        RowWarnAni?.ResetToBeginning();
        RowWarnAni?.Enabled = isOn;
        StepEffect?.ActiveSelf = isOn;
        StepWarnAni?.ResetToBeginning();
        StepWarnAni?.Enabled = isOn && shownSteps > 0;
    }
}
