namespace Engine.Drawing;

/// <summary>Plays a film into a texture, for whoever shows it.</summary>
public sealed class FilmPlayer : Component
{
    const float MostBehind = 0.1f;   // after a pause the film goes on, and does not catch up

    FilmReader? reader;
    float left;
    int next;

    [Authored]
    public Film? Film
    {
        get;
        set
        {
            field = value;
            (reader, Picture) = (null, null);
        }
    }

    [Authored] public bool Loops { get; set; }

    /// <summary>The film has come to its end.</summary>
    public event Action? Finished;

    public bool IsPlaying { get; private set; }

    /// <summary>What shows the film; none before its first picture is there.</summary>
    public Texture? Picture { get; private set; }

    /// <summary>Plays from the beginning, as soon as the first picture is decoded.</summary>
    public void Play()
    {
        if (Film is null) return;
        reader ??= new FilmReader(Film);
        (IsPlaying, next, left) = (true, 0, 0);
    }

    /// <summary>The last picture stays.</summary>
    public void Stop() => IsPlaying = false;

    protected override void OnDisable() => Stop();

    /// <summary>Its texture is as large as the window, and would stay until somebody collects it.</summary>
    protected override void OnDestroy() => Picture?.Destroy();

    protected override void OnUpdate()
    {
        if (!IsPlaying) return;
        left = MathF.Max(left - Time.Delta, -MostBehind);
        if (left > 0) return;
        if (next == Film!.Frames && !Loops)
        {
            Stop();
            Finished.Tell(this);
            return;
        }
        next %= Film.Frames;
        if (!reader!.IsReady(next)) return;
        Picture ??= new Texture(Film.Width, Film.Height, Film.Name);
        next++;
        left += reader.Show(Picture);
    }
}
