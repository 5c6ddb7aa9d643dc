/*
 * Reads the piece table once and gives LevelPicture, BoardPicture and BoardCheck overloads that
 * pass it on, so that a test can leave the table out.
 */
using MatchCore;

namespace Tests.Match;

/// <summary>The kinds of the game, with which the boards of all tests are made.</summary>
static class StandardKinds
{
    public static readonly byte[] File = System.IO.File.ReadAllBytes(Path.Combine((string)AppContext.GetData("Tansy.Content")!, "tables", "PieceTable.bytes"));

    /// <summary>
    /// Static fields are set in the order of the text: File must stand above, or Read would get
    /// null.
    /// </summary>
    public static readonly KindTable Table = KindTable.Read(File).WithMorePoints();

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
