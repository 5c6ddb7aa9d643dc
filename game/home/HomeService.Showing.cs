using System.Collections;
using System.Numerics;
using System.Text.Json;
using Engine.Content;
using Engine.Drawing;
using Engine.Navigation;
using Engine.Physics;
using tbl;

// What a guest sees and touches, and what the host says to it.
public sealed partial class HomeService
{
    const float Shown = 4.5f, Tried = 6.5f;   // seconds in which the camera stays with what the host shows where no marks wait, and with what the guest has touched there
    const float Ride = 10;                 // seconds in which it stays with the player's character on what moves, unless they get off: all of them have gone round by then
    const float Water = 0.95f;             // how high it stands in a bath
    const float Burst = 2.5f;              // seconds
    const float Tall = 2.4f;               // units: people
    const float Replied = 2.6f, Read = 3;  // seconds in which one reads what the guest says, and then the host

    Sights? sights;
    FurnitureInfo? pride;   // what the host shows this time, and stands beside: something new, what the guest has heard least of, or the pot
    bool isAboutGuest;   // what the host says to the next tap on them; the first time it isn't, as the greeting was
    bool hasMet;          // the guest was called to the host, as all marks are touched
    Routine? joy;         // of the player's character
    Routine? show;        // the same, while something new is shown
    FurnitureInfo? touched;   // at home, by the player
    Furniture? near;          // what the camera has come to last

    static NewWorldCameraController? View => HomeInputManager.Instance?.worldController;

    /// <summary>The camera is near to something, or somebody has a word about what is new: others wait with theirs.</summary>
    public bool IsShowing => IsNear || show is { IsDone: false };

    static bool IsNear => View is { IsNear: true };

    /// <summary>How many things have a mark in the home that is visited, and how many of them the player has touched.</summary>
    public (int Touched, int All) Seen => sights is { HaveAppeared: true } ? (sights.Touched, sights.All) : default;

    /// <inheritdoc cref="Sights.TapsLeft"/>
    public int TapsLeft => sights?.TapsLeft ?? 0;

    /// <summary>The guest is after something that runs.</summary>
    public bool IsChasing => isOtherHome && sights is { HaveAppeared: true, Pastime.IsRunning: true } && sights.Touched < sights.All;

    public bool IsLastSight => sights is { IsLast: true };

    /// <summary>The text that tells the guest what to do here, and then what comes of it.</summary>
    public string SightsWords => sights is null ? "" : sights.IsGuestsTurn ? sights.Pastime.IsInTurn ? "Home_Sights_Turn" : "Home_Sights_Recall" : sights.Touched < sights.All ? sights.Pastime.Words : sights.Pastime.Words + "_Done";

    /// <summary>The host stands beside what they show.</summary>
    Sights FindSights(HomeScene home)
    {
        var pastime = Hosts.Visit(freehomeInfo!.Name);
        var pot = PutOn(pastime.Pot);
        pride = news is null && pot is not null ? pot : home.GetFurnitureInfos().Values.LastOrDefault(IsInvitedTo) ?? Favourite;
        var goal = pride is { } shown && visitNpcGo.OrNone()?.Get<Agent>() is { } host ? home.PlaceBeside(shown, host, leaving: AgentService.Instance.MainAgent) : null;
        return new Sights(pastime, home.GetFurnitureInfos().Values.Where(piece => pot is null || piece != pot && piece.itemIndex != pot.ParentIndex), IsInvitedTo, [.. news?.pieces.Select(static piece => piece.item) ?? []], goal ?? Host, pastime.Tub != 0 && home.FindLike(pastime.Tub) is { } tub ? tub.Obj.Transform.Position + Water * Vector3.UnitY : Favourite?.Obj.Get<Furniture>()?.Top ?? Host);
    }

