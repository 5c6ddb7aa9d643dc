/*
 * Lets scripts prepare and start a wipe-away cover by window id; InitEraseBlack hands it a brush
 * camera made from a prefab.
 */
using Engine.Drawing;
using static WindowParts;

public static partial class LuaGamePlayExport
{
    /// <summary>Prepares a cover that the player is to wipe away.</summary>
    /// <inheritdoc cref="EraseBlack.Init"/>
    public static void InitEraseBlack(uint windowId, float line_width, float skip_time, float radius)
    {
        // Checked first, so that no camera is created for a window without a cover.
        if (On<EraseBlack>(windowId) is not { } cover) return;
        var camera = ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)!.Instantiate("Prefab/Camera/Erase_Camera");
        if (camera?.Get<Camera>() is { } brush) cover.Init(line_width, skip_time, radius, brush);
    }

    /// <inheritdoc cref="EraseBlack.StartOpperation"/>
    public static void StartOpperation(uint windowId) => On<EraseBlack>(windowId)?.StartOpperation();
}
