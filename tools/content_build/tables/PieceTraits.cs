using QmCore.Data;
using static QmCore.Data.QmProperty;

namespace ContentBuild;

/// <summary>How the traits of pieces are numbered and which kind of value they have; a row's column says neither.</summary>
static class PieceTraits
{
    static readonly HashSet<QmEnumProperty> Numbers =
    [
        QmEnumProperty.CrashId, QmEnumProperty.CollectId, QmEnumProperty.Hp, QmEnumProperty.IdleOcc, QmEnumProperty.IdleRandomAnim,
        QmEnumProperty.FlowerId, QmEnumProperty.HpCollectId, QmEnumProperty.BottleTargetId, QmEnumProperty.ChargeCount,
    ];

    /// <summary>The game asks every piece for these without looking whether they are there.</summary>
    public static readonly string[] OnEveryRow =
    [
        nameof(QmPieceInfo.PropHp), nameof(QmPieceInfo.PropCollectId), nameof(QmPieceInfo.PropBlock), nameof(QmPieceInfo.PropMove), nameof(QmPieceInfo.PropDirectDie),
        nameof(QmPieceInfo.PropNoCollectFly), nameof(QmPieceInfo.PropIdleOcc), nameof(QmPieceInfo.PropIdleRandomAnim), nameof(QmPieceInfo.PropVariable),
    ];

    public static QmProperty For(string column)
    {
        var trait = column switch
        {
            nameof(QmPieceInfo.PropMove) => QmEnumProperty.Moveable,
            nameof(QmPieceInfo.PropNeighbourCrash) => QmEnumProperty.NeighborCrash,
            _ => Enum.Parse<QmEnumProperty>(column["Prop".Length..]),
        };
        return new()
        {
            Property = trait,
            Type = trait switch
            {
                QmEnumProperty.CrashType => QmProperty.ValueType.Crash,
                QmEnumProperty.RocketType => QmProperty.ValueType.RocketTypeV,
                _ => Numbers.Contains(trait) ? QmProperty.ValueType.Int : QmProperty.ValueType.Bool,
            },
        };
    }
}
