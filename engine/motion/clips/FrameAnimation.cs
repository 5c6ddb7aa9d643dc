using Engine.Drawing;

namespace Engine.Motion;

/// <summary>Shows sprites in turn on the component beside it that shows a sprite.</summary>
public sealed class FrameAnimation : Component
{
    IShowsSprite? screen;
    float time;

    [Authored] public List<Sprite> Sprites { get; set; } = [];

    /// <summary>Sprites per second.</summary>
    [Authored] public float Rate { get; set; } = 12;
    [Authored] public float Speed { get; set; } = 1;
    [Authored] public bool Loop { get; set; } = true;
    [Authored] public bool PlaysOnEnable { get; set; } = true;

    /// <summary>The last sprite has had its time; a loop tells it after every round.</summary>
    public event Action? Completed;

    public bool IsPlaying { get; private set; }

    public int Index
    {
        get => Math.Clamp((int)(time * Rate + 1e-3f), 0, Math.Max(Sprites.Count - 1, 0));
        set
        {
            time = value / Rate;
            Show();
        }
    }

    /// <summary>Plays from the first sprite.</summary>
    public void Play()
    {
        IsPlaying = true;
        Index = 0;
    }

    public void Pause() => IsPlaying = false;

    public void Resume() => IsPlaying = true;

    protected override void OnEnable()
    {
        if (PlaysOnEnable) Play();
    }

    protected override void OnAnimate()
    {
        if (!IsPlaying || Sprites.Count == 0 || Rate <= 0) return;
        var length = Sprites.Count / Rate;
        time += Time.Delta * Speed;
        var isOver = time > length - 1e-4f;
        if (isOver && Loop) time = Math.Max(0, time - length) % length;
        Show();
        if (!isOver) return;
        IsPlaying = Loop;
        Completed?.Invoke();
    }

    void Show()
    {
        screen ??= Get<IShowsSprite>();
        if (screen is not null && Sprites.Count > 0) screen.Sprite = Sprites[Index];
    }
}
