using Engine.Content;
using Vxf.UI;

/// <summary>What the player takes away in scenes of tasks, for scripts.</summary>
public static partial class ChooseOneExport
{
    public static void LuaDestroyInteractableGarbage(string name) => InteractiveWithGarbage.Tell(name, isGone: true);

    /// <summary>Something else takes a thing's place for a while, then the story goes on.</summary>
    public static async void LuaDestroyInteractableObject(string appearName, string disappearName, float disappearTime, bool showTrailing, string objectTrailingName)
    {
        try
        {
            var template = await Assets.LoadAsync<SceneObject>(disappearName);
            if (TaskObjectService.Instance?.GetRegionGameObject(1) is not { } region || region.Find(appearName) is not { } thing) VXDebug.LogError($"找不到{appearName}物件");
            else if (template is not null) TaskObjectService.Instance.StartRoutine(Replace(region, thing, template.Copy(), disappearName, disappearTime, showTrailing ? objectTrailingName : ""));
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    static System.Collections.IEnumerator Replace(Transform region, Transform thing, SceneObject made, string name, float seconds, string trail)
    {
        made.Name = name;
        made.Transform.SetParent(region);
        made.Transform.Position = thing.Position;
        thing.Object.DestroyNow();
        yield return Wait.Seconds(seconds);
        GameCinematicService.Instance.Resume(GameCinematicService.Instance.MainCinematicId);
        made.OrNone()?.Destroy();
        if (trail != "" && region.Find(trail) is { } flying)
        {
            flying.Object.ActiveSelf = true;
            flying.Get<TweenBezier>()?.Play(true);
        }
        WorldInputManager.Instance?.SetGestureRecognizersForGame();
    }
}
