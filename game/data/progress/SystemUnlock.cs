/*
 * Remembers for which systems the opening gift was taken, as a list of entries searched by id
 * through Port. Take marks each id in the server's reply as claimed, and Upload sends back only
 * the claimed ones. The port's methods don't mark the record as changed, so whoever calls them
 * outside Take must also call Save.
 */
using Pb;
using Protocol;

namespace VX.Game;

/// <summary>A system of the game and whether the player has taken the gift for its opening.</summary>
public sealed class SystemUnlockInfo : IInfo
{
    public int id;
    public bool claim;
    int IInfo.Key { get => id; set => id = value; }
}

public sealed class SystemUnlockPort : Port<SystemUnlockInfo>
{
    public List<SystemUnlockInfo> carList = [];
    protected override List<SystemUnlockInfo> Infos => carList;

    /// <summary>
    /// Asking for an unknown id adds an unclaimed entry to the list.
    /// </summary>
    public SystemUnlockInfo GetSystemUnlockInfo(int id) => KnownOrNew(id);
    public void SetSystemUnlockInfo(int id, bool claim) => KnownOrNew(id).claim = claim;
    /// <summary>
    /// The entry stays in its place and only loses its claim; an unknown id is left alone.
    /// </summary>
    public void RemoveSystemUnlockInfo(int id) => Known(id)?.claim = false;
}

public sealed class SystemUnlockData
{
    public SystemUnlockPort InsideSystemUnlockPort = new();
    public void Reset() => InsideSystemUnlockPort.Reset();
}

public sealed class SystemUnlockClientData(kDataLogicTag tag) : PulledRecord<SystemUnlockData, GamePullSystemUnlockInfoRsp>(
    tag, MSGID.ScGamePullSystemUnlockInfoReq, new GamePullSystemUnlockInfoReq { Uid = 1 }, "[SystemUnlockService][OnRspAllSystemUnlock]")
{
    protected override void Take(GamePullSystemUnlockInfoRsp reply, SystemUnlockData old)
    {
        foreach (var system in reply.SystemId) Data.InsideSystemUnlockPort.SetSystemUnlockInfo(system, true);
    }

    public override void Upload(GamePlayerUploadReq player) =>
        player.Systems = new() { SystemId = { Data.InsideSystemUnlockPort.carList.Where(static system => system.claim).Select(static system => system.id) } };
}
