using System.Numerics;
using Engine.Ui;
using static WindowParts;

/// <summary>An element that shows a model, which the player turns by dragging.</summary>
public sealed class UIPreviewAsset : Component, IDrag
{
    /// <summary>Stands in the scene and holds the model.</summary>
    [Authored] public GameAssetHolder? AssetHolder;
    [Authored] public string ModelPath = "";
    [Authored] public float RotateSpeed = 1;
    [Authored] public bool LoadOnEnable;

    protected override void OnEnable()
    {
        if (LoadOnEnable) Load();
    }

    protected override void OnDisable() => Unload();

    public void Load(string modelPath)
    {
        ModelPath = modelPath;
        Load();
    }

    /// <summary>While the element is hidden nothing is loaded.</summary>
    public void Load()
    {
        if (IsRunning) AssetHolder?.Load(ModelPath);
    }

    public void Unload() => AssetHolder.OrNone()?.Unload();

    public void OnDrag(PointerEvent pointer) => AssetHolder?.Rotate(-RotateSpeed * pointer.Delta.X);
}

/// <summary>Models on the interface for scripts.</summary>
public static class UIPreviewAssetExport
{
    public static void Load(uint windowId, string modelPath) => On<UIPreviewAsset>(windowId)?.Load(modelPath);
    public static void Unload(uint windowId) => On<UIPreviewAsset>(windowId)?.Unload();

    /// <summary>Whether the element hears "OnLoaded" when its model stands.</summary>
    public static void SetOnLoadedReceiver(uint windowId, bool setValue)
    {
        if (On<UIPreviewAsset>(windowId) is { } preview) preview.AssetHolder?.SetOnLoadedReceiver(setValue ? preview.Object : null);
    }

    public static void SetAssetOffset(uint windowId, float offsetX, float offsetY, float offsetZ) =>
        On<UIPreviewAsset>(windowId)?.AssetHolder?.AssetOffset = new Vector3(offsetX, offsetY, offsetZ);

    public static void SetAssetScale(uint windowId, float value) => On<UIPreviewAsset>(windowId)?.AssetHolder?.AssetScale = value;
    public static void SetAssetYAngle(uint windowId, float value) => On<UIPreviewAsset>(windowId)?.AssetHolder?.AssetYAngle = value;

    /// <summary>Models on the interface stand still.</summary>
    public static void PlayAssetSequence(uint windowId, string sequencePath, bool onlyIfStopped) { }
    public static void StopAssetSequence(uint windowId) { }
}
