namespace Engine.Drawing;

/// <summary>Plays a film into a texture, for whoever shows it. It keeps time with what goes along with it: pictures that would come too late are left out.</summary>
public sealed class FilmPlayer : Component
{
    FilmReader? reader;
    float left;   // until the next picture is due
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
    protected override void OnDestroy()
    {
        Picture?.Destroy();
        reader?.Dispose();
    }

    protected override void OnUpdate()
    {
        if (!IsPlaying) return;
        left -= Time.Delta;
        if (left > 0) return;
        if (next == Film!.Frames)
        {
            if (!Loops)
            {
                Stop();
                Finished.Tell(this);
                return;
            }
            next = 0;
        }
        if (next == 0) left = 0;   // its time begins with its first picture
        if (!reader!.IsReady(next)) return;
        Picture ??= new Texture(Film.Width, Film.Height, Film.Name);
        reader.Show(Picture);
        left += reader.Seconds(next++);
        while (left <= 0 && next < Film.Frames) left += reader.Seconds(next++);
        reader.IsReady(next % Film.Frames);   // begins with it
    }
}
