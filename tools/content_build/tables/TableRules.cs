/*
 * Tests the rows of one table, already read and completed, and throws at the first broken rule, so
 * that Tables.Build writes nothing for a table with a mistake. The rules are data: a row type, the
 * column to blame, a test and the end of a sentence, built by small factory methods that turn
 * typed tests into one common shape. Check runs them in list order over the rows, then compares
 * the id ranges if the table is the one that holds them. What tables say of each other is not
 * looked at here, but in Tables.Connect.
 */
using System.Text.RegularExpressions;
using QmCore.Data;
using tbl;

namespace ContentBuild;

/// <summary>What must hold within a table besides what its columns' attributes say.</summary>
static class TableRules
{
    /// <summary>
    /// Like the other mistakes this continues a sentence: Check puts the column's name before it
    /// and a full stop after it, so it begins in lower case and has no stop of its own.
    /// </summary>
    const string Schedule = "must be minute, hour, day, month and weekday, like */15 9-17 * * 1-5";

    /// <summary>
    /// The order counts, since the first broken rule ends the check. That is why the lower limits
    /// are tested above 0 before the upper ones are compared with them. A rule names the column
    /// where the error is shown, even if its test reads several, as with ReloadInMaxPieceTime,
    /// whose wait and duration together must fit into ReloadTime1.
    /// </summary>
    static readonly Rule[] All =
    [
        // What would be divided by, last no time or make a thing vanish when it is 0.
        .. NotZero<QmConfigLogicConfig>("tick_swap_duration_time tick_crash_hit_duration_time param_drag_delta RocketTime IdleRandomAnim_Min IdleRandomAnim_Max tick_simple_collect_wait tick_simple_collect_fly tick_simple_collect_end DropHintEffect"),
        .. NotZero<QmConfigBombConfig>("create_bomb_frame"),
        .. NotZero<QmConfigRainbowConfig>("ChargeTime HitTime"),
        .. NotZero<QmConfigRocketConfig>("BoomerangCurveLimit1 BoomerangCurveLimit2 BoomerangArriveTime BoomerangTakeOffTime RocketBaseLength RubberBallTakeOffTime RubberBallBaseLength RubberBallBaseTick RubberBallRecover RubberBallMinTick RubberBallMaxTick"),
        .. NotZero<QmConfigCollectConfig>("FlySpeed BoomFlySpeed DwarfFlySpeed CoinJumpTime CoinJumpHeight CollectFlyBigTime CollectFlyIdleTime CollectFlySmallTime"),
        .. NotZero<QmConfigReloadConfig>("WaitTime ReloadTime1 ReloadTime2 ReloadTime3 ReloadInMinPieceTime ReloadOutMinPieceTime ReloadInMaxPieceTime ReloadOutMaxPieceTime SwapLogicTick ExchangeMoveTick ExchangeLastTick"),
        .. NotZero<QmConfigCrashConfig>("CurtainCollectTime ConveyorMoveTick ConveyorJianTouMoveWaitTick ConveyorLiuGuangMoveTick PuzzleEffectBornTick PuzzleEffectFlyTick"),
        .. NotZero<QmConfigGameConstConfig>("UIOpFadeInTime UIOpFadeOutTime UIOpFadeAlpah"),
        .. NotZero<QmConfigAnimationConfig>("GameEndCollect GameEndCollectDelta"),

        Each<QmConfigLogicConfig>("IdleRandomAnim_Max", static config => config.IdleRandomAnim_Max >= config.IdleRandomAnim_Min, "is below IdleRandomAnim_Min"),
        Each<QmConfigRocketConfig>("RubberBallMaxTick", static config => config.RubberBallMaxTick >= config.RubberBallMinTick, "is below RubberBallMinTick"),
        Each<QmConfigReloadConfig>("ReloadInMaxPieceTime", static config => config.ReloadInWaitPieceTime + config.ReloadInMaxPieceTime <= config.ReloadTime1,
            "and the wait before it take longer than ReloadTime1"),
        Each<QmConfigReloadConfig>("ReloadOutMaxPieceTime", static config => config.ReloadOutWaitPieceTime + config.ReloadOutMaxPieceTime <= config.ReloadTime3,
            "and the rest after it take longer than ReloadTime3"),
        Each<QmConfigGameConstConfig>("FailTimesMax", static config => config.FailTimesMax >= config.FailTimesBase, "is below FailTimesBase"),
        Each<QmConfigGameConstConfig>("OffLineTimeMax", static config => config.OffLineTimeMax >= config.OffLineTimeBase, "is below OffLineTimeBase"),
        Each<QmConfigItemIdConfig>("CoinId", static config => config.CoinId is not 0 and not 50077, "must be an id of its own: 50077 is the piece of coin levels"),
        Each<QmConfigItemIdConfig>("Rainbow", static config => config.Rainbow == 50103, "must be 50103, which the board knows by this id"),
        Each<QmConfigItemIdConfig>("Avion", static config => config.Avion == 50104, "must be 50104, which the board knows by this id"),
        Each<QmConfigItemIdConfig>("Coverings_Curtain_Start", static config => (config.Coverings_Curtain_Start, config.Coverings_Curtain_End) == (60008, 60013),
            "and its end must be 60008 and 60013, which the board knows by these ids"),

        Each<QmEffectInfo>("LifeTime", static effect => effect.BindType == QmEffectInfo.EBindType.BindToParent || effect.LifeTime > 0,
            "must be above 0 for an effect bound to a position, else it is gone at once"),
        Each<CurveConfigBase>("type", static curve => curve.type != 2, "is 2, which makes no curve"),
        Each<TableRewardGroup>("ItemCounts", static group => group.ItemCounts.Count == group.ItemIds.Count, "must hold as many numbers as there are ItemIds"),
        Each<TableCommodity>("commodity_cost_list", static goods => goods.commodity_cost_list.Count == goods.item_id_list.Count, "must hold as many numbers as there are items paid"),
        Each<TableContinueStep>("add_step", static offer => offer.add_step == 5, "must be 5, which is what the match core adds"),
        Each<QmPieceInfo>("Losses", HasAllLosses, "must have a line for each number of hits that can be left, else nothing is seen of some"),
        Each<FreeBuildFurniture>("furnitureSize", static piece => Regex.IsMatch(piece.furnitureSize, @"^([1-9]|1\d|2[0-4])\*([1-9]|1\d|2[0-4])$"),
            "must be written like 2*3: 1 to 24 cells across and deep, as the floor has"),
        Each<ItemBase>("item_extents", static item => item.item_type != 7 || item.item_extents is [var piece, ..] && piece == item.id,
            "must begin with the item's own id: furniture has the id of its item"),
        Each<ScheduledAI>("trigger_condition", static errand => IsSchedule(errand.trigger_condition), Schedule),
        Each<RandomNPC>("trigger_condition", static visit => IsSchedule(visit.trigger_condition), Schedule),
        Each<TableSkinCondition>("Type", static condition => condition.TypeCategory == 2 && Enum.IsDefined((TaskInfoSkinConditionAll.kConditionUsability)condition.Type),
            "must be 4 for a level, 5 for fame or -1 for a task, and TypeCategory 2, else the look needs not be earned"),
        Each<NormalMapSequenceBase>("rewardid", static level => level.rewardid.Count % 2 == 0, "must be pairs of an item and its number"),
        Each<NormalMapSequenceBase>("open_drop", static level => level.open_drop <= 0 || level is { drop_section.Count: >= 2, danger_stage_drops.Count: >= 6, agonal_stage_drops.Count: >= 6 },
            "needs two values in drop_section and six in each list of drops"),

        Counting<NormalMapSequenceBase>("sequence", static level => level.sequence),
        Counting<PopularityLevel>("level", static level => level.level),
        Counting<InGameItemBase>("times", static offer => offer.times),
        Counting<TableContinueStep>("id", static offer => offer.id),

        Apart<TableStore>("sort", static pack => (pack.type, pack.sort)),
        Apart<TableActivity>("Sort", static activity => (activity.ActivityPosition, activity.Sort)),
    ];

