using Pb;
using Protocol;
using tbl;

// Who invites the player.
public sealed partial class HomeService
{
    Task<GameJumpSceneRsp?>? asked;   // the server for somebody
    GameJumpSceneRsp? inviting;   // the player hasn't answered yet
    string refused = "";   // the last one whom the player didn't want to visit

    /// <summary>Somebody invites the player, who is asked whether they want to go there. Whoever says no is invited by somebody else the next time.</summary>
    public async Task Invite()
    {
        if (!IsFree || inviting is not null || asked is { IsCompleted: false }) return;
        asked = FindHost();
        var host = await asked;
        if (!IsFree) return;   // the player has gone on meanwhile
        if (host is null)
        {
            LuaService.Instance.FireEvent("OnVisitFailed");
            return;
        }
        inviting = host;
        var news = Hosts.NewsOf(host.Name);
        var about = news ?? Hosts.Find(host.Name);
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum("", "Free_Enter_Tips", new ButtonInfo(EventFreeOnEnterConfirm), new ButtonInfo(EventFreeRefused)) with
        {
            replacementMap = new() { ["name"] = host.Name, ["words"] = news?.invitation ?? about?.usual ?? "" },
            picture = about?.pieces is [.., var newest] ? ItemBaseUtility.Instance.Get(newest.item)?.icon : null,
        });
    }

    /// <summary>The player walks around in their own home.</summary>
    bool IsFree => CurrentState == HomeState.Normal && !isOtherHome;

    void OnRefused(GameEventArgs? arg) => (refused, inviting) = (inviting?.Name ?? "", null);

    /// <summary>The server lets all take turns, and doesn't know what the player has seen: who has something new invites first, and who was just refused only when nobody else does.</summary>
    async Task<GameJumpSceneRsp?> FindHost()
    {
        const int most = 12;   // requests, in case the server never names whom this game looks for
        GameJumpSceneRsp? host = null;
        for (var i = 0; i < most; i++)
        {
            if (await Call<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq, new GameJumpSceneReq()) is not { } next) break;
            host = next;
            if (host.Name != refused && (Hosts.NewsOf(host.Name) is not null || !Hosts.WithNews.Any(name => name != refused))) break;
        }
        return host;
    }
}
