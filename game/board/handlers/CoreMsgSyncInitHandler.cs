using coremsg;
using VX.Core.QmNativeImport.ProtoPool;
using static GameEventDefine;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>A level begins. The message lives until the board is built from it.</summary>
public sealed class CoreMsgSyncInitHandler(IMapController controller) : ICoreMsgHandler
{
    public void Handle(QmEnumProtocal protoId, CoreMsg data)
    {
        if (data.body?.evt_init is not { } init) return;
        controller.InitMap(init, () =>
        {
            GameEventManager.Instance.RaiseEvent(GAME_MAP_INIT, new MapInitArg { MapID = init.id });
            LuaService.Instance.FireEvent(GAME_MAP_INIT, init.id);
            QmProtoDisposer.Dispose(data);
        });
    }
}
