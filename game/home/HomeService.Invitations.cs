using Pb;
using Protocol;
using VX.Core.QmCore.Data.TableHelper;
using tbl;

// Who invites the player.
public sealed partial class HomeService
{
    Task<GameJumpSceneRsp?>? asked;   // the server for somebody
    GameJumpSceneRsp? inviting;   // the player hasn't answered yet
    string refused = "";   // whom the player has just put off

    /// <summary>Somebody invites the player, who is asked whether they want to go there. Whoever says no is invited by somebody else, and later by the same one again.</summary>
    public async Task Invite()
    {
        var from = CurrentState;
        if (!CanGo || inviting is not null || asked is { IsCompleted: false }) return;
        asked = FindHost();
        var host = await asked;
        if (!CanGo || CurrentState != from || LevelManager.Instance.InSwitching || from == HomeState.None && !LevelManager.Instance.IsInGarden()) return;   // the player has gone on meanwhile
        if (host is null)
        {
            LuaService.Instance.FireEvent("OnVisitFailed");
            return;
        }
        inviting = host;
        var gift = GiftOf(host.Name);
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum("", "Free_Enter_Tips", new ButtonInfo(EventFreeOnEnterConfirm), new ButtonInfo(EventFreeRefused)) with
        {
            replacementMap = new() { ["name"] = host.Name, ["words"] = Hosts.NewsOf(host.Name)?.invitation ?? Hosts.PlanOf(host.Name), ["gift"] = gift.Words == "" ? "" : Texts.Of("Free_Enter_Gift").Replace("{thing}", gift.Words) },
            picture = gift.Picture,
        });
    }

    /// <summary>The picture of what waits for the player at the next home they visit; "" for nothing.</summary>
    public string Expected => GiftOf(Hosts.Next(refused)).Picture;

    /// <summary>What a host has for the way home: what is new, or else what they give today. Both are "" for who has had it.</summary>
    static (string Picture, string Words) GiftOf(string host)
    {
        if (TableRewardGroupUtility.Instance.Get(Hosts.NewsOf(host)?.present ?? Hosts.TreatOf(host)) is not { } gift || ItemBaseUtility.Instance.Get(gift.ItemIds[^1]) is not { } item) return ("", "");
        var also = gift.ItemIds.Count > 1 && ItemBaseUtility.Instance.Get(gift.ItemIds[0]) is { item_type: (int)ItemTableHelper.ItemType.ChestItem } chest ? " and a " + chest.name.ToLowerInvariant() : "";
        return (item.icon, item.name + also);
    }

    /// <summary>The player walks around in their own home.</summary>
    bool IsFree => CurrentState == HomeState.Normal && !isOtherHome;

    /// <summary>From the garden the way leads through the own home.</summary>
    bool CanGo => IsFree || CurrentState == HomeState.None;

    void OnRefused(GameEventArgs? arg)
    {
        Hosts.PutOff = refused = inviting?.Name ?? "";
        inviting = null;
        LuaService.Instance.FireEvent("OnVisitRefused");
    }

    /// <summary>The server lets all take turns, and doesn't know what the player has seen, so it is asked until it names who is next.</summary>
    async Task<GameJumpSceneRsp?> FindHost()
    {
        const int most = 12;   // requests, in case the server never names whom this game looks for
        var (host, other, wanted) = (default(GameJumpSceneRsp), default(GameJumpSceneRsp), Hosts.Next(refused));
        for (var i = 0; i < most; i++)
        {
            if (await Call<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq, new GameJumpSceneReq()) is not { } next) break;
            host = next;
            if (host.Name == wanted) return host;
            if (host.Name != refused && host.Name != Hosts.Last) other ??= host;
        }
        return other ?? host;
    }
}
