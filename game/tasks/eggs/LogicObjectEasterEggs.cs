using System.Collections;
using System.Numerics;
using Engine.Drawing;
using QmCore.Data;
using tbl;
using VX.Common;

/// <summary>Something hidden in a garden. It hints at itself when the main character comes near; a tap leads to its story, and that to its level.</summary>
public sealed class LogicObjectEasterEggs : LogicObject, ILogicObject
{
    const string Rests = "Idle00", Hints = "Hint", Leaps = "Found", Hides = PrefabAnimation.PARAMETER_HIDE, MiddlePart = "EasterLogic";
    const string FoundSign = "Egg_Found";
    const float ClickShown = 2, FoundShown = 1.15f;   // seconds
    const float Reaction = 0.5f;   // seconds from what the player sees to the finger, at least; at most twice as many
    const float Radius = 0.7f;     // units, with what glitters around it
    const float Coming = 1.5f;     // seconds in which the camera comes to what the player has asked for, wherever the pointer is; there it stays still
    static readonly Vector3 Around = new(6, 3.6f, 5);   // how much of the garden a hint shows
    [RowOf(typeof(AudioEventBase))] const int FoundAudio = 10010;

    TableEasterEggs? row;
    PrefabAnimation? moves;
    SceneObject? clickEffect, hintEffect, foundSign;
    int tappedIn;   // a frame
    bool canClick = true, canHint = true, isOut = true, wasNear, isNoticed;
    double noticedFrom;
    string shown = "";
    double beckonsFrom, beckonsUntil, soughtUntil;
    readonly Vector2[] way = new Vector2[3];   // where it was seen two reactions ago, one ago, and last; in pixels
    double steppedAt;
    Vector2? pointerBefore;

    [Authored(Required = true), RowOf(typeof(TableEasterEggs))] public int EasterEggsId;

    /// <summary>Where it is.</summary>
    public Vector3 Middle { get; private set; }

    public bool CanBeFound => row is not null && IsOpen;

    /// <summary>Its story or its level comes now.</summary>
    public bool IsTapped => !canClick;

    /// <summary>Small things lie on roofs and in the water, too, where nobody walks.</summary>
    public bool KeepsTaps => EasterEggsService.IsSmall(EasterEggsId);

    /// <summary>It hints at itself, or will soon.</summary>
    public bool IsBeckoning => Time.Now < beckonsUntil;

    /// <summary>It hints at itself for so many seconds, wherever the main character is.</summary>
    public void Beckon(float after, float seconds)
    {
        beckonsFrom = Time.Now + after;
        beckonsUntil = beckonsFrom + seconds;
    }

    /// <summary>The camera comes close to it for so many seconds, unless the player moves it, and doesn't leave it afterwards, until it is found. From what is found it goes back to what the player had before them.</summary>
    public void Face(float seconds)
    {
        soughtUntil = Time.Now + seconds;
        Face(Middle, new Vector3(3, 2.4f, 3), seconds, stays: !IsTapped);
    }

    /// <summary>The same from farther away, and for a place somewhere beside it: the player still has to find it.</summary>
    public void FaceAround(float seconds)
    {
        soughtUntil = Time.Now + seconds;
        Face(Surroundings.Center, Around, seconds, stays: true);
    }

    /// <summary>A part of the garden in which it isn't in the middle. From where the camera sees all of that, no lamp, tree or house stands before it, if there is such a place.</summary>
    public Bounds Surroundings
    {
        get
        {
            const int ways = 12;
            const float near = 1.4f, far = 2, size = 0.8f;   // units
            var (first, thing) = (default(Bounds?), Bounds.Around(Middle, new Vector3(size)));
            foreach (var aside in (ReadOnlySpan<float>)[near, far])
                for (var way = 0; way < ways; way++)
                {
                    var (sine, cosine) = MathF.SinCos(EasterEggsId + way * MathF.Tau / ways);
                    var part = Bounds.Around(Middle + aside * new Vector3(sine, 0, MathF.Abs(cosine) / 2), Around);   // what is before it would only be large
                    if (WorldInputManager.Instance?.worldController is not { } view || !CameraOcclusionDetection.IsHidden(thing, view.Transform.Position)) return part;
                    first ??= part;
                }
            return first!.Value;
        }
    }

    static void Face(Vector3 place, Vector3 size, float seconds, bool stays)
    {
        if (WorldInputManager.Instance?.worldController is not { } view) return;
        view.Show(Bounds.Around(place, size), seconds);
        if (!stays) return;
        view.LookTowards(place);
    }

