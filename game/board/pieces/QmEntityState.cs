/// <summary>One thing that a view does. Objects of it go from view to view, so everything that it keeps must be set on entry.</summary>
public abstract class QmEntityState
{
    /// <summary>The view that is in this state.</summary>
    protected internal QMEntityController controller = null!;

    public virtual void OnEnter() { }
    public virtual void OnLeave() { }

    /// <summary>Every frame while it is the current state.</summary>
    public virtual void Update() { }

    /// <summary>The hit points have changed; told in Idle, Hp and Parterre.</summary>
    public virtual void OnHpChanged() { }

    /// <summary>Before the object is free for another view.</summary>
    public virtual void Recycle() { }
}
