/*
 * Shows hints on the board: a recommended move, or the way of drop items. StartSwapList picks one
 * move by its number and puts its pieces into the Hint state through Show. StartDropHintList
 * gathers cells, waits and directions into one DropHintEntity for the map, and gives the input
 * tick the same time as the hint.
 */
using coremsg;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static EEntityState;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Shows the move that the core recommends.</summary>
public static class CoreMsgStartSwapListHandler
{
    [RowOf(typeof(AudioEventBase))] const int HintAudio = 10010;

    public static void StartSwapList(MsgSwapList data, IMapController controller)
    {
        if (controller.GetMap() is { InHinting: true } or { HidesHints: true }) return;
        // The number runs through the pairs first and then through the singles: with 4 pairs, 2 is
        // pair 2 and 5 is single 1. Beyond both nothing is shown.
        var single = data.recommended - data.data.Count;
        if (single < 0) ShowPair(data.data[data.recommended], controller);
        else if (single < data.single_ids.Count) ShowSingle(controller.GetEntity((int)data.single_ids[single]));
    }

    static void ShowPair(MsgDataSwapPair pair, IMapController controller)
    {
        // Checked before InHinting is set; otherwise a failed hint would hold back later ones.
        if (controller.GetEntity((int)pair.id_b) is not { } piece || controller.GetEntity((int)pair.id_a) is not { } neighbour)
        {
            LogMissing();
            return;
        }
        controller.GetMap().InHinting = true;
        AudioManager.Instance.PlayAudio(HintAudio);
        // The neighbour only gives the direction; it goes into Hint itself only if id_others lists
        // it.
        Show(piece, GameHelper.ConvertDirection(neighbour.PositionV3, piece.PositionV3));
        foreach (var id in pair.id_others)
            if (controller.GetEntity((int)id) is { } other) Show(other, QMEnumDirection.EN_DIRECTION_NONE);
    }

    static void ShowSingle(QMEntityController? piece)
    {
        if (piece is null)
        {
            LogMissing();
            return;
        }
        AudioManager.Instance.PlayAudio(HintAudio);
        Show(piece, QMEnumDirection.EN_DIRECTION_NONE);
    }

    static void Show(QMEntityController piece, QMEnumDirection direction)
    {
        piece.Direction = direction;
        piece.ChangeState(Hint);
    }

    static void LogMissing() => VXDebug.LogError("CoreMsgHandlerCoreMsgStartSwapListHandler: Invalid entity");
}

/// <summary>Shows the way of the drop items.</summary>
public static class CoreMsgStartDropHintListHandler
{
    public static void StartDropHintList(MsgDataDropHintList data, IMapController controller)
    {
        // Without this an empty list would still start the input tick and add a hint with nothing
        // in it.
        if (data.data.Count == 0) return;
        // The lists run in parallel, so an unknown piece must be skipped before any of them grows.
        List<QMEntityController> cells = [];
        List<int> delays = [], directions = [];
        var last = 0;
        foreach (var hint in data.data)
        {
            if (controller.GetEntity((int)hint.piece_id) is not { } cell) continue;
            cells.Add(cell);
            delays.Add((int)hint.wait_time);
            directions.Add((int)hint.direction);
            last = Math.Max(last, (int)hint.wait_time);
        }
        // Covers the longest wait and the effect after it: waits of 10 and 30 with an effect of 40
        // make 70 ticks.
        var (map, time) = (controller.GetMap(), (last + QmConfig.Instance.LogicConfig.DropHintEffect) * Time.FixedStep);
        QmInputManager.Instance?.DisableNewbie = true;
        map.UpdateEnableInputNewbieTick(time);
        map.AddDropHint(new DropHintEntity(cells, delays, directions, time, controller));
    }
}
