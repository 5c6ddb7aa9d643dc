namespace Engine.Sound;

/// <summary>Sounds that share a volume. Every group lies under "Master".</summary>
public sealed class AudioGroup
{
    public const float Silence = -80;   // decibels

    readonly AudioGroup? parent;

    internal AudioGroup(string name, AudioGroup? parent)
    {
        Name = name;
        this.parent = parent;
    }

    public string Name { get; }

    /// <summary>A factor: 1 leaves the sounds as they are.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>The volume in decibels: 0 leaves the sounds as they are, -80 silences them.</summary>
    public float Decibels
    {
        get => Volume > 0 ? Math.Max(20 * MathF.Log10(Volume), Silence) : Silence;
        set => Volume = value <= Silence ? 0 : MathF.Pow(10, value / 20);
    }

    internal float Gain => parent is null ? Volume : Volume * parent.Gain;
}
