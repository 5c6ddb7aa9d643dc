/*
 * Shows and hides the tools and effects that go with a character's running animations.
 * NPCAnimationState reports entries and exits through AgentAnimationService; a report changes the
 * set of current clips, then clears away what none of them lists. Tools are children that get
 * switched on and off, while effects are copied from templates and destroyed again. Animations can
 * also name tools themselves in between.
 */
using tbl;

/// <summary>The tools and effects that a character shows just now: those of the animations that are current.</summary>
public sealed class AnimationPart : Component
{
    const int FadesIn = 1, FadesOut = 2;

    /// <summary>
    /// A set: a clip entered twice is held once, and a single exit removes it.
    /// </summary>
    readonly HashSet<string> currentClipName = [];
    readonly List<string> currentVisibleEffects = [];

    static AgentAnimationService Known => AgentAnimationService.Instance;

    public void OnStateEnter(string clipName)
    {
        // Added before the clearing, so that what the new clip shares with an older one stays.
        currentClipName.Add(clipName);
        HideLeftovers();
        // With any other use_event the tools wait for the animation's own calls; being listed,
        // they are still spared by the clearing.
        if (CharacterAnimationPartUtility.Instance.Get(clipName) is { use_event: 0 } row)
            foreach (var part in Parts(row.part_name)) Show(part, row.show_type);
        foreach (var effect in Known.GetAnimationEffects(clipName)) ShowEffect(effect);
    }

    public void OnStateExit(string clipName)
    {
        currentClipName.Remove(clipName);
        HideLeftovers();
    }

    /// <summary>What no current animation needs any more.</summary>
    void HideLeftovers()
    {
        foreach (var child in Transform.Children)
            if (AgentAnimationService.IsTool(child) && !IsNeeded(child.Object.Name, Known.GetAnimationParts)) child.Object.ActiveSelf = false;
        // Backwards, because HideEffect takes the name out of this list.
        for (var i = currentVisibleEffects.Count - 1; i >= 0; i--)
            if (!IsNeeded(currentVisibleEffects[i], Known.GetAnimationEffects)) HideEffect(currentVisibleEffects[i]);
    }

    /// <summary>
    /// If one clip lists TOOLS_A,TOOLS_B and another TOOLS_B, leaving the first hides TOOLS_A and
    /// keeps TOOLS_B. Without current clips nothing is needed.
    /// </summary>
    bool IsNeeded(string name, Func<string, HashSet<string>> needs)
    {
        foreach (var clip in currentClipName)
            if (needs(clip).Contains(name)) return true;
        return false;
    }

    /// <summary>
    /// A tool without a FadeRenderer just appears. Type 0 sets full opacity, which also stops a
    /// running fade and undoes what an earlier fade-out left.
    /// </summary>
    static void Show(Transform part, int showType)
    {
        part.Object.ActiveSelf = true;
        if (part.Object.Get<FadeRenderer>() is not { } fade) return;
        if (showType == FadesIn) fade.FadeIn();
        else if (showType == FadesOut) fade.FadeOut();
        else fade.SetOpacity(1);
    }

    // Animations call these with the names of tools.

    public void ShowPart(string partNames)
    {
        foreach (var part in Named(partNames, nameof(ShowPart))) Show(part, 0);
    }

    public void HidePart(string partNames)
    {
        foreach (var part in Named(partNames, nameof(HidePart))) part.Object.ActiveSelf = false;
    }

    public void FadeInPart(string partNames)
    {
        foreach (var part in Named(partNames, nameof(FadeInPart))) Show(part, FadesIn);
    }

    public void FadeOutPart(string partNames)
    {
        // Unlike Show, this doesn't switch the tool on: a hidden one stays hidden.
        foreach (var part in Named(partNames, nameof(FadeOutPart))) part.Object.Get<FadeRenderer>()?.FadeOut();
    }

    List<Transform> Named(string names, string asker)
    {
        // Only reported: Parts then finds nothing, and the caller's loop does nothing.
        if (Known.Split(names).Count == 0) VXDebug.LogError($"[AnimationPart.{asker}] empty partNameString");
        return Parts(names);
    }

    /// <summary>
    /// Names must match exactly and aren't trimmed: "TOOLS_A, TOOLS_B" finds TOOLS_A but looks for
    /// " TOOLS_B" with its space.
    /// </summary>
    List<Transform> Parts(string names)
    {
        var wanted = Known.Split(names);
        var found = new List<Transform>();
        foreach (var child in Transform.Children)
            if (wanted.Contains(child.Object.Name)) found.Add(child);
        return found;
    }

    public void ShowEffect(string effectName)
    {
        // Two clips with the same effect share one copy. A failed attempt isn't listed, so the
        // next entry tries again.
        if (currentVisibleEffects.Contains(effectName) || Find(effectName) is not { } found) return;
        var (row, parent) = found;
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Effect)?.Load<SceneObject>(row.effect_path) is not { } template)
        {
            VXDebug.LogError($"[AnimationPart] effect object not found! effectName = {effectName}, effect_path = {row.effect_path}");
            return;
        }
        var effect = template.Copy(parent);
        // Named before Hang, which passes the name on; HideEffect later finds the copy by it.
        effect.Name = effectName;
        Hang(effect.Transform, row.effect_point);
        currentVisibleEffects.Add(effectName);
    }

    /// <summary>Brings the effect's anchor, or its origin, to its parent.</summary>
    static void Hang(Transform effect, string point)
    {
        if (string.IsNullOrEmpty(point))
        {
            ExtensionTransForm.ResetLocalPRS(effect);
            return;
        }
        if (TransformUtil.FindFirstChild(effect, point) is not { } anchor)
        {
            VXDebug.LogError($"{effect.Object.Name} effect_point obj is null: {point}");
            return;
        }
        (effect.LocalPosition, effect.LocalRotation, effect.LocalScale) = (anchor.LocalPosition, anchor.LocalRotation, anchor.LocalScale);
        ExtensionTransForm.ResetLocalPRSUtilNameOrNull(anchor, effect.Object.Name);
    }

    public void HideEffect(string effectName)
    {
        // Forgotten first, so the effect can be shown anew even if its row or parent isn't found.
        currentVisibleEffects.Remove(effectName);
        if (Find(effectName) is not { } found) return;
        // Goes through a copy, since destroying changes the children.
        foreach (var child in found.Parent.Children.ToArray())
            if (child.Object.Name.StartsWith(effectName)) child.Object.DestroyNow();
    }

    (CharacterAnimationEffect Row, Transform Parent)? Find(string effectName)
    {
        if (CharacterAnimationEffectUtility.Instance.Get(effectName) is not { } row)
        {
            VXDebug.LogError("[AnimationPart] effect config not found! effectName = " + effectName);
            return null;
        }
        if (Transform.Find(row.effect_parent_path) is { } parent) return (row, parent);
        VXDebug.LogError($"[AnimationPart] effect parent not found! effectName = {effectName}, parent = {row.effect_parent_path}");
        return null;
    }
}
