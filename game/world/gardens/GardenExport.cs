using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;

/// <summary>Gardens for scripts.</summary>
public static partial class GardenExport
{
    const float High = 1.8f, Appears = 0.15f, Falls = 0.7f, Lands = Falls / 2.75f;   // units and seconds; then it bounces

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

    /// <summary>Puts a thing of the garden there, or takes it away.</summary>
    /// <param name="path">Its name, or the way down to it.</param>
    public static void ShowThing(string path, bool isThere)
    {
        if (Scenes.FindObject(path, inactiveToo: true) is not { } thing || thing.ActiveSelf == isThere) return;
        thing.ActiveSelf = isThere;
        BakedShadows.RenewAll();
    }

    /// <summary>Gives a thing of the garden another place on the ground.</summary>
    public static void MoveThing(string path, float x, float z)
    {
        if (Scenes.FindObject(path, inactiveToo: true)?.Transform is { } thing) thing.Position = thing.Position with { X = x, Z = z };
    }

    /// <summary>Lets a thing that isn't there fall into its place. As it lands, the particles of what it lies on fly up.</summary>
    public static void DropThing(string path)
    {
        if (Scenes.FindObject(path, inactiveToo: true) is not { ActiveSelf: false } thing) return;
        var falling = thing.Transform;
        Tween.KillAll(falling, complete: true);   // it was taken away before it had landed
        var place = falling.LocalPosition;
        thing.ActiveSelf = true;
        (falling.LocalPosition, falling.LocalScale) = (place + High * Vector3.UnitY, Vector3.Zero);
        Tween.Scale(falling, 1, Appears);
        Tween.LocalMove(falling, place, Falls).With(Ease.OutBounce).WhenDone(BakedShadows.RenewAll);
        Tween.Sequence().Of(thing).Wait(Lands).Then(() =>
        {
            thing.GetAbove<ParticleSystem>()?.Play();
            SoundEngineAudioService.Instance.Play("Furniture_Land");
        });
    }

    /// <summary>The camera comes close to a thing of the garden for so many seconds, unless the player moves it.</summary>
    public static void LookAtThing(string path, float seconds)
    {
        if (Scenes.FindObject(path) is not { } thing) return;
        var seen = new Vector3(3, 2.4f, 3);   // with what is right beside it
        WorldInputManager.Instance?.worldController.Show(Bounds.Around(thing.Transform.Position + seen.Y / 2 * Vector3.UnitY, seen), seconds);
    }

    /// <summary>The picture behind the garden's tasks; empty for none.</summary>
    public static string GetCurrGardenTaskBgPath() => Service.GetCurrentGardenConfig()?.task_bg_path ?? "";

    public static bool LuaIsInMyGarden() => GardenService.IsInMyGarden();
    public static bool IsGardenNight() => Service.Night.enable;
    public static bool IsInNight() => Service.Night.IsNightTime;

    public static void DumpGardenNightOn() { }
}
