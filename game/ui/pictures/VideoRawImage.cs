using Engine.Drawing;
using Engine.Sound;
using Engine.Ui;

/// <summary>Plays a film on the raw image of its object as soon as it is there.</summary>
/// <remarks>A <see cref="FilmPlayer"/> on the same object holds the film, unless the mode names a folder "Video". Its sound is an <see cref="AudioSource"/>.</remarks>
public sealed class VideoRawImage : Component
{
    public enum kUrlMode
    {
        /// <summary>The player has it.</summary>
        None,

        /// <summary>Among the files that came with the program.</summary>
        StreamingAsset,

        /// <summary>Among those that were loaded later.</summary>
        Network,
    }

    RawImage? rawImage;
    FilmPlayer? videoPlayer;

    [Authored] public kUrlMode urlMode;
    [Authored] public string videoName = "";
    [Authored] public bool isLooping;

    /// <summary>The first picture shows.</summary>
    public Action? onPlay;

    public void Stop()
    {
        videoPlayer?.Stop();
        Get<AudioSource>()?.Stop();
        rawImage?.Enabled = false;
    }

    protected override void OnStart()
    {
        (rawImage, videoPlayer) = (Get<RawImage>(), Get<FilmPlayer>());
        rawImage?.Enabled = false;
        if (videoPlayer is null) return;
        if (urlMode != kUrlMode.None) videoPlayer.Film = Videos.Read(urlMode == kUrlMode.Network ? Folders.Persistent : Folders.Streaming, videoName);
        videoPlayer.Loops = isLooping;
        videoPlayer.Play();
    }

    protected override void OnUpdate()
    {
        if (rawImage is not { Enabled: false } || videoPlayer is not { IsPlaying: true, Picture: { } picture }) return;
        (rawImage.Texture, rawImage.Enabled) = (picture, true);
        Get<AudioSource>()?.Play();
        onPlay.Tell(this);
    }

    protected override void OnDestroy() => Stop();
}
