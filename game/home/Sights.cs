using System.Collections;
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Effects;
using Engine.Physics;
using tbl;

/// <summary>What has a mark in the home of somebody else until the guest has touched it: what they were invited to see, and what is well in sight: first what is new, then what the player has heard least of, then the most remarkable. Things of a kind count as one. The more is new, the more there are, and the last one comes as a surprise, when the others are gone. What the marks are, and how they come, is the host's <see cref="Pastime"/>.</summary>
sealed partial class Sights
{
    const int Fewest = 3, Usual = 5, Most = 6;
    const float BurstLife = 2.2f, Calm = 0.7f; // seconds
    const float Above = 0.35f, Apart = 1.6f;   // a piece, and from each other, in units
    const float Larger = 2.2f, Taller = 1.9f;  // the surprise than the others, and where those are animals beside people
    const float Tall = 2.4f;                   // the host
    const float Legs = 0.85f;                  // from the middle of what stands somewhere down, in units
    const int Slips = 2;   // of the last one that runs, before it is caught
    const int Tiring = 4;  // misses

    static readonly Vector3 Aside = Vector3.Normalize(new Vector3(0.5f, 0, 1));   // what stands somewhere looks at the guest from the side

    readonly Dictionary<int, SceneObject> left = [];   // by item
    readonly List<FurnitureInfo> answering;
    readonly SceneObject? surprise;
    readonly Vector3 speaker, pot;
    readonly HashSet<SceneObject> covered = [];   // what was seen for its moment, and is to be remembered
    float patience = 15;   // seconds until all is played once more to a guest who doesn't go on,
    double forgottenAt;    // and when that is
    double calmAt;         // when shy ones come back
    int inVain;
    int misses;   // touches that have missed what runs, since the last one that didn't
    SceneObject? wanted;   // the mark of which the host has said where it hides,
    FurnitureInfo? named;  // and beside what
    Vector3 last;   // where the mark was that flies or runs from thing to thing
    readonly List<FurnitureInfo> places = [];   // where marks were at first; who runs takes turns there, and comes last to where they have just been
    int slips = Slips;
    SceneObject? missed, hinted;   // whose turn it is, after a touch that came too early, and after a second one
    bool hasPlayed;   // the host, at least one of those that are to be remembered
    bool isStartled, hasSlipped;   // what runs has heard the guest; or was touched, and got away
    Vector3 found;   // what was touched last, and until when it is seen there
    double foundUntil;
    Vector3 vacated;   // where what runs was before, and until when the guest may still press there
    double vacatedUntil;
    readonly SceneObject flying = new("Cheers");
    Routine? showing;

    /// <param name="news">The items that have come since the guest was there.</param>
    /// <param name="speaker">Where the host stands and talks.</param>
    /// <param name="pot">Where all that was touched is gathered, if it is.</param>
    public Sights(Pastime pastime, IEnumerable<FurnitureInfo> pieces, Func<FurnitureInfo, bool> isInvitedTo, IReadOnlyCollection<int> news, Vector3 speaker, Vector3 pot)
    {
        const int known = 2;   // beside what is new
        (Pastime, this.speaker, this.pot, last) = (pastime, speaker, pot, speaker + Tall * Vector3.UnitY);
        answering = [.. pieces.Where(static piece => piece.Obj.Get<Furniture>() is { Answers: true })];
        var most = pastime.IsHidden ? Fewest : Math.Clamp(answering.Select(static piece => piece.itemId).Distinct().Count(news.Contains) + known, Usual, Most);
        foreach (var piece in answering
            .Where(piece => isInvitedTo(piece) || IsInSight(piece.Obj.Get<Furniture>()!, speaker))
            .OrderByDescending(isInvitedTo).ThenByDescending(piece => news.Contains(piece.itemId)).ThenBy(static piece => Remarks.Heard(piece.itemId)).ThenByDescending(FameOf))
        {
            if (left.Count == most) break;
            var star = StarOf(piece.Obj.Get<Furniture>()!);
            if (left.ContainsKey(piece.itemId) || left.Values.Any(other => AreClose(other.Transform.Position, star))) continue;
            var copy = Effect(pastime.Marks[left.Count % pastime.Marks.Length]).Copy(piece.Obj.Transform);
            copy.Transform.Position = pastime.IsShy ? SpotOf(piece.Obj.Get<Furniture>()!) : IsSolid(copy) ? star + (Legs - Above) * Vector3.UnitY : star;
            if (IsSolid(copy)) copy.Transform.Forward = Aside;
            if (IsHalfHidden) PutIntoRoom(copy);
            left.Add(piece.itemId, copy);
            places.Add(piece);
            surprise = copy;
        }
        if (pastime.HasSides) surprise = TakeSides();
        All = left.Count;
        if (All < Fewest || pastime.IsHidden) surprise = null;
        Enlarge(surprise, IsHalfHidden || IsSolid(surprise) ? Taller : Larger);
        Hide();
    }

