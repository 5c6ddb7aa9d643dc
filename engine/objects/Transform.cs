using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Place, turn and size of an object, relative to its parent, and its position in the tree.</summary>
/// <remarks>The world is left-handed: x to the right, y up, z forward. Angles are degrees.</remarks>
public class Transform : Component
{
    readonly List<Transform> children = [];
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 worldMatrix = Matrix4x4.Identity;
    bool stale = true;

    public Transform? Parent { get; private set; }

    /// <summary>The children in order. Index <see cref="Child"/> instead where the loop moves objects about.</summary>
    public ReadOnlySpan<Transform> Children => CollectionsMarshal.AsSpan(children);

    public int ChildCount => children.Count;
    public Transform Child(int index) => children[index];

    /// <summary>Changes whenever the world placement may have changed; compare it to keep what was computed from the placement.</summary>
    public int Version { get; private set; }

    [Authored]
    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value) return;
            localPosition = value;
            Touch();
        }
    }

    [Authored]
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation == value) return;
            localRotation = value;
            Touch();
        }
    }

    [Authored]
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value) return;
            localScale = value;
            Touch();
        }
    }

    public Vector3 LocalEuler
    {
        get => Turns.ToEuler(localRotation);
        set => LocalRotation = Turns.Euler(value);
    }

    public Matrix4x4 LocalMatrix =>
        Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation) * Matrix4x4.CreateTranslation(LocalPosition);

    public Matrix4x4 WorldMatrix
    {
        get
        {
            if (!stale) return worldMatrix;
            worldMatrix = Parent is null ? LocalMatrix : LocalMatrix * Parent.WorldMatrix;
            stale = false;
            return worldMatrix;
        }
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? localRotation : Parent.Rotation * localRotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    public Vector3 Euler
    {
        get => Turns.ToEuler(Rotation);
        set => Rotation = Turns.Euler(value);
    }

    /// <summary>The scale along the object's own axes in the world; only exact where no turned ancestor is stretched.</summary>
    public Vector3 WorldScale => Parent is null ? localScale : localScale * Parent.WorldScale;

    public Vector3 Right => Turns.Apply(Rotation, Vector3.UnitX);
    public Vector3 Up => Turns.Apply(Rotation, Vector3.UnitY);

    public Vector3 Forward
    {
        get => Turns.Apply(Rotation, Vector3.UnitZ);
        set => Rotation = Turns.Look(value, Vector3.UnitY);
    }

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, WorldMatrix);

    public Vector3 ToLocal(Vector3 world) =>
        Matrix4x4.Invert(WorldMatrix, out var inverse) ? Vector3.Transform(world, inverse) : Vector3.Zero;

    /// <summary>Turns about the object's own axes.</summary>
    public void Turn(Vector3 euler) => LocalRotation = Quaternion.Normalize(localRotation * Turns.Euler(euler));

    public Transform Root => Parent?.Root ?? this;

    /// <summary>Whether the ancestor is this transform or one above it.</summary>
    public bool IsUnder(Transform ancestor)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == ancestor) return true;
        return false;
    }

    /// <summary>The descendant at a path of names separated by "/", inactive ones included; the first of a name counts.</summary>
    public Transform? Find(string path)
    {
        var at = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan(part);
            if (name.IsEmpty) continue;
            at = at.FindDirect(name);
            if (at is null) return null;
        }
        return at == this ? null : at;
    }

    Transform? FindDirect(ReadOnlySpan<char> name)
    {
        foreach (var child in children)
            if (name.SequenceEqual(child.Object.Name)) return child;
        return null;
    }

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            NotifyHierarchy();
        }
    }

    List<Transform> Siblings => Parent?.children ?? Object.Scene?.RootList ?? [this];

    /// <summary>Moves the tree under another parent, last among its children, or to the top of its scene.</summary>
    /// <param name="keepWorld">Keeps the placement in the world; otherwise the local values stay and the object moves.</param>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (parent == Parent) return;
        if (parent is not null && parent.IsUnder(this)) throw new ArgumentException($"\"{Object.Name}\" can't move below itself, to \"{parent.Object.Name}\".");

        var wasInWorld = Object.InWorld;
        var (position, rotation, scale) = keepWorld ? (Position, Rotation, WorldScale) : default;
        var oldScene = Object.Scene;
        Object.MoveTo(null);
        Parent?.children.Remove(this);
        Parent = parent;
        parent?.children.Add(this);
        if (parent is null) Object.MoveTo(oldScene);
        Touch();
        OnParentChanged();
        if (keepWorld)
        {
            Position = position;
            Rotation = rotation;
            LocalScale = parent is null ? scale : Divide(scale, parent.WorldScale);
        }

        if (!Object.InWorld) return;
        if (!wasInWorld) Lifecycle.Enter(Object);
        else
        {
            Lifecycle.Refresh(Object);
            NotifyHierarchy();
        }
    }

    /// <summary>The parent or its size has changed; rectangles resolve their anchors anew.</summary>
    internal virtual void OnParentChanged() { }

    internal void LeaveParent()
    {
        Parent?.children.Remove(this);
        Parent = null;
        Object.MoveTo(null);
    }

    private protected void Touch()
    {
        if (stale) return;
        stale = true;
        Version++;
        foreach (var child in children) child.Touch();
    }

    void NotifyHierarchy() => Lifecycle.Each(Object, static component =>
    {
        if (component.Hooks.Has(Hooks.HierarchyChanged)) component.CallHierarchyChanged();
    });

    static Vector3 Divide(Vector3 a, Vector3 b) =>
        new(b.X == 0 ? a.X : a.X / b.X, b.Y == 0 ? a.Y : a.Y / b.Y, b.Z == 0 ? a.Z : a.Z / b.Z);
}
