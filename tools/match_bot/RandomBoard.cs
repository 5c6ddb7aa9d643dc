/*
 * Draws a whole level from a Random: its size, steps, board, pieces, floors, coverings, walls,
 * births and targets. Build fills the layers cell by cell, then lets JoinWide, LayBelt,
 * ChooseBirths and ChooseTargets rework the same MapRow in that order. Targets come late because
 * they count what the earlier steps have left on the board. The same seed and the same kinds give
 * the same level as long as the draws keep their number and order, so a draw added in the middle
 * changes the levels that known seeds stand for.
 */
using MatchCore;

/// <summary>A level of any size with anything on it.</summary>
static class RandomBoard
{
    const int ForCoins = 2, Colour = 50004;

    // Each with what it needs behind the colon; what covers four cells stands in the lower right one.
    static readonly string[] Pieces =
    [
        .. Range(50011, 5), .. Range(50081, 5), .. Range(50121, 30), "500010", "500030", "50101", "50103", "50104", "50105", "50106", "50107", "50108", "50077", "50061:2", "50061:3",
        .. Range(50067, 4), "50072", "50075", "50091", "50421", .. Range(50151, 10), "50201", "50250", .. Range(50301, 5), "50311:1", "50312:2", "50322:1,50104", "50323:1,50011",
        .. Range(50331, 5), .. Range(50341, 5), "50351:0,3", "50352:1,2", "50353:3,4", "50362", "50364", "50371", "50372", "50381", "50392", "50402", "50405",
        "50411:50001,4,3,5", "50411:50002,2,0,3", "50411:50003,6,7,4", "50431", "50432", "50433", "50441:1,50433,2", "50443:0,50432,3", "50452:1,1,0,0", "50454:1,1,1,1",
    ];
    static readonly string[] Floors = ["40001", "40003", "40061", "40071", "40072", "40073", "40051"];
    static readonly string[] Coverings = ["60001", "60002", "60003", "60007", "60008", "60009", "60101", "60111:1", "60112:2", "60020"];

    static IEnumerable<string> Range(int first, int count) => Enumerable.Range(first, count).Select(static id => $"{id}");

    /// <param name="luck">What it is made of.</param>
    /// <param name="number">Its number.</param>
    /// <param name="exists">Leaves out kinds; all of the game exist unless it says so.</param>
    public static MapRow Build(Random luck, int number, Func<int, bool>? exists = null)
    {
        exists ??= static id => StandardKinds.Table.Number(id) > 0;
        // Asks about the id before the colon, so "50061:2" is looked up as 50061. At least one
        // text of each list must pass, since drawing from an empty array would fail at index 0.
        string[] Known(string[] texts) => [.. texts.Where(text => exists(int.Parse(text.Split(':')[0])))];
        var (pieces, floors, coverings) = (Known(Pieces), Known(Floors), Known(Coverings));
        // The upper bound of Next is exclusive: both sides are 5 to 9 cells long.
        var (columns, rows) = (luck.Next(5, 10), luck.Next(5, 10));
        var map = new MapRow { Id = number, Row = rows, Column = columns, MaxStep = luck.Next(8, 30), LevelModel = luck.Next(10) == 0 ? ForCoins : 1, MinDropUpperlimit = 1 };
        // Percent of cells that get a piece. Floors get half of it and coverings a third, rounded
        // down: a share of 34 gives 34, 17 and 11 percent.
        var share = luck.Next(5, 35);
        for (var cell = 0; cell < rows * columns; cell++)
        {
            // One cell in 40 on average is not a plain tile, and half of those are void, half
            // holes.
            map.Board.Add(luck.Next(40) == 0 ? luck.Next(2) == 0 ? PieceIds.Void : PieceIds.Hole : PieceIds.FirstTile);
            map.Pieces.Add(luck.Next(100) < share ? pieces[luck.Next(pieces.Length)] : "");
            map.Floor.Add(luck.Next(100) < share / 2 ? floors[luck.Next(floors.Length)] : "");
            map.Coverings.Add(luck.Next(100) < share / 3 ? coverings[luck.Next(coverings.Length)] : "");
            map.Walls.Add(new(luck.Next(20) == 0 ? 1 : 0, luck.Next(20) == 0 ? 2 : 0));
        }
        // Wide things were drawn like any others and may lack room. This has to be settled before
        // targets are counted, or a target could ask for a piece that is taken away again.
        JoinWide(map, map.Pieces, "-1");
        JoinWide(map, map.Coverings, "");
        if (luck.Next(3) == 0) LayBelt(map, luck);
        if (luck.Next(3) == 0) ChooseBirths(map);
        map.CurtainTargetList.AddRange([new(50001, 8), new(50002, 3)]);
        map.QuestionBox.AddRange([new(1) { Contents = [new(50104, 3, 0)] }, new(2) { Contents = [new(50011, 2, 1), new(50371, 2, 0)] }]);
        map.ItemsPool.AddRange(Enumerable.Range(PieceIds.FirstColour, luck.Next(4, 7)).Select(static id => new MapRow.Share(id, 10)));
        // Marks the plain tiles of the bottom row with 1 and everything else with 0, so the list
        // has one entry for each cell.
        if (luck.Next(3) == 0) map.Collects.AddRange(map.Board.Select((tile, cell) => cell >= (rows - 1) * columns && tile == PieceIds.FirstTile ? 1 : 0));
        // Coins are the target of such a level, so the pool has to bring them: 5 parts beside 10
        // for each of the four to six colours.
        if (map.LevelModel == ForCoins) map.ItemsPool.Add(new(PieceIds.Coin, 5));
        ChooseTargets(map, luck);
        // Contents and births are written with fixed ids, not drawn from the filtered lists, so
        // they are filtered here. No luck is used for it, which leaves the draws above as they
        // are.
        foreach (var box in map.QuestionBox) box.Contents.RemoveAll(content => !exists(content.Kind));
        foreach (var birth in map.Drops) birth.SpecialPool.RemoveAll(share => !exists(share.Id));
        return map;
    }

