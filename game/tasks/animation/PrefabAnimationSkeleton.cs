using Engine.Motion;
using VX.Game.Anim.Panel;

/// <summary>Plays the states of an object of the garden with the skeleton beside it. The states carry the names of its animations.</summary>
public sealed class PrefabAnimationSkeleton : PrefabAnimation
{
    Skeleton? skeleton;

    public override bool TellsRounds => true;

    protected override void OnCreate()
    {
        skeleton = Get<Skeleton>();
        if (skeleton is null) VXDebug.LogError("[PrefabAnimationSkeleton][Awake]SkeletonAnimation or skeletonGraphic null!");
        else skeleton.Completed += OnCompleted;
    }

    protected override bool Play(string parameter, PanelAnimationDataState state, float speed)
    {
        if (skeleton?.Play(state.name, state.loop) is not { } play) return false;
        (skeleton.IsStill, play.Speed) = (false, speed);
        OnAnimationStartState(parameter, state.name);
        return true;
    }

    void OnCompleted(SkeletonPlay play)
    {
        if (play != skeleton!.Playing()) return;
        if (data.FindWithState(currAnimationState) is not { loop: false })
        {
            TellEnd();
            return;
        }
        OnAnimationEndTransition(currAnimationParameter, currAnimationState);
        if (currAnimationState == "") skeleton.IsStill = true;   // it rests as it is, and costs no more
    }
}
