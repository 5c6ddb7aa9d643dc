// The order of the gardens, which the tasks tell.
public static partial class GardenExport
{
    static IEnumerable<int> All => TaskService.Instance.taskInfos.gardens.Keys;

    /// <summary>The number of the garden before this one; 0 for none.</summary>
    public static int LuaGetPreGardenId() => All.FirstOrDefault(static id => id == Service.CurrentSelectedGardenId - 1);

    /// <summary>The next garden of the story; 0 after the last.</summary>
    public static int LuaGetNextGardenId() => All.FirstOrDefault(static id => id > Service.CurrentSelectedGardenId);
}
