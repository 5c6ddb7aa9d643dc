using System.Numerics;
using Engine.Motion;
using VX.Core.QmCore.Common;

namespace VX.Game.Effect;

/// <summary>The shadow of a piece that takes off and circles: it moves as the piece does, and lies further below while the piece is up.</summary>
public sealed class ShadowController : Component
{
    /// <summary>The piece's own skeleton.</summary>
    [Authored] public Skeleton? Parent;

    /// <summary>What flies.</summary>
    [Authored] public Transform? Root;

    /// <summary>Where the shadow lies below a piece that is up, in interface units.</summary>
    [Authored] public float OffsetY = -110;

    // Seconds: the way up, the time up there, and both together with the way down.
    [Authored] public float LiftTime = 0.5f;
    [Authored] public float AroundTime = 1.5f;
    [Authored] public float TotalTime = 2;

    Skeleton? graphic;
    float time;
    bool isFlying;

    /// <summary>Shows the shadow below what flies, until <see cref="Reset"/>.</summary>
    public void Fly()
    {
        Reset();
        Show(true);
        if (!Root.Alive()) return;
        Transform.SetParent(Root.Parent, keepWorld: false);
        Follow(Root, height: 0);
    }

    public void Reset()
    {
        Show(false);
        time = 0;
        if (!Parent.Alive()) return;
        Transform.SetParent(Parent.Transform, keepWorld: false);
        (Transform.LocalPosition, Transform.LocalRotation) = (default, Quaternion.Identity);
    }

    protected override void OnStart()
    {
        graphic = Get<Skeleton>();
        if (!Root.Alive() || !Parent.Alive() || graphic is null)
        {
            Enabled = false;
            return;
        }
        Parent.Started += Mirror;
        Show(isFlying);
    }

    protected override void OnDestroy() => Parent?.Started -= Mirror;

    protected override void OnLateUpdate()
    {
        if (!isFlying || !Root.Alive()) return;
        time += Time.Delta;
        var up = Math.Min(QmAlgorithm.Normalize(time, 0, LiftTime), 1);
        var down = time <= LiftTime + AroundTime ? 0 : Math.Min(QmAlgorithm.Normalize(time, LiftTime + AroundTime, TotalTime), 1);
        Follow(Root, up - down);
    }

    void Follow(Transform root, float height)
    {
        Transform.Rotation = Parent!.Transform.Rotation;
        Transform.Position = root.Position + new Vector3(0, OffsetY * height * (root.Parent?.WorldScale.Y ?? 1), 0);
    }

    void Mirror(SkeletonPlay play)
    {
        if (play.Track == 0) graphic!.Play(play.Name, play.Loop);
    }

    void Show(bool flies)
    {
        isFlying = flies;
        graphic?.Enabled = flies;
    }
}
