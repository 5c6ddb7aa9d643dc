/*
 * Hangs an effect on a transform or lets it follow a skeleton's bone, and times its showing and
 * its end. Execute chooses the way from the table rows and starts the timers that call DoPlay and
 * DoDestroy. For a bone it keeps the skeleton and bone that OnLateUpdate reads.
 */
using Engine.Motion;
using tbl;

/// <summary>An effect that hangs on somebody for a while, or follows a bone of a drawn character.</summary>
public sealed class PrefabEffect : Component
{
    Skeleton? transSkeleton;
    Bone? skeletonBone;

    /// <param name="transHang">What it hangs on.</param>
    public void Execute(TablePrefabEffect tablePrefabEffect, TablePrefabEffectRes tablePrefabEffectRes, Transform transHang)
    {
        // Each failed check returns before the timers start, so the effect keeps its place and its
        // active state.
        if (tablePrefabEffect.action != 0)
        {
            VXDebug.LogError("[PrefabEffect][Execute]不支持action: " + tablePrefabEffect.action);
            return;
        }
        if (string.IsNullOrEmpty(tablePrefabEffectRes.skeletonBone))
        {
            Transform.SetParent(transHang, keepWorld: false);
            ExtensionTransForm.ResetLocalPRS(Transform);
        }
        else if (transHang.Get<Skeleton>() is not { } skeleton)
        {
            VXDebug.LogError($"[PrefabEffect]{tablePrefabEffect.id} 找不到SkeletonAnimation");
            return;
        }
        else if (skeleton.Find(tablePrefabEffectRes.skeletonBone) is not { } bone)
        {
            VXDebug.LogError($"[PrefabEffect]{tablePrefabEffect.id} 找不到bone节点");
            return;
        }
        else (transSkeleton, skeletonBone) = (skeleton, bone);

        // Both count from now, also while the effect is not seen.
        Object.ActiveSelf = tablePrefabEffect.delayTime <= 0;
        if (tablePrefabEffect.delayTime > 0) Tween.Sequence().Wait(tablePrefabEffect.delayTime).Of(this).WhenDone(DoPlay);
        // Runs beside the delay, not after it: delayTime 2 and destoryTime 5 leave 3 to be seen.
        // At 0 or below no timer ends the effect.
        if (tablePrefabEffect.destoryTime > 0) Tween.Sequence().Wait(tablePrefabEffect.destoryTime).Of(this).WhenDone(DoDestroy);
    }

    public void DoPlay() => Object.ActiveSelf = true;

    public void DoDestroy() => Object.Destroy();

    protected override void OnLateUpdate()
    {
        // A parented effect has no skeleton and is skipped here. Bone and skeleton are set
        // together, so the bone is not null.
        if (transSkeleton.Alive()) Transform.Position = transSkeleton.PlaceOf(skeletonBone!);
    }
}
