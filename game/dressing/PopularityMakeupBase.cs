using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;

/// <summary>A picture of a dressed character with a soft glow around it. The camera looks once for each picture.</summary>
public sealed class PopularityMakeupBase : Component
{
    const int Coarse = 4;   // how much smaller the glow is worked out

    readonly Material extractMaterial = new("Hidden/ExtractColor") { Blend = Blend.Opaque };
    RenderTexture? cameraRenderTexture, cameraRenderTexture2, copyRenderTexture, blurRenderTexture;
    SceneObject? role;
    int asked;

    [Authored] public Transform? roleParent;
    [Authored(Required = true)] public Camera camera = null!;
    [Authored] public SceneObject? light;

    /// <summary>In pixels.</summary>
    [Authored] public Vector2 _imageSize = new(300, 540);

    protected override void OnCreate() => camera.Enabled = false;

    protected override void OnDestroy()
    {
        role.OrNone()?.DestroyNow();   // it may never have found its place
        foreach (var texture in (RenderTexture?[])[cameraRenderTexture, cameraRenderTexture2, copyRenderTexture, blurRenderTexture]) texture?.Destroy();
    }

    /// <param name="id">A row of <see cref="tbl.TableTaskPrefab"/>.</param>
    /// <param name="image">Hidden until the picture is there. Of several requests only the last one counts.</param>
    public async Task InitCharacterData(int id, RawImage image)
    {
        var number = ++asked;
        image.Enabled = false;
        SceneObject made;
        try
        {
            made = await MakeUpService.Instance.GetMakeUpCharacter(id, true, isWhole: true);
        }
        catch (Exception failure)
        {
            VXDebug.LogError("role is null");
            Log.Exception(failure);
            return;
        }
        if (number != asked || !this.Alive())
        {
            made.DestroyNow();
            return;
        }
        role.OrNone()?.DestroyNow();
        role = made;
        if (roleParent is null)
        {
            VXDebug.LogError("roleParent is null");
            Object.DestroyNow();
            return;
        }
        role.Transform.SetParent(roleParent, keepWorld: false);
        GameObjectUtility.SetLayerRecursively(role, LayerUtil.MakeUp);
        ExtensionTransForm.ResetLocalPRS(role.Transform);
        await MakeUpService.Refine(role);
        if (number != asked || !this.Alive()) return;
        if (role.GetBelow<Animator>() is { } animator && animator.Play("Guide_Idle")) animator.Advance(0);   // not before: it would nod meanwhile, and a hat hide its eyes
        Take();
        image.Texture = cameraRenderTexture2;
        image.Enabled = true;
    }

    void Take()
    {
        var level = GameQualityLevel.Instance.GetQualityLevel();
        GameQualityLevel.Instance.SetQualityLevel(level + GameQualityLevel.CloseUp);
        light?.ActiveSelf = true;
        camera.Target = cameraRenderTexture ??= Make(1);
        camera.Render();
        light?.ActiveSelf = false;
        GameQualityLevel.Instance.SetQualityLevel(level);

        (copyRenderTexture, blurRenderTexture, cameraRenderTexture2) = (copyRenderTexture ?? Make(Coarse), blurRenderTexture ?? Make(Coarse), cameraRenderTexture2 ?? Make(1));
        Paint(copyRenderTexture, Texture.White, part: 0);
        Blur.Mix(blurRenderTexture, copyRenderTexture, 2);
        Blur.Mix(copyRenderTexture, blurRenderTexture, 4);
        Paint(cameraRenderTexture2, copyRenderTexture, part: 1);
    }

    /// <param name="part">0 takes out the shape that glows, 1 lays the character over its glow.</param>
    void Paint(RenderTexture target, Texture second, int part)
    {
        extractMaterial.Set("_SecondTex", second);
        extractMaterial.Set("_Part", part);
        target.Paint(cameraRenderTexture!, extractMaterial);
    }

    RenderTexture Make(int smaller) => new((int)_imageSize.X / smaller, (int)_imageSize.Y / smaller, nameof(PopularityMakeupBase)) { Samples = 1 };   // shown smaller than it is
}
