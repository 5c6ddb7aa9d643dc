using System.Numerics;

namespace Engine.Drawing;

/// <summary>The visible components of the world in drawing order: the render queue.</summary>
sealed class RendererList
{
    static readonly Comparison<Seen> ByDepth = static (a, b) => a.CompareTo(b);

    /// <summary>How far apart see-through things may stand to be drawn together with those like them. They are small, and rarely lie over each other.</summary>
    const float Layer = 3;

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
            var nearness = isFlat || isSolid ? 0 : -Vector3.Dot(renderer.Transform.Position - eye, ahead);
            var (layer, likeness) = ((int)MathF.Floor(nearness / Layer), isFlat ? 0 : renderer.Likeness);
            if (!isSolid && likeness == Material.Light) layer = int.MaxValue;
            else if (int.IsOddInteger(layer)) likeness = -likeness;   // what comes last in one layer comes first in the next
            seen.Add(new Seen(renderer, renderer.SortingOrder, isSolid, layer, likeness, nearness, seen.Count));
        }
        if (!isFlat) seen.Sort(ByDepth);

        var order = int.MinValue;
        foreach (var (renderer, itsOrder, _, _, _, _, _) in seen)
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

    /// <remarks>Like solid (opaque) things come together. See-through (transparent) ones come from the back to the front, and like ones together within a layer.</remarks>
    readonly record struct Seen(Renderer Renderer, int Order, bool IsSolid, int Layer, int Likeness, float Nearness, int Index)
    {
        public int CompareTo(in Seen other)
        {
            if (Order != other.Order) return Order.CompareTo(other.Order);
            if (IsSolid != other.IsSolid) return IsSolid ? -1 : 1;
            if (Layer != other.Layer) return Layer.CompareTo(other.Layer);
            if (Likeness != other.Likeness) return Likeness.CompareTo(other.Likeness);
            return Nearness != other.Nearness ? Nearness.CompareTo(other.Nearness) : Index.CompareTo(other.Index);
        }
    }
}
