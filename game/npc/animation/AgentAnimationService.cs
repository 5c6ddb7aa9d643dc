using tbl;

/// <summary>Knows which tools and effects belong to which animation, by the tables.</summary>
/// <remarks>Tools are direct children of what moves, named "TOOLS_...". States are named by the kind of character and the trigger: "Person_Dig".</remarks>
public sealed class AgentAnimationService : TSingleton<AgentAnimationService>
{
    const string Tools = "TOOLS_";
    static readonly HashSet<string> None = [];

    readonly Dictionary<string, HashSet<string>> sets = [];

    /// <summary>A character has begun an animation.</summary>
    public void OnStateEnter(SceneObject obj, string clipName) => obj.Get<AnimationPart>()?.OnStateEnter(clipName);

    public void OnStateExit(SceneObject obj, string clipName) => obj.Get<AnimationPart>()?.OnStateExit(clipName);

    public static void AddFadeToAllParts(Transform transform)
    {
        foreach (var child in transform.Children)
            if (IsTool(child)) child.Object.GetOrAdd<FadeRenderer>();
    }

    public static void HideAllParts(Transform transform)
    {
        foreach (var child in transform.Children)
            if (IsTool(child)) child.Object.ActiveSelf = false;
    }

    internal static bool IsTool(Transform part) => part.Object.Name.StartsWith(Tools);

    /// <summary>The tools that an animation needs.</summary>
    public HashSet<string> GetAnimationParts(string stateName) => Split(CharacterAnimationPartUtility.Instance.Get(stateName)?.part_name);

    public HashSet<string> GetAnimationEffects(string clipName) => Split(CharacterAnimationEffectMapUtility.Instance.Get(clipName)?.effect_name);

    /// <summary>The names in a text with commas.</summary>
    internal HashSet<string> Split(string? names)
    {
        if (string.IsNullOrEmpty(names)) return None;
        if (!sets.TryGetValue(names, out var set)) sets[names] = set = [.. names.Split(',', StringSplitOptions.RemoveEmptyEntries)];
        return set;
    }
}
