using tbl;

/// <summary>All claims on one character, the one that counts first.</summary>
public sealed class LoadNPCStates(string name)
{
    readonly List<LoadNPCState> mStates = [];

    /// <summary>The character's name.</summary>
    public string customizedPrefabName => name;
    public TableTaskPrefab table = null!;
    public SceneObject? mTarget;

    /// <summary>Where the character was seen before a preview hid it; below 0 when none did.</summary>
    public int lastLayer = -1;

    public bool empty => mStates.Count == 0;
    public LoadNPCState? head => empty ? null : mStates[0];
    public SceneObject? target => empty ? null : mTarget.OrNone();

    /// <summary>Where the newest claim that knows a place wants the character.</summary>
    public System.Numerics.Vector3? position => mStates.Find(static state => state.position is not null)?.position;

    public LoadNPCState? Get(kNPCState type) => mStates.Find(state => state.state == type);

    public LoadNPCState Head(kNPCState type)
    {
        var state = new LoadNPCState(type, name);
        mStates.Insert(0, state);
        state.Enter();
        return state;
    }

    /// <summary>Makes the claim the first or the last.</summary>
    public void Move(LoadNPCState state, bool toHead)
    {
        mStates.Remove(state);
        mStates.Insert(toHead ? 0 : mStates.Count, state);
        state.Enter();
    }

    public void Remove(kNPCState type)
    {
        if (Get(type) is not { } state) return;
        state.Exit();
        mStates.Remove(state);
    }

    public void Clear()
    {
        foreach (var state in mStates) state.Exit();
        mStates.Clear();
    }

    /// <summary>Drops what only waited for a character to finish.</summary>
    public void WaitingToDelete()
    {
        foreach (var state in mStates.FindAll(static state => state.waitForDelete)) Remove(state.state);
    }
}
