using System.Numerics;

// Where a piece may stand, and what the player is told where it can't.
public sealed partial class HomeScene
{
    bool isHanging;   // under the finger that has pulled it out of the bag
    Spot? refuge;   // where the selected piece comes to stand instead of where it can't

    /// <summary>Cells, and their middle in the world: on the floor, or on what stands there.</summary>
    readonly record struct Spot(Footprint Cells, Vector3 Middle);

    /// <summary>Where the selected piece goes back to.</summary>
    Spot SpotBefore => new(ghost!.Footprint, SpotOn(furnitureInfos.GetValueOrDefault(ghost.ParentIndex), ghost.Footprint));

    /// <summary>Shows whether the selected piece may stand where it is now, and if not, where it will.</summary>
    void ShowFit()
    {
        var piece = currentSelected!;
        piece.Obj.Get<Furniture>()?.Fits = CanPlace;
        refuge = CanPlace ? null : isHanging ? FindRefuge(piece) : SpotBefore;
        Marks?.Show(piece, CanPlace);
        if (!isNew) return;   // else its pale copy stays where it comes from
        ghost!.Obj.ActiveSelf = refuge is not null;
        if (refuge is { } spot) ghost.Obj.Transform.Position = spot.Middle;
        if (isHanging) ghost.Obj.Transform.Rotation = piece.Obj.Transform.Rotation;
    }

    /// <summary>The nearest place where the piece may stand, turned as it is, is seen and hides nothing; else for steps, which hide much, the nearest free floor. None in a full room.</summary>
    Spot? FindRefuge(FurnitureInfo piece) => FindRefuge(piece, hidesNone: true) ?? (piece.Is(kFurnitureTypeFlag.Steps) ? FindRefuge(piece, hidesNone: false) : null);

    Spot? FindRefuge(FurnitureInfo piece, bool hidesNone)
    {
        const int far = 12, wall = 3;   // cells: there nobody would look for it; and so many times as far seems a cell before the wall for what was let go there
        var ((x, y), moved, tall, found) = (piece.TopLeft, new List<FurnitureInfo> { piece }, TallnessOf(piece), default(Spot?));
        var steep = y + piece.Footprint.Depth == Floor.Depth ? wall : 1;
        var doorway = piece.Is(kFurnitureTypeFlag.Steps) ? Aisle : DoorwayFor(tall);
        foreach (var cell in Enumerable.Range(0, Floor.Width * Floor.Depth).Select(cell => (X: cell % Floor.Width, Y: cell / Floor.Width)).Where(cell => Away(cell) <= far * far).OrderBy(Away))
        {
            piece.TopLeft = cell;
            if (!Fits(piece, out var father) || father is null && !piece.Is(kFurnitureTypeFlag.Carpet) && piece.Footprint.Overlaps(doorway) || hidesNone && father is null && !piece.Is(kFurnitureTypeFlag.Carpet) && !(IsInSight(piece.Footprint, moved: moved, tall: tall) && Covering(piece.Footprint, tall, moved) <= Corner && HasRoom(piece.Footprint, RowOf(piece.itemId)!, moved))) continue;
            found = new(piece.Footprint, SpotOn(father, piece.Footprint));
            break;
        }
        piece.TopLeft = (x, y);
        return found;

        int Away((int X, int Y) cell) => (cell.X - x) * (cell.X - x) + steep * steep * (cell.Y - y) * (cell.Y - y);
    }

    /// <summary>The player has let go of the selected piece: where it can't stand, they learn what is in the way.</summary>
    void TellMisfit()
    {
        if (currentSelected is not { } piece || CanPlace || isConfirming) return;
        if (IsHaveNPc(piece.Footprint)) LuaService.Instance.FireEvent("PieceMisfits", 0);
        else if (Hindrance(piece) is { } other)
        {
            var table = other.IsCarried ? furnitureInfos.GetValueOrDefault(other.ParentIndex) ?? other : other;
            var isFull = IsFull(table, piece);
            LuaService.Instance.FireEvent("PieceMisfits", (isFull ? table : other).itemId, isFull);
        }
    }

    /// <summary>Whether other things take all the room that a table has for a piece.</summary>
    bool IsFull(FurnitureInfo table, FurnitureInfo piece)
    {
        if (!piece.Is(kFurnitureTypeFlag.Stackable) || !CarriedBy(table).Exists(other => other != piece)) return false;
        var ((x, y), place, fits, hasRoom) = (piece.TopLeft, table.Footprint, false, false);
        for (var cell = 0; cell < place.Width * place.Depth && !hasRoom; cell++)
        {
            piece.TopLeft = (table.TopLeft.X + cell % place.Width, table.TopLeft.Y + cell / place.Width);
            if (!CanStack(piece, table)) continue;
            (fits, hasRoom) = (true, !IsHaveOtherStackFurniture(piece, table));
        }
        piece.TopLeft = (x, y);
        return fits && !hasRoom;
    }

