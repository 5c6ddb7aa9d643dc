/*
 * Groups small, independent sets of values for how the board looks and moves: skins by name,
 * speeds, growth, animation lengths and effects. The classes share no state, and tag numbers start
 * again in each, so a number means something only together with its class. Skins are strings held
 * directly, whereas curves and board effects are int references to rows of other tables, marked
 * with RowOf. The classes do no lookup themselves; a reader picks the property and then finds the
 * skin or row.
 */
using tbl;
using Wire;

namespace QmCore.Data;

/// <summary>The skins of tubes, by the sides they join.</summary>
public sealed class QmConfigTubeSkinConfig : Extensible
{
    /// <summary>
    /// The initializers in the skin classes keep these strings from being null before a value is
    /// assigned, so a reader can use them without a null check.
    /// </summary>
    [Tag(1)] public string None { get; set; } = "";
    [Tag(2)] public string C { get; set; } = "";
    [Tag(3)] public string U { get; set; } = "";
    [Tag(4)] public string D { get; set; } = "";
    [Tag(5)] public string L { get; set; } = "";
    [Tag(6)] public string R { get; set; } = "";
    /// <summary>
    /// The order of letters counts in these names: UR is tag 7 and RU is tag 12, each with its own
    /// string. Code that builds a name from two sides must not swap them.
    /// </summary>
    [Tag(7)] public string UR { get; set; } = "";
    [Tag(8)] public string LD { get; set; } = "";
    [Tag(9)] public string RD { get; set; } = "";
    [Tag(10)] public string UL { get; set; } = "";
    [Tag(11)] public string DL { get; set; } = "";
    [Tag(12)] public string RU { get; set; } = "";
    [Tag(13)] public string LU { get; set; } = "";
    [Tag(14)] public string DR { get; set; } = "";
    [Tag(15)] public string U_Plat { get; set; } = "";
    [Tag(16)] public string D_Plat { get; set; } = "";
    [Tag(17)] public string L_Plat { get; set; } = "";
    [Tag(18)] public string R_Plat { get; set; } = "";
}

/// <summary>The skins of the arrows on tubes.</summary>
public sealed class QmConfigTubeArrowConfig : Extensible
{
    /// <summary>
    /// Runs clockwise from up, while the single-letter skins of the tube class go U, D, L, R. An
    /// index made for one order picks the wrong entry in the other.
    /// </summary>
    [Tag(1)] public string Up { get; set; } = "";
    [Tag(2)] public string Right { get; set; } = "";
    [Tag(3)] public string Down { get; set; } = "";
    [Tag(4)] public string Left { get; set; } = "";
}

/// <summary>The skins of rails, by the sides they join.</summary>
public sealed class QmConfigRailwaySkinConfig : Extensible
{
    /// <summary>
    /// Tags 1 to 14 have the same names in the same order as in QmConfigTubeSkinConfig, but the
    /// strings are separate. The four _Plat names exist only for tubes.
    /// </summary>
    [Tag(1)] public string None { get; set; } = "";
    [Tag(2)] public string C { get; set; } = "";
    [Tag(3)] public string U { get; set; } = "";
    [Tag(4)] public string D { get; set; } = "";
    [Tag(5)] public string L { get; set; } = "";
    [Tag(6)] public string R { get; set; } = "";
    [Tag(7)] public string UR { get; set; } = "";
    [Tag(8)] public string LD { get; set; } = "";
    [Tag(9)] public string RD { get; set; } = "";
    [Tag(10)] public string UL { get; set; } = "";
    [Tag(11)] public string DL { get; set; } = "";
    [Tag(12)] public string RU { get; set; } = "";
    [Tag(13)] public string LU { get; set; } = "";
    [Tag(14)] public string DR { get; set; } = "";
}

