/// <summary>The free objects of one state, for all views.</summary>
public sealed class QmStatePool
{
    readonly Queue<QmEntityState> _queue = [];
    readonly Func<QmEntityState> creator;

    public QmStatePool(Func<QmEntityState> creator)
    {
        this.creator = creator;
        World.Renewed += _queue.Clear;   // states remember what they have shown
    }

    public QmEntityState Create(QMEntityController view)
    {
        var state = _queue.TryDequeue(out var free) ? free : creator();
        state.controller = view;
        return state;
    }

    public void Recycle(QmEntityState state)
    {
        state.Recycle();
        state.controller = null!;
        _queue.Enqueue(state);
    }
}
