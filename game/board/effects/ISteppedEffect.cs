namespace VX.Game.Effect;

/// <summary>A sequence of effects that the board runs frame by frame, until it asks the board to remove it.</summary>
public interface ISteppedEffect : IDisposable
{
    void Update(float deltaTime);
}
