using System.Collections;
using Core;
using QmCore.Data;
using QmNativeCore;
using Vxf.UI;

/// <summary>Brings the program up from its first scene, step by step, then gives way to the hall.</summary>
public sealed class UpdateMgr : Component
{
    const string LOGTAG = "[Update] ";

    [Authored] public string sceneNameOnFinish = "Hall";

    /// <summary>What moves on the boot screen, one after the other. It takes the place of the panel.</summary>
    [Authored] public List<Tweener> Tweens = [];

    [Authored] public SceneObject? updatePanel;

    protected override void OnCreate()
    {
        if (Tweens.Count > 0) updatePanel?.ActiveSelf = false;
    }

    protected override void OnStart()
    {
        Time.IsHurried = true;   // until the first place is there
        StartRoutine(Run());
    }

    IEnumerator Run()
    {
        SceneLoad? hall = null;
        try
        {
            yield return Preload();
            yield return hall = Scenes.Load(sceneNameOnFinish);
        }
        finally
        {
            if (hall?.Result is null) FailedStart.Answer("scenes/" + sceneNameOnFinish);
        }
        Destroy();
    }

    static IEnumerator Preload()
    {
        Platform.Instance.Init();
        GameQualityLevel.Instance.Init();
        ResourceService.Instance.Initialize();
        yield return ResourceService.Instance.PreloadResources();

        SoundEngineAudioService.Instance.Init();
        QmTableConst.InitLoader(NativeCoreImport.Loader);
        EventService.Instance.Init();
        yield return ResourceService.Instance.UnloadUnusedAssets();
        yield return Wait.FrameEnd;
    }

    /// <summary>Plays the boot screen's tweens; each begins just before the one before it has ended.</summary>
    public IEnumerator PlayTween()
    {
        const float overlap = 0.01f;
        foreach (var tween in Tweens)
        {
            tween.PlayForward();
            yield return Wait.Seconds(tween.duration + tween.delay - overlap);
        }
    }

    /// <summary>Puts a packed archive that came with the program where the file service looks for it; one that is there stays.</summary>
    public static IEnumerator LoadResourceCorotine(string filePath)
    {
        Log("LoadResourceCorotine " + filePath);
        var target = Path.Combine(Folders.Persistent, "vfs", filePath);
        if (File.Exists(target)) yield break;
        Log("LoadResourceCorotine src path " + Path.Combine(Folders.Streaming, "vfs", filePath));
        yield return FileLoaderHelper.LoadFromStreamAssetsAsyc("vfs/" + filePath, content =>
        {
            if (content is not null) SafeFile.Write(target, content);
        });
    }

    public static void Log(string text) => VXDebug.Log(LOGTAG + text);

    public static void LogError(string text) => VXDebug.LogError(LOGTAG + text);
}
