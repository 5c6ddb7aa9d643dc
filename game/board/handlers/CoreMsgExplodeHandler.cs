/*
 * Shows a special going off at its cell. PlayEffect first animates and raises the piece, if it
 * still exists, then looks up the crash type in a table for the effect, beams, sound and shake.
 * Each beam is a pooled effect whose RocketEffect is started here with its direction and its reach
 * in cells, and then flies by itself.
 */
using coremsg;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static coremsg.QmEnumCrashType;
using static QmCore.Data.QmAnimationStateDefine;
using static VX.Game.Effect.RocketEffect;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>A special goes off: beams, a flash, a shaking board. What it hits bursts by events of its own.</summary>
public static class CoreMsgExplodeHandler
{
    const int Order = 100;
    const int DoubleBombOrder = 104, PlaneOrder = 105;
    [RowOf(typeof(QmEffectInfo))] const int BeamRight = 1161, BeamLeft = 1162, BeamUp = 1163, BeamDown = 1164, DoubleBomb = 1024;
    const int ItemBeams = 25;   // an item's own beams come so many rows later

    /// <summary>
    /// A crash type without a row still gets its piece animated, but nothing more. Effect 0 means
    /// none: EN_CT_BOMB_BB has it because Raise plays that effect on the piece itself.
    /// </summary>
    static readonly Dictionary<QmEnumCrashType, Explosion> Explosions = new()
    {
        [EN_CT_BOMB_H] = new(1166, Beams.Level),
        [EN_CT_BOMB_V] = new(1166, Beams.Upright),
        [EN_CT_BOMB_CROSS] = new(1166, Beams.Level | Beams.Upright),
        [EN_CT_BOMB_BB] = new(0, Audio: 40123, Shake: 4),
        [EN_CT_AVION] = new(1022, Audio: 40115, Shake: 3),
        [EN_CT_AVIONAVION] = new(1040, Shake: 6),
        [EN_CT_ROCKET_BOMB_H] = new(1166, Beams.Level, IsCarried: true, Audio: 40114, Shake: 5),
        [EN_CT_ROCKET_BOMB_V] = new(1166, Beams.Upright, IsCarried: true, Audio: 40114, Shake: 5),
        [EN_CT_ROCKET_BOMB_B] = new(1021, Audio: 40117, Shake: 1),
    };

    public static void PlayEffect(MsgExplode data, IMapController controller)
    {
        var pos = QmVector2.Convert(data.pos!);
        // Effects hang on the cell's block, so without one even the piece's animation is skipped.
        if (controller.GetLayoutBlock(pos) is not { } block) return;
        var piece = controller.GetEntity((int)data.id);
        if (piece is not null)
        {
            GameHelper.EntityPlayAnimation(piece, State.Blast_TakeOff);
            Raise(piece, data.crash_type);
        }
        if (!Explosions.TryGetValue(data.crash_type, out var explosion)) return;

        if (explosion.Effect != 0) Play(explosion.Effect);
        if ((explosion.Beams & Beams.Level) != 0)
        {
            Beam(BeamRight, EffectDir.right, data.right);
            Beam(BeamLeft, EffectDir.left, data.left);
        }
        if ((explosion.Beams & Beams.Upright) != 0)
        {
            Beam(BeamUp, EffectDir.up, data.up);
            Beam(BeamDown, EffectDir.down, data.down);
        }
        AudioManager.Instance.PlayAudio(explosion.Audio);
        if (explosion.Shake != 0) GameHelper.Shake(explosion.Shake);

        EffectItem Play(int effect) => EffectItem.Play(new EffectParams(effect, block.Object, Order, controller));

        void Beam(int effect, EffectDir direction, int reach)
        {
            // Only a cross with id 0 takes the later rows: the right beam becomes 1161 + 25 =
            // 1186. The same shift must fit all four beams.
            if (data.crash_type == EN_CT_BOMB_CROSS && data.id == 0) effect += ItemBeams;
            // If no effect could be played, or it carries no RocketEffect, the null checks drop
            // this beam and the others still start.
            Play(effect).EffectComp?.Get<RocketEffect>()?.init(direction, reach, pos, explosion.IsCarried);
        }
    }

    /// <summary>What takes off is seen above the others.</summary>
    static void Raise(QMEntityController piece, QmEnumCrashType type)
    {
        if (type == EN_CT_AVION) GameHelper.SetSortingOrder(piece.Transform, PlaneOrder);
        // From here on only the double bomb is handled.
        if (type != EN_CT_BOMB_BB) return;
        piece.SetSortingOrder(DoubleBombOrder);
        GameHelper.EntityPlayAnimation(piece, State.Bomb_BB);
        EffectItem.Play(new EffectParams(DoubleBomb, piece));
    }

    /// <summary>
    /// The values are 0, 1 and 2, so a cross is 1 | 2 = 3 and passes both beam tests. A further
    /// direction would need an explicit 4, as the next default value is 3.
    /// </summary>
    [Flags] enum Beams { None, Level, Upright }

    /// <param name="IsCarried">A plane has brought it: its beams are faster.</param>
    readonly record struct Explosion(
        [property: RowOf(typeof(QmEffectInfo))] int Effect, Beams Beams = Beams.None, bool IsCarried = false,
        [property: RowOf(typeof(AudioEventBase))] int Audio = 0, int Shake = 0);
}