    /// <summary>The host receives the guest in their own way, tells what is new, or else has a word for them, and then what there is to do.</summary>
    public void Welcome()
    {
        const float near = 2.6f;   // seconds
        if (visitNpcGo.OrNone() is not { } host) return;
        if (pride?.Obj.Get<Furniture>() is { } thing)
        {
            if (sights is not { HaveAppeared: true }) ComeNear(thing, host.Transform.Position, near);   // else the guest is busy already
            thing.OnTapped();
        }
        var told = AIUnitUtility.Instance.Get(news?.greeting ?? 0) is { } greeting ? JsonSerializer.Deserialize<string[]>(greeting.order_popup_text_json)! : [];
        var isAwaited = sights is { All: > 0, Pastime: { IsInTurn: true } or { IsBrief: true } };   // the guest can do nothing before the host has shown it
        Tell(Words([.. isAwaited ? told.Take(1) : told, told.Length > 1 || isAwaited ? "" : SmallTalk.Hello(freehomeInfo!.Name, sights?.Pastime.Pot is null ? pride?.itemId ?? 0 : 0), sights is { All: > 0 } ? Texts.Of(SightsWords) : "", sights?.FirstHint(freehomeInfo!.Name) ?? ""]));
        if (Hosts.Find(freehomeInfo!.Name) is { gesture: { Length: > 0 } gesture }) host.GetOrAdd<NPCAnimationState>().TriggerAnimation(gesture, false, 1, "", "", 0);
    }

    /// <summary>Stars appear on all that is worth a touch, and the host goes to what is new and shows it. The player's character comes along unless the player has sent it elsewhere.</summary>
    public void ShowNews()
    {
        if (HomeScene.Instance is not { } home || visitNpcGo.OrNone()?.Get<Agent>() is not { } host) return;
        GoToNews(home, host);
        ShowSights();   // after that: what is shy comes only when the guest has arrived
    }

    void GoToNews(HomeScene home, Agent host)
    {
        const float near = 0.6f;
        var guest = AgentService.Instance.MainAgent is { } main && Vector3.Distance(main.GetWorldPosition(), AsGuest) <= near ? main : null;
        if (pride is not { } shown || home.PlaceBeside(shown, host, leaving: guest) is not { } place) return;
        if (news is not null)
        {
            host.MoveInClickFloor(place, "Walk");
            host.Brain.AddSubgoal(new GoalRotateToDirection(host, AgentDirection.GetDirection(AgentDirectionType.Camera)));
            home.StartRoutine(Present(shown, host));
        }

        if (guest is null) return;
        guest.MoveInClickFloor(Beside(place, shown.Obj.Transform.Position.X, guest.GetWorldPosition().X), "Walk");
    }

    /// <summary>Where the guest stands beside the host and is seen: if possible, on the side away from what both are there for.</summary>
    /// <param name="from">Where the guest comes from: who passes the host is hidden on the way.</param>
    static Vector3 Beside(Vector3 host, float middle, float? from = null)
    {
        const float apart = 1.9f, before = 0.6f;   // before the host, below whose words the guest would stand
        const float near = 1.3f, farBefore = 2;    // where things stand on both sides
        var aside = host.X < middle ? -1 : 1;
        var (beside, across) = (host + new Vector3(aside * apart, 0, -before), host with { X = 2 * middle - host.X });
        var isPastHost = from < host.X != beside.X < host.X && from is not null;
        Vector3[] spots = [isPastHost ? across : beside, isPastHost ? beside : across, beside with { X = 2 * host.X - beside.X }, host + new Vector3(aside * near, 0, -farBefore), host + new Vector3(-aside * near, 0, -farBefore)];
        return spots.Where(IsSeen).DefaultIfEmpty(beside).First();
    }

    static bool IsSeen(Vector3 spot) => StandingRoom.IsOnGround(spot) && HomeScene.Instance?.SpotInSight(spot) is null;

    /// <summary>Where host and guest stand side by side: as near to a place as both are seen; none where it is too full.</summary>
    static (Vector3 Host, Vector3 Guest)? Together(Vector3 middle, bool isHostLeft)
    {
        const float apart = 0.95f, step = 0.5f, most = 5;   // units; the first from the middle between them
        const int ways = 12;
        var aside = (isHostLeft ? apart : -apart) * Vector3.UnitX;
        for (var far = 0f; far <= most; far += step)
            for (var way = 0; way < ways; way++)
            {
                var (side, along) = MathF.SinCos(way * MathF.Tau / ways);
                var spot = new Vector3(middle.X + far * side, 0, middle.Z - far * along);
                if (IsSeen(spot) && IsSeen(spot - aside) && IsSeen(spot + aside)) return (spot - aside, spot + aside);
            }
        return null;
    }