    /// <summary>Whether two marks are beside each other, or one would hide the other.</summary>
    static bool AreClose(Vector3 a, Vector3 b)
    {
        const float seen = 1.1f;   // units across the view
        if (Vector3.Distance(a, b) < Apart) return true;
        if (Camera.Main?.Transform.Position is not { } eye) return false;
        return Vector3.Distance(Vector3.Normalize(a - eye), Vector3.Normalize(b - eye)) * Vector3.Distance(a, eye) < seen;
    }

    /// <summary>The marks are left in the order of a march.</summary>
    /// <returns>The last one, in the middle.</returns>
    SceneObject? TakeSides()
    {
        var row = left.OrderBy(static mark => mark.Value.Transform.Position.X).ToList();
        left.Clear();
        for (var i = 0; i < row.Count; i++)
        {
            var (item, mark) = row[i % 2 == 0 ? i / 2 : ^(i / 2 + 1)];
            left.Add(item, mark);
        }
        return left.Values.LastOrDefault();
    }

    /// <summary>Where all of it is seen: what is large comes down from the upper edge of the picture.</summary>
    static Vector3 InPicture(SceneObject mark, Vector3 place)
    {
        const float step = 0.1f, most = 3;   // units; where that isn't enough it stays in its place
        if (Camera.Main is not { } camera) return place;
        var edge = camera.Aspect > 1 ? 0.03f : 0.12f;   // a part of the picture; in upright windows the host's name hangs there
        var high = mark.GetAllBelow<MeshRenderer>(inactiveToo: true).Select(static body => body.Transform.LocalPosition.Y + body.LocalBounds.Max.Y * body.Transform.LocalScale.Y).DefaultIfEmpty().Max();
        for (var down = 0f; down < most; down += step)
            if (camera.WorldToView(place + (high - down) * Vector3.UnitY).Y <= 1 - edge) return place - down * Vector3.UnitY;
        return place;
    }

    static void Enlarge(SceneObject? mark, float times)
    {
        foreach (var part in mark?.GetAllBelow<ParticleSystem>(inactiveToo: true) ?? []) part.Transform.LocalScale *= times;   // of each only its own scale counts
        foreach (var body in mark?.GetAllBelow<MeshRenderer>(inactiveToo: true) ?? []) body.Transform.LocalScale *= times;
    }

    /// <summary>It isn't drawn, but has a body, which stands in the room.</summary>
    static bool IsSolid(SceneObject? mark) => mark?.GetAllBelow<MeshRenderer>(inactiveToo: true).Count > 0;

    /// <summary>What stands before it hides a part of it, and no light tells where it is.</summary>
    static void PutIntoRoom(SceneObject mark)
    {
        Darken(mark);
        mark.Get<ParticleSystem>()?.SortingOrder = 0;
    }

    /// <summary>No light is behind it any more.</summary>
    static void Darken(SceneObject mark)
    {
        foreach (var part in mark.GetAllBelow<ParticleSystem>(inactiveToo: true))
            if (part.Object != mark) part.Object.DestroyNow();
    }

    static SceneObject Effect(string name) => Assets.Load<SceneObject>("effects/" + name)!;

    void Hide()
    {
        foreach (var mark in left.Values) mark.OrNone()?.ActiveSelf = false;
    }

    public Pastime Pastime { get; }

