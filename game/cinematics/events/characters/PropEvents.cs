using VX.Scene;

/// <summary>A character takes a prop in hand for a while.</summary>
public sealed class FInteractiveSendEvent : FEvent
{
    /// <summary>The path of the prop's template.</summary>
    [Authored(Required = true)] public string InteractiveObjName { get; set; } = "";

    /// <summary>The part of the character on which it hangs; without it the prop's row tells.</summary>
    [Authored] public string roleObjHangPoint = "";
    [Authored] public bool autoEndInteractive = true;

    protected override void OnTrigger(float time)
    {
        VXDebug.Log("OnTrigger :" + InteractiveObjName);
        if (Owner is { } who) InteractiveAgent.TakeProp(who.Object, InteractiveObjName.Trim(), roleObjHangPoint.Trim());
    }

    protected override void OnFinish()
    {
        if (!autoEndInteractive || Owner is not { } who) return;
        VXDebug.Log("EndInteractive :break" + InteractiveObjName);
        InteractiveAgent.LetGo(who.Object, InteractiveAgent.NameOf(InteractiveObjName));
    }

    protected override void OnStop() => OnFinish();
}

/// <summary>A prop moves.</summary>
public sealed class FInteractiveForAnimationSendEvent : FEvent
{
    [Authored(Required = true)] public string sendEventName = "";
    [Authored(Required = true)] public string clipName = "";

    protected override void OnTrigger(float time) => InteractiveAgent.Animate(InteractiveAgent.NameOf(sendEventName), clipName);
}
