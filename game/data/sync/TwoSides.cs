using Pb;

/// <summary>Whose progress goes on after a logon.</summary>
public enum kGoesOn { Both, Server, Computer, AsChosen }

/// <summary>Compares the progress of this computer with that of the server, by what both knew last.</summary>
/// <remarks>
/// Who plays on two computers, one of them without a connection, has two gardens that began as one. So has who plays on two while the
/// server comes back from a backup. Both then give the same numbers to different requests, but not in the same second.
/// <code>
/// other requests    gained here   gained there   what goes on
/// at the server
/// no                                             Both: the server hears what waits
/// yes               no                           Server
/// yes               yes           no             Computer
/// yes               yes           yes            AsChosen, by the player
/// </code>
/// Coins, stars and the level are what counts as gained, or spent: hearts come and go by themselves.
/// </remarks>
/// <param name="known">The header of the last request that both know.</param>
/// <param name="here">None when this computer has lost it.</param>
sealed class TwoSides(GameOfflineBaseInfo known, DataValidationQueue queue, GameOfflineUserBaseData? here, GameLogonRsp server)
{
    const int AllPassed = -1;

    public kGoesOn GoesOn => !HasOtherRequests ? kGoesOn.Both : !HasGainedHere ? kGoesOn.Server : HasGainedThere ? kGoesOn.AsChosen : kGoesOn.Computer;

    /// <summary>Older servers don't tell times: there only the numbers count.</summary>
    bool HasOtherRequests => server.SyncId > queue.syncId || server.ToldAt != 0 && TimeOf(server.SyncId) switch
    {
        { } time => time != server.ToldAt,
        null => known.SvrOccurTime != 0 && server.ToldAt > known.SvrOccurTime,   // else it is as it was earlier
    };

    uint? TimeOf(long request) => request == known.Syncid && known.SvrOccurTime != 0 ? known.SvrOccurTime : queue.Find(request)?.time;

    /// <summary>The server also lacks what it has lost, though nothing may wait for it.</summary>
    bool HasGainedHere => here is not null
        && (queue.Count > 0 && !IsKnown(here.Gold, here.Star, here.CurLevelId) || server.SyncId < queue.confirmedId || PlaceOf(here.CurLevelId) > PlaceOf(server.CurLevelId));

    bool HasGainedThere => !IsKnown(server.Dimond, server.Gold, server.CurLevelId);

    bool IsKnown(int coins, int stars, int level) => known.UserData is { } last && (last.Gold, last.Star, last.CurLevelId) == (coins, stars, level);

    static int PlaceOf(int level) => level == AllPassed ? int.MaxValue : GameHelper.GetMapIndexByID(level);
}
