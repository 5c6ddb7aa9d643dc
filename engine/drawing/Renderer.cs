namespace Engine.Drawing;

/// <summary>A component that is seen. One order holds for all of them: interface, sprites, skeletons, particles, lines and meshes.</summary>
public abstract class Renderer : Component
{
    int sortingOrder;

    /// <summary>Higher stands in front. Equal orders keep the order in which they came; seen with depth, what is nearer hides what is behind.</summary>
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

    /// <summary>The box around what it shows, seen from its object; empty where that has no firm shape.</summary>
    public virtual Bounds LocalBounds => default;

    /// <summary>Adds what it shows now. Called for each camera that sees its layer; it changes nothing in the world.</summary>
    protected internal abstract void Draw(DrawList list);

    /// <summary>It hides all that is behind it, so the order among such things doesn't matter.</summary>
    internal virtual bool IsSolid => false;

    /// <summary>It has a body that keeps light from others, even while it fades.</summary>
    internal virtual bool HasBody => false;

    /// <summary>Things of the same likeness are drawn together; solid ones below 0, which are opaque, come first.</summary>
    internal virtual int Likeness => 0;

    /// <summary>The first likeness of what lies on solid things: it follows them.</summary>
    internal const int OnSolid = int.MaxValue - Material.Light;

    internal override void Enlist() => PerWorld<RendererList>.Current.Add(this);

    internal override void Delist() => PerWorld<RendererList>.Current.Remove(this);
}
