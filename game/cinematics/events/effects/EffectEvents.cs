using System.Collections;
using System.Numerics;
using QmCore.Data;

/// <summary>Plays an effect of the table <see cref="tbl.CommonEffectConfig"/> at the place of this object. It lives on when the scene is over.</summary>
public sealed class FPlayCommonEffectEvent : FEvent
{
    [Authored(Required = true), RowOf(typeof(tbl.CommonEffectConfig))] public int EffectID { get; set; }

    protected override void OnInit()
    {
        if (tbl.CommonEffectConfigUtility.Instance.Get(EffectID) is null) VXDebug.LogErrorFormat("[FPlayCommonEffectEvent] {0} 找不到特效 {1}", Object.Name, EffectID);
    }

    protected override void OnTrigger(float time)
    {
        if (AnimEffectComponent.PlayEffect(EffectID, Transform, out var life) is not { } effect)
        {
            VXDebug.LogErrorFormat("[FPlayCommonEffectEvent] {0} 播放特效 {1} 失败", Object.Name, EffectID);
            return;
        }
        effect.Transform.SetParent(GameCinematicService.Instance.Transform);
        GameCinematicService.Instance.StartRoutine(End(effect, life));
    }

    static IEnumerator End(SceneObject effect, float life)
    {
        yield return Wait.Seconds(life);
        effect.OrNone()?.DestroyNow();
    }
}

/// <summary>Shows an effect that its owner carries below the child "Effect".</summary>
public sealed class FPrefabEffectEvent : FEvent
{
    [Authored(Required = true)] public string NodeName { get; set; } = "";

    /// <summary>It ends with the event.</summary>
    [Authored] public bool StopAtEnd { get; set; }

    Transform? effectRoot => Owner?.Find("Effect");

    protected override void OnInit()
    {
        if (effectRoot is { } root) TransformUtil.SetChildrenVisible(root, false);
        else VXDebug.LogError($"[FPrefabEffectEvent]{Owner?.Object.Name} 找不到Effect节点");
    }

    protected override void OnTrigger(float time)
    {
        if (effectRoot?.Find(NodeName) is not { } node)
        {
            VXDebug.LogError($"[FPrefabEffectEvent]{Owner?.Object.Name} 找不到Effect子节点 {NodeName}");
            return;
        }
        node.Object.ActiveSelf = false;   // one that plays starts over
        node.Object.ActiveSelf = true;
    }

    protected override void OnFinish()
    {
        if (StopAtEnd) effectRoot?.Find(NodeName)?.Object.ActiveSelf = false;
    }

    protected override void OnStop() => OnFinish();
}

/// <summary>Shows the effect with which a thing answers a tap.</summary>
public sealed class FPrefabEffectClickEvent : FEvent
{
    [Authored(Required = true)] public string NodeName { get; set; } = "";

    protected override void OnTrigger(float time)
    {
        var effects = TransformUtil.FindAllChilds(Owner, "ClickEffect");
        if (effects.Count == 0) VXDebug.LogError($"[FPrefabEffectClickEvent]{Owner?.Object.Name} 找不到ClickEffect节点");
        foreach (var node in effects) TransformUtil.SetChildExclusiveVisible(node, NodeName);
    }
}

/// <summary>Shows an effect on somebody, and perhaps another one somewhere in the garden.</summary>
public sealed class FNpcEffectEvent : FTemporaryEvent
{
    SceneObject? effectObject, objNpcEffect;

    /// <summary>A template and its place in the world.</summary>
    [Authored] public SceneObject? effect;
    [Authored] public Vector3 effectPosition;

    /// <summary>A template and the part of its owner that it hangs on.</summary>
    [Authored] public SceneObject? npcEffect;
    [Authored] public string NodeName { get; set; } = "";

    protected override void Change()
    {
        effectObject = effect?.Copy(Transform);
        effectObject?.Transform.Position = effectPosition;
        if (npcEffect is null || Owner is not { } somebody) return;
        if (TransformUtil.FindFirstChild(somebody, NodeName) is { } node) objNpcEffect = npcEffect.Copy(node);
        else VXDebug.LogError($"[FNpcEffectEvent]{somebody.Object.Name} 找不到{NodeName}节点");
    }

    protected override void Undo()
    {
        objNpcEffect.OrNone()?.DestroyNow();
        effectObject.OrNone()?.DestroyNow();
    }
}

/// <summary>Ends the effects of a thing that belong to one layer.</summary>
public sealed class FEffectStopEvent : FEvent
{
    [Authored] public string Layer { get; set; } = "";

    protected override void OnTrigger(float time) => Owner?.Get<GameEffectHolder>()?.Detach(Layer);
    protected override void OnStop() => OnTrigger(0);
}
