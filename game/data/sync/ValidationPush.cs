using Pb;
using Protocol;

public enum kDataSyncState { None, Validation }

public enum kValidationResult { Success, ValidationNull, SendFail, NetError, PacketLoss, WrongNetworkEnv, LogOut }

/// <summary>Brings the waiting requests to the server: in order, one at a time, each until the server has confirmed it.</summary>
/// <remarks>
/// <code>
/// idle     Push, something waits           send the current request           -> sending
/// sending  confirmed, more wait            send the next one                  -> sending
/// sending  confirmed, none waits           drop the confirmed, tell Success   -> idle
/// sending  Push after 3 s without answer   send the same one again            -> sending
/// sending  connection lost or logged out   drop the confirmed                 -> idle
/// </code>
/// A request is sent only when it is on the disk: otherwise a crash could give its number to another one, which the server would
/// then take for known. An answer counts for the request that it names, so a late one confirms nothing twice.
/// </remarks>
public sealed class ValidationPush(DataSyncController owner)
{
    public const string SYNCEVENT_ValidationEvent = "ValidationEventResult";
    const int Confirmation = (int)MSGID.ScGameOfflineCommRsp;
    const double SecondsToAnswer = 3;

    static readonly Vxf.EventArgs[] Results = Array.ConvertAll(Enum.GetValues<kValidationResult>(), static result => new Vxf.EventArgs((int)result));

    long sentId;   // the request on its way; 0 = none
    double sentTime, beginTime;

    public kDataSyncState State { get; private set; }

    /// <summary>There is a connection to the game server.</summary>
    public bool CanSend { get; set; }

    /// <summary>Seconds that the last cycle took.</summary>
    public float LastTotalTime { get; private set; }

    /// <summary>When the server last confirmed anything.</summary>
    public double ProgressTime { get; private set; }

    DataValidationQueue Queue => owner.ValidationQueue;

    public void Push()
    {
        if (!CanSend) return;
        if (State == kDataSyncState.None) Begin();
        else if (sentId != 0 && Time.RealNow - sentTime >= SecondsToAnswer) Send();
    }

    void Begin()
    {
        if (Queue.Count == 0)
        {
            Tell(kValidationResult.Success);
            return;
        }
        State = kDataSyncState.Validation;
        beginTime = Time.RealNow;
        NetworkTalker.Instance.ListenEvent<GameOfflineCommRsp>(Confirmation, OnConfirmed, kErrorCodeRoute.Route);
        Send();
    }

    /// <summary>Called each frame: a request whose file was still being written goes out now.</summary>
    public void Update()
    {
        if (State == kDataSyncState.Validation && sentId == 0) Send();
    }

    void Send()
    {
        sentId = 0;
        if (Queue.current is not { } entry) End(kValidationResult.ValidationNull);
        else if (PlayerFiles.Current.IsSaved(DataValidationQueue.PathOf(entry.id)))
        {
            (sentId, sentTime) = (entry.id, Time.RealNow);
            NetworkTalker.Instance.SendReq(entry.cmd, entry.data!);
        }
    }

    /// <summary>A refused request must not hold up those behind it.</summary>
    void OnConfirmed(GameOfflineCommRsp answer, int code)
    {
        var id = answer.Syncid;
        if (sentId == 0 || id != 0 && id != sentId) return;
        if (code != 0) VXDebug.LogError($"[DataSyncController]The server refused request {sentId} ({Queue.current?.cmd}): {code}");
        ProgressTime = Time.RealNow;
        if (Queue.MoveNext()) Send();
        else End(kValidationResult.Success);
    }

    public void End(kValidationResult result, string reason = "")
    {
        if (State == kDataSyncState.None)
        {
            DataSyncController.FormatPrint($"已经停止了校验数据 {result} {reason}", true);
            return;
        }
        State = kDataSyncState.None;
        sentId = 0;
        if (Queue.Remove()?.data is IOfflineRequest { BaseInfo: { } known }) owner.Agree(known);
        owner.SaveMetaAndValidatinoData();
        LastTotalTime = (float)(Time.RealNow - beginTime);
        NetworkTalker.Instance.UnListenEvent<GameOfflineCommRsp>(Confirmation, OnConfirmed, kErrorCodeRoute.Route);
        if (result is not (kValidationResult.WrongNetworkEnv or kValidationResult.LogOut)) Tell(result);
    }

    static void Tell(kValidationResult result) => EventService.Instance._FireEvent(SYNCEVENT_ValidationEvent, Results[(int)result]);
}
