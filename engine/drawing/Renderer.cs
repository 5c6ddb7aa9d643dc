namespace Engine.Drawing;

/// <summary>A component that is seen. One order holds for all of them: interface, sprites, skeletons, particles, lines and meshes.</summary>
public abstract class Renderer : Component
{
    int sortingOrder;

    /// <summary>Higher stands in front. Equal orders keep the order in which they came.</summary>
    [Authored]
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            if (sortingOrder == value) return;
            sortingOrder = value;
            PerWorld<RendererList>.Current.Unsort();
        }
    }

    /// <summary>Adds what it shows now. Called for each camera that sees its layer.</summary>
    protected internal abstract void Draw(DrawList list);

    internal override void Enlist() => PerWorld<RendererList>.Current.Add(this);

    internal override void Delist() => PerWorld<RendererList>.Current.Remove(this);
}

/// <summary>The visible components of the world in drawing order.</summary>
sealed class RendererList
{
    readonly List<Renderer> members = [];
    bool sorted = true;

    public void Add(Renderer renderer)
    {
        members.Add(renderer);
        sorted = false;
    }

    public void Remove(Renderer renderer) => members.Remove(renderer);

    public void Unsort() => sorted = false;

    /// <summary>Lets every renderer on the layers of the mask add what it shows, in order.</summary>
    public void Draw(DrawList list, int mask)
    {
        if (!sorted) Sort();
        sorted = true;
        var order = int.MinValue;
        foreach (var renderer in members)
        {
            if ((mask >> renderer.Object.Layer & 1) == 0) continue;
            if (renderer.SortingOrder != order) list.BeginOrder();
            order = renderer.SortingOrder;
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
}