    /// <summary>
    /// Throws for the first mistake and returns nothing otherwise; an empty table passes. The
    /// reader made the rows, so it can turn a row and a column into the place in the text that the
    /// error shows.
    /// </summary>
    public static void Check(TableFile table)
    {
        var (_, rows, reader) = table;
        // Rules are the outer loop, so a late row that breaks an early rule is told before an
        // early row that breaks a late one. IsInstanceOfType also accepts derived rows, which lets
        // a rule for a base class serve them, and it must come before Holds, which casts the row.
        foreach (var rule in All)
            for (var i = 0; i < rows.Count; i++)
                if (rule.Row.IsInstanceOfType(rows[i]) && !rule.Holds(rows, i)) throw reader.Error(rows[i], rule.Column, $"{rule.Column} {rule.Mistake}.");

        // The pattern fits a table of exactly one row of this type.
        if (rows is [QmConfigItemIdConfig ids]) CheckRanges(ids, reader);
    }

    /// <summary>Each kind of piece has a range of ids, and a piece can only be of one kind.</summary>
    static void CheckRanges(QmConfigItemIdConfig ids, RowReader reader)
    {
        // The unboxing needs a property of type int, and a name that does not exist fails here. So
        // a column that ends in _Start needs a partner that ends in _End.
        int Id(string name) => (int)typeof(QmConfigItemIdConfig).GetProperty(name)!.GetValue(ids)!;
        // Coverings_Curtain_Start, for example, loses its last six letters and gets _End instead,
        // which gives the range 60008 to 60013. Ranges whose end is 0 or less count as not in use.
        // Sorting by start is what makes it enough to compare neighbours below.
        var ranges = TableKind.Members(typeof(QmConfigItemIdConfig)).Select(static member => member.Name).Where(static name => name.EndsWith("_Start"))
            .Select(name => (Name: name, Start: Id(name), End: Id(name[..^"_Start".Length] + "_End"))).Where(static range => range.End > 0).OrderBy(static range => range.Start).ToList();
        // Zipping the list with itself, shifted by one, gives each range and its successor. Both
        // ends belong to a range: after one that ends at 60013 the next may start at 60014, but
        // not at 60013.
        foreach (var (range, next) in ranges.Zip(ranges.Skip(1)))
            if (range.End >= next.Start) throw reader.Error(ids, next.Name, $"{next.Name} lies within the range that {range.Name} begins.");
    }

