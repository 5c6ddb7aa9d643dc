using Engine.Ui;
using VX.Core.QmCore.Common;

/// <summary>The frames of all pictures that are not whole yet.</summary>
public sealed class GridPuzzleRoleGraphic : CellShapeGraphic
{
    readonly List<int> puzzles = [];
    int puzzle_id;

    public MapControllerUtility? mapControllerUtility;

    private protected override bool Shows(QmVector2 cell) => IdAt(cell) == puzzle_id;

    int IdAt(QmVector2 cell) => (mapControllerUtility!.GetCovering(cell)?.Looks as PuzzleLooks)?.Puzzle_id ?? -1;

    protected override void Fill(Shape shape)
    {
        if (mapControllerUtility?.MapInfo is not { Column: > 0 } map) return;
        puzzles.Clear();
        foreach (var view in mapControllerUtility.Entities)
            if (view.Looks is PuzzleLooks { Puzzle_id: var id } && view.CurrentState != EEntityState.Crash && !puzzles.Contains(id)) puzzles.Add(id);
        foreach (var id in puzzles)
        {
            puzzle_id = id;
            AddCells(shape, map);
        }
    }
}
