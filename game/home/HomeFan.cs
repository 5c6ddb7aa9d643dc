using System.Numerics;
using Engine.Drawing;
using Engine.Physics;
using Engine.Sound;
using QmCore.Data;
using tbl;

/// <summary>Somebody whom the fame of the player's home has brought. They stand outside, come in now and then, and have a word for whoever taps on them.</summary>
public sealed partial class HomeFan : Component
{
    const int MostFurniture = 150, ForAnother = 10;   // with two fans, and how much less with each further one
    const float Far = 6;   // units
    const string Note = "FansGreeted";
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

    int wish;        // an item that they would like to see in the home
    Routine? visit;   // they are in the home

    bool isThere, isPlaced;   // the second: since then the player sees them come and go
    float away;               // from their place, in units

    /// <summary>The fame that the player has seen these people come for. A higher one brings others.</summary>
    static int Greeted => int.TryParse(PlayerNotesExport.Get(Note, "0"), out var level) ? level : 0;

    /// <summary>The player looks at their home and nothing else: who has heard of it by now may come, and who has seen enough leaves.</summary>
    public static void Greet()
    {
        var fame = DataSyncController.Instance.GetLogicData<PopularityChapterItemClientData>().Data.curLevel;
        if (fame != Greeted) PlayerNotesExport.Set(Note, fame.ToString());
    }

    /// <summary>Others have fans of their own; who dresses wants nobody before the mirror; and the more furniture there is, the fewer of them a weak graphics card can draw as well.</summary>
    bool IsWelcome => !HomeService.Instance.isOtherHome && !MakeUpService.Instance.MakeupBase.Alive() && HomeScene.Instance is { } home && (Transform.Parent!.SiblingIndex == 0 || home.GetFurnitureInfos().Count <= MostFurniture - ForAnother * Transform.Parent.SiblingIndex);

    /// <summary>They stand where the tools are with which the player furnishes.</summary>
    static bool AreBehindTools => HomeService.Instance.CurrentState == HomeService.HomeState.Assembling;

    protected override void OnEnable() => isPlaced = false;

    protected override void OnUpdate()
    {
        var isWelcome = IsWelcome && !AreBehindTools;
        if (isWelcome && IsInside) return;
        var comes = isWelcome && Since <= Greeted && Greeted < Until && !IsTaken;
        if (comes != isThere || !isWelcome && away > 0)
        {
            if (isPlaced && isWelcome) SetOut(comes);
            else Place(comes);
        }
        isPlaced = isWelcome;
        if (away > 0) Walk();
    }

    /// <summary>Who has had this place before has their wish just now, and goes when they have seen it.</summary>
    bool IsTaken
    {
        get
        {
            foreach (var other in Transform.Parent!.Children)
                if (other.Object.Get<HomeFan>() is { IsInside: true }) return true;
            return false;
        }
    }

    void Place(bool comes)
    {
        if (IsInside) GoOut();
        if (away > 0) Play("Idle");   // the player has seen nothing of the rest of the way
        (isThere, away, Guest.Transform.LocalPosition, Guest.Transform.Forward) = (comes, 0, default, -Vector3.UnitZ);
        if (!comes) FallSilent();
        foreach (var part in Transform.Children) part.Object.ActiveSelf = comes;
    }

    /// <summary>They come from where the home's picture ends, or go there. What they have brought is seen only while they stand beside it.</summary>
    void SetOut(bool comes)
    {
        const float least = 0.01f;
        (isThere, away) = (comes, comes ? Far : MathF.Max(away, least));
        FallSilent();
        foreach (var part in Transform.Children) part.Object.ActiveSelf = part == Guest.Transform;
        Play("Walk");
    }

