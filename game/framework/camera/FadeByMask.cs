using Engine.Drawing;
using Engine.Ui;

/// <summary>Lets a material change the finished picture of its camera, such as one that closes another picture over it.</summary>
public sealed class FadeByMask : Component, IPictureEffect
{
    /// <summary>Its shader reads <c>_Percent</c>, <c>_BaseTex</c> and <c>_Simple</c>, as FadeByMask.glsl does.</summary>
    [Authored] public Material? FadeMaterial;

    /// <summary>How far the other picture is closed, from 0 to 1.</summary>
    [Authored] public float Percent { get; set; }

    /// <summary>It fades in everywhere at once.</summary>
    [Authored] public bool SimpleFade;

    /// <summary>The other picture; black without one.</summary>
    [Authored] public Texture? BGTexture;

    /// <summary>Shows the other picture in place of <see cref="BGTexture"/>, where that changes with the window.</summary>
    public RawImage? BGImage;

    public void Apply(RenderTexture picture)
    {
        if (FadeMaterial is null) return;
        FadeMaterial.Set("_Percent", Percent);
        FadeMaterial.Set("_Simple", SimpleFade ? 1 : 0);
        FadeMaterial.Set("_BaseTex", (BGImage.Alive() ? BGImage.Texture : BGTexture) ?? Texture.White);
        picture.Paint(picture, FadeMaterial);
    }

    /// <summary>The material outlives the place that the picture belongs to.</summary>
    protected override void OnDisable() => FadeMaterial?.Set("_BaseTex", Texture.White);
}
