using Lua;
using Pb;
using Protocol;

/// <summary>What people leave at the home's door while the player is away.</summary>
public sealed class HangUpService : TSingleton<HangUpService>
{
    IReadOnlyList<OffLineBagInfo> told = [];   // what the server will pay

    /// <summary>Hears the server from now on.</summary>
    public void Init()
    {
        NetworkTalker.Instance.ListenEvent<GameGetHangUpIncomeRsp>((int)MSGID.ScGameGetHangUpIncomeRsp, OnIncome, kErrorCodeRoute.Route);
        NetworkTalker.Instance.ListenEvent<GameGetHangUpIncomeRewardRsp>((int)MSGID.ScGameGetHangUpIncomeRewardRsp, OnPaid, kErrorCodeRoute.Route);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.NETWORK_CONNECT_LOST, _ => Tell([], 0));   // the next answer may have been on its way
    }

    void OnIncome(GameGetHangUpIncomeRsp income, int result)
    {
        if (!IsRefused(result, nameof(OnIncome))) Tell(income.Data, income.NextFetchTime);
    }

    void Tell(IReadOnlyList<OffLineBagInfo> things, int nextFetchTime)
    {
        told = things;
        var items = new LuaTable();
        foreach (var (i, item) in told.Index()) items[i + 1] = new LuaTable { ["ItemId"] = item.ItemId, ["ItemNum"] = item.ItemNum };
        VXDebug.LogWarning("count" + told.Count);
        LuaService.Instance.FireEvent("HangUpReq", items, nextFetchTime, told.Count == 0);
        LuaService.Instance.FireEvent("HomeRedDotReq", told.Count == 0);
    }

    /// <summary>Scripts give the player what "HangUpReq" has listed before this ends.</summary>
    void OnPaid(GameGetHangUpIncomeRewardRsp paid, int result)
    {
        if (IsRefused(result, nameof(OnPaid))) return;
        VXDebug.LogWarning(paid.NextFetchTime.ToString());
        LuaService.Instance.FireEvent("ReceiveRewards", paid.NextFetchTime);
        DeliveryService.Instance.Confirm(told);
        told = [];
    }

    static bool IsRefused(int result, string where)
    {
        if (result != 0) VXDebug.LogError($"[HangUpService][{where}]server error: {result}");
        return result != 0;
    }
}

/// <summary>The same for scripts.</summary>
public static class HangUpExport
{
    /// <summary>Asks what has come. "HangUpReq" follows: a list of ItemId and ItemNum, the Unix time at which there is more, and whether there is nothing.</summary>
    public static void RequestHangUpData() => NetworkTalker.Instance.SendReq((int)MSGID.CsGameGetHangUpIncomeReq, new GameGetHangUpIncomeReq());

    /// <summary>Takes what "HangUpReq" has told last. "ReceiveRewards" follows, in which each thing is to be given with Award.</summary>
    public static void ReceiveRewards() => NetworkTalker.Instance.SendReq((int)MSGID.CsGameGetHangUpIncomeRewardReq, new GameGetHangUpIncomeRewardReq());

    public static void Award(int ItemNum, int ItemId)
    {
        VXDebug.LogWarning("ItemNum" + ItemNum);
        VXDebug.LogWarning("ItemId" + ItemId);
        PlayerController.Instance.AddItemWithResult(ItemId, ItemNum, PlayerDataOpType.ReciveReward);
    }
}
