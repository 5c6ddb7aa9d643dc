/// <summary>The object falls. The core says in each step how far it has come.</summary>
public sealed class QmEntityDropState : QmEntityState
{
    public override void OnEnter()
    {
        if (controller.IsIcecube && controller.Hp > 0) controller.SetSkin(controller.Hp.ToString());
        else controller.SetHpSkin();
    }

    /// <summary>On its way it may have been hidden above the board or below a hole.</summary>
    public override void OnLeave() => EntityUtil.SetAlpha(controller, 1);
}
