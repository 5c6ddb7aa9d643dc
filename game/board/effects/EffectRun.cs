using QmCore.Data;
using static QmCore.Data.QmEffectInfo;

namespace VX.Game.Effect;

/// <summary>What a pooled effect object does from the moment it is taken out until it is back. Later runs of the object use this again.</summary>
sealed class EffectRun(EffectComponent component)
{
    enum Phase { Over, Delay, Life, Endless, Fading }

    Phase phase;
    float time;

    public EffectComponent EffectComp { get; } = component;
    public QmEffectInfo Info { get; private set; } = null!;

    /// <summary>Tells the runs of one object apart.</summary>
    public int Issue { get; private set; }

    /// <summary>The object that it hangs on.</summary>
    public SceneObject? Holder { get; set; }

    /// <summary>How many particles it may have at a time; 0 when they were taken from it.</summary>
    public int Particles { get; set; }

    /// <summary>It has not been ended yet.</summary>
    public bool IsAlive => phase is Phase.Delay or Phase.Life or Phase.Endless;
    public bool IsOver => phase == Phase.Over;

    /// <summary>Begins to count for an effect; nothing is seen yet.</summary>
    public void Begin(QmEffectInfo info, float scale)
    {
        Info = info;
        Issue++;
        time = 0;
        phase = info.DelayTime > 0 ? Phase.Delay : info.LifeTime > 0 ? Phase.Life : Phase.Endless;
        EffectComp.Scale = info.Scale * scale;
        Particles = EffectComp.GetMaxParticlesCount();
    }

    public void Show(in EffectParams start)
    {
        if (!start.Parent.Alive() || Info.BindType != EBindType.BindToParent && Info.LifeTime <= 0)   // nobody else would end it
        {
            ForceRecycle();
            return;
        }
        EffectComp.SetSortingOrder(OrderOf(start) + Info.LayerDelta);
        EffectComp.Speed = start.Speed;
        EffectComp.EnableChildren(phase != Phase.Delay);
        if (Info.BindType == EBindType.BindToParent) HangOn(start.Parent);
        else PlaceAt(start.Parent.Transform, start);
        if (!IsAlive) return;

        var shown = EffectComp.Object;
        shown.Layer = start.Layer;
        if (!string.IsNullOrEmpty(start.CameraLayer)) shown.Transform.ChangeLayersRecursively(start.CameraLayer);
        shown.ActiveSelf = true;
        if (Info.Audio != 0) AudioManager.Instance.PlayAudio(Info.Audio);
    }

    int OrderOf(in EffectParams start) => Info.LayerType switch
    {
        ELayerType.UpperUI => start.BaseOrder + 102,
        ELayerType.ItemDown => start.Order - 1,
        ELayerType.Item => start.Order,
        ELayerType.ItemUp => start.Order + 1,
        ELayerType.DownUI => start.BaseOrder + 2,
        ELayerType.TopMostUI => start.BaseOrder + 450,
        _ => throw new ArgumentOutOfRangeException(nameof(start), Info.LayerType, $"Effect {Info.Id} has no such layer."),
    };

    void HangOn(SceneObject parent)
    {
        Holder = parent;
        var dummy = Info.BindDummy == "" ? null : parent.Transform.Find(Info.BindDummy);
        EffectComp.Transform.SetParent(dummy ?? parent.Transform, keepWorld: false);
        EffectComp.Transform.LocalPosition = default;
        VXEffectManager.Instance.KeepNewest(Info, Info.MaxOne, parent);
    }

    void PlaceAt(Transform parent, in EffectParams start)
    {
        var own = EffectComp.Transform;
        if (start.Stage.Alive()) own.SetParent(start.Stage.Transform, keepWorld: false);
        own.Position = parent.Position + start.DeltaPosition;
        if (Info.BindType == EBindType.BindToPosAndRot) own.LocalRotation = parent.LocalRotation;
    }

    public void Tick()
    {
        time += Time.Delta;
        if (!EffectComp.Alive()) ForceRecycle();   // its owner was destroyed, and it with it
        else if (phase == Phase.Delay && time > Info.DelayTime * Time.FixedStep)
        {
            (phase, time) = (Phase.Life, 0);
            EffectComp.EnableChildren(true);
        }
        else if (phase == Phase.Life && time > Info.LifeTime * Time.FixedStep) Recycle();
        else if (phase == Phase.Fading && EffectComp.GetParticleCount() == 0) ForceRecycle();
    }

    /// <summary>Lets the last particles fade where they are, then gives the object back.</summary>
    public void Recycle()
    {
        if (!IsAlive) return;
        if (!EffectComp.Alive() || EffectComp.EndsAtOnce || EffectComp.GetParticleCount() == 0)
        {
            ForceRecycle();
            return;
        }
        phase = Phase.Fading;
        Particles = 0;
        EffectComp.Transform.SetParent(null);
        EffectComp.StopParticles();
    }

    public void ForceRecycle()
    {
        phase = Phase.Over;
        (Holder, Particles) = (null, 0);
        VXEffectManager.Instance.Remove(this);
        ObjectsPool.Recycle(EffectComp.Object);
    }
}
