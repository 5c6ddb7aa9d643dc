using Engine.Ui;

/// <summary>Takes the colours of the graphic on its object while it is enabled.</summary>
public sealed class UIGrayEffect : Component
{
    protected override void OnEnable() => Get<Graphic>()?.Grey = 1;

    protected override void OnDisable() => Get<Graphic>()?.Grey = 0;
}
