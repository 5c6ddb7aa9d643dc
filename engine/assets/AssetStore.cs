using System.Runtime.CompilerServices;

namespace Engine.Content;

/// <summary>The built content of one folder and what of it is in memory.</summary>
sealed class AssetStore
{
    readonly Manifest manifest;
    readonly AssetSlot?[] slots;

    public AssetStore(string folder)
    {
        Folder = folder;
        manifest = Manifest.Read(Path.Combine(folder, Manifest.FileName));
        ComponentTypes.UseIndex(Path.Combine(folder, ComponentTypes.IndexFile));
        slots = new AssetSlot?[manifest.Entries.Count];
    }

    public string Folder { get; }

    public AssetSlot Slot(int entry) => slots[entry] ??= new AssetSlot(this, manifest.Entries[entry]);

    public AssetSlot? Find(Type type, string address) => manifest.Find(type, address) is var entry and >= 0 ? Slot(entry) : null;

    public AssetSlot[] Labelled(Type type, string label) =>
    [
        .. Enumerable.Range(0, slots.Length)
            .Where(i => manifest.Entries[i].Label == label && type.IsAssignableFrom(manifest.Entries[i].Kind.Type))
            .Select(Slot),
    ];

    public AssetSlot? Holding(object asset) => Array.Find(slots, slot => slot?.Asset == asset);

    /// <summary>Lets go of every asset that nobody has loaded and nothing in the program holds.</summary>
    public int UnloadUnused()
    {
        var candidates = Release();
        GC.Collect();
        var gone = 0;
        foreach (var (slot, held) in candidates)
        {
            if (held.Target is { } asset) slot.Restore(asset);
            else gone++;
        }
        return gone;
    }

    /// <remarks>A method of its own, so that no local variable keeps an asset alive.</remarks>
    [MethodImpl(MethodImplOptions.NoInlining)]
    List<(AssetSlot Slot, WeakReference Held)> Release()
    {
        var released = new List<(AssetSlot, WeakReference)>();
        foreach (var slot in slots)
        {
            if (slot is not { Asset: { } asset, Users: 0 }) continue;
            released.Add((slot, new WeakReference(asset)));
            slot.Forget();
        }
        return released;
    }
}
