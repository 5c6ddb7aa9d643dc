using Engine.Motion;

/// <summary>An event for the animator on its owner.</summary>
public abstract class FAnimatorEvent : FEvent
{
    /// <summary>Looked for each time: a character may be dressed anew in the middle of a scene.</summary>
    protected Animator? _animator => Owner?.Get<Animator>();

    protected override void OnInit()
    {
        if (_animator is null) VXDebug.LogError($"{Object.Name}: Cannot find the Animator component!");
    }

    /// <summary>A scene that runs faster takes its animations along.</summary>
    protected override void OnUpdateEvent(float time)
    {
        if (Sequence.Speed != 1) _animator?.Speed = Sequence.Speed;
    }
}

public sealed class FSetAnimatorBoolEvent : FAnimatorEvent
{
    bool _wasValue;

    [Authored(Required = true)] public string ParameterName { get; set; } = "";
    [Authored] public bool Value { get; set; } = true;
    [Authored] public bool ReverseOnFinish { get; set; } = true;

    protected override void OnTrigger(float time)
    {
        if (_animator is not { } animator) return;
        _wasValue = animator.Value(ParameterName) > 0;
        animator.Set(ParameterName, Value);
    }

    protected override void OnFinish()
    {
        if (ReverseOnFinish) _animator?.Set(ParameterName, !Value);
    }

    protected override void OnStop() => _animator?.Set(ParameterName, _wasValue);
}

/// <summary>Sets a number. While the scene waits, the animator does, too.</summary>
public class FSetAnimatorFloatEvent : FAnimatorEvent
{
    [Authored(Required = true)] public string ParameterName { get; set; } = "";
    [Authored] public float Value { get; set; }

    protected override void OnTrigger(float time) => _animator?.Set(ParameterName, Value);
    protected override void OnPause() => _animator?.Enabled = false;
    protected override void OnResume() => _animator?.Enabled = true;
    protected override void OnStop() => _animator?.Enabled = true;
}

/// <summary>The same for a number that goes back to 0, unless somebody else has changed it.</summary>
public sealed class FSetAnimatorIntEvent : FSetAnimatorFloatEvent
{
    protected override void OnFinish()
    {
        if (_animator is { } animator && animator.Value(ParameterName) == Value) animator.Set(ParameterName, 0);
    }

    protected override void OnStop()
    {
        OnFinish();
        base.OnStop();
    }
}

/// <summary>Holds an animation.</summary>
public sealed class FStopAnimatorEvent : FAnimatorEvent
{
    [Authored] public bool EnabledOnFinish { get; set; }

    protected override void OnTrigger(float time) => _animator?.Enabled = false;

    protected override void OnFinish()
    {
        if (EnabledOnFinish) _animator?.Enabled = true;
    }

    protected override void OnStop() => _animator?.Enabled = true;
}

/// <summary>A thing that plays its animations by name, such as an object of a task.</summary>
public interface IPlaysAnimations
{
    bool Play(string name, float speed);
}

/// <summary>Lets somebody or something do what it can: "Wave", "Dig", "Browse".</summary>
public sealed class FSetAnimatorTriggerEvent : FEvent
{
    const string Idle = "Idle";
    const float Start = 1, AtOnce = 0.001f;   // seconds

    [Authored(Required = true)] public string TriggerName { get; set; } = "";

    /// <summary>For the upper and the lower half of a character that can do two things at a time.</summary>
    [Authored] public string upMaskName = "";
    [Authored] public string downMaskName = "";

    /// <summary>Seconds until the new animation is all that is seen; 0 for the usual.</summary>
    [Authored] public float mergeTime;
    [Authored] public bool backToIdleOnFinish;
    [Authored] public float Speed { get; set; } = 1;

    Animator? _animator => Owner?.Object.GetBelow<Animator>();
    NPCAnimationState? _npcAnimationState => Owner?.Object.GetBelow<NPCAnimationState>();

    protected override void OnTrigger(float time)
    {
        Owner?.Get<Agent>()?.TurnToObstacle(true);
        if (Owner?.Get<IPlaysAnimations>() is { } thing) thing.Play(TriggerName, 1);
        else if (_npcAnimationState is { } character) character.TriggerAnimation(TriggerName, false, 1, upMaskName, downMaskName, Sequence.CurrentTime < Start ? AtOnce : mergeTime);
        else if (_animator is { } animator)
        {
            animator.Speed = Speed;
            animator.Trigger(TriggerName);
        }
        else VXDebug.LogError($"{Object.Name}: nobody is there who could do \"{TriggerName}\".");
    }

    protected override void OnFinish()
    {
        if (!backToIdleOnFinish) return;
        if (_npcAnimationState is { } character) character.BackToIdle(TriggerName);
        else _animator?.Trigger(Idle);
    }
}