    IEnumerator Present(FurnitureInfo piece, Agent host)
    {
        do yield return null; while (IsWalking(host));
        if (host.Alive() && piece.Obj.Alive() && Seen.Touched == 0) Marvel(piece, host.GetWorldPosition(), Shown);   // else the guest is busy already
    }

    void ShowSights()
    {
        if (sights is not { HaveAppeared: false, All: > 0 }) return;
        View?.StepBack();   // marks are all over the room
        sights.Appear();
    }

    /// <summary>What the player was invited to see answers with all it has, and the camera comes close, unless marks would move away from the finger.</summary>
    /// <param name="beside">Who belongs to the picture, with the host, who has a word about it.</param>
    void Marvel(FurnitureInfo piece, Vector3 beside, float seconds, bool isHeard = true)
    {
        if (HomeScene.Instance is not { } home || piece.Obj.Get<Furniture>() is not { } thing) return;
        if (Seen.Touched == Seen.All && (isOtherHome || View is { IsInUse: false })) ComeNear(thing, beside, seconds);
        thing.OnTapped(isHeard);
        var before = Vector3.Lerp(piece.Obj.Transform.Position, thing.Top, 0.5f) + AgentDirection.GetDirection(AgentDirectionType.Camera);
        home.StartRoutine(HomeScene.Show(Assets.Load<SceneObject>("effects/home/Marvel")!, before, Burst));
    }

    void ComeNear(Furniture thing, Vector3 beside, float seconds)
    {
        near = thing;
        KeepWordsAway();
        var seen = (thing.Collider?.Bounds ?? new Bounds(thing.Transform.Position, thing.Top)).Join(Figure(beside));
        View?.Show(visitNpcGo.OrNone() is { } host ? seen.Join(Figure(host.Transform.Position)) : seen, seconds, isOtherHome ? NewWorldCameraController.Closest : 1);
    }

    void KeepWordsAway()
    {
        PopChatTextController.FindFaces -= FindNews;
        PopChatTextController.FindFaces += FindNews;
    }

    /// <summary>Words in bubbles hide neither what the camera is near to nor what the player has just put up: they are about it.</summary>
    void FindNews(List<SeenFace> faces)
    {
        if (Camera.Main is not { } camera) return;
        var isAbout = IsNear && near.Alive();
        if (isAbout && AgentService.Instance.MainAgent is { } rider && IsRiding(rider))   // who comes behind their own words, and what is above them, such as a balloon
        {
            var (feet, top) = (rider.GetWorldPosition(), TopOf(near!));
            var head = feet + Tall * near!.Sitter * Vector3.UnitY;
            AddRound(feet, head, Tall * near.Sitter / 2, SeenFace.Sought);
            if (top.Y > head.Y) AddRound(head, top, BreadthOf(near), SeenFace.Sought);
        }
        else if (isAbout) Add(near!, SeenFace.Sought);
        if (isOtherHome || HomeScene.Instance is not { } home) return;
        foreach (var piece in home.Landed)
            if (piece.Obj.Alive() && piece.Obj.Get<Furniture>() is { } thing && !(isAbout && thing == near)) Add(thing, isAbout ? 1 : SeenFace.Sought);

        void Add(Furniture thing, float weight) => AddRound(thing.Look.Position, TopOf(thing), BreadthOf(thing), weight);

        static Vector3 TopOf(Furniture thing) => thing.Top + thing.Look.Position - thing.Transform.Position;   // it may fly

        static float BreadthOf(Furniture thing) => thing.Collider?.Bounds.Size.X ?? 1;

        void AddRound(Vector3 low, Vector3 high, float broad, float weight)
        {
            const int most = 4;   // circles, one above the other, in what is slender
            var (top, foot, side) = (camera.WorldToScreen(high).AsVector2(), camera.WorldToScreen(low).AsVector2(), camera.WorldToScreen(low + broad / 2 * Vector3.UnitX).AsVector2());
            var (tall, radius) = (Vector2.Distance(top, foot), Vector2.Distance(side, foot));
            var count = Math.Clamp((int)(tall / MathF.Max(1, 2 * radius)), 1, most);
            for (var i = 0; i < count; i++) faces.Add(new SeenFace(Vector2.Lerp(foot, top, (i + 0.5f) / count), tall / (2 * count), weight));
        }
    }

