using tbl;

/// <summary>The people who can be visited. Their homes grow while the player goes on, and each time they have something to tell and to give.</summary>
public static class Hosts
{
    static IEnumerable<TableHomeOf> Rows => TableHomeOfUtility.Instance.Data.Values.Where(static row => !string.IsNullOrEmpty(row.owner) && (row.since == 0 || GameLevelExport.MapIscomplete(row.since, is_level_id: false)));

    /// <summary>Somebody has something new.</summary>
    public static bool HaveNews => Rows.Any(static row => NewsOf(row.owner) is not null);

    /// <summary>What somebody has told and given so far, and what comes next; none when the player knows all.</summary>
    public static TableHomeOf? NewsOf(string host) => Rows.Where(row => row.owner == host).ElementAtOrDefault(Given(host));

    /// <summary>The home as it was first; none for somebody whom only the server knows.</summary>
    public static TableHomeOf? Find(string host) => TableHomeOfUtility.Instance.Data.Values.FirstOrDefault(row => row.owner == host);

    static string Note(string host) => "Presents_" + host;

    static int Given(string host) => int.TryParse(PlayerNotesExport.Get(Note(host), ""), out var count) ? count : 0;

    /// <summary>The player has what was new there.</summary>
    public static void Give(string host) => PlayerNotesExport.Set(Note(host), (Given(host) + 1).ToString());
}
