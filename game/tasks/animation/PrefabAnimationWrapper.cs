using Engine.Motion;

/// <summary>Plays one parameter on all that moves in an object of the garden.</summary>
public sealed class PrefabAnimationWrapper(SceneObject root)
{
    readonly List<Animator> mAnimators = root.GetAllBelow<Animator>(inactiveToo: true);
    readonly List<PrefabAnimation> mPrefabAnimations = root.GetAllBelow<PrefabAnimation>(inactiveToo: true);

    public void RefreshTaskId(int taskId)
    {
        foreach (var animation in mPrefabAnimations) animation.taskId = taskId;
    }

    public void EndSelect()
    {
        foreach (var animation in mPrefabAnimations) animation.EndSelect();
    }

    /// <param name="parent">Only what is on it or below it plays; all when there is none.</param>
    /// <param name="checkTransioIn">Leaves out states that may not follow what moves.</param>
    public void PlayAnimation(string aniName, bool includeInactive = true, Transform? parent = null, bool checkTransioIn = false)
    {
        foreach (var animation in mPrefabAnimations)
        {
            if (!includeInactive && !animation.Object.ActiveSelf || parent is not null && !animation.Transform.IsUnder(parent)) continue;
            if (checkTransioIn) animation.PlayWithCheckTransitionIn(aniName);
            else animation.Play(aniName);
        }
        foreach (var animator in mAnimators)
        {
            if (!animator.Object.ActiveSelf) continue;
            if (aniName == PrefabAnimation.PARAMETER_SELECT) animator.Play(aniName);
            else animator.Trigger(aniName);
        }
    }
}
