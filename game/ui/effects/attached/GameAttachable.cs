/// <summary>Knows the points of a thing that effects hang on: the children whose names begin with "fx_" or "ui_".</summary>
public sealed class GameAttachable : Component
{
    Dictionary<string, Transform> mAttachPoints = [];

    public Transform? FindAttachPoint(string name) => mAttachPoints.GetValueOrDefault(name).OrNone();

    /// <summary>Exchanges the points of two things.</summary>
    public void Swap(GameAttachable? other)
    {
        if (other is not null) (mAttachPoints, other.mAttachPoints) = (other.mAttachPoints, mAttachPoints);
    }

    protected override void OnCreate() => Collect(Transform);

    /// <summary>Points have none below them.</summary>
    void Collect(Transform at)
    {
        foreach (var child in at.Children)
        {
            if (child.Object.Name.StartsWith("fx_", StringComparison.Ordinal) || child.Object.Name.StartsWith("ui_", StringComparison.Ordinal)) mAttachPoints[child.Object.Name] = child;
            else Collect(child);
        }
    }
}
