namespace MatchCore;

/// <summary>All kinds of board objects, numbered from 1 so that a board can name them in two bytes.</summary>
public sealed class KindTable
{
    readonly PieceKind[] kinds;
    readonly Dictionary<int, short> numbers = [];
    readonly int[] crashIds;

    /// <summary>Match key of each kind by number: 0 for none, else counted from 1 in the order of the crash ids.</summary>
    internal readonly byte[] Keys;

    public KindTable(IEnumerable<PieceKind> rows)
    {
        kinds = [new PieceKind(0, Layer.None, Trait.None), .. rows];
        for (var number = 1; number < kinds.Length; number++) numbers.Add(kinds[number].Id, (short)number);

        var crashIds = kinds.Select(kind => kind.CrashId).Where(id => id != 0).Distinct().Order().ToList();
        this.crashIds = [0, .. crashIds];
        Keys = [.. kinds.Select(kind => (byte)(crashIds.IndexOf(kind.CrashId) + 1))];
        KeyCount = crashIds.Count;
    }

    /// <summary>The crash id that a match key stands for.</summary>
    internal int CrashId(byte key) => crashIds[key];

    public PieceKind this[short number] => kinds[number];

    public int Count => kinds.Length;

    public int KeyCount { get; }

    /// <summary>0 for an id without a row.</summary>
    public short Number(int id) => numbers.GetValueOrDefault(id);

    /// <summary>The rows of a piece table file.</summary>
    public static KindTable Read(ReadOnlySpan<byte> table)
    {
        var rows = new List<PieceKind>();
        var reader = new WireReader(table);
        while (reader.Next(out var tag))
        {
            if (tag == 1) rows.Add(PieceKind.Read(reader.Bytes()));
            else reader.Skip();
        }
        return new KindTable(rows);
    }
}
