using System.Collections;
using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using tbl;

/// <summary>Plays effects of the common effect table on its element: when it appears, when its figure starts an animation, or when asked.</summary>
/// <remarks>Effects end with their lives, and all of them when the element is hidden. The id 0 stands for the component's own effect.</remarks>
public sealed class UIEffectController : Component
{
    const int AboveCanvas = 2, MostAncestors = 10;

    readonly List<SceneObject> allEffects = [];
    readonly Dictionary<int, SceneObject> loopEffects = [];
    Skeleton? skeletonGraphic;
    SceneObject? multiGam;

    [Authored, RowOf(typeof(tbl.CommonEffectConfig))] public int effectID;

    /// <summary>The animation of the figure on the same object that brings the effect.</summary>
    [Authored] public string animName = "";

    /// <summary>Seconds from the start of that animation to the effect.</summary>
    [Authored] public float delayTime;

    /// <summary>Seconds that effects stay here, whatever the table says; 0 leaves it to the table.</summary>
    [Authored] public float lifeTime;

    /// <summary>The last stage of an effect that is played stage by stage, counted from 0.</summary>
    [Authored] public int EndId;

    [Authored] public bool PlayOnEnable;
    [Authored] public bool loop;

    /// <param name="index">A stage of the effect, counted from 1; 0 plays all of it.</param>
    /// <param name="name">The stage's clip.</param>
    /// <returns>Seconds until it is over; 0 when nothing plays.</returns>
    public float Play(int effid, int index, bool loop, string name) =>
        loop ? PlayEffectInternalLoop(effid) : index > 0 ? PlayEffectInternalByIndex(effid, index - 1, name) : PlayEffect(effid);

    public float PlayEffect(int id) => PlayEffect(id, null);

    /// <param name="pos">Seen from what the effect hangs on; other effects stand in its middle.</param>
    public float PlayEffectAndPos(int id, Vector3 pos) => PlayEffect(id, pos);

    /// <summary>For <see cref="Component.StartRoutine"/>: plays the effect after a while.</summary>
    public IEnumerator PlayEffectAtTime(float time, int id)
    {
        yield return Wait.Seconds(time);
        PlayEffect(id);
    }

    public void ClearLoopeffect()
    {
        foreach (var effect in loopEffects.Values) effect.DestroyNow();
        loopEffects.Clear();
    }

    public float GetEffectTime(int id) => Row(id)?.life ?? 0;

    public SceneObject? GetGamById(int id) => loopEffects.GetValueOrDefault(Known(id)).OrNone();

    /// <summary>An effect that the caller shows and destroys.</summary>
    public static SceneObject? PlayEffectStatic(int id, Transform target, out float life)
    {
        var row = CommonEffectConfigUtility.Instance.Get(id);
        life = Math.Max(row?.life ?? 0, 0);
        return row is null || life == 0 ? null : Make(row, target);
    }

    /// <summary>Plays an effect on any element; it goes by itself.</summary>
    public static float PlayEffectAndPosStatic(int id, Vector3 pos, Transform target)
    {
        if (PlayEffectStatic(id, target, out var life) is not { } effect) return 0;
        Show(effect);
        effect.Transform.LocalPosition = pos;
        Tween.Sequence().Of(effect).Wait(life).WhenDone(effect.DestroyNow);
        return life;
    }

    /// <summary>Brings an effect just before the canvas that it lies on, for the cameras that see this canvas.</summary>
    public static void SetRenderDepth(SceneObject effect)
    {
        if (CanvasAbove(effect)?.Drawer is not { } canvas) return;
        var layer = canvas.Object.Layer == LayerUtil.UICulling ? LayerUtil.UI : canvas.Object.Layer;   // a hidden panel will be shown again
        foreach (var part in effect.GetAllBelow<Renderer>(inactiveToo: true))
        {
            part.Object.Layer = layer;
            part.SortingOrder = canvas.SortingOrder + AboveCanvas + (part is ParticleSystem system ? (int)MathF.Round(system.SortingFudge) : 0);
        }
    }

    static Canvas? CanvasAbove(SceneObject effect)
    {
        var at = effect.Transform;
        for (var i = 0; i < MostAncestors && at is not null; i++, at = at.Parent)
            if (at.Object.Get<Canvas>() is { } canvas) return canvas;
        return null;
    }

    protected override void OnEnable()
    {
        skeletonGraphic = Get<Skeleton>();
        skeletonGraphic?.Started += OnAnimationStarted;
        if (!PlayOnEnable) return;
        if (loop) PlayEffectInternalLoop(effectID);
        else PlayEffect(effectID);
    }

    protected override void OnDisable()
    {
        skeletonGraphic?.Started -= OnAnimationStarted;
        StopRoutines();
        foreach (var effect in allEffects) effect.DestroyNow();
        allEffects.Clear();
        ClearLoopeffect();
    }

    void OnAnimationStarted(SkeletonPlay play)
    {
        if (play.Animation.Name == animName) StartRoutine(PlayEffectAtTime(delayTime, effectID));
    }

    float PlayEffect(int id, Vector3? place)
    {
        if (!Object.ActiveInHierarchy || MakeOwn(id, out var life) is not { } effect) return 0;   // nothing would end it
        Show(effect);
        if (place is { } at) effect.Transform.LocalPosition = at;
        allEffects.Add(effect);
        StartRoutine(End(effect, life));
        return life;
    }

    /// <summary>Plays an effect until the element is hidden or all such effects are cleared. One that plays already goes on.</summary>
    float PlayEffectInternalLoop(int id)
    {
        if (GetGamById(id) is not null || MakeOwn(id, out var life) is not { } effect) return 0;
        Show(effect);
        loopEffects[Known(id)] = effect;
        return life;
    }

    /// <summary>Takes an effect of several stages on to one of them. It goes after the last.</summary>
    float PlayEffectInternalByIndex(int id, int index, string name)
    {
        if (!Object.ActiveInHierarchy) return 0;
        if (!multiGam.Alive())
        {
            multiGam = MakeOwn(id, out _);
            if (multiGam is null) return 0;
            allEffects.Add(multiGam);
        }
        Show(multiGam);
        var stages = multiGam.Get<ClipPlayer>();
        stages?.Play(name);
        if (stages is not null && index < stages.States.Count) lifeTime = stages.States[index].Length;
        if (index == EndId) StartRoutine(End(multiGam, lifeTime));
        return lifeTime;
    }

    static void Show(SceneObject effect)
    {
        SetRenderDepth(effect);
        effect.ActiveSelf = true;
    }

    IEnumerator End(SceneObject effect, float life)
    {
        yield return Wait.Seconds(life);
        allEffects.Remove(effect);
        effect.DestroyNow();
    }

    int Known(int id) => id == 0 ? effectID : id;

    CommonEffectConfig? Row(int id) => CommonEffectConfigUtility.Instance.Get(Known(id));

    SceneObject? MakeOwn(int id, out float life)
    {
        var row = Row(id);
        life = lifeTime > 0 ? lifeTime : Math.Max(row?.life ?? 0, 0);
        return row is null || life == 0 ? null : Make(row, Transform);
    }

    static SceneObject? Make(CommonEffectConfig row, Transform target)
    {
        if (string.IsNullOrEmpty(row.res_path)) return null;
        if (!string.IsNullOrEmpty(row.dummy)) target = target.Find(row.dummy) ?? new SceneObject(row.dummy, target).Transform;
        var effect = CommonEffects.Make(row, target);
        effect?.Name = effect.Name.Replace("(Clone)", "");
        return effect;
    }
}
