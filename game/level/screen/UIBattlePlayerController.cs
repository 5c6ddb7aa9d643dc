using coremsg;
using Engine.Motion;
using static GameEventDefine;

/// <summary>The player's friend on the screen of a level, who lives through it with him. What his states look like is data; one that he does not know is passed over.</summary>
public sealed class UIBattlePlayerController : QmSkeletonStateController
{
    const float IdelTimeInterval = 10;   // seconds without a touch until he is bored

    QmInputManager? input;
    int lastStep = int.MaxValue;   // fewer have not been left yet
    float currentTime;
    bool gameresult, isWaiting;

    /// <summary>How many moves are left when he worries.</summary>
    [Authored] public List<int> WarnningStepCount = [10, 5];

    /// <summary>Who comes in his place, by the places behind the board.</summary>
    [Authored] public List<LocalFriend> Friends = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        input = QmInputManager.Instance;
        input?.OnHintReset += Wait;
        Listen(true);
    }

    protected override void OnDestroy()
    {
        Listen(false);
        input?.OnHintReset -= Wait;
        base.OnDestroy();
    }

    void Listen(bool isOn)
    {
        var events = GameEventManager.Instance;
        events.Listen(isOn, GAME_MAP_INIT, OnMapInit);
        events.Listen(isOn, GAME_COLLECT_REACHED, OnReached);
        events.Listen(isOn, GAME_RESULT, OnResult);
        events.Listen(isOn, GAME_STEP_CHANGED_EVENT, OnSteps);
        events.Listen(isOn, GAMEPLAY_STATE_CHANGE, OnLevelState);
        events.Listen(isOn, GAME_ENERGY_CHANGED_EVENT, OnEnergy);
        events.Listen(isOn, GAME_LOADING_END, OnLoadingEnd);
    }

    void OnMapInit(GameEventArgs? argument)
    {
        if (argument is not MapInitArg level) return;
        var place = GameLevelExport.GetMapBgNameById(level.MapID);
        Get<Skeleton>()?.Skin = Friends.Find(friend => friend.Places.Contains(place))?.Skin ?? "";
    }

    void OnReached(GameEventArgs? argument)
    {
        if (!gameresult && argument is CollectReachedArg reached && !UIBattleCharacterStagePanel.IsCoin(reached.CollectID)) ChangeState("Collect");
    }

    void OnResult(GameEventArgs? argument)
    {
        if (argument is not GameResultArg result) return;
        (gameresult, isWaiting) = (result.result, false);
        ChangeState(gameresult ? "Success" : "Failed");
    }

    void OnSteps(GameEventArgs? argument)
    {
        if (gameresult || argument is not StepChangedArg { Step: var steps } || steps >= lastStep) return;
        lastStep = steps;
        if (WarnningStepCount.Contains(steps)) ChangeState("StepWarning");
    }

    void OnLevelState(GameEventArgs? argument)
    {
        if (argument is not GamePlayStateChangedArg { State: (int)QmEnumLevelStateType.EN_ELST_SUCCESS }) return;
        isWaiting = true;
        ChangeState("idle");
    }

    void OnEnergy(GameEventArgs? argument)
    {
        if (!gameresult && argument is EnergyChangedArg { isNewBie: true, RealPercent: >= 1 }) ChangeState("Rainbow");
    }

    void OnLoadingEnd(GameEventArgs? argument) => Wait();

    void Wait() => (isWaiting, currentTime) = (true, 0);

    protected override void OnUpdate()
    {
        if (!isWaiting || (currentTime += Time.Delta) < IdelTimeInterval) return;
        (isWaiting, currentTime) = (false, 0);
        ChangeState("boring");
    }
}

/// <summary>Somebody who watches the levels of some places.</summary>
public sealed class LocalFriend : IAuthoredValue
{
    [Authored(Required = true)] public string Skin = "";
    [Authored(Required = true)] public List<string> Places = [];
}
