using System.Numerics;
using Engine.Ui;

/// <summary>Shows a character that acts on the stage of portraits, on an image of the interface.</summary>
public sealed class Role3DTexture : Component
{
    /// <summary>A row of <see cref="tbl.TableTaskPrefab"/>; 0 for nobody.</summary>
    [Authored] public int RoleId;

    /// <summary>The degrees that the camera sees.</summary>
    [Authored] public float Scale = 20;
    [Authored] public Vector3 CameraPos;
    [Authored] public Vector3 CameraRotation;
    [Authored] public string AnimationName = "Idle";
    [Authored] public RawImage? rawImage;
    [Authored] public Vector3 RolePos;

    static GetPicsService Stage => GetPicsService.Instance;

    bool IsUsed => RoleId != 0 && rawImage.Alive();

    protected override void OnEnable()
    {
        if (!IsUsed) return;
        Stage.InitRenderTexture((int)rawImage!.Rect.Size.X, (int)rawImage.Rect.Size.Y);
        Stage.SetGetPicsEnable(true);
        Stage.SetCameraFiledView(Scale);
        Stage.SetCameraPos(CameraPos, CameraRotation, Vector3.One);
        Stage.InitMode(RoleId, AnimationName, RolePos);
        rawImage.Texture = Stage.GetRenderTexture();
    }

    protected override void OnDisable()
    {
        if (IsUsed) Stage.SetGetPicsEnable(false);
    }
}
