using Pb;

/// <summary>Whose progress goes on after a logon.</summary>
public enum kGoesOn { Both, Server, Computer, AsChosen }

/// <summary>Compares the progress of this computer with that of the server, by what both knew last.</summary>
/// <remarks>
/// Who plays on two computers, one of them without a connection, has two gardens that began as one. So has who plays on two while the
/// server comes back from a backup. Both then give the same numbers to different requests, but not in the same second.
/// <code>
/// elsewhere   gained here   gained there   what goes on
/// no                                       Both: the server hears what waits
/// yes         no                           Server
/// yes         yes           no             Computer: the same, and then it has the rest from the server
/// yes         yes           yes            AsChosen, by the player
/// </code>
/// Coins, stars and the level are what counts as gained, or spent: hearts come and go by themselves.
/// </remarks>
/// <param name="known">The header of the last request that both know.</param>
/// <param name="here">None when this computer has lost it.</param>
sealed class TwoSides(GameOfflineBaseInfo known, DataValidationQueue queue, GameOfflineUserBaseData? here, GameLogonRsp server)
{
    const int AllPassed = -1;

    public kGoesOn GoesOn => !HasPlayedElsewhere ? kGoesOn.Both : !HasGainedHere ? kGoesOn.Server : HasGainedThere ? kGoesOn.AsChosen : kGoesOn.Computer;

    /// <summary>Whether the server's last request is none of ours. Older servers don't tell times: there only the numbers count.</summary>
    bool HasPlayedElsewhere => server.SyncId > queue.syncId || server.ToldAt != 0 && TimeOf(server.SyncId) switch
    {
        { } time => time != server.ToldAt,
        null => known.SvrOccurTime != 0 && server.ToldAt > known.SvrOccurTime,   // else it is as it was earlier
    };

    uint? TimeOf(long request) => request == known.Syncid && known.SvrOccurTime != 0 ? known.SvrOccurTime : queue.Find(request)?.time;

    /// <summary>What the server has lost counts, too, though nothing waits for it: levels never become fewer.</summary>
    bool HasGainedHere => here is not null && (server.SyncId < queue.confirmedId || PlaceOf(here.CurLevelId) > PlaceOf(server.CurLevelId)
        || queue.Count > 0 && !IsSame(here, known.UserData) && !IsSame(here, There));

    bool HasGainedThere => !IsSame(There, known.UserData);

    GameOfflineUserBaseData There => BalancesOf(server);

    /// <summary>As requests tell them: the message of the logon is older, and has other names.</summary>
    public static GameOfflineUserBaseData BalancesOf(GameLogonRsp server) => new() { Gold = server.Dimond, Star = server.Gold, CurLevelId = server.CurLevelId };

    static bool IsSame(GameOfflineUserBaseData one, GameOfflineUserBaseData? other) => (one.Gold, one.Star, one.CurLevelId) == (other?.Gold, other?.Star, other?.CurLevelId);

    static int PlaceOf(int level) => level == AllPassed ? int.MaxValue : GameHelper.GetMapIndexByID(level);
}