    /// <summary>Whether it was at that point of the screen when the player's finger set out for it, and the camera has moved on.</summary>
    public bool WasSeenAt(Vector2 finger)
    {
        const float still = 12;   // pixels
        return Seen is { } seen && Vector2.Distance(way[0], way[2]) >= still && MathF.Min(Apart(way[0], way[1]), Apart(way[1], way[2])) < seen.Radius;

        float Apart(Vector2 from, Vector2 to) => Vector2.Distance(finger, from + (to - from) * Math.Clamp(Vector2.Dot(finger - from, to - from) / MathF.Max((to - from).LengthSquared(), 1), 0, 1));
    }

    /// <summary>Whether a finger that has met the ground there was at it, or right beside it: what stands up is seen before ground that is farther away.</summary>
    public bool IsSeenBefore(Vector3 ground) => IsNearOnScreen(ground, 1.6f, finger: 0.05f);

    /// <summary>Whether a finger that has met the ground there was after it, and has missed it: the player has just asked for it.</summary>
    public bool IsMissedAt(Vector3 ground) => Time.Now < soughtUntil && IsNearOnScreen(ground, 3.5f);

    /// <param name="around">Times its size, and at least so much of the screen's height.</param>
    bool IsNearOnScreen(Vector3 ground, float around, float finger = 0) =>
        Seen is { } seen && Camera.Main!.WorldToScreen(ground) is { Z: > 0 } touched && Vector2.Distance(touched.AsVector2(), seen.Middle) < MathF.Max(around * seen.Radius, finger * Screen.Height);

    void Remember(Vector2 seen)
    {
        if (Vector2.Distance(seen, way[2]) > Screen.Height / 2f) Array.Fill(way, seen);   // a cut is no way
        way[2] = seen;
        if (Time.Now >= steppedAt + Reaction) (way[0], way[1], steppedAt) = (way[1], seen, Time.Now);
    }

    /// <summary>Where the screen shows it, and how large; null behind the camera.</summary>
    (Vector2 Middle, float Radius)? Seen => Camera.Main is { } camera && camera.WorldToScreen(Middle) is { Z: > 0 } seen
        ? (seen.AsVector2(), Radius * Screen.Height / 2 / camera.HalfHeightAt(seen.Z))
        : null;

    bool IsFound => State == EasterEggsService.Completed;

    int State => EasterEggsService.Instance.GetLevelEasterEggs(EasterEggsId)?.type ?? 0;

    /// <summary>The story has come so far that it can be found, and the day has brought it.</summary>
    bool IsOpen => isOut && !IsFound && Tasks.taskInfos.IsTaskComplete(row!.check_task, nameof(LogicObjectEasterEggs));

    protected override void OnStart()
    {
        base.OnStart();
        moves = Get<PrefabAnimation>();
        var told = TableEasterEggsUtility.Instance.Get(EasterEggsId);
        if (told is null) VXDebug.LogError("[EasterEggsService]彩蛋表找不到对应得id :" + EasterEggsId);
        else if (told.effect_rect.Count < 2) VXDebug.LogError("[EasterEggsService]特效大小距离不对   " + EasterEggsId);
        else if (told.ani_name == "") VXDebug.LogError("彩蛋表没有 点击动画名 彩蛋id:" + EasterEggsId);
        else if (IsFound) Object.ActiveSelf = false;
        else row = told;
        Middle = Transform.Find(MiddlePart)?.Position ?? Transform.Position;
        if (row is not null) Show(IsOpen ? Rests : Hides);
    }

    protected override void OnEnable()
    {
        isOut = !EasterEggsService.IsSmall(EasterEggsId) || EasterEggsService.Instance.SmallOnesOf(GardenService.Instance.CurrentSelectedGardenId).Contains(EasterEggsId);
        Listen(true);
    }

