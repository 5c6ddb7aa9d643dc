using System.Collections;
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using tbl;

/// <summary>What the tasks have made of a garden: which of their objects stand there.</summary>
/// <remarks>It stands in the garden's scene. Each part of the garden has an object "Region1", "Region2", ... below it, with the tasks' objects.</remarks>
public sealed partial class TaskObjectService : Component
{
    const string Region = "Region";
    const float SecondsToTurn = 0.7f;
    const float CardsHeight = 0.28f;   // the part of the picture that lies below the upper edge of templates/panels/Looks.xml
    const float FreeHeight = 0.58f, FreeWidth = 0.86f;
    const float MostTimesBest = 1.25f;

    ResManagerPrefabObject loader = null!;

    public static TaskObjectService? Instance => Sole<TaskObjectService>.Instance;

    static TaskService Tasks => TaskService.Instance;
    static TaskInfoAll Graph => Tasks.taskInfos;

    /// <summary>The objects stand as the tasks say.</summary>
    public bool IsBuilt { get; private set; }

    protected override void OnCreate()
    {
        if (Instance is not null)
        {
            Object.DestroyNow();
            return;
        }
        Sole<TaskObjectService>.Instance = this;
        loader = new ResManagerPrefabObject(this);
    }

    public Transform? GetRegionGameObject(int region) => Transform.Find(Region + region);

    public Transform GetOrMakeRegion(int region) => GetRegionGameObject(region) ?? new SceneObject(Region + region, Transform).Transform;

    /// <summary>The object of a row, wherever it stands.</summary>
    public Transform? GetPrefab(TableTaskPrefab row)
    {
        foreach (var region in Transform.Children)
            if (region.Find(NPCHolders.GetRealPrefabName(row)) is { } found) return found;
        return null;
    }

    /// <summary>Where in the interface a place of the world is seen.</summary>
    public static Vector3 ConvertWorldPosFromIsoToUI(Vector3 worldPos)
    {
        if (Camera.Main is { } camera && CameraUtil.uiCamera is { } ui) return ui.ScreenToWorld(camera.WorldToScreen(worldPos));
        VXDebug.LogError($"[TaskObjectService][OnPreSelectBegin]Can't find {(Camera.Main is null ? "Camera.main" : "UICamera")}");
        return default;
    }

    /// <summary>The camera goes around to the front of a thing, so near that all of it is seen above the cards at the lower edge. It stays there as long as scripts hold it.</summary>
    public static void LookAt(SceneObject thing)
    {
        if (Camera.Main is not { } camera || thing.GetAllBelow<Renderer>().FindAll(IsUpright) is not [var first, ..] shown) return;
        static Bounds Box(Renderer part) => part.LocalBounds.Under(part.Transform.WorldMatrix);
        var box = shown.Aggregate(Box(first), static (all, part) => all.Join(Box(part)));
        var middle = box.Center;
        var eye = camera.Transform.Position - middle;
        var from = camera.Transform.Position + camera.Transform.Forward * eye.Length();
        var around = camera.Orthographic ? 0 : MathF.Atan2(eye.X, -eye.Z);   // gardens are made to be seen from the south
        var high = MathF.Tan(float.DegreesToRadians(camera.UprightAngle / 2));
        var best = Distance(box.Size, eye.Y / eye.Length(), high, camera.Aspect);
        var nearer = camera.Orthographic ? 1 : Math.Clamp(eye.Length(), best, MostTimesBest * best) / eye.Length();
        var below = camera.Orthographic ? default : Vector3.UnitY * eye.Length() * nearer * high * CardsHeight;
        Tween.Value(0, 1, SecondsToTurn, part =>
        {
            var eased = Eases.At(Ease.InOutSine, part);
            camera.Transform.Position = middle + Vector3.Transform(eye, Quaternion.CreateFromAxisAngle(Vector3.UnitY, around * eased)) * float.Lerp(1, nearer, eased);
            CameraUtil.LookAtTarget(camera, Vector3.Lerp(from, middle - below, eased));
        }).Of(camera);
    }

