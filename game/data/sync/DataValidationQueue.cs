using Google.Protobuf;
using Protocol;

/// <summary>The requests that the server has not confirmed yet, oldest first. They are numbered without a gap and never change.</summary>
/// <remarks>Each has a file of its own; this class's file is the index: the last number given out, and the numbers that wait.</remarks>
public sealed class DataValidationQueue : IDataSerialize
{
    const string FileName = "validation_";

    readonly List<DataValidation> mQueue = [];
    int mCurrentIndex;   // those before it are confirmed and leave at the end of the cycle

    /// <summary>The last number given out. It stays when the queue empties.</summary>
    public long syncId;

    public int Count => mQueue.Count;
    public int index => mCurrentIndex;
    public bool IsFull => Count == ushort.MaxValue;   // more the index can't count

    /// <summary>The request that the server is to confirm next.</summary>
    public DataValidation? current => mCurrentIndex < Count ? mQueue[mCurrentIndex] : null;

    /// <summary>What the server doesn't know yet.</summary>
    public IEnumerable<DataValidation> Waiting => mQueue.Skip(mCurrentIndex);

    public long firstId => Count == 0 ? -1 : mQueue[0].id;
    public long lastId => Count == 0 ? -1 : mQueue[^1].id;

    /// <summary>The last request that the server has confirmed.</summary>
    public long confirmedId => Count == 0 ? syncId : firstId - 1;

    public void Add(DataValidation entry)
    {
        entry.bytes = entry.data?.ToByteArray();
        mQueue.Add(entry);
        PlayerFiles.Current.Write(PathOf(entry.id), DataSyncFileSystem.ToBytes(entry));
    }

    public DataValidation? Find(long id) => mQueue.Find(entry => entry.id == id);

    /// <summary>Goes on to the next request; false when there is none.</summary>
    public bool MoveNext() => ++mCurrentIndex < Count;

    /// <summary>Drops what is confirmed. The files go once the queue is empty, and not while the player is busy with a level.</summary>
    /// <returns>The last one that was confirmed.</returns>
    public DataValidation? Remove()
    {
        var last = mQueue.ElementAtOrDefault(mCurrentIndex - 1);
        mQueue.RemoveRange(0, Math.Min(mCurrentIndex, Count));
        mCurrentIndex = 0;
        if (Count == 0 && !(LevelManager.IsCreated && LevelManager.Instance.IsInBattle())) DeleteValidationFiles();
        return last;
    }

    public void Reset()
    {
        mQueue.Clear();
        (syncId, mCurrentIndex) = (0, 0);
        DeleteValidationFiles();
    }

    public void Serialize(Stream file)
    {
        var to = new BinaryWriter(file);
        to.Write(syncId);
        to.Write((ushort)Count);
        foreach (var entry in mQueue) to.Write(entry.id);
    }

    public void Deserialize(Stream file)
    {
        var from = new BinaryReader(file);
        syncId = from.ReadInt64();
        for (var left = from.ReadUInt16(); left > 0; left--) mQueue.Add(new DataValidation { id = from.ReadInt64() });
    }

    /// <summary>The index is lost. Whatever has a file may still wait; the server takes nothing twice.</summary>
    /// <param name="lastKnown">The last number that was given out, if that is known.</param>
    public void Recover(long lastKnown)
    {
        var folder = DataSyncController.LOCAL_DATA_VALIDATIONS_ROOT;
        foreach (var file in Directory.Exists(folder) ? Directory.GetFiles(folder, FileName + '*') : [])
            if (long.TryParse(Path.GetFileName(file)[FileName.Length..], out var id)) mQueue.Add(new DataValidation { id = id });
        mQueue.Sort(static (one, other) => one.id.CompareTo(other.id));
        if (lastId < lastKnown) mQueue.Clear();   // nothing waited, and the files have not been deleted yet
        syncId = Math.Max(lastKnown, lastId);
    }

    /// <summary>Fetches the requests that the index names.</summary>
    /// <returns>How many have no file.</returns>
    /// <exception cref="Exception">A file can't be read, or holds a request that nobody knows.</exception>
    public int OnLoad()
    {
        var missing = 0;
        for (var i = 0; i < Count; i++)
        {
            if (PlayerFiles.Current.Read(PathOf(mQueue[i].id)) is not { } content) missing++;
            else mQueue[i] = WithMessage(DataSyncFileSystem.FromBytes<DataValidation>(content), mQueue[i].id);
        }
        return missing;
    }

    static DataValidation WithMessage(DataValidation entry, long id)
    {
        if (entry.id != id) throw new InvalidDataException($"The file of request {id} holds {entry.id}.");
        entry.data = NetProtobuffProtocalAdapter.CsMap[entry.cmd]();
        if (entry.bytes is not null) entry.data.MergeFrom(entry.bytes);
        return entry;
    }

    public static string PathOf(long id) => DataSyncController.LOCAL_DATA_VALIDATIONS_ROOT + FileName + id;

    static void DeleteValidationFiles() => PlayerFiles.Current.Clear(DataSyncController.LOCAL_DATA_VALIDATIONS_ROOT);

    public override string ToString() => $"{syncId}: {string.Join(',', mQueue.Select(static entry => entry.id))}";
}
