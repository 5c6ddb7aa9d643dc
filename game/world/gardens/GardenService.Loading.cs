using System.Collections;
using Engine.Content;
using tbl;

// How a garden comes and goes: its scene, what the tasks have made of it, its people and its camera.
public sealed partial class GardenService
{
    /// <summary>What happens to a part of the garden: it stays, is made anew and destroyed, or is only shown and hidden.</summary>
    public enum kOption { Keep, Instance, SetActive }

    public sealed record GardenLoadInfo(ulong ownerId, int gardenId, bool showProgress, kOption gardenScene, kOption taskPrefabs, kOption npcs);

    public sealed record GardenUnloadInfo(kOption gardenScene, kOption taskPrefabs, kOption npcs);

    /// <summary>The name that the garden's camera gets.</summary>
    public const string CameraName = "CS";

    const string CameraTemplate = "Prefab/Camera/CS_New";

    /// <summary>Objects that came with the garden but not in its scene.</summary>
    readonly Dictionary<string, SceneObject> dynamicObjects = [];
    Scene? scene;

    /// <summary>What else lives in gardens, in the order in which it comes.</summary>
    public static List<IGardenPart> Parts => PerWorld<List<IGardenPart>>.Current;

    public SceneObject? CameraObject { get; private set; }

    /// <summary>Developers can do without the picture of the garden.</summary>
    public static bool NeedLoadGarden() => !App.IsDevelopment || Preferences.GetInt("SwitchLoadGarden") != 1;

    public IEnumerator Load(GardenLoadInfo info)
    {
        if (info.showProgress) ProcedureBase.SetProgress(0, isGarden: true);
        yield return LoadScene(info);
        yield return null;   // what has come with the scene begins in this frame
        foreach (var part in Parts)
        {
            yield return part.Load(info);
            yield return null;
        }
        foreach (var part in Parts) part.OnLoaded();   // the camera looks for the main character
        if (NeedLoadGarden()) CameraObject = LoadDynamicGameObject(ResourceType.Prefab, CameraTemplate, CameraName);
        yield return null;
        Login_Cameara.Dispose();
        Night.EnterGarden(info);
        if (info.showProgress) ProcedureBase.SetProgress(1, isGarden: true);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.ENTER_GARDEN, new GameEventDefine.EnterGardenArg { gardenId = CurrentSelectedGardenId });
        yield return null;
    }

    IEnumerator LoadScene(GardenLoadInfo info)
    {
        CurrentSelectedGardenId = info.gardenId;
        if (info.gardenScene == kOption.SetActive) GameEventManager.Instance.RaiseEventList(GameEventDefine.OnSkeletonSpriteAllInOneTexturesLoaded);
        if (info.gardenScene == kOption.Instance) DestroyDynamicObjects();
        var garden = GetCurrentGardenConfig() ?? throw new InvalidOperationException($"There is no garden {CurrentSelectedGardenId} in the table {nameof(TableGarden)}.");
        CurrentGardenName = garden.staticGardenRes;
        if (!NeedLoadGarden()) yield break;

        if (scene is not { IsLoaded: true } || scene.Name != CurrentGardenName)
        {
            var load = Scenes.Load(CurrentGardenName);
            yield return load;
            scene = load.Result ?? throw new InvalidOperationException($"Garden {garden.id} can't be shown without its scene \"{CurrentGardenName}\".");
        }
        else _ = Assets.Prepare<SceneFile>(CurrentGardenName);   // its pictures rest while it is hidden
        scene.Show();
        Scenes.Active = scene;
        if (scene.Roots is [var first, ..]) InitAudio(first, garden);
    }

    public IEnumerator Unload(GardenUnloadInfo info)
    {
        GameEventManager.Instance.RaiseEvent(GameEventDefine.LEAVE_GARDEN, new GameEventDefine.LeaveGardenArg { gardenId = mLastSelectedGardenId });
        for (var i = Parts.Count - 1; i >= 0; i--) Parts[i].Unload(info);
        UnloadCamera();
        if (info.gardenScene == kOption.SetActive) scene?.Hide();
        if (info.gardenScene == kOption.Instance && scene is { IsLoaded: true }) Scenes.Unload(scene);
        Night.LeaveGarden(info);
        dynamicObjects.Clear();
        yield return null;
    }

    public void UnloadCamera()
    {
        if (CameraObject is null) return;
        dynamicObjects.Remove(CameraName);
        CameraObject.DestroyNow();
        CameraObject = null;
    }

    /// <summary>A new object from its template; none when there is no such template.</summary>
    public static SceneObject? LoadGameObject(ResourceType type, string path, string objName)
    {
        if (ResourceService.Instance.GetResourceLoader(type)?.Load<SceneObject>(path) is not { } template)
        {
            VXDebug.LogErrorFormat("[LevelManager] load {0} {1} failed!", type, path);
            return null;
        }
        var made = template.Copy();
        (made.Name, made.ActiveSelf) = (objName, true);
        return made;
    }

    public SceneObject? LoadDynamicGameObject(ResourceType type, string path, string objName)
    {
        var made = LoadGameObject(type, path, objName);
        if (made is not null) dynamicObjects[objName] = made;
        return made;
    }

    public void DestroyDynamicObjects()
    {
        foreach (var made in dynamicObjects.Values) made.OrNone()?.DestroyNow();
        dynamicObjects.Clear();
    }

    void OnLogout(GameEventArgs? args) => DestroyDynamicObjects();

    /// <summary>Gives the garden's objects their sounds.</summary>
    static void InitAudio(Transform rootObject, TableGarden gardenConfig)
    {
        foreach (var id in gardenConfig.audios) AddAudio(rootObject, id);
    }

    /// <summary>Gives a part of an object its sound.</summary>
    /// <param name="id">A row of <see cref="TableGardenAudio"/>.</param>
    public static void AddAudio(Transform rootObject, int id)
    {
        if (TableGardenAudioUtility.Instance.Get(id) is not { dummy: not "" } row || AudioEventBaseUtility.Instance.Get(row.audioId) is null) return;
        if (rootObject.Find(row.dummy) is { } place) place.Object.GetOrAdd<AudioComponent>().Init(row);
        else VXDebug.LogWarningFormat("[GardenService] find {0} dummy {1} failed!", rootObject.Object.Name, row.dummy);
    }
}

/// <summary>Something that lives in gardens and comes and goes with them, such as their people.</summary>
public interface IGardenPart
{
    IEnumerator Load(GardenService.GardenLoadInfo info);

    /// <summary>The whole garden is there.</summary>
    void OnLoaded() { }

    void Unload(GardenService.GardenUnloadInfo info);
}