    /// <summary>Nobody would find again what stands behind the piece that the player has put down, or that itself: small things come out by themselves, and of all others the player learns and has them in hand, where nothing hides them.</summary>
    void ShowHidden(FurnitureInfo piece)
    {
        const float much = 0.5f, most = 0.8f, least = 0.15f, half = 0.5f;   // of a thing's box, also for what comes out by itself; and of what would be seen of it alone, also for small things on the floor
        if (piece.Is(kFurnitureTypeFlag.Carpet) || Eye is not { } eye || piece.Obj.Get<Furniture>()?.Collider is not { Bounds: var shape }) return;
        var (isFurnishing, leaving) = (HomeService.Instance.CurrentState == HomeService.HomeState.Assembling, new List<FurnitureInfo>());
        foreach (var thing in furnitureInfos.Values)
        {
            if (thing.Is(kFurnitureTypeFlag.Carpet) || thing.Obj.Get<Furniture>()?.Collider is not { Bounds: var box } || HiddenPart(box, shape) is var hidden && thing != piece && hidden < much) continue;
            var comesOut = isFurnishing && thing != piece && thing != currentSelected && !thing.IsCarried && !HomeService.Record.IsArranged(thing.itemIndex) && StepsAside(thing, piece);
            if (!(comesOut && hidden >= most) && SeenPart(thing, eye) >= (thing.Is(kFurnitureTypeFlag.Stackable) && !thing.IsCarried ? half : least)) continue;
            if (comesOut)
            {
                leaving.Add(thing);
                continue;
            }
            LuaService.Instance.FireEvent("PieceHidden", thing.itemId);
            if (isFurnishing && currentSelected is null) _ = SetSelected(thing);
            break;
        }
        _ = MakeWay(leaving, piece);
    }

    /// <summary>How much of a piece is seen behind all others, from 0 to 1 for what would be seen of it alone.</summary>
    float SeenPart(FurnitureInfo piece, Vector3 eye)
    {
        var (shown, all, seen) = (piece.Obj.Get<Furniture>()!, 0, 0);
        for (var i = 0; i < SeenPoints; i++)
        {
            var ray = new Ray(eye, SeenPoint(shown.Collider!.Bounds, i) - eye);
            if (!shown.IsSeenAlong(ray, out var distance)) continue;
            all++;
            if (!furnitureInfos.Values.Any(other => other != piece && !other.Is(kFurnitureTypeFlag.Carpet) && other.Obj.Get<Furniture>()?.IsSeenAlong(ray, out var before) is true && before < distance)) seen++;
        }
        return all == 0 ? 1 : (float)seen / all;
    }

    /// <summary>What takes the place of a piece: for small things rather what is on a table than the table.</summary>
    FurnitureInfo? Hindrance(FurnitureInfo piece) => furnitureInfos.Values
        .Where(other => other != piece && other.ParentIndex != piece.itemIndex && other.IsAsHighAs(piece) && other.Footprint.Overlaps(piece.Footprint) && (other.IsCarried || !StepsAside(other, piece)))
        .MaxBy(other => other.IsCarried == piece.Is(kFurnitureTypeFlag.Stackable));

    /// <summary>Carpets lie below everything but each other, and the largest anywhere. Small things stand on large ones, all others on the free floor, and nothing on the player's character.</summary>
    /// <param name="makesWay">Others may step aside.</param>
    bool Fits(FurnitureInfo piece, out FurnitureInfo? father, bool makesWay = false)
    {
        father = null;
        var (place, isCarpet) = (piece.Footprint, piece.Is(kFurnitureTypeFlag.Carpet));
        if (IsOutofBorder(place)) return false;
        if (piece.Is(kFurnitureTypeFlag.Flooring)) return true;
        if (IsHaveNPc(place)) return false;
        foreach (var other in furnitureInfos.Values)
        {
            if (other == piece || other.IsCarried || !other.IsAsHighAs(piece) || !other.Footprint.Overlaps(place)) continue;
            if (makesWay && StepsAside(other, piece)) continue;
            if (!CanStack(piece, other)) return false;
            father = other;
        }
        return (father is null || !IsHaveOtherStackFurniture(piece, father)) && (isCarpet || !promised.Exists(place.Overlaps));
    }

    static bool CanStack(FurnitureInfo son, FurnitureInfo father) =>
        son.Is(kFurnitureTypeFlag.Stackable) && father.Is(kFurnitureTypeFlag.StackBase) && BoardsOf(father).Count > 0
        && father.Size.X >= son.Size.X && father.Size.Y >= son.Size.Y && father.Footprint.Contains(son.Footprint);

    bool IsHaveOtherStackFurniture(FurnitureInfo piece, FurnitureInfo father)
    {
        var place = PlaceOn(father, piece.Footprint);
        foreach (var other in furnitureInfos.Values)
            if (other != piece && other.IsCarried && other.ParentIndex != piece.itemIndex && other.Footprint.Overlaps(place)) return true;
        return false;
    }
}
