using QmCore.Data;
using tbl;

/// <summary>The film with which the story begins. It lies over the garden, below what lets the player skip it.</summary>
public sealed class FFrameAnimationEvent : FTemporaryEvent
{
    const string OpeningStory = "OpeningStory";
    [RowOf(typeof(AudioEventBase))] const int Music = 10002;

    bool isMusicClosed;

    /// <summary>The film has a sound of its own, and the music waits for its end.</summary>
    [Authored] public bool CloseMusic { get; set; }

    /// <summary>The scene goes on behind the film at once.</summary>
    [Authored] public bool isSkip;

    protected override void OnPreload()
    {
        if (!isSkip) PanelService.Instance?.PreloadPanel([OpeningStory]);
    }

    protected override void Change()
    {
        if (isSkip)
        {
            Sequence.SetCurrentTime(Sequence.FrameFrom(At + Lasts));
            return;
        }
        if (PanelService.Instance is not { } panels) return;
        panels.SetVisible(panels.LoadPanel(OpeningStory, OpeningStory, 0), true);
        isMusicClosed = CloseMusic;
        if (isMusicClosed) AudioManager.Instance.StopAudio(Music, null);
    }

    protected override void Undo()
    {
        if (PanelService.Validate) PanelService.Instance!.UnloadPanel(OpeningStory);
        if (isMusicClosed) AudioManager.Instance.PlayAudio(Music);
        isMusicClosed = false;
    }
}
