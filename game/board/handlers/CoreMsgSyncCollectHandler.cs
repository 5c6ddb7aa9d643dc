/*
 * Reports collected targets to listeners and sends pieces on their way. OnCollect picks the path
 * by the type of the message: bombs are only reported, EN_COLT_HP and EN_COLT_ROPEWAY send a copy,
 * and the rest goes through CollectPieces, which sorts the entries and passes them to Collect. The
 * paths share RaiseChanged, which refills one static argument, so a listener must copy what it
 * wants to keep. The static list is filled and emptied within one call of CollectPieces, which
 * must not be entered again meanwhile.
 */
using System.Numerics;
using coremsg;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using static coremsg.ECollectType;
using static GameEventDefine;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Targets of the level get what they wait for. The event tells the piece where to fly; its crash, which follows, lets it go.</summary>
public static class CoreMsgSyncCollectHandler
{
    static readonly CollectChangedArg changed = new();
    static readonly List<Collected> collected = [];

    public static void OnCollect(MsgCollect data, IMapController controller)
    {
        if (data.collect_type == EN_COLT_BOMB) CollectBomb(data);
        else if (data.collect_type is EN_COLT_HP or EN_COLT_ROPEWAY) CollectCollectId(data, controller);
        else CollectPieces(data, controller);
    }

    /// <summary>For each target its pieces one after another, the nearest first.</summary>
    static void CollectPieces(MsgCollect data, IMapController controller)
    {
        var anchor = Boards.Screen?.CenterDummy?.Position ?? controller.GetMap().Grid.GetCenter();
        foreach (var entry in data.data_block)
        {
            var piece = controller.GetEntity((int)entry.object_id);
            // An entry without a piece gets -1 and so comes first in its group; it still takes a
            // place in the order.
            collected.Add(new Collected(entry, piece, FirstOf(entry.resource_id, data), piece is null ? -1 : Vector3.Distance(piece.PositionV3, anchor)));
        }
        // Groups stay in the order of the message: targets 7, 3, 7 get groups 0, 1, 0, so both
        // entries of 7 come before 3.
        collected.Sort(static (a, b) => a.Group != b.Group ? a.Group.CompareTo(b.Group) : a.Distance.CompareTo(b.Distance));
        for (int i = 0, place = 0; i < collected.Count; i++, place++)
        {
            if (i > 0 && collected[i].Group != collected[i - 1].Group) place = 0;
            Collect(collected[i].Entry, collected[i].Piece, place, data.collect_type);
        }
        collected.Clear();
    }

    /// <summary>
    /// The search ends only because the target is taken from an entry of the same message; any
    /// other number would run past the list.
    /// </summary>
    static int FirstOf(int target, MsgCollect data)
    {
        var first = 0;
        while (data.data_block[first].resource_id != target) first++;
        return first;
    }

    static void Collect(MsgDataCollect entry, QMEntityController? piece, int place, ECollectType type)
    {
        piece?.CollectId = entry.collect_id;
        // Raised before the null check, so the collect is reported even when the object has no
        // entity.
        RaiseChanged(entry, (int)entry.object_id);
        if (piece is null) return;
        // With an interval of 5, place 7 becomes index 2; an interval of 0 must be kept away from
        // the remainder, which would throw.
        var interval = (int)QmConfig.Instance.CollectConfig.MaxFlyInterval;
        (piece.CollectIndex, piece.Collect_Delay) = (interval == 0 ? place : place % interval, entry.delta);
        if (piece.IsCrashCollect) piece.CrashCollectNum++;
        if (piece.IsPhonoGraph) piece.PhonoGraphEffectNum++;
        // Other pieces only keep the prepared values here; their crash can send them into Collect
        // later, if a CollectTarget is set by then.
        if (type is EN_COLT_DWARF or EN_COLT_CUP || piece.IsCrashCollect || piece.IsCatFood || piece.IsPhonoGraph) piece.ChangeState(EEntityState.Collect);
    }

    /// <summary>Specials are only counted.</summary>
    static void CollectBomb(MsgCollect data)
    {
        var reached = new CollectReachedArg();
        foreach (var entry in data.data_block)
        {
            reached.CollectID = entry.collect_id;
            RaiseChanged(entry, (int)entry.object_id);
        }
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_REACHED, reached);
    }

    /// <summary>Something that only loses a point stays, and a copy flies for it.</summary>
    static void CollectCollectId(MsgCollect data, IMapController controller)
    {
        foreach (var entry in data.data_block)
        {
            // Without a copy neither event is raised; with one, the same numbers go out twice, for
            // the copy and for the object.
            if (controller.AddCollectItem(entry.collect_id, QmVector2.Convert(entry.position!)) is not { } copy) continue;
            RaiseChanged(entry, copy.InstanceID);
            RaiseChanged(entry, (int)entry.object_id);
            copy.CollectIndex = 0;
            copy.ChangeState(EEntityState.Collect);
        }
    }

    static void RaiseChanged(MsgDataCollect entry, int entityId)
    {
        (changed.CollectID, changed.EntityID, changed.Collect_delay) = (entry.collect_id, entityId, entry.delta);
        (changed.Current, changed.Target, changed.Pos) = (entry.current, entry.target, (entry.position!.x, entry.position.y));
        GameEventManager.Instance.RaiseEvent(GAME_COLLECT_CHANGED_EVENT, changed);
    }

    /// <param name="Group">The first entry with the same target.</param>
    readonly record struct Collected(MsgDataCollect Entry, QMEntityController? Piece, int Group, float Distance);
}
