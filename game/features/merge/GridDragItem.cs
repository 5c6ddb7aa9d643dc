using System.Numerics;
using Engine.Content;
using Engine.Motion;
using Engine.Ui;
using tbl;

/// <summary>How a copy of a piece of furniture looks on the merge board: in a cell, or on its way under the finger.</summary>
public sealed class GridDragItem : Component
{
    const string Template = "GridDragItem";
    const float Arrival = 0.26f, Faint = 0.75f, Small = 0.84f, Fading = 0.2f;
    const float Hopping = 1.14f, Hop = 0.13f;   // times as large, and seconds up and down
    const float Way = 24, Leaning = 0.24f;   // units of the interface, and seconds

    [Authored(Required = true)] public Image? icon;

    /// <summary>Says how rare the furniture is.</summary>
    [Authored(Required = true)] public Image? bg;

    /// <summary>Says that this copy stands in the home.</summary>
    [Authored(Required = true)] public SceneObject? state;

    /// <summary>The pictures behind the furniture, without the number of the rarity.</summary>
    [Authored] public string bgName = "UI_Bulid_bulid_btn_offlv";

    public static GridDragItem? Make(Transform parent)
    {
        if (Assets.Load<SceneObject>(Template) is { } template) return template.Copy(parent).Get<GridDragItem>();
        VXDebug.LogError("Load GridDragItem Failed");
        return null;
    }

    /// <summary>Shows the copy. What can't become anything finer isn't seen on the board.</summary>
    public void Init(int id, bool isUse)
    {
        Tween.KillAll(Transform);
        (Transform.LocalScale, Transform.LocalPosition) = (Vector3.One, default);
        Object.ActiveSelf = false;
        if (ItemBaseUtility.Instance.Get(id) is { } item && PlayerController.Instance.GetFreeBuildFurnitureByItemId(id) is { nextLevelId: not 0 } furniture) Show(item, furniture, isUse);
    }

    /// <summary>Shows nothing but the furniture, on its way over the board.</summary>
    public void Fly(int id)
    {
        if (ItemBaseUtility.Instance.Get(id) is not { } item) return;
        Object.ActiveSelf = true;
        state!.ActiveSelf = bg!.Object.ActiveSelf = false;
        UIImageExport.SetImageName2(icon!, item.icon, false);
    }

    public void HideItem() => Object.ActiveSelf = false;

    /// <summary>It has come to a new place.</summary>
    public void Pop()
    {
        Transform.LocalScale = new(0.6f);
        Tween.Scale(Transform, 1, Arrival).With(Ease.OutBack);
    }

    /// <summary>Something finer has come of others nearby: it hops for joy.</summary>
    public void Cheer(float after) =>
        Tween.Scale(Transform, Hopping, Hop).After(after).With(Ease.OutQuad).PingPong(2).WhenDone(() => Transform.LocalScale = Vector3.One);   // it may have come just then

    /// <summary>It steps back while others matter more: it lies there without its colour.</summary>
    public void StepBack(bool isBack)
    {
        Tween.Fade(Object.GetOrAdd<CanvasGroup>(), isBack ? Faint : 1, Fading);
        Tween.Fade(bg!, isBack ? 0 : 1, Fading);
        Tween.Scale(icon!.Transform, isBack ? Small : 1, Fading);
    }

    /// <summary>It leans towards its twin, twice.</summary>
    public void Lean(Vector3 twin)
    {
        var towards = Vector3.Normalize(Transform.Parent!.ToLocal(twin));
        Tween.LocalMove(Transform, towards * Way, Leaning).With(Ease.InOutQuad).PingPong(4);
    }

    void Show(ItemBase item, FreeBuildFurniture furniture, bool isUse)
    {
        Object.ActiveSelf = true;
        state!.ActiveSelf = isUse;
        UIImageExport.SetImageName2(icon!, item.icon, false);
        UIImageExport.ShowSpriteAtlasWithNullSetActive(bg!.Object, bg, bgName + furniture.rarity, false);
    }
}