    /// <summary>Whether the host has greeted the guest, or the guest couldn't wait.</summary>
    public bool HaveAppeared { get; private set; }

    /// <summary>Only the surprise is left.</summary>
    public bool IsLast => left.Count == 1 && surprise is not null && left.ContainsValue(surprise);

    /// <summary>How many taps the last one takes that runs; 0 as long as there are others.</summary>
    public int TapsLeft => Pastime.IsRunning && IsLast ? slips + 1 : 0;

    /// <summary>What is left appears, one after the other, and so does what has been hidden since.</summary>
    public void Appear()
    {
        HaveAppeared = true;
        if (!Pastime.IsRunning) Hide();
        covered.Clear();
        LuaService.Instance.FireEvent("SightsAppear");
        if (Pastime.IsHidden) HidingNear(last)?.Stir();
        else if (showing is not { IsDone: false }) showing = HomeScene.Instance?.StartRoutine(Show());
    }

    /// <summary>The guest leaves, and nothing of it goes along.</summary>
    public void End()
    {
        showing?.Stop();
        flying.OrNone()?.DestroyNow();
        if (Pastime.Tune is { } tune) SoundEngineAudioService.Instance.Stop(tune);
    }

    IEnumerator Show()
    {
        const float between = 0.12f;   // seconds
        while (left.Count > 0)
        {
            if (Pastime.IsShy && HomeService.IsGuestWalking)
            {
                Scatter();
                yield return null;
            }
            else if (Time.Now < calmAt) yield return null;
            else if (Next() is not { } next)
            {
                if (IsToBeRemembered && Time.Now > forgottenAt)
                {
                    patience *= 2;   // who looks around meanwhile isn't disturbed for long
                    Appear();
                }
                yield return null;
            }
            else if (Pastime.IsRunning) yield return Run(next);
            else if (Pastime.IsInTurn || IsToBeRemembered) yield return Play(next);
            else
            {
                next.ActiveSelf = true;
                SoundEngineAudioService.Instance.Play(Pastime.Sound);
                yield return Wait.Seconds(Pastime.IsShy ? Calm : between);
            }
        }
    }

    /// <summary>One after the other is large for as long as its part of the tune is heard: that is what the guest has to remember. The first one waits until nobody walks through the picture, and the guest reads what to do.</summary>
    IEnumerator Play(SceneObject mark)
    {
        const float listening = 0.9f, reading = 1, larger = 1.7f;   // seconds, then those before all of it, and times
        if (covered.Count == 0 && !left.Values.Any(static other => other.Alive() && other.ActiveSelf))
        {
            do yield return null; while (HomeService.IsGuestWalking || PopupChat.HasAnybodyMoreToSay);
            yield return Wait.Seconds(reading);
        }
        if (!IsLeft(mark)) yield break;
        Enlarge(mark, larger);
        mark.Transform.Position = InPicture(mark, mark.Transform.Position);
        mark.ActiveSelf = hasPlayed = true;
        SoundEngineAudioService.Instance.Play(Pastime.Tune is { } tune ? tune + (Touched + covered.Count + left.Values.Count(static mark => mark.ActiveSelf)) : Pastime.Sound);
        yield return Wait.Seconds(listening);
        if (!mark.Alive()) yield break;
        Enlarge(mark, 1 / larger);
        if (Pastime.IsBrief && covered.Add(mark)) mark.ActiveSelf = false;
        if (Next() is not null) yield break;
        AwaitGuest();
        LuaService.Instance.FireEvent("SightsAppear");
    }

    void AwaitGuest() => forgottenAt = Time.Now + patience;

    /// <summary>The host has played what the guest is to do after them, and more than one thing is left of it.</summary>
    bool IsToBeRemembered => (Pastime.IsInTurn || Pastime.IsBrief) && left.Count > 1;

    /// <summary>It is playing.</summary>
    bool IsPlaying => Next() is not null || Pastime.IsBrief && left.Values.Any(static mark => mark.Alive() && mark.ActiveSelf);

    /// <summary>The host is about to play for the first time, and the view still comes back from them: things answer until then.</summary>
    bool IsAboutToPlay => IsToBeRemembered && !hasPlayed;