    /// <summary>
    /// Makes one rule for each name in a list separated by single spaces. Names must be public
    /// properties of T, as the compiler does not check them. Convert.ToSingle lets whole and
    /// fractional columns share the test: 0.5 passes, 0 and negative numbers do not.
    /// </summary>
    static IEnumerable<Rule> NotZero<T>(string columns) =>
        from column in columns.Split(' ')
        let member = typeof(T).GetProperty(column)!
        select new Rule(typeof(T), column, (rows, i) => Convert.ToSingle(member.GetValue(rows[i])) > 0, "must be above 0");

    /// <summary>
    /// With 3 hit points, lines for 1 and 2 are needed, as those can be left after a hit. With 1 or
    /// fewer nothing can be left, and Math.Max keeps the count given to Range from going below 0,
    /// where it would throw. A piece without any lines passes, and additional lines do no harm.
    /// </summary>
    static bool HasAllLosses(QmPieceInfo piece) =>
        piece.Losses.Count == 0 || Enumerable.Range(1, Math.Max(piece.PropHp.IntValue, 1) - 1).All(points => piece.Losses.Exists(loss => loss.Hp == points));

    static bool IsSchedule(string written) => written.Split(' ', StringSplitOptions.RemoveEmptyEntries) is { Length: 5 } fields && Array.TrueForAll(fields, CronSchedule.isValid);

    /// <summary>
    /// For tests that need nothing but the row itself. The cast holds because Check asks for the
    /// row's type first.
    /// </summary>
    static Rule Each<T>(string column, Func<T, bool> holds, string mistake) => new(typeof(T), column, (rows, i) => holds((T)rows[i]), mistake);

    /// <summary>
    /// Compares with the position, which starts at 0: the numbers 1, 2, 3 pass, while 1, 3 fails at
    /// the second row, and so does 1, 1. The rows must therefore also be written in ascending
    /// order.
    /// </summary>
    static Rule Counting<T>(string column, Func<T, int> number) => new(typeof(T), column, (rows, i) => number((T)rows[i]) == i + 1, "must count from 1 without a gap");

    /// <summary>Players see the rows in this order.</summary>
    static Rule Apart<T>(string column, Func<T, (int, int)> place) =>
        new(typeof(T), column, (rows, i) => !rows.Take(i).Any(other => place((T)other) == place((T)rows[i])), "is that of a row above, and only one can come first");

    /// <summary>
    /// Holds gets all rows and an index rather than one row, because Counting needs the position
    /// and Apart the rows above.
    /// </summary>
    sealed record Rule(Type Row, string Column, Func<List<object>, int, bool> Holds, string Mistake);
}
