/*
 * Takes a chosen piece through three steps: the select animation, an idle one without a time
 * limit, and the deselect animation, after which the piece goes idle. Update counts down the first
 * and the last, and ExchangeExit starts the last from outside. A direct change of state skips that
 * step, and OnLeave then tidies up.
 */
using QmCore.Data;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>The player has chosen the piece for an exchange: it floats above the others.</summary>
public sealed class QmEntityInsideExchangeState : QmEntityState
{
    const int Order = 1000, SelectOrder = 990;
    [RowOf(typeof(QmEffectInfo))] const int SelectEffect = 1214;

    enum ExchangeStatue { Select, Idle, Deselect }

    ExchangeStatue step;
    float timeLeft;
    EffectItem appera_effect;

    public override void OnEnter()
    {
        GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + Order);
        (step, timeLeft) = (ExchangeStatue.Select, GameHelper.EntityPlayAnimation(controller, Select_prop3));
        appera_effect = EffectItem.Play(new EffectParams(SelectEffect, controller) { Order = SelectOrder });
    }

    /// <summary>Puts a chosen piece back, unless it does something else by now.</summary>
    public static void ExchangeExit(QMEntityController entity) => (entity.CurrentStateInstance as QmEntityInsideExchangeState)?.Deselect();

    void Deselect()
    {
        (step, timeLeft) = (ExchangeStatue.Deselect, GameHelper.EntityPlayAnimation(controller, Deselect_prop3));
        appera_effect.Recycle();
        controller.SetSortingOrder(controller.RenderOrder);
    }

    public override void Update()
    {
        // The idle step is tested first, so no time is counted while the piece is held.
        if (step == ExchangeStatue.Idle || (timeLeft -= Time.Delta) > 0) return;
        if (step == ExchangeStatue.Deselect)
        {
            controller.ChangeState(EEntityState.Idle);
            return;
        }
        step = ExchangeStatue.Idle;
        GameHelper.EntityPlayAnimation(controller, Select_Idle03);
    }

    public override void OnLeave()
    {
        // Deselect may have done both of these already; they are repeated for a piece that leaves
        // without it.
        appera_effect.Recycle();
        controller.SetSortingOrder(controller.RenderOrder);
    }
}
