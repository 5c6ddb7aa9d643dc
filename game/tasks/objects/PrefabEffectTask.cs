using Engine.Motion;

/// <summary>Moves the parts "TaskEffect" of an object, each as it is told for a state.</summary>
public sealed class PrefabEffectTask : Component
{
    readonly List<(ClipPlayer Player, PrefabEffectTaskAnimationConfig Clips)> animationTaskEffect = [];

    protected override void OnCreate()
    {
        foreach (var part in TransformUtil.FindAllChilds(Transform, "TaskEffect"))
            foreach (var player in part.Object.GetAllBelow<ClipPlayer>(inactiveToo: true))
                if (player.Get<PrefabEffectTaskAnimationConfig>() is { } clips) animationTaskEffect.Add((player, clips));
    }

    public void Play(string stateName)
    {
        foreach (var (player, clips) in animationTaskEffect)
        {
            if (clips.Find(stateName) is not { } clip) continue;
            if (!player.Clips.Contains(clip)) player.Clips.Add(clip);
            player.Play(clip.Name);
        }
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

    /// <summary>Empty for none.</summary>
    public string GetClipName(string stateName) => Find(stateName)?.Name ?? "";
}
