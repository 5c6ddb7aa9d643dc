using Core;

/// <summary>Keeps apart what players have at different servers. Each is known by its own id, wherever it moves and however its address is written.</summary>
/// <remarks>
/// While a server can't be reached, it is taken for the one that was last behind its address, and behind a new address for that of
/// whoever played last. Should another one answer later, what was played until then waits for the first.
/// </remarks>
public static class KnownServers
{
    const string IdKey = "ServerAt ", NameKey = "ServerName ";

    /// <summary>Of the list of servers that a setting names; empty while players use the game's own server.</summary>
    public static string Address => GameConfig.Setting("ServerList_Outside");

    /// <summary>Players of different servers may have the same number, and a folder each all the same. The game's own server needs no name.</summary>
    public static string At(string id) => Current is var server && server == "" ? id : $"{id}@{server}";

    static string Current
    {
        get
        {
            if (Address == "") return "";
            if (Preferences.GetString(IdKey + Address) is { Length: > 0 } id) return NameOf(id);
            return PlayerFolder.LastPlayer.Split('@') is [_, var last] ? last : "";
        }
    }

    static string NameOf(string id) => Preferences.GetString(NameKey + id, id);

    /// <summary>The server behind the address has let a player in.</summary>
    /// <param name="id">Empty from older servers: they are taken for the one that was there before.</param>
    /// <param name="player">Their number there.</param>
    /// <param name="known">How many of their requests it knows.</param>
    public static void Meet(string id, ulong player, long known)
    {
        if (Address == "") return;
        if (id == "") id = Preferences.GetString(IdKey + Address, Address);
        else
        {
            if (!Preferences.Has(NameKey + id)) Preferences.SetString(NameKey + id, FormerName(player, known) ?? id);
            foreach (var name in new[] { Address, NameOf(id) }) Preferences.SetString(NameKey + name, name);   // nobody else's from now on
        }
        Preferences.SetString(IdKey + Address, id);
    }

    /// <summary>Older games named all that belongs to a server after its address, which may have changed since.</summary>
    static string? FormerName(ulong player, long known)
    {
        if (!Preferences.Has(NameKey + Address) && PlayerFolder.IsAny($"@{Address}")) return Address;
        var last = PlayerFolder.LastPlayer;
        return last.Split('@') is [var number, var address] && number == player.ToString() && address.Contains(':')   // no id does
            && !Preferences.Has(NameKey + address) && PlayerFolder.Fits(last, known) ? address : null;
    }
}
