using static GameEventDefine;

/// <summary>A developer has jumped to a task. The garden has changed already; this tells when the server doesn't follow.</summary>
public static class TaskGM
{
    const int SECONDS_GM_OVERTIME = 10;

    /// <summary>To be called before the server is asked.</summary>
    public static void Await()
    {
        Stop();
        GameEventManager.Instance.RegisterEvent(OnGMCmd, OnTaskGM);
        TimerManager.Instance.TimerStart(OnTaskGMOverTimeOrFail, null, SECONDS_GM_OVERTIME, period: 0);
    }

    static void Stop()
    {
        GameEventManager.Instance.UnregisterEvent(OnGMCmd, OnTaskGM);
        TimerManager.Instance.TimerDispose(OnTaskGMOverTimeOrFail);
    }

    static void OnTaskGM(GameEventArgs? args)
    {
        Stop();
        if (args is OnGMCmdArgs { success: true }) PlayerController.Instance.PlayerDataService.OnlineBag.Request(0, QmPlayerOnLineBagDataService.ReqHomeOther.None);
        else OnTaskGMOverTimeOrFail(null);
    }

    static void OnTaskGMOverTimeOrFail(object? state)
    {
        Stop();
        CommonPopupText.Alert(new AlertSystemInfo { title = "GM任务", message = "重置任务GM失败或者超时，确认网络ok后再次重置任务或者重新登录进入游戏！" });
    }
}
