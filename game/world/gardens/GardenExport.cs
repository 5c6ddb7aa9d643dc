using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;

/// <summary>Gardens for scripts.</summary>
public static partial class GardenExport
{
    const float Appears = 0.4f;

    static GardenService Service => GardenService.Instance;

    /// <summary>The garden in which the player arrives next.</summary>
    public static void SelectGarden(int gardenId) => Service.SelectGarden(gardenId);

    /// <inheritdoc cref="GardenService.SelectArea"/>
    public static void SelectArea(float x, float y, float z) => GardenService.SelectArea(x, y, z);

    /// <summary>Marks a thing of the garden, or takes the mark away.</summary>
    /// <param name="item">What "OnClickObjectAI" has brought; nil for none.</param>
    public static void SetCurrentSelectItem(object? item) => Service.currentSelectItem = item as IMarkable;

    public static string LuaGetCurrGardenOwerId() => Service.currentOwnerId.ToString();
    public static int LuaGetCurrGardenId() => Service.CurrentSelectedGardenId;

    /// <summary>Lets a thing of the garden pop up, with the particles of what it lies on, or takes it away. Returns whether that changes anything.</summary>
    /// <param name="path">Its name, or the way down to it.</param>
    public static bool ShowThing(string path, bool isThere)
    {
        if (Scenes.FindObject(path, inactiveToo: true) is not { } thing || thing.ActiveSelf == isThere) return false;
        thing.ActiveSelf = isThere;
        if (isThere)
        {
            thing.Transform.LocalScale = Vector3.Zero;
            Tween.Scale(thing.Transform, 1, Appears).With(Ease.OutBack).WhenDone(BakedShadows.RenewAll);
            thing.GetAbove<ParticleSystem>()?.Play();
        }
        else BakedShadows.RenewAll();
        return true;
    }

    /// <summary>The picture behind the garden's tasks; empty for none.</summary>
    public static string GetCurrGardenTaskBgPath() => Service.GetCurrentGardenConfig()?.task_bg_path ?? "";

    public static bool LuaIsInMyGarden() => GardenService.IsInMyGarden();
    public static bool IsGardenNight() => Service.Night.enable;
    public static bool IsInNight() => Service.Night.IsNightTime;

    public static void DumpGardenNightOn() { }
}
