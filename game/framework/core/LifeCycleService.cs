using System.ComponentModel;

/// <summary>Tells the game and its scripts when it pauses, goes on and is closed, and runs what must follow all updates of a frame.</summary>
public sealed class LifeCycleService : Singleton<LifeCycleService>
{
    public enum kLateUpdate { PrefabAnimationSkeleton = 0, Start = 0, Last = 1 }

    public delegate void Callback();

    readonly List<Callback> mLateUpdates = [];
    bool isPaused;

    public event Action? onGamePauseEvent;
    public event Action? onGameResumeEvent;

    public bool isPlaying => !isPaused;

    protected override void OnInit()
    {
        App.PauseChanged += SetPauseStatus;
        App.FocusChanged += SetFocus;
        App.Closing += AskScripts;
    }

    protected override void OnRelease()
    {
        App.PauseChanged -= SetPauseStatus;
        App.FocusChanged -= SetFocus;
        App.Closing -= AskScripts;
    }

    protected override void OnQuitApp() => SetPauseStatus(true);

    /// <summary>Scripts may have a question to the player who closes the window. If they fail it closes.</summary>
    static void AskScripts(CancelEventArgs closing) => closing.Cancel = LuaService.Instance.Call(LuaService.Instance.Global("OnWindowClosing")).Run<bool>();

    void SetFocus(bool hasFocus) => SetPauseStatus(!hasFocus);

    /// <summary>The game hears of a change before its scripts do. A resume reaches the scripts twice.</summary>
    public void SetPauseStatus(bool pauseStatus)
    {
        if (pauseStatus == isPaused) return;
        try
        {
            if (isPaused) OnResume();
            else OnPause();
        }
        finally
        {
            isPaused = pauseStatus;
        }
        TellScripts(isPaused);
    }

    public void OnPause() => onGamePauseEvent.Tell(this);

    public void OnResume()
    {
        onGameResumeEvent.Tell(this);
        TellScripts(false);
    }

    /// <summary>At the program's end the scripts may be gone already.</summary>
    static void TellScripts(bool paused) => LuaService.Instance?.FireEvent("OnApplicationPause", paused);

    /// <summary>Calls the callback after the updates of every frame; one that is there already is not added again.</summary>
    public void AddLateUpdate(int order, Callback callback)
    {
        if (IsValid(order, nameof(AddLateUpdate)) && !mLateUpdates.Contains(callback)) mLateUpdates.Add(callback);
    }

    public void RemoveLateUpdate(int order, Callback callback)
    {
        if (IsValid(order, nameof(RemoveLateUpdate))) mLateUpdates.Remove(callback);
    }

    static bool IsValid(int order, string caller)
    {
        if (order is >= (int)kLateUpdate.Start and < (int)kLateUpdate.Last) return true;
        VXDebug.LogError($"[LifeCycleService][{caller}]{(kLateUpdate)order} not in range [{(int)kLateUpdate.Start}, {(int)kLateUpdate.Last})");
        return false;
    }

    protected override void OnLateUpdate()
    {
        for (var i = 0; i < mLateUpdates.Count; i++)
        {
            try
            {
                mLateUpdates[i]();
            }
            catch (Exception failure)
            {
                Log.Exception(failure, this);
            }
        }
    }
}
