using Core;
using Engine.Content;

/// <summary>Fetches newer content while the game runs. All of it is there and checked before anything changes, and it counts from the next start on.</summary>
public sealed class CheckUpdateAndDownload
{
    const float Growth = 1.1f;   // the progress is told when it is a tenth more than last time

    ContentCatalogue catalogue = null!;
    byte[] catalogueText = [];
    Action<float> sliderProgressAct = static _ => { };
    Action<bool> completeAct = static _ => { };
    bool isUpdating;

    public static CheckUpdateAndDownload instance => PerWorld<CheckUpdateAndDownload>.Current;

    /// <summary>How much of the download is done, from 0 to 1, as it was last told.</summary>
    public float progress { get; private set; }

    /// <summary>Whoever asks again while an update runs is told of that one, in place of the one before.</summary>
    /// <param name="complete">Always called: with true when the content is current, or will be with the next start.</param>
    public async void StartUpdate(Action<float> progressAct, Action<bool> complete)
    {
        (sliderProgressAct, completeAct) = (progressAct, complete);
        if (isUpdating) return;
        isUpdating = true;
        var isCurrent = false;
        try
        {
            var keys = await GetUpdateObjs();
            if (keys.Count > 0)
            {
                VXDebug.Log("更新内容：" + GetUpdateSize(keys) / 1024);
                await Downloads(keys);
            }
            isCurrent = true;
        }
        catch (Exception failure)
        {
            VXDebug.LogError($"[CheckUpdateAndDownload]The content stays as it is: {failure.Message}");
        }
        isUpdating = false;
        completeAct(isCurrent);
    }

    /// <summary>The files that are new or different; none when the content is current, or has failed here.</summary>
    public async Task<HashSet<string>> GetUpdateObjs()
    {
        catalogueText = await Fetch(ContentCatalogue.FileName);
        var signature = await Fetch(ContentCatalogue.SignatureName);
        catalogue = ContentCatalogue.Read(catalogueText, signature, GameConfig.Setting("ContentKey"));
        var folder = Assets.Folder;
        if (catalogue.Program != LoginModule.GetVersion() || catalogue.Number <= ContentCatalogue.NumberOf(folder) || ContentUpdates.WasDropped(Fresh)) return [];
        return await Task.Run(() => catalogue.Files.Where(file => !IsSame(Path.Combine(folder, file.Key), file.Value.Hash)).Select(static file => file.Key).ToHashSet());
    }

    /// <summary>The folder of the catalogue's content.</summary>
    string Fresh => Path.Combine(ContentUpdates.Root, catalogue.Number.ToString());

    static bool IsSame(string file, string hash) => File.Exists(file) && ContentCatalogue.Hash(File.ReadAllBytes(file)) == hash;

    /// <summary>In bytes.</summary>
    public long GetUpdateSize(IEnumerable<string> keys) => keys.Sum(key => catalogue.Files[key].Length);

    /// <summary>Brings the files into a folder of their own, together with those that stay, and lets it count.</summary>
    public async Task Downloads(HashSet<string> keys)
    {
        var (current, fresh) = (Assets.Folder, Fresh);
        var (size, done) = ((float)GetUpdateSize(keys), 0L);
        progress = 0;
        foreach (var path in keys)
        {
            var content = await Fetch(path);
            await Task.Run(() => Keep(path, content));
            Tell((done += catalogue.Files[path].Length) / size);
        }
        await Task.Run(() =>
        {
            foreach (var path in catalogue.Files.Keys.Except(keys)) Keep(path, File.ReadAllBytes(Path.Combine(current, path)));
            SafeFile.Write(Path.Combine(fresh, ContentCatalogue.FileName), catalogueText);
            ContentUpdates.Choose(fresh);
            foreach (var old in Directory.GetDirectories(ContentUpdates.Root))
                if (old != fresh && old != current) Directory.Delete(old, recursive: true);
        });

        void Keep(string path, byte[] content)
        {
            if (ContentCatalogue.Hash(content) != catalogue.Files[path].Hash) throw new InvalidDataException($"{path} is not what the catalogue says.");
            SafeFile.Write(Path.Combine(fresh, path), content);
        }
    }

    void Tell(float part)
    {
        if (part <= progress * Growth) return;
        progress = part;
        sliderProgressAct(part);
    }

    static async Task<byte[]> Fetch(string path)
    {
        var answer = await Http.Get(LoginModule.InternalIdTransformFunc(path));
        return answer.IsOk ? answer.Bytes : throw new IOException($"{path} can't be fetched: {answer.Status} {answer.Error}");
    }
}
