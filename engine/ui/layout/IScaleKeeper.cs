namespace Engine.Ui;

/// <summary>Plays with its object's scale, and always brings back the one that it remembers.</summary>
public interface IScaleKeeper
{
    float RestingScale { get; set; }
}
