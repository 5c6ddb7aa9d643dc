/// <summary>The object isn't seen.</summary>
public sealed class QmEntityHideState : QmEntityState
{
    public override void Update() => controller.GameObject?.ActiveSelf = false;
}
