using MatchCore;

/// <summary>The kinds of the game's piece table, as the last build has left it.</summary>
static class Kinds
{
    static KindTable? table;

    public static KindTable Table => table ??= KindTable.Read(File.ReadAllBytes(Path.Combine((string)AppContext.GetData("Tansy.Content")!, "tables/PieceTable.bytes"))).WithMorePoints();
}
