/*
 * Carries tuning values that other code reads through QmConfig.Instance.GameConstConfig, as
 * QmRequest.Difficulty does when a level starts. The class only stores them, so limits and units
 * are up to whoever fills it in and whoever reads it. Whole counts and ids are int, while factors,
 * times and colour parts are float.
 */
using Wire;

namespace QmCore.Data;

/// <summary>The numbers of play around the board: fades, target weights, difficulty and what boosters are worth.</summary>
public sealed class QmConfigGameConstConfig : Extensible
{
    [Tag(1)] public int StartMapID { get; set; }
    [Tag(2)] public int EndMapID { get; set; }
    [Tag(3)] public float UIOpFadeInTime { get; set; }   // seconds
    [Tag(4)] public float UIOpFadeOutTime { get; set; }   // seconds
    [Tag(5)] public float UIOpFadeAlpah { get; set; }
    [Tag(6)] public float EntityOpFadePlusR { get; set; }
    [Tag(7)] public float EntityOpFadePlusG { get; set; }
    [Tag(8)] public float EntityOpFadePlusB { get; set; }
    [Tag(9)] public float EntityOpFadePlusA { get; set; }
    [Tag(10)] public float ObjectOpFadePlusA { get; set; }
    [Tag(11)] public int PieceNormalTarget { get; set; }
    [Tag(12)] public int PieceDropTarget { get; set; }
    [Tag(13)] public int PieceObstacleTarget { get; set; }
    [Tag(14)] public int SprogStartCostStep { get; set; }
    [Tag(15)] public int SprogStepInterval { get; set; }
    [Tag(16)] public int SprogPieceDropNumber { get; set; }
    [Tag(17)] public int SupperPieceNumber { get; set; }
    [Tag(18)] public int EasyLevelLosing { get; set; }
    [Tag(19)] public int HardLevelLosing { get; set; }
    [Tag(20)] public int SupperHardLevelLosing { get; set; }
    [Tag(21)] public int EdgedLevelLeftStep { get; set; }
    [Tag(22)] public int EdgedLevelTargetProgress { get; set; }
    [Tag(23)] public int EdgedPieceDropNumber { get; set; }
    [Tag(24)] public float GoldImpactFactor { get; set; }
    /// <summary>
    /// The upper limit is declared before the lower one, so take care with the order when passing
    /// both on.
    /// </summary>
    [Tag(25)] public float GoldMaxImpactValue { get; set; }
    [Tag(26)] public float GoldMinImpactValue { get; set; }
    [Tag(27)] public int FailTimesBase { get; set; }
    [Tag(28)] public int FailTimesMax { get; set; }   // not below FailTimesBase
    [Tag(29)] public float FailImpactFactor { get; set; }
    [Tag(30)] public float OffLineImpactFactor { get; set; }
    [Tag(31)] public float OffLineTimeBase { get; set; }   // hours
    [Tag(32)] public float OffLineTimeMax { get; set; }   // hours
    [Tag(33)] public int NewDynamicOpenLevel { get; set; }
    [Tag(34)] public int NewDynamicCloseLevel { get; set; }
    [Tag(35)] public float NewDynamicAddDiff1 { get; set; }
    [Tag(36)] public float NewDynamicAddDiff2 { get; set; }
    [Tag(37)] public float NewDynamicAddDiff3 { get; set; }
    [Tag(38)] public int AvionCost { get; set; }
    [Tag(39)] public int BombCost { get; set; }
    [Tag(40)] public int RainbowCost { get; set; }
    [Tag(41)] public int SpotCost { get; set; }
    [Tag(42)] public int CrossCost { get; set; }
    [Tag(43)] public int SwapCost { get; set; }
    /// <summary>
    /// QmRequest.Difficulty multiplies by this only when the setbacks add up to more than zero.
    /// With setbacks of 0.5, 0.25 and 0.25 the sum times 10 is 10, and a factor of 1.5 makes it 15.
    /// A sum of -0.25 becomes -2.5, skips the factor and is cut to -2. Left at 0, the factor wipes
    /// out positive setbacks while negative ones still count.
    /// </summary>
    [Tag(44)] public float DynamicAddDiffImpactValue { get; set; }
}
