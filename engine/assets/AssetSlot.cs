namespace Engine.Content;

/// <summary>An asset of the manifest on its way into memory: read on a worker thread, made on the main thread unless it refers to nothing.</summary>
sealed class AssetSlot(AssetStore store, AssetEntry entry) : ContentFile(entry.Path)
{
    object? asset;
    WeakReference? left;
    bool isWanted;   // loaded since the last look

    public override string Location => System.IO.Path.Combine(store.Folder, entry.File);
    public override string Details => entry.Details;
    public object? Asset => asset ?? left?.Target;

    /// <summary>What reads the file, from the begin until the asset is made.</summary>
    public Task<object>? Reading { get; private set; }

    /// <summary>How many have loaded it and not released it.</summary>
    public int Users { get; set; }

    /// <summary>Starts to read the file and those of all that the asset refers to. What is missing joins the list: first what others refer to.</summary>
    public void Begin(List<AssetSlot> missing)
    {
        asset = Asset;   // what was left to others stays now until it is asked for
        if (asset is not null and not SceneFile) return;   // a scene only names what it refers to, and that may be gone
        if (asset is null) Reading ??= Task.Run(Read);
        foreach (var need in entry.Needs) store.Slot(need).Begin(missing);
        if (asset is null) missing.Add(this);
    }

    /// <summary>What the file says, or the whole asset where any thread can make it.</summary>
    object Read()
    {
        var read = entry.Kind.Read(this);
        return IsMadeAnywhere ? entry.Kind.Build!(this, read) : read;
    }

    bool IsMadeAnywhere => entry is { Kind.IsPlain: true, Needs.Length: 0 };

    /// <summary>The asset, waited for if need be; none when it can't be read.</summary>
    public object? Finish()
    {
        if (Asset is { } still) return asset = still;
        if (Reading is null && Needs.Any(static need => need.Asset is null)) Begin([]);   // so that they are read side by side
        try
        {
            foreach (var need in entry.Needs) store.Slot(need).Finish();
            var read = Reading?.GetAwaiter().GetResult() ?? Read();
            var made = IsMadeAnywhere ? read : entry.Kind.Build?.Invoke(this, read) ?? read;
            store.Note(made, this);
            return asset = made;
        }
        catch (Exception failure)
        {
            Log.Error($"The {entry.Kind.Name} \"{Path}\" can't be loaded. {failure}");
            ContentUpdates.Blame(Path);
            return null;
        }
        finally
        {
            Reading = null;
        }
    }

    /// <summary>Makes the pictures that it refers to before their files are read.</summary>
    public void Outline()
    {
        if (Asset is not null) return;
        foreach (var need in Needs) need.Outline();
        if (entry.Kind.Outline is not { } make || make(this, Reading ??= Task.Run(Read)) is not { } outline) return;
        store.Note(asset = outline, this);
        Reading = null;
    }

    /// <summary>It and all that it refers to, near and far.</summary>
    public HashSet<AssetSlot> WithNeeds()
    {
        var all = new HashSet<AssetSlot>();
        Add(this);
        return all;

        void Add(AssetSlot slot)
        {
            if (!all.Add(slot)) return;
            foreach (var need in slot.Needs) Add(need);
        }
    }

    IEnumerable<AssetSlot> Needs => entry.Needs.Select(store.Slot);

    /// <summary>Finishes it for somebody who will release it.</summary>
    public object? Use()
    {
        var asset = Finish();
        if (asset is not null) Users++;
        isWanted = true;
        return asset;
    }

    /// <summary>Counts as released when nobody has loaded it since the last call.</summary>
    public void Forget()
    {
        if (!isWanted) Users = 0;
        isWanted = false;
    }

    /// <summary>Leaves the asset to those who hold it; tells whether there was one to leave.</summary>
    public bool Leave()
    {
        if (Asset is not { } still || Users > 0) return false;
        (asset, left) = (null, new WeakReference(still));
        return true;
    }

    public override object? Refer(Type type, string address, int line) => store.Find(type, address)?.Finish();
}
