namespace Engine.Drawing;

/// <summary>A component beside a camera that works on each picture of the camera when it is finished: a post effect.</summary>
public interface IPictureEffect
{
    /// <summary>The picture may be painted on, also with itself.</summary>
    void Apply(RenderTexture picture);
}
