using Engine.Motion;
using static GameEventDefine;

/// <summary>Moves the figure beside the board as a whole when something happens there. Only what is more important breaks off what plays.</summary>
public sealed class BattleAvatarAnimator : Component
{
    AnimationPriorityConfig? currentConfig;
    double timeoutTick;

    [Authored(Required = true)] public Animator Animator = null!;
    [Authored] public List<AnimationPriorityConfig> ConfigList = [];

    /// <summary>Machines with little memory do without.</summary>
    static bool isLowMemory => EngineMemoryInfo.IsLowMem;

    protected override void OnEnable() => GameEventManager.Instance.RegisterEvent(AVATAR_ANIMATION_EVENT, OnAvatarAnimation);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(AVATAR_ANIMATION_EVENT, OnAvatarAnimation);

    void OnAvatarAnimation(GameEventArgs? argument)
    {
        if (argument is AvatarAnimationArg { AnimName: { Length: > 0 } name }) Play(name);
    }

    public void Play(string name)
    {
        if (isLowMemory || Find(name) is not { } config) return;
        checkTimeOut();
        if (currentConfig?.Priority >= config.Priority) return;
        Animator.Play(config.Name);
        (currentConfig, timeoutTick) = (config, Time.Now + Animator.Layers[0].Length);   // a movement keeps its rank for as long as it takes
    }

    AnimationPriorityConfig? Find(string name)
    {
        foreach (var config in ConfigList)
            if (config.Name == name) return config;
        return null;
    }

    void checkTimeOut()
    {
        if (Time.Now > timeoutTick) currentConfig = null;
    }
}

/// <summary>A state of the animator, and its rank.</summary>
public sealed class AnimationPriorityConfig : IAuthoredValue
{
    [Authored(Required = true)] public string Name = "";
    [Authored(Required = true)] public int Priority;
}
