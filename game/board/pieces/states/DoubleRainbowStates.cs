using System.Numerics;
using VX.Game.Effect;

/// <summary>Two rainbows have met: the piece shines above the board until something else becomes of it.</summary>
public sealed class QmEntityDoubleRainbowState : QmEntityState
{
    const int Order = 101, LightEffect = 96;

    EffectItem bodyEffect;

    public override void OnEnter()
    {
        GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + Order);
        bodyEffect = EffectItem.Play(new EffectParams(LightEffect, controller));
    }

    public override void OnLeave()
    {
        bodyEffect.Recycle();
        controller.SetRotation(Quaternion.Identity);
    }
}

/// <summary>It draws the piece into the middle of the world, where it ends.</summary>
public sealed class QmEntityDoubleRainbowAbsorbState : QmEntityState
{
    Vector3 sourcePos;
    float _currentTime, _totalTime;   // seconds

    public override void OnEnter() => (sourcePos, _currentTime, _totalTime) = (controller.PositionV3, 0, controller.TickDuration * Time.FixedStep);

    public override void Update()
    {
        _currentTime += Time.Delta;
        if (_currentTime > _totalTime) controller.Remove();
        else controller.PositionV3 = sourcePos * (1 - _currentTime / _totalTime);
    }

    public override void OnLeave() => controller.TickDuration = 0;
}

/// <summary>One of the two after their swap: it keeps still.</summary>
public sealed class QmEntityDoubleRainbowHideState : QmEntityState;
