/*
 * Fills a card from the item table on GAME_OPERATE and sends it away on GAME_OPERATE_REMOVE,
 * listening only while the component is enabled.
 */
using Engine.Ui;
using tbl;
using Vxf.UI;

/// <summary>Says, in the second kind of interface, what the item does that waits for its cell.</summary>
public sealed class BattleMagicBoxPanel : Component
{
    public static BattleMagicBoxPanel? Instance => Sole<BattleMagicBoxPanel>.Instance;

    /// <summary>The card. It comes and goes by its tweens.</summary>
    [Authored(Required = true)] public PlayTween Root = null!;
    [Authored(Required = true)] public Image Icon = null!;
    [Authored(Required = true)] public Text Title = null!, Desc = null!;

    protected override void OnCreate() => Sole<BattleMagicBoxPanel>.Instance = this;

    protected override void OnEnable() => Listen(true);

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, GameEventDefine.GAME_OPERATE, OnOperate);
        GameEventManager.Instance.Listen(isOn, GameEventDefine.GAME_OPERATE_REMOVE, OnOperateEnd);
    }

    void OnOperate(GameEventArgs? argument)
    {
        // The item comes from the input manager, not from the argument; without a manager, or with
        // an id of 0 or less, the card stays as it is.
        if (QmInputManager.Instance is { InsideItem: > 0 and var item }) ShowItemDesc(item);
    }

    void OnOperateEnd(GameEventArgs? argument) => HideItemDesc();

    public void ShowItemDesc(int itemId)
    {
        // An unknown id returns before anything is changed, so the card keeps its former content.
        if (ItemBaseUtility.Instance.Get(itemId) is not { } item)
        {
            VXDebug.LogError($"ShowItemDesc ItemIdInvalid[{itemId}]");
            return;
        }
        UIImageExport.SetImageName2(Icon, item.icon, false);
        (Title.Content, Desc.Content) = (item.name, item.item_des);
        // Comes last, so that the card moves in with its new content.
        Root.Play(true);
    }

    public void HideItemDesc()
    {
        // The end may come when no card was shown, as after an id of 0.
        if (Root.Object.ActiveSelf) Root.Play(false);
    }
}
