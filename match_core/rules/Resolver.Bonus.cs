namespace MatchCore;

/// <summary>The end of a won level: all specials go off, then the steps that are left become specials and go off too.</summary>
public sealed partial class Resolver
{
    const int MostAtOnce = 12;
    const int FuseUnits = 2;   // between one special of the bonus and the next
    const int MostRounds = 30; // birth places and boxes may bring specials as fast as they go off

    readonly List<(int Cell, int Id)> fuses = new(64);
    BonusPrices? prices;   // while the bonus runs

    int coins;

    /// <summary>Runs the whole bonus; it pays on top of the coins that there are.</summary>
    public int PlayBonus(BonusPrices bonusPrices, int coinsBefore)
    {
        (prices, isQuiet, coins) = (bonusPrices, true, coinsBefore);
        if (HasMore) GoOn();
        SetOffAll();
        while (position.Steps > 0 && !level.IsEndless && TurnSteps()) SetOffAll();
        (prices, isQuiet) = (null, false);
        return coins;
    }

    void SetOffAll()
    {
        for (var round = 0; round < MostRounds; round++)
        {
            fuses.Clear();
            for (var cell = 0; cell < layout.Count; cell++)
            {
                if (board.Piece(cell).Special != Special.None && !board.Coverings[cell].Exists) fuses.Add((cell, board.Pieces[cell].Id));
            }
            if (fuses.Count == 0) return;
            Begin();
            StartWave();
            Run();
        }
    }

    /// <summary>Lights the bonus's next special when its time has come, unless another one has set it off already. True while more are to come.</summary>
    bool LightFuse()
    {
        var number = time / FuseUnits;
        if (number >= fuses.Count) return false;
        var (cell, id) = fuses[number];
        if (time % FuseUnits == 0 && board.Pieces[cell].Id == id) SetOffAlone(cell, distance: number);
        return true;
    }

    bool TurnSteps()
    {
        var any = false;
        for (var count = 0; count < MostAtOnce && position.Steps > 0; count++)
        {
            var cell = FindPlace(isApart: false);
            if (cell == Layout.Nowhere) return any;
            position.Steps--;
            trace?.Add(BeatKind.Step, value: position.Steps);
            Turn(cell, DrawBonusKind(), CreateType.Bonus);
            any = true;
        }
        return any;
    }

    int DrawBonusKind()
    {
        var draw = position.Misc.Below(prices!.LineShare + prices.AreaShare + prices.PlaneShare);
        if (draw < prices.AreaShare) return PieceIds.Area;
        if (draw < prices.AreaShare + prices.PlaneShare) return PieceIds.Plane;
        return position.Misc.Below(2) == 0 ? PieceIds.Row : PieceIds.Column;
    }

    void Pay(CrashType type, int cell)
    {
        var price = prices?.Of(type) ?? 0;
        if (price == 0) return;
        coins += price;
        trace?.Add(BeatKind.Coins, cell: cell, value: price, other: coins);
    }
}
