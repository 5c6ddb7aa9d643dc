namespace Engine.Drawing;

/// <summary>Belongs only into windows of some shapes: what wide ones show whole and high ones would cut off. It is decided when the object comes into the world.</summary>
public sealed class WindowShape : Component
{
    /// <summary>The width by the height from which on it is there, and up to which.</summary>
    [Authored] public float From { get; set; }
    [Authored] public float To { get; set; } = float.MaxValue;

    protected override void OnEnable()
    {
        var shape = Screen.Size.X / Screen.Size.Y;
        if (shape < From || shape >= To) Object.ActiveSelf = false;
    }
}
