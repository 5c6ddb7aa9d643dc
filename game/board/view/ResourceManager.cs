using System.Collections;
using System.Diagnostics;
using QmCore.Data;
using static QmCore.Data.QmPieceInfo.QmPieceType;

namespace VX.Game;

/// <summary>Makes the copies that a level will need before it begins, so that play only takes them from their pools.</summary>
public sealed class ResourceManager : Singleton<ResourceManager>
{
    static readonly TimeSpan FrameShare = TimeSpan.FromMilliseconds(4);

    /// <summary>Copies by template, for every level and for the current one alone.</summary>
    readonly Dictionary<string, int> _constResources = [], _mapResources = [];

    /// <summary>Templates that a level used though neither set has them.</summary>
    readonly HashSet<string> _constMapResource = [];

    SceneObject? precacheObj;
    Routine? precaching;
    TaskCompletionSource<bool>? tcs;

    public ObjectsPool Pools { get; private set; } = null!;
    public bool IsPrecached { get; private set; }

    protected override void OnInit()
    {
        Pools = AddRoot("ObjectsPool").Add<ObjectsPool>();
        foreach (var row in EffectTableUtility.Instance.Table.Data)
            if (IsBaseEffect(row)) AddValue(MapControllerUtility.GetResource(row), Count(row.CacheCount, row.LowMemCacheCount), _constResources);
        foreach (var row in PieceTableUtility.Instance.Table.Data)
            if (IsBasePiece(row)) AddValue(MapControllerUtility.GetResource(row), Count(row.CacheCount, row.LowMemCacheCount), _constResources);
    }

    public static bool IsBasePiece(QmPieceInfo row) => row.PieceType is TypeNormal or TypeBoom or TypeRainbow or TypeCollect;
    public static bool IsBaseEffect(QmEffectInfo row) => row.EffectType == QmEffectInfo.EEffectType.Normal;

    static int Count(int usual, int lowMemory) => EngineMemoryInfo.IsLowMem ? lowMemory : usual;

    static void AddValue(string path, int count, Dictionary<string, int> counts)
    {
        if (path != "" && (count > 0 || counts.ContainsKey(path))) counts[path] = counts.GetValueOrDefault(path) + count;
    }

    /// <summary>Loads all templates that every level uses, a few in each frame. It happens once.</summary>
    /// <returns>Done when they are there.</returns>
    public Task StartPreload()
    {
        if (tcs is not null) return tcs.Task;
        tcs = new TaskCompletionSource<bool>();
        precaching = StartRoutine(StartPrecache());
        return tcs.Task;
    }

    /// <summary>The same as steps of the caller's own routine.</summary>
    public IEnumerator StartPrecache()
    {
        try
        {
            if (!precacheObj.Alive())
            {
                precacheObj = AddRoot("PrecacheRoot");
                AddRoot("curUsedRoot").Transform.SetParent(precacheObj.Transform);
                foreach (var path in _constResources.Keys) yield return Pools.InitAsync(path, 1);
            }
            IsPrecached = true;
        }
        finally
        {
            tcs?.TrySetResult(true);   // whoever waits goes on even when a template is broken
        }
    }

    /// <summary>Fills the pools for a level.</summary>
    public void Loading(int levelId)
    {
        foreach (var (path, count) in Needs(levelId)) Fill(path, count);
    }

    /// <summary>The same as steps of the caller's own routine, none of which holds up its frame.</summary>
    public IEnumerator LoadingInSteps(int levelId)
    {
        var began = Stopwatch.GetTimestamp();
        foreach (var (path, count) in Needs(levelId))
        {
            Fill(path, count);
            if (Stopwatch.GetElapsedTime(began) < FrameShare) continue;
            yield return null;
            began = Stopwatch.GetTimestamp();
        }
    }

    /// <summary>How many copies of each template the level takes.</summary>
    List<(string Path, int Count)> Needs(int levelId)
    {
        if (MapTableUtility.Instance.Get(levelId) is { } map) CountMap(map);
        return
        [
            .. _constResources.Select(need => (need.Key, need.Value + _mapResources.GetValueOrDefault(need.Key))),
            .. _mapResources.Where(need => !_constResources.ContainsKey(need.Key)).Select(static need => (need.Key, need.Value)),
        ];
    }

    void CountMap(QmMapInfo map)
    {
        var counts = new Dictionary<string, int>();
        foreach (var id in map.ResourcePieces.Distinct())
            if (PieceTableUtility.Instance.Get(id) is { } row && !IsBasePiece(row)) AddValue(MapControllerUtility.GetResource(row), Count(row.CacheCount, row.LowMemCacheCount), counts);
        foreach (var id in map.ResourceEffects.Distinct())
            if (EffectTableUtility.Instance.Get(id) is { } row && !IsBaseEffect(row)) AddValue(MapControllerUtility.GetResource(row), Count(row.CacheCount, row.LowMemCacheCount), counts);
        foreach (var (path, count) in counts) _mapResources[path] = Math.Max(_mapResources.GetValueOrDefault(path), count);
    }

    void Fill(string path, int count) => Pools.Init(path, EngineMemoryInfo.NeedHalfCacheCount && !EngineMemoryInfo.IsLowMem ? (count + 1) / 2 : count);

    /// <summary>Notes that the current level uses the template.</summary>
    public void TryAddConstMapResource(string path)
    {
        if (!_mapResources.ContainsKey(path) && !_constResources.ContainsKey(path)) _constMapResource.Add(path);
    }

    public void ClearPool() => Pools.Clear();

    /// <summary>Frees what only the last level needed.</summary>
    public void ClearMapResource()
    {
        foreach (var path in _mapResources.Keys)
            if (!_constResources.ContainsKey(path)) Pools.Remove(path);
        _mapResources.Clear();
    }

    public void ClearConstMapResource()
    {
        foreach (var path in _constMapResource) Pools.Remove(path);
        _constMapResource.Clear();
    }

    /// <summary>Forgets everything; the next preload begins anew.</summary>
    public void Reset()
    {
        precaching?.Stop();
        tcs?.TrySetResult(true);
        (IsPrecached, tcs) = (false, null);
        Pools.Clear();
        precacheObj.OrNone()?.Destroy();
        precacheObj = null;
    }

    SceneObject AddRoot(string name)
    {
        var root = new SceneObject(name);
        root.Transform.SetParent(Transform, keepWorld: false);
        return root;
    }
}
