/// <summary>Its owner takes a prop, and puts it back at the end.</summary>
public sealed class FInteractiveSendEvent : FTemporaryEvent
{
    string eventName = "";

    /// <summary>The path of its template; the last part is the name of the prop.</summary>
    [Authored(Required = true)] public string InteractiveObjName { get; set; } = "";

    /// <summary>The part of the owner that takes it; empty for the one that the prop's row names.</summary>
    [Authored] public string roleObjHangPoint = "";
    [Authored] public bool autoEndInteractive = true;

    protected override void Change() => eventName = InteractiveManager.Ask(Owner?.Object, InteractiveObjName, roleObjHangPoint);

    protected override void Undo()
    {
        if (autoEndInteractive) InteractiveManager.Break(Owner?.Object, eventName);
    }
}

/// <summary>A prop plays one of its clips.</summary>
public sealed class FInteractiveForAnimationSendEvent : FEvent
{
    /// <summary>The prop, by its name or path.</summary>
    [Authored(Required = true)] public string sendEventName = "";
    [Authored(Required = true)] public string clipName = "";

    protected override void OnTrigger(float time) => InteractiveManager.PlayClip(InteractiveManager.NameOf(sendEventName), clipName);
}
