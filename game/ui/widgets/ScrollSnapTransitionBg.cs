using Engine.Drawing;
using Engine.Ui;

namespace Vxf.UI;

/// <summary>Gives each page of a snapping scroll view a background; between two pages one turns into the other.</summary>
public sealed class ScrollSnapTransitionBg : Component
{
    (int Shown, int Next, float Intensity) now = (-1, -1, 1);

    /// <summary>One for each page; each needs a texture of its own.</summary>
    [Authored] public Sprite?[] BgImages = [];

    /// <summary>The object's own where none is set.</summary>
    [Authored] public ScrollSnap? Snap;
    [Authored] public RawImage? TargetImage;

    /// <summary>How near a page must be to show its background alone, in pages.</summary>
    [Authored] public float Threshold = 0.1f;
    [Authored] public bool UpdateEnable = true;

    protected override void OnStart()
    {
        Snap ??= Get<ScrollSnap>();
        TargetImage?.Material ??= new Material("PageBlend");
        UpdateBackGroud();
    }

    protected override void OnUpdate()
    {
        if (UpdateEnable) UpdateBackGroud();
    }

    /// <summary>Loads the backgrounds by name; a missing one leaves its page without.</summary>
    public void SetBgPaths(IReadOnlyList<string> paths)
    {
        BgImages = [.. paths.Select(Pictures.Find)];
        now.Shown = -1;
        UpdateEnable |= BgImages.Length > 0;
    }

    public void ReleaseBgTexture()
    {
        TargetImage?.Texture = null;
        Array.Clear(BgImages);
        UpdateEnable = false;
    }

    public void UpdateBackGroud()
    {
        if (BgImages.Length == 0 || !TargetImage.Alive() || !Snap.Alive()) return;
        var place = Snap.Position;
        var (toNext, fromLast) = (MathF.Ceiling(place) - place, place - MathF.Floor(place));
        var inside = Math.Clamp(place, 0, BgImages.Length - 1);
        var (low, high) = ((int)MathF.Floor(inside), (int)MathF.Ceiling(inside));
        var wanted = toNext < Threshold ? (high, -1, 1) : fromLast < Threshold ? (low, -1, 1) : (low, high, toNext);
        if (wanted == now) return;
        now = wanted;

        if (BgImages[now.Shown] is { } shown) TargetImage.Show(shown, inItsSize: false);
        else TargetImage.Texture = null;
        SetBlendTexAndIntensity(now.Next < 0 ? null : BgImages[now.Next]?.Texture, now.Intensity);
    }

    /// <summary>Mixes another background in.</summary>
    /// <param name="Intensity">What is left of the first one, from 0 to 1.</param>
    public void SetBlendTexAndIntensity(Texture? texture, float Intensity)
    {
        if (TargetImage?.Material is not { } material) return;
        material.Set("_BlendTex", texture ?? Texture.White);
        material.Set("_Intensity", Intensity);
    }
}
