using System.Runtime.CompilerServices;
using Engine.Drawing;

namespace Engine.Content;

/// <summary>The built content of one folder and what of it is in memory.</summary>
sealed class AssetStore
{
    readonly Manifest manifest;
    readonly AssetSlot?[] slots;
    readonly ConditionalWeakTable<object, AssetSlot> holders = [];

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

    /// <summary>Lets <see cref="Holding"/> find the slot of an asset that has just been made.</summary>
    public void Note(object asset, AssetSlot slot) => holders.AddOrUpdate(asset, slot);

    public AssetSlot? Holding(object asset) => holders.TryGetValue(asset, out var slot) ? slot : null;

    /// <summary>Leaves every asset that nobody has loaded to those who hold it.</summary>
    public List<AssetSlot> LeaveUnused() => [.. slots.OfType<AssetSlot>().Where(static slot => slot.Leave())];

    /// <summary>The same with what was loaded long ago. Shapes that nobody has seen so far are read again when they are to be seen.</summary>
    public void LeaveOld()
    {
        foreach (var slot in slots)
        {
            slot?.Forget();
            (slot?.Asset as Mesh)?.Rest();
        }
        LeaveUnused();
    }

    /// <summary>Lets go of every asset that nobody has loaded and nothing in the program holds.</summary>
    public int UnloadUnused()
    {
        var left = LeaveUnused();
        GC.Collect();
        return left.Count(static slot => slot.Asset is null);
    }
}
