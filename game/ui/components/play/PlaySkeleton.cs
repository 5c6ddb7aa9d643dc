using Engine.Motion;

namespace Vxf.UI;

/// <summary>Plays an animation of its object's skeleton whenever the object appears, and then another one in a loop.</summary>
public sealed class PlaySkeleton : Component
{
    Skeleton? mSkeletonGraphic;

    [Authored] public string enableAnimation = "";
    [Authored] public string nextAnimation = "";

    /// <summary>False where the skeleton has no such animation; it goes on with what it does.</summary>
    public static bool Play(Skeleton? skeleton, string animation, bool loop) => skeleton?.Play(animation, loop) is not null;

    /// <summary>In seconds; 0 where the skeleton has no such animation.</summary>
    public static float GetAnimationLength(Skeleton? skeleton, string animation) => skeleton?.Data?.Length(animation) ?? 0;

    public bool Play(string animationName, bool loop) => Play(mSkeletonGraphic, animationName, loop);

    public void PlayAcitveAnimation(string animationName)
    {
        if (Play(animationName, false) && nextAnimation != "") mSkeletonGraphic!.PlayNext(nextAnimation, loop: true);
    }

    protected override void OnCreate() => mSkeletonGraphic = Get<Skeleton>();

    protected override void OnEnable()
    {
        if (enableAnimation != "") PlayAcitveAnimation(enableAnimation);
    }
}
