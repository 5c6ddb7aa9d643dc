/*
 * Holds tuning numbers for bombs, rainbows, planes, rubber balls and dragonflies, again as records
 * without logic. Each type is decoded on its own by QmConfig.Load, so damage to one record leaves
 * the others usable. Since Load puts a new object into the field, a reference taken from a
 * QmConfig before loading still shows the defaults; going through QmConfig.Instance avoids this.
 * The properties can be written, and a change is seen by everyone who shares that object.
 */
using tbl;
using Wire;

namespace QmCore.Data;

/// <summary>What bombs pay, how they merge and how hard they shake the board.</summary>
public sealed class QmConfigBombConfig : Extensible
{
    [Tag(1)] public uint CrashBomb1 { get; set; }
    [Tag(2)] public uint CrashBomb2 { get; set; }
    [Tag(3)] public uint CrashBomb3 { get; set; }
    [Tag(4)] public uint CrashBomb4 { get; set; }
    [Tag(5)] public uint CrashAvion { get; set; }
    [Tag(6)] public uint CrashFirecracker { get; set; }
    [Tag(7)] public uint RestoreFirecracker { get; set; }
    [Tag(8)] public uint BaseWaitFrame { get; set; }
    /// <summary>
    /// These ids carry no RowOf mark, unlike the curve ids of QmConfigRocketConfig, so code that
    /// looks for the attribute does not come across them.
    /// </summary>
    [Tag(9)] public int curve_id1 { get; set; }
    [Tag(10)] public int curve_id2 { get; set; }
    [Tag(11)] public int curve_id3 { get; set; }
    [Tag(12)] public float curve_distance1 { get; set; }
    [Tag(13)] public float curve_distance2 { get; set; }
    [Tag(14)] public float curve_distance3 { get; set; }
    /// <summary>
    /// The limits are numbered 2 and 3 to match the curves; the first curve has none.
    /// </summary>
    [Tag(15)] public int curve_limit2 { get; set; }
    [Tag(16)] public int curve_limit3 { get; set; }
    [Tag(17)] public int create_bomb_frame { get; set; }   // ticks in which pieces fly together
    [Tag(18)] public int CoinBomb1 { get; set; }
    [Tag(19)] public int CoinBomb2 { get; set; }
    [Tag(20)] public int CoinBomb3 { get; set; }
    [Tag(21)] public int CoinBomb4 { get; set; }
    [Tag(22)] public int CoinAvion { get; set; }
    [Tag(23)] public int Bomb_BB_Merge { get; set; }
    [Tag(24)] public int Bomb_BB_Crash_Wait { get; set; }
    [Tag(25)] public int Bomb_BV_Merge { get; set; }
    [Tag(26)] public int Shake_Power_1 { get; set; }
    [Tag(27)] public int Shake_Power_2 { get; set; }
    [Tag(28)] public int Shake_Power_3 { get; set; }
    [Tag(29)] public int Shake_Power_4 { get; set; }
    [Tag(30)] public int Shake_Power_5 { get; set; }
    [Tag(31)] public int Shake_Power_6 { get; set; }
    [Tag(32)] public int ComboFreeTime { get; set; }
    /// <summary>
    /// Follows ComboFreeTime with number 33 because 32 was taken. Another property needs an unused
    /// number too, such as 34, wherever its name would sort.
    /// </summary>
    [Tag(33)] public int Shake_Power_7 { get; set; }
}

/// <summary>How a rainbow charges and fires, in ticks.</summary>
public sealed class QmConfigRainbowConfig : Extensible
{
    [Tag(1)] public uint CreateTime { get; set; }
    [Tag(2)] public uint CrashTime { get; set; }
    [Tag(3)] public uint ChargeTime { get; set; }
    [Tag(4)] public uint HitTime { get; set; }
    /// <summary>
    /// A share and not a tick count, unlike the times around it: half of a wait of 20 ticks is 10
    /// ticks.
    /// </summary>
    [Tag(5)] public float CrashLineEffectPercent { get; set; }   // part of the time before a piece flies off
    [Tag(6)] public uint WaitDoubleCrash { get; set; }
    [Tag(7)] public uint Coin { get; set; }
    [Tag(8)] public uint CrashWaitTime { get; set; }
    [Tag(9)] public uint FlyInterval { get; set; }
}

