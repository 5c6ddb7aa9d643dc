using Engine.Content;
using Engine.Drawing;

// The rooms of a home, and what their walls and floors look like.
public sealed partial class HomeScene
{
    const int Terrace = 10;   // rows of cells before the rooms

    /// <summary>The rooms on the left, how many cells wide all of them are, and how many there are.</summary>
    [Authored] public SceneObject? Wing { get; set; }
    [Authored] public int WingWidth { get; set; }
    [Authored] public int WingRooms { get; set; } = 1;

    /// <summary>What is painted on the floors of the rooms, each below it.</summary>
    [Authored] public SceneObject? Paint { get; set; }

    /// <summary>What somebody has in place of the wing who has nothing there.</summary>
    [Authored] public SceneObject? Courtyard { get; set; }

    /// <summary>The home has all its rooms.</summary>
    public bool HasWing { get; private set; } = true;

    /// <summary>Cells where there is no floor.</summary>
    Footprint Garden => HasWing ? default : new(0, 0, WingWidth, Floor.Depth);

    /// <summary>The room to which a column of cells belongs, without the terrace before it.</summary>
    Footprint RoomAt(int x)
    {
        var width = WingWidth / WingRooms;
        var (left, wide) = x < WingWidth ? (Math.Max(x, 0) / width * width, width) : (WingWidth, Floor.Width - WingWidth);
        return new(left, Terrace, wide, Floor.Depth - Terrace);
    }

    void ShowRooms(bool hasWing)
    {
        HasWing = hasWing;
        Wing.OrNone()?.ActiveSelf = hasWing;
        Courtyard.OrNone()?.ActiveSelf = !hasWing;
    }

    /// <summary>A room has the walls that its carpets bring, rather a large one, else those of whoever lives there. Large carpets cover what is painted on its floor.</summary>
    void DressWalls()
    {
        foreach (var wall in Scenes.FindAll<HomeWall>())
        {
            var room = RoomAt(GetGridPos(wall.Middle).X);
            var carpet = furnitureInfos.Values
                .OrderBy(static piece => piece.Is(kFurnitureTypeFlag.Flooring))
                .LastOrDefault(piece => piece.Obj.Get<Furniture>() is { Wallpaper: not null } && room.Contains(piece.Footprint.Middle()));
            if (carpet?.Obj.Get<Furniture>() is { } look) wall.Show(wall.IsCloth ? look.Cloth : look.Wallpaper);
            else wall.Show(Find(wall.IsCloth ? Host?.cloth : Host?.wallpaper));
        }
        if (Paint is null) return;
        foreach (var paint in Paint.Transform.Children)
        {
            var (x, y) = GetGridPos(paint.Position);
            paint.Object.ActiveSelf = !furnitureInfos.Values.Any(piece => piece.Is(kFurnitureTypeFlag.Flooring) && piece.Footprint.Contains(new(x, y, 1, 1)));
        }

        static Material? Find(string? name) => name is { Length: > 0 } ? Assets.Load<Material>(name) : null;
    }
}
