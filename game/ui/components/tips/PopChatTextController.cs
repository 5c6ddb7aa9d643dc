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

    /// <summary>The tail. It stands at the corner of the bubble that is next to the speaker.</summary>
    [Authored(Required = true)] public Image? point;

    /// <summary>What moves, with all of the bubble in it.</summary>
    [Authored(Required = true)] public SceneObject? all;

    /// <summary>Where the speaker is, in the world of the interface.</summary>
    [Authored(Required = true)] public SceneObject? targetPos;

    /// <summary>Where the text stands in a bubble above the speaker, and in one below.</summary>
    [Authored] public Vector2 textOffset;
    [Authored] public Vector2 textOffsetFlip;

    /// <summary>How much of the screen's upper edge belongs to others, such as purses.</summary>
    [Authored] public float keptFree;

    /// <summary>The same at its left and right edge, where buttons stand.</summary>
    [Authored] public float keptFreeBeside;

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
        var (pixels, top, beside) = (half * scale, Screen.Height - keptFree * scale, keptFreeBeside * scale);
        var speaker = eye.WorldToScreen(targetPos!.Transform.Position);
        var toLeft = CurDirX == Left || CurDirX != Right && speaker.X >= Screen.Width / 2;
        var side = new Vector2(toLeft ? -1 : 1, speaker.Y >= top - pixels.Y ? -1 : 1);
        all!.Transform.Position = eye.ScreenToWorld(new Vector3(
            beside + UITips.Within(speaker.X + pixels.X * side.X - beside, pixels.X, Screen.Width - 2 * beside),
            UITips.Within(speaker.Y + pixels.Y * side.Y, pixels.Y, top), speaker.Z));

        point!.Transform.LocalPosition = new Vector3(-half * side, 0);
        bg.Transform.LocalScale = point.Transform.LocalScale = new Vector3(-side.X, side.Y, 1);
        label.Rect.AnchoredPosition = side.Y > 0 ? textOffset : textOffsetFlip;
    }
}