    /// <summary>The host has played all that is to be remembered, and would do so again.</summary>
    public bool IsGuestsTurn => HaveAppeared && IsToBeRemembered && !IsPlaying;

    /// <summary>What is to appear now, if anything.</summary>
    SceneObject? Next()
    {
        var next = default(SceneObject);
        foreach (var mark in left.Values)
        {
            if (!mark.Alive() || mark == surprise && !IsLast) continue;
            if (!mark.ActiveSelf && !covered.Contains(mark)) next ??= mark;
        }
        return next;
    }

    /// <summary>All fly off, and come back as soon as nobody has stirred for a moment.</summary>
    void Scatter()
    {
        calmAt = Time.Now + Calm;
        foreach (var mark in left.Values)
            if (mark.Alive() && mark.ActiveSelf) Cheer(mark.Transform.Position);
        Hide();
    }

    /// <summary>Shows what also flies up from what is touched.</summary>
    public void Cheer(Vector3 place)
    {
        if (flying.Alive()) HomeScene.Instance?.StartRoutine(HomeScene.Show(Effect(Pastime.Burst), place, BurstLife, flying.Transform));
    }

    public int All { get; }
    public int Touched => All - left.Count;

    /// <summary>The mark that hides nearest to a place, or one that has come out when no other is left; null when none does.</summary>
    SceneObject? HiddenNear(Vector3 place) =>
        Pastime.IsHidden ? left.Values.Where(static mark => mark.Alive()).MinBy(mark => (mark.ActiveSelf, Vector3.Distance(mark.Transform.Position, place))) : null;

    Furniture? HidingNear(Vector3 place) => HiddenNear(place)?.GetAbove<Furniture>();

    /// <summary>What the host says to a touch in vain; null when nothing hides. Each one helps more: the first tells how near it was, the second where to look, and then what hides there comes out.</summary>
    public string? HintOn(FurnitureInfo piece, string host)
    {
        const float hot = 2.8f, warm = 5;   // units
        if (!piece.Obj.Alive() || HiddenNear(piece.Obj.Transform.Position) is not { } nearest) return null;
        if (++inVain == 1) return Remarks.Next($"Host_{host}_{Vector3.Distance(piece.Obj.Transform.Position, nearest.Transform.Parent!.Position) switch { < hot => "Hot", < warm => "Warm", _ => "Cold" }}");
        wanted = wanted.OrNone() ?? nearest;
        var sought = wanted.GetAbove<Furniture>()!;
        if (inVain == 2 && WordsTo(sought, host) is { Length: > 0 } way) return way;
        wanted.ActiveSelf = true;
        sought.Stir();
        SoundEngineAudioService.Instance.Play(Pastime.Sound);
        return Remarks.Next($"Host_{host}_Out");
    }

    /// <summary>Where the guest begins to look, in the host's words: nobody has to guess; "" when nothing hides.</summary>
    public string FirstHint(string host) => HidingNear(last) is { } sought ? WordsTo(sought, host) : "";

    /// <summary>Beside which thing it hides; "" where there is none to name.</summary>
    string WordsTo(Furniture sought, string host) => (named = LandmarkOf(sought)) is not { } landmark ? "" :
        Remarks.Next($"Host_{host}_Way").Replace("{way}", Texts.Of("Home_Way_" + WayTo(sought, landmark))).Replace("{thing}", ItemBaseUtility.Instance.Get(landmark.itemId)?.name);

    /// <summary>The nearest thing, best a large one that nothing and nobody stands before, that the guest can't mistake for another; it neither carries what is sought nor stands on it.</summary>
    FurnitureInfo? LandmarkOf(Furniture sought) => answering
        .Where(piece => piece.Obj.Alive() && piece.Obj != sought.Object && piece.Obj.Transform.Parent != sought.Transform && piece.Obj.Transform != sought.Transform.Parent && answering.Count(other => other.itemId == piece.itemId) == 1)
        .MinBy(piece => (piece.IsCarried || !IsOpen(piece.Obj.Get<Furniture>()!) || IsBehindPeople(piece.Obj.Get<Furniture>()!), Vector3.Distance(piece.Obj.Transform.Position, sought.Transform.Position)));

