/*
 * Holds tuning numbers for falling, collecting, shuffling and the end of a level, as plain records
 * without logic. QmConfig keeps one object of each type and, when its Instance is first asked for,
 * decodes the bytes found under the field's name into a new object that replaces the default one.
 * A record that is missing or damaged therefore leaves its numbers at 0 and its strings empty, and
 * readers have to cope with that. The number in Tag identifies a property within the stored
 * record, so it has to stay in step with the data.
 */
using tbl;
using Wire;

namespace QmCore.Data;

/// <summary>How pieces fall, in ten-thousandths of a cell per tick.</summary>
public sealed class QmConfigDropConfig : Extensible
{
    /// <summary>
    /// Whole numbers keep the small steps of a fall exact: a velocity of 2500 is a quarter of a
    /// cell per tick, so a piece needs 4 ticks for one cell.
    /// </summary>
    [Tag(1)] public int AccelerateMin { get; set; }
    [Tag(2)] public int AccelerateMax { get; set; }
    [Tag(3)] public int StartVelocityMin { get; set; }
    [Tag(4)] public int StartVelocityMax { get; set; }
    [Tag(5)] public int MaxVelocity { get; set; }
    [Tag(6)] public int MaxSpeedLv1 { get; set; }
    [Tag(7)] public int MaxSpeedLv2 { get; set; }
    [Tag(8)] public int AvionStartEffect { get; set; }
    [Tag(9)] public int AvionLandEffect { get; set; }
    [Tag(10)] public int RocketStart_V { get; set; }
    [Tag(11)] public int RocketStart_H { get; set; }
    [Tag(12)] public int RocketStart_Cross { get; set; }
    [Tag(13)] public int BombStart { get; set; }
}

/// <summary>How collected pieces fly to their targets.</summary>
public sealed class QmConfigCollectConfig : Extensible
{
    /// <summary>
    /// Being a speed, it makes the flight time grow with the distance: at 8, a way of 12 units
    /// takes 1.5 seconds.
    /// </summary>
    [Tag(1)] public float FlySpeed { get; set; }   // world units a second
    [Tag(2)] public uint FlyInterval { get; set; }
    [Tag(3)] public uint ArriveStayTime { get; set; }
    [Tag(4)] public uint CollectWaitTime { get; set; }
    /// <summary>
    /// A count of pieces in spite of its name, so it can't be added to or compared with
    /// FlyInterval.
    /// </summary>
    [Tag(5)] public uint MaxFlyInterval { get; set; }   // pieces of a batch that start one after the other
    [Tag(6)] public float DwarfDieAnimTime { get; set; }
    [Tag(7)] public float CoinJumpTime { get; set; }   // seconds
    [Tag(8)] public float CoinJumpHeight { get; set; }
    [Tag(9)] public uint EvaTimeNormal { get; set; }
    [Tag(10)] public uint EvaTimeDwarf { get; set; }
    [Tag(11)] public uint EvaTimeBlock { get; set; }
    [Tag(12)] public uint DwarfCollectWaitTime { get; set; }
    [Tag(13)] public float FlayAcc { get; set; }
    [Tag(14)] public float fly_ratio_max { get; set; }
    [Tag(15)] public float fly_ratio_min { get; set; }
    [Tag(16)] public float fly_angle_max { get; set; }
    [Tag(17)] public float angle_min { get; set; }
    [Tag(18)] public float DwarfFlySpeed { get; set; }
    [Tag(19)] public float EndFlyDist { get; set; }
    [Tag(20)] public float BoomFlySpeed { get; set; }
    /// <summary>
    /// RowOf names the table whose row this number picks, here the curves. Without a record the id
    /// is 0.
    /// </summary>
    [Tag(21), RowOf(typeof(CurveConfigBase))] public int Boom_curve_id { get; set; }
    [Tag(22)] public float ToLockFlySpeed { get; set; }
    [Tag(23), RowOf(typeof(CurveConfigBase))] public int ToLockCurveIdUp { get; set; }
    [Tag(24), RowOf(typeof(CurveConfigBase))] public int ToLockCurveIdDown { get; set; }
    [Tag(25)] public uint UnlockTime { get; set; }
    [Tag(26)] public float ToBottleFlySpeed { get; set; }
    [Tag(27), RowOf(typeof(CurveConfigBase))] public int ToBottleCurveIdUp { get; set; }
    [Tag(28), RowOf(typeof(CurveConfigBase))] public int ToBottleCurveIdDown { get; set; }
    [Tag(29)] public uint BottleLevelChangeTime { get; set; }
    [Tag(30)] public int BottleLevelMax { get; set; }
    /// <summary>
    /// Only the proportions of the three weights matter: 1, 2 and 1 split a flight of 0.8 seconds
    /// into 0.2, 0.4 and 0.2, and 2, 4 and 2 do the same. If all three are 0 there is no sum to
    /// divide by.
    /// </summary>
    [Tag(31)] public uint CollectFlyBigTime { get; set; }   // weights of growing, flying and shrinking
    [Tag(32)] public uint CollectFlyIdleTime { get; set; }
    [Tag(33)] public uint CollectFlySmallTime { get; set; }
}

