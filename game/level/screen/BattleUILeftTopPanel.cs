using Engine.Ui;
using QmCore.Data;
using static GameEventDefine;

/// <summary>The moves of a level in the second kind of interface: a number that changes its colour as it falls, above a row of lights.</summary>
public sealed class BattleUILeftTopPanel : Component
{
    static readonly AvatarAnimationArg worry = new() { AnimName = "Step" };

    [Authored(Required = true)] public StepCounter Counter = null!;

    /// <summary>The moves with which the level began.</summary>
    [Authored] public Text? MaxStepLabel;
    [Authored] public Color DefaultStepColor = Color.White;

    /// <summary>The colours of few moves, from the most to the least.</summary>
    [Authored] public List<StepChangeConfig> StepChangeConfigs = [];

    /// <summary>Holds a light for each of the last moves. The first child of each is what shines.</summary>
    [Authored] public Transform? LastedStepGroup;
    [Authored] public Transform? StepDummy;

    /// <summary>Shown while the player has the buff.</summary>
    [Authored] public SceneObject? buffs;
    [Authored] public int BuffId = 9001;

    protected override void OnEnable()
    {
        BattleUIController.Instance?.StepDummy = StepDummy;
        buffs?.ActiveSelf = PlayerController.Instance.HasBuff(BuffId);
        Listen(true);
    }

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        GameEventManager.Instance.Listen(isOn, GAME_STEP_CHANGED_EVENT, OnNotifyGameStepChanged);
    }

    void OnMapInit(GameEventArgs? argument)
    {
        if (argument is not MapInitArg init || MapTableUtility.Instance.Get(init.MapID) is not { } map) return;
        MaxStepLabel?.Content = map.MaxStep.ToString();
        MaxStepLabel?.Object.ActiveSelf = !StepCounter.HasNoEnd(map);
        Show(map.MaxStep);
    }

    void OnNotifyGameStepChanged(GameEventArgs? argument)
    {
        if (argument is not StepChangedArg { Step: var steps } || Counter.IsEndless) return;
        Show(steps);
        if (StepChangeConfigs.Exists(change => change.Step == steps)) GameEventManager.Instance.RaiseEvent(AVATAR_ANIMATION_EVENT, worry);
    }

    void Show(int steps)
    {
        Counter.CurrentStepLable?.Color = StepChangeConfigs.FindLast(change => steps <= change.Step)?.Color ?? DefaultStepColor;
        for (var i = 0; i < LastedStepGroup?.ChildCount; i++) LastedStepGroup!.Child(i).Child(0).Object.ActiveSelf = i < steps;
    }
}

/// <summary>The colour of the number from so many moves on.</summary>
public sealed class StepChangeConfig : IAuthoredValue
{
    [Authored(Required = true)] public int Step;
    [Authored(Required = true)] public Color Color;
}
