using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using tbl;

namespace VX.Game;

/// <summary>Lets fingers move a map that is larger than the screen, and zoom into it. It always covers the screen.</summary>
public sealed class MapHandle : Component
{
    const int GlideFrames = 30;
    const float MoveOfFullPinch = 500;

    float mapScale = 1;   // from which the next step of a zoom goes on
    bool isZoomed;   // by the player, who then keeps the scale while the window changes
    float map_width, map_height, maxScale, minScale;
    Vector2 covered;   // the screen for which the scales hold
    int AutoFrame;   // left of a glide
    Vector2 AutoPos;   // its step

    public static MapHandle? Instance => Sole<MapHandle>.Instance;

    /// <summary>Grows and shrinks.</summary>
    [Authored(Required = true)] public Transform? ScaleLayer;

    /// <summary>Moves.</summary>
    [Authored(Required = true)] public RectTransform? MoveLayer;

    /// <summary>A step of <see cref="Enlarge"/> and <see cref="Narrow"/>.</summary>
    [Authored] public float mapScaleAlign = 0.1f;

    public bool CanOperation { get; set; }
    public bool HasAddGestureRecognizer { get; set; }

    /// <summary>The map is measured in units of the interface, fingers and the screen in pixels.</summary>
    float PixelsPerUnit => Object.GetAbove<Canvas>()?.PixelsPerUnit ?? 1;

    Vector2 ScreenSize => new Vector2(Screen.Width, Screen.Height) / PixelsPerUnit;

    /// <summary>Larger where that would leave edges of the screen free.</summary>
    float FullSize => MathF.Max(1, minScale);

    /// <summary>After <see cref="ResetMap"/> it is another one than that of the last zoom.</summary>
    float ShownScale => ScaleLayer?.LocalScale.X ?? mapScale;

    bool Listens => CanOperation && WorldSurroundings.Current.MainCinematicTableId == 0;

    protected override void OnCreate() => Sole<MapHandle>.Instance = this;

    protected override void OnEnable()
    {
        Cover();
        AddAllGestureRecognizers();
    }

    /// <summary>Finds the scales with which the map leaves no edge of the screen free.</summary>
    void Cover()
    {
        map_width = Setting("map_width");
        map_height = Setting("map_height");
        maxScale = Setting("maxScale");
        minScale = Setting("minScale");
        var screen = covered = ScreenSize;
        if (map_width > 0) minScale = MathF.Max(minScale, screen.X / map_width);
        if (map_height > 0) minScale = MathF.Max(minScale, screen.Y / map_height);
        maxScale = MathF.Max(maxScale, minScale);
    }

    static float Setting(string name) => float.TryParse(ConstTableUtility.Instance.Get(name)?.val, out var value) ? value : 0;

    protected override void OnUpdate()
    {
        if (ScreenSize != covered)
        {
            Cover();
            ShowScale(isZoomed ? Math.Clamp(ShownScale, minScale, maxScale) : FullSize);
        }
        AutoMoveUpdate();
        if (!HasAddGestureRecognizer) AddAllGestureRecognizers();
    }

    public void AddAllGestureRecognizers()
    {
        HasAddGestureRecognizer = true;
        var pan = new PanRecognizer();
        pan.Recognized += () => OnPan(pan);
        var pinch = new PinchRecognizer();
        pinch.Recognized += () => OnPinch(pinch);
        Gestures.Add(pan);
        Gestures.Add(pinch);
    }

    /// <summary>Also those that others have added.</summary>
    public void RemoveAllGestureRecognizers()
    {
        HasAddGestureRecognizer = false;
        Gestures.Clear();
    }

    void OnPan(PanRecognizer pan)
    {
        if (this.Alive() && Listens) MoveMapLayer(pan.Movement / PixelsPerUnit);
    }

    void OnPinch(PinchRecognizer pinch)
    {
        if (!this.Alive() || !Listens) return;
        Zoom(pinch.Spread);
        var way = new Vector2(Screen.Width / 2, Screen.Height / 2) - pinch.Position;
        if (way.Length() > 1e-5f) MoveMapLayer(Vector2.Normalize(way) * pinch.Spread * MoveOfFullPinch);
    }

    public void Enlarge() => Zoom(mapScaleAlign);

    public void Narrow() => Zoom(-mapScaleAlign);

    void Zoom(float by)
    {
        mapScale = Math.Clamp(mapScale + by, minScale, maxScale);
        isZoomed = true;
        ReScaleMap();
    }

    public void ReScaleMap() => ShowScale(mapScale);

    void ShowScale(float scale)
    {
        ScaleLayer?.LocalScale = new Vector3(scale, scale, 1);
        MoveMapLayer(default);   // a smaller map has other edges
    }

    /// <summary>Moves the map as far as its edges allow.</summary>
    public void MoveMapLayer(Vector2 delta)
    {
        if (MoveLayer is not { } layer) return;
        var room = Vector2.Max((new Vector2(map_width, map_height) * ShownScale - ScreenSize) / 2, default);
        layer.AnchoredPosition = Vector2.Clamp(layer.AnchoredPosition + delta, -room, room);
    }

    /// <summary>Glides to a place in half a second.</summary>
    public void AutoMoveMap(Vector2 target)
    {
        if (MoveLayer is { } layer) (AutoFrame, AutoPos) = (GlideFrames, (target - layer.AnchoredPosition) / GlideFrames);
    }

    void AutoMoveUpdate()
    {
        if (AutoFrame < 1) return;
        AutoFrame--;
        MoveMapLayer(AutoPos);
    }

    /// <summary>Shows the middle at full size. The next step of a zoom goes on from where the last one was.</summary>
    public void ResetMap()
    {
        MoveLayer?.AnchoredPosition = default;
        isZoomed = false;
        ShowScale(FullSize);
    }
}
