using tbl;

/// <summary>What hosts say about things: another word each time, also where somebody else has the same thing.</summary>
static class Remarks
{
    /// <summary>How often the player has heard of a thing as a guest.</summary>
    public static int Heard(int item) => int.Parse(PlayerNotesExport.Get(Note(item), "0"));

    /// <summary>First come the words that the thing itself has, then those of the texts.</summary>
    public static string Next(int item)
    {
        if (ItemBaseUtility.Instance.Get(item) is not { } thing) return "";
        var (key, heard) = ("Thing_" + thing.icon, Heard(item));
        PlayerNotesExport.Set(Note(item), (heard + 1).ToString());
        string[] words = Texts.Of(key) is var more && more != key ? [thing.item_des, .. more.Split(" / ")] : [thing.item_des];
        return words[heard % words.Length];
    }

    static string Note(int item) => "Heard_" + item;
}
