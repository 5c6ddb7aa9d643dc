using System.Numerics;
using Engine.Content;
using Engine.Motion;
using tbl;

// Where the room stands, and how its camera moves.
public sealed partial class MakeUpBase
{
    const string Clips = "makeupRole/";
    const int Nowhere = -1;

    int lastCameraType = Nowhere;
    ClipPlayer? bgAnimator;
    Animator? cameraAnimator;

    /// <summary>Seconds that the camera takes to another view.</summary>
    [Authored] public float cameraAnimationTime = 0.2f;

    /// <summary>Plays the camera's own ways.</summary>
    Animator CameraCameraAnimator => cameraAnimator ??= Object.GetOrAdd<Animator>();

    /// <summary>Comes close to where a thing is worn.</summary>
    public void PlayerClothingWithAnimation(int id)
    {
        if (ClothingConfigUtility.Instance.Get(id) is not { } thing || ViewOf(thing) is var view && view == lastCameraType) return;
        lastCameraType = view;
        PlayerClothingWithAnimationForCameraId(view);
    }

    public static int ViewOf(ClothingConfig thing) => Clothes.IsFree ? thing.cameraTypeFree : thing.cameraType;

    /// <param name="id">A row of <see cref="ClothingCamera"/>.</param>
    public void PlayerClothingWithAnimationForCameraId(int id)
    {
        if (ClothingCameraUtility.Instance.Get(id) is not { } view) return;
        Tween.KillAll(camera);
        Tween.Turn(camera.Transform, MathUtil.Vector(view.rotation), cameraAnimationTime).Of(camera);
        Tween.LocalMove(camera.Transform, MathUtil.Vector(view.pos), cameraAnimationTime).Of(camera).WhenDone(static () => LuaService.Instance.FireEvent("OnMakeUpCameraUpdate"));
        CameraCameraAnimator.Enabled = false;
    }

    /// <summary>Places the camera between two views.</summary>
    /// <param name="cclothingId">A thing to wear, whose view is the second one.</param>
    /// <param name="value">0 for the first view, 1 for the second.</param>
    public void PlayerClothingWithAnimationForCameraIds(int beginId, int cclothingId, float value)
    {
        if (ClothingCameraUtility.Instance.Get(beginId) is not { } from
            || ClothingCameraUtility.Instance.Get(ClothingConfigUtility.Instance.Get(cclothingId)?.cameraType ?? 0) is not { } to)
        {
            VXDebug.LogError($"ClothingCameraUtility get value is null beginId:{beginId} endId:{cclothingId}");
            return;
        }
        CameraCameraAnimator.Enabled = false;
        Tween.KillAll(camera);
        value = Math.Clamp(value, 0, 1);
        camera.Transform.LocalPosition = Vector3.Lerp(MathUtil.Vector(from.pos), MathUtil.Vector(to.pos), value);
        camera.Transform.LocalEuler = Vector3.Lerp(MathUtil.Vector(from.rotation), MathUtil.Vector(to.rotation), value);
    }

    /// <summary>The next thing that is put on brings the camera to it, also if it is there already.</summary>
    public void ClearCameraAnimationState() => lastCameraType = Nowhere;

    public void PlayerCameraAnimation(string name)
    {
        CameraCameraAnimator.Enabled = true;
        CameraCameraAnimator.Play(name);
    }

    /// <summary>Moves what stands behind the character.</summary>
    public void PlayerBgAnimation(string name)
    {
        if (string.IsNullOrEmpty(name))
        {
            VXDebug.LogWarning("PlayerBgAnimation name is null");
            return;
        }
        bgAnimator ??= charactorPos.Object.GetOrAdd<ClipPlayer>();
        if (!Play(bgAnimator, name)) VXDebug.LogError("PlayerBgAnimation is null :" + name);
    }

    /// <summary>Plays a clip that the player may not have yet.</summary>
    static bool Play(ClipPlayer player, string name)
    {
        if (player.Find(name) is null)
        {
            if (!Assets.Has<Clip>(Clips + name)) return false;
            player.Clips = [.. player.Clips, Assets.Load<Clip>(Clips + name)!];
        }
        return player.Play(name);
    }

    public float CameraWithCharacterDistance() => Vector3.Distance(camera.Transform.Position, charactorPos.Position);

    public void SetBaseMainCamera() => CameraManager.GetIntance()?.SetMainCamera(camera);

    public void HideBaseCamera() => camera.Object.ActiveSelf = false;

    /// <summary>Puts the room where somebody stands.</summary>
    public void SetTransform(Transform ts) => (Transform.LocalPosition, Transform.Rotation) = (ts.Position, ts.Rotation);

    /// <summary>Sees first what another camera has seen.</summary>
    public void SetCameraTrasform(Transform ts) => (camera.Transform.Position, camera.Transform.Rotation) = (ts.Position, ts.Rotation);

    /// <summary>Lets another camera take over from this one, and go its own way from there.</summary>
    public void SetTranfromForCamera(Transform ts) => (ts.Position, ts.Rotation) = (camera.Transform.Position, camera.Transform.Rotation);

    /// <summary>Sees these layers and the character.</summary>
    public void SetCullingMask(int mask) => camera.Mask = mask | 1 << LayerUtil.MakeUp;
}
