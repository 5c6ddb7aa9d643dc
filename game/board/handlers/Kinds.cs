/*
 * Applies changes of single objects that the core reports, such as turns, hits and changes of
 * kind. Some handlers find the object, cast its Looks to the fitting class and call it directly;
 * if the object is missing or looks different, the cast gives null and nothing happens. Others
 * store the new value in the entity and then change its state. A closed way into the board goes to
 * the map instead, and a cleaner that cannot be found for a new target is logged.
 */
using coremsg;
using VX.Core.QmCore.Common;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Serial obstacles are chained to other neighbours.</summary>
public static class CoreMsgObstacleLineHandler
{
    public static void OnAction(MsgObstacleLine data, IMapController controller)
    {
        // An object that is missing drops only its own entry; the rest of the list is still
        // applied.
        foreach (var line in data.line) (controller.GetEntity((int)line.object_id)?.Looks as SerialObstacleLooks)?.setObstacle_direct(line);
    }
}

/// <summary>Bodies have drawn in a part.</summary>
public static class CoreMsgShrinkHandler
{
    public static void OnAction(MsgShrinkData data, IMapController controller)
    {
        foreach (var part in data.shirink) (controller.GetEntity((int)part.object_id)?.Looks as ShrinkObstacleLooks)?.setShrink_direct(part);
    }
}

/// <summary>A colour of a roulette was hit.</summary>
public static class CoreMsgRouletteHpHandler
{
    public static void DoAction(MsgRouletteHp data, IMapController controller) => (controller.GetEntity((int)data.id)?.Looks as RouletteLooks)?.setRouletteHpInfo(data);
}

/// <summary>A wall was hit.</summary>
public static class CoreMsgWallHpHandler
{
    public static void DoAction(MsgDataWallInfo data, IMapController controller) => (controller.GetEntity((int)data.object_id)?.Looks as WallLooks)?.setWallInfo(data);
}

/// <summary>Pipes turn.</summary>
public static class CoreMsgPipeDirSyncHandler
{
    public static void DoAction(MsgDataPipeAll data, IMapController controller)
    {
        foreach (var pipe in data.all_pipes) (controller.GetEntity((int)pipe.object_id)?.Looks as PipeLooks)?.setPipeDir((int)pipe.dir);
    }
}

/// <summary>Belts take a step.</summary>
public static class CoreMsgConveyorMoveHandler
{
    public static void ConveyorMove(MsgConveyorMoveInfoDatas data, IMapController controller)
    {
        // Belts are found by their cell, not by an id.
        foreach (var belt in data.conveyorMoveInfos) (controller.GetMap().GetConveyorItem(QmVector2.Convert(belt.cur_pos!))?.Looks as BeltLooks)?.Conveyor_Start_Move();
    }
}

/// <summary>A vacuum cleaner drives off or stops.</summary>
public static class CoreMsgVacuumsMoveHandler
{
    public static void VacuumsMove(MsgVacuumsMove data, IMapController controller) => (controller.GetEntity((int)data.piece_id)?.Looks as VacuumLooks)?.Drive(data.is_start);
}

/// <summary>It wants something else.</summary>
public static class CoreMsgVacuumsTargetChange
{
    public static void VacuumsTargetChange(MsgVacuumsTargetChange data, IMapController controller)
    {
        // The pattern fails both for a missing entity and for other looks, so the error below
        // covers both.
        if (controller.GetEntity((int)data.piece_id)?.Looks is VacuumLooks cleaner) cleaner.VacuumsTargetChange((int)data.collect_id, (int)data.cur_count, QmVector2.Convert(data.tar_pos!));
        else VXDebug.LogError("扫地机器人没找打棋子 :" + data.piece_id);
    }
}

/// <summary>A cell is papered.</summary>
public static class CoreMsgWallpaperHandler
{
    public static void WallpaperChange(MsgWallpaper data, IMapController controller)
    {
        if (controller.GetEntity((int)data.id) is not { Looks: WallpaperLooks paper } floor) return;
        // Set before the state is entered, so that the state finds the paper already switched on.
        paper.IsShowWallpaper = true;
        floor.ChangeState(EEntityState.Wallpaper, force: true);
    }
}

/// <summary>A way into the board is closed for good.</summary>
public static class CoreMsgDropMarkChangeHandler
{
    public static void DoAction(MsgDropMarkChange data, IMapController controller)
    {
        // Other types of change are ignored.
        if (data.type == QmEnumDropMarkChangeType.EN_DROP_MARK_CRASH) controller.GetMap().CrashDrop(QmVector2.Convert(data.position!));
    }
}

/// <summary>An object becomes another kind.</summary>
public static class CoreMsgVariableAssignHandler
{
    public static void Assign(MsgVariableAssign data, IMapController controller)
    {
        if (controller.GetEntity((int)data.obj_id) is not { } piece) return;
        // The new type must be in place before VariableChange begins, as ChangeState is not given
        // it.
        piece.variableTypeId = data.type_id;
        piece.ChangeState(EEntityState.VariableChange, force: true);
    }
}

/// <summary>An object turns.</summary>
public static class CoreMsgRotateHandler
{
    public static void DoRotate(MsgRotate data, IMapController controller)
    {
        if (controller.GetEntity((int)data.obj_id) is not { } piece) return;
        piece.Direction = data.dir;
        piece.ChangeState(EEntityState.Rotate);
        // Rotate is entered even when the turn is immediate, and left for Idle in the same call.
        if (data.immediately) piece.ChangeState(EEntityState.Idle);
    }
}

/// <summary>An object breaks towards another cell.</summary>
public static class CoreMsgEntityBreakHandler
{
    public static void DoAction(MsgEntityBreak data, IMapController controller)
    {
        if (controller.GetEntity((int)data.src_id) is not { } piece) return;
        // Only the cell is stored; TargetPos keeps its old value.
        piece.TargetVec2 = QmVector2.Convert(data.trg_pos!);
        piece.ChangeState(EEntityState.Break, force: true);
    }
}
