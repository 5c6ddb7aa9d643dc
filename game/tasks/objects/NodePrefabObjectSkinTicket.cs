using Engine.Physics;

/// <summary>A treasure box that stands in the garden until the player has taken what is in it.</summary>
/// <remarks>Whoever hides boxes tells by events which one came, was found or was emptied.</remarks>
public sealed class NodePrefabObjectSkinTicket : Component
{
    /// <summary>Boxes that can be opened stand below this object of the garden.</summary>
    public const string Place = "SkinCouponBox";

    const string Sign = "Panels/Items/Activity_Visiblebox";

    [Authored(Required = true)] public int id;
    [Authored(Required = true)] public BoxCollider? skinCouponBoxCollider;

    protected override void OnCreate()
    {
        Listen(true);
        skinCouponBoxCollider!.Enabled = false;
    }

    protected override void OnDestroy() => Listen(false);

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, GameEventDefine.OnSkinCouponTreasureBoxLookAt, OnSkinCouponTreasureLookAt);
        GameEventManager.Instance.Listen(isOn, GameEventDefine.OnSkinCouponTreasureBoxGet, OnSkinCouponTreasureBoxGet);
        GameEventManager.Instance.Listen(isOn, GameEventDefine.OnSkinCouponTreasureBoxProcessed, OnSkinCouponTreasureBoxProcessed);
    }

    /// <summary>Scripts name the box in a table, under "id".</summary>
    bool IsMeant(GameEventArgs? args) => args switch
    {
        GameEventDefine.OnSkinCouponTreasureBoxProcessedEventArgs box => box.idSkinCouponTreasureBox == id,
        GameEventDefine.LuaToCSharpEventArgs { data: { } data } => data["id"].TryRead<int>(out var named) && named == id,
        _ => false,
    };

    /// <summary>The box can be opened: a sign floats over it.</summary>
    void OnSkinCouponTreasureBoxGet(GameEventArgs? args)
    {
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Panel)?.Load<SceneObject>(Sign) is not { } template) return;
        skinCouponBoxCollider!.Enabled = true;
        template.Copy(Transform);
        if (TaskObjectService.Instance?.Transform is not { } garden) return;
        Transform.SetParent(garden.Find(Place) ?? new SceneObject(Place, garden).Transform);
    }

    void OnSkinCouponTreasureBoxProcessed(GameEventArgs? args)
    {
        if (!IsMeant(args)) return;
        skinCouponBoxCollider!.Enabled = false;
        new PrefabAnimationWrapper(Object).PlayAnimation(nameof(kLogicObjectAni.Crash));
        StartRoutine(Leave());
    }

    System.Collections.IEnumerator Leave()
    {
        yield return Wait.Seconds(1);
        Object.ActiveSelf = false;
    }

    void OnSkinCouponTreasureLookAt(GameEventArgs? args)
    {
        if (!IsMeant(args)) return;
        LuaService.Instance.FireEvent("OnGMCommandResponse", "皮肤宝箱命中！");
        TaskObjectService.LookAt(Object);
    }
}
