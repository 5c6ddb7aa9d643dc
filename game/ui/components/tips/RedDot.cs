/// <summary>Shows that there is news.</summary>
public sealed class RedDot : Component
{
    [Authored] public SceneObject? RedDotImage;

    public void Show() => RedDotImage.OrNone()?.ActiveSelf = true;

    public void Hide() => RedDotImage.OrNone()?.ActiveSelf = false;
}
