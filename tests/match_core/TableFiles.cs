/*
 * Turns a MapRow into the bytes of a map table with one row and hands them, beside the piece
 * table, to the native core through a loader callback. Install gets the bytes from Maps, registers
 * the loader and then asks for the reload; Maps leaves entries of two numbers to Pair.
 */
using MatchCore;
using Xunit;

namespace Tests.Match;

/// <summary>Writes the map table as the content build does, and has the core read them.</summary>
static class TableFiles
{
    public static void Install(MapRow map)
    {
        var files = new Dictionary<string, byte[]> { ["MapTable"] = Maps(map), ["PieceTable"] = StandardKinds.Bytes };
        NativeCore.qm_core_context_configure_init();
        // Tables are asked for by name. The buffer is first brought to the length of the table,
        // and the copy goes to what the resize returned. A name that is not in files leaves the
        // buffer as it was and gives 0 too.
        NativeCore.qm_core_context_configure_set_loader((buffer, name, _) =>
        {
            if (files.TryGetValue(name, out var bytes)) NativeCore.qm_core_context_configure_memcpy(NativeCore.qm_core_context_configure_resize(buffer, bytes.Length)!, bytes, bytes.Length);
            return 0;
        }, 0);
        Assert.True(NativeCore.qm_core_context_configure_reload_all() > 0);
    }

    public static byte[] Maps(MapRow map)
    {
        var table = new WireWriter();
        // What is written after Open belongs to that message until Close, so the row is closed
        // last, after its inner messages. A list repeats its tag for each entry.
        var row = table.Open(1);
        table.Int(1, map.Id);
        table.Int(9, map.Diff);
        table.Int(11, map.Row);
        table.Int(12, map.Column);
        foreach (var board in map.Board) table.Int(13, board);
        foreach (var piece in map.Pieces) table.Text(14, piece);
        foreach (var floor in map.Floor) table.Text(15, floor);
        foreach (var covering in map.Coverings) table.Text(17, covering);
        table.Int(18, map.MaxStep);
        table.Int(189, map.LevelModel);
        foreach (var (id, count) in map.Target) Pair(table, 19, id, count);
        foreach (var birth in map.Drops)
        {
            var cell = table.Open(20);
            table.Int(1, birth.Type);
            foreach (var first in birth.FirstDrop) table.Text(3, first);
            table.Close(cell);
        }
        foreach (var (id, weight) in map.ItemsPool) Pair(table, 21, id, weight);
        foreach (var exit in map.Collects) table.Int(35, exit);
        foreach (var (type, id) in map.Portal) Pair(table, 71, type, id);
        foreach (var (up, left) in map.Walls) Pair(table, 188, up, left);
        table.Close(row);
        return table.Bytes.ToArray();
    }

    static void Pair(WireWriter table, int tag, int first, int second)
    {
        var pair = table.Open(tag);
        table.Int(1, first);
        table.Int(2, second);
        table.Close(pair);
    }
}