    /// <summary>It isn't a mirror image in the water.</summary>
    static bool IsUpright(Renderer part) => part.Transform.WorldMatrix.GetDeterminant() > 0;

    /// <summary>From how far a box of that size fills what the cards leave free of the picture.</summary>
    /// <param name="steep">The sine of the angle at which the camera looks down, and <paramref name="high"/> the tangent of half of that which it sees.</param>
    static float Distance(Vector3 size, float steep, float high, float aspect)
    {
        var level = MathF.Sqrt(1 - steep * steep);
        return MathF.Max((size.Y * level + size.Z * steep) / FreeHeight, size.X / aspect / FreeWidth) / (2 * high) + size.Z / 2 * level;
    }

    /// <summary>Puts everything into the garden that its tasks say.</summary>
    public IEnumerator Reload()
    {
        ClearAllTaskObjects();
        var garden = Graph.gardens.GetValueOrDefault(GardenService.Instance.CurrentSelectedGardenId);
        if (garden is null) CommonPopupText.DebugAlert($"[TaskObjectService][Reload]找不到花园配置 {GardenService.Instance.CurrentSelectedGardenId}");
        foreach (var id in garden?.taskIds ?? []) ReloadOldAndNewPrefabs(Graph.tasks[id]);
        foreach (var always in Graph.alwaysPrefabs.Values) ReloadShared(always, kPrefabObject.Always);
        foreach (var temp in Graph.tempPrefabs.Values) ReloadShared(temp, kPrefabObject.Temp);
        yield return loader.LoadAll();
        foreach (var id in garden?.taskIds ?? []) RefreshTaskStatus(id);
        IsBuilt = true;
        OnChanged();
    }

    void ClearAllTaskObjects()
    {
        foreach (var placed in Object.GetAllBelow<PrefabObject>(inactiveToo: true)) placed.Object.DestroyNow();
        Transform.Find(NodePrefabObjectSkinTicket.Place)?.Object.DestroyNow();
    }

    void ReloadOldAndNewPrefabs(TaskInfoBasis task)
    {
        if (task.IsComplete || task.IsUnderWay) LuaCreateNewTaskObjects(task.taskId, false);
        else LuaCreateOldTaskObjects(task.taskId);
    }

    /// <summary>An object that tasks share is there as long as they need it; one that always stands there stays.</summary>
    void ReloadShared(TaskInfoSharedPrefab shared, kPrefabObject kind)
    {
        if (Tasks.taskPrefabs.prefabs.GetValueOrDefault(shared.prefabId) is not { } prefab)
        {
            VXDebug.LogError($"[LoadAllTaskObjects]can't find task {(kind == kPrefabObject.Always ? "always" : "temp")} prefab config: {shared.prefabId}");
            return;
        }
        shared.FindCurrent();
        if (!Tasks.IsCurrGardenOfTask(shared.FirstTaskId)) return;
        var isGone = shared.IsLastTaskComplete() && (kind == kPrefabObject.Temp || prefab.catetory == kPrefabCategory.AlwaysDelete);
        if (!isGone && (kind == kPrefabObject.Always || shared.IsFirstTaskStart())) loader.Load(Graph.tasks[shared.currId], prefab, kind, immediate: false);
    }

    /// <summary>The objects of a task look again at how far it is.</summary>
    public static void RefreshTaskStatus(int taskId)
    {
        Tasks.EventManager.RaiseEventOfTask(TaskEvents.AnimationRefreshStatus, taskId);
        foreach (var prefab in Graph.tasks[taskId].prefabIdsOfSkin) Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.SetSkin, prefab);
    }

    /// <summary>Shadows are baked anew around what came and went.</summary>
    static void OnChanged() => BakedShadows.RenewAll();
}