    /// <summary>Guest and host are together in the picture for the best moment of the visit: things still answer, but nobody is sent away.</summary>
    public bool IsCelebrating => isOtherHome && hasMet && invited is not null && (!HasCheered || IsNear);

    /// <summary>The room that somebody takes, with their hat.</summary>
    internal static Bounds Figure(Vector3 place)
    {
        const float wide = 1.8f, tall = 3;
        return Bounds.Around(place + tall / 2 * Vector3.UnitY, new Vector3(wide, tall, wide));
    }

    bool IsInvitedTo(FurnitureInfo piece) => isOtherHome && invited?.pieces is [.., var newest] && newest.item == piece.itemId;

    /// <summary>The player's character is on its way.</summary>
    public static bool IsGuestWalking => AgentService.Instance.MainAgent is { } guest && IsWalking(guest);

    internal static bool IsWalking(Agent who) => who.Alive() && who.Brain.GetFirstGoal() is GoalMoveToPosition;

    /// <summary>A finger has come down on a piece. A guest who has missed a mark is reminded of what there is to do.</summary>
    public void OnTapped(FurnitureInfo piece)
    {
        if (!isOtherHome || sights?.IsMissed(piece) is not true)
        {
            Touch(piece);
            return;
        }
        sights.Startle(piece);
        Miss();
    }

    /// <summary>The guest is reminded of what there is to do, and hears when it has become easier.</summary>
    void Miss()
    {
        if (sights!.Miss()) Say(Texts.Of("Home_Sights_Tired"));
        LuaService.Instance.FireEvent("SightMissed");
    }

    /// <summary>A finger has come down on the floor. While a host's game runs, one that has only missed a mark sends nobody there.</summary>
    /// <returns>Whether the player's character is to walk to it.</returns>
    public bool IsWayMeant(Vector2 finger)
    {
        if (IsCelebrating) return false;
        if (!isOtherHome || sights?.IsMissed(finger) is not true) return true;
        Miss();
        return false;
    }

    /// <summary>The player touches a piece of furniture, at home or as a guest: their character goes there and likes it, and it answers.</summary>
    public void Touch(FurnitureInfo piece)
    {
        if (HomeScene.Instance is not { } home || AgentService.Instance.MainAgent is not { } guest) return;
        if (IsCelebrating)
        {
            piece.Obj.Get<Furniture>()?.OnTapped();
            return;
        }
        joy?.Stop();
        if (isOtherHome) guest.Get<PopupChat>()?.HidePopup();   // what they said was about another thing
        if (isOtherHome && invited is not null && sights?.Slip(piece) is true)
        {
            Say(Texts.Of(sights.Pastime.Words + "_Slips_" + sights.TapsLeft));
            LuaService.Instance.FireEvent("SightTouched");
            return;
        }
        if (isOtherHome && invited is not null && sights?.MistakeAt(piece) is { } mistake)
        {
            Say(Remarks.Next(sights.Pastime.Words + mistake));
            return;
        }
        var hadMark = Count(piece, guest);
        var ofMark = hadMark ? sights!.Words : "";
        var isHeard = !hadMark || sights!.Pastime.Tune is null;
        if (!isOtherHome)
        {
            touched = piece;
            Record.Cherish(piece.itemId);
            LuaService.Instance.FireEvent("PieceTouched", piece.itemId);
        }
        if (hadMark && sights!.Pastime.IsRunning) TellOf(piece, ofMark);   // it may be far from the thing
        else if (IsAdmired(piece, guest, ofMark)) joy = home.StartRoutine(Admire(piece, guest, isHeard));
        else
        {
            var way = hadMark ? null : home.PlaceBeside(piece, guest);   // who has found a mark stays where they are
            if (isOtherHome || way is null) piece.Obj.Get<Furniture>()?.OnTapped(isHeard);
            else piece.Obj.Get<Furniture>()?.OnPressed();
            if (!hadMark && invited is not null && sights?.HintOn(piece, freehomeInfo!.Name) is { } hint) Tell(Words(hint));
            else if (hadMark || sights is not { Pastime.IsRunning: true } || Seen.Touched == Seen.All) TellOf(piece, ofMark);   // else the words would cover what runs away
            if (way is not { } place) return;
            guest.MoveInClickFloor(place, isOtherHome ? "Walk" : "Run");   // the floor below the finger is behind it
            joy = home.StartRoutine(TryOut(piece, guest, place));
        }
    }

