using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;

/// <summary>Ice has borders only towards thinner ice and bare cells.</summary>
sealed class IceFloorLooks : KindLooks
{
    const int FirstOrder = 22;

    static readonly (string Bone, QmVector2 Way)[] Borders =
        [("up", QmVector2.Up), ("down", QmVector2.Down), ("left", QmVector2.Left), ("right", QmVector2.Right)];

    /// <summary>Grows whenever ice appears, thaws or changes, so that all ice looks at its borders anew.</summary>
    static int changes;

    int shown, seen;

    public override void Begin() => (shown, seen) = (0, 0);

    public override void Update()
    {
        if (shown != view.Hp)
        {
            shown = view.Hp;
            changes++;
            if (shown is >= 1 and <= 3) view.SetSortingOrder(shown + FirstOrder);
        }
        if (seen == changes || view.Graphic is null) return;
        seen = changes;
        foreach (var (name, way) in Borders)
            if (view.Graphic.Find(name) is { } border)
                border.ScaleBy = border.ScaleBy with { X = Map.GetFloorIceItem(view.Pos + way) is { } next && next.Hp >= view.Hp ? 0 : 1 };
    }

    public override void End()
    {
        if (shown > 0) changes++;
    }
}

/// <summary>A floor that only its own colour clears.</summary>
sealed class ColourFloorLooks : KindLooks
{
    public override void Begin() => view.ForceSetSkin((view.EntityID - QmConfig.Instance.ItemIdConfig.Coloursfloor_Start + 1).ToString());

    public override string ShowSkin(string skin) => "";
}

/// <summary>A cell that can be papered. The board draws all papered cells in one piece.</summary>
sealed class WallpaperLooks : KindLooks
{
    public enum Way { None, Across, Down }

    public bool IsShowWallpaper;

    /// <summary>How the paper is being unrolled over the cell.</summary>
    public Way Unrolls;

    public override void Begin() => (IsShowWallpaper, Unrolls) = (false, Way.None);

    public override void Place(QmMapInfo map, coremsg.MsgInit level) => IsShowWallpaper = map.Floor.ElementAtOrDefault(view.Pos.X + view.Pos.Y * map.Column) is { Length: > 0 };
}
