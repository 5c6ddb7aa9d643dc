using Pb;
using tbl;

/// <summary>The people who can be visited. Their homes grow while the player goes on, and each time they have something to tell and to give.</summary>
public static class Hosts
{
    static IEnumerable<TableHomeOf> Rows => TableHomeOfUtility.Instance.Data.Values.Where(static row => !string.IsNullOrEmpty(row.owner) && (row.since == 0 || GameLevelExport.MapIscomplete(row.since, is_level_id: false)));

    /// <summary>Who has something new; some are named several times. Whom the player has just visited can wait until they have been somewhere else, and so can who plans the same game.</summary>
    public static IEnumerable<string> WithNews => Rows.Select(static row => row.owner).Where(static host => host != Last && RestOf(host) > 0 && NewsOf(host) is not null);

    /// <summary>What somebody has told and given so far, and what comes next; none when the player knows all.</summary>
    public static TableHomeOf? NewsOf(string host) => Rows.Where(row => row.owner == host).ElementAtOrDefault(Given(host));

    /// <summary>What a guest is invited to see: what is new, or else what the player has heard least of. None from somebody whom only the server knows.</summary>
    public static TableHomeOf? ShownBy(string host) => NewsOf(host) ?? Rows.Where(row => row.owner == host).MinBy(static row => Remarks.Heard(row.pieces[^1].item));

    /// <summary>The home as it was first; none for somebody whom only the server knows.</summary>
    public static TableHomeOf? Find(string host) => TableHomeOfUtility.Instance.Data.Values.FirstOrDefault(row => row.owner == host);

    /// <summary>A guest finds the home as its owner tells of it: what they haven't told yet isn't there. A piece on the first cell of another has taken its place, and the owner has dressed for the day.</summary>
    public static void Arrange(GameJumpSceneRsp home)
    {
        var told = Rows.Where(row => row.owner == home.Name).Take(Given(home.Name) + 1).ToList();
        if (told.Count == 0) return;
        var pieces = home.Builds.Take(told.Sum(static row => row.pieces.Count)).ToList();
        home.Builds.Clear();
        foreach (var piece in pieces)
            if (home.Builds.FirstOrDefault(old => (old.CoordinateX, old.CoordinateY, old.ParentIndex) == (piece.CoordinateX, piece.CoordinateY, piece.ParentIndex)) is { } old) (old.Itemid, old.Rotation) = (piece.Itemid, piece.Rotation);
            else home.Builds.Add(piece);
        home.Grade = told[^1].grade;
        if (home.Items is not [var outfit, ..] || told.FindLast(static row => row.clothes.Count > 0) is not { clothes: var worn }) return;
        outfit.Data.Clear();
        outfit.Data.Add(worn.Select(static cloth => new GameClothData { CId = cloth }));
    }

    /// <summary>Who invites next: whose game the player has left before its end, then whom they have put off, or else, of those with something new, whose game the player hasn't had for the longest time. When nobody has, it is who still gives something today, and there the same.</summary>
    /// <param name="refused">Who has just been put off, and doesn't ask again at once unless nobody else does.</param>
    public static string Next(string refused) =>
        PlayerNotesExport.Get(Unfinished, "") is { Length: > 0 } left && left != refused ? left
        : WithNews.OrderBy(host => host == refused).ThenByDescending(static host => host == PutOff).ThenByDescending(RestOf).ThenBy(static host => NewsOf(host)!.id).FirstOrDefault()
        ?? Rows.Select(static row => row.owner).Distinct().OrderBy(static host => host == Last).ThenBy(static host => RestOf(host) == 0).ThenBy(host => host == refused).ThenByDescending(CanGive).ThenByDescending(RestOf).ThenBy(Visits).First();

    const string Unfinished = "Unfinished";   // a note: who has a game for the player to go on with

    /// <summary>The player has gone home in the middle of a game: as long as that brings something, the same host invites them again, and to the same one.</summary>
    public static void Resume(string host)
    {
        if (NewsOf(host) is null && TreatOf(host) == 0) return;
        PlayerNotesExport.Set(Unfinished, host);
        PlayerNotesExport.Set("Plan_" + host, PlayerNotesExport.Get(Playing, "0"));
    }

