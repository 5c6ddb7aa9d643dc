using System.Numerics;
using Engine.Motion;
using QmCore.Data;
using tbl;
using Vxf.UI;

/// <summary>The presents of a new level of fame. They fly to where they belong; then the next level that waits is shown.</summary>
public sealed class UIPopuLevelItem : Component
{
    [RowOf(typeof(CommonEffectConfig))] const int Arrives = 10107;
    const float Flight = 1, Smallest = 0.5f;   // seconds, and of its size
    const float Bend = 200;

    int checkCount, needCheckCount;

    [Authored(Required = true)] public ClipPlayer? ani;

    /// <summary>Its children are the presents.</summary>
    [Authored(Required = true)] public SceneObject? checkPoint;

    /// <summary>Sends copies of all presents on their way.</summary>
    public void Handle()
    {
        (checkCount, needCheckCount) = (0, 0);
        foreach (var present in checkPoint!.Transform.Children)
        {
            if (!present.Object.ActiveSelf) continue;
            needCheckCount++;
            Send(present.Object.Copy(Transform), present.Position);
        }
    }

    void Send(SceneObject copy, Vector3 from)
    {
        copy.Transform.Position = from;
        var (start, way) = (copy.Transform.LocalPosition, copy.GetOrAdd<TweenBezier>());
        (way.isLocal, way.duration, way.curve.Start, way.curve.End) = (true, Flight, start, ItemTargetTool.GetItemTargetUIPoint(copy.Get<PopulevelItemData>()?.itemid ?? 0, Object.Rect));
        (way.curve.P1, way.curve.P2) = (start + new Vector3(Bend, 0, 0), start + new Vector3(2 * Bend, 0, 0));
        way.onFinished = () => Land(copy);
        way.ResetToBeginning();
        way.PlayForward();
        Tween.Scale(copy.Transform, new Vector3(Smallest, Smallest, 1), Flight);
    }

    void Land(SceneObject copy)
    {
        Object.GetOrAdd<UIEffectController>().PlayEffectAndPos(Arrives, copy.Transform.LocalPosition);
        copy.Destroy();
        CheckNext();
    }

    void CheckNext()
    {
        if (++checkCount < needCheckCount) return;
        PopularityService.Instance.ShowLevelTips();
        LuaService.Instance.FireEvent("UpdatePopularityInfo");
    }
}

/// <summary>Hears from the tip's clip that the presents are to leave.</summary>
public sealed class UIPopuLevelItemCheck : Component
{
    [Authored(Required = true)] public UIPopuLevelItem? item;

    public void HandleItem() => item!.Handle();
}

/// <summary>Which item a present is.</summary>
public sealed class PopulevelItemData : Component
{
    [Authored] public int itemid;
}
