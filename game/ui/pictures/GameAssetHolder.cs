using System.Numerics;

/// <summary>Shows one model in a scene, for an element of the interface that lets the player look at it from all sides.</summary>
public sealed class GameAssetHolder : Component
{
    static readonly Quaternion mMirrorRotation = Turns.Euler(0, 180, 180);

    SceneObject? mAssetObject, mLoadedReceiver;

    [Authored] public bool Mirrored;

    // These count from the next model on; the angle is in degrees.
    [Authored] public Vector3 AssetOffset;
    [Authored] public float AssetScale = 1;
    [Authored] public float AssetYAngle;

    /// <summary>Hears "OnLoaded" when a model stands; null for nobody.</summary>
    public void SetOnLoadedReceiver(SceneObject? receiver) => mLoadedReceiver = receiver;

    public void Load(string modelPath)
    {
        if (string.IsNullOrEmpty(modelPath)) return;
        Unload();
        if (ResourceService.Instance.LoadObject(modelPath) is not SceneObject template) return;
        mAssetObject = template.Copy(Transform);
        mAssetObject.ActiveSelf = true;
        var place = mAssetObject.Transform;
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (AssetOffset, Turns.Euler(0, Mirrored ? -AssetYAngle : AssetYAngle, 0), new Vector3(AssetScale));
        if (Mirrored) (place.LocalRotation, place.LocalScale) = (place.LocalRotation * mMirrorRotation, -place.LocalScale);
        GameObjectUtility.SetLayerRecursively(mAssetObject, Object.Layer);
        mLoadedReceiver.OrNone()?.Call("OnLoaded");
    }

    public void Unload()
    {
        mAssetObject.OrNone()?.DestroyNow();
        mAssetObject = null;
    }

    /// <param name="value">Half turns in degrees: pi times as many.</param>
    public void Rotate(float value) => mAssetObject.OrNone()?.Transform.Turn(new Vector3(0, value * MathF.PI, 0));

    protected override void OnDestroy() => Unload();
}
