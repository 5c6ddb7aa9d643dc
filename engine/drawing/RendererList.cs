using System.Numerics;

namespace Engine.Drawing;

/// <summary>The visible components of the world in drawing order: the render queue.</summary>
sealed class RendererList
{
    static readonly Comparison<Seen> ByDepth = static (a, b) => a.CompareTo(b);

    readonly List<Renderer> members = [];
    readonly List<Seen> seen = [];
    bool sorted = true;

    public void Add(Renderer renderer)
    {
        members.Add(renderer);
        sorted = false;
    }

    public void Remove(Renderer renderer) => members.Remove(renderer);

    public void Unsort() => sorted = false;

    /// <summary>Lets everything on the camera's layers add what it shows, from one sorting order to another.</summary>
    public void Draw(DrawList list, Camera camera, int from, int to)
    {
        seen.Clear();
        var (mask, isFlat) = (camera.Mask, camera.IsFlat);
        var (eye, ahead) = (camera.Transform.Position, camera.Transform.Forward);
        foreach (var renderer in Sorted())
        {
            if (renderer.SortingOrder > to) break;
            if (!mask.Has(renderer.Object.Layer) || renderer.SortingOrder < from) continue;
            if (camera.Surface is not null && !renderer.HasBody) continue;
            var isSolid = renderer.IsSolid;
            var rank = isFlat ? 0 : isSolid ? renderer.Likeness : -Vector3.Dot(renderer.Transform.Position - eye, ahead);
            seen.Add(new Seen(renderer, renderer.SortingOrder, isSolid, rank, seen.Count));
        }
        if (!isFlat) seen.Sort(ByDepth);

        var order = int.MinValue;
        foreach (var (renderer, itsOrder, _, _, _) in seen)
        {
            if (itsOrder != order) list.BeginOrder();
            order = itsOrder;
            try
            {
                renderer.Draw(list);
            }
            catch (Exception failure)
            {
                Log.Exception(failure, renderer);
            }
            list.EndRenderer();
        }
    }

    /// <summary>All of them by sorting order; equal ones as they came.</summary>
    public List<Renderer> Sorted()
    {
        if (!sorted) Sort();
        sorted = true;
        return members;
    }

    /// <summary>An insertion sort: it keeps equal ones in place, allocates nothing, and the list is nearly sorted most of the time.</summary>
    void Sort()
    {
        for (var i = 1; i < members.Count; i++)
        {
            var moving = members[i];
            var at = i;
            for (; at > 0 && members[at - 1].SortingOrder > moving.SortingOrder; at--) members[at] = members[at - 1];
            members[at] = moving;
        }
    }

    /// <param name="Rank">Brings like solid (opaque) things together, and see-through (transparent) ones from the back to the front.</param>
    readonly record struct Seen(Renderer Renderer, int Order, bool IsSolid, float Rank, int Index)
    {
        public int CompareTo(in Seen other)
        {
            if (Order != other.Order) return Order.CompareTo(other.Order);
            if (IsSolid != other.IsSolid) return IsSolid ? -1 : 1;
            return Rank != other.Rank ? Rank.CompareTo(other.Rank) : Index.CompareTo(other.Index);
        }
    }
}
