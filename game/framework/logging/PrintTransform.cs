/// <summary>Logs where its object is, frame by frame: for the search after pieces that end up in the wrong place.</summary>
public sealed class PrintTransform : Component
{
    [Authored] public int EntityId;

    protected override void OnUpdate() => VXDebug.LogErrorFormat("EntityId[{0}] Position[{1}]", EntityId, Transform.LocalPosition);
}
