using Engine.Drawing;
using Engine.Sound;

/// <summary>Plays a film on the mesh of its object, such as a television in a garden.</summary>
/// <remarks>A <see cref="FilmPlayer"/> on the same object holds the film, unless a file of the player's folder "Video" is named. Its sound is an <see cref="AudioSource"/>.</remarks>
public sealed class VideoController : Component
{
    FilmPlayer? videoPlayer;
    MeshRenderer? meshRenderer;

    [Authored] public string videoName = "";
    [Authored] public bool isLooping;
    [Authored] public bool playOnAwake;

    /// <summary>False when it plays already, or when there is nothing to play or to show it on.</summary>
    public bool Play()
    {
        if (videoPlayer is null || meshRenderer is null || videoPlayer.IsPlaying) return false;
        videoPlayer.Play();
        Get<AudioSource>()?.Play();
        return true;
    }

    public void Stop()
    {
        videoPlayer?.Stop();
        meshRenderer?.Enabled = false;
        Get<AudioSource>()?.Stop();
    }

    protected override void OnCreate()
    {
        (videoPlayer, meshRenderer) = (Get<FilmPlayer>(), Get<MeshRenderer>());
        if (videoPlayer is null)
        {
            VXDebug.LogError($"[VideoController] VideoPlayer component not found on object {Object.Name}");
            return;
        }
        if (videoName != "") videoPlayer.Film = Videos.Read(Folders.Persistent, videoName);
        videoPlayer.Loops = isLooping;
        meshRenderer?.Enabled = false;
        meshRenderer?.Material = meshRenderer.Material.Copy();
        if (playOnAwake) Play();
    }

    protected override void OnDisable() => Stop();

    protected override void OnUpdate()
    {
        if (videoPlayer is not { IsPlaying: true, Picture: { } picture } || meshRenderer!.Enabled) return;
        meshRenderer.Material.Set("_BaseMap", picture);
        meshRenderer.Enabled = true;
    }
}

/// <summary>The films that lie in a folder "Video".</summary>
static class Videos
{
    public static Film? Read(string root, string name) => DataFolder.Read("Video/" + name, root) is { } file ? Film.Read(name, file) : null;
}
