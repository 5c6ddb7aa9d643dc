using QmCore.Data;
using tbl;

/// <summary>What a garden has, or who lives there, since a task was done, perhaps one of another garden.</summary>
public sealed class SinceTask : Component
{
    [Authored(Required = true), RowOf(typeof(TableTask))] public int Task { get; set; }

    protected override void OnCreate() => Object.ActiveSelf = WorldSurroundings.Current.IsTaskComplete(Task);
}
