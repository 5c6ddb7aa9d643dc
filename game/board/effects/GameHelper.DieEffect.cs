/*
 * Turns the way in which a board object broke into effects and a shake. The object's kind finds a
 * table row, the crash type picks one list of that row, and its effects are played at the object.
 * Some pieces also raise a shake event, which other code can call for through Shake.
 */
using MatchCore;
using tbl;
using VX.Game.Effect;
using static coremsg.QmEnumCrashType;

// How board objects end.
public static partial class GameHelper
{
    /// <summary>
    /// Replaces the order that EffectParams works out from the piece and the board; the effect's
    /// own layer settings still apply afterwards.
    /// </summary>
    const int DieEffectOrder = 100;

    /// <summary>
    /// Shared by all shakes, so a listener that keeps it sees its type change with the next one.
    /// </summary>
    static readonly GameEventDefine.PlayShakeEffectArg shaking = new();

    /// <summary>Shows the effects that the tables have for what broke the object, and shakes the board where the object is a bomb.</summary>
    public static void PlayDieEffect(QMEntityController? controller)
    {
        if (controller?.GetPieceInfo() is null) return;
        // A variableTypeId other than 0 decides the row, but the shake below goes by EntityID
        // alone.
        var kind = controller.variableTypeId != 0 ? controller.variableTypeId : controller.EntityID;
        // A missing row, a crash type without a list and an empty list all end here, so they
        // prevent the shake too.
        if (CrashEffectConfigUtility.Instance.Get(kind) is not { } row || EffectsOf(row, controller.CrashType) is not { Count: > 0 } effects) return;

        var shake = controller.EntityID switch { PieceIds.Area => 1, PieceIds.Column or PieceIds.Row or PieceIds.Cross => 2, _ => 0 };
        // Pieces with shake 2 only shake here; their effects are not played.
        if (shake != 2)
            foreach (var effect in effects) EffectItem.Play(new EffectParams(effect, controller) { Order = DieEffectOrder });
        if (shake != 0) Shake(shake);
    }

    /// <summary>Shakes the board in one of its ways.</summary>
    public static void Shake(int type)
    {
        shaking.type = type;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.PLAY_SHAKE_EFFECT, shaking);
    }

    /// <summary>
    /// Some causes share a list: EN_CT_DUAL_RAINBOW reads EN_CT_THREE_V, for instance. An unlisted
    /// cause gives null, and nothing happens.
    /// </summary>
    static List<int>? EffectsOf(CrashEffectConfig row, coremsg.QmEnumCrashType cause) => cause switch
    {
        EN_CT_THREE_V or EN_CT_DUAL_RAINBOW or EN_CT_Roulette_Full or EN_CT_SpotRemove or EN_CT_Vacuums => row.EN_CT_THREE_V,
        EN_CT_THREE_H => row.EN_CT_THREE_H,
        EN_CT_FOUR_V => row.EN_CT_FOUR_V,
        EN_CT_FOUR_H => row.EN_CT_FOUR_H,
        EN_CT_FIVE_M => row.EN_CT_FIVE_M,
        EN_CT_FIVE_L => row.EN_CT_FIVE_L,
        EN_CT_WINDOW => row.EN_CT_WINDOW,
        EN_CT_NEIGHBOUR => row.EN_CT_NEIGHBOUR,
        EN_CT_BOMB_H => row.EN_CT_BOMB_H,
        EN_CT_BOMB_V => row.EN_CT_BOMB_V,
        EN_CT_BOMB_B => row.EN_CT_BOMB_B,
        EN_CT_BOMB_BB => row.EN_CT_BOMB_BB,
        EN_CT_RAINBOW => row.EN_CT_RAINBOW,
        EN_CT_BOMB_CROSS or EN_CT_BOMB_CROSS_B => row.EN_CT_BOMB_X,
        EN_CT_AVION => row.EN_CT_AVION,
        EN_CT_AVIONAVION => row.EN_CT_AVIONAVION,
        EN_CT_RELATE => row.EN_CT_RELATE,
        EN_CT_SHOVEL => row.EN_CT_SHOVEL,
        EN_CT_ROCKET => row.EN_CT_ROCKET,
        EN_CT_DWARF => row.EN_CT_DWARF,
        EN_CT_RUBBERBALL => row.EN_CT_RUBBERBALL,
        _ => null,
    };
}
