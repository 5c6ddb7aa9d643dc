/// <summary>An effect that belongs to an animation state of an object.</summary>
public sealed class AnimEffectData : IAuthoredValue
{
    public enum EventType { None, Start, End, Time, Percent }

    [Flags]
    public enum SelectSkinOccurance { Cinematic = 1, Garden = 2 }

    /// <summary>The effect of one skin, in the story, in the garden or in both.</summary>
    public sealed class SelectSkinData : IAuthoredValue
    {
        [Authored] public SelectSkinOccurance skinOccurance = SelectSkinOccurance.Cinematic;
        [Authored] public string skinName = "";
        [Authored] public int effectId;
    }

    [Authored] public int EffectID;
    [Authored] public EventType Event;
    [Authored] public string AnimationParameter = "";

    /// <summary>Seconds from the state's start to an effect of the event "Time".</summary>
    [Authored] public float TimeParam;

    /// <summary>Such an effect comes again with every round of the state.</summary>
    [Authored] public bool ProcessLoop;

    /// <summary>The skin that the object shows decides the effect; the others have none.</summary>
    [Authored] public bool skin;
    [Authored] public List<SelectSkinData> selectSkinDatas = [];

    /// <summary>The effect to play on an object now; none when its skin has none.</summary>
    internal int? EffectOn(SceneObject thing)
    {
        if (!skin) return EffectID;
        var (shown, occasion) = (Skins.On(thing), Skins.Occasion);
        return selectSkinDatas.Find(choice => choice.skinName == shown && (choice.skinOccurance & occasion) != 0)?.effectId;
    }
}

/// <summary>What the parts of the game that know skins and stories tell those below them.</summary>
public static class Skins
{
    /// <summary>The skin that was last chosen for a thing in the garden.</summary>
    public static string LastSelected { get => PerWorld<State>.Current.LastSelected; set => PerWorld<State>.Current.LastSelected = value; }

    /// <summary>Whether the main story plays.</summary>
    public static AnimEffectData.SelectSkinOccurance Occasion { get => PerWorld<State>.Current.Occasion; set => PerWorld<State>.Current.Occasion = value; }

    public static string On(SceneObject thing) => thing.GetAbove<IWearsSkin>()?.selectedSkinName ?? LastSelected;

    sealed class State
    {
        public string LastSelected = "";
        public AnimEffectData.SelectSkinOccurance Occasion = AnimEffectData.SelectSkinOccurance.Garden;
    }
}

/// <summary>A component of a thing that has several looks.</summary>
public interface IWearsSkin
{
    string selectedSkinName { get; }
}

/// <summary>A component that takes its object through states. Whoever listens hears what was asked for, such as "Browse".</summary>
public interface IPlaysStates
{
    event Action<string>? AnimationStartEvent;
    event Action<string>? AnimationEndEvent;

    /// <summary>A state that goes on and on tells its end with every round.</summary>
    bool TellsRounds { get; }
}
