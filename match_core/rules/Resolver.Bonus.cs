namespace MatchCore;

/// <summary>What the specials of the bonus pay, and how often each of them is drawn for a step that is left.</summary>
public sealed record BonusPrices
{
    public int Line { get; init; } = 2;
    public int Area { get; init; } = 3;
    public int Cross { get; init; } = 4;
    public int BigArea { get; init; } = 5;
    public int Plane { get; init; } = 2;
    public int Rainbow { get; init; } = 5;

    public int LineShare { get; init; } = 3;
    public int AreaShare { get; init; } = 1;
    public int PlaneShare { get; init; } = 1;

    internal int Of(CrashType type) => type switch
    {
        CrashType.Row or CrashType.Column => Line,
        CrashType.Area => Area,
        CrashType.Cross => Cross,
        CrashType.BigArea => BigArea,
        CrashType.Plane => Plane,
        CrashType.Rainbow => Rainbow,
        _ => 0,
    };
}

/// <summary>The end of a won level: all specials go off, then the steps that are left become specials and go off too.</summary>
public sealed partial class Resolver
{
    const int MostAtOnce = 12;
    const int FuseUnits = 2;   // between one special of the bonus and the next

    readonly List<(int Cell, int Id)> fuses = [];
    BonusPrices? prices;   // while the bonus runs

    /// <summary>All coins of the bonus so far.</summary>
    public int Coins { get; private set; }

    /// <summary>Runs the whole bonus and returns its coins.</summary>
    public int PlayBonus(BonusPrices bonusPrices)
    {
        (prices, isQuiet, Coins) = (bonusPrices, true, 0);
        SetOffAll();
        while (position.Steps > 0 && !level.IsEndless && TurnSteps()) SetOffAll();
        (prices, isQuiet) = (null, false);
        return Coins;
    }

    void SetOffAll()
    {
        while (true)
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
        var coins = prices?.Of(type) ?? 0;
        if (coins == 0) return;
        Coins += coins;
        trace?.Add(BeatKind.Coins, cell: cell, value: coins, other: Coins);
    }
}
