using System.Collections;
using System.Numerics;
using Engine.Motion;
using Vxf.UI;

/// <summary>Shakes its element like an alarm clock, again and again, so that the player sees what waits.</summary>
public sealed class UIAlarmClockEffect : Component
{
    const float ReturnTime = 0.1f;

    // Angles in degrees.
    [Authored] public Vector3 from;
    [Authored] public Vector3 to;

    /// <summary>Seconds from one side to the other.</summary>
    [Authored] public float duration = 0.1f;
    [Authored] public int loops = 1;
    [Authored] public LoopType loopType = LoopType.Yoyo;
    [Authored] public Ease easeType = Ease.OutQuad;

    /// <summary>Seconds of rest.</summary>
    [Authored] public float repeatDelay;

    /// <summary>Shakes at once.</summary>
    public void Play()
    {
        Rest();
        StartRoutine(Shake());
    }

    protected override void OnEnable() => StartRoutine(Shake());

    protected override void OnDisable() => Rest();

    void Rest()
    {
        StopRoutines();
        Tween.KillAll(Transform, complete: true);
    }

    IEnumerator Shake()
    {
        while (true)
        {
            Transform.LocalEuler = from;
            yield return End(Tween.Turn(Transform, to, duration).With(easeType).Looped(loops, loopType));
            yield return End(Tween.Turn(Transform, Vector3.Zero, ReturnTime));
            yield return Wait.Seconds(repeatDelay);
        }
    }

    static Wait End(Tween tween) => Wait.Until(() => !tween.IsPlaying);
}
