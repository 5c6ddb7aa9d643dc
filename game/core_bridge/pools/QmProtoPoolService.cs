namespace VX.Core.QmNativeImport.ProtoPool;

/// <summary>The pools of the core's events, so that decoding them allocates nothing, and of the board's piece views.</summary>
public sealed class QmProtoPoolService : Singleton<QmProtoPoolService>
{
    QmProtoPool[] _pools = [];

    /// <summary>How many objects wait in all pools.</summary>
    public int Waiting => _pools.Sum(static pool => pool.Count);

    /// <summary>On any thread, before the first level.</summary>
    public void Init()
    {
        if (_pools.Length == 0) _pools = [.. Enumerable.Range(0, QmProtoFactory.PoolCount).Select(static _ => new QmProtoPool())];
        QmProtoFactory.Register(_pools);
    }

    public T Create<T>(QmEnumProto proto) where T : class, new() => _pools[(int)proto].Create<T>();

    /// <summary>The caller has reset the object; events go back through <see cref="QmProtoDisposer"/>, which does that.</summary>
    public void Recycle(QmEnumProto proto, object obj) => _pools[(int)proto].Recycle(obj);

    public void Clear() => Array.ForEach(_pools, static pool => pool.Clear());
}
