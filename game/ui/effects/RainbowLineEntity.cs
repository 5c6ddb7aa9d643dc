namespace VX.Game.Effect;

/// <summary>The beams from a rainbow bomb to its targets.</summary>
public sealed class RainbowLineEntity : ISteppedEffect
{
    public RainbowLineEntity(Transform rainbow, List<QMEntityController> targets, IMapController controller, QMEntityController? piece) { }

    public void Update(float deltaTime) { }
    public void Dispose() { }
}
