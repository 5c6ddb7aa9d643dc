using Engine.Motion;

/// <summary>Moves the parts "TaskEffect" of an object, each as it is told for a state.</summary>
public sealed class PrefabEffectTask : Component
{
    readonly List<PrefabEffectTaskAnimationConfig> animationTaskEffect = [];

    protected override void OnCreate()
    {
        foreach (var part in TransformUtil.FindAllChilds(Transform, "TaskEffect")) part.Object.GetAllBelow(animationTaskEffect, inactiveToo: true);
    }

    public void Play(string stateName)
    {
        foreach (var clips in animationTaskEffect) clips.Play(stateName);
    }
}

/// <summary>Which clip beside it belongs to which state.</summary>
public sealed class PrefabEffectTaskAnimationConfig : Component
{
    public sealed class Config : IAuthoredValue
    {
        [Authored] public string stateName = "";
        [Authored] public Clip? clip;
    }

    [Authored] public List<Config> configs = [];

    public Clip? Find(string stateName) => configs.Find(config => config.stateName == stateName)?.clip;

    /// <summary>Plays the clip of a state on the player beside this; false where there is none.</summary>
    public bool Play(string stateName)
    {
        if (Find(stateName) is not { } clip || Get<ClipPlayer>() is not { } player) return false;
        if (!player.Clips.Contains(clip)) player.Clips.Add(clip);
        return player.Play(clip.Name);
    }

    /// <summary>Empty for none.</summary>
    public string GetClipName(string stateName) => Find(stateName)?.Name ?? "";
}
