using Google.Protobuf;
using Pb;
using Protocol;

// What is asked of the server. Changes wait for each other, because an answer doesn't say what it answers.
public sealed partial class HomeService
{
    Task lastChange = Task.CompletedTask;
    bool isUnsure;   // a change was not answered: it may have been made all the same

    /// <summary>Asks the server how the home is furnished, which the record takes over. Without an answer the last one holds.</summary>
    public async Task<bool> GetHomeInfo() => await Call<GameGetBuildingInfoRsp>(MSGID.CsGameGetBuildingInfoReq, new GameGetBuildingInfoReq()) is not null;

    /// <summary>Two copies of a thing become a finer one; without any, all pairs do that don't stand in the home. Bag and home follow.</summary>
    /// <param name="pair">First the copy that was dragged, then the one that it was dropped on.</param>
    /// <returns>What has become what; nothing when the server refuses.</returns>
    public async Task<IReadOnlyList<GameCombineReturn>> Merge(params GameCombine[] pair)
    {
        await TellNews();
        if (isOtherHome || await Ask<GameCombineItemRsp>(MSGID.ScGameCombineItemReq, new GameCombineItemReq { Data = { pair } }) is not { } merged) return [];
        var bag = PlayerController.Instance.PlayerDataService.OnlineBag;
        foreach (var item in merged.AddItems.Concat(merged.ReduceItems)) bag.UpdateItem(item);
        Record.Keep(new GameGetBuildingInfoRsp { Builds = { merged.Data.Select(static piece => ((IPlacedFurniture)piece).As<BuildingInfo>()) } });   // the board is also played elsewhere
        if (!isOtherHome && HomeScene.Instance is { } home)
        {
            var pieces = merged.Data.ToDictionary(static piece => piece.Index);
            home.CheckNotUseFurniture(pieces);
            home.CheckAddNewFurniture(pieces);
        }
        return merged.ReturnData;
    }

    /// <summary>What the player has just got can't be merged before the server has heard of it.</summary>
    static async Task TellNews()
    {
        const float patience = 3;   // seconds
        if (DataSyncController.Instance.AnyValidationData()) DataSyncController.Instance.PushValidationDatas();
        for (var waited = 0f; waited < patience && DataSyncController.Instance.AnyValidationData(); waited += Time.Delta) await Frames.Next;
    }

    /// <summary>Asks for a change; none when the server refuses or doesn't answer.</summary>
    public async Task<T?> Ask<T>(MSGID request, IMessage message) where T : class, IMessage
    {
        var (before, done) = (lastChange, new TaskCompletionSource());
        lastChange = done.Task;
        await before;
        try
        {
            if (isUnsure) await Reconcile();   // what is asked for belongs to a home that may have changed
            else return await Send<T>(request, message);
        }
        catch (TimeoutException lost)
        {
            VXDebug.LogError(lost.Message);
            isUnsure = true;
            await Reconcile();
        }
        finally
        {
            done.SetResult();
        }
        return null;
    }

    /// <summary>Shows home and bag as the server has them. This answer comes after all that were late, so none of those is taken for another one.</summary>
    async Task Reconcile()
    {
        if (!await GetHomeInfo()) return;
        isUnsure = false;
        PlayerController.Instance.PlayerDataService.OnlineBag.Request(0, QmPlayerOnLineBagDataService.ReqHomeOther.None);
        if (!isOtherHome && HomeScene.Instance is { } home) await home.InitScene(homeInfo);
    }

    static async Task<T?> Call<T>(MSGID request, IMessage message) where T : class, IMessage
    {
        try
        {
            return await Send<T>(request, message);
        }
        catch (TimeoutException lost)
        {
            VXDebug.LogError(lost.Message);
            return null;
        }
    }

    static async Task<T?> Send<T>(MSGID request, IMessage message) where T : class, IMessage
    {
        var answer = await NetworkTalker.Instance.SendRpc((int)request, message, (int)request + 1);
        if (answer is { ErrorCode: 0, MsgData: T told }) return told;
        VXDebug.LogError($"[HomeService]request {request} was refused with {answer.ErrorCode}");
        return null;
    }
}
