using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using tbl;
using static AnimatorUtil;

/// <summary>The stage on which characters stand for their pictures. One is seen at a time; the others wait.</summary>
public sealed class GetPicsTexture : Component
{
    public enum Kind { None, Character, Prop, Dressed }

    const string GuideIdle = "Guide_Idle";

    readonly Dictionary<string, ObjAndIdle> characters = [];
    string wanted = "";   // who was asked for last
    (Vector3 Position, Vector3 Euler, Vector3 Scale) eye;   // where the camera belongs

    [Authored(Required = true)] public Transform playerPos = null!;
    [Authored(Required = true)] public Camera showCamera = null!;

    /// <summary>In pixels.</summary>
    [Authored] public int _width = 880;
    [Authored] public int _height = 520;

    public RenderTexture fullBodyRender { get; private set; } = null!;

    protected override void OnCreate()
    {
        var camera = showCamera.Transform;
        eye = (camera.LocalPosition, camera.LocalEuler, camera.LocalScale);
        MakeTarget();
    }

    /// <summary>The camera goes back to where it belongs: scenes move it.</summary>
    public void ResetCamera()
    {
        var camera = showCamera.Transform;
        (camera.LocalPosition, camera.LocalEuler, camera.LocalScale) = eye;
    }

    protected override void OnDestroy()
    {
        Clear();
        fullBodyRender.Destroy();
    }

    void MakeTarget() => showCamera.Target = fullBodyRender = new RenderTexture(_width, _height, nameof(fullBodyRender));

    public void Resize(int width, int height)
    {
        if ((width, height) == (_width, _height) || width < 1 || height < 1) return;
        (_width, _height) = (width, height);
        fullBodyRender.Destroy();
        MakeTarget();
    }

    public SceneObject? Find(string name) => characters.GetValueOrDefault(name)?.obj;

    public void Clear()
    {
        foreach (var model in characters.Values) model.obj.OrNone()?.DestroyNow();
        characters.Clear();
        wanted = "";
    }

    /// <summary>The name of a character on the stage.</summary>
    public static string? NameOf(int id)
    {
        var row = TableTaskPrefabUtility.Instance.Get(id);
        if (row is null) VXDebug.LogError("TableTask is null id: " + id);
        return row?.instName;
    }

    /// <summary>A picture of what has that name, which comes onto the stage for it.</summary>
    public Texture? NameGetTex(string name, string idle, Vector3 pos, Kind type)
    {
        if (Find(name) is null)
        {
            if (Load(name, type) is not { } model) return null;
            Add(name, model, isTurned: type != Kind.Prop);
        }
        characters[name].obj.Transform.LocalPosition = pos;
        Show(wanted = name, idle);
        return Take(name, _width, _height);
    }

    static SceneObject? Load(string name, Kind type)
    {
        if (type is not (Kind.Character or Kind.Prop or Kind.Dressed))
        {
            VXDebug.LogError("没有模型！！！！");
            return null;
        }
        var model = ResourceService.Instance.GetResourceLoader(type == Kind.Prop ? ResourceType.DynamicProps : ResourceType.Character)?.Instantiate(name);
        if (model is null) VXDebug.LogError($"加载 {name} 失败");
        return model;
    }

    /// <summary>Brings a dressed character onto the stage, which is free for it until it has come.</summary>
    public async Task<bool> Place(int id, string idle, Vector3 pos)
    {
        if (NameOf(id) is not { } name) return false;
        Show(wanted = name);
        if (Find(name) is null)
        {
            var model = await MakeUpService.Instance.GetMakeUpCharacter(id, isMakeup: true, isWhole: true);
            if (!this.Alive() || Find(name) is not null) model.DestroyNow();   // another one has asked for the same
            else Add(name, model, isTurned: true);
        }
        if (!this.Alive()) return false;
        characters[name].obj.Transform.LocalPosition = pos;   // they may have stood elsewhere for another panel
        characters[name].aniName = idle;
        Show(wanted);
        return true;
    }

    void Add(string name, SceneObject model, bool isTurned)
    {
        model.Transform.SetParent(playerPos, keepWorld: false);
        GameObjectUtility.SetLayerRecursively(model, playerPos.Object.Layer);
        model.Transform.LocalEuler = new Vector3(0, isTurned ? 180 : 0, 0);
        model.Get<NavAgent>()?.Enabled = false;
        if (model.Get<Agent>() is { } agent)
        {
            agent.Enabled = false;   // here it does as it is told
            AgentService.Instance.RemoveAgent(agent);   // the one of that name lives in the garden
        }
        characters[name] = new ObjAndIdle(model);
    }

    void Show(string name, string idle)
    {
        characters[name].aniName = idle;
        Show(name);
    }

    /// <summary>Whoever was away has forgotten what to do.</summary>
    void Show(string name)
    {
        foreach (var (other, model) in characters) model.obj.OrNone()?.ActiveSelf = other == name;
        if (characters.GetValueOrDefault(name) is not { } shown || shown.obj.OrNone()?.GetBelow<Animator>() is not { } animator || animator.Layers[0].State.Name == shown.aniName) return;
        if (animator.Play(shown.aniName)) animator.Advance(0);   // a picture may be taken at once
    }

    /// <summary>Lets a character go on with what it does; anything else becomes waiting.</summary>
    public float SwitchModeAnimation(int id, string state)
    {
        if (NameOf(id) is not { } name) return 0;
        Show(wanted = name);
        if (Find(name)?.GetBelow<Animator>() is not { } animator) return 0;
        if (PlayerAnimationTime(animator, state, 0) is > 0 and var time) return time;
        Show(name, GuideIdle);
        return PlayerAnimationTime(animator, GuideIdle, 0);
    }

    /// <summary>A picture that stays of somebody on the stage. The same character's next one takes its place.</summary>
    public Texture? Take(string name, int width, int height)
    {
        if (characters.GetValueOrDefault(name) is not { } model) return null;
        if (model.texture is not { IsDestroyed: false } || model.texture.Width != width || model.texture.Height != height) model.texture = new RenderTexture(width, height, name);
        if (name != wanted) Show(name);
        foreach (var held in model.obj.GetAllBelow<Upright>()) held.Straighten();
        foreach (var face in model.obj.GetAllBelow<Vxf.Expression>()) face.Settle();
        showCamera.Target = model.texture;
        showCamera.Render();
        showCamera.Target = fullBodyRender;
        if (name != wanted) Show(wanted);   // another one was asked for meanwhile
        return model.texture;
    }

    sealed class ObjAndIdle(SceneObject obj)
    {
        public SceneObject obj => model;
        public string aniName = "";
        public RenderTexture? texture;

        readonly SceneObject model = obj;
    }
}
