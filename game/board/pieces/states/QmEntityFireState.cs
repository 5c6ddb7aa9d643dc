/// <summary>The object burns, and has one point left.</summary>
public sealed class QmEntityFireState : QmEntityState
{
    public override void OnEnter() => controller.Hp = 1;
}
