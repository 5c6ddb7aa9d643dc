using System.Numerics;
using Engine.Content;

/// <summary>What glints in the home of somebody else until the guest has touched it. Things of a kind count as one.</summary>
sealed class Sights
{
    const string Glint = "effects/home/Glint";
    const float Above = 0.35f;   // a piece, in units

    readonly List<(int Item, SceneObject Glint)> left = [];
    readonly HashSet<int> touched = [];

    public Sights(IEnumerable<FurnitureInfo> pieces)
    {
        var glint = Assets.Load<SceneObject>(Glint)!;
        foreach (var piece in pieces)
        {
            if (piece.Obj.Get<Furniture>() is not { Answers: true } thing) continue;
            var copy = glint.Copy(piece.Obj.Transform);
            copy.Transform.Position = thing.Top + Above * Vector3.UnitY;
            left.Add((piece.itemId, copy));
        }
        All = left.Select(static sight => sight.Item).Distinct().Count();
    }

    public int All { get; }
    public int Touched => touched.Count;

    /// <returns>False when the guest knows it already.</returns>
    public bool Touch(FurnitureInfo piece)
    {
        if (left.RemoveAll(sight => Ends(sight, piece.itemId)) == 0) return false;
        return touched.Add(piece.itemId);
    }

    static bool Ends((int Item, SceneObject Glint) sight, int item)
    {
        if (sight.Item != item) return false;
        sight.Glint.OrNone()?.DestroyNow();
        return true;
    }
}
