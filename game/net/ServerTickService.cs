using Pb;
using Protocol;

/// <summary>Keeps the game's clock with the server's where no <see cref="SessionKeepAlive"/> does.</summary>
public sealed class ServerTickService : Singleton<ServerTickService>
{
    protected override void OnInit() => NetworkTalker.Instance.ListenEvent<GameHeartBeatRsp>((int)MSGID.ScGameHeartBeatRsp, OnServerTickResponse);

    protected override void OnRelease() => NetworkTalker.Instance.UnListenEvent<GameHeartBeatRsp>((int)MSGID.ScGameHeartBeatRsp, OnServerTickResponse);

    static void OnServerTickResponse(GameHeartBeatRsp answer) => TimeService.Instance.SyncServerTime((uint)answer.Curtime);
}
