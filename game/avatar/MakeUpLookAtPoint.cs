/// <summary>What characters look at in the dressing room, unless they were told to look at something else.</summary>
public sealed class MakeUpLookAtPoint : Component
{
    public static Transform? LookAtPoint => Sole<MakeUpLookAtPoint>.Instance?.Transform;

    protected override void OnEnable()
    {
        Sole<MakeUpLookAtPoint>.Instance = this;
        GameEventManager.Instance.RaiseEventList(GameEventDefine.LookAtPoint);
    }

    protected override void OnDisable() => Sole<MakeUpLookAtPoint>.Instance = null;
}
