using Pb;

namespace Tests.Game.Data;

/// <summary>A player who is logged on, and what their game has for the server.</summary>
public abstract class PlayerTest : SyncTest
{
    protected new static PlayerController Player => PlayerController.Instance;
    protected static PlayerDataService Data => Player.PlayerDataService;
    protected static PlayerHeartService Hearts => PlayerHeartService.Instance;
    protected static uint Now => TimeService.Instance.GetCurrentTimestamp();

    protected readonly Notebook Asked = new();

    protected PlayerTest()
    {
        Player.Init();
        LogOn();
        TimeService.Instance.SyncServerTime(Now);
        NetworkTalker.Instance.OfflineQueue = Asked;
    }

    /// <summary>The program ends, starts again and finds the same player.</summary>
    protected void ComeBack()
    {
        Pass(0.5);
        Restart();
        Player.Init();
        Sync.DoBeforeLogin(2, "7");
    }
}

/// <summary>Writes down all requests on their way to the queue.</summary>
public sealed class Notebook : IOfflineQueue
{
    readonly List<IOfflineRequest> requests = [];

    public void AddDataOffline(int cmd, IOfflineRequest message)
    {
        DataSyncController.Instance.AddDataOffline(cmd, message);
        requests.Add(message);
    }

    /// <summary>Those since the last call.</summary>
    public List<IOfflineRequest> Take()
    {
        List<IOfflineRequest> taken = [.. requests];
        requests.Clear();
        return taken;
    }
}