    /// <summary>While furnishing, the player has the piece in hand that they touched last.</summary>
    public void TakeTouched()
    {
        if (HomeScene.Instance is { } home && touched is { Obj: var thing } && thing.Alive()) _ = home.SetSelected(touched);
    }

    /// <summary>The player has sent their character there: it uses the piece. At home the camera is there first, and the character has a word about it.</summary>
    IEnumerator TryOut(FurnitureInfo piece, Agent guest, Vector3 place)
    {
        const float coming = 3, near = 6;   // seconds, at most; and units
        var seat = piece.Obj.Get<Furniture>() is { Seat: var on } && on != default ? piece.Obj.Transform.Position : place;
        if (!isOtherHome) yield return HurryTo(piece, guest, seat, Shown + coming);
        if (seat != place && guest.Alive() && Vector3.Distance(guest.GetWorldPosition(), seat) < near) place = guest.GetWorldPosition();   // furniture may close the way: who is as near as can be gets on all the same
        yield return Enjoy(guest, place, piece);
        if (CurrentState == HomeState.Assembling || !piece.Obj.Alive() || piece.Obj.Get<Furniture>() is not { } thing) yield break;   // who furnishes by now wants to see the whole room
        if (!IsBeside(guest, place))
        {
            if (!isOtherHome) thing.ShowOff();   // that is what the player has tapped it for
            yield break;
        }
        if (!isOtherHome || thing.Use != "") SoundEngineAudioService.Instance.Play(thing.Sound);
        if (isOtherHome) yield break;
        ComeNear(thing, seat, IsRiding(guest) ? Ride : Shown);
        View?.Keep();
        var head = thing.Seat == default ? place + Tall * Vector3.UnitY : thing.SeatNow + Tall * thing.Sitter * Vector3.UnitY;
        HomeScene.Instance?.StartRoutine(HomeScene.Show(Assets.Load<SceneObject>("effects/home/Hearts")!, head, Burst));
        guest.Get<PopupChat>()?.ShowAnew(Words(Remarks.Own(piece.itemId)));
        if (!IsRiding(guest)) yield break;
        do yield return null; while (IsRiding(guest));
        View?.StepBack();
    }

    static bool IsRiding(Agent guest) => guest.Alive() && guest.Brain.GetFirstGoal() is GoalUse { IsRide: true };

    /// <summary>The camera comes near at once. Whoever is outside its picture by then has the way to its edge behind them.</summary>
    IEnumerator HurryTo(FurnitureInfo piece, Agent owner, Vector3 seat, float seconds)
    {
        if (piece.Obj.Get<Furniture>() is { } thing) ComeNear(thing, seat, seconds);
        do
        {
            if (owner.navMeshAgent is { HasPath: true, Destination: var goal } way && EdgeOfPicture(way) is { } edge)
            {
                owner.SetWorldPosition(edge);
                owner.MoveInClickFloor(goal, "Run");
            }
            yield return null;
        }
        while (IsWalking(owner));
    }

