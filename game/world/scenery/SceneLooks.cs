using Engine.Drawing;

/// <summary>Shows another picture in the background that its camera brings along, when the story or a scene names one.</summary>
public sealed class CameraSkyBG : Component
{
    const string PictureName = "_BaseMap";

    Material? skyMT;

    /// <summary>The background.</summary>
    [Authored] public MeshRenderer? bg;

    protected override void OnStart() => GameEventManager.Instance.RegisterEvent(GameEventDefine.ChangeCameraSkyBG, OnChange);

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.ChangeCameraSkyBG, OnChange);

    void OnChange(GameEventArgs? args)
    {
        if (bg.Alive() && args is GameEventDefine.OnChangeCameraBG { bgName: var name }) StartRoutine(Show(name));
    }

    System.Collections.IEnumerator Show(string name)
    {
        var load = ResourceService.Instance.GetResourceLoader(ResourceType.Texture)!.LoadAsync<Texture>(name);
        yield return load;
        if (load.Result is not { } picture)
        {
            VXDebug.LogError(name + " is null");
            yield break;
        }
        bg!.Material = skyMT ??= bg.Material.Copy();   // others may be made of the same
        skyMT.Set(PictureName, picture);
    }
}

/// <summary>A scene's own picture for <see cref="CameraSkyBG"/>.</summary>
public sealed class CameraSkyBgChange : Component
{
    [Authored(Required = true)] public string skyBG = "";

    protected override void OnStart() => GameEventManager.Instance.RaiseEvent(GameEventDefine.ChangeCameraSkyBG, new GameEventDefine.OnChangeCameraBG { bgName = skyBG });
}

/// <summary>The sky of a scene, for cameras without their own.</summary>
public sealed class SkyBox : Component
{
    [Authored] public Material? skybox;

    protected override void OnCreate()
    {
        if (skybox is not null) Atmosphere.CommonSky = skybox;
    }
}

/// <summary>Whether a scene has haze over what is far away.</summary>
public sealed class Fog : Component
{
    [Authored] public bool enableFog = true;

    protected override void OnCreate() => Atmosphere.HasFog = enableFog;
}

/// <summary>The picture of light that shiny things in a scene reflect.</summary>
public sealed class MatCupSceneData : Component
{
    [Authored] public Texture? MatcupTex;

    protected override void OnEnable() => SetMatcapTex();

    public void SetMatcapTex()
    {
        if (MatcupTex is not null) Material.Common.Set("_MatcapTex", MatcupTex);
    }
}
