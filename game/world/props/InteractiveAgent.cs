using Engine.Motion;

/// <summary>Lets the clips of a character take props, play with them and put them back: their events call the methods here by name.</summary>
/// <remarks>What is not put back by a clip goes when the character does something else.</remarks>
public sealed class InteractiveAgent : Component
{
    readonly List<string> held = [];
    Animator? agentAnimator;
    AnimatorState? during;   // what the character did when it took them
    string eventName = "";   // the prop that was handled last

    /// <summary>The character lets go when its animation changes.</summary>
    [Authored] public bool changeAnimationAutoEnd = true;

    protected override void OnEnable()
    {
        agentAnimator = Get<Animator>();
        if (agentAnimator is null) VXDebug.LogWarning("InteractiveAgent Animator is null");
    }

    protected override void OnDisable() => held.Clear();

    /// <param name="arg">The path of the prop, and perhaps the part of the character that takes it: "props/WateringCan hand.R".</param>
    public void BeginInteractive(string arg)
    {
        var parts = arg.Split(' ');
        eventName = InteractiveManager.Ask(Object, parts[0], parts.Length > 1 ? parts[1] : "");
        if (!changeAnimationAutoEnd || agentAnimator is not { Layers: [var layer, ..] }) return;
        during = layer.State;
        if (!held.Contains(eventName)) held.Add(eventName);
    }

    /// <param name="arg">The prop; the last one when empty.</param>
    public void EndInteractive(string arg = "")
    {
        if (arg != "") eventName = InteractiveManager.NameOf(arg.Split(' ')[0]);
        held.Remove(eventName);
        InteractiveManager.Break(Object, eventName);
    }

    /// <param name="arg">The prop and its clip, or only a clip of the last prop.</param>
    public void PlayerInteractiveAnimation(string arg)
    {
        var (prop, clip) = arg.Split(' ') switch
        {
            [var named, var played] => (InteractiveManager.NameOf(named), played),
            [var played] => (eventName, played),
            _ => ("", ""),
        };
        InteractiveManager.PlayClip(prop, clip);
    }

    protected override void OnUpdate()
    {
        if (held.Count == 0 || agentAnimator is not { Layers: [var layer, ..] } || layer.State == during) return;
        while (held.Count > 0) EndInteractive(held[0]);
    }
}
