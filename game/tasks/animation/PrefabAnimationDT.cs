using VX.Game.Anim.Panel;

/// <summary>Plays the states of an object of the garden with the groups of tweens above it, which carry their names.</summary>
public sealed class PrefabAnimationDT : PrefabAnimation
{
    [Authored] public DTAnimMgr? dgAniMgr;

    protected override void OnCreate()
    {
        dgAniMgr ??= Transform.Parent?.Get<DTAnimMgr>();
        if (dgAniMgr is null) VXDebug.LogError($"[PrefabAnimationDT][Awake]DTAnimMgr null: {taskId} {Object.Name}");
    }

    protected override bool Play(string parameter, PanelAnimationDataState state, float speed)
    {
        if (dgAniMgr is not { } groups || !Object.ActiveInHierarchy) return false;
        OnAnimationStartState(parameter, state.name);
        var isBeginning = true;
        groups.Play(state.name, new DTAnimMgr.AnimParam { OnComplete = _ => End(isBeginning) });
        isBeginning = false;
        return true;

        void End(bool isAtOnce)
        {
            if (isAtOnce && parameter == PARAMETER_SELECTIDLE) return;   // nothing moves in it, and it would follow itself for ever
            OnAnimationEndTransition(parameter, state.name);
        }
    }
}
