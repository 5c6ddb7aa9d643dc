using System.Collections;
using System.Numerics;
using Engine.Content;
using Vxf.UI;
using static WindowParts;

// Things of the garden that the player moves out of the way during a scene of the story.
public static partial class ChooseOneExport
{
    static Transform? Region => TaskObjectService.Instance?.GetRegionGameObject(1);

    /// <summary>Scenes name what they bring by its address, which may look like a path.</summary>
    static SceneObject? Find(string name)
    {
        if (Region is { } region)
            foreach (var thing in region.Children)
                if (thing.Object.Name == name) return thing.Object;
        VXDebug.LogError("找不到" + name + "物件");
        return null;
    }

    /// <inheritdoc cref="InteractableObjectOnDrag.InitOnDrag"/>
    public static void InitInteractableObjectOnDrag(uint windowId, string appearName, string disappearName, float disappearTime, bool ShowTrailing, string objectTrailingName) =>
        On<InteractableObjectOnDrag>(windowId)?.InitOnDrag(appearName, disappearName, disappearTime, ShowTrailing, objectTrailingName);

    /// <summary>Puts another object in the place of a thing, one that vanishes. Then the story goes on, whatever of them exists.</summary>
    /// <param name="appearName">The thing.</param>
    /// <param name="disappearName">The address of the other one's template.</param>
    /// <param name="disappearTime">The seconds that this one stays.</param>
    /// <param name="ShowTrailing">Whether a third one, <paramref name="objectTrailingName"/>, then flies along its curve.</param>
    public static async void LuaDestroyInteractableObject(string appearName, string disappearName, float disappearTime, bool ShowTrailing, string objectTrailingName)
    {
        try
        {
            var template = disappearName == "" ? null : await Assets.LoadAsync<SceneObject>(disappearName);
            var thing = Find(appearName);
            var vanishing = thing is null ? null : template?.Copy(Region, keepWorld: true);
            vanishing?.Transform.Position = thing!.Transform.Position;
            vanishing?.Name = disappearName;
            thing?.DestroyNow();
            GameCinematicService.Instance.StartRoutine(Vanish(vanishing, disappearTime, ShowTrailing ? objectTrailingName : ""));
        }
        catch (Exception failure)
        {
            Log.Exception(failure);
        }
    }

    /// <summary>Nobody takes the thing away any more: it goes, and the garden hears the player's fingers again.</summary>
    /// <param name="objectTrailingName">What would have flown from it; empty for nothing.</param>
    public static void LuaDropInteractableObject(string appearName, string objectTrailingName)
    {
        Find(appearName)?.DestroyNow();
        if (objectTrailingName != "") Find(objectTrailingName)?.DestroyNow();
        WorldInputManager.Instance?.SetGestureRecognizersForGame();
    }

    static IEnumerator Vanish(SceneObject? vanishing, float seconds, string trail)
    {
        yield return Wait.Seconds(seconds);
        InitInteractableObjectAllComple();
        vanishing.OrNone()?.DestroyNow();
        if (trail != "" && Find(trail) is { } thing)
        {
            thing.ActiveSelf = true;
            if (thing.Get<TweenBezier>() is { } flight)
            {
                flight.PlayForward();
                flight.StartRoutine(DestoryTrailing(trail, flight.duration));
            }
        }
        WorldInputManager.Instance?.SetGestureRecognizersForGame();
    }

    /// <summary>Removes a thing when its flight is over.</summary>
    public static IEnumerator DestoryTrailing(string objectTrailingName, float time)
    {
        yield return Wait.Seconds(time + 0.01f);
        Find(objectTrailingName)?.DestroyNow();
    }

    /// <summary>All is out of the way, and the story goes on.</summary>
    public static void InitInteractableObjectAllComple() => GameCinematicService.Instance.Resume(GameCinematicService.Instance.MainCinematicId);

    /// <inheritdoc cref="InteractableGarbageOnDrag.InitOnDrag"/>
    public static void InitInteractableObjectGarbageOnDrag(uint windowId, string objName, Vector3 pos) => On<InteractableGarbageOnDrag>(windowId)?.InitOnDrag(objName, pos);

    /// <summary>A thing has been wiped away.</summary>
    public static void LuaDestroyInteractableGarbage(string name) =>
        GameEventManager.Instance.RaiseEvent(InteractiveWithGarbage.GarbagePre + name, new GameEventDefine.IntArg { value = 1 });
}
