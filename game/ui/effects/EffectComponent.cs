using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;
using static GameQualityLevel;

namespace VX.Game.Effect;

/// <summary>The root of every effect template. It shows as much of the effect as the quality level allows.</summary>
/// <remarks>
/// What lies below the child "LOD0" is only seen on high quality, what lies below "LOD1" not on low quality, all else always.
/// Particles measure in cells of the board wherever the effect hangs; anything else takes on the scale of its owner.
/// </remarks>
public sealed class EffectComponent : Component, IRestsWithPanel
{
    const string LodConst = "LOD";
    const int LodCount = 3;

    readonly Transform?[] groups = new Transform?[LodCount];
    readonly int[] capacities = new int[LodCount];
    readonly List<Renderer> renderers = [];
    readonly List<int> ownOrders = [];
    readonly List<ClipPlayer> animations = [];
    readonly List<Animator> animators = [];
    readonly List<AnimateTiledTexture> sheets = [];
    int level = (int)QMQualityLevel.High;
    bool isHidden;

    /// <summary>It marks something and is gone as soon as it is ended; other effects let their particles fade.</summary>
    [Authored] public bool EndsAtOnce { get; set; }

    public List<ParticleSystem> Particles { get; } = [];

    /// <summary>The level that decides what is seen.</summary>
    internal static int Quality => GameQualityLevel.IsCreated ? GameQualityLevel.Instance.GetQualityLevel() : (int)QMQualityLevel.High;

    /// <summary>How large the effect is shown; 1 is as made.</summary>
    public float Scale
    {
        set
        {
            Transform.LocalScale = new Vector3(value);
            foreach (var system in Particles) system.SizeFactor = value;
        }
    }

    public float Speed
    {
        set
        {
            foreach (var system in Particles) system.Speed = value;
            foreach (var animator in animators) animator.Speed = value;
            foreach (var sheet in sheets) sheet.Speed = value;
            foreach (var player in animations)
                for (var i = 0; i < player.States.Count; i++) player.States[i].Speed = value;
        }
    }

    /// <summary>Gives the effect its place in the drawing order, all of it or, with <see cref="EffectLayered"/>, its particles.</summary>
    public void SetSortingOrder(int order)
    {
        var isLayered = Get<EffectLayered>() is not null;
        for (var i = 0; i < renderers.Count; i++)
        {
            if (!isLayered) renderers[i].SortingOrder = order;
            else renderers[i].SortingOrder = renderers[i] is ParticleSystem ? order + ownOrders[i] : ownOrders[i];
        }
    }

    /// <summary>Shows or hides everything below the effect; shown again, its particles start anew.</summary>
    public void EnableChildren(bool enable)
    {
        isHidden = !enable;
        foreach (var child in Transform.Children) child.Object.ActiveSelf = enable && Allows(Array.IndexOf(groups, child));
    }

    public void StopParticles()
    {
        foreach (var system in Particles) system.Stop(children: false);
    }

    public void KillParticles()
    {
        StopParticles();
        foreach (var system in Particles) system.Clear(children: false);
    }

    /// <summary>How many particles live now.</summary>
    public int GetParticleCount()
    {
        var count = 0;
        foreach (var system in Particles) count += system.Count;
        return count;
    }

    /// <summary>How many can live at a time on this quality level.</summary>
    public int GetMaxParticlesCount() => Quality switch
    {
        0 => capacities[2],
        1 => capacities[1] + capacities[2],
        _ => capacities[0] + capacities[1] + capacities[2],
    };

    /// <summary>Looks at what it is made of before any of it wakes, and whether or not it ever does.</summary>
    protected override void OnAttach()
    {
        for (var i = 0; i < LodCount; i++) groups[i] = Transform.Find(LodConst + i);
        Object.GetAllBelow(renderers, inactiveToo: true);
        Object.GetAllBelow(Particles, inactiveToo: true);
        Object.GetAllBelow(animations, inactiveToo: true);
        Object.GetAllBelow(animators, inactiveToo: true);
        Object.GetAllBelow(sheets, inactiveToo: true);
        foreach (var renderer in renderers) ownOrders.Add(renderer.SortingOrder);
        foreach (var system in Particles) capacities[GroupOf(system.Transform)] += system.Limit;
    }

    protected override void OnEnable()
    {
        for (var i = 0; i < LodCount; i++)
            if (groups[i].OrNone() is { } group) group.Object.ActiveSelf = !isHidden && Allows(i);
    }

    /// <summary>What lies in no group is seen like the last one.</summary>
    int GroupOf(Transform part)
    {
        var group = Array.FindIndex(groups, group => group is not null && part.IsUnder(group));
        return group < 0 ? LodCount - 1 : group;
    }

    bool Allows(int group)
    {
        if (Quality <= (int)QMQualityLevel.High) level = Quality;   // the levels of single scenes leave effects as they are
        return group < 0 || group + level >= LodCount - 1;
    }
}

/// <summary>Marks an effect whose parts keep their places in the drawing order: only its particles move to the place of the effect.</summary>
public sealed class EffectLayered : Component;
