using System.Collections;
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;

/// <summary>Holds the panels of the interface below one canvas, and finds every window in them by its id.</summary>
public sealed partial class PanelService : Component
{
    public const string PanelRootPath = "Panels/";

    const int UiCamera = 1, HideCamera = 2, Root = 3;   // the children of the canvas template

    readonly Dictionary<string, Window> mPanelMap = [];
    readonly Dictionary<string, SceneObject> mPanelPrefabMap = [];
    Camera uiCamera = null!;
    SceneObject mPanelRoot = null!;

    /// <summary>Seconds for which a click on the interface still counts as recent. Taps on the world are ignored meanwhile: the same finger made them.</summary>
    public float Ui_Click_Count;

    /// <summary>Whether the player may click on the world.</summary>
    public bool CanClickFloor { get; set; } = true;

    /// <summary>The service, made when first asked for; null when the program ends.</summary>
    public static PanelService? Instance => Known.Service.OrNone() ?? Create();

    /// <summary>The service exists. Asking doesn't make it.</summary>
    public static bool Validate => Known.Service.Alive();

    /// <summary>The object that every panel lies under.</summary>
    public static SceneObject? PanelRoot => Known.Service.OrNone()?.mPanelRoot;

    public static Camera? GetUICamera() => Known.Service.OrNone()?.uiCamera;

    static State Known => PerWorld<State>.Current;

    static ResourceLoader Templates
    {
        get
        {
            if (ResourceService.Instance.GetResourceLoader(ResourceType.Panel) is null) ResourceService.Instance.Initialize();
            return ResourceService.Instance.GetResourceLoader(ResourceType.Panel)!;
        }
    }

    static PanelService? Create()
    {
        if (ResourceService.IsQuiting || ResourceService.Instance is null) return null;
        if (Templates.Load<SceneObject>(PanelRootPath + "Items/Canvas") is not { } template) return null;
        var canvas = template.Copy();
        canvas.Name = "Canvas";
        return canvas.Add<PanelService>();
    }

    protected override void OnCreate()
    {
        Object.Keep();
        uiCamera = Transform.Child(UiCamera).Get<Camera>()!;
        Transform.Child(HideCamera).Object.ActiveSelf = false;
        mPanelRoot = Transform.Child(Root).Object;
        mPanelRoot.Get<Canvas>()!.Camera = uiCamera;
        Known.Service = this;
    }

    protected override void OnStart() => CameraManager.GetIntance()?.AddCamera(uiCamera);

    protected override void OnEnable() => Screen.Resized += Tell;

    protected override void OnDisable() => Screen.Resized -= Tell;

    static void Tell() => LuaService.Instance.FireEvent("OnWindowResized");

    protected override void OnUpdate()
    {
        if (Ui_Click_Count > 0) Ui_Click_Count -= Time.Delta;
    }

    public void Init() => CanClickFloor = true;

    /// <summary>Brings a panel in, hidden. One of that name that is there already stays as it is.</summary>
    /// <param name="panelPath">The template's place below "Panels/".</param>
    /// <returns>The id of its root window; <see cref="Window.INVALID_ID"/> when there is no such template.</returns>
    public uint LoadPanel(string panelName, string panelPath, int order)
    {
        if (string.IsNullOrEmpty(panelName) || string.IsNullOrEmpty(panelPath))
        {
            VXDebug.LogError("LoadPanel参数错误！");
            return Window.INVALID_ID;
        }
        if (mPanelMap.GetValueOrDefault(panelName).OrNone() is { } loaded) return loaded.Id;

        var template = mPanelPrefabMap.GetValueOrDefault(panelPath) ?? Assets.LoadOutline<SceneObject>(Templates.GetConfigAssetName(PanelRootPath + panelPath));
        if (template is null)
        {
            VXDebug.LogErrorFormat("Resource目录{0}中不存在Panel:{1}，请确认！", PanelRootPath, panelPath);
            return Window.INVALID_ID;
        }
        var made = template.Copy(mPanelRoot.Transform);
        made.Layer = mPanelRoot.Layer;
        var window = AddWindow(made);
        (window.PanelId, window.PanelOrder) = (window.Id, order);
        made.GetOrAdd<Panel>().Init(order, uiCamera);
        mPanelMap[panelName] = window;
        return window.Id;
    }

    /// <summary>Removes the panel with the end of the frame; false when none of that name is loaded.</summary>
    public bool UnloadPanel(string panelName)
    {
        if (!mPanelMap.Remove(panelName, out var window) || !window.Alive()) return false;
        window.Object.Destroy();
        return true;
    }

    /// <summary>Loads templates ahead, together, so that their panels open at once later.</summary>
    /// <param name="paths">As <see cref="LoadPanel"/> will name them.</param>
    public void PreloadPanel(IList<string> paths) => StartRoutine(Preload(paths));

    IEnumerator Preload(IList<string> paths)
    {
        var load = Templates.LoadAsync<SceneObject>(paths);
        yield return load;
        for (var i = 0; i < paths.Count; i++)
            if (load.Result![i] is { } template) mPanelPrefabMap.TryAdd(paths[i], template);
    }

    /// <summary>Shows or hides a panel as a whole; any other window with its object.</summary>
    public void SetVisible(uint windowId, bool visible)
    {
        if (GetWindow(windowId) is not { } window) return;
        if (IsPanel(window)) window.Get<Panel>()?.SetVisible(visible);
        else window.Object.ActiveSelf = visible;
    }

    /// <summary>What was last asked for, whatever hides the objects above.</summary>
    public bool GetVisible(uint windowId)
    {
        if (GetWindow(windowId) is not { } window) return false;
        return IsPanel(window) ? window.Get<Panel>()?.GetVisible() ?? false : window.Object.ActiveSelf;
    }

    sealed class State
    {
        public PanelService? Service;
    }
}
