using tbl;

/// <summary>What hosts say about their guest, each in their own words: what stands there or the player liked the last time, what they wear, what stands in their own home, and how far they have come.</summary>
static class SmallTalk
{
    static readonly (string Topic, Func<string> Thing)[] Topics = [("Wears", Worn), ("Home", Finest), ("Won", Won)];

    static string Note(string host) => "Liked_" + host;

    /// <summary>The guest has touched a thing, and the host will remember it.</summary>
    public static void Remember(string host, int item) => PlayerNotesExport.Set(Note(host), item.ToString());

    /// <summary>For who comes in: a guest who has been there before is known.</summary>
    /// <param name="shown">The item beside which the host receives them; 0 where the word is about what they liked the last time.</param>
    public static string Hello(string host, int shown)
    {
        var liked = int.Parse(PlayerNotesExport.Get(Note(host), "0"));
        return liked == 0 ? Next(host) : Say(host, "Again", NameOf(shown != 0 ? shown : liked));
    }

    /// <summary>Another word about the guest; "" from somebody who has none.</summary>
    public static string Next(string host)
    {
        const string note = "Topic";   // of all hosts: the next one speaks of something else
        var turn = int.Parse(PlayerNotesExport.Get(note, "0")) % Topics.Length;
        PlayerNotesExport.Set(note, (turn + 1).ToString());
        return Say(host, Topics[turn].Topic, Topics[turn].Thing());
    }

    static string Say(string host, string topic, string thing) => thing == "" ? "" : Remarks.Next($"Host_{host}_{topic}").Replace("{thing}", thing);

    static string NameOf(int item) => ItemBaseUtility.Instance.Get(item)?.name ?? "";

    /// <summary>The hat, or else what is below it.</summary>
    static string Worn()
    {
        const int hats = 111;
        var outfit = MakeUpService.Instance.GetMakeUpData(MakeUpService.GetMainNPCId());
        return (ClothingConfigUtility.Instance.Get(outfit.hair) is { type: hats } hat ? hat : ClothingConfigUtility.Instance.Get(outfit.topBody))?.clothingName ?? "";
    }

    static string Finest() => NameOf(HomeService.Instance.homeInfo.Builds.MaxBy(static piece => FreeBuildFurnitureUtility.Instance.Get(HomeScene.FurnitureOf(piece.Itemid))?.popularity ?? 0)?.Itemid ?? 0);

    static string Won() => GameLevelExport.GetReachedIndex() is > 1 and var next ? (next - 1).ToString() : "";
}
