using Pb;
using Protocol;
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
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum("", "Free_Enter_Tips", new ButtonInfo(EventFreeOnEnterConfirm), new ButtonInfo(EventFreeRefused)) with
        {
            replacementMap = new() { ["name"] = host.Name, ["words"] = news?.invitation ?? Hosts.Find(host.Name)?.usual ?? "" },
            picture = PictureOf(news ?? (Hosts.HaveTreat ? null : Hosts.ShownBy(host.Name))),
        });
    }

    /// <summary>The picture of what the player will be shown at the next home they visit, or else of the treat that waits there today; "" without either.</summary>
    public string Expected => Hosts.Next(refused) is { } host ? PictureOf(Hosts.NewsOf(host)) : Hosts.HaveTreat ? PictureOf(null) : "";

    /// <summary>What a host has to show, or else the treat.</summary>
    static string PictureOf(TableHomeOf? shown) =>
        ItemBaseUtility.Instance.Get(shown?.pieces[^1].item ?? TableRewardGroupUtility.Instance.Get(Hosts.Treat)!.ItemIds[0])?.icon ?? "";

    /// <summary>The player walks around in their own home.</summary>
    bool IsFree => CurrentState == HomeState.Normal && !isOtherHome;

    void OnRefused(GameEventArgs? arg)
    {
        Hosts.PutOff = refused = inviting?.Name ?? "";
        inviting = null;
    }

    /// <summary>The server lets all take turns, and doesn't know what the player has seen, so it is asked until it names who is next.</summary>
    async Task<GameJumpSceneRsp?> FindHost()
    {
        const int most = 12;   // requests, in case the server never names whom this game looks for
        var (host, wanted) = (default(GameJumpSceneRsp), Hosts.Next(refused));
        for (var i = 0; i < most; i++)
        {
            if (await Call<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq, new GameJumpSceneReq()) is not { } next) break;
            host = next;
            if (wanted is null ? host.Name != refused && host.Name != Hosts.Last : host.Name == wanted) break;
        }
        return host;
    }
}
