/*
 * Moves falling pieces as the core reports them. Drop starts a fall, SyncPos carries it on and
 * StopDrop ends it on a cell. The first two place a piece on the grid through SetDynamic at a
 * fractional position; the last hands it to QmEntityUtil.StopDrop together with its cell.
 */
using coremsg;
using VX.Core.QmCore.Common;
using static QmNativeCore.NativeCoreImport;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Pieces begin to fall.</summary>
public static class CoreMsgDropHandler
{
    public static void Drop(MsgDrop data, IMapController controller)
    {
        foreach (var id in data.ids)
        {
            if (controller.GetEntity(id) is not { } piece) continue;
            QmEntityUtil.Drop(piece, data);
            // All ids of one message share this position.
            controller.GetMap().Grid.SetDynamic(piece, Convert2Float(data.posf!.x), Convert2Float(data.posf.y), data.drop_dir);
        }
    }
}

/// <summary>Falling pieces are further on. The core alone knows how fast they fall.</summary>
public static class CoreMsgSyncPosHandler
{
    public static void SyncPos(MsgSyncPos data, IMapController controller)
    {
        foreach (var id in data.ids)
        {
            if (controller.GetEntity(id) is not { } piece) return;
            // A message without a velocity leaves the old one in place; only its y is used.
            if (data.velocity is { } velocity) piece.Velocity = velocity.y;
            controller.GetMap().Grid.SetDynamic(piece, Convert2Float(data.posf!.x), Convert2Float(data.posf.y), data.drop_dir);
        }
    }
}

/// <summary>They land.</summary>
public static class CoreMsgStopDropHandler
{
    public static void StopDrop(MsgStopDrop data, IMapController controller)
    {
        foreach (var id in data.ids)
        {
            if (controller.GetEntity(id) is not { } piece) continue;
            piece.drop_dir = data.drop_dir;
            QmEntityUtil.StopDrop(piece, controller, QmVector2.Convert(data.pos!), data);
        }
    }
}