    /// <summary>The last point of a way that isn't in the picture yet; none for whoever is seen, or is nearly there.</summary>
    static Vector3? EdgeOfPicture(NavAgent way)
    {
        const float step = 0.5f;   // units
        var (at, unseen) = (way.Transform.Position, default(Vector3?));
        if (IsSeen(at)) return null;
        foreach (var corner in way.Path)
            while (at != corner)
            {
                var left = corner - at;
                at = left.Length() <= step ? corner : at + Vector3.Normalize(left) * step;
                if (IsSeen(at)) return unseen;
                unseen = at;
            }
        return null;

        static bool IsSeen(Vector3 feet)
        {
            const float aside = 0.05f;   // of the picture: half a person
            return Camera.Main is { } camera && camera.WorldToView(feet) is { X: > -aside and < 1 + aside, Y: < 1 } && camera.WorldToView(feet + Tall * Vector3.UnitY).Y > 0;
        }
    }

    /// <summary>The player may have sent them elsewhere.</summary>
    static bool IsBeside(Agent guest, Vector3 place)
    {
        const float near = 1;
        return guest.Alive() && Vector3.Distance(guest.GetWorldPosition(), place) < near;
    }

    /// <summary>Whoever has come to a piece uses it, if one can, or else is glad of it. It answers them.</summary>
    internal static IEnumerator Enjoy(Agent guest, Vector3 place, FurnitureInfo piece)
    {
        do yield return null; while (IsWalking(guest));
        if (!IsBeside(guest, place) || !piece.Obj.Alive() || piece.Obj.Get<Furniture>() is not { } thing) yield break;
        if (thing.Use == "") guest.Rejoice(2);
        else
        {
            guest.Brain.RemoveAllSubgoals();
            guest.Brain.AddSubgoal(new GoalUse(guest, thing));
        }
        if (thing.Seat != default) thing.Halt();
        if (thing.Answers) thing.Stir();
    }

    /// <summary>The same, and the player sees it from nearby, unless they are busy elsewhere.</summary>
    internal IEnumerator EnjoyInSight(Agent guest, Vector3 place, FurnitureInfo piece)
    {
        do yield return null; while (IsWalking(guest) || IsShowing);
        if (View is { IsInUse: false } view) view.EndAdmiring();   // the player has seen all that they have arranged
        if (IsBeside(guest, place) && piece.Obj.Alive()) Marvel(piece, place, Tried);
        yield return Enjoy(guest, place, piece);
    }

    /// <summary>It is what the player came for: it answers, both are glad, and have a word about it, one after the other.</summary>
    IEnumerator Admire(FurnitureInfo piece, Agent guest, bool isHeard)
    {
        var host = visitNpcGo.OrNone()?.Get<Agent>();
        var isFar = IsFar(piece, guest) && !StaysAway(piece, guest);
        if (isFar && HomeScene.Instance?.PlaceBeside(piece, guest) is { } place) guest.MoveInClickFloor(place, "Walk");
        Marvel(piece, isFar ? piece.Obj.Transform.Position : guest.GetWorldPosition(), Tried, isHeard);
        visitNpcGo.OrNone()?.Get<PopupChat>()?.HidePopup();
        if (invited!.reply != "") guest.Get<PopupChat>()?.ShowPopup(Words(invited.reply));
        foreach (var who in (Agent?[])[guest, host])
            if (who is not null && !IsWalking(who)) who.Rejoice(2);
        yield return Wait.Seconds(Replied);
        if (!piece.Obj.Alive()) yield break;
        guest.OrNone()?.Get<PopupChat>()?.HidePopup();
        TellOf(piece);
    }

    static bool IsFar(FurnitureInfo piece, Agent guest)
    {
        const float far = 4;   // units
        return Vector3.Distance(guest.GetWorldPosition(), piece.Obj.Transform.Position) > far;
    }

    /// <summary>It is what the player came for. Where a mark on it has words of its own, that counts only for something new.</summary>
    bool IsAdmired(FurnitureInfo piece, Agent guest, string ofMark) => IsInvitedTo(piece) && (ofMark == "" || news is not null && !StaysAway(piece, guest));

    /// <summary>The guest touches it from afar: whoever walks drives the other marks away.</summary>
    bool StaysAway(FurnitureInfo piece, Agent guest) => IsFar(piece, guest) && Seen.Touched < Seen.All && sights!.Pastime.IsShy;

