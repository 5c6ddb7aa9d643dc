/*
 * At start, puts a BoneFollower on the effect object, reusing one already there, and points it at
 * the named bone; without skeleton, living effect object or bone it only disables itself.
 */
using Engine.Motion;

/// <summary>Keeps an effect on a bone of its object's skeleton.</summary>
public sealed class SkeletonEffectBinder : Component
{
    [Authored] public Transform? EffectObject;
    [Authored] public string BoneName = "FX_Root";

    protected override void OnStart()
    {
        if (Get<Skeleton>() is not { } skeleton || !EffectObject.Alive() || skeleton.Find(BoneName) is null)
        {
            Enabled = false;
            return;
        }
        var follower = EffectObject.Object.GetOrAdd<BoneFollower>();
        (follower.Skeleton, follower.Bone) = (skeleton, BoneName);
    }
}
