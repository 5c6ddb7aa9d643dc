using System.Numerics;
using Engine.Ui;

/// <summary>Lets the player pull a piece up out of the list on the same object: its picture follows the finger, and "OnFurnitureDropped" tells where it is let go over the room.</summary>
public sealed class FurnitureDrag : Component, IDragReady, IDrag, IEndDrag
{
    const string Picture = "Icon";   // in every row

    ListViewItem? row;
    SceneObject? picture;

    public void OnDragReady(PointerEvent pointer) => row = pointer.Target?.GetAbove<ListViewItem>();

    public void OnDrag(PointerEvent pointer)
    {
        if (picture is null && IsPulledOut(pointer)) Take(pointer);
        picture?.Rect.LocalPosition = new Vector3(pointer.In(Object.Rect), 0);
    }

    /// <summary>Sideways the list scrolls.</summary>
    bool IsPulledOut(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        return row.Alive() && (way.Y > MathF.Abs(way.X) || IsOverRoom(pointer));
    }

    bool IsOverRoom(PointerEvent pointer) => pointer.In(Object.Rect).Y > Object.Rect.Max.Y;

    /// <summary>From now on the list lies still.</summary>
    void Take(PointerEvent pointer)
    {
        if (row!.Transform.Find(Picture) is not RectTransform shown) return;
        picture = shown.Object.Copy(Transform);
        (picture.Rect.AnchorMin, picture.Rect.AnchorMax, picture.Rect.Size) = (new(0.5f), new(0.5f), shown.Size);
        Get<ScrollView>()!.OnEndDrag(pointer);
        Get<ScrollView>()!.StopMovement();
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (picture is null) return;
        PutAway();
        if (row.Alive() && IsOverRoom(pointer)) LuaService.Instance.FireEvent("OnFurnitureDropped", row.Index, pointer.Position.X, pointer.Position.Y);
    }

    protected override void OnDisable() => PutAway();

    void PutAway()
    {
        picture.OrNone()?.Destroy();
        picture = null;
    }
}
