/// <summary>A place that things can hang on, known by the name of its object.</summary>
public sealed class HangPointAnchor : Component
{
    static Dictionary<string, SceneObject> points => PerWorld<Dictionary<string, SceneObject>>.Current;

    protected override void OnEnable()
    {
        points[Object.Name] = Object;
        GameEventManager.Instance.RaiseEvent(Object.Name);
    }

    public static SceneObject? GetPoint(string name) => points.GetValueOrDefault(name).OrNone();
}

/// <summary>Puts its object to a <see cref="HangPointAnchor"/>, whichever of the two comes first.</summary>
public sealed class HangPointPosition : Component
{
    [Authored(Required = true)] public string HangePointName = "";

    protected override void OnCreate() => HangePointName = HangePointName.Trim();

    protected override void OnEnable()
    {
        GameEventManager.Instance.RegisterEvent(HangePointName, OnHangPointEvent);
        OnHangPointEvent(null);
    }

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(HangePointName, OnHangPointEvent);

    void OnHangPointEvent(GameEventArgs? arg)
    {
        if (HangPointAnchor.GetPoint(HangePointName) is { Transform: var anchor }) (Transform.Position, Transform.Rotation) = (anchor.Position, anchor.Rotation);
        else VXDebug.LogError("HangePointName is null : " + HangePointName);
    }
}
