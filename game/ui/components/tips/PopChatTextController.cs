using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>A face in the picture, in pixels, and how much it matters that it is seen.</summary>
public readonly record struct SeenFace(Vector2 Middle, float Radius, float Weight)
{
    /// <summary>The weight of what the player is looking for: a bubble that comes before it moves aside.</summary>
    public const float Sought = 6;
}

/// <summary>The speech bubble of somebody in the world: as large as its text, on the side of the speaker where the screen has more room, unless it would hide a face or another bubble there. Of two that meet all the same, the older one goes.</summary>
/// <remarks>The object is named "PopChatText" and the bubble's number. The speaker's place comes as an event with that number.</remarks>
public sealed class PopChatTextController : Component
{
    const string NamePrefix = "PopChatText";
    const int Left = 1, Right = 2;
    const float Looks = 0.5f;   // seconds between two looks at what a bubble hides

    /// <summary>Where a bubble can stand, seen from its usual place above the speaker: to that side, in the middle or to the other side; the same on a long tail; or beside the head.</summary>
    static readonly (Vector2 Side, bool IsRaised)[] Places =
        [(new(1, 1), false), (new(0, 1), false), (new(-1, 1), false), (new(1, 1), true), (new(0, 1), true), (new(-1, 1), true), (new(1, -1), false), (new(-1, -1), false)];
    static readonly List<SeenFace> faces = [];

    /// <summary>All that are shown, the oldest first.</summary>
    static List<PopChatTextController> Shown => PerWorld<List<PopChatTextController>>.Current;

    int idPopupChat, shownFrom;
    float tailLength, faceBelow, faceRadius;   // the last two in pixels
    (Vector2 Usual, Vector2 Side, bool IsRaised)? place;   // where it stands as long as it is shown, wherever the speaker walks
    Vector2 aside;   // how far it still is from there, in pixels
    double looksAgain;
    bool isOver;   // a younger one has taken its place; it stays away, or it would blink while they walk past each other

    [Authored(Required = true)] public Text? label;
    [Authored(Required = true)] public Image? bg;

    /// <summary>The tail. It stands at the edge of the bubble that is next to the speaker.</summary>
    [Authored(Required = true)] public Image? point;

    /// <summary>How far from the bubble's corners the tail stays, and how far within its edge.</summary>
    [Authored] public Vector2 tailWithin;

    /// <summary>From the middle of a head to its side: a bubble that has no room above it stands beside it.</summary>
    [Authored] public float besideHead;

    /// <summary>How much longer the tail of a bubble is that stands above the heads of those behind the speaker.</summary>
    [Authored] public float raised;

    /// <summary>What moves, with all of the bubble in it.</summary>
    [Authored(Required = true)] public SceneObject? all;

    /// <summary>Where the speaker is, in the world of the interface.</summary>
    [Authored(Required = true)] public SceneObject? targetPos;

    /// <summary>Where the text stands in a bubble above the speaker, and in one below.</summary>
    [Authored] public Vector2 textOffset;
    [Authored] public Vector2 textOffsetFlip;

    /// <summary>How much of the screen's upper edge belongs to others, such as purses.</summary>
    [Authored] public float keptFree;

    /// <summary>Lists all faces that the player sees; whoever brings people into the world sets it.</summary>
    public static Action<List<SeenFace>>? FindFaces { get; set; }

    static PopChatTextController() => World.Renewed += static () => FindFaces = null;

    /// <summary>The side that the bubble goes to whatever the room: 1 left, 2 right.</summary>
    public int CurDirX { get; private set; }
    public int CurDirY { get; private set; }

    /// <summary>Other values than 1 and 2 change nothing.</summary>
    public void SetMyCurDir(int x, int y)
    {
        if (x is Left or Right) CurDirX = x;
        if (y is Left or Right) CurDirY = y;
    }

