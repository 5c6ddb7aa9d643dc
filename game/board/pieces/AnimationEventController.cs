using Engine.Motion;
using tbl;
using VX.Game.Effect;

/// <summary>Answers what the animations of a board object say: sounds, effects, and when the effects of its end are due.</summary>
public sealed class AnimationEventController
{
    const string EFFECT_EVENT_PREF = "effect_";   // with a row of the table EffectEventBase
    const string AUDIO_EVENT_PREF = "audio_";     // with the number of a sound

    readonly QMEntityController Entity;
    readonly Action<SkeletonPlay, TimedEvent> onEvent;
    bool shouldPlayDieEffect = true;

    public AnimationEventController(QMEntityController entity) => (Entity, onEvent) = (entity, (_, said) => OnEvent(said.Name));

    /// <summary>The view shows an object.</summary>
    public void Init()
    {
        Entity.Graphic?.Said += onEvent;
        ResetDieEffect();
    }

    /// <summary>The view is about to let go of it.</summary>
    public void Release()
    {
        Entity.Graphic?.Said -= onEvent;
        ResetDieEffect();
    }

    public void ResetDieEffect() => shouldPlayDieEffect = true;

    /// <summary>Shows how the object ends; only once until it is reset.</summary>
    public void PlayDieEffect()
    {
        if (shouldPlayDieEffect) GameHelper.PlayDieEffect(Entity);
        shouldPlayDieEffect = false;
    }

    void OnEvent(string name)
    {
        if (name == "StopLoopEffects") Entity.RemoveEffects();
        else if (name == "ResetDieEffect") ResetDieEffect();
        else if (name.StartsWith(AUDIO_EVENT_PREF))
        {
            if (int.TryParse(name.AsSpan(AUDIO_EVENT_PREF.Length), out var id)) AudioManager.Instance.PlayAudio(id);
            else VXDebug.LogError("Parse audio id failed " + name);
        }
        else if (name.StartsWith(EFFECT_EVENT_PREF) && EffectEventBaseUtility.Instance.Get(name[EFFECT_EVENT_PREF.Length..]) is { } row)
            EffectItem.Play(new EffectParams(row.effect_id, Entity));
    }
}