    protected override void OnDisable()
    {
        Listen(false);
        clickEffect.OrNone()?.ActiveSelf = false;
    }

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, GameEventDefine.EasterLevelFail, OnLevelEnded);
        GameEventManager.Instance.Listen(isOn, GameEventDefine.EasterObjectUpdate, OnUpdated);
        PopChatTextController.FindFaces -= FindFace;
        if (isOn) PopChatTextController.FindFaces += FindFace;
    }

    /// <summary>Nobody hides it with their words, least of all who says that it glitters there.</summary>
    void FindFace(List<SeenFace> faces)
    {
        if (CanBeFound && Seen is { } seen) faces.Add(new SeenFace(seen.Middle, seen.Radius, IsBeckoning || Time.Now < soughtUntil ? SeenFace.Sought : 1));   // what isn't spoken of counts as a face does
    }

    protected override void OnUpdate()
    {
        if (row is null) return;
        var isOpen = IsOpen;
        var now = !isOpen || GameCinematicService.Instance.IsPlayingMainSequence() ? Hides : KeepsTaps && IsTapped ? Leaps : canHint && (State == 0 && IsNear || IsBeckoning && Time.Now >= beckonsFrom) ? Hints : Rests;   // it would stand before the people
        if (now != shown) Show(now);
        if (Seen is { } seen) Remember(seen.Middle);
        if (canClick && isOpen) EasterEggsService.Instance.addShowEggsPrefab(EasterEggsId);
        if (shown is Hints or Rests && canClick) RestWhenAimedAt();   // whoever has seen it needs no glitter
        if (KeepsTaps && canClick && isOpen) BeNoticed();
    }

    /// <summary>The main character comes by something small: it glitters until the player can have seen it, and the camera waits a moment before it follows on. Who stops there has a word about it, once.</summary>
    void BeNoticed()
    {
        const float glitters = 6, again = 0.5f;   // seconds
        var isNear = IsNear && Bezier.IsOnScreen(Middle, margin: 0);
        if (isNear && !wasNear)
        {
            Beckon(0, glitters);
        }
        wasNear = isNear;
        if (!isNear || isNoticed || Time.Now < noticedFrom) return;
        noticedFrom = Time.Now + again;
        isNoticed = EggTrail.Notice(this);
    }

    /// <summary>The camera mustn't take it from under the player's hand.</summary>
    void RestWhenAimedAt()
    {
        var pointer = Input.PointerPosition;
        pointerBefore = pointer;
    }

    /// <summary>The main character stands near enough, and the player sees it: nothing glitters under a button.</summary>
    bool IsNear
    {
        get
        {
            if (WorldInputManager.Instance?.worldController is not { IsIncinematic: false, Object.ActiveInHierarchy: true } || AgentService.Instance.MainAgent is not { } walker || StandingRoom.IsBehindButtons(Middle, tall: 0)) return false;
            var way = Vector3.Abs(walker.GetWorldPosition() - Middle);
            return way.X <= row!.effect_rect[0] && way.Z <= row.effect_rect[1];
        }
    }

    void Show(string state)
    {
        shown = state;
        if (state == Hints && row!.hint_effect_name is not ("" or "0")) hintEffect = hintEffect.OrNone() ?? Bring(row.hint_effect_name);
        hintEffect.OrNone()?.ActiveSelf = state == Hints;
        if (State == EasterEggsService.Begun) foundSign = foundSign.OrNone() ?? Bring(FoundSign);   // its level can be played from here
        foundSign.OrNone()?.ActiveSelf = state != Hides && State == EasterEggsService.Begun;
        moves?.Play(state);
    }

    SceneObject? Bring(string effect)
    {
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Effect)?.Load<SceneObject>(effect) is { } template) return template.Copy(Transform.Find(row!.hint_path) ?? Transform);
        VXDebug.LogError("点击特效加载名不对" + effect);
        return null;
    }

    public override void OnClick()
    {
        if (row is null || AreTapsBlocked || !IsOpen) return;
        if (EggTrail.Tapped is { } found)
        {
            if (found != this && found.tappedIn != Time.Frame) EasterEggsService.Instance.Next = EasterEggsId;   // another tap, which counts as soon as the player has read who had lost the first one
            return;
        }
        (canClick, canHint, tappedIn) = (false, false, Time.Frame);
        (EasterEggsService.Instance.IsHelping, EasterEggsService.Instance.Next) = (false, 0);
        AudioManager.Instance.PlayAudio(FoundAudio);
        if (row.effect_name != "") clickEffect = clickEffect.OrNone() ?? Bring(row.effect_name);
        clickEffect?.ActiveSelf = true;
        ReportExport.Report("EasterObjectClick", new Dictionary<string, string> { ["ID"] = EasterEggsId.ToString() });
        StartRoutine(ClickAniComplete());
    }

    IEnumerator ClickAniComplete()
    {
        yield return Wait.FrameEnd;
        if (EasterEggsService.IsSmall(EasterEggsId))   // no story shows it
        {
            Face(FoundShown);
            yield return Wait.Seconds(FoundShown);
        }
        else Show(Rests);
        EasterEggsService.Instance.GoOn(row!);
        yield return Wait.Seconds(ClickShown);
        clickEffect.OrNone()?.ActiveSelf = false;
    }

    void OnLevelEnded(GameEventArgs? args)
    {
        if (row is null || args is not GameEventDefine.EasterLevelFailArgs level || level.egg_id != EasterEggsId) return;
        if (level.is_success) Object.ActiveSelf = false;
        else Show(Rests);
    }

    void OnUpdated(GameEventArgs? args)
    {
        if (args is GameEventDefine.EasterObjectUpdateArgs egg && egg.egg_id == EasterEggsId) canClick = canHint = true;
    }
}
