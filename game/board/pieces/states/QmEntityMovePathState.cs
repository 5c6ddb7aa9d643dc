using System.Numerics;
using VX.Game.Effect;

/// <summary>The object follows a path from cell to cell, and waits at its end for the core.</summary>
public sealed class QmEntityMovePathState : QmEntityState
{
    const int PathEffect = 93;

    float _totalTime, _currentTime, _onceTime;   // seconds; the last for one part of the path
    Vector3 _srcPos;
    EffectItem moveEffect;

    public override void OnEnter()
    {
        (_currentTime, _srcPos) = (0, controller.PositionV3);
        (_totalTime, _onceTime) = (controller.TickDuration * Time.FixedStep, controller.onceMoveTime * Time.FixedStep);
        moveEffect = EffectItem.Play(new EffectParams(PathEffect, controller));
    }

    public override void Update()
    {
        var path = controller.movePath;
        if (_currentTime >= _totalTime || path.Count == 0) return;
        _currentTime = Math.Min(_currentTime + Time.Delta, _totalTime);
        var parts = _onceTime > 0 ? _currentTime / _onceTime : path.Count;
        var at = Math.Min((int)parts, path.Count - 1);
        controller.PositionV3 = Vector3.Lerp(at == 0 ? _srcPos : path[at - 1], path[at], Math.Min(parts - at, 1));
    }

    public override void OnLeave()
    {
        moveEffect.Recycle();
        (controller.TickDuration, controller.onceMoveTime) = (0, 0);
        controller.movePath.Clear();
    }
}
