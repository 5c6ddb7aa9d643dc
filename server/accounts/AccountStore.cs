using Server.Players;

namespace Server.Accounts;

/// <summary>Knows who plays: by the device, or by an account and its secret.</summary>
/// <param name="trusting">Accounts named without a secret count too, so that developers can change between them.</param>
sealed class AccountStore(Database data, PlayerStore players, bool trusting)
{
    const int MostReplaced = 100_000;   // tokens; many more than there are games that could still bring theirs

    /// <summary>Opens an account that no player has yet.</summary>
    public async Task<(string Account, string Secret)> Open()
    {
        var (account, secret) = (Secret.New()[..16], Secret.New());
        await data.Transact(() => data.Run("INSERT INTO accounts (id, secret) VALUES ($0, $1)", account, Secret.Hash(secret)));
        return (account, secret);
    }

    /// <summary>Gives an account a new secret, after which the old one is worth nothing. One that got lost with this server's data is opened again.</summary>
    public async Task<(string Account, string Secret)> Renew(string account)
    {
        var secret = Secret.New();
        await data.Transact(() => data.Run("INSERT INTO accounts (id, secret) VALUES ($0, $1) ON CONFLICT (id) DO UPDATE SET secret = $1", account, Secret.Hash(secret)));
        return (account, secret);
    }

    /// <summary>
    /// Lets a player in with a new token, after which older ones are worth nothing: two games that went on with one player
    /// would each undo what the other did. Who is new becomes a player, if one more may begin. Null for a wrong secret.
    /// </summary>
    public Task<Entry?> Enter(string device, string account, string secret, Func<bool> mayBegin) => data.Transact<Entry?>(() =>
    {
        var own = device == "" ? null : data.Row("SELECT player FROM devices WHERE device = $0", Secret.Hash(device))?[0] as long?;
        long player;
        if (account != "" && (secret != "" || trusting))
        {
            if (!Knows(account, secret)) return null;
            if (PlayerOf(account) is { } known) player = known;
            else if (mayBegin()) player = Link(account, players.Add());
            else return null;
        }
        else if (own is { } returning) player = returning;
        else if (device == "" || !mayBegin()) return null;
        else
        {
            player = players.Add();
            own = player;
            data.Run("INSERT INTO devices (device, player) VALUES ($0, $1)", Secret.Hash(device), player);
        }

        var token = Secret.New();
        data.Run("INSERT INTO replaced (token) SELECT token FROM players WHERE id = $0 AND token IS NOT NULL", player);
        data.Run("DELETE FROM replaced WHERE id <= (SELECT max(id) FROM replaced) - $0", MostReplaced);
        data.Run("UPDATE players SET token = $1 WHERE id = $0", player, Secret.Hash(token));
        return new(player, token, own ?? player, data.Row("SELECT 1 FROM accounts WHERE player = $0", player) is not null);
    });

    /// <summary>Whether the token is worth nothing because the player has entered again since.</summary>
    public bool HasReplaced(byte[] token) => data.Look("SELECT 1 FROM replaced WHERE token = $0", token) is not null;

    /// <summary>Gives a player an account to enter with on other devices.</summary>
    public Task<LinkStatus> Link(long player, string account, string secret) => data.Transact(() =>
    {
        if (account == "" || !Knows(account, secret)) return LinkStatus.WrongSecret;
        if (PlayerOf(account) is { } other) return other == player ? LinkStatus.Linked : LinkStatus.Taken;
        Link(account, player);
        return LinkStatus.Linked;
    });

    bool Knows(string account, string secret)
    {
        if (trusting && secret == "") return data.Run("INSERT OR IGNORE INTO accounts (id, secret) VALUES ($0, $1)", account, Secret.Hash(Secret.New())) >= 0;
        return data.Row("SELECT 1 FROM accounts WHERE id = $0 AND secret = $1", account, Secret.Hash(secret)) is not null;
    }

    long? PlayerOf(string account) => data.Row("SELECT player FROM accounts WHERE id = $0", account)?[0] as long?;

    long Link(string account, long player)
    {
        data.Run("UPDATE accounts SET player = $1 WHERE id = $0", account, player);
        return player;
    }
}

/// <summary>A player who was let in.</summary>
/// <param name="device">The player who enters from this device without an account.</param>
sealed class Entry(long player, string token, long device, bool linked)
{
    public long Player => player;
    public string Token => token;
    public long Device => device;
    public bool Linked => linked;
}

/// <summary>How linking an account ended. The numbers are the game's.</summary>
enum LinkStatus { Linked = 1, Taken = 3, WrongSecret = 4 }
