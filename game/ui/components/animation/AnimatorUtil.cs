using Engine.Motion;

public static class AnimatorUtil
{
    /// <summary>Seconds since the state's clip last began; 0 when the layer is in another state.</summary>
    public static float PlayerAnimationTime(Animator? animator, string stateName, int layerIndex) =>
        animator.Alive() && layerIndex < animator.Layers.Length && animator.Layers[layerIndex] is var layer && layer.State.Name == stateName ? layer.Time : 0;
}

public static class AnimatorExtensions
{
    /// <summary>The length of the clip in seconds; 0 when the animator has none of that name.</summary>
    public static float GetClipTime(this Animator animator, string clipName)
    {
        foreach (var layer in animator.Layers)
            foreach (var state in layer.States)
                if (state.Clip.Name == clipName) return state.Clip.Length;
        return 0;
    }

    public static void ResetAllTrigger(this Animator? animator) => animator.OrNone()?.ResetTriggers();
}
