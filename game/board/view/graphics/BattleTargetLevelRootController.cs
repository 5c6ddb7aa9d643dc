/*
 * Turns a shake event into a short displacement of its own transform. Shake sets strength and a
 * random sideways sign and rewinds the index; OnFixedStep then walks the curve, one entry per
 * fixed step. An index at the curve's end means rest, which is also the starting state.
 */
using System.Numerics;
using QmCore.Data;
using VX.Core.QmCore.Data;
using static GameEventDefine;

/// <summary>Shakes the board when something strong goes off. Planes in the air keep their course.</summary>
public sealed class BattleTargetLevelRootController : Component
{
    /// <summary>How far from rest the board is, step by step.</summary>
    static readonly float[] Curve =
    [
        0.7f, 1, 1, 0.5f, 0, -0.5f, -1, -1, -0.5f, 0, 0.5f, 1, 1, 0.6f, 0.2f, -0.2f,
        -0.6f, -1, -1, -0.6f, -0.2f, 0.2f, 0.5f, 0.7f, 0.7f, 0.6f, 0.5f, 0.4f, 0.3f, 0.2f, 0.1f, 0,
    ];

    /// <summary>
    /// The offset already contained in LocalPosition. Steps are taken against it, so a restarted
    /// shake continues from the present place without drift.
    /// </summary>
    Vector3 moved;
    float shake_Num, direct;
    int CurveIndex = Curve.Length;

    static Transform? Planes => Boards.Current?.GetMap().Grid.GetPieceRoot((int)QmPieceInfo.DrawGroupType.AvionFly);

    protected override void OnCreate() => GameEventManager.Instance.RegisterEvent(PLAY_SHAKE_EFFECT, Shake);

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(PLAY_SHAKE_EFFECT, Shake);

    /// <summary>A weaker shake never cuts off a stronger one.</summary>
    void Shake(GameEventArgs? argument)
    {
        if (argument is not PlayShakeEffectArg { type: var type }) return;
        var power = PowerOf(type);
        // Equal power restarts the curve; at rest, any power is accepted.
        if (CurveIndex < Curve.Length && shake_Num > power) return;
        (shake_Num, CurveIndex, direct) = (power, 0, Random.Shared.Next(2) == 0 ? -1 : 1);
    }

    static int PowerOf(int type)
    {
        var powers = QmConfig.Instance.BombConfig;
        return type switch
        {
            1 => powers.Shake_Power_1,
            2 => powers.Shake_Power_2,
            3 => powers.Shake_Power_3,
            4 => powers.Shake_Power_4,
            5 => powers.Shake_Power_5,
            6 => powers.Shake_Power_6,
            7 => powers.Shake_Power_7,
            _ => 0,
        };
    }

    protected override void OnFixedStep()
    {
        if (CurveIndex >= Curve.Length) return;
        CurveIndex++;
        var away = CurveIndex < Curve.Length ? Curve[CurveIndex] * shake_Num : 0;
        // With strength 10, going from entry 1 to 0.5 gives a vertical step of 5 - 10 = -5. Past
        // the last entry the target is 0, so the step takes back whatever remains.
        var step = new Vector3(away * direct, away, 0) - moved;
        moved += step;
        Transform.LocalPosition += step;
        Planes?.LocalPosition -= step;
    }
}
