using System.Numerics;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>An obstacle has lost a point: it cracks, tears or splashes, and then rests with its new looks.</summary>
public sealed class QmEntityHpState : QmEntityState
{
    float _duration;   // seconds that the reaction still takes

    public override void OnEnter() => React();
    public override void OnHpChanged() => React();

    void React()
    {
        _duration = 0;
        if (controller.Hp is < 0 or > 5) GameHelper.EntityPlayAnimation(controller, Idle);
        if (controller.LossAt(controller.Hp) is { } loss)
        {
            if (loss.Animation != None) _duration = GameHelper.EntityPlayAnimation(controller, loss.Animation);
            if (loss.Audio > 0) AudioManager.Instance.PlayAudio(loss.Audio);
            if (loss.Effect > 0)
                EffectItem.Play(new EffectParams(loss.Effect, controller.GameObject, controller.RenderOrder + loss.Order, controller.Controller!) { DeltaPosition = new Vector3(loss.X, loss.Y, 0) });
        }
        controller.ShowPermanentEffect();
    }

    public override void Update()
    {
        _duration -= Time.Delta;
        if (_duration <= 0) controller.ChangeState(EEntityState.Idle);
    }
}
