/// <summary>What the guides outside levels ask of the garden. The folders with its tasks, stories and things set <see cref="Current"/> to their own; without them there are none.</summary>
public class GardenSurroundings
{
    public static GardenSurroundings Current { get; set; } = new();

    static GardenSurroundings() => World.Renewed += static () => Current = new GardenSurroundings();

    /// <summary>Somebody works on the task.</summary>
    public virtual bool IsTaskRunning(int task) => false;

    public virtual bool IsTaskComplete(int task) => false;

    /// <summary>The scene with which a task begins; -1 when it has none.</summary>
    public virtual int GetCurTaskCinematicId(int task) => -1;

    /// <summary>The scene that plays now; 0 for none.</summary>
    public virtual int MainCinematicTableId => 0;

    /// <summary>The task whose scene plays now.</summary>
    public virtual int CurrentTask => 0;

    /// <summary>A thing of the garden by its path; null while no garden is there.</summary>
    public virtual SceneObject? Find(string path) => null;

    /// <summary>The player taps on a thing: something hidden, or the ground.</summary>
    public virtual void Click(SceneObject thing) { }

    /// <summary>Keeps how far the player is with a hidden thing.</summary>
    public virtual void AddEasterEggs(int id, int type) { }

    /// <summary>A hidden level is won.</summary>
    public virtual void EggLevelFinish(int level) { }

    /// <summary>A level has given this, item and number in turn.</summary>
    public virtual void OnLevelRewarded(List<int> gifts) { }
}
