/*
 * Holds two records of like build: the state of each easter egg, and the gardens whose gift the
 * player has. Each record wraps a port, whose Port base finds entries by IInfo.Key, and each is
 * filled from a server reply in Take and written out in Upload. An egg travels with its state, but
 * a garden only as an id, so being listed is what marks its gift as received.
 */
using Pb;
using Protocol;

namespace VX.Game;

/// <summary>An easter egg and how far the player is with it; 2 = done.</summary>
public sealed class EasterEggsInfo : IInfo
{
    public int id, type;
    /// <summary>
    /// Lets the shared Port code find and create entries without knowing that the key is called id
    /// here.
    /// </summary>
    int IInfo.Key { get => id; set => id = value; }
}

public sealed class EasterEggsPort : Port<EasterEggsInfo>
{
    public List<EasterEggsInfo> carList = [];
    protected override List<EasterEggsInfo> Infos => carList;

    public EasterEggsInfo GetEasterEggsInfo(int id) => KnownOrNew(id);
    /// <summary>
    /// Writes to the object that KnownOrNew hands out, so that must be the one held in carList for
    /// the state to last.
    /// </summary>
    public void SetEasterEggsInfo(int id, int type) => KnownOrNew(id).type = type;
    /// <summary>
    /// The entry stays in the list and only its state goes back to 0; an id that isn't known is
    /// ignored.
    /// </summary>
    public void RemoveEasterEggsInfo(int id) => Known(id)?.type = 0;
}

public sealed class EasterEggsData
{
    public EasterEggsPort InsideEasterEggsPort = new();
    public void Reset() => InsideEasterEggsPort.Reset();
}

/// <summary>A garden and whether the player has the gift for all its eggs; 1 = yes.</summary>
public sealed class GardenEggsRewardInfo : IInfo
{
    public int garden_id, type;
    int IInfo.Key { get => garden_id; set => garden_id = value; }
}

public sealed class GardenEggsRewardPort : Port<GardenEggsRewardInfo>
{
    public List<GardenEggsRewardInfo> list = [];
    protected override List<GardenEggsRewardInfo> Infos => list;

    public GardenEggsRewardInfo GetGardenEggsRewardInfo(int id) => KnownOrNew(id);
    public void SetGardenEggsRewardInfo(int id, int type) => KnownOrNew(id).type = type;
    /// <summary>
    /// With type 0 the garden no longer passes the filter in Upload, though its entry remains.
    /// </summary>
    public void RemoveEasterEggsInfo(int id) => Known(id)?.type = 0;
}

public sealed class GardenEggsRewardData
{
    public GardenEggsRewardPort gardenEggsRewardPort = new();
    public void Reset() => gardenEggsRewardPort.Reset();
}

public sealed class EasterEggsClientData(kDataLogicTag tag) : PulledRecord<EasterEggsData, GameGetEasterEggDataRsp>(
    tag, MSGID.ScGameGetEasterEggDataReq, new GameGetEasterEggDataReq { Uid = 1 }, "[EasterEggsService][OnRspAllEasterEggs]")
{
    protected override void Take(GameGetEasterEggDataRsp reply, EasterEggsData old)
    {
        // The server's state is taken over unchanged, so no range is enforced here.
        foreach (var egg in reply.Data) Data.InsideEasterEggsPort.SetEasterEggsInfo(egg.EasterId, egg.State);
    }

    // Sends every entry in the list, also those whose state is 0.
    public override void Upload(GamePlayerUploadReq player) =>
        player.EasterEggs = new() { Data = { Data.InsideEasterEggsPort.carList.Select(static egg => new EasterEggInfo { EasterId = egg.id, State = egg.type }) } };
}

public sealed class GardenEggsRewardClientData(kDataLogicTag tag) : PulledRecord<GardenEggsRewardData, GameGetGardenEggDataRsp>(
    tag, MSGID.CsGameGetGardenEggDataReq, new GameGetGardenEggDataReq(), "[EasterEggsService][OnRspGardenEggs]", isAwaited: false)
{
    protected override void Take(GameGetGardenEggDataRsp reply, GardenEggsRewardData old)
    {
        // The reply has bare garden ids, so the 1 for a received gift is set here.
        foreach (var garden in reply.GardenId) Data.gardenEggsRewardPort.SetGardenEggsRewardInfo(garden, 1);
    }

    /// <summary>
    /// The reverse of Take: gardens that are merely known, with type 0, must be left out, since a
    /// bare id would read as a received gift.
    /// </summary>
    public override void Upload(GamePlayerUploadReq player) =>
        player.GardenEggs = new() { GardenId = { Data.gardenEggsRewardPort.list.Where(static garden => garden.type == 1).Select(static garden => garden.garden_id) } };
}
