namespace VX.Game.Effect;

/// <summary>Markers that show where drop items go.</summary>
public sealed class DropHintEntity : ISteppedEffect
{
    public DropHintEntity(List<QMEntityController> targets, List<int> delays, List<int> directions, float maxTime, IMapController controller) { }

    public void Update(float deltaTime) { }
    public void Dispose() { }
}
