using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;

/// <summary>A place that shows either a jointed figure or a picture.</summary>
public sealed class UISkeletonOrImage : Component
{
    static ResourceLoader Figures => ResourceService.Instance.GetResourceLoader(ResourceType.Skeleton)!;

    /// <summary>Shows a figure: "Bee", or "Bee_SkeletonData" with a material "Bee_Material" of its own.</summary>
    /// <returns>Whether there is such a figure; without one nothing is shown.</returns>
    public bool SetSkeletonData(string name, string animationName, bool loop) =>
        Figures.Load<SkeletonData>(name, logError: false) is { } figure
            ? Show(figure, Material.Flat, animationName, loop)
            : SetSkeletonData(name + "_SkeletonData", name + "_Material", animationName, loop);

    public bool SetSkeletonData(string skeletonDataName, string skeletonMaterial, string animationName, bool loop) =>
        Show(Figures.Load<SkeletonData>(skeletonDataName, logError: false), Figures.Load<Material>(skeletonMaterial, logError: false), animationName, loop);

    bool Show(SkeletonData? data, Material? material, string animation, bool loop)
    {
        Get<RawImage>()?.DestroyNow();
        if (data is null || material is null)
        {
            Get<Skeleton>()?.DestroyNow();
            return false;
        }
        var figure = Object.GetOrAdd<Skeleton>();
        if (figure.Data != data) (figure.Data, figure.Material) = (data, material);
        UIEffectController.SetRenderDepth(Object);
        figure.Play(animation, loop);
        return true;
    }

    /// <summary>Shows a picture in its own size.</summary>
    public void SetRawImage(string path) => SetRawImage(Pictures.Find(path), path);

    /// <param name="name">What is missing when there is no picture.</param>
    public void SetRawImage(Sprite? picture, string name)
    {
        Get<Skeleton>()?.DestroyNow();
        if (picture is not null)
        {
            Object.GetOrAdd<RawImage>().Show(picture, inItsSize: true);
            return;
        }
        Get<RawImage>()?.DestroyNow();
        VXDebug.LogErrorFormat("No Image: {0}", name);
    }

    public void Release()
    {
        Get<Skeleton>()?.DestroyNow();
        Get<RawImage>()?.DestroyNow();
    }
}
