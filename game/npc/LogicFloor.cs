/*
 * Turns a tap on the ground into a walk of the main character and marks the target with an effect.
 * OnClick checks whether the tap counts, lets Meant shift a hidden target, then starts the walk.
 * The effect is loaded once by a routine and reused for later taps.
 */
using System.Collections;
using System.Numerics;
using Engine.Navigation;
using VX.Game.Effect;

/// <summary>Ground that the main character walks on: a tap sends it there.</summary>
public sealed class LogicFloor : Component, IFloor
{
    const string EffectName = "FX_UI_Click_To_Move";
    const float Step = 0.3f, Farthest = 12;

    EffectComponent? comp;
    bool bLoadEffect;

    protected override void OnStart() => LoadEffect();

    public void OnClick(Vector3 worldPos)
    {
        if (PanelService.Instance is { } panels && (panels.Ui_Click_Count > 0 || !panels.CanClickFloor))
        {
            VXDebug.Log($"LogicFloor Ui_Click_Count:{panels.Ui_Click_Count} CanClickFloor:{panels.CanClickFloor}");
            return;
        }
        if (AgentService.Instance.MainAgent is not { } walker)
        {
            VXDebug.LogError("点地不能行走 agentservice 没有 mainagent");
            return;
        }
        // A tap that clears a selection is used up by that: scripts are told and nobody walks.
        if (GardenService.Instance.Deselect())
        {
            LuaService.Instance.FireEvent("OnClickFloor");
            VXDebug.Log("LogicFloor currentSelectItem");
            return;
        }
        worldPos = Meant(worldPos, walker);
        walker.MoveInClickFloor(worldPos, "Walk");
        if (comp.Alive()) ShowEffect(worldPos);
        else LoadEffect();
    }

    /// <summary>Whoever touches a house wants to stand before it, not out of sight. While the character is behind something, that has faded, and fingers reach through.</summary>
    public static Vector3 Meant(Vector3 touched, Agent walker)
    {
        if (NavSurface.Current is not { } ground || !CameraOcclusionDetection.IsHidden(touched) || CameraOcclusionDetection.IsHidden(walker.GetWorldPosition())) return touched;
        var toPlayer = AgentDirection.GetDirection(AgentDirectionType.Camera);
        // Searches from the touched point towards the camera, at 0.3, 0.6 and so on below 12, and
        // takes the first walkable place in view; without one the touched point stands.
        for (var far = Step; far < Farthest; far += Step)
            if (ground.Nearest(touched + toPlayer * far, out var place, Step) && !CameraOcclusionDetection.IsHidden(place)) return place;
        return touched;
    }

    void LoadEffect()
    {
        if (!bLoadEffect) StartRoutine(Load());
    }

    IEnumerator Load()
    {
        // Set before the wait, so a tap during loading starts no second load; that walk simply has
        // no mark.
        bLoadEffect = true;
        var load = ResourceService.Instance.GetResourceLoader(ResourceType.Effect)!.LoadAsync<SceneObject>(EffectName);
        yield return load;
        if (load.Result is not { } template) yield break;
        var effect = template.Copy(Transform);
        (effect.Name, effect.ActiveSelf) = (EffectName, false);
        comp = effect.Get<EffectComponent>();
    }

    void ShowEffect(Vector3 place)
    {
        comp!.Transform.Position = place;
        comp.EnableChildren(false);
        comp.EnableChildren(true);
        comp.Object.ActiveSelf = true;
        // Ends the hide timer of an earlier mark: after taps at 0 and 1 second the mark goes at
        // 2.5, not 1.5. Load is not cut off, as setting comp is its last step.
        StopRoutines();
        StartRoutine(HideEffect());
    }

    IEnumerator HideEffect()
    {
        yield return Wait.Seconds(1.5f);
        // The effect may have been destroyed during the wait.
        comp.OrNone()?.EnableChildren(false);
        comp.OrNone()?.Object.ActiveSelf = false;
    }
}
