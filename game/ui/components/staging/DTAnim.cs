using System.Collections;
using System.Numerics;
using Engine.Motion;
using Vxf.UI;

/// <summary>A staged appearance: the parts of a thing fade, drop, turn or grow into place one after another.</summary>
public abstract class DTAnim : Component
{
    Action? onComplete;

    /// <summary>What holds the parts; the component's own object unless set. They are looked for whenever the component is enabled.</summary>
    [Authored] public Transform? target;

    /// <summary>The value that is set counts from what each part has.</summary>
    [Authored] public bool relative = true;

    public bool isPlaying { get; private set; }

    protected Transform Target => target.OrNone() ?? Transform;

    /// <summary>The steps of a run, for a routine of whoever starts it.</summary>
    public IEnumerator _Play(Action? onComplete)
    {
        (this.onComplete, isPlaying) = (onComplete, true);
        Prepare();
        return Steps();
    }

    /// <summary>Plays every animation on the target itself.</summary>
    public void Play()
    {
        foreach (var component in Target.Object.Components.ToArray())
            if (component is DTAnim { Enabled: true } animation) animation.StartRoutine(animation._Play(null));
    }

    /// <summary>Sets the parts to where they wait for their turn.</summary>
    public abstract void Prepare();

    /// <summary>Brings what moves to its end.</summary>
    public virtual void Stop() { }

    /// <summary>Puts the parts back to how they were found.</summary>
    public abstract void Reset();

    protected abstract IEnumerator Steps();

    protected void OnComplete()
    {
        var told = onComplete;
        (onComplete, isPlaying) = (null, false);
        told?.Invoke();
    }

    protected override void OnDisable() => StopRoutines();
}

/// <summary>Marks a part of a thing that staged animations move.</summary>
public sealed class StagePart : Component;

/// <summary>A staged animation that takes time.</summary>
public abstract class StagedTween<TPart> : DTAnim where TPart : Component
{
    readonly List<(TPart Part, Vector4 Value, bool IsShown)> parts = [];

    /// <summary>Seconds before the first part starts.</summary>
    [Authored] public float delay;

    /// <summary>Whether the parts are seen before their turn.</summary>
    [Authored] public bool enableOnStart;

    /// <summary>Seconds that each part takes.</summary>
    [Authored] public float duration = 0.2f;

    /// <summary>Seconds from the start of one part to the next.</summary>
    [Authored] public float gap = 0.1f;
    [Authored] public int loops;
    [Authored] public LoopType loopType;
    [Authored] public Ease easeType = Ease.OutQuad;

    /// <summary>The parts come from the value that is set to where they are; otherwise they go there.</summary>
    [Authored] public bool From = true;

    protected override void OnEnable()
    {
        parts.Clear();
        foreach (var part in Target.Object.GetAllBelow<TPart>()) parts.Add((part, Read(part), IsShown(part)));
    }

    public override void Prepare()
    {
        foreach (var (part, _, _) in parts)
            if (part.Object.ActiveSelf) Show(part, enableOnStart);
    }

    protected override IEnumerator Steps()
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        var left = parts.Count;
        if (left == 0) OnComplete();
        for (var i = 0; i < parts.Count; i++)
        {
            if (i > 0 && gap > 0) yield return Wait.Seconds(gap);
            var (part, value, _) = parts[i];
            Show(part, true);
            var now = Now(part, value);
            var other = relative ? Shifted(now) : Value;
            if (From) Jump(part, other);
            Move(part, From ? now : other).With(easeType).Looped(loops, loopType).WhenDone(() =>
            {
                if (--left == 0) OnComplete();
            });
        }
    }

    public override void Stop()
    {
        if (!isPlaying) return;
        StopRoutines();
        foreach (var (part, _, _) in parts) Tween.KillAll(Moved(part), complete: true);
    }

    public override void Reset()
    {
        foreach (var (part, value, isShown) in parts)
        {
            if (!part.Alive()) continue;
            Write(part, value);
            Show(part, isShown);
        }
    }

    /// <summary>The value that is set.</summary>
    protected abstract Vector4 Value { get; }

    protected virtual Vector4 Shifted(Vector4 now) => now + Value;

    protected abstract Vector4 Read(TPart part);
    protected abstract void Write(TPart part, Vector4 value);

    /// <summary>Where a part is when its turn comes.</summary>
    protected virtual Vector4 Now(TPart part, Vector4 found) => Read(part);

    protected virtual void Jump(TPart part, Vector4 to) => Write(part, to);
    protected abstract Tween Move(TPart part, Vector4 to);

    /// <summary>What the tweens of a part belong to.</summary>
    protected virtual Living Moved(TPart part) => part.Transform;

    protected virtual bool IsShown(TPart part) => part.Object.ActiveSelf;
    protected virtual void Show(TPart part, bool visible) => part.Object.ActiveSelf = visible;
}
