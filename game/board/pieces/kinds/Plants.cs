using System.Numerics;
using coremsg;
using QmCore.Data;
using VX.Core.QmCore.Common;
using static coremsg.HpVinesCrashType;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A flowerpot, from which vines grow along a line.</summary>
sealed class FlowerpotLooks : KindLooks
{
    public override void Join(QmMapInfo map)
    {
        if (Arguments(map, map.Pieces) is not [>= 0 and <= 3 and var direction, var length, ..]) return;
        for (var i = 1; i <= length; i++)
            if (Map.GetCovering(view.Pos + VineLooks.Ways[direction] * i)?.Looks is VineLooks vine) vine.VinesSetRoa(direction);
    }
}

/// <summary>A cell of a vine. It looks away from its pot.</summary>
sealed class VineLooks : KindLooks
{
    const int OrderAtPot = 79;

    /// <summary>The steps of the directions 0 to 3.</summary>
    public static readonly QmVector2[] Ways = [QmVector2.Up, QmVector2.Down, QmVector2.Left, QmVector2.Right];

    /// <summary>How the picture, which grows to the right, is turned, mirrored and moved for each of them.</summary>
    static readonly (float Turn, float Mirror, Vector3 Place)[] Poses =
        [(90, 1, new(0, -10, 0)), (90, -1, new(0, 10, 0)), (0, -1, new(10, 0, 0)), (0, 1, new(-10, 0, 0))];

    HpVinesCrashType cur_VinesCrashType;

    public override void Begin() => cur_VinesCrashType = Vines_Normal;

    public override bool TakePoints(MsgHp data)
    {
        cur_VinesCrashType = data.vines_type;
        view.GameObject?.ActiveSelf = true;   // a new one is hidden until it grows
        if (data.vines_type >= Vines_Birth_up) VinesSetRoa(data.vines_type - Vines_Birth_up);
        return false;
    }

    public void VinesSetRoa(int direction)
    {
        if (view.Skeleton is not { } picture) return;
        var (turn, mirror, place) = Poses[Math.Clamp(direction, 0, 3)];
        (picture.LocalRotation, picture.LocalScale, picture.LocalPosition) = (Turns.Euler(0, 0, turn), new Vector3(mirror, 1, 1), place);
        SetVinesOrder(view.Pos - Ways[Math.Clamp(direction, 0, 3)]);
    }

    /// <summary>Each cell lies behind the one that is nearer to the pot, and all behind the pot.</summary>
    void SetVinesOrder(QmVector2 towardsPot)
    {
        if (Map.GetCovering(towardsPot) is { IsVines: true } before)
        {
            view.SetSortingOrder(before.RenderOrder - 1);
            return;
        }
        if (Map.GetPiece(towardsPot) is { IsFlowerpot: true } pot) pot.SetSortingOrder(OrderAtPot + 1);
        view.SetSortingOrder(OrderAtPot);
    }

    internal override Loss? LossAt(int hp) => cur_VinesCrashType switch
    {
        _ when hp is < 0 or > 3 => null,
        Vines_Normal => new Loss(hp == 0 ? Blast : Idle2_1 - hp + 1, 40254, hp == 0 ? 1158 : hp < 3 ? 1157 : 0),
        Vines_Charge => hp > 1 ? new Loss(Vines_Charge1 + hp - 2) : null,
        Vines_Hit_Fail => hp > 0 ? new Loss(Vines_GrowFail1 + hp - 1) : null,
        _ => new Loss(hp == 0 ? None : Vines_Grow1 + hp - 1, 40255),
    };

    public override void End()
    {
        if (view.Skeleton is { } picture) (picture.LocalScale, picture.LocalPosition) = (Vector3.One, default);
    }
}
