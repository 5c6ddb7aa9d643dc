using coremsg;
using QmNativeCore;
using static coremsg.QmEnumLevelStateType;

/// <summary>Plays a level on its board by the core's own hints, for tests and measurements.</summary>
public sealed class BoardPlayer : IDisposable
{
    readonly MapControllerUtility map;
    readonly Context context;
    uint piece, partner;
    bool asked;

    public BoardPlayer(IMapController board)
    {
        (map, context) = (board.GetMap(), board.Context);
        map.HidesHints = true;
        context.OnEventProtocol += Listen;
    }

    public bool IsOver => context.State is (uint)EN_ELST_RESULT_WIN or (uint)EN_ELST_FAILED;

    /// <summary>Makes a move if the board waits for one. Call it once a frame.</summary>
    public void Act()
    {
        if (context.State != (uint)EN_ELST_GAME || !context.IsStable) return;
        if (piece != 0)
        {
            context.SendCmd(new() { body = partner == 0 ? new() { trigger_req = new() { id = piece } } : new() { swap_req = new() { id_src = piece, id_dst = partner } } });
            (piece, asked) = (0, false);
        }
        else if (!asked)
        {
            QmRequest.GetSwapList(context);
            asked = true;
        }
    }

    /// <summary>The recommended move: a pair to swap, or beyond the pairs a piece to tap.</summary>
    void Listen(Context self, CoreMsg message)
    {
        if (message.body!.evt_swap_list is not { } moves) return;
        asked = moves.recommended < moves.data.Count + moves.single_ids.Count;   // the board moved again: no answer, ask later
        if (!asked) return;
        var single = moves.recommended - moves.data.Count;
        (piece, partner) = single < 0 ? ((uint)moves.data[moves.recommended].id_b, (uint)moves.data[moves.recommended].id_a) : ((uint)moves.single_ids[single], 0);
    }

    public void Dispose()
    {
        context.OnEventProtocol -= Listen;
        map.HidesHints = false;
    }
}
