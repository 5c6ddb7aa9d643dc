using System.Numerics;
using Engine.Drawing;
using tbl;

/// <summary>Takes pictures of characters and things for the interface, on a stage of their own that nobody else sees.</summary>
public sealed class GetPicsService : Singleton<GetPicsService>
{
    const string objPath = "Prefab/PicsObj/GetPicsObject";
    const float LeastDegrees = 4, MostDegrees = 40;
    static readonly Vector3 Aside = new(0, 0, 100);

    GetPicsTexture? stage;

    /// <summary>Made when it is first needed; none where its template is missing.</summary>
    GetPicsTexture? Stage
    {
        get
        {
            if (stage.Alive()) return stage;
            if (ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)?.Instantiate(objPath) is not { } made)
            {
                VXDebug.LogError($"加载 {objPath} 失败");
                return null;
            }
            made.Transform.SetParent(Transform);
            (made.Transform.LocalPosition, made.ActiveSelf) = (Aside, true);
            return stage = made.Get<GetPicsTexture>();
        }
    }

    protected override void OnInit() => GameEventManager.Instance.RegisterEvent(GameEventDefine.ON_LOGOUT, OnLogout);

    protected override void OnRelease()
    {
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.ON_LOGOUT, OnLogout);
        DestroyGetPics();
    }

    void OnLogout(GameEventArgs? args) => DestroyGetPics();

    /// <summary>A still picture of a character or thing by the address of its template.</summary>
    public Texture? GetTexTure(string name, string idle, Vector3 pos, GetPicsTexture.Kind type) => Stage?.NameGetTex(name, idle, pos, type);

    /// <summary>A still picture of a dressed character.</summary>
    /// <param name="id">A row of <see cref="TableTaskPrefab"/>.</param>
    public async Task<Texture?> NameGetTex(int id, string idle, Vector3 pos)
    {
        if (Stage is not { } shown) return null;
        var (width, height) = (shown._width, shown._height);   // others may ask for another size before the character is there
        return await shown.Place(id, idle, pos) ? shown.Take(GetPicsTexture.NameOf(id)!, width, height) : null;
    }

    /// <summary>Lets a dressed character act on the stage: show <see cref="GetRenderTexture"/>.</summary>
    public async void InitMode(int id, string idle, Vector3 pos)
    {
        if (Stage is { } shown) await shown.Place(id, idle, pos);
    }

    public RenderTexture? GetRenderTexture() => Stage?.fullBodyRender;

    /// <summary>Lets a character on the stage do something else; tells from which second on.</summary>
    public float SwitchModeAnimation(int id, string state) => Stage?.SwitchModeAnimation(id, state) ?? 0;

    public void SetCameraFiledView(float angle) => Stage?.showCamera.FieldOfView = angle <= 0 ? LeastDegrees : MathF.Min(angle, MostDegrees);

    public void SetCameraPos(Vector3 position, Vector3 rotation, Vector3 scale)
    {
        if (Stage?.showCamera.Transform is { } eye) (eye.LocalPosition, eye.LocalEuler, eye.LocalScale) = (position, rotation, scale);
    }

    public void ResetCamera() => Stage?.ResetCamera();

    public void InitRenderTexture(int width, int height)
    {
        Stage?.Object.ActiveSelf = true;
        stage?.Resize(width, height);
    }

    public SceneObject? GetGameObject(string name) => Stage?.Find(name);

    /// <param name="direction">1 against the clock, -1 with it.</param>
    /// <param name="speed">Degrees a second.</param>
    public void RotateGameobj(string name, int direction, float speed)
    {
        if (GetGameObject(name) is not { } model) VXDebug.LogError($"旋转 {name} 失败,没有对应模型");
        else if (direction is 1 or -1) model.Transform.Turn(new Vector3(0, -direction * speed * Time.Delta, 0));
    }

    public void SetGetPicsEnable(bool isShown) => stage.OrNone()?.Object.ActiveSelf = isShown;

    public void ClearNameGetTex() => stage.OrNone()?.Clear();

    public void DestroyGetPics() => stage.OrNone()?.Object.DestroyNow();
}
