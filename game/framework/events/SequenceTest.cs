/// <summary>Plays the cinematic of a task, for those who make it.</summary>
public sealed class SequenceTest : Component
{
    const int Purpose = 4;

    [Authored] public int taskID = 1010001;

    public void PlayCinematic() => LuaService.Instance.FireEvent("PlayCinematicWithPurpose", taskID, Purpose);
}
