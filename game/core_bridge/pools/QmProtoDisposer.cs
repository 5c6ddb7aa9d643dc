using coremsg;
using Wire;

namespace VX.Core.QmNativeImport.ProtoPool;

/// <summary>Gives events back.</summary>
public static class QmProtoDisposer
{
    /// <summary>Empties a delivered message and gives it and all within it back to the pools. One that is empty already has been given back.</summary>
    public static void Dispose(CoreMsg data)
    {
        if (!QmProtoPoolService.IsCreated || data.body is null) return;
        data.body.evt_init?.wall.Clear();   // the views of the walls keep these
        Codec.Retire(data);
    }
}
