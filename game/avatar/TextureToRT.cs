using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using tbl;

namespace Vxf;

/// <summary>Paints make-up over the face of the character whose mesh is beside it: eye shadow, blusher and lipstick.</summary>
public sealed class TextureToRT : Component
{
    const string BaseMap = "_BaseMap", MaskMap = "_Mask", Shared = "_mask";

    /// <summary>One kind of make-up: its texture and colour stand in the painting material by these names.</summary>
    sealed record Layer(string Name, Func<ClothingDefault, int> Worn, Vector2 Offset)
    {
        public Texture? Texture, Other;
        public Vector2 offset = Offset;
        public Color color = Color.White;
    }

    readonly Layer[] layers =
    [
        new("_eyeShadow", static outfit => outfit.eyeShadow, new(506, 563)),
        new("_blusher", static outfit => outfit.blusher, new(506, 620)),
        new("_lipstick", static outfit => outfit.lipstick, new(510.2f, 363.4f)),
    ];

    /// <summary>The faces that a transition leaves, one for all characters; every shader has them under the map's name and "_mask".</summary>
    sealed class Origins
    {
        public RenderTexture? Main, Mask;
    }

    readonly Material mat = new("KV/FaceMakeup") { Blend = Blend.Opaque };
    RenderTexture? mainRt, maskRt;

    /// <summary>The face without make-up, and where it shines: every painting begins with them.</summary>
    public Texture? mainTex { get; private set; }
    public Texture? maskTex { get; private set; }

    /// <summary>The face's own material, which shows the result.</summary>
    public Material? outputMat { get; private set; }

    /// <summary>Makes the face up as the outfit says.</summary>
    /// <param name="forChangeMask">Leaves the face as it is, and gives the painted one to the transition that changes it.</param>
    /// <param name="looks">The chosen look of each thing; without it each has the one that it comes in.</param>
    public void InitFace(ClothingDefault? cloth, bool forChangeMask = false, Dictionary<int, int>? looks = null)
    {
        if (cloth is null) return;
        if (Get<SkinnedMeshRenderer>() is not { Materials.Count: > 0 } face)
        {
            VXDebug.LogError("GetSharedMaterials(listMts) is zero");
            return;
        }
        if (outputMat is null || face.Materials[0] != outputMat)
        {
            outputMat = face.Materials[0].Copy();   // others may have the same face, but not this make-up
            face.Materials = [outputMat, .. face.Materials.Skip(1)];
            (mainTex, maskTex) = (outputMat.Texture(BaseMap), outputMat.Texture(MaskMap));
        }
        foreach (var layer in layers) SetTextureInfo(layer, layer.Worn(cloth), looks);
        MakeUp(forChangeMask);
    }

    void SetTextureInfo(Layer layer, int id, Dictionary<int, int>? looks)
    {
        (layer.Texture, layer.Other) = (null, null);
        if (ClothingConfigUtility.Instance.Get(id) is not { } thing) return;
        if (thing.textureId.Count == 0)
        {
            VXDebug.LogError($"config.textureId is null ClothingConfigID:{id}");
            return;
        }
        var chosen = looks is not null && looks.TryGetValue(id, out var own) ? own : thing.currTextureIndex;
        if (ClothingTextureUtility.Instance.Get(thing.textureId[Math.Clamp(chosen, 0, thing.textureId.Count - 1)]) is not { } look) return;
        (layer.Texture, layer.Other) = (Picture(look.path), Picture(look.otherPath));
        if (look.addColor is [var r, var g, var b, var a]) layer.color = new Color(r, g, b, a);
        if (look.offset is [var x, var y]) layer.offset = new(x, y);
    }

    void MakeUp(bool forChangeMask)
    {
        if (forChangeMask)
        {
            var origins = PerWorld<Origins>.Current;
            if (Paint(mainTex, "_OriginMainRt", ref origins.Main, static layer => layer.Texture)) Material.Common.Set(BaseMap + Shared, origins.Main!);
            if (Paint(maskTex, "_OriginMaskRt", ref origins.Mask, static layer => layer.Other)) Material.Common.Set(MaskMap + Shared, origins.Mask!);
            return;
        }
        Show(BaseMap, mainTex, "_FaceTex", ref mainRt, static layer => layer.Texture);
        Show(MaskMap, maskTex, "_maskRt", ref maskRt, static layer => layer.Other);
    }

    /// <summary>A face without make-up needs no picture of its own.</summary>
    void Show(string map, Texture? plain, string name, ref RenderTexture? target, Func<Layer, Texture?> picture)
    {
        if (plain is not null && Array.TrueForAll(layers, layer => picture(layer) is null)) outputMat!.Set(map, plain);
        else if (Paint(plain, name, ref target, picture)) outputMat!.Set(map, target!);
    }

    /// <summary>Lets the face be seen through a mask: what it hides is still the face that <see cref="InitFace"/> has given to transitions.</summary>
    /// <param name="plain">The material that can do so.</param>
    /// <returns>The face's material from now on; null as long as there is no face.</returns>
    public Material? Unveil(Material plain, Texture? mask)
    {
        if (outputMat is not { } shown || Get<SkinnedMeshRenderer>() is not { } face) return null;
        outputMat = plain.Copy();
        outputMat.Outline = shown.Outline;
        foreach (var map in (string[])[BaseMap, MaskMap])
            if (shown.Texture(map) is { } picture) outputMat.Set(map, picture);
        if (mask is not null) outputMat.Set("_blendMask", mask);
        face.Materials = [outputMat, .. face.Materials.Skip(1)];
        return outputMat;
    }

    /// <summary>No transition is under way any more.</summary>
    public static void ForgetOrigins()
    {
        var origins = PerWorld<Origins>.Current;
        origins.Main?.Destroy();
        origins.Mask?.Destroy();
        (origins.Main, origins.Mask) = (null, null);
    }

    bool Paint(Texture? source, string name, ref RenderTexture? target, Func<Layer, Texture?> picture)
    {
        if (source is null) return false;
        foreach (var layer in layers)
        {
            mat.Set(layer.Name, picture(layer) ?? Texture.White);
            mat.Set(layer.Name + "Offset", new Vector4(layer.offset, 0, 0));
            mat.Set(layer.Name + "Color", picture(layer) is null ? Color.Clear : layer.color);
        }
        target ??= new RenderTexture(source.Width, source.Height, name) { Samples = 1 };
        target.Paint(source, mat);
        return true;
    }

    protected override void OnDestroy()
    {
        mainRt?.Destroy();
        maskRt?.Destroy();
    }

    static Texture? Picture(string? path) => string.IsNullOrEmpty(path) ? null : Assets.Load<Sprite>(path)?.Texture;
}
