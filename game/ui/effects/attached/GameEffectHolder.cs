using System.Numerics;

/// <summary>Holds the effects of a thing in named layers, which come and go as one.</summary>
/// <remarks>Where a prefix is asked for, an empty one means all layers.</remarks>
public sealed class GameEffectHolder : Component
{
    readonly Dictionary<string, GameEffectLayer> mEffectLayers = [];
    GameAttachable? mAttachable;
    bool isReady;

    /// <summary>Attaches an effect as its template says.</summary>
    public GameEffect? Attach(string path, string layer) => Attach(path, layer, "", GameEffect.AttachMode.NONE);

    /// <summary>Attaches an effect to a point; an empty one is that of the template.</summary>
    /// <param name="offset">Seen from the point.</param>
    public GameEffect? Attach(string path, string layer, string attachPoint, GameEffect.AttachMode mode, Vector3 offset = default)
    {
        if (!isReady || GameEffectService.Instance.CreateEffect(path) is not { } effect) return null;
        if (attachPoint != "") effect.attachPoint = attachPoint;
        if (mode != GameEffect.AttachMode.NONE) effect.attachMode = mode;
        return Attach(effect, layer, offset, Quaternion.Identity);
    }

    /// <summary>Puts an effect somewhere in the world; it only belongs to the thing.</summary>
    public GameEffect? Attach(string path, string layer, Vector3 position, Quaternion rotation)
    {
        if (!isReady || GameEffectService.Instance.CreateEffect(path) is not { } effect) return null;
        effect.attachPoint = "";
        return Attach(effect, layer, position, rotation);
    }

    public GameEffect? Attach(GameEffect? effect, string layer, Vector3 position, Quaternion rotation)
    {
        if (effect is null || !isReady) return null;
        GameObjectUtility.SetLayerRecursively(effect.Object, Object.Layer);
        if (!mEffectLayers.TryGetValue(layer, out var group)) mEffectLayers[layer] = group = new GameEffectLayer(this);
        group.Attach(effect, position, rotation);
        return effect;
    }

    /// <summary>Ends the effects of one layer.</summary>
    public void Detach(string layer)
    {
        if (mEffectLayers.Remove(layer, out var group)) group.DetachAll();
    }

    public void DetachSome(string prefix)
    {
        foreach (var layer in mEffectLayers.Keys.ToArray())
            if (layer.StartsWith(prefix, StringComparison.Ordinal)) Detach(layer);
    }

    public void DetachAll() => DetachSome("");

    public List<GameEffect> Find(string layer) => mEffectLayers.TryGetValue(layer, out var group) ? [.. group.GameEffects] : [];

    public List<GameEffect> FindSome(string prefix) =>
        [.. mEffectLayers.Where(layer => layer.Key.StartsWith(prefix, StringComparison.Ordinal)).SelectMany(static layer => layer.Value.GameEffects)];

    public Transform? FindAttachPoint(string name) => name == "" ? null : mAttachable?.FindAttachPoint(name);

    public void Pause(string prefix) => SetPaused(prefix, true);

    public void Resume(string prefix) => SetPaused(prefix, false);

    void SetPaused(string prefix, bool paused)
    {
        foreach (var effect in FindSome(prefix)) effect.paused = paused;
    }

    /// <summary>Shows all effects to the cameras that see the thing now.</summary>
    public void ResetLayer()
    {
        foreach (var effect in FindSome("")) GameObjectUtility.SetLayerRecursively(effect.Object, Object.Layer);
    }

    /// <summary>Hangs effects on the points that they find after two things have exchanged theirs.</summary>
    public void Swap(GameEffectHolder? other)
    {
        if (other is null) return;
        foreach (var layer in other.mEffectLayers.Values) layer.ReattachAll();
        foreach (var layer in mEffectLayers.Values) layer.ReattachAll();
    }

    protected override void OnCreate() => (mAttachable, isReady) = (Get<GameAttachable>(), true);

    protected override void OnDestroy() => DetachAll();

    /// <summary>Called by name when the thing is put away.</summary>
    public void OnUnload() => DetachAll();
}
