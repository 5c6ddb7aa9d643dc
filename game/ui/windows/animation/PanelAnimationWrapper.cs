using Engine.Motion;

namespace VX.Game.Anim.Panel;

/// <summary>Plays one parameter on all the animations of a panel, and tells when the longest is over.</summary>
public sealed class PanelAnimationWrapper : Component
{
    List<PanelAnimation> mPanelAnimations = [];

    protected override void OnCreate() => mPanelAnimations = Object.GetAllBelow<PanelAnimation>(inactiveToo: true);

    /// <param name="parent">Only what is on it or below it plays; all when there is none.</param>
    /// <param name="checkTransitionIn">Leaves out states that may not follow what runs.</param>
    /// <param name="onFinished">Called once in any case, at once when nothing plays. It waits in game time.</param>
    public void PlayAnimation(string aniName, bool includeInactive, Transform? parent, bool checkTransitionIn, Action? onFinished)
    {
        var longest = 0f;
        try
        {
            foreach (var animation in mPanelAnimations)
            {
                if (!includeInactive && !animation.Object.ActiveSelf || parent is not null && !animation.Transform.IsUnder(parent)) continue;
                longest = MathF.Max(longest, checkTransitionIn ? animation.PlayWithCheckTransitionIn(aniName) : animation.Play(aniName));
            }
        }
        catch (Exception failure)
        {
            VXDebug.LogError("[PanelAnimationWrapper][PlayAnimation]panel animtion exception " + failure);
            longest = 0;
        }
        if (onFinished is null) return;
        if (longest > 0) Tween.Sequence().Wait(longest).WhenDone(onFinished);   // a panel that is hidden meanwhile would end its own routines
        else onFinished();
    }
}
