using coremsg;
using VX.Core.QmCore.Common;

/// <summary>A move that the core has not answered yet, since something still falls there: two pieces that were swiped lean towards each other, and a special that was tapped trembles, so that the player sees it is remembered.</summary>
sealed class WaitingMove
{
    /// <summary>Steps in which most moves are answered.</summary>
    const int Prompt = 3;

    /// <summary>Steps after which the player no longer expects two pieces to change places, and the core may have forgotten it.</summary>
    const int Patience = 45;

    int piece, partner, steps;   // a tap has the same piece twice
    bool leans;

    public void Begin(IMapController board, QmVector2 from, QmVector2 to)
    {
        End(board);
        if (board.GetMap().GetPiece(from) is not { } one || board.GetMap().GetPiece(to) is not { } other) return;
        (piece, partner, steps) = (one.InstanceID, other.InstanceID, 0);
    }

    /// <summary>The player wants something else of one of its pieces now.</summary>
    public void GiveWay(IMapController board, QmVector2 from, QmVector2 to)
    {
        foreach (var cell in (ReadOnlySpan<QmVector2>)[from, to])
            if (board.GetMap().GetPiece(cell) is { } wanted && (wanted.InstanceID == piece || wanted.InstanceID == partner)) End(board);
    }

    /// <summary>They may fall on before they are answered, and lean again where they come to lie.</summary>
    public void Step(IMapController board)
    {
        if (piece == 0 || ++steps <= Prompt) return;
        var isForgotten = piece != partner && steps > Patience;
        if (board.GetEntity(piece) is not { } one || board.GetEntity(partner) is not { } other || isForgotten || IsOver(board) || IsAnswered(one))
        {
            End(board);
            return;
        }
        var canLean = one.CurrentState == EEntityState.Idle && other.CurrentState == EEntityState.Idle && one.Pos.Distance(other.Pos) <= 1;
        if (canLean == leans) return;
        leans = canLean;
        Show(one, other.Pos - one.Pos);
        if (other != one) Show(other, one.Pos - other.Pos);
    }

    /// <summary>A board at rest has answered all moves. A shuffle, the last goal and the last move leave none to remember, though it may still move for long.</summary>
    static bool IsOver(IMapController board) => board.Context.IsStable || board.LevelState != (uint)QmEnumLevelStateType.EN_ELST_GAME
        || QmInputManager.Instance is { TakesMoves: false } || board is BoardController { RemainStepCount: 0 };

    static bool IsAnswered(QMEntityController piece) => piece.CurrentState is EEntityState.Move or EEntityState.Switch or EEntityState.Block;

    void End(IMapController board)
    {
        if (leans)
        {
            leans = false;
            if (board.GetEntity(piece) is { } one) Show(one, default);
            if (board.GetEntity(partner) is { } other) Show(other, default);
        }
        piece = 0;
    }

    /// <summary>Most states show something of their own. What rests goes on with that when "idle" is over.</summary>
    void Show(QMEntityController shown, QmVector2 way)
    {
        if (shown.CurrentState is not (EEntityState.Idle or EEntityState.Drop or EEntityState.Move)) return;
        var lean = way.X > 0 ? "lean_right" : way.X < 0 ? "lean_left" : way.Y < 0 ? "lean_up" : way.Y > 0 ? "lean_down" : "tremble";
        shown.PlayAnimation(leans ? lean : "idle", loop: leans);
    }
}
