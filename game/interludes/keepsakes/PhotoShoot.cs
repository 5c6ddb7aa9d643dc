using System.Collections;
using System.Numerics;
using Engine.Content;
using Engine.Drawing;

public readonly record struct TakePhotoCameraInfo(Vector3 CameraPos, Vector3 CameraRot);

/// <summary>Where somebody stands, how they turn in degrees and what they do, for each of the three photographs.</summary>
public readonly record struct TakePhotoNpcInfo(string Name, Vector3[] AniPos, float[] AniRot, string[] AniName);

/// <summary>People stand for a photograph in a scene of the story.</summary>
public sealed class PhotoShoot
{
    const string CameraTemplate = "TakePhotoCamera";
    const float Flash = 0.1f;   // seconds
    const int Size = 720;   // pixels

    /// <summary>Where the scene had everybody and the player's view, and where the photograph has put them.</summary>
    readonly Dictionary<Transform, (Vector3 Place, Quaternion Turn, Vector3 Posed)> before = [];

    public static PhotoShoot Current => PerWorld<PhotoShoot>.Current;

    public TakePhotoCameraInfo[] PhotoCameraInfo { get; } = new TakePhotoCameraInfo[3];
    public List<TakePhotoNpcInfo> NpcInfos { get; } = [];

    public SceneObject? photoCamera { get; private set; }

    /// <summary>The photograph, which stays until the next one.</summary>
    public RenderTexture? Picture { get; private set; }

    public void Begin()
    {
        photoCamera.OrNone()?.DestroyNow();
        photoCamera = Assets.Load<SceneObject>(CameraTemplate)?.Copy();
        if (photoCamera?.Get<Camera>() is not { } camera) return;
        photoCamera.ActiveSelf = false;   // but for the moment of a photograph
        Picture?.Destroy();
        camera.Target = Picture = new RenderTexture(Size, Size, "Photograph");
    }

    /// <summary>Everybody takes their place for one of the photographs.</summary>
    /// <param name="index">From 0.</param>
    public void Pose(int index)
    {
        var view = PhotoCameraInfo[index];
        foreach (var camera in (Transform?[])[WorldInputManager.Instance?.worldController.Transform, photoCamera.OrNone()?.Transform])
            if (camera is not null) Place(camera, view.CameraPos, view.CameraRot);
        foreach (var person in NpcInfos)
        {
            if (AgentService.Instance.GetAgent(person.Name) is not { } agent)
            {
                VXDebug.LogError($"ChooseOneExport: {person.Name} Unable to find");
                return;
            }
            Place(agent.Transform, person.AniPos[index], agent.Transform.LocalEuler with { Y = person.AniRot[index] });
            agent.Object.GetBelow<Engine.Motion.Animator>()?.Play(person.AniName[index]);
        }
    }

    void Place(Transform who, Vector3 place, Vector3 turn)
    {
        var (was, turned, _) = before.GetValueOrDefault(who, (who.Position, who.Rotation, default));
        (who.Position, who.LocalEuler) = (place, turn);
        before[who] = (was, turned, who.Position);
    }

    public void Take()
    {
        if (!photoCamera.Alive()) return;
        foreach (var agent in AgentService.Instance.Agents) agent.Get<Vxf.Expression>()?.Stare(2 * Flash);
        GameCinematicService.Instance.StartRoutine(Shine(photoCamera));
    }

    IEnumerator Shine(SceneObject camera)
    {
        camera.ActiveSelf = true;
        yield return Wait.Seconds(Flash);
        if (camera.Alive()) camera.ActiveSelf = false;
        if (Picture is { } taken) PictureSaveService.Instance.SaveImageToGallery(taken, "Tansy", "Photograph {0}");
    }

    /// <summary>All stand again where the scene had them. Whom it has sent elsewhere meanwhile, as for players who skip the rest, stays there.</summary>
    public void End()
    {
        foreach (var (who, (place, turn, posed)) in before)
            if (who.Alive() && who.Position == posed) (who.Position, who.Rotation) = (place, turn);
        before.Clear();
        photoCamera.OrNone()?.DestroyNow();
        photoCamera = null;
    }
}
