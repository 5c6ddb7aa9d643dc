/// <summary>Makes effects out of their templates and destroys them.</summary>
public sealed class GameEffectService : Singleton<GameEffectService>
{
    static ResourceLoader Templates => ResourceService.Instance.GetResourceLoader(ResourceType.Effect)!;

    /// <summary>An effect that is still to be attached; null where the template is missing or is none.</summary>
    public GameEffect? CreateEffect(string path)
    {
        if (Templates.Instantiate(path) is not { } made) return null;
        if (made.Get<GameEffect>() is not { } effect)
        {
            made.Destroy();
            VXDebug.LogErrorFormat("Effect:{0}中没有GameEffect组件，请确认！", path);
            return null;
        }
        made.Transform.SetParent(Transform);
        effect.path = path;
        return effect;
    }

    public void DestroyEffect(GameEffect? effect) => effect.OrNone()?.Object.Destroy();

    /// <summary>Loads a template, so that its first effect appears without a wait.</summary>
    public void PreloadAsset(string path) => Templates.Load<SceneObject>(path);

    public void UnloadAllAssets() => Templates.UnloadAll(false);
}
