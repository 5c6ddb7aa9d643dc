using Pb;
using Protocol;
using tbl;
using VX.Game;

/// <summary>The gifts with which some parts of the game open. Each is taken once.</summary>
public sealed class SystemUnlockService : TSingleton<SystemUnlockService>
{
    static SystemUnlockClientData Record => DataSyncController.Instance.GetLogicData<SystemUnlockClientData>();

    /// <summary>Whether the gift was taken; none for a part that doesn't exist.</summary>
    public SystemUnlockInfo? GetSystemUnlockInfo(int Id)
    {
        if (TableSystemUnlockUtility.Instance.Get(Id) is not null) return Record.Data.InsideSystemUnlockPort.GetSystemUnlockInfo(Id);
        VXDebug.LogError("[SystemUnlockService]系统解锁表里找不到对应的数据id :" + Id);
        return null;
    }

    /// <summary>Gives the player what comes with the part. Whoever calls it looks first whether that was taken.</summary>
    public void AddSystemUnlock(int Id)
    {
        if (GetSystemUnlockInfo(Id) is not { } info) return;
        if (TableSystemUnlockUtility.Instance.Get(Id) is not { reward_id: > 0 and var gift })
        {
            VXDebug.LogError("[SystemUnlockService]系统解锁表里没有配置奖励 :" + Id);
            return;
        }
        info.claim = true;
        Record.Save();
        LuaRewardExport.ReceiveReward(gift);
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameSystemUnlockRewardReq, new GameSystemUnlockRewardReq { SystemId = Id, GiftBagID = gift });
    }
}
