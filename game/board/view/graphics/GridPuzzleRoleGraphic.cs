using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using VX.Core.QmCore.Common;
using VX.Game.Effect;

/// <summary>The frames of all pictures that are not whole yet, and the moment in which one is.</summary>
public sealed class GridPuzzleRoleGraphic : CellShapeGraphic
{
    const string FinishClip = "PuzzleRootAni";
    const int OutlineEffect = 1231, OutlineOrder = 84;   // the first of five effects, one for each tile that frames are made of

    readonly List<int> puzzles = [];
    readonly HashSet<int> whole = [];
    int puzzle_id;

    public MapControllerUtility? mapControllerUtility
    {
        get;
        set
        {
            field = value;
            whole.Clear();
        }
    }

    /// <summary>Moves the cells of a finished picture as one.</summary>
    [Authored] public ClipPlayer? ani_parent { get; set; }

    /// <summary>A finished picture rises from its frame. Each of its cells may ask for it.</summary>
    public void PlayCrashAni(int id)
    {
        if (ani_parent is null || !whole.Add(id)) return;
        if (whole.Count == 1) ani_parent.Transform.Position = MiddleOf(id);   // another that is whole by now goes along
        foreach (var view in mapControllerUtility!.Entities)
            if (IsOf(view, id)) view.Transform?.SetParent(ani_parent.Transform);
        ani_parent.Play(FinishClip);
    }

    /// <summary>The frame of a finished picture bursts, once.</summary>
    public void CrashEffect(int id, IMapController board)
    {
        if (!whole.Remove(id)) return;
        puzzle_id = id;
        foreach (var (tile, _, middle) in TilesOf(mapControllerUtility!.MapInfo!))
            EffectItem.Play(new EffectParams(OutlineEffect + tile - 1, Object, OutlineOrder, board) { DeltaPosition = Transform.ToWorld(new(middle, 0)) - Transform.Position });
        Refill();
    }

    Vector3 MiddleOf(int id)
    {
        var (sum, cells) = (Vector3.Zero, 0);
        foreach (var view in mapControllerUtility!.Entities)
            if (IsOf(view, id)) (sum, cells) = (sum + view.PositionV3, cells + 1);
        return sum / Math.Max(cells, 1);
    }

    static bool IsOf(QMEntityController view, int id) => view.Looks is PuzzleLooks looks && looks.Puzzle_id == id;

    private protected override bool Shows(QmVector2 cell) => IdAt(cell) == puzzle_id;

    int IdAt(QmVector2 cell) => (mapControllerUtility!.GetCovering(cell)?.Looks as PuzzleLooks)?.Puzzle_id ?? -1;

    protected override void Fill(Shape shape)
    {
        if (mapControllerUtility?.MapInfo is not { Column: > 0 } map) return;
        puzzles.Clear();
        foreach (var view in mapControllerUtility.Entities)
            if (view.Looks is PuzzleLooks { Puzzle_id: var id } && (view.CurrentState != EEntityState.Crash || whole.Contains(id)) && !puzzles.Contains(id)) puzzles.Add(id);
        foreach (var id in puzzles)
        {
            puzzle_id = id;
            AddCells(shape, map);
        }
    }
}
