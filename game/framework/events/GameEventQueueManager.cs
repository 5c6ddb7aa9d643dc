/// <summary>Something that is to be shown to the player when its turn comes.</summary>
public abstract class GameEventQueueDataBase
{
    public abstract void Execute();
}

/// <summary>Shows one thing a frame, in order; scripts hold the queue while the player must not be interrupted.</summary>
public sealed class GameEventQueueManager : Singleton<GameEventQueueManager>
{
    readonly Queue<GameEventQueueDataBase> queue = [];

    public bool isBlock { get; set; }

    public void AddEventQueue(GameEventQueueDataBase data) => queue.Enqueue(data);

    protected override void OnUpdate()
    {
        if (!isBlock && queue.TryDequeue(out var next)) next.Execute();
    }
}

public static class GameEventQueueManagerExport
{
    public static void SetBlock(bool isBlock) => GameEventQueueManager.Instance.isBlock = isBlock;
}

/// <summary>The player's popularity has changed.</summary>
public sealed class GameEventQueueDataPopularity(int add, int level, int showItemid, int showItemNum) : GameEventQueueDataBase
{
    public override void Execute() => LuaService.Instance.FireEvent("OnShowPopularityItem", add, level, showItemid, showItemNum);
}
