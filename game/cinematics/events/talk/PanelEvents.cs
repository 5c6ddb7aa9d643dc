// What the story shows and lets the player read. Scripts draw it, and let the scene go on when the player has seen it.

/// <summary>A picture that the player looks at.</summary>
public sealed class FDialoguePopupEvent : FTemporaryEvent
{
    [Authored] public string Path { get; set; } = "";

    protected override void Change()
    {
        if (Path == "")
        {
            VXDebug.LogError("[FDialoguePopupEvent][OnTrigger]资源路径为空!");
            return;
        }
        Held.PauseFollowingEvents(true);
        LuaService.Instance.FireEvent("ShowDialoguePopup", Path);
    }

    protected override void Undo() => LuaService.Instance.FireEvent("HideDialoguePopup");
}

/// <summary>Three pictures side by side.</summary>
public sealed class FDialoguePopupThreeEvent : FTemporaryEvent
{
    [Authored] public string Icon1 { get; set; } = "";
    [Authored] public string Icon2 { get; set; } = "";
    [Authored] public string Icon3 { get; set; } = "";

    /// <summary>The animations with which they come and go.</summary>
    [Authored] public string aniBirth = "";
    [Authored] public string aniCrash = "";

    protected override void Change()
    {
        if (Icon1 == "" || Icon2 == "" || Icon3 == "")
        {
            VXDebug.LogError("[FDialoguePopupThreeEvent][OnTrigger]资源路径为空!");
            return;
        }
        Held.PauseFollowingEvents(true);
        LuaService.Instance.FireEvent("ShowDialoguePopupThree", Icon1, Icon2, Icon3, aniBirth);
    }

    protected override void Undo() => LuaService.Instance.FireEvent("HideDialoguePopup", aniCrash);
}

/// <summary>Whom or what a hint of the story is about.</summary>
public enum FTipsEventType { Task, Npc }

public sealed class FNewDialogueTipsEvent : FEvent
{
    const int Place = 1;

    [Authored] public FTipsEventType tipsType;
    [Authored] public int id;
    [Authored] public bool ReverseOnFinish { get; set; } = true;

    protected override void OnTrigger(float time) => LuaService.Instance.FireEvent("OnCinematicNewTipsObject", (int)tipsType, Place, id);

    protected override void OnFinish()
    {
        if (ReverseOnFinish) LuaService.Instance.FireEvent("OnCinematicHideTipsObject", (int)tipsType, Place, id);
    }
}

/// <summary>A letter that the player reads.</summary>
public sealed class FMailPanel : FEvent
{
    [Authored] public bool showTitleImage;
    [Authored] public string titleImageName = "";
    [Authored] public string imageName = "";
    [Authored] public string salutation = "";
    [Authored] public string paragraph = "";
    [Authored] public string signature = "";

    protected override void OnTrigger(float time)
    {
        Held.Pause();
        LuaService.Instance.FireEvent("OnCinematicMail", showTitleImage, titleImageName, imageName, salutation, paragraph, signature);
    }
}
