namespace MatchCore;

/// <summary>The player's touches: drags, taps and selections, and the moves that they make.</summary>
public sealed partial class LevelPlay
{
    /// <summary>A move that is given while the board moves still counts when it comes so shortly before the rest.</summary>
    const int LongestWaitForRest = 45;

    int pressed = Layout.Nowhere, selected = Layout.Nowhere;
    (int Cell, int Direction, long At) buffered = (Layout.Nowhere, 0, 0);

    void Touch(in Command command)
    {
        if (!IsOpen) return;
        switch (command.Kind)
        {
            case CommandKind.ButtonDown:
                pressed = layout.Cell(command.A, command.B);
                answers.ButtonDown(pressed == Layout.Nowhere ? 0 : position.Board.Pieces[pressed].Id);
                Answer();
                break;
            case CommandKind.ButtonClear:
                pressed = Layout.Nowhere;
                Unselect();
                break;
            case CommandKind.ButtonMove or CommandKind.ButtonUp when pressed != Layout.Nowhere:
                if (isBusy) buffered = (pressed, command.A, now);
                else Gesture(pressed, command.A);
                pressed = Layout.Nowhere;
                break;
        }
    }

    /// <summary>A drag in a direction, or a tap when there is none.</summary>
    void Gesture(int cell, int direction)
    {
        if (direction != 0) Drag(cell, direction);
        else if (!Tap(cell)) Select(cell);
    }

    void DoBufferedTouch()
    {
        var (cell, direction, at) = buffered;
        buffered.Cell = Layout.Nowhere;
        if (cell == Layout.Nowhere || !IsOpen || now - at > LongestWaitForRest) return;
        if (direction != 0) Drag(cell, direction);
        else Tap(cell);
    }

    void Select(int cell)
    {
        var board = position.Board;
        if (selected != Layout.Nowhere && AreNeighbours(selected, cell))
        {
            DragTo(selected, cell);
            return;
        }
        var isSame = cell == selected;
        Unselect();
        if (isSame || !board.Pieces[cell].Exists) return;
        if (board.CanMove(cell))
        {
            selected = cell;
            answers.Select(board.Pieces[cell].Id, cell);
        }
        else answers.SelectFail(board.Coverings[cell].Exists ? board.Coverings[cell].Id : board.Pieces[cell].Id, cell);
        Answer();
    }

    void Unselect()
    {
        if (selected == Layout.Nowhere) return;
        answers.Unselect(position.Board.Pieces[selected].Id, selected);
        Answer();
        selected = Layout.Nowhere;
    }

    bool AreNeighbours(int one, int other) => Math.Abs(layout.X(one) - layout.X(other)) + Math.Abs(layout.Y(one) - layout.Y(other)) == 1;

    void DragTo(int cell, int neighbour)
    {
        for (var direction = 1; cell != Layout.Nowhere && neighbour != Layout.Nowhere && direction <= 4; direction++)
        {
            if (layout.Next(cell, direction) == neighbour) Drag(cell, direction);
        }
    }

    void Drag(int cell, int direction)
    {
        Unselect();
        if (cell == Layout.Nowhere) return;
        var to = layout.Next(cell, direction);
        var (id, partner) = (position.Board.Pieces[cell].Id, to == Layout.Nowhere ? 0 : position.Board.Pieces[to].Id);
        PrepareShow();
        var verdict = resolver.Swap(cell, to);
        if (verdict == Verdict.Allowed)
        {
            record.AddMove(now - 1, layout.X(cell), layout.Y(cell), direction);
            ShowAndJudge(resolver.Tally);
        }
        else if (verdict != Verdict.Ignored)
        {
            (isBusy, IsStable) = (true, false);
            timeline.At(now, Slot.Swap).Swap(EventKind.evt_swap_enable, (int)verdict, id, partner, cell, to, timings.Swap);
            timeline.ChangeState(now + timings.Swap, LevelState.None, isStable: true);
            timeline.Sort();
        }
    }

    bool Tap(int cell)
    {
        if (cell == Layout.Nowhere || !LegalMoves.CanTap(position.Board, cell)) return false;
        Unselect();
        var id = position.Board.Pieces[cell].Id;
        PrepareShow();
        resolver.Tap(cell);
        record.AddTap(now - 1, id);
        ShowAndJudge(resolver.Tally);
        return true;
    }
}
