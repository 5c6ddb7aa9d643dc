using Server.Accounts;

namespace Server.Web;

/// <summary>The latest reports of how the game is played and where it fails.</summary>
sealed class ReportStore(Database data)
{
    const int Kept = 20_000, Longest = 4000;

    /// <param name="sender">A player's number. Anything else may open somebody's garden, and is kept as a hash.</param>
    public Task Add(string kind, string sender, string key, string value) => data.Transact(() =>
    {
        var player = long.TryParse(sender, out _) ? sender : Convert.ToHexStringLower(Secret.Hash(sender));
        data.Run("INSERT INTO reports (time, kind, player, key, value) VALUES (unixepoch(), $0, $1, $2, $3)", kind, player, Cut(key), Cut(value));
        return data.Run($"DELETE FROM reports WHERE id <= last_insert_rowid() - {Kept}");
    });

    static string Cut(string text) => text.Length > Longest ? text[..Longest] : text;
}
