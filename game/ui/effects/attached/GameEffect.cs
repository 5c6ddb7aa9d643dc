using System.Numerics;

/// <summary>The root of an effect that belongs to a thing in the world or to an element of the interface: how it is attached, and how long it lives.</summary>
/// <remarks>An object that appears again starts a fresh life.</remarks>
public class GameEffect : Component
{
    public enum AttachMode
    {
        /// <summary>As the template says.</summary>
        NONE = -1,

        /// <summary>Placed as the attach point stands, once.</summary>
        STAY,
        STAY_POSITION,

        /// <summary>Hangs on the attach point.</summary>
        FOLLOW,
        FOLLOW_CAMERA,

        /// <summary>Moves along, but doesn't turn.</summary>
        FOLLOW_POSITION,
    }

    public enum LifeMode { Once, Forever }

    const float ShortestLife = 0.001f, Tolerance = 0.01f;

    [Authored] public AttachMode attachMode = AttachMode.FOLLOW;

    /// <summary>The name of a child of the thing.</summary>
    [Authored] public string attachPoint = "";
    [Authored] public LifeMode lifeMode;

    /// <summary>Seconds that an effect lives once.</summary>
    [Authored] public float duration;

    /// <summary>The point that an effect keeps to without hanging on it.</summary>
    public Transform? attachTransform;

    /// <summary>Told when it ends, just before it is destroyed.</summary>
    public event Action<GameEffect>? onRelease;

    /// <summary>What it was created from.</summary>
    public string path { get; internal set; } = "";

    /// <summary>A paused effect neither ages nor moves along.</summary>
    public bool paused { get; set; }

    /// <summary>The part of its life that is over.</summary>
    public float lifeFactor { get; set => field = Math.Clamp(value, 0, 1); }

    /// <summary>It has been attached to a thing.</summary>
    protected internal virtual void OnPlay() { }

    /// <summary>It ends by itself, and leaves the thing.</summary>
    protected internal virtual void OnStop() { }

    public void Stop() => Release();

    public void Release()
    {
        onRelease?.Invoke(this);
        if (GameEffectService.IsCreated) GameEffectService.Instance.DestroyEffect(this);
    }

    protected override void OnEnable() => (lifeFactor, paused) = (0, false);

    protected override void OnUpdate()
    {
        if (paused) return;
        if (attachTransform.Alive() && Vector3.Distance(Transform.Position, attachTransform.Position) > Tolerance) Transform.Position = attachTransform.Position;
        if (lifeMode == LifeMode.Forever) return;
        var lived = lifeFactor + Time.Delta / Math.Max(duration, ShortestLife);
        lifeFactor = lived;
        if (lived > 1) Release();
    }
}