    /// <summary>The guest may have touched another piece with a star, or even the last one.</summary>
    bool Count(FurnitureInfo piece, Agent guest)
    {
        if (!isOtherHome) return false;
        ShowSights();
        if (sights?.Touch(piece) is not true) return false;
        if (!sights.Pastime.IsRunning) SmallTalk.Remember(freehomeInfo!.Name, piece.itemId);
        LuaService.Instance.FireEvent("SightTouched");
        if (sights.Touched == sights.All && visitNpcGo.OrNone()?.Get<PopupChat>() is { } host) HomeScene.Instance?.StartRoutine(Applaud(host, piece, IsAdmired(piece, guest, sights.Words) ? Replied + Read : Read));
        return true;
    }

    /// <summary>Whatever the guest touches, the host has a word about it, and another one the next time.</summary>
    /// <param name="ofMark">What they say in its place to the mark that was on it; "" for nothing.</param>
    void TellOf(FurnitureInfo piece, string ofMark = "")
    {
        if (invited is null) return;   // the host says goodbye
        if (ofMark != "") Remarks.Pass(piece.itemId);
        Say(ofMark != "" ? ofMark : Remarks.Next(piece.itemId));
    }

    void Say(string words)
    {
        if (words != "") visitNpcGo.OrNone()?.Get<PopupChat>()?.ShowAnew(Words(words));
    }

    /// <summary>One after the other; empty ones aren't said.</summary>
    internal static AIUnit Words(params IEnumerable<string> words) => new() { order_popup_text_json = JsonSerializer.Serialize(words.Where(static text => text != "")) };

    /// <summary>The guest has touched all that had a mark: what they have won by that leaps out of the last piece, or of where all was gathered, to where they stand beside the host, and the whole room answers, one piece after the other. To a tune it does so again, and all dance.</summary>
    IEnumerator Applaud(PopupChat host, FurnitureInfo last, float after)
    {
        const float between = 0.12f;   // seconds
        yield return Wait.Seconds(after);
        if (!host.Alive() || invited is null || sights is not { Pastime: var pastime } seen) yield break;   // the host says goodbye
        joy?.Stop();
        hasMet = true;
        View?.StepBack();
        if (AgentService.Instance.MainAgent is { } guest)
        {
            if (pastime.Pot is { } soup && Favourite is { } pot && host.Get<Agent>() is { } cook) yield return Serve(last = pot, cook, guest, soup);
            else if (host.Get<Agent>() is { } friend) yield return Meet(friend, guest);
            if (!host.Alive() || invited is null) yield break;
            if (HasPresent || Treat != 0) yield return HomeScene.Instance!.Surprise(last, guest);
        }
        if (!host.Alive() || invited is null) yield break;
        HasCheered = true;
        LuaService.Instance.FireEvent("SightsCheered");
        SoundEngineAudioService.Instance.Play(pastime.Tune ?? "Win");
        var rounds = pastime.Tune is null ? 1 : 2;
        host.HidePopup();
        foreach (var who in (Agent?[])[host.Get<Agent>(), AgentService.Instance.MainAgent])
            if (who is not null && !IsWalking(who)) who.Rejoice(2 * rounds);
        var gives = HasPresent || Treat != 0;
        host.ShowPopup(Words(invited.farewell, gives ? "" : Promise));   // who has something for the guest says goodbye after that
        var pieces = HomeScene.Instance!.GetFurnitureInfos().Values.OrderBy(static piece => piece.Obj.Transform.Position.X).ToList();
        for (var i = 0; i < pieces.Count * rounds; i++)
        {
            if (!host.Alive()) yield break;
            if (pieces[i % pieces.Count].Obj.Get<Furniture>() is not { Answers: true } thing) continue;
            thing.Stir();
            if (!IsAtFaces(thing.Top)) seen.Cheer(thing.Top);
            yield return Wait.Seconds(between);
        }
        while (host.Alive() && host.IsTalking) yield return null;
        if (host.Alive() && invited is not null && gives) LuaService.Instance.FireEvent("VisitOver");   // nobody waits for what they have won

        static bool IsAtFaces(Vector3 place)   // what flies up there would hide them from nearby
        {
            const float clear = 4;   // units
            return IsNear && AgentService.Instance.MainAgent is { } guest && Vector3.Distance(place with { Y = 0 }, guest.GetWorldPosition()) < clear;
        }
    }

