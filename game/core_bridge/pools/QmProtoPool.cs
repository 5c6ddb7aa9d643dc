namespace VX.Core.QmNativeImport.ProtoPool;

/// <summary>Objects that wait for their next use; the one that has waited longest goes first. The core's thread takes while the main thread returns.</summary>
public sealed class QmProtoPool
{
    readonly Lock gate = new();
    readonly Queue<object> _queue = new();

    public int Count
    {
        get { lock (gate) return _queue.Count; }
    }

    public T Create<T>() where T : class, new() => (T)Create(typeof(T));

    public object Create(Type type)
    {
        lock (gate)
        {
            if (_queue.TryDequeue(out var waiting)) return waiting;
        }
        return Activator.CreateInstance(type)!;
    }

    public void Recycle(object obj)
    {
        lock (gate) _queue.Enqueue(obj);
    }

    public void Clear()
    {
        lock (gate) _queue.Clear();
    }
}
