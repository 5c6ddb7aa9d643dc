using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using tbl;

/// <summary>The stage on which characters stand beside a text: places in a row, seen by a camera over the interface.</summary>
public sealed class Dialog3DBase : Component
{
    const int AfterTheFirst = 1;   // in the stack of cameras

    [Authored(Required = true)] public Camera camera = null!;
    [Authored(Required = true)] public List<SceneObject> roots = [];

    protected override void OnEnable() => CameraManager.GetIntance()?.AddCameraIndex(camera, AfterTheFirst);

    protected override void OnDisable() => CameraManager.GetIntance()?.RemoveCamera(camera);
}

/// <summary>Shows dressed characters beside the texts of dialogues and guides.</summary>
public sealed class Dialog3DModelService : Singleton<Dialog3DModelService>
{
    const string objPath = "Prefab/Dialog3D/3DRoot";

    /// <summary>Where characters of guides stand.</summary>
    public const int GuideSlot = 4;

    readonly Dictionary<int, CharacterMode> _modes = [];
    readonly Dictionary<int, int> asked = [];   // how often a place was asked for: only the last one comes
    Dialog3DBase? _3dBase;

    sealed record CharacterMode(SceneObject obj, Animator? animator);

    Dialog3DBase? Stage
    {
        get
        {
            if (_3dBase.Alive() || ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)?.Instantiate(objPath) is not { } made) return _3dBase.OrNone();
            made.Transform.SetParent(Transform);
            return _3dBase = made.Get<Dialog3DBase>();
        }
    }

    /// <param name="slot">The place, from 0.</param>
    /// <param name="taskId">A row of <see cref="TableTaskPrefab"/>.</param>
    /// <param name="animation">A state of the character's animator; one that plays already goes on.</param>
    public async Task Show(int slot, int taskId, Vector3 place, string animation)
    {
        if (Stage is not { } stage) return;
        if (TableTaskPrefabUtility.Instance.Get(taskId) is not { } row)
        {
            VXDebug.LogError("TableTask is null id: " + taskId);
            return;
        }
        if (slot < 0 || slot >= stage.roots.Count) throw new ArgumentOutOfRangeException(nameof(slot), slot, $"The stage has {stage.roots.Count} places.");
        var number = asked[slot] = asked.GetValueOrDefault(slot) + 1;
        if (_modes.GetValueOrDefault(slot) is not { obj: var there } || !there.Alive() || there.Name != row.instName)
        {
            if (_modes.Remove(slot, out var before)) before.obj.OrNone()?.DestroyNow();
            var made = await MakeUpService.Instance.GetMakeUpCharacter(taskId, true);
            if (asked[slot] != number || !stage.Alive())
            {
                made.DestroyNow();
                return;
            }
            made.Transform.SetParent(stage.roots[slot].Transform, keepWorld: false);
            GameObjectUtility.SetLayerRecursively(made, LayerUtil.UI_3DCharacter);
            (made.Transform.LocalPosition, made.Transform.LocalRotation, made.Transform.LocalScale) = (place, Quaternion.Identity, Vector3.One);
            _modes[slot] = new CharacterMode(made, made.GetBelow<Animator>());
        }
        var (shown, animator) = _modes[slot];
        shown.ActiveSelf = true;
        if (animator is not null && animator.Layers[0].State.Name != animation) animator.Play(animation);
    }

    /// <summary>Shows or hides a character. One that is hidden while it is still being dressed doesn't come.</summary>
    public void SetVisible(int slot, bool value)
    {
        if (_modes.TryGetValue(slot, out var shown)) shown.obj.OrNone()?.ActiveSelf = value;
        else if (!value) asked[slot] = asked.GetValueOrDefault(slot) + 1;
    }

    public void SetScale(int slot, float scale)
    {
        if (Stage is { } stage && slot >= 0 && slot < stage.roots.Count && stage.roots[slot].Alive()) stage.roots[slot].Transform.LocalScale = new Vector3(scale);
        else VXDebug.LogError("SetScale roots is null index: " + slot);
    }
}
