using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>The speech bubble of somebody in the world: as large as its text, on the side of the speaker where the screen has more room. It covers nobody else's: of two that meet, the older one goes.</summary>
/// <remarks>The object is named "PopChatText" and the bubble's number. The speaker's place comes as an event with that number.</remarks>
public sealed class PopChatTextController : Component
{
    const string NamePrefix = "PopChatText";
    const int Left = 1, Right = 2;

    /// <summary>All that are shown, the oldest first.</summary>
    static List<PopChatTextController> Shown => PerWorld<List<PopChatTextController>>.Current;

    int idPopupChat, shownFrom;
    bool isOver;   // a younger one has taken its place; it stays away, or it would blink while they walk past each other

    [Authored(Required = true)] public Text? label;
    [Authored(Required = true)] public Image? bg;

    /// <summary>The tail. It stands at the edge of the bubble that is next to the speaker.</summary>
    [Authored(Required = true)] public Image? point;

    /// <summary>How far from the bubble's corners the tail stays, and how far within its edge.</summary>
    [Authored] public Vector2 tailWithin;

    /// <summary>From the middle of a head to its side: a bubble that has no room above it stands beside it.</summary>
    [Authored] public float besideHead;

    /// <summary>What moves, with all of the bubble in it.</summary>
    [Authored(Required = true)] public SceneObject? all;

    /// <summary>Where the speaker is, in the world of the interface.</summary>
    [Authored(Required = true)] public SceneObject? targetPos;

    /// <summary>Where the text stands in a bubble above the speaker, and in one below.</summary>
    [Authored] public Vector2 textOffset;
    [Authored] public Vector2 textOffsetFlip;

    /// <summary>How much of the screen's upper edge belongs to others, such as purses.</summary>
    [Authored] public float keptFree;

    /// <summary>The same at its left and right edge, where buttons stand, and at its lower one.</summary>
    [Authored] public float keptFreeBeside, keptFreeBelow;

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
        _ = int.TryParse(Object.Name.Replace(NamePrefix, ""), out idPopupChat);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, OnPopupChatUpdatePosition);
    }

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.POPUPCHAT_UPDATE_POSITION, OnPopupChatUpdatePosition);

    /// <summary>The speaker's place may be told a little later than the bubble is shown.</summary>
    protected override void OnEnable()
    {
        (shownFrom, isOver) = (Time.Frame + 2, false);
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
        SetMyCurDir(at.dir, 0);
    }

    void fixLayout(Camera eye)
    {
        var (border, least) = bg!.Sprite is { } sprite ? (sprite.Border, sprite.Size) : default;
        bg.Rect.Size = Vector2.Max(label!.Arranged.Size + new Vector2(border.X + border.Z, border.Y + border.W), least);

        var half = bg.Rect.Size / 2;
        var scale = bg.Canvas?.PixelsPerUnit ?? 1;
        var (pixels, top, beside, below) = (half * scale, Screen.Height - keptFree * scale, keptFreeBeside * scale, keptFreeBelow * scale);
        var speaker = eye.WorldToScreen(targetPos!.Transform.Position);
        if (speaker.X < 0 || speaker.X > Screen.Width)   // nobody would know who speaks
        {
            PutAway();
            return;
        }
        var toLeft = CurDirX == Left || CurDirX != Right && speaker.X >= Screen.Width / 2;
        var side = new Vector2(toLeft ? -1 : 1, speaker.Y >= top - pixels.Y ? -1 : 1);
        var reach = MathF.Max(half.X - tailWithin.X, 0);   // of the tail, from the bubble's middle
        var away = side.Y > 0 ? reach : half.X + besideHead;
        var middle = new Vector2(
            beside + UITips.Within(speaker.X + away * scale * side.X - beside, pixels.X, Screen.Width - 2 * beside),
            below + UITips.Within(speaker.Y + pixels.Y * side.Y - below, pixels.Y, top - below));
        all!.Transform.Position = eye.ScreenToWorld(new Vector3(middle, speaker.Z));

        point!.Transform.LocalPosition = new Vector3(Math.Clamp((speaker.X - middle.X) / scale, -reach, reach), (tailWithin.Y - half.Y) * side.Y, 0);
        bg.Transform.LocalScale = point.Transform.LocalScale = new Vector3(-side.X, side.Y, 1);
        label.Rect.AnchoredPosition = side.Y > 0 ? textOffset : textOffsetFlip;
    }
}
