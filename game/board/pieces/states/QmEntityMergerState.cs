/*
 * Spins two merging pieces about each other, where SwapState 0 marks the starter and any other
 * value the one that joins. OnEnter picks animation and effect by direction and takes half the
 * animation's length as the time between changes of front. Update then raises one piece while the
 * other is lowered; it does not end the state.
 */
using QmCore.Data;
using tbl;
using VX.Game.Effect;
using static coremsg.QMEnumDirection;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>Two specials become one: they spin about each other until the core puts something new in their place.</summary>
public sealed class QmEntityMergerState : QmEntityState
{
    const int MergerOrder = 90, default_order = 5;
    [RowOf(typeof(AudioEventBase))] const int Sound = 40303;

    bool has_raise;
    float _time, _change_time;   // seconds; after the latter the other one is in front

    bool IsStarter => controller.SwapState == 0;

    public override void OnEnter()
    {
        (has_raise, _time) = (false, 0);
        controller.SetSortingOrder(MergerOrder);
        SetRaised(IsStarter);
        AudioManager.Instance.PlayAudio(Sound);
        var (starts, joins, effect) = controller.Direction switch
        {
            EN_DIRECTION_UP => (Spin_Up, BeSpin_Up, 1095),
            EN_DIRECTION_RIGHT => (Spin_Right, BeSpin_Right, 1098),
            EN_DIRECTION_DOWN => (Spin_Down, BeSpin_Down, 1096),
            EN_DIRECTION_LEFT => (Spin_Left, BeSpin_Left, 1097),
            _ => (ShiftDown, ShiftDown, 0),
        };
        _change_time = GameHelper.EntityPlayAnimation(controller, IsStarter ? starts : joins) / 2;
        // Only the starter plays the effect, so the pair shows it once; 0 means that the direction
        // has none.
        if (IsStarter && effect > 0) EffectItem.Play(new EffectParams(effect, controller.GameObject, controller.RenderOrder + 1, controller.Controller!));
    }

    public override void Update()
    {
        _time += Time.Delta;
        // With an animation of 1 second the starter is in front until 0.5, the other until 1, the
        // starter until 1.5, and from then on the other.
        var isStarterInFront = _time < _change_time || _time >= 2 * _change_time && _time < 3 * _change_time;
        SetRaised(IsStarter == isStarterInFront);
    }

    void SetRaised(bool raised)
    {
        // The order is added and not set, so a repeated call with the same value would shift it by
        // another 5.
        if (has_raise == raised) return;
        has_raise = raised;
        GameHelper.AddSortingOrder(controller.Transform, raised ? default_order : -default_order);
    }
}
