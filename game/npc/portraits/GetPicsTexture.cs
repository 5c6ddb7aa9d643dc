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

    [Authored(Required = true)] public Transform playerPos = null!;
    [Authored(Required = true)] public Camera showCamera = null!;

    /// <summary>In pixels.</summary>
    [Authored] public int _width = 880;
    [Authored] public int _height = 520;

    public RenderTexture fullBodyRender { get; private set; } = null!;

    protected override void OnCreate() => MakeTarget();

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
    }

    public static TableTaskPrefab? RowOf(int id)
    {
        var row = TableTaskPrefabUtility.Instance.Get(id);
        if (row is null) VXDebug.LogError("TableTask is null id: " + id);
        return row;
    }

    /// <summary>A picture of what has that name, which comes onto the stage for it.</summary>
    public Texture? NameGetTex(string name, string idle, Vector3 pos, Kind type)
    {
        if (Find(name) is null)
        {
            if (Load(name, type) is not { } model) return null;
            Add(name, model, pos, isTurned: type != Kind.Prop);
        }
        Show(name);
        Play(name, idle);
        return Take(name);
    }

    static SceneObject? Load(string name, Kind type)
    {
        if (type == Kind.None)
        {
            VXDebug.LogError("没有模型！！！！");
            return null;
        }
        var path = type == Kind.Prop ? name : $"{name}/{name}";
        var model = ResourceService.Instance.GetResourceLoader(type == Kind.Prop ? ResourceType.DynamicProps : ResourceType.Character)?.Instantiate(path);
        if (model is null) VXDebug.LogError($"加载 {path} 失败");
        return model;
    }

    /// <summary>Brings a dressed character onto the stage.</summary>
    public async Task<bool> Place(int id, string idle, Vector3 pos)
    {
        if (RowOf(id) is not { } row) return false;
        if (Find(row.instName) is null)
        {
            var model = await MakeUpService.Instance.GetMakeUpCharacter(id);
            if (!this.Alive() || Find(row.instName) is not null) model.DestroyNow();   // another one has asked for the same
            else Add(row.instName, model, pos, isTurned: true);
        }
        Show(row.instName);
        Play(row.instName, idle);
        return this.Alive();
    }

    void Add(string name, SceneObject model, Vector3 pos, bool isTurned)
    {
        model.Transform.SetParent(playerPos, keepWorld: false);
        GameObjectUtility.SetLayerRecursively(model, playerPos.Object.Layer);
        (model.Transform.LocalPosition, model.Transform.LocalEuler) = (pos, new Vector3(0, isTurned ? 180 : 0, 0));
        model.Get<Agent>()?.Enabled = false;   // here it does as it is told
        model.Get<NavAgent>()?.Enabled = false;
        characters[name] = new ObjAndIdle(model);
    }

    void Show(string name)
    {
        foreach (var (other, model) in characters) model.obj.OrNone()?.ActiveSelf = other == name;
    }

    void Play(string name, string idle)
    {
        if (characters.GetValueOrDefault(name) is not { } model || model.aniName == idle) return;
        model.aniName = idle;
        if (model.obj.GetBelow<Animator>() is { } animator) animator.Play(idle, PartOf(animator, idle));
    }

    /// <summary>How far a state has come, from 0 to 1, so that it goes on where it is.</summary>
    static float PartOf(Animator animator, string state) =>
        PlayerAnimationTime(animator, state, 0) is > 0 and var time ? time / animator.Layers[0].Length : 0;

    public float SwitchModeAnimation(int id, string state)
    {
        if (RowOf(id) is not { } row) return 0;
        Show(row.instName);
        if (Find(row.instName)?.GetBelow<Animator>() is not { } animator) return 0;
        var time = PlayerAnimationTime(animator, state, 0);
        if (time <= 0) (state, time) = (GuideIdle, PlayerAnimationTime(animator, GuideIdle, 0));
        animator.Play(state, PartOf(animator, state));
        return time;
    }

    /// <summary>What the stage shows now, as a picture that stays. The same character's next one takes its place.</summary>
    public Texture? Take(string name)
    {
        if (characters.GetValueOrDefault(name) is not { } model) return null;
        if (model.texture is not { IsDestroyed: false } || model.texture.Width != _width || model.texture.Height != _height) model.texture = new RenderTexture(_width, _height, name);
        showCamera.Render();
        model.texture.Paint(fullBodyRender);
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
