using Engine.Physics;
using Engine.Sound;
using QmCore.Data;
using tbl;

/// <summary>Somebody whom the fame of the player's home has brought. They stay outside, and have a word for whoever taps on them.</summary>
public sealed class HomeFan : Component
{
    const int MostFurniture = 150;
    const float Height = 2.6f, EffectLife = 2.2f;   // where it flies up from, and how long it lasts at the most

    /// <summary>Who it is, on an object of their own that is switched off until they come.</summary>
    [Authored(Required = true)] public DressedCharacter Guest { get; set; } = null!;

    /// <summary>The level of fame with which they come, and the one with which somebody else takes their place.</summary>
    [Authored(Required = true)] public int Since { get; set; }
    [Authored] public int Until { get; set; } = int.MaxValue;

    [Authored(Required = true), RowOf(typeof(AIUnit))] public int Says { get; set; }

    /// <summary>What else answers a tap: an event that is heard, and what flies up.</summary>
    [Authored, RowOf(typeof(SoundEvent))] public string Sound { get; set; } = "";
    [Authored] public SceneObject? Effect { get; set; }

    /// <summary>Others have fans of their own; and a home with more furniture than nearly anybody's is all that a weak graphics card can draw.</summary>
    bool IsExpected =>
        !HomeService.Instance.isOtherHome && HomeScene.Instance is { } home && home.GetFurnitureInfos().Count <= MostFurniture
        && DataSyncController.Instance.GetLogicData<PopularityChapterItemClientData>() is var fame && fame.IsTake(Since) && !fame.IsTake(Until);

    /// <summary>They come with all that they have brought.</summary>
    protected override void OnUpdate()
    {
        var isThere = IsExpected;
        if (Guest.Object.ActiveSelf == isThere) return;
        if (!isThere) Guest.Shown?.Get<PopupChat>()?.HidePopup();   // nobody is there to say it
        foreach (var part in Transform.Children) part.Object.ActiveSelf = isThere;
    }

    /// <summary>The fan whom a tap has met has something to say.</summary>
    /// <returns>False when it has met somebody or something else.</returns>
    public static bool AnswerTap(in Ray ray)
    {
        if (!Rays.Cast(ray, out var met, 1 << LayerUtil.NPC) || met.Collider.Object.GetAbove<HomeFan>() is not { } fan) return false;
        fan.Answer();
        return true;
    }

    void Answer()
    {
        if (Guest.Shown is not { } person || AIUnitUtility.Instance.Get(Says) is not { } words) return;
        var chat = person.Get<PopupChat>();
        chat?.HidePopup();   // who taps again wants to hear more
        chat?.ShowPopup(words);
        person.GetOrAdd<NPCAnimationState>().TriggerAnimation("Wave", false, 1, "", "", 0);
        if (Sound != "") SoundEngineAudioService.Instance.Play(Sound);
        if (Effect is not null) HomeScene.Instance?.StartRoutine(HomeScene.Show(Effect, Transform.Position with { Y = Transform.Position.Y + Height }, EffectLife));
    }
}
