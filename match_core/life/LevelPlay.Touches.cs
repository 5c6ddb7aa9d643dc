/*
 * Turns the player's touches into moves. ButtonDown notes the piece under the finger; the next
 * ButtonMove or ButtonUp makes a drag or a tap of it and lets it go. A drag, a tap on a special
 * and a second tap on a neighbour end in Move, which takes pieces by id; other taps only change
 * the selection.
 */
namespace MatchCore;

/// <summary>The player's touches: presses, drags, taps and selections.</summary>
public sealed partial class LevelPlay
{
    (int Id, int Cell) pressed = (0, Layout.Nowhere);    // the piece under the finger, which may fall on while that moves
    (int Id, int Cell) selected = (0, Layout.Nowhere);   // whatever changes its cell ends the selection

    void Touch(in Command command)
    {
        if (!TakesMoves) return;
        switch (command.Kind)
        {
            case CommandKind.ButtonDown:
                pressed = Press(layout.Cell(command.A, command.B));
                answers.ButtonDown(pressed.Id);
                Answer();
                break;
            case CommandKind.ButtonClear:
                pressed = Press(Layout.Nowhere);
                Unselect();
                break;
            // The first of the two ends the press, so the release after a drag does nothing. A is
            // the direction, and 0 makes it a tap.
            case CommandKind.ButtonMove or CommandKind.ButtonUp when pressed.Cell != Layout.Nowhere:
                if (command.A != 0) Drag(pressed, command.A);
                else Tap(pressed.Id);
                pressed = Press(Layout.Nowhere);
                break;
        }
    }

    (int Id, int Cell) Press(int cell) => (cell == Layout.Nowhere ? 0 : PieceSeenOn(cell), cell);

    void Drag((int Id, int Cell) from, int direction)
    {
        Unselect();
        // The neighbour is counted from the cell where the piece has settled, or from the touched
        // one while it still falls or if it is gone.
        var cell = CellOf(from.Id) is var now and not Layout.Nowhere && IsSettled(now) ? now : from.Cell;
        if (cell != Layout.Nowhere && layout.Next(cell, direction) is var to and not Layout.Nowhere) Move(from.Id, PieceSeenOn(to));
    }

    /// <summary>Sets off a special. Of other pieces two that are tapped one after the other are swapped.</summary>
    void Tap(int id)
    {
        var cell = CellOf(id);
        if (cell == Layout.Nowhere) Unselect();
        else if (LegalMoves.CanTap(position.Board, cell)) Move(id);
        else if (IsSettled(cell)) Select(cell);
    }

    void Select(int cell)
    {
        var board = position.Board;
        // Copied first, since Unselect resets the field. If the same cell is tapped again,
        // unselecting is all that happens.
        var (id, before) = selected;
        Unselect();
        if (before != Layout.Nowhere && AreNeighbours(before, cell))
        {
            Move(id, board.Pieces[cell].Id);
            return;
        }
        if (cell == before || !board.Pieces[cell].Exists) return;
        if (board.CanMove(cell))
        {
            selected = (board.Pieces[cell].Id, cell);
            answers.Select(board.Pieces[cell].Id, cell);
        }
        else answers.SelectFail(board.Coverings[cell].Exists ? board.Coverings[cell].Id : board.Pieces[cell].Id, cell);
        Answer();
    }

    void Unselect()
    {
        // Without a selection nothing is sent. Otherwise the message goes out before the reset, as
        // it needs the old id and cell.
        if (selected.Cell == Layout.Nowhere) return;
        answers.Unselect(selected.Id, selected.Cell);
        Answer();
        selected = (0, Layout.Nowhere);
    }

    /// <summary>
    /// Diagonal cells are 2 apart and a cell is 0 from itself, so neither counts.
    /// </summary>
    bool AreNeighbours(int one, int other) => Distance(one, other) == 1;
}
