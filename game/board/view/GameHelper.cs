using System.Numerics;
using coremsg;
using Engine.Drawing;
using Engine.Ui;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data.TableHelper;
using VX.Game.Effect;
using static coremsg.QMEnumDirection;
using static coremsg.QMEnumIdleDirection;

/// <summary>What the views of the board share: directions, sorting orders and the animations of the tables.</summary>
public static partial class GameHelper
{
    static readonly List<Renderer> found = [];

    static GameHelper() => World.Renewed += found.Clear;

    /// <summary>On which side of the target the source lies. Level wins where both are as far.</summary>
    public static QMEnumDirection ConvertDirection(Vector3 source, Vector3 target)
    {
        var (x, y) = (source.X - target.X, source.Y - target.Y);
        if (MathF.Abs(x) >= MathF.Abs(y)) return x > 0 ? EN_DIRECTION_RIGHT : x < 0 ? EN_DIRECTION_LEFT : EN_DIRECTION_NONE;
        return y < 0 ? EN_DIRECTION_DOWN : EN_DIRECTION_UP;
    }

    /// <summary>From which corner the source comes: 1 upper left, 2 upper right, 3 lower left, 4 lower right; 0 when it is level or upright.</summary>
    public static int ConvertObliqueDirection(Vector3 source, Vector3 target)
    {
        if (source.X == target.X || source.Y == target.Y) return 0;
        return 1 + (source.Y < target.Y ? 2 : 0) + (source.X > target.X ? 1 : 0);
    }

    /// <summary>To which side the target cell lies, seen from the source.</summary>
    public static QMEnumIdleDirection ConvertIdleDirection(QmVector2 source, QmVector2 target)
    {
        var (x, y) = (target.X - source.X, target.Y - source.Y);
        if (Math.Abs(x) >= Math.Abs(y)) return x > 0 ? EN_IDLE_DIRECTION_RIGHT : x < 0 ? EN_IDLE_DIRECTION_LEFT : EN_IDLE_DIRECTION_NONE;
        return y > 0 ? EN_IDLE_DIRECTION_DOWN : EN_IDLE_DIRECTION_UP;
    }

    public static void SetSortingOrder(Transform? target, int order, bool includeDeactive = false)
    {
        foreach (var renderer in Below(target, includeDeactive)) renderer.SortingOrder = order;
    }

    public static void AddSortingOrder(Transform? target, int order)
    {
        foreach (var renderer in Below(target, includeDeactive: false)) renderer.SortingOrder += order;
    }

    static List<Renderer> Below(Transform? target, bool includeDeactive)
    {
        found.Clear();
        if (!target.Alive()) return found;
        target.Object.GetAllBelow(found, includeDeactive);
        foreach (var renderer in found)
            if (renderer is Canvas { OverridesSorting: false } canvas) canvas.OverridesSorting = true;
        return found;
    }

    /// <summary>The group of animation states that the piece uses.</summary>
    public static string GetEntityAnimType(QMEntityController? entity) => entity?.GetPieceInfo()?.ItemType ?? "";

    public static QmAnimationState? GetAnimationState(QMEntityController? entity, QmAnimationStateDefine.State state) =>
        QmAnimationStateTableHelper.GetAnimationInfoByState(GetEntityAnimType(entity), (int)state);

    /// <summary>Shows what the tables say about a piece in a state: an animation, and perhaps an effect.</summary>
    /// <param name="time">Seconds that it shall take; 0 for its own speed.</param>
    /// <param name="effectItems">Gets the effect.</param>
    /// <returns>Seconds that it takes; 0 when the piece shows nothing in this state.</returns>
    public static float EntityPlayAnimation(QMEntityController entity, QmAnimationStateDefine.State state, float time = 0, List<EffectItem>? effectItems = null)
    {
        if (GetAnimationState(entity, state) is not { } shown) return 0;
        var ownSpeed = QmAlgorithm.FloatEqual(time, 0);
        var played = entity.PlayAnimation(shown.Animation, shown.Loop, ownSpeed, shown.CanStopUpdate, time);
        if (shown.Effect == 0) return played;

        var length = ownSpeed ? 0 : entity.GetAnimationLength(shown.Animation);
        var effect = EffectItem.Play(new EffectParams(shown.Effect, entity) { Speed = length > 0 ? played / length : 1 });
        effectItems?.Add(effect);
        return played;
    }
}
