using System.Collections;
using Engine.Ui;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using Vxf.UI;
using static GameEventDefine;

// The moves that are left.
public sealed partial class BattleUIMainPanel
{
    const int warnStep = 5, MostSteps = 998;   // a level with more goes on without end
    [RowOf(typeof(AudioEventBase))] const int FewStepsAudio = 40009;

    Routine? countUp;
    int shownSteps;

    [Authored] public Text? CurrentStepLable;
    [Authored] public Transform? StepDummy;

    /// <summary>Shown in place of the number when the level has no end.</summary>
    [Authored] public SceneObject? infinite;

    /// <summary>Moves and shines while few moves are left.</summary>
    [Authored] public Tweener? StepWarnAni;
    [Authored] public SceneObject? StepEffect;

    bool IsEndless => infinite is { ActiveSelf: true };

    static float AddStepTweenIntervalTime => Time.FixedStep * QmConfig.Instance.ResultConfig.AddStepInterval;

    void ShowSteps(QmMapInfo map)
    {
        var isEndless = map.MaxStep > MostSteps;
        infinite?.ActiveSelf = isEndless;
        CurrentStepLable?.Object.ActiveSelf = !isEndless;
        CurrentStepLable?.OutlineColor = LevelColors.Edge(map.Diff);
        ShowNumber(map.MaxStep);
        ShowWarning(map.MaxStep <= warnStep);
    }

    void OnNotifyGameStepChanged(GameEventArgs? argument)
    {
        if (argument is not StepChangedArg { Step: var steps } || IsEndless) return;
        var isFew = steps <= warnStep && !isWon;   // then they turn into blasts
        countUp?.Stop();
        if (steps > shownSteps) countUp = StartRoutine(CountUp(steps));
        else
        {
            ShowNumber(steps);
            if (steps == warnStep && isFew) AudioManager.Instance.PlayAudio(FewStepsAudio);
        }
        ShowWarning(isFew);
    }

    /// <summary>More moves come one by one, all within the same time.</summary>
    IEnumerator CountUp(int steps)
    {
        var interval = AddStepTweenIntervalTime / (steps - shownSteps);
        while (true)
        {
            ShowNumber(shownSteps + 1);
            if (shownSteps >= steps) yield break;
            yield return Wait.Seconds(interval);
        }
    }

    void ShowNumber(int steps)
    {
        shownSteps = steps;
        CurrentStepLable?.Content = steps.ToString();
    }

    void ShowWarning(bool isOn)
    {
        StepEffect?.ActiveSelf = isOn;
        StepWarnAni?.ResetToBeginning();
        StepWarnAni?.Enabled = isOn && shownSteps > 0;
    }
}
