using Pb;

/// <summary>A record of the player: one object in one file.</summary>
public abstract class DataLogicBase(kDataLogicTag tag)
{
    public readonly kDataLogicTag tag = tag;

    protected string mDataPath = "";
    protected bool mDirty;

    /// <summary>Whether there is a player to whom the data belongs.</summary>
    public bool loaded { get; set; }

    /// <summary>Whether the record waits to be written.</summary>
    public bool dirty => mDirty;

    public bool HasFile => PlayerFiles.Current.Has(mDataPath);

    /// <summary>The file has gone, or nobody can read it: only the server still knows.</summary>
    public bool IsLost { get; internal set; }

    /// <summary>Starts anew with fresh data.</summary>
    public abstract void Reset();

    /// <param name="rootPath">The player's folder, with the slash at its end.</param>
    public abstract void Load(string rootPath);

    /// <summary>Marks the record: it is written at the end of the frame. Before the first login it does nothing.</summary>
    public virtual void Save()
    {
        if (loaded) mDirty = true;
    }

    /// <summary>Writes the record, together with all others that the frame has changed.</summary>
    public abstract void DoSave();

    /// <summary>Asks the server for its data, at a login that takes it.</summary>
    public virtual void Pull() { }

    /// <summary>Adds its data for a server that has lost it: what <see cref="Pull"/> would bring back.</summary>
    public virtual void Upload(GamePlayerUploadReq player) { }
}

/// <inheritdoc/>
/// <remarks>Owners change <see cref="Data"/> in place and then call <see cref="DataLogicBase.Save"/>. Each load replaces it: keep the record, not its data.</remarks>
public abstract class DataLogic<T>(kDataLogicTag tag) : DataLogicBase(tag) where T : class, new()
{
    protected T data = new();

    public T Data => data;

    public override void Reset() => data = new T();

    public override void Load(string rootPath)
    {
        mDataPath = rootPath + tag + ".dat";
        IsLost = !DataSyncFileSystem.TryRead(mDataPath, out data);
        loaded = true;
    }

    public override void DoSave()
    {
        PlayerFiles.Current.Write(mDataPath, DataSyncFileSystem.ToBytes(data));
        mDirty = false;
    }
}
