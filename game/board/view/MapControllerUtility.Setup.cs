using VX.Core.QmCore.Common;

// How a level comes onto the board.
public sealed partial class MapControllerUtility
{
    readonly List<DelayGOContext> _delayGOPositionList = [];
    bool _delayFlag = true;

    /// <summary>An object that is fitted to its cell once more when the cells have got their places.</summary>
    readonly record struct DelayGOContext(SceneObject Object, QmVector2 gridPos, AttachType attachType, int mask_dir);
}
