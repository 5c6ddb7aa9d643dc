using Pb;
using Server.Players;

namespace Server.Features;

/// <summary>
/// A home while a request is dealt with. Pieces are found by their number and counted by their kind, so that a request about
/// thousands of them takes no longer than it takes to read it.
/// </summary>
sealed class Room(Player player)
{
    public const int None = -1;

    /// <summary>More than any home has room for, and no more than an answer can tell.</summary>
    const int MostPieces = 600;

    readonly Dictionary<int, BuildingInfo> pieces = player.Home.ToDictionary(static piece => piece.Index);
    readonly Dictionary<int, int> placed = player.Home.CountBy(static piece => piece.Itemid).ToDictionary();

    public BuildingInfo this[int index] => pieces.GetValueOrDefault(index) ?? throw new InvalidDataException($"There is no piece {index}.");

    public int Placed(int item) => placed.GetValueOrDefault(item);

    public int Free(int item) => player.Items.GetValueOrDefault(item) - Placed(item);

    /// <summary>False when none is left to place, or the home is full.</summary>
    public bool Add(BuildingInfo piece)
    {
        if (Free(piece.Itemid) < 1 || pieces.Count == MostPieces || !pieces.TryAdd(piece.Index, piece)) return false;
        placed[piece.Itemid] = Placed(piece.Itemid) + 1;
        player.LastPiece = Math.Max(player.LastPiece, piece.Index);
        return true;
    }

    /// <summary>What stood on them stands on the floor then.</summary>
    public void Remove(IEnumerable<BuildingInfo> taken)
    {
        foreach (var piece in taken)
            if (pieces.Remove(piece.Index)) placed[piece.Itemid]--;
        foreach (var piece in pieces.Values) FindFloor(piece);
    }

    /// <summary>Whatever would stand on nothing, or on something else than it says, stands on the floor.</summary>
    public void FindFloor(BuildingInfo piece)
    {
        if (pieces.GetValueOrDefault(piece.ParentIndex)?.Itemid != piece.ParentId) piece.ParentIndex = piece.ParentId = None;
    }

    /// <summary>A piece becomes another one, and goes on carrying what stands on it.</summary>
    public void Replace(BuildingInfo piece, int item)
    {
        placed[piece.Itemid]--;
        placed[item] = Placed(item) + 1;
        piece.Itemid = item;
        foreach (var carried in pieces.Values.Where(other => other.ParentIndex == piece.Index)) carried.ParentId = item;
    }

    public IEnumerable<BuildingInfo> All(int item) => pieces.Values.Where(piece => piece.Itemid == item);

    /// <summary>Keeps the home as it is now: what carries something comes before it.</summary>
    public void Keep()
    {
        var carried = pieces.Values.ToLookup(static piece => piece.ParentIndex);
        var sorted = carried[None].ToList();
        for (var i = 0; i < sorted.Count && sorted.Count <= pieces.Count; i++)
            sorted.AddRange(carried[sorted[i].Index].Where(piece => piece.ParentId == sorted[i].Itemid));
        if (sorted.Count != pieces.Count) throw new InvalidDataException("A piece would stand on itself, or on nothing.");
        player.Home.Clear();
        player.Home.AddRange(sorted);
    }
}
