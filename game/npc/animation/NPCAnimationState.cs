using Engine.Motion;
using tbl;

/// <summary>Plays a character's animations for scenes of the story: one for the whole body, or others for its upper and lower half.</summary>
public sealed class NPCAnimationState : Component
{
    const float FadeOfLength = 0.2f;
    const string Nothing = "empt";

    readonly List<string> halves = [];   // what upper and lower body play, with tools or effects

    Animator? animator;
    double StartTime;
    float CurrentAnimationDuration;

    /// <summary>Begins the names of this character's triggers in the tables.</summary>
    [Authored] public string NPCName = "";

    /// <summary>Told with the animation's name.</summary>
    public event Action<string>? Enter;
    public event Action<string>? Leave;

    public string TriggerName { get; private set; } = "";
    public string CurrentAnimationPath { get; private set; } = "";
    public float Speed { get; private set; } = 1;

    protected override void OnCreate()
    {
        animator = Get<Animator>();
        animator?.Entered += OnAnimatorEntered;
    }

    /// <param name="isFullTrigger">The names are complete; else they get the character's before them.</param>
    /// <param name="upName">For the upper half; empty for the whole body's.</param>
    /// <param name="mergeTime">Seconds until the new animation is all that is seen; 0 for the usual.</param>
    public void TriggerAnimation(string eventName, bool isFullTrigger, float speed, string upName, string downName, float mergeTime)
    {
        Speed = speed;
        TriggerName = FullName(eventName, isFullTrigger);
        if (animator is null) return;
        animator.ResetTriggers();
        if (CurrentAnimationPath != "") OnLeave(CurrentAnimationPath);
        foreach (var half in halves) OnLeave(half);
        halves.Clear();
        CurrentAnimationPath = TriggerName;
        Play(0, eventName, TriggerName, mergeTime);
        Play(1, upName, FullName(upName, isFullTrigger), mergeTime);
        Play(2, downName, FullName(downName, isFullTrigger), mergeTime);
        (StartTime, CurrentAnimationDuration) = (Time.Now, animator.Layers[0].Length);
    }

    string FullName(string name, bool isFull) => isFull ? name : $"{NPCName}_{name}";

    void Play(int layer, string state, string clip, float mergeTime)
    {
        if (layer >= animator!.Layers.Length) return;
        animator.Play(state == "" ? Nothing : state, fade: mergeTime != 0 ? mergeTime : FadeOfLength * animator.Layers[layer].Length, layer: layer);
        if (state == "" || CharacterAnimationEffectMapUtility.Instance.Get(clip) is null) return;
        if (layer > 0) halves.Add(clip);
        OnEnter(clip);
    }

    /// <summary>An animation that plays once has led on to another.</summary>
    void OnAnimatorEntered(AnimatorLayer layer)
    {
        if (layer.Index != 0 || CurrentAnimationPath == "" || CurrentAnimationPath.EndsWith(layer.State.Name)) return;
        var ended = CurrentAnimationPath;
        CurrentAnimationPath = "";
        OnLeave(ended);
    }

    /// <summary>Plays the last one again.</summary>
    public void PlayTrigger() => TriggerAnimation(TriggerName, true, 1, "", "", 0);

    /// <summary>Ends an animation by its own way back, where the character has one.</summary>
    public void BackToIdle(string eventName)
    {
        var wayBack = eventName + "ToIdle";
        TriggerAnimation(IsAnimatorParameterExist($"{NPCName}_{wayBack}") ? wayBack : "Idle", false, 1, "", "", 0);
    }

    public static bool IsAnimatorParameterExist(string parameter) => TableNPCAnimationStateUtility.Instance.Get(parameter) is not null;

    /// <summary>How often the animation has played.</summary>
    public int GetLoopAnimationTimes() => CurrentAnimationDuration > 0 ? (int)((Time.Now - StartTime) / CurrentAnimationDuration) : 0;

    public void SetSpeed(float speed) => Speed = speed;
    public void ResetSpeed() => Speed = 1;

    public void OnEnter(string clipName)
    {
        Enter?.Invoke(clipName);
        AgentAnimationService.Instance.OnStateEnter(Object, clipName);
    }

    public void OnLeave(string clipName)
    {
        Leave?.Invoke(clipName);
        AgentAnimationService.Instance.OnStateExit(Object, clipName);
    }
}
