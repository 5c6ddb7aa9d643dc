using NetProto;
using QmNativeCore;
using VX.Core.QmCore.Common;
using static GameEventDefine;

/// <summary>Runs the levels of one mode of play, one after the other.</summary>
/// <remarks>
/// <code>
/// Invalid, End --Start--> Start --the level's scene is there--> Running --End--> End
/// </code>
/// </remarks>
public abstract class QmGameController
{
    public enum RunningState { Invalid, Start, Running, End }

    readonly string[] scenes;

    /// <param name="scenes">The procedures in which the mode is played.</param>
    protected QmGameController(LevelType mode, params string[] scenes)
    {
        (Mode, this.scenes) = (mode, scenes);
        GameEventManager.Instance.RegisterEvent(NOTIFY_SCENE_LOAD_END, OnNotifySceneLoadEnd);
    }

    public LevelType Mode { get; }

    public RunningState State { get; private set; }

    protected static Context Core => NativeCoreImport.Context;
    protected static PlayerController Player => PlayerController.Instance;
    protected static uint Seed => GameControllerManager.Instance.RandomSeed is not 0 and var chosen ? chosen : new QmRandom().Get();

    /// <summary>A level is to begin. It does when the player next enters its scene, even if he is there already.</summary>
    public virtual void Start() => State = RunningState.Start;

    void OnNotifySceneLoadEnd(GameEventArgs? args)
    {
        if (args is not NotifySceneLoadArg entered || !scenes.Contains(entered.SceneName)) return;
        if (GameControllerManager.Instance.RunningMode != Mode || State != RunningState.Start) return;
        Core.Stop();   // whatever has not been ended must not play on beside this level
        Core.Start(multithread: true);
        Player.RefreshBuffs();
        OnSceneLoaded();
        State = RunningState.Running;
    }

    /// <summary>The core waits for the command that starts the level.</summary>
    protected abstract void OnSceneLoaded();

    /// <summary>The running level ends, however it stands.</summary>
    /// <param name="IsSkip">The player passes over it.</param>
    public void End(bool IsSkip)
    {
        Core.Stop();
        State = RunningState.End;
        try
        {
            OnEnd(IsSkip);
        }
        finally
        {
            NativeCoreImport.SaveRecord(Core);
            GameStaticManager.Instance.LastGameStatics.OnClearGame();
        }
        if (!IsSkip) OnEnded();
    }

    /// <summary>The core has stopped and still knows the result.</summary>
    protected virtual void OnEnd(bool IsSkip) { }

    /// <summary>All that belongs to the level is settled: another one may begin.</summary>
    protected virtual void OnEnded() { }

    /// <summary>Forgets what was chosen for the next level.</summary>
    public virtual void ClearData() { }

    /// <summary>The items with which the next level begins, or this one has begun.</summary>
    public virtual long[] GetLevelUseItems() => [];

    /// <param name="Items">Where in the bag they lie; a booster that a buff gives is named by its own number.</param>
    public virtual void SetLevelUseItems(List<long> Items) { }
}
