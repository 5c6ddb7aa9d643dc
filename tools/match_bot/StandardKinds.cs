using MatchCore;

/// <summary>The kinds of the game, as the last build has left them: levels and boards of tools and tests are made of these.</summary>
static class StandardKinds
{
    public static readonly byte[] Bytes = File.ReadAllBytes(Path.Combine((string)AppContext.GetData("Tansy.Content")!, "tables", "PieceTable.bytes"));

    public static readonly KindTable Table = KindTable.Read(Bytes).WithMorePoints();

    extension(LevelPicture)
    {
        public static MapRow Read(string file, string text) => LevelPicture.Read(file, text, Table);
        public static MapRow Load(string path) => LevelPicture.Load(path, Table);
    }

    extension(BoardPicture)
    {
        public static MapRow Read(string text) => BoardPicture.Read(text, Table);
    }

    extension(BoardCheck)
    {
        public static List<string> Run(string line) => BoardCheck.Run(line, Table);
    }
}
