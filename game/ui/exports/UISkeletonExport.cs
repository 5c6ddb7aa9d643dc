/*
 * Lets scripts change the figure, skin and animation of the Skeleton on a window that they name by
 * its id. The window is looked up again at each call, so nothing is remembered here between calls.
 * Data and materials come from the resource loader for skeletons, and a figure that can't be
 * completed is switched off. The ways to play an animation meet in Play, which answers with the
 * length in seconds; Fail logs a miss and supplies the 0.
 */
using Engine.Drawing;
using Engine.Motion;
using static WindowParts;

/// <summary>The jointed figures on windows.</summary>
public static class UISkeletonExport
{
    /// <summary>
    /// Fetched at each use and taken to exist: the ! only quiets the compiler, so the loader must
    /// be registered before a script sets a figure.
    /// </summary>
    static ResourceLoader Figures => ResourceService.Instance.GetResourceLoader(ResourceType.Skeleton)!;

    /// <summary>Shows another figure; one that lacks its data or its material is hidden.</summary>
    public static bool SetSkeletonData(uint windowId, string skeletonDataName, string skeletonMaterial)
    {
        if (On<Skeleton>(windowId) is not { } skeleton) return false;
        var material = Figures.Load<Material>(skeletonMaterial);
        if (material is null) VXDebug.LogErrorFormat("No Material: {0}", skeletonMaterial);
        else skeleton.Material = material;
        // The overload switches the figure by its data alone, so the material has to be judged
        // after it. With data but no material the figure goes on, then off again, and the answer
        // is false; without data the right side isn't run and the figure stays off.
        return SetSkeletonData(skeleton, skeletonDataName, skeletonMaterial) && (skeleton.Enabled = material is not null);
    }

    /// <param name="skeletonMaterial">Not used: the figure keeps its material.</param>
    public static bool SetSkeletonData(Skeleton? skeletonGraphic, string skeletonDataName, string skeletonMaterial)
    {
        if (skeletonGraphic is null) return false;
        var data = Figures.Load<SkeletonData>(skeletonDataName);
        if (data is null) VXDebug.LogErrorFormat("No SkeletonDataAsset: {0}", skeletonDataName);
        else skeletonGraphic.Data = data;
        return skeletonGraphic.Enabled = data is not null;
    }

    public static void SetSkin(uint windowId, string skinName)
    {
        if (On<Skeleton>(windowId) is not { } skeleton) return;
        if (skeleton.Data is null) VXDebug.LogError("graphic.Skeleton is null");
        skeleton.Skin = skinName;
    }

    /// <summary>Stops what plays; the pose stays.</summary>
    public static void ClearState(uint windowId) => On<Skeleton>(windowId)?.Clear();

    /// <summary>The animation's seconds; 0 when there is none of that name.</summary>
    public static float PlayAnimationByName(uint windowId, string animName, bool bloop)
    {
        if (On<Skeleton>(windowId) is { } skeleton) return Play(skeleton, animName, bloop, windowId.ToString());
        VXDebug.LogErrorFormat("UI : {0}, animation {1} failed, Skeleton compoent is null", windowId, animName);
        return 0;
    }

    /// <summary>
    /// Clears first, which the overload by window id doesn't do. A null figure gives 0 without a
    /// log, and blanks fill the place of the window id in the error.
    /// </summary>
    public static float PlayAnimationByName(Skeleton? skeleton, string animName, bool bloop)
    {
        skeleton?.Clear();
        return skeleton is null ? 0 : Play(skeleton, animName, bloop, "   ");
    }

    public static float PlayAnimationByName_WithReset(uint windowId, string animName, bool bloop)
    {
        ClearState(windowId);
        return On<Skeleton>(windowId) is { } skeleton ? Play(skeleton, animName, bloop, windowId.ToString()) : 0;
    }

    /// <summary>
    /// Reads the length without playing anything. A figure without data ends in Fail just as an
    /// unknown name does.
    /// </summary>
    public static float GetAnimationDuration(uint windowId, string animName)
    {
        if (On<Skeleton>(windowId) is not { } skeleton) return 0;
        if (skeleton.Data?.Animation(animName) is { } found) return found.Length;
        return Fail(animName, windowId.ToString());
    }

    /// <summary>
    /// Fail runs only when Play gives null; an animation that is found with length 0 also answers
    /// 0, but logs nothing.
    /// </summary>
    static float Play(Skeleton skeleton, string animName, bool loop, string where) =>
        skeleton.Play(animName, loop)?.Animation.Length ?? Fail(animName, where);

    static float Fail(string animName, string where)
    {
        VXDebug.LogErrorFormat("UI : {0}, animation {1} failed", where, animName);
        return 0;
    }
}
