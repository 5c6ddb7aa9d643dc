using System.Numerics;

namespace VX.Game.Effect;

/// <summary>Which effect of the board to start, where and how.</summary>
/// <param name="Id">Its row in the effect table.</param>
/// <param name="Parent">What it hangs on, or whose place it takes.</param>
/// <param name="Order">The sorting order of the thing that it belongs to, the board's own included.</param>
/// <param name="Stage">The parent of an effect that only takes a place.</param>
/// <param name="BaseOrder">The board's own order.</param>
/// <param name="CameraLayer">The layer for the whole effect; empty for the template's own.</param>
public record struct EffectParams(
    int Id, SceneObject? Parent, int Order, float Scale, float Speed, int Layer, SceneObject? Stage, int BaseOrder, string CameraLayer)
{
    /// <summary>How far from its parent an effect stands that only takes a place.</summary>
    public Vector3 DeltaPosition;

    /// <param name="order">Counted from the board's own order.</param>
    public EffectParams(int id, SceneObject? parent, int order, IMapController board)
        : this(id, parent, order + board.GetBaseOrder(), board.GetScale(), 1, 0, null, board.GetBaseOrder(), board.CameraLayer) { }

    public EffectParams(int id, QMEntityController entity, Vector3 deltaPos = default)
        : this(id, entity.GameObject, entity.RenderOrder, entity.Controller!) => DeltaPosition = deltaPos;
}
