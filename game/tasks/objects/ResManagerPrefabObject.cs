/*
 * Loads templates of task objects and places copies of them in the garden. Load either creates an
 * object immediately or queues it in `infos`, and LoadAll later fetches the whole queue in one
 * request and empties it. Both ways end in CreateInstance, which sets parent, name, obstacles and
 * sounds before PrefabObject.Init connects the object to its task.
 */
using System.Collections;
using Engine.Navigation;
using Engine.Physics;

/// <summary>Brings objects of tasks into the garden: many at once when it is entered, single ones while the player is there.</summary>
public sealed class ResManagerPrefabObject(TaskObjectService owner)
{
    readonly List<(TaskInfoBasis Task, TaskInfoPrefab Prefab, kPrefabObject Kind)> infos = [];

    static ResourceLoader Loader => ResourceService.Instance.GetResourceLoader(ResourceType.DynamicProps)!;

    /// <param name="immediate">It is there at once; else with all others that wait.</param>
    public void Load(TaskInfoBasis task, TaskInfoPrefab prefab, kPrefabObject kind, bool immediate)
    {
        if (!immediate) infos.Add((task, prefab, kind));
        else if (LoadDynamicProps(prefab.table.prefab) is { } template) CreateInstance(template.Copy(), task, prefab, kind);
    }

    /// <summary>
    /// Returns the shared template, which callers copy before use, or null after logging an error.
    /// </summary>
    public static SceneObject? LoadDynamicProps(string path)
    {
        if (Loader.Load<SceneObject>(path) is { } template) return template;
        VXDebug.LogErrorFormat("[ResManagerPrefabObject][LoadTaskPrefab]资源不存在:{0},请确认！", path);
        return null;
    }

    /// <summary>Brings all that waits. One that doesn't exist costs only itself.</summary>
    public IEnumerator LoadAll()
    {
        // The names go out in the order of `infos`, and the loop pairs each result with its entry
        // by position alone.
        var load = Loader.LoadAsync<SceneObject>(infos.ConvertAll(static info => Loader.GetConfigAssetName(info.Prefab.table.prefab)));
        yield return load;
        for (var i = 0; i < infos.Count; i++)
        {
            var (task, prefab, kind) = infos[i];
            if (load.Result![i] is { } template) CreateInstance(template.Copy(), task, prefab, kind);
            else VXDebug.LogErrorFormat("[ResManagerPrefabObject][LoadTaskPrefab]资源不存在:{0},请确认！", prefab.table.prefab);
        }
        infos.Clear();
    }

    void CreateInstance(SceneObject made, TaskInfoBasis task, TaskInfoPrefab prefab, kPrefabObject kind)
    {
        var row = prefab.table;
        // The region of the row wins, and 0 means that of the task: row 5 with task 3 gives 5, row
        // 0 with task 3 gives 3.
        made.Transform.SetParent(owner.GetOrMakeRegion(row.region != 0 ? row.region : task.table.region));
        PrefabObjectFollowTarget.Follow(made, row.parent);
        made.Name = NPCHolders.GetRealPrefabName(row);
        AddNavMeshObstacle(made);
        foreach (var id in row.audios) GardenService.AddAudio(made.Transform, id);
        var component = made.GetOrAdd<PrefabObject>();
        // Follows the set-up above because Init may already play an animation or switch the object
        // off.
        component.Init(task.taskId, row.id, kind);
        // Temporary objects also record their instance in the task data, if an entry for them
        // exists there.
        if (kind == kPrefabObject.Temp && TaskService.Instance.taskInfos.tempPrefabs.GetValueOrDefault(row.id) is { } temp) temp.prefabObject = made;
    }

    /// <summary>People walk around what is on the layer for that.</summary>
    static void AddNavMeshObstacle(SceneObject made)
    {
        // Each obstacle copies centre and size from its box collider, and one that is already
        // there is reused.
        foreach (var collider in made.GetAllBelow<BoxCollider>())
        {
            if (collider.Object.Layer != LayerUtil.Obstacle) continue;
            var obstacle = collider.Object.GetOrAdd<NavObstacle>();
            obstacle.Center = collider.Center;
            obstacle.Size = collider.Size;
            obstacle.Carves = true;
            obstacle.CarvesAtRest = true;
        }
    }
}