    /// <summary>For the best moment of the visit guest and host come together, behind the tub if they have filled one, and the camera to both. It steps back in time to see the whole room answer.</summary>
    IEnumerator Meet(Agent host, Agent guest)
    {
        const float patience = 5, near = 4.2f;   // seconds
        const float behind = 0.8f;               // units
        var tub = sights is { Pastime.Tub: not 0 and var bath } && HomeScene.Instance?.FindLike(bath) is { } piece && piece.Obj.Get<Furniture>()?.Collider is { Bounds: var room } ? room : default(Bounds?);
        var middle = tub is { } full ? new Vector3(full.Center.X, 0, full.Max.Z + behind) : View?.Whole.Center ?? default;
        if (Together(middle, host.GetWorldPosition().X < guest.GetWorldPosition().X) is var (one, other))
        {
            host.MoveInClickFloor(one, "Walk");
            guest.MoveInClickFloor(other, "Walk");
        }
        else guest.MoveInClickFloor(Beside(host.GetWorldPosition(), pride?.Obj.Transform.Position.X ?? 0), "Walk");
        var since = Time.Now;
        do yield return null; while (Time.Now < since + patience && (IsWalking(guest) || IsWalking(host)));
        if (!host.Alive() || !guest.Alive() || invited is null) yield break;
        foreach (var who in (Agent[])[host, guest]) who.Brain.AddSubgoal(new GoalRotateToDirection(who, AgentDirection.GetDirection(AgentDirectionType.Camera)));
        this.near = null;   // words may cover things, but no faces
        var both = Figure(host.GetWorldPosition()).Join(Figure(guest.GetWorldPosition()));
        View?.Show(tub is { } seen ? both.Join(seen) : both, near);
    }

    /// <summary>The guest has seen what the host has given them, and hears why it is worth coming back.</summary>
    public void SayGoodbye() => Tell(Words(Promise));

    /// <summary>What makes it worth coming back: one thing, as the guest is about to go. What is planned stands in the next invitation.</summary>
    string Promise => Hosts.Find(freehomeInfo!.Name)?.again.Replace("{thing}", Hosts.KeptBy(freehomeInfo.Name)) ?? "";

    /// <summary>Who is visited has a word about their guest, and the next time about this and that.</summary>
    void Chat()
    {
        var words = isAboutGuest ? SmallTalk.Next(freehomeInfo!.Name) : "";
        isAboutGuest = !isAboutGuest;
        Tell(words != "" ? Words(words) : AIUnitUtility.Instance.Get(Hosts.Find(freehomeInfo!.Name)?.chat ?? 0));
    }

    /// <summary>The host says it at once, whatever they were saying.</summary>
    void Tell(AIUnit? words)
    {
        if (visitNpcGo.OrNone() is not { } host || words is null) return;
        if (host.Get<Agent>()?.navMeshAgent is not { HasPath: true }) host.GetOrAdd<NPCAnimationState>().TriggerAnimation("Wave", false, 1, "", "", 0);   // nobody waves while walking
        host.Get<PopupChat>()?.ShowAnew(words);
    }

    /// <summary>The thing at somebody else's whose mark a finger means.</summary>
    public FurnitureInfo? StarredAt(Vector2 finger) => isOtherHome ? sights?.At(finger) : null;

    /// <summary>Who is visited has another word for whoever taps on them; at home fans do.</summary>
    /// <returns>False when the tap has met somebody or something else.</returns>
    public bool AnswerTap(in Ray ray)
    {
        if (visitNpcGo.OrNone() is not { } host) return HomeFan.AnswerTap(ray);
        if (!Rays.Cast(ray, out var met, 1 << LayerUtil.NPC) || met.Collider.Object != host) return false;
        if (invited is null || IsCelebrating) return true;   // they say goodbye, or what the guest has won
        if (sights is not { IsGuestsTurn: true }) Chat();
        else
        {
            Say(Remarks.Next($"Host_{freehomeInfo!.Name}_Repeat"));
            sights.Appear();
        }
        return true;
    }
}
