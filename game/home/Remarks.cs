using tbl;

/// <summary>What hosts say about things: another word each time, also where somebody else has the same thing.</summary>
static class Remarks
{
    const string Between = " / ";   // several words in one text

    /// <summary>How often the player has heard of a thing as a guest, or touched it while something else was spoken of.</summary>
    public static int Heard(int item) => Count(Note(item)) + Count(Untold(item));

    /// <summary>The player has touched it, and keeps what there is to hear of it for later.</summary>
    public static void Pass(int item) => PlayerNotesExport.Set(Untold(item), (Count(Untold(item)) + 1).ToString());

    /// <summary>First come the words that the thing itself has, then those of the texts.</summary>
    public static string Next(int item) => Next(item, Note(item));

    /// <summary>What the player's character says to it at home. Hosts may say the same.</summary>
    public static string Own(int item) => Next(item, "Said_" + item);

    static string Next(int item, string note)
    {
        if (ItemBaseUtility.Instance.Get(item) is not { } thing) return "";
        var key = "Thing_" + thing.icon;
        return InTurn(note, Texts.Of(key) is var more && more != key ? [thing.item_des, .. more.Split(Between)] : [thing.item_des]);
    }

    /// <summary>The next of the words that a text has; "" without such a text.</summary>
    public static string Next(string key) => All(key) is { Length: > 0 } words ? InTurn("Heard_" + key, words) : "";

    /// <summary>A text has words that the player hasn't heard yet.</summary>
    public static bool HasNews(string key) => Count("Heard_" + key) < All(key).Length;

    public static string[] All(string key) => Texts.Of(key) is var words && words != key ? words.Split(Between) : [];

    static string InTurn(string note, string[] words)
    {
        var heard = Count(note);
        PlayerNotesExport.Set(note, (heard + 1).ToString());
        return words[heard % words.Length];
    }

    static int Count(string note) => int.Parse(PlayerNotesExport.Get(note, "0"));

    static string Note(int item) => "Heard_" + item;

    static string Untold(int item) => "Passed_" + item;
}
