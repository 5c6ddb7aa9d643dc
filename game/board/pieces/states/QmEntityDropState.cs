/// <summary>The object falls. The core says in each step how far it has come.</summary>
public sealed class QmEntityDropState : QmEntityState
{
    public override void OnEnter()
    {
        if (controller.IsIcecube && controller.Hp > 0) controller.SetSkin(controller.Hp.ToString());
        else controller.SetHpSkin();
    }
}