    /// <summary>What players can reach: a colour that nothing else collects, and all of a kind that lies there.</summary>
    static void ChooseTargets(MapRow map, Random luck)
    {
        map.Target.Add(new(map.LevelModel == ForCoins ? PieceIds.Coin : Colour, luck.Next(10, 40)));
        // Counts what lies on plain tiles, by the id it is collected as. The parts of a wide piece
        // hold "-1" and are left out, so it counts once. Colours and an id of 0 drop out too.
        var things = Enumerable.Range(0, map.Board.Count).Where(cell => map.Board[cell] == PieceIds.FirstTile).SelectMany(cell => (string[])[map.Pieces[cell], map.Floor[cell], map.Coverings[cell]])
            .Where(static text => text is not ("" or "-1")).Select(TargetOf).Where(static id => id > PieceIds.LastColour || id is > 0 and < PieceIds.FirstColour).ToList();
        if (map.LevelModel == ForCoins || things.Count == 0) return;
        // Draws from the things and not from their kinds: one that lies there six times is six
        // times as likely as one that lies there once.
        var target = things[luck.Next(things.Count)];
        map.Target.Add(new(target, things.Count(thing => thing == target)));

        static int TargetOf(string text) => StandardKinds.Table[StandardKinds.Table.Number(int.Parse(text.Split(':')[0]))].CollectId;
    }

    /// <summary>Makes room for what covers four cells, or takes it away where there is none.</summary>
    static void JoinWide(MapRow map, List<string> layer, string elsewhere)
    {
        // Goes upwards, so the three other cells, which all have lower numbers, are already
        // settled when the lower right one is reached.
        for (var cell = 0; cell < layer.Count; cell++)
        {
            if (layer[cell] is "" or "-1" || !StandardKinds.Table[StandardKinds.Table.Number(int.Parse(layer[cell].Split(':')[0]))].Is(Trait.Wide)) continue;
            // Left, above, and above left: with 7 columns, cell 16 also covers 15, 9 and 8.
            int[] others = [cell - 1, cell - map.Column, cell - map.Column - 1];
            // The tests for the first column and first row come first, because without them the
            // other cells would lie in the row above or have negative numbers.
            if (cell % map.Column == 0 || cell < map.Column || others.Append(cell).Any(part => map.Board[part] != PieceIds.FirstTile) || others.Any(part => layer[part] is not "")) layer[cell] = "";
            else foreach (var part in others) layer[part] = elsewhere;
        }
    }

    /// <summary>Each column bears its pieces in one of three ways.</summary>
    static void ChooseBirths(MapRow map)
    {
        // Adds one entry for each cell, so this may run once for a map.
        for (var cell = 0; cell < map.Board.Count; cell++) map.Drops.Add(new(0));
        for (var x = 0; x < map.Column; x++)
        {
            // The topmost plain tile of the column, or -1 when it has none.
            var cell = Enumerable.Range(0, map.Row).Select(y => x + y * map.Column).FirstOrDefault(cell => map.Board[cell] == PieceIds.FirstTile, -1);
            if (cell < 0) continue;
            map.Drops[cell] = (x % 3) switch
            {
                0 => new(1),
                1 => new(2) { SpecialPool = [new(50001, 3), new(50082, 1), new(50250, 1)] },
                _ => new(1) { SpecialCoveringsPool = [new(60001, 1), new(60004, 1), new(0, 3)] },
            };
        }
    }

    /// <summary>
    /// Replaces the floors of one row from the left and stops at the first cell that is not a plain
    /// tile. The number after the colon is 0 in the first column, 2 in the last and 1 between: with
    /// 6 columns it reads 0, 1, 1, 1, 1, 2.
    /// </summary>
    static void LayBelt(MapRow map, Random luck)
    {
        var row = luck.Next(map.Row);
        for (var x = 0; x < map.Column; x++)
        {
            var cell = row * map.Column + x;
            if (map.Board[cell] != PieceIds.FirstTile) return;
            map.Floor[cell] = $"40101:{(x == 0 ? 0 : x + 1 < map.Column ? 1 : 2)},3";
        }
    }
}
