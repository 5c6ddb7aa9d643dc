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

    /// <summary>Seconds for which the finest is seen, and then leaves.</summary>
    public const float Presentation = 1.1f, Departure = 0.55f;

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
        if (ItemBaseUtility.Instance.Get(id) is { } item && PlayerController.Instance.GetFreeBuildFurnitureByItemId(id) is { nextLevelId: not 0 } furniture) Show(item, furniture, isUse);
    }

    /// <summary>Shows what has just been made. The finest leaves the board for the home when the player has seen it, and scripts hear of it when it is there.</summary>
    public void Present(int id, bool isUse)
    {
        Init(id, isUse);
        if (!Object.ActiveSelf && ItemBaseUtility.Instance.Get(id) is { } item)
        {
            var furniture = PlayerController.Instance.GetFreeBuildFurnitureByItemId(id);
            Show(item, furniture, isUse);
            Tween.Sequence().Wait(Presentation).Of(Transform).WhenDone(() =>
            {
                HideItem();
                if (Make(MergeItemService.Instance.Board!.AllGridRoot!.Transform) is not { } traveller) return;
                traveller.Show(item, furniture, isUse);
                traveller.GoHome(item, Transform.Position, MergeItemService.Instance.Board.Home!.Transform);
            });
        }
        Pop();
    }

    void GoHome(ItemBase item, Vector3 from, Transform home)
    {
        Transform.Position = from;
        Tween.Move(Transform, home.Position, Departure).With(Ease.InOutQuad);
        Tween.Scale(Transform, 0.4f, Departure).With(Ease.InQuad).WhenDone(() =>
        {
            Object.DestroyNow();
            home.LocalScale = new(1.4f);
            Tween.Scale(home, 1, Arrival).With(Ease.OutBack);
            SoundEngineAudioService.Instance.Play("Furniture_Land");
            LuaService.Instance.FireEvent("OnFinestMerged", item.id);
        });
    }

    public void HideItem() => Object.ActiveSelf = false;

    /// <summary>It has come to a new place.</summary>
    public void Pop()
    {
        Transform.LocalScale = new(0.6f);
        Tween.Scale(Transform, 1, Arrival).With(Ease.OutBack);
    }

    void Show(ItemBase item, FreeBuildFurniture furniture, bool isUse)
    {
        Object.ActiveSelf = true;
        state!.ActiveSelf = isUse;
        UIImageExport.SetImageName2(icon!, item.icon, false);
        UIImageExport.ShowSpriteAtlasWithNullSetActive(bg!.Object, bg, bgName + furniture.rarity, false);
    }
}