/// <summary>The skins of steam pipes, by the sides they join.</summary>
public sealed class QmConfigSteamSkinConfig : Extensible
{
    /// <summary>
    /// Numbered differently from tubes and rails: tag 7 is LU here and UR there. Don't carry values
    /// over by number.
    /// </summary>
    [Tag(1)] public string None { get; set; } = "";
    [Tag(2)] public string NU { get; set; } = "";
    [Tag(3)] public string ND { get; set; } = "";
    [Tag(4)] public string NL { get; set; } = "";
    [Tag(5)] public string NR { get; set; } = "";
    [Tag(6)] public string UD { get; set; } = "";
    [Tag(7)] public string LU { get; set; } = "";
    [Tag(8)] public string RU { get; set; } = "";
    [Tag(9)] public string LD { get; set; } = "";
    [Tag(10)] public string RD { get; set; } = "";
    [Tag(11)] public string LR { get; set; } = "";
    [Tag(12)] public string WU { get; set; } = "";
    [Tag(13)] public string WD { get; set; } = "";
    [Tag(14)] public string WL { get; set; } = "";
    [Tag(15)] public string WR { get; set; } = "";
}

/// <summary>How fast trains are, in ticks.</summary>
public sealed class QmConfigTrainConfig : Extensible
{
    /// <summary>
    /// Whole ticks, unlike the float lengths in QmConfigAnimationConfig, so the two can't be mixed
    /// without conversion.
    /// </summary>
    [Tag(1)] public uint TrainStepTime { get; set; }
    [Tag(2)] public uint GetOffTrainTime { get; set; }
    [Tag(3)] public uint GetOnTrainTime { get; set; }
}

/// <summary>How flower beds grow.</summary>
public sealed class QmConfigParterreConfig : Extensible
{
    [Tag(1)] public int CreateLevel { get; set; }
    [Tag(2)] public int CreateCount { get; set; }
    /// <summary>
    /// Unsigned like GrowTime, while the levels, counts, retries and flower id of this class are
    /// signed. Mixing the two kinds in arithmetic makes C# widen to long.
    /// </summary>
    [Tag(3)] public uint BornTime { get; set; }
    [Tag(4)] public int FlowerId { get; set; }
    [Tag(5)] public uint GrowTime { get; set; }
    [Tag(6)] public int StepControlRetryTimes { get; set; }
    [Tag(7)] public int ParterreRetryTimes { get; set; }
}

/// <summary>How long animations last, and the curves into a new bomb.</summary>
public sealed class QmConfigAnimationConfig : Extensible
{
    [Tag(1)] public float Born { get; set; }
    [Tag(2)] public float Hit { get; set; }
    [Tag(3)] public float Drop { get; set; }
    [Tag(4)] public float Crash { get; set; }
    [Tag(5)] public float Switch { get; set; }
    [Tag(6)] public float CrashEffectTime { get; set; }
    [Tag(7)] public float GameEndCollect { get; set; }   // seconds
    [Tag(8)] public int GameEndCollectDelta { get; set; }   // how many starts the flights are spread over
    /// <summary>
    /// Holds the key of a CurveConfigBase row, not a number to animate with. The up and down curves
    /// are separate references, so both have to name a row.
    /// </summary>
    [Tag(9), RowOf(typeof(CurveConfigBase))] public int BoomGenerateCrashCurveUp { get; set; }
    [Tag(10), RowOf(typeof(CurveConfigBase))] public int BoomGenerateCrashCurveDown { get; set; }
}

/// <summary>The board effects that belong to no piece.</summary>
public sealed class QmConfigEffectConfig : Extensible
{
    /// <summary>
    /// All five effects refer to QmEffectInfo rows. An id that is not set is 0, which is still an
    /// int and not null, so a reader has to decide what a missing row means.
    /// </summary>
    [Tag(1), RowOf(typeof(QmEffectInfo))] public int effect_id_select { get; set; }
    /// <summary>
    /// The spelling "horizonal" is part of the name, and code that uses it has to match. The
    /// horizontal effect comes before the vertical one here, while QmImportLogic.IsMatchThree names
    /// the vertical type first.
    /// </summary>
    [Tag(2), RowOf(typeof(QmEffectInfo))] public int effect_three_match_horizonal { get; set; }
    [Tag(3), RowOf(typeof(QmEffectInfo))] public int effect_three_match_vertical { get; set; }
    [Tag(4), RowOf(typeof(QmEffectInfo))] public int effect_id_rainbow_line { get; set; }
    [Tag(5), RowOf(typeof(QmEffectInfo))] public int effect_create_bomb { get; set; }
}
