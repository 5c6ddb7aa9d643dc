namespace MatchCore;

/// <summary>The in-level items.</summary>
public enum Item { None = 0, SpotRemove = 1, CrossRemove = 2, Exchange = 3 }

/// <summary>What the player brings along or has earned: boosters on the board and items used in the level. None of it costs a step.</summary>
public sealed partial class Resolver
{
    /// <summary>Puts specials in the place of random colours, where there is room with something beside them that can be swapped, and no two of them side by side.</summary>
    public void Give(ReadOnlySpan<int> kindIds, int how)
    {
        foreach (var id in kindIds)
        {
            var cell = FindPlace(isApart: true);
            if (cell == Layout.Nowhere) cell = FindPlace(isApart: false);
            if (cell != Layout.Nowhere) Turn(cell, id, how);
        }
    }

    /// <summary>A random cell whose colour can become something else.</summary>
    int FindPlace(bool isApart, bool sparesBirths = false)
    {
        free.Clear();
        for (var cell = 0; cell < layout.Count; cell++)
        {
            if (CanBeReplaced(cell) && !(isApart && (HasSpecialBeside(cell) || !HasPartner(cell))) && !(sparesBirths && layout.Born[cell])) free.Add(cell);
        }
        return free.Count == 0 ? Layout.Nowhere : free[position.Misc.Below(free.Count)];
    }

    /// <summary>A plain colour: more of them come. Keys don't.</summary>
    bool CanBeReplaced(int cell) => board.Piece(cell).Id is >= PieceIds.FirstColour and <= PieceIds.LastColour && !board.Coverings[cell].Exists;

    /// <summary>A rainbow between pieces that are tied up could never go off.</summary>
    bool HasPartner(int cell)
    {
        foreach (var side in Sides)
        {
            if (layout.Next(cell, side) is var beside and not Layout.Nowhere && board.CanMove(beside) && !board.IsWalled(cell, beside)) return true;
        }
        return false;
    }

    bool HasSpecialBeside(int cell)
    {
        foreach (var side in Sides)
        {
            if (layout.Next(cell, side) is var beside and not Layout.Nowhere && board.Piece(beside).Special != Special.None) return true;
        }
        return false;
    }

    /// <summary>Uses an item that is already paid for. The second cell is only read for an exchange, which leaves alone what is fixed to its cell.</summary>
    public bool Use(Item item, int cell, int second = Layout.Nowhere)
    {
        if (cell == Layout.Nowhere) return false;
        switch (item)
        {
            case Item.SpotRemove:
                Begin();
                StartWave();
                strike = ++strikes;
                BeginImpact((int)CrashType.SpotRemove, cell);
                HitByBlast(cell);
                Run();
                return true;
            case Item.CrossRemove:
                Begin();
                StartWave();
                Ignite(new(Blast.Cross, CrashType.Cross, cell) { Own = Layout.Nowhere, Partner = Layout.Nowhere }, 0, -1);
                Run();
                return true;
            case Item.Exchange when second != Layout.Nowhere && board.CanFall(cell) && board.CanFall(second):
                Begin();
                trace?.Add(BeatKind.Exchange, board.Pieces[cell].Id, cell, second, board.Pieces[second].Id);
                Exchange(cell, second);
                StartWave();
                Run(second, cell);
                return true;
            default:
                return false;
        }
    }

    public void AddSteps(int steps) => position.Steps += steps;
}
