// What scripts show around conversations; these events say when.

/// <summary>A picture behind those who speak.</summary>
public sealed class FShowDialogueBgEvent : FTemporaryEvent
{
    [Authored] public string Path { get; set; } = "";

    protected override void Change()
    {
        if (Path == "") VXDebug.LogError("[FShowDialogueBgEvent][OnTrigger]资源路基为空!");
        else LuaService.Instance.FireEvent("ShowDialogueBg", Path);
    }

    protected override void Undo() => LuaService.Instance.FireEvent("HideDialogueBg");
}

/// <summary>A thing that is talked about.</summary>
public sealed class FShowDialogueIconEvent : FTemporaryEvent
{
    [Authored] public string IconName { get; set; } = "";

    /// <summary>From the middle of the screen, in interface units.</summary>
    [Authored] public System.Numerics.Vector2 IconPos { get; set; }

    protected override void Change()
    {
        if (IconName != "") LuaService.Instance.FireEvent("ShowDialogueIcon", IconName, IconPos.X, IconPos.Y);
    }

    protected override void Undo() => LuaService.Instance.FireEvent("HideDialogueIcon");
}

/// <summary>Gives the picture the shape of a film's.</summary>
public sealed class FShowMovieStyleEvent : FEvent
{
    [Authored] public bool DisableOnFinish { get; set; } = true;

    protected override void OnTrigger(float time) => LuaService.Instance.FireEvent("EnableMovieStyle");

    protected override void OnFinish()
    {
        if (DisableOnFinish) LuaService.Instance.FireEvent("DisableMovieStyle");
    }
}

/// <summary>Lets the player leap over what follows.</summary>
public sealed class FShowSkipButtonEvent : FEvent
{
    /// <summary>To the end of this event; else to the time named.</summary>
    [Authored] public bool JumpToFrameEnd { get; set; } = true;

    /// <summary>In seconds of the sequence.</summary>
    [Authored] public float TargetTime { get; set; }

    protected override void OnTrigger(float time) => LuaService.Instance.FireEvent("ShowSkipButton", Sequence.FrameFrom(JumpToFrameEnd ? At + Lasts : TargetTime));
    protected override void OnFinish() => LuaService.Instance.FireEvent("HideSkipButton");
}

/// <summary>Asks the player for a name. The story waits until it has one.</summary>
public sealed class FSetNickNameEvent : FEvent
{
    public override bool ForceTriggerOnSkip => true;

    protected override void OnTrigger(float time)
    {
        Held.PauseFollowingEvents(true);
        LuaService.Instance.FireEvent("ShowNickNamePanel");
    }
}
