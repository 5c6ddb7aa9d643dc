/// <summary>The free objects of one state, for all views.</summary>
public sealed class QmStatePool(Func<QmEntityState> creator)
{
    readonly Queue<QmEntityState> _queue = [];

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
