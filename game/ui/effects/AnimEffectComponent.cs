using System.Collections;
using tbl;
using static AnimEffectData;

/// <summary>Plays effects of the common effect table with the animations of an object in the world, such as dust when a tree is planted.</summary>
public sealed class AnimEffectComponent : Component
{
    readonly List<SceneObject> allEffects = [];
    IPlaysStates? player;

    [Authored] public List<AnimEffectData> EffectParams = [];

    /// <summary>Makes the effect of a row at the target; one that hangs there already is answered as it is.</summary>
    /// <param name="lifetime">Seconds after which the caller is to destroy it.</param>
    public static SceneObject? PlayEffect(int id, Transform target, out float lifetime)
    {
        var row = CommonEffectConfigUtility.Instance.Get(id);
        lifetime = Math.Max(row?.life ?? 0, 0);
        if (row is null || lifetime == 0 || string.IsNullOrEmpty(row.res_path)) return null;
        if (!string.IsNullOrEmpty(row.dummy)) target = target.Find(row.dummy) ?? target;
        if (row.bindtype == CommonEffects.AsChild)
            foreach (var child in target.Children)
                if (row.res_path.Contains(child.Object.Name.Replace("(Clone)", ""))) return child.Object;
        return CommonEffects.Make(row, target, "Load, ");
    }

    /// <summary>Developers can switch these effects off by a preference.</summary>
    public static bool NeedLoadEffect() => !App.IsDevelopment || Preferences.GetInt("SwitchLoadPrefabEffect") != 1;

    protected override void OnCreate()
    {
        player = Get<IPlaysStates>();
        if (player is null || !NeedLoadEffect()) return;
        player.AnimationStartEvent += OnAnimationStartEvent;
        player.AnimationEndEvent += OnAnimationEndEvent;
    }

    protected override void OnDestroy()
    {
        player?.AnimationStartEvent -= OnAnimationStartEvent;
        player?.AnimationEndEvent -= OnAnimationEndEvent;
    }

    /// <summary>Nothing would end the effects of a thing that is hidden.</summary>
    protected override void OnDisable()
    {
        StopRoutines();
        foreach (var effect in allEffects) effect.DestroyNow();
        allEffects.Clear();
    }

    void OnAnimationStartEvent(string state)
    {
        foreach (var entry in EffectParams)
            if (entry.AnimationParameter == state && entry.Event is EventType.Start or EventType.Time) Play(entry);
    }

    void OnAnimationEndEvent(string state)
    {
        foreach (var entry in EffectParams)
            if (entry.AnimationParameter == state && (entry.Event == EventType.End || player!.TellsRounds && entry is { Event: EventType.Time, ProcessLoop: true })) Play(entry);
    }

    void Play(AnimEffectData entry)
    {
        if (entry.EffectOn(Object) is { } effect) StartRoutine(Play(effect, entry.Event == EventType.Time ? entry.TimeParam : 0));
    }

    IEnumerator Play(int id, float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        if (PlayEffect(id, Transform, out var life) is not { } effect) yield break;
        allEffects.Add(effect);
        yield return Wait.Seconds(life);
        allEffects.Remove(effect);
        effect.DestroyNow();
    }
}
