/*
 * Each frame copies the places of two objects into the two points of a line, until LifeTime
 * seconds have been counted; then it drops both objects, disables itself and recycles the effect.
 */
using Engine.Effects;

namespace VX.Game.Effect;

/// <summary>Holds a line between two objects for a while, then lets its effect end.</summary>
public sealed class DoubleRainbowlineEffect : Component
{
    [Authored] public Transform? Source;
    [Authored] public Transform? Dest;
    [Authored] public LineRenderer? Line;

    /// <summary>Seconds.</summary>
    [Authored] public float LifeTime = 1;

    public EffectItem Effect;

    float updateTime;

    protected override void OnStart()
    {
        // Effect must be set and playing by now; otherwise the component stays off and never
        // recycles it.
        if (!Source.Alive() || !Dest.Alive() || !Line.Alive() || !Effect.IsPlaying) Enabled = false;
        else Follow();
    }

    protected override void OnUpdate()
    {
        updateTime += Time.Delta;
        if (updateTime < LifeTime)
        {
            Follow();
            return;
        }
        (Source, Dest, Enabled) = (null, null, false);
        Effect.Recycle();
    }

    void Follow()
    {
        // If either end is destroyed midway, the line keeps its last points while the time runs
        // on.
        if (!Source.Alive() || !Dest.Alive()) return;
        Line!.Points.Clear();
        Line.Points.Add(Source.Position);
        Line.Points.Add(Dest.Position);
    }
}
