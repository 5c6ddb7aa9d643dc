/// <summary>What characters in the dressing room look at.</summary>
public sealed class MakeUpLookAtPoint : Component
{
    const string Changed = "LookAtPoint";

    public static Transform? LookAtPoint => Sole<MakeUpLookAtPoint>.Instance?.Transform;

    protected override void OnEnable()
    {
        Sole<MakeUpLookAtPoint>.Instance = this;
        // Comes after Instance is set, so a listener that reads LookAtPoint at once gets this
        // Transform.
        GameEventManager.Instance.RaiseEventList(Changed);
    }

    /// <summary>
    /// LookAtPoint is null from here on; no event tells listeners.
    /// </summary>
    protected override void OnDisable() => Sole<MakeUpLookAtPoint>.Instance = null;
}