    /// <summary>As the player sees it.</summary>
    static string WayTo(Furniture sought, FurnitureInfo landmark)
    {
        var way = Camera.Main is { } camera ? camera.WorldToScreen(sought.Transform.Position) - camera.WorldToScreen(landmark.Obj.Transform.Position) : default;
        return MathF.Abs(way.X) >= MathF.Abs(way.Y) ? way.X < 0 ? "Left" : "Right" : way.Y > 0 ? "Behind" : "Before";
    }

    /// <summary>The last one that runs is large, and gets away a few times, smaller each time.</summary>
    public bool Slip(FurnitureInfo piece)
    {
        if (!Pastime.IsRunning || !IsLast || slips == 0 || left.GetValueOrDefault(piece.itemId) is not { ActiveSelf: true } mark) return false;
        const float smaller = 0.85f;   // it is still the largest when it is caught
        (slips, hasSlipped) = (slips - 1, true);
        Enlarge(mark, smaller);
        Cheer(mark.Transform.Position);
        SoundEngineAudioService.Instance.Play("Pop");
        return true;
    }

    /// <summary>The turn of what the guest touches hasn't come yet: it only stirs, and all that is left is played again. Only who errs once more at the same place sees the mark grow whose turn it is.</summary>
    /// <returns>What the texts of the host's words to that end with; null when it was right.</returns>
    public string? MistakeAt(FurnitureInfo piece)
    {
        if (IsGuestsTurn) AwaitGuest();
        if (Pastime.IsBrief && IsGuestsTurn && !(left.TryGetValue(piece.itemId, out var hidden) && covered.Contains(hidden) && hidden.Transform.Parent == piece.Obj.Transform))
        {
            piece.Obj.Get<Furniture>()?.Stir();
            Appear();
            return "_Again";
        }
        if (!HaveAppeared || IsAboutToPlay || !Pastime.IsInTurn || !left.TryGetValue(piece.itemId, out var mark) || left.Values.First() is var next && (next == mark || !next.Alive())) return null;
        piece.Obj.Get<Furniture>()?.Stir();
        if (missed != next)
        {
            missed = next;
            Appear();
            return "_Again";
        }
        const float larger = 1.6f;
        if (hinted != next) Enlarge(hinted = next, larger);
        Cheer(next.Transform.Position);
        return "_Early";
    }

    /// <summary>What the host says to what was touched just now: each time the next of the words, and to the last one the last; "" when they speak of the thing.</summary>
    public string Words => Remarks.All(Pastime.Words + "_Touched") is { Length: > 1 } words ? words[left.Count == 0 ? ^1 : (Touched - 1) % (words.Length - 1)] : "";

    /// <summary>Whether a finger that has met this piece was meant for a mark: while the host's game runs, things without one stay quiet, and so do all while the host plays what is to be remembered. Where the marks hide, touching things is the game.</summary>
    public bool IsMissed(FurnitureInfo piece) => HaveAppeared && !IsAboutToPlay && !Pastime.IsHidden && left.Count > 0 && (IsToBeRemembered && IsPlaying || !(Pastime.IsBrief && IsToBeRemembered) && left.GetValueOrDefault(piece.itemId) is not { ActiveSelf: true });

    /// <summary>What runs has been missed so often that it sits down and waits for the guest.</summary>
    bool IsTired => Pastime.IsRunning && misses >= Tiring;

    /// <summary>The guest has missed a mark.</summary>
    /// <returns>Whether it is tired now.</returns>
    public bool Miss() => ++misses == Tiring && IsTired;

    /// <summary>The guest has touched something else. What hides close to that goes elsewhere.</summary>
    public void Startle(FurnitureInfo piece)
    {
        const float near = 3;   // units
        if (Pastime.IsShy) Scatter();
        if (IsHalfHidden && left.Values.Any(mark => mark.Alive() && mark.ActiveSelf && Vector3.Distance(mark.Transform.Position, piece.Obj.Transform.Position) < near)) isStartled = true;
    }

