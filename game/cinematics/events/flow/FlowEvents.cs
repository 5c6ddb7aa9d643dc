// What comes after a scene. None of it is lost when the player skips.

/// <summary>Something that happens once, however often the sequence plays.</summary>
public abstract class FOnceEvent : FEvent
{
    bool bSend;

    public sealed override bool ForceTriggerOnSkip => true;

    protected abstract void Happen();

    protected sealed override void OnSkip() => OnTrigger(0);

    protected sealed override void OnTrigger(float time)
    {
        if (bSend) return;
        bSend = true;
        Happen();
    }
}

/// <summary>A level begins when the main scene has come to its end.</summary>
public sealed class FStartCommonBattleEvent : FOnceEvent
{
    [Authored] public int LevelType { get; set; }

    protected override void Happen() => GameCinematicService.Instance.RegisterMainCinematicFinishCallback(() =>
    {
        GameLevelExport.SetGameMode(LevelType);
        LuaService.Instance.FireEvent("RequestStartGame");
    });
}

/// <summary>The way into the next garden is shown when the main scene has come to its end.</summary>
public sealed class FGardenTransitionEvent : FOnceEvent
{
    protected override void Happen() => GameCinematicService.Instance.RegisterMainCinematicFinishCallback(static () =>
    {
        var garden = GardenService.Instance.CurrentSelectedGardenId;
        var record = DataSyncController.Instance.GetLogicData<TaskServiceClientData>();
        record.Data.playGardenTransition = garden;   // shown next time if the game ends before
        record.Save();
        LuaService.Instance.FireEvent("StartGardenTransition", garden);
    });
}

/// <summary>A guide for new players begins.</summary>
public sealed class FStartNewbieEvent : FOnceEvent
{
    [Authored] public int NewbieItemID { get; set; }

    protected override void Happen()
    {
        if (NewbieItemID != 0) LuaService.Instance.FireEvent(LuaEventDefine.START_NEWBIE, NewbieItemID);
    }
}

/// <summary>It ends.</summary>
public sealed class FEndNewbieEvent : FOnceEvent
{
    [Authored] public int NewbieItemID { get; set; }

    protected override void Happen()
    {
        if (NewbieItemID != 0) LuaService.Instance.FireEvent(LuaEventDefine.END_NEWBIE, NewbieItemID);
    }
}

/// <summary>Shows the player how to use what a task has placed. The story waits meanwhile, and the camera stands still.</summary>
public sealed class FNewTaskObjectEvent : FEvent
{
    public override bool ForceTriggerOnSkip => true;

    protected override void OnTrigger(float time)
    {
        WorldGestures.Current?.SetGestureRecognizersForTutorial();
        Held.PauseFollowingEvents(true);
        LuaService.Instance.FireEvent("OnCinematicNewTaskObject");
    }

    protected override void OnResume() => WorldGestures.Current?.SetGestureRecognizersForGame();
    protected override void OnStop() => OnResume();
}

/// <summary>Raises an event of the game with a number, and with another one at its end.</summary>
public sealed class FSendFloatEventEvent : FEvent
{
    [Authored(Required = true)] public string EventName { get; set; } = "";
    [Authored] public float floatValue;
    [Authored] public bool useEndValue = true;
    [Authored] public float endValue;

    protected override void OnTrigger(float time) => Raise(floatValue);

    protected override void OnFinish()
    {
        if (useEndValue) Raise(endValue);
    }

    void Raise(float value)
    {
        if (EventName == "") VXDebug.LogError("FSendFloatEventEvent EventName is empty!!");
        else GameEventManager.Instance.RaiseEvent(EventName, new GameEventDefine.FloatArg { value = value });
    }
}

/// <summary>Writes into the log, for whoever makes the scene.</summary>
public sealed class FSequenceLogEvent : FEvent
{
    [Authored(Required = true)] public string Log { get; set; } = "";

    protected override void OnTrigger(float time) => VXDebug.Log("FSequence: " + Log);
}
