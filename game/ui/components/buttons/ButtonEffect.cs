using System.Numerics;
using Engine.Motion;
using Engine.Ui;

/// <summary>Squashes a button while it is pressed. It can also pulse while nobody touches it.</summary>
public sealed class ButtonEffect : Component, IScaleKeeper
{
    Tween squash, pulse;
    Button? btn;

    /// <summary>The scale at rest: taken when the button first shows, and handed on to its copies, since it may be pressed while they are made.</summary>
    [Authored] public float originScale = -1;

    [Authored] public bool enableHeartbeat;

    /// <summary>The scale that the pulse goes to and back from.</summary>
    [Authored] public float htRatio = 0.8f;

    /// <summary>Half-pulses per second.</summary>
    [Authored] public float htFreq = 1;
    [Authored] public Ease htEaseType = Ease.Linear;

    [Authored] public float pressScale = 0.8f;
    [Authored] public float pressTime = 0.1f;

    float IScaleKeeper.RestingScale
    {
        get => originScale < 0 ? Transform.LocalScale.X : originScale;
        set
        {
            originScale = value;   // a squash under way ends there
            if (!enableHeartbeat || !IsRunning) return;
            StopTweens();
            Rest();
        }
    }

    protected override void OnEnable()
    {
        btn = Get<Button>();
        if (btn is null) return;
        if (originScale < 0) originScale = btn.Transform.LocalScale.X;
        else btn.Transform.LocalScale = new Vector3(originScale);
        if (enableHeartbeat) Beat();

        var listener = EventTriggerListener.Get(btn.Object);
        listener.onDown = Press;
        listener.onUp = listener.onExit = Release;
    }

    protected override void OnDisable()
    {
        if (!btn.Alive()) return;
        StopTweens();
        btn.Transform.LocalScale = new Vector3(originScale);
    }

    void Press(SceneObject pressed)
    {
        if (!IsRunning) return;
        StopTweens();
        squash = Scale(pressScale * btn!.Transform.LocalScale.X);
    }

    void Release(SceneObject released)
    {
        if (!IsRunning) return;
        StopTweens();
        squash = Scale(originScale).With(Ease.OutBack).WhenDone(Rest);
    }

    void Rest()
    {
        btn!.Transform.LocalScale = new Vector3(originScale);
        if (enableHeartbeat) Beat();
    }

    /// <summary>In real time, so that the buttons of a paused game feel alive too.</summary>
    Tween Scale(float to) => Tween.Scale(btn!.Transform, to, pressTime).InRealTime();

    void Beat() => pulse = Tween.Scale(btn!.Transform, htRatio, 1 / htFreq).With(htEaseType).PingPong().InRealTime();

    /// <summary>The squash ends where it was going, which may begin a pulse.</summary>
    void StopTweens()
    {
        squash.Kill(complete: true);
        pulse.Kill();
    }
}