/// <summary>How planes and rubber balls fly.</summary>
public sealed class QmConfigRocketConfig : Extensible
{
    /// <summary>
    /// This share and AroundTimePercent are both taken from the whole flight, not one from the
    /// other: a quarter of 40 ticks is 10 ticks for either.
    /// </summary>
    [Tag(1)] public float LiftTimePercent { get; set; }   // part of the flight
    [Tag(2)] public float AroundSpeed { get; set; }
    [Tag(3)] public float AroundTimePercent { get; set; }   // part of the flight
    [Tag(4)] public float AroundParamA { get; set; }
    [Tag(5)] public float AroundParamB { get; set; }
    [Tag(6), RowOf(typeof(CurveConfigBase))] public int BoomerangCurveIdUpLevel1 { get; set; }
    [Tag(7), RowOf(typeof(CurveConfigBase))] public int BoomerangCurveIdDownLevel1 { get; set; }
    [Tag(8), RowOf(typeof(CurveConfigBase))] public int BoomerangCurveIdUpLevel2 { get; set; }
    [Tag(9), RowOf(typeof(CurveConfigBase))] public int BoomerangCurveIdDownLevel2 { get; set; }
    [Tag(10), RowOf(typeof(CurveConfigBase))] public int BoomerangCurveIdUpLevel3 { get; set; }
    [Tag(11), RowOf(typeof(CurveConfigBase))] public int BoomerangCurveIdDownLevel3 { get; set; }
    /// <summary>
    /// Two limits are enough to part distances into the three levels of curves above: with 3 and 6,
    /// flights of 2, 5 and 8 cells fall into the first, second and third. The second limit has to
    /// be the larger one, or the middle level has no range.
    /// </summary>
    [Tag(12)] public int BoomerangCurveLimit1 { get; set; }   // cells
    [Tag(13)] public int BoomerangCurveLimit2 { get; set; }   // cells
    [Tag(14)] public int BoomerangArriveTime { get; set; }
    [Tag(15)] public int BoomerangTakeOffTime { get; set; }
    /// <summary>
    /// Works only together with a value of another record: if 4 cells take a RocketTime of 20, the
    /// pace is 5 ticks a cell. Changing either one changes the speed.
    /// </summary>
    [Tag(16)] public int RocketBaseLength { get; set; }   // cells that take LogicConfig.RocketTime
    [Tag(17)] public int RubberBallTakeOffTime { get; set; }
    /// <summary>
    /// Sets the pace together with RubberBallBaseTick: 5 cells in 20 ticks make 4 ticks a cell, so
    /// 10 cells would take 40.
    /// </summary>
    [Tag(18)] public int RubberBallBaseLength { get; set; }   // cells that take RubberBallBaseTick
    [Tag(19)] public int RubberBallBaseTick { get; set; }
    [Tag(20)] public int RubberBallRecover { get; set; }
    [Tag(21)] public int RubberBallMinTick { get; set; }
    [Tag(22)] public int RubberBallMaxTick { get; set; }
}

/// <summary>How a dragonfly flies.</summary>
public sealed class QmConfigDragonflyConfig : Extensible
{
    /// <summary>
    /// Has the same names, types and numbers as the first five properties of QmConfigRocketConfig,
    /// but is a record of its own, so tuning one does not touch the other.
    /// </summary>
    [Tag(1)] public float LiftTimePercent { get; set; }
    [Tag(2)] public float AroundSpeed { get; set; }
    [Tag(3)] public float AroundTimePercent { get; set; }
    [Tag(4)] public float AroundParamA { get; set; }
    [Tag(5)] public float AroundParamB { get; set; }
}
