using System.Numerics;
using Engine.Content;
using Engine.Motion;
using Engine.Ui;
using tbl;

/// <summary>How a copy of a piece of furniture looks on the merge board: in a cell, or on its way under the finger.</summary>
public sealed class GridDragItem : Component
{
    const string Template = "GridDragItem";
    const float Arrival = 0.26f;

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
        Transform.LocalScale = Vector3.One;
        Object.ActiveSelf = false;
        if (ItemBaseUtility.Instance.Get(id) is not { } item || PlayerController.Instance.GetFreeBuildFurnitureByItemId(id) is not { nextLevelId: not 0 } furniture) return;
        Object.ActiveSelf = true;
        state!.ActiveSelf = isUse;
        UIImageExport.SetImageName2(icon!, item.icon, false);
        UIImageExport.ShowSpriteAtlasWithNullSetActive(bg!.Object, bg, bgName + furniture.rarity, false);
    }

    public void HideItem() => Object.ActiveSelf = false;

    /// <summary>It has come to a new place.</summary>
    public void Pop()
    {
        Transform.LocalScale = new(0.6f);
        Tween.Scale(Transform, 1, Arrival).With(Ease.OutBack);
    }
}
