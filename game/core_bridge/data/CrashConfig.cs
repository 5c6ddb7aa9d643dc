/*
 * Holds delays as plain unsigned numbers, with no method that checks, clamps or converts them. The
 * Tag attribute from Wire ties each property to its own number, 1 to 73 without a gap, and that
 * number has to stay with its property when lines are moved or names change. A value that has not
 * been set reads as 0, the same as a delay set to 0 on purpose. Names end in Time or Tick, but the
 * unit is the same for both.
 */
using Wire;

namespace QmCore.Data;

/// <summary>How long things take to break, in ticks.</summary>
public sealed class QmConfigCrashConfig : Extensible
{
    /// <summary>
    /// Being unsigned, these counts can't go below zero. Compare before subtracting: in unchecked
    /// arithmetic 20u - 30u gives 4294967286, not -10, and a wait built on that would hardly end.
    /// </summary>
    [Tag(1)] public uint WaitOthersTime { get; set; }
    [Tag(2)] public uint StartCreateTime { get; set; }
    [Tag(3)] public uint StartCollectCreateTime { get; set; }
    [Tag(4)] public uint CreateTime { get; set; }
    [Tag(5)] public uint CreateWaitSmallTime { get; set; }
    [Tag(6)] public uint CreateWaitBigTime { get; set; }
    [Tag(7)] public uint ContinuousWaitTime { get; set; }
    [Tag(8)] public uint NormalCrashTime { get; set; }
    [Tag(9)] public uint CollectCrashTime1 { get; set; }
    [Tag(10)] public uint CollectCrashTime2 { get; set; }
    [Tag(11)] public uint CreateCrashTime { get; set; }
    [Tag(12)] public uint SerialCrashTime { get; set; }
    [Tag(13)] public uint CurtainCrashTime { get; set; }
    [Tag(14)] public uint CurtainCollectTime { get; set; }
    /// <summary>
    /// Easily confused with CurtainCrashWaitTick, tag 18. The two are separate values, so changing
    /// one leaves the other as it was.
    /// </summary>
    [Tag(15)] public uint CurtainCrashWaitTime { get; set; }
    [Tag(16)] public uint BigObstaclesCrashWaitTime { get; set; }
    [Tag(17)] public uint CurtainHeadCrashTime { get; set; }
    [Tag(18)] public uint CurtainCrashWaitTick { get; set; }
    [Tag(19)] public uint ShrinkCrashWaitTick { get; set; }
    [Tag(20)] public uint ShrinkCrashHeadWaitTick { get; set; }
    [Tag(21)] public uint ObstaclesHpCrashWaitTick { get; set; }
    /// <summary>
    /// The question box has its delays in two places: tags 22 to 25 here, and
    /// QuestionBoxWaitPreFlyTick at tag 73. Look at both when its timing changes.
    /// </summary>
    [Tag(22)] public uint QuestionBoxFlyTick { get; set; }
    [Tag(23)] public uint QuestionBoxSelectCrashTick { get; set; }
    [Tag(24)] public uint QuestionBoxSelectCreatTick { get; set; }
    [Tag(25)] public uint QuestionBoxCrashTick { get; set; }
    [Tag(26)] public uint RouletteFullCrashWaitTick { get; set; }
    /// <summary>
    /// Tags 27 to 30 repeat the four names of the question box above, in the same order, but hold
    /// values of their own. Tuning one kind of box does not tune the other.
    /// </summary>
    [Tag(27)] public uint DropBoxFlyTick { get; set; }
    [Tag(28)] public uint DropBoxSelectCrashTick { get; set; }
    [Tag(29)] public uint DropBoxSelectCreatTick { get; set; }
    [Tag(30)] public uint DropBoxCrashTick { get; set; }
    [Tag(31)] public uint WallPaperCrashTick { get; set; }
    [Tag(32)] public uint CatHouseCatHideTick { get; set; }
    [Tag(33)] public uint CatHouseCatBirthTick { get; set; }
    [Tag(34)] public uint CatHouseCrashTick { get; set; }
    [Tag(35)] public uint ConveyorMoveTick { get; set; }
    [Tag(36)] public uint ConveyorMoveCompleteTick { get; set; }
    [Tag(37)] public uint ConveyorMoveWaitTick { get; set; }
    [Tag(38)] public uint ConveyorJianTouMoveWaitTick { get; set; }
    [Tag(39)] public uint ConveyorLiuGuangMoveTick { get; set; }
    [Tag(40)] public uint VinesSpreadTick { get; set; }
    [Tag(41)] public uint VinesSpreadWaitTick { get; set; }
    [Tag(42)] public uint VinesSpreadCompleteTick { get; set; }
    [Tag(43)] public uint FlowerpotCrashTick { get; set; }
    [Tag(44)] public uint VinesChargeTick { get; set; }
    [Tag(45)] public uint GoldCrashTick { get; set; }
    [Tag(46)] public uint PuzzleDebrisCrashTick { get; set; }
    [Tag(47)] public uint PuzzleAllCrashTick { get; set; }
    [Tag(48)] public uint PuzzleEffectBornTick { get; set; }
    [Tag(49)] public uint PuzzleEffectFlyTick { get; set; }
    [Tag(50)] public uint PuzzleStatueSwitchTick { get; set; }
    [Tag(51)] public uint StatueCrashTick { get; set; }
    [Tag(52)] public uint PumpkinCrashTick { get; set; }
    /// <summary>
    /// Shares only a prefix with the pumpkin box, whose own delays are tags 53 to 56.
    /// </summary>
    [Tag(53)] public uint PumpkinBoxTriggerTick { get; set; }
    [Tag(54)] public uint PumpkinBoxFlyTick { get; set; }
    [Tag(55)] public uint PumpkinBoxSelectCrashTick { get; set; }
    [Tag(56)] public uint PumpkinBoxSelectCreatTick { get; set; }
    [Tag(57)] public uint VacuumsMoveTick { get; set; }
    [Tag(58)] public uint VacuumsCrashTick { get; set; }
    [Tag(59)] public uint VacuumsMoveEndTick { get; set; }
    [Tag(60)] public uint VacuumsSelfCrashTick { get; set; }
    [Tag(61)] public uint IcecubeCrashTick { get; set; }
    [Tag(62)] public uint PhonographCrashTick { get; set; }
    [Tag(63)] public uint IceScultureFloorProtectTick { get; set; }
    [Tag(64)] public uint VacuumsCollectWaitTick { get; set; }
    [Tag(65)] public uint ComboIntervalTick { get; set; }
    [Tag(66)] public uint CatFoodFlyPreTick { get; set; }
    [Tag(67)] public uint CatFoodFlyTick { get; set; }
    [Tag(68)] public uint CatFoodFlyLastTick { get; set; }
    [Tag(69)] public uint CatFoodCrashTick { get; set; }
    [Tag(70)] public uint ItemKeyCrashTick { get; set; }
    [Tag(71)] public uint BowknotCrashTick { get; set; }
    [Tag(72)] public uint BowknotCrashIntervalTick { get; set; }
    /// <summary>
    /// Numbers follow the order of the lines, not the kind of piece, which is why this one is away
    /// from its group. A further property would take 74.
    /// </summary>
    [Tag(73)] public uint QuestionBoxWaitPreFlyTick { get; set; }
}
