namespace Engine.Content;

/// <summary>Everything that content files became: pictures, templates, sounds, tables. Asked for by address or label.</summary>
/// <remarks>
/// An address is any trailing part of an asset's path, in any letter case, with or without an ending. The type tells apart what
/// shares a name; asking for the wrong type gives none. What was loaded stays as long as anything in the program holds it. Without that it
/// goes with <see cref="UnloadUnused"/> once it is released as often as it was loaded, or with a later change of place (<see cref="LeaveOld"/>).
/// </remarks>
public static class Assets
{
    static readonly Lock opening = new();
    static AssetStore? store;

    /// <summary>Lets loads end with the next frame however long they take, so that tests run the same each time.</summary>
    public static bool Steady { get; set; }

    static AssetStore Store
    {
        get
        {
            lock (opening)   // files are asked for while the window still opens
            {
                if (store is null && !OpenNewer()) Open(OwnFolder);
                return store!;
            }
        }
    }

    /// <summary>Where the built content lies.</summary>
    public static string Folder => Store.Folder;

    /// <summary>Uses the built content of another folder.</summary>
    public static void Open(string folder)
    {
        store = new AssetStore(folder);
        World.Renewed -= Close;
        World.Renewed += Close;   // in a static constructor it would cost each generic call here its precompiled code
    }

    static void Close() => store = null;

    /// <summary>Opens what was downloaded, if there is any that can be opened.</summary>
    static bool OpenNewer()
    {
        if (ContentUpdates.Find(OwnFolder) is not { } newer) return false;
        try
        {
            Open(newer);
            return true;
        }
        catch (Exception failure)
        {
            ContentUpdates.Drop(newer, failure.Message);
            return false;
        }
    }

    /// <summary>The asset, waited for; none when there is none of that type and address.</summary>
    public static T? Load<T>(string address) where T : class => (T?)Store.Find(typeof(T), address)?.Use();

    /// <summary>The same without a wait for pictures: what nobody has read yet appears a few frames later, whoever shows it.</summary>
    public static T? LoadOutline<T>(string address) where T : class
    {
        var slot = Store.Find(typeof(T), address);
        slot?.Outline();
        return (T?)slot?.Use();
    }

    public static Operation<T?> LoadAsync<T>(string address) where T : class =>
        new AssetLoad<T?>([Store.Find(typeof(T), address)], static assets => (T?)assets[0]);

    /// <summary>Answers by position, with none for what is missing.</summary>
    public static Operation<T?[]> LoadAsync<T>(IEnumerable<string> addresses) where T : class =>
        new AssetLoad<T?[]>([.. addresses.Select(static address => Store.Find(typeof(T), address))], All<T?>);

    /// <summary>Every asset of the type that carries the label.</summary>
    public static Operation<T[]> LoadLabel<T>(string label) where T : class =>
        new AssetLoad<T[]>(Store.Labelled(typeof(T), label), static assets => [.. assets.OfType<T>()]);

    /// <summary>Lets other threads read the files of things that will soon be asked for, and of all that they refer to.</summary>
    public static void ReadAhead<T>(params ReadOnlySpan<string> addresses) where T : class
    {
        foreach (var address in addresses) Store.Find(typeof(T), address)?.Begin([]);
    }

    /// <summary>Loads things with all that they refer to, and brings their pictures onto the graphics card little by little: nothing is left that would hold up the frame that shows them first. They stay for the next place, not longer.</summary>
    public static async Task Prepare<T>(params string[] addresses) where T : class
    {
        await LoadAsync<T>(addresses);
        AssetSlot[] slots = [.. addresses.Select(static address => Store.Find(typeof(T), address)).OfType<AssetSlot>()];
        foreach (var slot in slots) slot.Users = Math.Max(slot.Users - 1, 0);
        foreach (var slot in slots.SelectMany(static slot => slot.WithNeeds()).Distinct())
            while (slot.Asset is Drawing.Texture picture && picture.Prepare())
            {
                if (picture.IsResting || !Frames.HaveTime) await Frames.Next;
            }
    }

    /// <summary>Takes one load back.</summary>
    public static void Release(object asset)
    {
        if (Store.Holding(asset) is { Users: > 0 } slot) slot.Users--;
    }

    /// <summary>Takes one load back of something that was needed for a moment: it and all that it refers to are left at once to those who hold them, and the rest goes with the next garbage collection.</summary>
    public static void Leave(object asset)
    {
        Release(asset);
        if (Store.Holding(asset) is not { } slot) return;
        foreach (var needed in slot.WithNeeds()) needed.Leave();
    }

    /// <summary>Lets go of all that is released and that nothing in the program holds; tells how many assets went.</summary>
    public static int UnloadUnused() => Store.UnloadUnused();

    /// <summary>For every change of place: what nothing in the program holds goes with the next garbage collection, unless it was loaded since the last change. Nobody has to release it.</summary>
    public static void LeaveOld() => Store.LeaveOld();

    /// <summary>Whether there is an asset of that type and address; it is not loaded.</summary>
    public static bool Has<T>(string address) where T : class => Store.Find(typeof(T), address) is not null;

    /// <summary>Whether it came from here, and so belongs to everybody.</summary>
    public static bool Owns(object thing) => Store.Holding(thing) is not null;

    static T[] All<T>(object?[] assets) => [.. assets.Select(static asset => (T)asset!)];

    /// <summary>A published program has its content beside it; one that was just built knows where the build put it.</summary>
    internal static string OwnFolder
    {
        get
        {
            var beside = Path.Combine(Folders.Program, "content");
            if (File.Exists(Path.Combine(beside, Manifest.FileName))) return beside;
            return ContentSources.Built ?? throw new CannotRunException(ContentSources.AreKnown
                ? "There is no built content. A build writes it unless content/ has mistakes."
                : "Most of the game is missing here. If it came in a ZIP file, unpack the whole file first. Then start the game in the new folder.");
        }
    }
}
