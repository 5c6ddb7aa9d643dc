/// <summary>Something that happens in a sequence, from one moment to another. Each kind overrides what it needs.</summary>
public abstract class FEvent : Component
{
    /// <summary>When it begins and how long it lasts, in seconds.</summary>
    [Authored] public float At { get; set; }
    [Authored] public float Lasts { get; set; }

    /// <summary>It happens even when the player skips over it.</summary>
    [Authored] public bool TriggerOnSkip { get; set; }

    /// <summary>The same for kinds that the story can't do without.</summary>
    public virtual bool ForceTriggerOnSkip => false;

    public bool HasTriggered { get; private set; }
    public bool HasFinished { get; private set; }

    /// <summary>The player has skipped it, and nothing of it happens.</summary>
    internal bool IsPassedOver { get; private set; }
    internal float Until => At + Lasts;

    protected FSequence Sequence { get; private set; } = null!;

    /// <summary>Whom it happens to; null when nobody was found.</summary>
    protected Transform? Owner => timeline?.Actor.OrNone();

    /// <summary>The sequence that the event can hold: its owner, or else its own.</summary>
    protected FSequence Held => Owner?.Get<FSequence>() ?? Sequence;

    FTimeline? timeline;

    protected virtual void OnInit() { }
    protected virtual void OnPreload() { }

    /// <param name="time">Seconds since it should have begun.</param>
    protected virtual void OnTrigger(float time) { }
    protected virtual void OnUpdateEvent(float time) { }
    protected virtual void OnFinish() { }

    /// <summary>The sequence ends or goes back before it: undo what must not stay.</summary>
    protected virtual void OnStop() { }
    protected virtual void OnSkip() { }
    protected virtual void OnPause() { }
    protected virtual void OnResume() { }

    internal void Attach(FSequence sequence, FTimeline timeline)
    {
        (Sequence, this.timeline) = (sequence, timeline);
        Try(OnInit);
    }

    /// <summary>Brings it to a moment. False when the sequence doesn't go on from here.</summary>
    internal bool Bring(float time, bool isOver)
    {
        if (HasFinished) return true;
        try
        {
            var isNew = !HasTriggered;
            HasTriggered = true;
            if (isNew) OnTrigger(time - At);
            if (HasTriggered) OnUpdateEvent(time - At);
            if (isOver && HasTriggered)
            {
                HasFinished = true;
                OnFinish();
            }
        }
        catch (Exception failure)
        {
            Log(failure);
        }
        return !Sequence.pauseFollowingEvents && !Sequence.IsStopped;
    }

    /// <summary>The play head jumps. What should have begun by now hears of it; what lies on the way doesn't happen, unless that was asked for.</summary>
    internal void Skip(float from, float to)
    {
        if (HasTriggered) return;
        if (At <= from) Try(OnSkip);
        IsPassedOver = Until < to && !TriggerOnSkip && !ForceTriggerOnSkip;
    }

    internal void CallStop()
    {
        IsPassedOver = false;
        if (!HasTriggered) return;
        (HasTriggered, HasFinished) = (false, false);
        Try(OnStop);
    }

    internal void CallPause() => Try(OnPause);
    internal void CallResume() => Try(OnResume);
    internal void CallPreload() => Try(OnPreload);

    /// <summary>A mistake in one event must not end the story.</summary>
    void Try(Action act)
    {
        try
        {
            act();
        }
        catch (Exception failure)
        {
            Log(failure);
        }
    }

    void Log(Exception failure) => VXDebug.LogError($"FEvent {Object.Name} exception {failure}");
}

/// <summary>An event that changes something for as long as it lasts. The change is undone once, whether the event comes to its end or its scene is stopped.</summary>
public abstract class FTemporaryEvent : FEvent
{
    bool isChanged;

    protected abstract void Change();
    protected abstract void Undo();

    protected sealed override void OnTrigger(float time)
    {
        isChanged = true;
        Change();
    }

    protected sealed override void OnFinish() => End();
    protected sealed override void OnStop() => End();

    void End()
    {
        if (!isChanged) return;
        isChanged = false;
        Undo();
    }
}

/// <summary>An event that changes something little by little.</summary>
public abstract class FTweenEvent : FEvent
{
    [Authored] public Engine.Motion.Ease Ease { get; set; } = Engine.Motion.Ease.Linear;

    /// <param name="part">How much of the way is done, from 0 to 1; some curves go beyond.</param>
    protected abstract void ApplyProperty(float part);

    protected override void OnUpdateEvent(float time) => ApplyProperty(Engine.Motion.Eases.At(Ease, Lasts > 0 ? MathF.Min(time / Lasts, 1) : 1));
    protected override void OnFinish() => ApplyProperty(1);
}

/// <summary>Pauses the sequence that is its owner, until scripts let it go on.</summary>
public sealed class FPauseSequenceEvent : FEvent
{
    FSequence? _sequence;

    protected override void OnInit()
    {
        _sequence = Owner?.Get<FSequence>();
        if (_sequence is null) VXDebug.LogError("FPauseSequenceEvent Owner不是FSequence对象");
    }

    protected override void OnTrigger(float time) => _sequence?.Pause();
}