    void Walk()
    {
        const float speed = 2.2f, turning = 9;   // units, and parts of the turn, a second
        const float aside = 0.45f;               // parts of the way outward
        const float greets = 1;                  // with so many units to go they turn to the player
        away = Math.Clamp(away + (isThere ? -speed : speed) * Time.Delta, 0, Far);
        var outward = Vector3.Normalize(Transform.Position with { Y = 0 });   // the home is in the middle of the world
        if (!isThere) outward = Vector3.Normalize(outward + aside * new Vector3(outward.Z, 0, -outward.X));   // somebody else comes
        Guest.Transform.Position = Transform.Position + away * outward;
        var way = Turns.Look(!isThere ? outward : away > greets ? -outward : -Vector3.UnitZ, Vector3.UnitY);
        Guest.Transform.Rotation = Quaternion.Slerp(way, Guest.Transform.Rotation, MathF.Exp(-turning * Time.Delta));
        if (isThere && away == 0) Arrive();
        else if (!isThere && away == Far) Place(false);
    }

    /// <summary>Whoever has come last speaks first.</summary>
    void Arrive()
    {
        Place(true);
        if (Scenes.FindAll<HomeFan>().All(other => !other.isThere || other.Since <= Since)) Answer();
        else Play("Wave");
    }

    void FallSilent() => Guest.Shown?.Get<PopupChat>()?.HidePopup();   // nobody is there to say it

    void Play(string animation) => Guest.Shown?.GetOrAdd<NPCAnimationState>().TriggerAnimation(animation, false, 1, "", "", 0);

    /// <summary>The fan whom a tap has met has something to say.</summary>
    /// <returns>False when it has met somebody or something else.</returns>
    public static bool AnswerTap(in Ray ray)
    {
        if (!Rays.Cast(ray, out var met, 1 << LayerUtil.NPC) || met.Collider.Object.GetAbove<HomeFan>() is not { } fan) return false;
        fan.Answer();
        return true;
    }

    /// <summary>All who are there like what the player has just put up. Whoever stands farthest from it says so: their words don't hide it.</summary>
    public static void Admire(FurnitureInfo piece)
    {
        if (ItemBaseUtility.Instance.Get(piece.itemId) is { } item) Admire(Remarks.Next("Home_Admired").Replace("{thing}", item.name), piece.Obj.Transform.Position);
    }

    /// <summary>They like what the player has put on, too.</summary>
    public static void AdmireClothes() => Admire(Remarks.Next("Home_Dressed"), default);

    static void Admire(string words, Vector3 place)
    {
        var fans = Waiting;
        foreach (var fan in fans)
        {
            fan.FallSilent();   // one is heard at a time
            fan.Play("Pleased");
        }
        fans.FindAll(IsSeen).MaxBy(fan => Vector3.Distance(fan.Transform.Position, place))?.Guest.Shown?.Get<PopupChat>()?.ShowPopup(HomeService.Words(words));
    }

    /// <summary>A bubble with what they say has room in the picture.</summary>
    static bool IsSeen(HomeFan fan) => Camera.Main?.WorldToView(fan.Transform.Position + Height / 2 * Vector3.UnitY) is { X: > 0 and < 1, Y: > 0 and < 1 };

    static List<HomeFan> Waiting => Scenes.FindAll<HomeFan>().FindAll(static fan => fan is { isThere: true, away: 0, IsInside: false, Guest.Shown: not null });

    void Answer()
    {
        if (IsInside && !isPassing) return;
        if (wish != 0 && Guest.Shown?.Get<PopupChat>() is { HasPicture: true })   // a tap beside the picture means it, too
        {
            LuaService.Instance.FireEvent("ChatPictureTouched");
            return;
        }
        if (wish != 0 && IsMissed(wish) && PlayerController.Instance.PlayerDataService.OnlineBag.GetNotUseItemCountByItemID(wish) > 0)   // who missed it hears it again
        {
            Ask();
            return;
        }
        if (Guest.Shown is not { } person || AIUnitUtility.Instance.Get(Says) is not { } words) return;
        person.Get<PopupChat>()?.ShowAnew(words);   // who taps again wants to hear more
        if (!IsInside) Play("Wave");   // else they are busy
        if (Sound != "") SoundEngineAudioService.Instance.Play(Sound);
        if (Effect is not null) HomeScene.Instance?.StartRoutine(HomeScene.Show(Effect, person.Transform.Position + Height * Vector3.UnitY, EffectLife));
    }
}
