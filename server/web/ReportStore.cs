namespace Server.Web;

/// <summary>The latest reports of how the game is played and where it fails.</summary>
sealed class ReportStore(Database data)
{
    const int Kept = 20_000, Longest = 4000;

    public Task Add(string kind, string player, string key, string value) => data.Transact(() =>
    {
        data.Run("INSERT INTO reports (time, kind, player, key, value) VALUES (unixepoch(), $0, $1, $2, $3)", kind, Cut(player), Cut(key), Cut(value));
        return data.Run($"DELETE FROM reports WHERE id <= last_insert_rowid() - {Kept}");
    });

    static string Cut(string text) => text.Length > Longest ? text[..Longest] : text;
}