    /// <returns>False when it has no mark, or none any more.</returns>
    public bool Touch(FurnitureInfo piece)
    {
        if (!left.TryGetValue(piece.itemId, out var mark) || (Pastime.IsRunning || Pastime.IsInTurn || Pastime.IsBrief) && !mark.ActiveSelf && !covered.Contains(mark)) return false;
        left.Remove(piece.itemId);
        if (left.Count == 1) covered.Clear();   // the last one isn't to be remembered
        (inVain, misses, wanted) = (0, 0, null);
        if (Pastime.Tune is { } tune) SoundEngineAudioService.Instance.Play(tune + Touched);
        if (!mark.Alive()) return true;
        (found, foundUntil) = (mark.Transform.Position, Time.Now + BurstLife);
        if (Pastime.IsRunning)
        {
            shade.OrNone()?.DestroyNow();
            last = found;
            SoundEngineAudioService.Instance.Play("Pop");
        }
        if (Pastime.IsGathered) HomeScene.Instance?.StartRoutine(Gather(mark, Touched));
        else
        {
            Cheer(mark.Transform.Position);
            if (Pastime.IsHidden || Pastime.IsBrief) HomeScene.Instance?.StartRoutine(HomeScene.Show(Effect(Pastime.Marks[0]), mark.Transform.Position, BurstLife, flying.Transform));
            mark.DestroyNow();
        }
        return true;
    }

    IEnumerator Gather(SceneObject mark, int turn)
    {
        const float apart = 0.4f, small = 0.5f, deep = 0.2f;   // in a tub
        var place = Pastime.Tub == 0 ? pot : pot + (turn - (All + 1) / 2f) * apart * Vector3.UnitX;
        mark.ActiveSelf = true;
        yield return HomeScene.Fly(mark, mark.Transform.Position, place);
        if (!flying.Alive()) yield break;
        Cheer(place);
        SoundEngineAudioService.Instance.Play("Splash");
        if (Pastime.Tub == 0) yield break;
        var bather = Effect(Pastime.Marks[0]).Copy(flying.Transform);
        (bather.Transform.Position, bather.Transform.LocalScale) = (place + (Legs * small - deep) * Vector3.UnitY, new Vector3(small));
    }

    /// <summary>Words in bubbles keep clear of all that is to be touched, as they do of faces, of what was found just now, and of where the guest goes.</summary>
    public void FindStars(List<SeenFace> faces)
    {
        const float radius = 0.04f, weight = 2;   // a part of the screen's height, and how much it counts beside somebody's face
        const float chest = 1.2f;                 // a height
        if (Camera.Main is not { } camera) return;
        foreach (var star in left.Values)
        {
            if (!star.Alive()) continue;
            Keep(star.Transform.Position, star.ActiveSelf || Pastime.IsHidden ? SeenFace.Sought : weight);   // words also move aside for what has come, or run, behind them
            if (Pastime.IsHidden) Keep(Vector3.Lerp(star.Transform.Parent!.Position, star.Transform.Position, 0.5f), SeenFace.Sought);   // there the thing itself is touched
        }
        if (named is { Obj: var landmark } && landmark.Alive()) Keep(landmark.Transform.Position, SeenFace.Sought);
        if (Time.Now < foundUntil) Keep(found, 2 * weight);
        if (AgentService.Instance.MainAgent is { navMeshAgent: { HasPath: true } way } guest)
            for (var part = 0.5f; part <= 1; part += 0.5f) Keep(Vector3.Lerp(guest.GetWorldPosition(), way.Destination, part) with { Y = chest }, 2 * weight);

        void Keep(Vector3 place, float weighs) => faces.Add(new SeenFace(camera.WorldToScreen(place).AsVector2(), radius * camera.PixelSize.Y, weighs));
    }

    /// <summary>The thing whose star is under a finger or next to it, whatever else is seen there.</summary>
    public FurnitureInfo? At(Vector2 finger)
    {
        const float near = 0.075f, nearLast = 0.14f;   // parts of the screen's height: the last one is large
        if (Camera.Main is not { } camera) return null;
        var (found, nearest) = (default(SceneObject), (IsLast ? nearLast : near) * camera.PixelSize.Y);
        foreach (var star in left.Values)
            if (star.Alive() && (star.ActiveSelf || covered.Contains(star)) && Vector2.Distance(camera.WorldToScreen(star.Transform.Position).AsVector2(), finger) is var distance && distance < nearest) (found, nearest) = (star, distance);
        return HomeScene.Instance?.GetFurnitureInfo(found?.Transform.Parent?.Object);
    }

