using Engine.Drawing;
using Engine.Sound;

/// <summary>Plays a film on the mesh of its object, such as a television in a garden; on a flat card if it has none.</summary>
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
        if (meshRenderer.Enabled) Get<AudioSource>()?.Play();   // else it begins with the first picture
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
        meshRenderer?.Mesh ??= Card();
        if (playOnAwake) Play();
    }

    protected override void OnDisable() => Stop();

    protected override void OnUpdate()
    {
        if (videoPlayer is not { IsPlaying: true, Picture: { } picture } || meshRenderer!.Enabled) return;
        meshRenderer.Material.Set("_BaseMap", picture);
        meshRenderer.Enabled = true;
        Get<AudioSource>()?.Play();
    }

    /// <summary>One wide and high around its middle, with the picture on its front.</summary>
    static Mesh Card()
    {
        static MeshVertex At(float x, float y) => new(new(x - 0.5f, y - 0.5f, 0), -System.Numerics.Vector3.UnitZ, new(x, y), uint.MaxValue);
        var card = new Mesh();
        card.Fill([At(0, 0), At(0, 1), At(1, 1), At(1, 0)], [0, 1, 2, 0, 2, 3]);
        return card;
    }
}

/// <summary>The films that lie in a folder "Video".</summary>
static class Videos
{
    public static Film? Read(string root, string name) => DataFolder.Read("Video/" + name, root) is { } file ? Film.Read(name, file) : null;
}
