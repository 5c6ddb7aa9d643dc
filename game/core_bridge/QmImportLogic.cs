/*
 * Sorts causes of breaking by comparing enum values, and keeps no state.
 */
using coremsg;
using static coremsg.QmEnumCrashType;

namespace QmNativeCore;

/// <summary>Families of what makes pieces break.</summary>
public static class QmImportLogic
{
    public static bool IsMatchThree(QmEnumCrashType type) => type is EN_CT_THREE_V or EN_CT_THREE_H;

    /// <summary>
    /// Enum order decides here: a value numbered between the two bounds is taken in without being
    /// named.
    /// </summary>
    public static bool IsNormalCrash(QmEnumCrashType type) => type is >= EN_CT_THREE_V and <= EN_CT_WINDOW;

    /// <summary>
    /// Values between the two ranges count only if named at the end.
    /// </summary>
    public static bool IsBombCrash(QmEnumCrashType type) =>
        type is (>= EN_CT_BOMB_H and <= EN_CT_BOMB_BB) or (>= EN_CT_BOMB_CROSS and <= EN_CT_AVIONAVION) or EN_CT_SpotRemove or EN_CT_Vacuums;
}
