using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>A face in the picture, in pixels, and how much it matters that it is seen.</summary>
public readonly record struct SeenFace(Vector2 Middle, float Radius, float Weight)
{
    /// <summary>The weight of what the player is looking for: a bubble that comes before it moves aside.</summary>
    public const float Sought = 6;
}

/// <summary>The speech bubble of somebody in the world: as large as its text, at a place where it hides nobody. Of two that meet all the same, the older one goes.</summary>
/// <remarks>The object is named "PopChatText" and the bubble's number. The speaker's place comes as an event with that number.</remarks>
public sealed class PopChatTextController : Component
{
    const string NamePrefix = "PopChatText";
    internal const int Left = 1, Right = 2;
    const float MostLean = 0.9f, MostLonger = 60;   // of the tail: in radians, and in units of the interface

    /// <summary>All that are shown, the oldest first.</summary>
    internal static List<PopChatTextController> Shown => PerWorld<List<PopChatTextController>>.Current;

    int idPopupChat, shownFrom;
    BubblePlace? place;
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

    internal float TailLength { get; private set; }

    /// <summary>How far below the speaker's place the middle of their face is, in pixels.</summary>
    internal float FaceBelow { get; private set; }
    internal float FaceRadius { get; private set; }

    /// <summary>Pixels in a unit of the interface.</summary>
    internal float Scale => bg!.Canvas?.PixelsPerUnit ?? 1;

    /// <summary>How far from the bubble's middle the tail can stand.</summary>
    internal float Reach => MathF.Max(bg!.Rect.Size.X / 2 - tailWithin.X, 0);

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
        TailLength = point!.Rect.Size.Y;
        _ = int.TryParse(Object.Name.Replace(NamePrefix, ""), out idPopupChat);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, OnPopupChatUpdatePosition);
    }

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, OnPopupChatUpdatePosition);

    /// <summary>The speaker's place may be told a little later than the bubble is shown.</summary>
    protected override void OnEnable()
    {
        shownFrom = Time.Frame + 2;
        isOver = false;
        place = new(this);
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
        FaceBelow = at.below;
        FaceRadius = at.radius;
        SetMyCurDir(at.dir, 0);
    }

    void fixLayout(Camera eye)
    {
        FitText();
        var speaker = eye.WorldToScreen(targetPos!.Transform.Position);
        var face = speaker.Y - FaceBelow;
        if (speaker.X < 0 || speaker.X > Screen.Width || face < 0 || face > Screen.Height)   // nobody would know who speaks
        {
            PutAway();
            return;
        }
        var middle = place!.Follow(speaker.AsVector2(), eye);
        all!.Transform.Position = eye.ScreenToWorld(new Vector3(middle, speaker.Z));
        bg!.Transform.LocalScale = new Vector3(-place.Usual.X, place.Side.Y, 1);
        label!.Rect.AnchoredPosition = place.Side.Y > 0 ? textOffset : textOffsetFlip;

        var away = (speaker.AsVector2() - middle) / Scale;
        if (place.Side.Y < 0 && MathF.Abs(away.X) > bg.Rect.Size.X / 2) PointAside(away.X, (face - middle.Y) / Scale);
        else PointUpOrDown(away, place.Side.Y);
    }

    void FitText()
    {
        var (border, least) = bg!.Sprite is { } sprite ? (sprite.Border, sprite.Size) : default;
        bg.Rect.Size = Vector2.Max(label!.Arranged.Size + new Vector2(border.X + border.Z, border.Y + border.W), least);
    }

    /// <summary>The tail ends at the head, whoever stands in between.</summary>
    void PointAside(float speaker, float face)
    {
        var half = bg!.Rect.Size / 2;
        var (way, gap) = (MathF.Sign(speaker), MathF.Abs(speaker) - half.X);
        var root = Math.Clamp(face, tailWithin.X - half.Y, MathF.Max(half.Y - tailWithin.X, tailWithin.X - half.Y));
        var longer = MathF.Max(gap - FaceRadius / Scale - TailLength / 2, 0);
        var lean = Math.Clamp(MathF.Atan2(face - root, gap), -MostLean, MostLean);
        var at = new Vector2(way * (half.X + MathF.Cos(lean) * longer / 2), root + MathF.Sin(lean) * longer / 2);
        ShowTail(at, longer, way * (90 + float.RadiansToDegrees(lean)), 1);
    }

    /// <summary>A speaker at the window's edge is farther aside than the bubble: then the tail leans.</summary>
    /// <param name="side">1 when the bubble is above the speaker, -1 below.</param>
    void PointUpOrDown(Vector2 speaker, float side)
    {
        var half = bg!.Rect.Size / 2;
        var root = Math.Clamp(speaker.X, -Reach, Reach);
        var longer = MathF.Max(-speaker.Y * side - half.Y, 0) + MathF.Min(MathF.Abs(speaker.X - root), MostLonger);
        var lean = Math.Clamp(MathF.Atan2(speaker.X - root, TailLength + longer) * side, -MostLean, MostLean);
        var at = new Vector2(root + MathF.Sin(lean) * longer / 2 * side, (tailWithin.Y - half.Y - MathF.Cos(lean) * longer / 2) * side);
        ShowTail(at, longer, float.RadiansToDegrees(lean), side);
    }

    void ShowTail(Vector2 at, float longer, float degrees, float side)
    {
        point!.Transform.LocalPosition = new Vector3(at, 0);
        point.Transform.LocalRotation = Turns.Euler(new Vector3(0, 0, degrees));
        point.Transform.LocalScale = bg!.Transform.LocalScale with { Y = side };
        point.Rect.Size = point.Rect.Size with { Y = TailLength + longer };
    }
}
