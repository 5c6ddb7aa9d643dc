using System.Numerics;

/// <summary>
/// What gardens and the home ask of those who live in them and of their tasks, which build on them. These answers fit a world
/// without either; the game sets <see cref="Current"/> to its own.
/// </summary>
public class WorldSurroundings : GardenSurroundings
{
    public static new WorldSurroundings Current
    {
        get => GardenSurroundings.Current as WorldSurroundings ?? (Current = new WorldSurroundings());
        set => GardenSurroundings.Current = value;
    }

    /// <summary>The character that the player walks with; null until it is there.</summary>
    public virtual Transform? MainCharacter => null;

    /// <summary>Characters stand below the object "NPC" of the place's scene.</summary>
    public virtual Transform? FindCharacter(string name) => Scenes.FindObject("NPC/" + name)?.Transform;

    /// <summary>The task is open: the player can start it.</summary>
    public virtual bool IsCurrentTask(int task) => false;

    /// <summary>Somebody comes into this garden only with one of its tasks.</summary>
    /// <param name="character">A row of <see cref="tbl.TableTaskPrefab"/>.</param>
    public virtual bool ComesWithTask(int character) => false;

    /// <summary>The row of <see cref="tbl.TableNewGardenCameraConfig"/> for the place and how far it is restored.</summary>
    public virtual (int Row, bool IsHome) View => (1, false);

    public override void OnLevelRewarded(List<int> gifts) => GardenService.Instance.LevelReward = [.. GardenService.Instance.LevelReward ?? [], .. gifts];

    /// <summary>Where the thing stands that the running task changes, or else the last one has changed, at the height of its top; null when it isn't here.</summary>
    public virtual Vector3? Restored => null;

    /// <summary>Where a task changes something, or will; null when it changes nothing here.</summary>
    public virtual Vector3? SiteOf(int task) => null;

    /// <summary>A finger that was held for a moment is lifted.</summary>
    public virtual void OnPreSelectEnd() { }

    /// <summary>Turns the main character to a direction, upright.</summary>
    public virtual void Face(Vector3 way) => MainCharacter?.Forward = way with { Y = 0 };
}
