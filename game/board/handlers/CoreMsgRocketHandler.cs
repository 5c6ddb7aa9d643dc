using System.Numerics;
using coremsg;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using VX.Game.Effect;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Planes start for their targets. A single one flies itself; more of them are copies that first spread around it.</summary>
public static class CoreMsgRocketHandler
{
    const int TargetOrder = 101, SpreadOrder = 105;
    [RowOf(typeof(QmEffectInfo))] const int TargetEffect = 1006;
    const float SpreadTime = 0.1333f;

    /// <summary>Where the copies spread to, in cells; the third way is for all further ones.</summary>
    static readonly Vector3[] Spread = [.. Enumerable.Range(0, 3).Select(static third =>
        Vector3.Transform(new Vector3(0.315f, 0.623f, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitZ, third * MathF.Tau / 3)))];

    public static void Rocket(MsgRocket data, IMapController controller)
    {
        if (controller.GetEntity((int)data.id) is not { } launcher) return;
        var isAlone = data.target.Count == 1;
        for (var i = 0; i < data.target.Count; i++)
        {
            var plane = isAlone ? launcher : Copy(launcher, controller);
            if (plane is null) return;
            Aim(plane, QmVector2.Convert(data.target[i]), i < data.type.Count && data.type[i] == 1, controller);
            if (isAlone) plane.ChangeState(EEntityState.Rocket);
            else StartAside(plane, Spread[Math.Min(i, Spread.Length - 1)] * controller.GetMap().Grid.Step);
        }
    }

    static QMEntityController? Copy(QMEntityController launcher, IMapController controller) => controller.GetMap()
        .AddClientItem(MapControllerUtility.GetPieceInfo(QmConfig.Instance.ItemIdConfig.Avion), launcher.Pos, QmPieceInfo.DrawGroupType.DynamicEntity);

    /// <param name="atCorner">Where four cells meet, to the upper left of the target.</param>
    static void Aim(QMEntityController plane, QmVector2 target, bool atCorner, IMapController controller)
    {
        var corner = atCorner ? new Vector3(-0.5f, 0.5f, 0) * controller.GetMap().Grid.Step : default;
        (plane.TargetPos, plane.TargetVec2) = (controller.GetLayoutPosition(target) + corner, target);
        if (controller.GetLayoutBlock(target) is not { } block) return;
        var mark = EffectItem.Play(new EffectParams(TargetEffect, block.Object, TargetOrder, controller));
        mark.EffectComp?.Transform.Position += corner;
        plane.SelectEffect = mark;
    }

    /// <summary>The view brings the copy there and lets it fly.</summary>
    static void StartAside(QMEntityController plane, Vector3 way)
    {
        (plane.Looks as PlaneLooks)?.Spread(way, SpreadTime);
        GameHelper.SetSortingOrder(plane.Transform, SpreadOrder);
    }
}