    protected override void OnCreate()
    {
        tailLength = point!.Rect.Size.Y;
        _ = int.TryParse(Object.Name.Replace(NamePrefix, ""), out idPopupChat);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, OnPopupChatUpdatePosition);
    }

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, OnPopupChatUpdatePosition);

    /// <summary>The speaker's place may be told a little later than the bubble is shown.</summary>
    protected override void OnEnable()
    {
        (shownFrom, isOver, place, aside) = (Time.Frame + 2, false, null, default);
        Shown.Add(this);
        PutAway();
    }

    protected override void OnDisable() => Shown.Remove(this);

    void PutAway() => all!.Transform.Position = new Vector3(UITips.REMOTE_DISTANCE);

    protected override void OnLateUpdate()
    {
        if (isOver || Time.Frame < shownFrom || CameraUtil.uiCamera is not { } eye) return;
        fixLayout(eye);
        foreach (var older in Shown)
        {
            if (older == this) break;
            if (older.isOver || !Covers(older)) continue;
            older.isOver = true;
            older.PutAway();
        }
    }

    bool Covers(PopChatTextController other)
    {
        var apart = Vector3.Abs(all!.Transform.Position - other.all!.Transform.Position);
        var reach = (bg!.Rect.Size + other.bg!.Rect.Size) / 2 * all.Transform.WorldScale.X;
        return apart.X < reach.X && apart.Y < reach.Y;
    }

    void OnPopupChatUpdatePosition(GameEventArgs? args)
    {
        if (args is not GameEventDefine.PopupChatUpdatePositionEventArgs at || at.id != idPopupChat) return;
        targetPos!.Transform.Position = targetPos.Transform.Position with { X = at.x, Y = at.y };
        (faceBelow, faceRadius) = (at.below, at.radius);
        SetMyCurDir(at.dir, 0);
    }

    void fixLayout(Camera eye)
    {
        const float mostLean = 0.9f, mostLonger = 60;   // of the tail: in radians, and in units of the interface
        const float glides = 9;   // how fast it moves aside
        const float hat = 1.4f;   // how much broader heads are with one
        const float another = 8;  // how much another bubble counts beside a face
        var (border, least) = bg!.Sprite is { } sprite ? (sprite.Border, sprite.Size) : default;
        bg.Rect.Size = Vector2.Max(label!.Arranged.Size + new Vector2(border.X + border.Z, border.Y + border.W), least);

        var half = bg.Rect.Size / 2;
        var scale = bg.Canvas?.PixelsPerUnit ?? 1;
        var (pixels, top, beside, below) = (half * scale, Screen.Height - keptFree * scale, ButtonPlaces.Beside * Screen.Width, ButtonPlaces.Below * Screen.Height);
        var speaker = eye.WorldToScreen(targetPos!.Transform.Position);
        if (speaker.X < 0 || speaker.X > Screen.Width || speaker.Y - faceBelow < 0 || speaker.Y - faceBelow > Screen.Height)   // nobody would know who speaks
        {
            PutAway();
            return;
        }
        var reach = MathF.Max(half.X - tailWithin.X, 0);   // of the tail, from the bubble's middle
        if (place is { Usual.Y: > 0, Side.Y: < 0 } held && MathF.Abs(MiddleAt(held.Side, held.IsRaised).X - speaker.X) < pixels.X) place = null;   // it stood beside the head, which has come behind it
        if (place is null) place = FreePlace();
        else if (Time.Now >= looksAgain) MakeWay(place.Value);
        var (usual, side, isRaised) = place.Value;
        aside *= MathF.Exp(-glides * Time.Delta);
        var middle = MiddleAt(side, isRaised) + aside;
        all!.Transform.Position = eye.ScreenToWorld(new Vector3(middle, speaker.Z));

        var tail = (speaker.X - middle.X) / scale;
        var isBeside = side.Y < 0 && MathF.Abs(tail) > half.X;
        var root = Math.Clamp(tail, -reach, reach);
        var longer = isBeside ? 0 : MathF.Max((middle.Y - speaker.Y) / scale * side.Y - half.Y, 0) + MathF.Min(MathF.Abs(tail - root), mostLonger);
        var lean = Math.Clamp(MathF.Atan2(tail - root, tailLength + longer) * side.Y, -mostLean, mostLean);   // a speaker at the window's edge is farther aside than the bubble
        if (isBeside)   // the tail ends at the head, whoever stands in between
        {
            var (way, face) = (MathF.Sign(tail), (speaker.Y - faceBelow - middle.Y) / scale);
            var from = Math.Clamp(face, tailWithin.X - half.Y, MathF.Max(half.Y - tailWithin.X, tailWithin.X - half.Y));
            longer = MathF.Max(MathF.Abs(tail) - half.X - faceRadius / scale - tailLength / 2, 0);
            lean = Math.Clamp(MathF.Atan2(face - from, MathF.Abs(tail) - half.X), -mostLean, mostLean);
            (point!.Transform.LocalPosition, point.Transform.LocalRotation) =
                (new Vector3(way * (half.X + MathF.Cos(lean) * longer / 2), from + MathF.Sin(lean) * longer / 2, 0), Turns.Euler(new Vector3(0, 0, way * (90 + float.RadiansToDegrees(lean)))));
        }
        else
            (point!.Transform.LocalPosition, point.Transform.LocalRotation) =
                (new Vector3(root + MathF.Sin(lean) * longer / 2 * side.Y, (tailWithin.Y - half.Y - MathF.Cos(lean) * longer / 2) * side.Y, 0), Turns.Euler(new Vector3(0, 0, float.RadiansToDegrees(lean))));
        bg.Transform.LocalScale = new Vector3(-usual.X, side.Y, 1);
        point.Transform.LocalScale = bg.Transform.LocalScale with { Y = isBeside ? 1 : side.Y };
        point.Rect.Size = point.Rect.Size with { Y = tailLength + longer };
        label.Rect.AnchoredPosition = side.Y > 0 ? textOffset : textOffsetFlip;

        Vector2 MiddleAt(Vector2 side, bool isRaised)
        {
            var away = side.Y > 0 ? reach : half.X + (faceRadius > 0 ? MathF.Min(besideHead, hat * faceRadius / scale + tailLength) : besideHead);
            return new Vector2(
                beside + UITips.Within(speaker.X + away * scale * side.X - beside, pixels.X, Screen.Width - 2 * beside),
                below + UITips.Within(speaker.Y + (pixels.Y + (isRaised ? raised * scale : 0)) * side.Y - below, pixels.Y, top - below));
        }

        (Vector2, Vector2, bool) FreePlace()
        {
            var toLeft = CurDirX == Left || CurDirX != Right && speaker.X >= Screen.Width / 2;
            var usual = new Vector2(toLeft ? -1 : 1, speaker.Y >= top - pixels.Y ? -1 : 1);
            LookAround();
            var (best, least) = (Places[0], float.MaxValue);
            foreach (var one in Places)
            {
                if (usual.Y < 0 && one.Side is { X: 0, Y: > 0 }) continue;   // right below the speaker's place it would hide them
                var hidden = HiddenBy(usual * one.Side, one.IsRaised);
                if (hidden < least) (best, least) = (one, hidden);
            }
            return (usual, usual * best.Side, best.IsRaised);
        }

        void LookAround()
        {
            looksAgain = Time.Now + Looks;
            faces.Clear();
            FindFaces?.Invoke(faces);
        }

        void MakeWay((Vector2 Usual, Vector2 Side, bool IsRaised) held)
        {
            LookAround();
            var before = MiddleAt(held.Side, held.IsRaised);
            if (HiddenAt(before, pixels, SeenFace.Sought) == 0) return;
            var free = FreePlace();
            var after = MiddleAt(free.Item2, free.Item3);
            if (HiddenAt(after, pixels, SeenFace.Sought) > 0) return;
            (place, aside) = (free, free.Item2.Y > 0 && held.Side.Y > 0 ? aside + before - after : default);   // on its way to the side of a head, or from there, it would pass the face
        }

        bool IsOverAnother(Vector2 middle)
        {
            foreach (var other in Shown)
            {
                var room = pixels + other.bg!.Rect.Size / 2 * scale - Vector2.Abs(eye.WorldToScreen(other.all!.Transform.Position).AsVector2() - middle);
                if (other != this && room.X > 0 && room.Y > 0) return true;
            }
            return false;
        }

        float HiddenBy(Vector2 side, bool isRaised)
        {
            var middle = MiddleAt(side, isRaised);
            var isOverSpeaker = faceBelow > 0 && (side.Y > 0 ? middle.Y - pixels.Y < speaker.Y - faceBelow : MathF.Abs(middle.X - speaker.X) < pixels.X);   // there is no room, and its tail would end at whatever else is there
            var hidden = HiddenAt(middle, pixels) + (IsOverAnother(middle) || isOverSpeaker ? another : 0);
            if (!isRaised) return hidden;
            var (edge, across) = (middle.Y - pixels.Y * side.Y, Math.Clamp(speaker.X, middle.X - reach * scale, middle.X + reach * scale));
            return hidden + HiddenAt(new Vector2(across, (speaker.Y + edge) / 2), new Vector2(point!.Rect.Size.X / 4 * scale, MathF.Abs(edge - speaker.Y) / 2));   // most of a long tail is thin
        }
    }

    /// <summary>How much something that large would hide of all faces that matter so much.</summary>
    static float HiddenAt(Vector2 middle, Vector2 half, float from = 0)
    {
        var hidden = 0f;
        foreach (var face in faces)
        {
            if (face.Weight < from) continue;
            var reach = half + new Vector2(face.Radius) - Vector2.Abs(face.Middle - middle);
            if (reach.X > 0 && reach.Y > 0) hidden += face.Weight * MathF.Min(reach.X / face.Radius, 2) * MathF.Min(reach.Y / face.Radius, 2);
        }
        return hidden;
    }
}
