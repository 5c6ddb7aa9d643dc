using Nrbf;

/// <summary>
/// The files of the player who is logged on. What changes in one frame reaches the disk together or not at all, whenever the
/// program or the machine stops, and no frame waits for the disk.
/// </summary>
/// <remarks>
/// Changes go to one file first, the journal, and from there to the files themselves. A journal that is still there when the
/// folder is opened is carried out then. What can't be written stays in memory and is tried again.
/// </remarks>
public sealed class PlayerFiles
{
    const string JournalName = "changes";
    const double SecondsToRetry = 3;

    Dictionary<string, byte[]?> changes = [], underway = [];   // full path to content; null = delete
    Task writing = Task.CompletedTask;
    double retryTime;
    bool failed;

    public static PlayerFiles Current => PerWorld<PlayerFiles>.Current;

    /// <summary>What puts content on the disk; a test sets one that fails.</summary>
    public Disk Disk { get; set; } = new();

    /// <summary>With the slash at its end; empty before the first login.</summary>
    public string Folder { get; private set; } = "";

    /// <param name="path">With the slash at its end.</param>
    public void Open(string path)
    {
        if (Folder == path) return;   // what could not be written yet must not get lost
        if (!Save()) VXDebug.LogError($"[PlayerFiles]The last changes in {Folder} are lost: the disk took none of them.");
        (Folder, changes) = (path, ReadJournal(path));
        (retryTime, failed) = (0, false);
        Save();   // carries out the journal
    }

    /// <summary>What the file holds with all changes so far; null when there is none.</summary>
    public byte[]? Read(string path) =>
        changes.TryGetValue(path, out var content) || underway.TryGetValue(path, out content) ? content
        : File.Exists(path) ? File.ReadAllBytes(path) : null;

    public bool Has(string path) =>
        changes.TryGetValue(path, out var content) || underway.TryGetValue(path, out content) ? content is not null : File.Exists(path);

    public void Write(string path, byte[] content) => changes[path] = content;

    public void Delete(string path) => changes[path] = null;

    /// <summary>Deletes all files in a folder.</summary>
    public void Clear(string path)
    {
        var files = Directory.Exists(path) ? Directory.GetFiles(path) : [];
        foreach (var file in files.Concat(changes.Keys).Concat(underway.Keys).Where(file => file.StartsWith(path)).ToArray()) Delete(file);
    }

    /// <summary>Whether the disk has the file as it was last written.</summary>
    public bool IsSaved(string path) => !changes.ContainsKey(path) && !underway.ContainsKey(path);

    /// <summary>Called at the end of each frame.</summary>
    public void SaveSoon()
    {
        if (underway.Count > 0 && writing.IsCompleted) Finish();
        if (underway.Count == 0 && changes.Count > 0 && Time.RealNow >= retryTime) Begin();
    }

    /// <summary>Waits until the disk has everything; false when it does not take it.</summary>
    public bool Save()
    {
        if (underway.Count > 0) Finish();
        if (changes.Count == 0) return true;
        Begin();
        Finish();
        return changes.Count == 0;
    }

    void Begin()
    {
        (underway, changes) = (changes, underway);
        writing = Disk.Start(Store);
    }

    void Store()
    {
        var journal = Folder + JournalName;
        Disk.Write(journal, NrbfWriter.Write(new Journal { changes = underway.ToDictionary(change => Path.GetRelativePath(Folder, change.Key), static change => change.Value) }));
        foreach (var (path, content) in underway)
        {
            if (content is null) Disk.Delete(path);
            else Disk.Write(path, content);
        }
        Disk.Delete(journal);
    }

    void Finish()
    {
        try
        {
            writing.GetAwaiter().GetResult();
            failed = false;
        }
        catch (Exception failure)
        {
            foreach (var (path, content) in underway) changes.TryAdd(path, content);
            retryTime = Time.RealNow + SecondsToRetry;
            if (!failed) DataSyncFileSystem.TellFailure(Folder, failure);
            failed = true;
        }
        underway.Clear();
    }

    static Dictionary<string, byte[]?> ReadJournal(string folder)
    {
        var path = folder + JournalName;
        if (!File.Exists(path)) return [];
        try
        {
            return NrbfReader.Read<Journal>(File.ReadAllBytes(path)).changes.ToDictionary(change => Within(folder, change.Key), static change => change.Value);
        }
        catch (Exception failure)
        {
            VXDebug.LogError($"[PlayerFiles]The last changes can't be read from {path}: {failure}");
            SetAside(path);
            return [];
        }
    }

    static string Within(string folder, string name) => Path.GetFullPath(name, folder) is var path && path.StartsWith(Path.GetFullPath(folder))
        ? folder + name.Replace('\\', '/')
        : throw new InvalidDataException($"{name} lies outside.");

    /// <summary>Keeps a file that nobody can read for whoever wants to look into it.</summary>
    public static void SetAside(string path)
    {
        try
        {
            if (File.Exists(path)) File.Move(path, path + ".broken", overwrite: true);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            VXDebug.LogError($"[PlayerFiles]{path} can't be set aside: {failure.Message}");
        }
    }

    public sealed class Journal
    {
        public Dictionary<string, byte[]?> changes = [];
    }
}

/// <summary>The ways in which files change.</summary>
public class Disk
{
    /// <summary>Runs what uses the disk beside the game.</summary>
    public virtual Task Start(Action work) => Task.Run(work);

    public virtual void Write(string path, byte[] content) => SafeFile.Write(path, content);
    public virtual void Delete(string path) => SafeFile.Delete(path);
}
