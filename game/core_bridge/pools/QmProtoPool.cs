namespace VX.Core.QmNativeImport.ProtoPool;

/// <summary>Objects that wait for their next use; the one that has waited longest goes first. The core's thread takes while the main thread returns.</summary>
public sealed class QmProtoPool
{
    readonly Queue<object> _queue = new();

    public int Count
    {
        get { lock (_queue) return _queue.Count; }
    }

    public T Create<T>() where T : class, new() => (T)Create(typeof(T));

    public object Create(Type type)
    {
        lock (_queue)
        {
            if (_queue.TryDequeue(out var waiting)) return waiting;
        }
        return Activator.CreateInstance(type)!;
    }

    public void Recycle(object obj)
    {
        lock (_queue) _queue.Enqueue(obj);
    }

    public void Clear()
    {
        lock (_queue) _queue.Clear();
    }
}