/// <summary>How the board is shuffled and pieces are exchanged, in ticks.</summary>
public sealed class QmConfigReloadConfig : Extensible
{
    [Tag(1)] public uint WaitTime { get; set; }
    [Tag(2)] public uint ReloadTime1 { get; set; }
    [Tag(3)] public uint ReloadTime2 { get; set; }
    [Tag(4)] public uint ReloadTime3 { get; set; }
    /// <summary>
    /// These times are unsigned, so a difference between two of them wraps instead of going
    /// negative: 6 - 10 gives 4294967292. Compare before subtracting.
    /// </summary>
    [Tag(5)] public uint ReloadInMinPieceTime { get; set; }
    [Tag(6)] public uint ReloadOutMinPieceTime { get; set; }
    [Tag(7)] public uint ReloadInMaxPieceTime { get; set; }
    [Tag(8)] public uint ReloadOutMaxPieceTime { get; set; }
    [Tag(9)] public uint ReloadInWaitPieceTime { get; set; }
    [Tag(10)] public uint ReloadOutWaitPieceTime { get; set; }
    [Tag(11)] public int ReloadLoopTimes { get; set; }
    [Tag(12)] public int ReloadMaxAttempts { get; set; }
    /// <summary>
    /// The four names start as empty strings, so a QmConfig that keeps its default record hands out
    /// no null here.
    /// </summary>
    [Tag(13)] public string AnimBirth { get; set; } = "";
    [Tag(14)] public string AnimUpload { get; set; } = "";
    [Tag(15)] public string AnimShake { get; set; } = "";
    [Tag(16)] public string AnimCrash { get; set; } = "";
    /// <summary>
    /// Measured in seconds, unlike the tick counts around it, so it needs converting before the two
    /// are combined.
    /// </summary>
    [Tag(17)] public float DeltaTime { get; set; }   // seconds
    [Tag(18)] public int MaxDeltas1 { get; set; }
    [Tag(19)] public int MaxDeltas2 { get; set; }
    [Tag(20)] public float ScaleAlpha { get; set; }
    [Tag(21)] public float Ratio { get; set; }
    [Tag(22)] public uint SwapToolTime { get; set; }
    [Tag(23)] public uint SwapLogicTick { get; set; }
    [Tag(24)] public uint ExchangePreTick { get; set; }
    [Tag(25)] public uint ExchangeMoveTick { get; set; }
    [Tag(26)] public uint ExchangeLastTick { get; set; }
}

/// <summary>How a level ends and what it pays.</summary>
public sealed class QmConfigResultConfig : Extensible
{
    [Tag(1)] public uint SuccessTime { get; set; }
    [Tag(2)] public uint SuccessResultTime { get; set; }
    [Tag(3)] public uint FailTime { get; set; }
    [Tag(4)] public uint InitCoin { get; set; }
    /// <summary>
    /// A whole number of hundredths: 50 stands for a half. Multiply before dividing by 100, since
    /// 50 / 100 is 0 in integer arithmetic.
    /// </summary>
    [Tag(5)] public uint HardCoinCoefficient { get; set; }   // per cent
    [Tag(6)] public uint CrashBombInterval { get; set; }
    [Tag(7)] public uint CreateBombInterval { get; set; }
    [Tag(8)] public uint BombCreateTime { get; set; }
    [Tag(9)] public int SmallBombCount { get; set; }
    [Tag(10)] public int BigBombCount { get; set; }
    [Tag(11)] public int AvionCount { get; set; }
    [Tag(12)] public uint CreateTime { get; set; }
    /// <summary>
    /// Stays 0 when no record was read, and an integer division by 0 throws, so a divisor taken
    /// from here has to be checked first.
    /// </summary>
    [Tag(13)] public uint CoinCountDiv { get; set; }
    [Tag(14)] public uint AddStepInterval { get; set; }
    [Tag(15)] public uint BigHardCoinCoefficient { get; set; }   // per cent
    [Tag(16)] public uint StreakGiftsTime { get; set; }
    [Tag(17)] public uint JoyTime { get; set; }
    [Tag(18)] public uint RewardTurnTime { get; set; }
    [Tag(19)] public uint RewardTime { get; set; }
}
