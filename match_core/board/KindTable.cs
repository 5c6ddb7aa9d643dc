namespace MatchCore;

/// <summary>All kinds of board objects, numbered from 1 so that a board can name them in two bytes.</summary>
public sealed class KindTable
{
    readonly PieceKind[] kinds;
    readonly Dictionary<int, short> numbers = [];
    readonly Dictionary<string, PieceKind[]> byName;
    readonly int[] crashIds;

    /// <summary>Match key of each kind by number: 0 for none, else counted from 1 in the order of the crash ids.</summary>
    internal readonly byte[] Keys;

    public KindTable(IEnumerable<PieceKind> rows)
    {
        kinds = [new PieceKind(0, Layer.None, Trait.None), .. rows];
        for (var number = 1; number < kinds.Length; number++) numbers.Add(kinds[number].Id, (short)number);
        byName = kinds.Where(static kind => kind.Layer >= Layer.Floor).GroupBy(static kind => kind.Name).ToDictionary(static group => group.Key, static group => group.ToArray());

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

    public PieceKind Of(int id) => kinds[Number(id)];

    /// <summary>The kinds that share a name, in the order in which they are counted.</summary>
    public PieceKind[] Named(string name) => byName.GetValueOrDefault(name, []);

    /// <summary>The same kinds with up to five points each. The game has no pictures for so many; the rules can be tried with them.</summary>
    public KindTable WithMorePoints() => new(kinds.Skip(1).Concat(
        from strongest in kinds
        where strongest.Points > 1 && Named(strongest.Name) is [_, .., var last] && last == strongest
        from more in Enumerable.Range(1, Math.Max(0, 5 - strongest.Points)).TakeWhile(more => Number(strongest.Id + more) == 0)
        select strongest with { Id = strongest.Id + more, Points = strongest.Points + more }));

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
