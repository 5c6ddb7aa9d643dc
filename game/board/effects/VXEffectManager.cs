using System.Runtime.CompilerServices;
using QmCore.Data;
using static QmCore.Data.QmEffectInfo;

namespace VX.Game.Effect;

/// <summary>Plays the effects of the board on pooled objects, and no more of them and of their particles than the table and the quality level allow.</summary>
public sealed class VXEffectManager : TSingleton<VXEffectManager>
{
    /// <summary>What each pooled object runs, kept as long as the object.</summary>
    static readonly ConditionalWeakTable<EffectComponent, EffectRun> Known = [];

    static readonly (bool Stays, EProtityType Priority)[] Victims =
        [(false, EProtityType.LowPriority), (false, EProtityType.HighPriority), (true, EProtityType.LowPriority), (true, EProtityType.HighPriority)];

    readonly List<EffectRun> runs = [];   // the oldest first; those that only fade are among them

    /// <summary>Makes way for a new board.</summary>
    public void Init() => Clear();

    public void Tick()
    {
        for (var i = runs.Count - 1; i >= 0; i--)
            if (i < runs.Count) runs[i].Tick();   // the end of one may end others
    }

    /// <summary>Ends every effect at once.</summary>
    public void Clear()
    {
        while (runs.Count > 0) runs[^1].ForceRecycle();
    }

    /// <summary>The effects that hang on an object; null when there are none.</summary>
    public EffectHolder? GetHolder(SceneObject obj)
    {
        foreach (var run in runs)
            if (run.Holder == obj) return new EffectHolder(obj);
        return null;
    }

    /// <summary>Lets the effects of an object go, before it is used for something else.</summary>
    public void RemoveHolder(SceneObject obj) => GetHolder(obj)?.KillAll(forceRecycle: false);

    internal void KillAll(SceneObject holder, bool forceRecycle)
    {
        for (var i = runs.Count - 1; i >= 0; i--)
        {
            if (i >= runs.Count || runs[i].Holder != holder) continue;
            var run = runs[i];
            run.Holder = null;
            if (forceRecycle) run.ForceRecycle();
            else run.Recycle();
        }
    }

    internal EffectItem Play(in EffectParams start)
    {
        if (EffectTableUtility.Instance.Get(start.Id) is not { } info || Take(info) is not { } run) return default;
        run.Begin(info, start.Scale);
        runs.Add(run);
        KeepParticles(run);
        var item = new EffectItem(run);
        run.Show(start);
        return item;
    }

    EffectRun? Take(QmEffectInfo info)
    {
        if (ObjectsPool.Instance?.Init(MapControllerUtility.GetResource(info)) is not { } pool) return null;
        KeepNewest(info, info.MaxAll - 1);
        var taken = pool.Get();
        if (taken.Get<EffectComponent>() is { } component) return Known.GetValue(component, static component => new EffectRun(component));
        ObjectsPool.Recycle(taken);
        return null;
    }

    /// <summary>Ends the oldest runs of an effect until so many are left: on the whole board, or on one holder.</summary>
    internal void KeepNewest(QmEffectInfo info, int count, SceneObject? holder = null)
    {
        for (var i = runs.Count - 1; i >= 0; i--)
        {
            var run = runs[i];
            if (run.Info.Id != info.Id || (holder is null ? !run.IsAlive : run.Holder != holder)) continue;
            if (--count < 0) run.ForceRecycle();
        }
    }

    /// <summary>Takes the particles of the oldest runs, unimportant effects first, until there are enough for a new one.</summary>
    /// <remarks>What stays until its owner ends it comes last: arrows of belts and other marks would be gone for good.</remarks>
    void KeepParticles(EffectRun added)
    {
        var excess = EffectComponent.Quality switch { 2 => -1200, 1 => -500, _ => -250 };
        foreach (var run in runs) excess += run.Particles;
        foreach (var (stays, priority) in Victims)
        {
            foreach (var run in runs)
            {
                if (excess <= 0) return;
                if (run == added || run.Particles == 0 || run.Info.Priority != priority || run.Info.LifeTime <= 0 != stays) continue;
                excess -= run.Particles;
                run.Particles = 0;
                run.EffectComp.KillParticles();
            }
        }
    }

    internal void Remove(EffectRun run) => runs.Remove(run);
}

/// <summary>The effects that hang on one object.</summary>
public readonly record struct EffectHolder(SceneObject Obj)
{
    public void KillAll(bool forceRecycle) => VXEffectManager.Instance.KillAll(Obj, forceRecycle);
}
