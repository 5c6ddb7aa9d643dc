/// <summary>Keeps an element of the interface over somebody in the world.</summary>
public sealed class NPCHead : Component
{
    /// <summary>What it stays over.</summary>
    public Transform? refTransform;

    // Whose head it is.
    public ulong friendId;
    public int npcId;
    public string instName = "";

    /// <summary>Goes there at once; every frame does it too.</summary>
    public void Follow()
    {
        if (refTransform.Alive() && CameraUtil.ToInterface(refTransform.Position) is { } place) Transform.Position = place;
    }

    protected override void OnLateUpdate() => Follow();
}