    /// <summary>Whether a finger that has met the floor was meant for a mark: one is close, or was a moment ago.</summary>
    public bool IsMissed(Vector2 finger)
    {
        const float near = 0.2f;   // a part of the screen's height
        if (!HaveAppeared || left.Count == 0 || Camera.Main is not { } camera) return false;
        if (Time.Now < vacatedUntil && IsNear(vacated) || Time.Now < foundUntil && IsNear(found)) return true;
        foreach (var mark in left.Values)
            if (mark.Alive() && mark.ActiveSelf && IsNear(mark.Transform.Position)) return true;
        return false;

        bool IsNear(Vector3 place) => Vector2.Distance(camera.WorldToScreen(place).AsVector2(), finger) < near * camera.PixelSize.Y;
    }

    static Vector3 StarOf(Furniture thing) => thing.Top + Above * Vector3.UnitY;

    static int FameOf(FurnitureInfo piece) => FreeBuildFurnitureUtility.Instance.Get(HomeScene.FurnitureOf(piece.itemId))?.popularity ?? 0;

    /// <summary>Whether neither another piece nor the host with their words is seen before it or its star.</summary>
    static bool IsInSight(Furniture thing, Vector3 speaker) =>
        Camera.Main is not { } camera || !Covers(camera, speaker, StarOf(thing)) && !Covers(camera, speaker, MiddleOf(thing)) && IsOpen(thing);

    /// <summary>Whether no other thing stands before it.</summary>
    static bool IsOpen(Furniture thing)
    {
        if (Camera.Main is not { } camera) return true;
        var (eye, star) = (camera.Transform.Position, StarOf(thing));
        return !Rays.Cast(RayTo(star), out _, 1 << LayerUtil.Furniture, Vector3.Distance(eye, star))
            && Rays.Cast(RayTo(MiddleOf(thing)), out var met, 1 << LayerUtil.Furniture) && met.Collider.Object.GetAbove<Furniture>() == thing;   // its look may have a collider, too

        Ray RayTo(Vector3 point) => new(eye, Vector3.Normalize(point - eye));
    }

    static Vector3 MiddleOf(Furniture thing) => Vector3.Lerp(thing.Transform.Position, thing.Top, 0.5f);

    /// <summary>Whether the host or the guest is drawn over the middle of a thing.</summary>
    bool IsBehindPeople(Furniture thing)
    {
        if (Camera.Main is not { } camera) return false;
        return IsBehind(camera, speaker, MiddleOf(thing)) || AgentService.Instance.MainAgent is { } guest && IsBehind(camera, guest.GetWorldPosition(), MiddleOf(thing));
    }

    static bool IsBehind(Camera camera, Vector3 person, Vector3 point)
    {
        const float slim = 0.4f;   // a part of the height on the screen
        var (feet, head, at) = (camera.WorldToScreen(person), camera.WorldToScreen(person + Tall * Vector3.UnitY), camera.WorldToScreen(point));
        return at.Y > feet.Y && at.Y <= head.Y && MathF.Abs(at.X - head.X) < slim * (head.Y - feet.Y);
    }

    /// <summary>Whether the host, or the bubble with their words, is drawn over a point.</summary>
    static bool Covers(Camera camera, Vector3 speaker, Vector3 point)
    {
        const float outward = 0.05f, inward = 0.25f, high = 0.18f;   // the bubble, which reaches to the middle of the screen, in parts of the screen's height
        if (IsBehind(camera, speaker, point)) return true;
        var (head, at) = (camera.WorldToScreen(speaker + Tall * Vector3.UnitY), camera.WorldToScreen(point));
        var (aside, above) = (at.X - head.X, at.Y - head.Y);
        if (above <= 0) return false;
        var size = camera.PixelSize;
        if (head.X >= size.X / 2) aside = -aside;
        return above < high * size.Y && aside > -outward * size.Y && aside < inward * size.Y;
    }
}
