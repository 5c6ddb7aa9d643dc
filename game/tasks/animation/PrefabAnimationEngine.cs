using Engine.Motion;
using Engine.Navigation;
using VX.Game.Anim.Panel;

/// <summary>Plays the states of an object of the garden with the clip player beside it.</summary>
public sealed class PrefabAnimationEngine : PrefabAnimation
{
    /// <summary>What a task has made appears.</summary>
    public const string ComesUp = "Idle00_to_Idle01";

    ClipPlayer? engineAnimation;
    List<NavObstacle>? _navMeshObstacles;

    protected override void OnCreate()
    {
        engineAnimation = Object.GetOrAdd<ClipPlayer>();
        engineAnimation.PlaysOnEnable = false;
        engineAnimation.Finished += _ =>
        {
            if (currAnimationParameter == ComesUp) Get<OutLineEffectEnd>()?.HandleOutlineEnd();
            OnAnimationEndTransition(currAnimationParameter, currAnimationState);
        };
    }

    protected override bool Play(string parameter, PanelAnimationDataState state, float speed)
    {
        if (engineAnimation is not { } player || !Object.ActiveInHierarchy || state.clip is not { } clip) return false;
        if (!player.Clips.Contains(clip)) player.Clips.Add(clip);
        player.Stop();
        player.Find(clip.Name)!.Speed = speed;
        player.Play(clip.Name);
        if (parameter == ComesUp) Get<OutLineEffectEnd>()?.HandleOutlineBegain();
        OnAnimationStartState(parameter, state.name);
        player.Sample();   // an object that hides must not be seen for a frame
        RefreshNavMesh();
        return true;
    }

    /// <summary>People walk around the object where it stands now.</summary>
    void RefreshNavMesh()
    {
        foreach (var obstacle in _navMeshObstacles ??= Object.GetAllBelow<NavObstacle>(inactiveToo: true))
            if (obstacle.Enabled) (obstacle.Enabled, obstacle.Enabled) = (false, true);
    }
}
