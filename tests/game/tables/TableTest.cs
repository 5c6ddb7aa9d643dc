using System.Text;
using QmCore.Data;
using Tests.Engine;

namespace Tests.Game.Tables;

/// <summary>A test that serves table files itself.</summary>
public abstract class TableTest : WorldTest
{
    protected readonly Dictionary<string, byte[]?> Files = [];
    protected readonly List<string> Reads = [];

    protected TableTest() => QmTableConst.InitLoader(path =>
    {
        Reads.Add(path);
        return Files.TryGetValue(path["DataTables/".Length..], out var bytes) ? bytes : throw new FileNotFoundException(path);
    });

    /// <summary>"32 0E" and texts in quotes, without which a row is hard to read.</summary>
    protected static byte[] Bytes(string text)
    {
        var bytes = new List<byte>();
        foreach (var part in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            bytes.AddRange(part[0] == '"' ? Encoding.UTF8.GetBytes(part.Trim('"')) : Convert.FromHexString(part));
        return [.. bytes];
    }
}
