using Engine.Motion;

/// <summary>Lets one hear the steps of the main character; all others walk in silence.</summary>
public sealed class Footsteps : Component
{
    const string Sound = "Step";
    const int FeetPerRound = 2;

    Agent owner = null!;
    Animator? animator;
    int steps;

    protected override void OnAttach() => (owner, animator) = (Get<Agent>()!, Object.GetBelow<Animator>());

    protected override void OnUpdate()
    {
        if (AgentService.Instance.MainAgent != owner || animator is not { Layers: [var whole, ..] } || whole.State.Name is not ("Walk" or "Run")) return;
        var now = (int)(whole.Progress * FeetPerRound);
        if (now != steps) SoundEngineAudioService.Instance.Play(Object, Sound);
        steps = now;
    }
}
