/// <summary>A place at which others stand: <see cref="HangPointPosition"/> names it.</summary>
public sealed class HangPointAnchor : Component
{
    sealed class Points : Dictionary<string, SceneObject>;

    public static SceneObject? GetPoint(string name) => PerWorld<Points>.Current.GetValueOrDefault(name).OrNone();

    protected override void OnEnable()
    {
        PerWorld<Points>.Current[Object.Name] = Object;
        GameEventManager.Instance.RaiseEvent(Object.Name);
    }
}

/// <summary>Stands where the anchor of a name stands, as soon as there is one.</summary>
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

    void OnHangPointEvent(GameEventArgs? args)
    {
        if (HangPointAnchor.GetPoint(HangePointName)?.Transform is { } anchor) (Transform.Position, Transform.Rotation) = (anchor.Position, anchor.Rotation);
        else VXDebug.LogError("HangePointName is null : " + HangePointName);
    }
}

/// <summary>Events of a clip cut materials off at a plane.</summary>
public sealed class SwithPlaneClipEvent : Component
{
    public void SendEventSwithPlaneClip(float value = 0)
    {
        VXDebug.Log("SendEventSwithPlaneClip:" + value);
        GameEventManager.Instance.RaiseEvent("SwithPlaneClipEffect", new GameEventDefine.FloatArg { value = value });
    }
}
