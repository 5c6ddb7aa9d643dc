/// <summary>The sound of an object that tasks change: the one of the last of them that is done.</summary>
public sealed class NodePrefabObjectAudio : Component
{
    public sealed class PrefabObjectAudio : IAuthoredValue
    {
        /// <summary>0 for a sound that it has from the beginning.</summary>
        [Authored] public int taskId;

        /// <summary>A row of <see cref="tbl.AudioEventBase"/>.</summary>
        [Authored] public int audioId;
    }

    PrefabObjectAudio? current;

    /// <summary>Where the sound comes from.</summary>
    [Authored(Required = true)] public SceneObject? audioGameObject;

    /// <summary>In the order of the tasks.</summary>
    [Authored] public List<PrefabObjectAudio> audios = [];

    protected override void OnEnable()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnTaskCinematicCompleted, Refresh);
        Refresh(null);
    }

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.OnTaskCinematicCompleted, Refresh);

    void Refresh(GameEventArgs? args)
    {
        if (audios.FindLast(static sound => sound.taskId == 0 || TaskService.Instance.taskInfos.IsTaskComplete(sound.taskId)) is not { } sound || sound == current) return;
        current = sound;
        audioGameObject!.GetOrAdd<AudioComponent>().PlayAudio(sound.audioId, forcePlay: false);
    }
}