    /// <summary>Whom the player has visited last.</summary>
    public static string Last
    {
        get => PlayerNotesExport.Get("Visited", "");
        set => PlayerNotesExport.Set("Visited", value);
    }

    /// <summary>Whom the player didn't want to visit yet.</summary>
    public static string PutOff
    {
        get => PlayerNotesExport.Get("PutOff", "");
        set => PlayerNotesExport.Set("PutOff", value);
    }

    /// <summary>What a host without news gives today: the first one a treat, each of the others a smaller one; 0 for who has given already, and from somebody whom only the server knows.</summary>
    public static int TreatOf(string host) => Find(host) is not { treats: [var first, var other] } ? 0 : !IsToday("Treat") ? first : CanGive(host) ? other : 0;

    /// <summary>What a host will have for the player at the next visit: what is new, or a thing of their own while that is still levels away.</summary>
    public static string KeptBy(string host)
    {
        var news = NewsOf(host);
        var gift = TableRewardGroupUtility.Instance.Get(news?.present ?? Find(host)?.treats.FirstOrDefault() ?? 0);
        if (ItemBaseUtility.Instance.Get(gift?.ItemIds[^1] ?? 0) is not { } thing) return "";
        return news is null ? Texts.Of("Home_Kept_Treat").Replace("{thing}", thing.name) : thing.name;
    }

    /// <summary>Whether a visit there still brings something today.</summary>
    static bool CanGive(string host) => !IsToday("Treat_" + host);

    /// <summary>The player has it.</summary>
    public static void GiveTreat(string host)
    {
        foreach (var note in (string[])["Treat", "Treat_" + host]) PlayerNotesExport.Set(note, Today);
    }

    static bool IsToday(string note) => PlayerNotesExport.Get(note, "") == Today;

    static string Today => TimeUtil.Now.ToString("yyyyMMdd");

    /// <summary>How often the player has been there.</summary>
    static int Visits(string host) => int.TryParse(PlayerNotesExport.Get("Visits_" + host, ""), out var count) ? count : Given(host);

    /// <summary>The player comes there once more, and does what the host has planned. For the next time that is something else, and, if possible, nothing that others plan.</summary>
    public static Pastime Visit(string host)
    {
        var (now, planned) = (Planned(host), Rows.Select(static row => row.owner).Distinct().Select(static owner => Planned(owner).Kind).ToList());
        var next = Pastime.After(host, Plan(host)).MinBy(plan => planned.Count(kind => kind == Pastime.Of(host, plan).Kind));
        PlayerNotesExport.Set(Unfinished, "");
        PlayerNotesExport.Set(Playing, Plan(host).ToString());
        PlayerNotesExport.Set("Visits_" + host, (Visits(host) + 1).ToString());
        PlayerNotesExport.Set("Plan_" + host, next.ToString());
        PlayerNotesExport.Set("Played", string.Join(' ', Played.Prepend(now.Kind).Take(Remembered)));
        return now;
    }

    const int Remembered = 3;   // games
    const string Playing = "Playing";   // a note: the plan of the present visit

    /// <summary>The kinds of what the player has done at the last visits, the latest first.</summary>
    static string[] Played => PlayerNotesExport.Get("Played", "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>How many other games the player has had since one like that which the host plans: 0 when it was the last one.</summary>
    static int RestOf(string host) => Array.IndexOf(Played, Planned(host).Kind) is >= 0 and var since ? since : Remembered;

    static int Plan(string host) => int.Parse(PlayerNotesExport.Get("Plan_" + host, Visits(host).ToString()));

    static Pastime Planned(string host) => Pastime.Of(host, Plan(host));

    /// <summary>What there will be to do at the next visit, in the host's words; "" from somebody whom only the server knows.</summary>
    public static string PlanOf(string host) => Find(host) is null ? "" : Texts.Of(Planned(host).Words + "_Plan");

    static string Note(string host) => "Present_" + host;

    /// <summary>How many presents the player has from somebody. The first used to be noted as "taken".</summary>
    static int Given(string host) => int.TryParse(PlayerNotesExport.Get(Note(host), "0"), out var count) ? count : 1;

    /// <summary>The player has what was new there.</summary>
    public static void Give(string host) => PlayerNotesExport.Set(Note(host), (Given(host) + 1).ToString());
}
