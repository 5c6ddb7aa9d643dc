/*
 * Shows a rainbow charging, first with a rising animation and then with a loop, while any other
 * piece plays a single trembling one. OnEnter tells them apart by entity id, and Update has work
 * only for the rainbow. Effects are kept in effectItems until OnLeave recycles them.
 */
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A rainbow gathers its light, or a piece trembles in it.</summary>
public sealed class QmEntityRainbowChargeState : QmEntityState
{
    const int Order = 101;
    [RowOf(typeof(AudioEventBase))] const int ChargeAudio = 40118, LoopAudio = 40119;
    [RowOf(typeof(QmEffectInfo))] const int LightEffect = 1038;

    readonly List<EffectItem> effectItems = [];
    float timeLeft;
    bool isRainbow, enterLoop;

    public override void OnEnter()
    {
        isRainbow = controller.EntityID == QmConfig.Instance.ItemIdConfig.Rainbow;
        enterLoop = false;
        if (isRainbow)
        {
            controller.SetSortingOrder(Order);
            AudioManager.Instance.PlayAudio(ChargeAudio);
        }
        timeLeft = GameHelper.EntityPlayAnimation(controller, isRainbow ? Blast_Appear : Rainbow_Charge, effectItems: effectItems);
        effectItems.Add(EffectItem.Play(new EffectParams(LightEffect, controller.GameObject, controller.RenderOrder + 202, controller.Controller!)));
    }

    public override void Update()
    {
        // timeLeft stays at zero or below afterwards, so without enterLoop the loop and its sound
        // would start again in each frame.
        if (!isRainbow || enterLoop || (timeLeft -= Time.Delta) > 0) return;
        enterLoop = true;
        GameHelper.EntityPlayAnimation(controller, Blast_Loop, effectItems: effectItems);
        AudioManager.Instance.PlayAudio(LoopAudio);
    }

    public override void OnLeave()
    {
        foreach (var effect in effectItems) effect.ForceRecycle();
        // The list is used again at the next entry, which must not find effects that are already
        // recycled.
        effectItems.Clear();
        controller.RemoveEffects();
    }
}
