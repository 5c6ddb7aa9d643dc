using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using tbl;

namespace VX.Game;

/// <summary>Lets fingers move and zoom the painted map of the gardens, which always fills the screen.</summary>
public sealed class MapHandle : Component
{
    const float PushOfPinch = 500;   // towards the fingers, in interface units
    const int FramesOfGlide = 30;

    float map_width, map_height, maxScale, minScale, mapScale = 1;
    int AutoFrame;
    Vector2 AutoPos;

    public static MapHandle? Instance => Sole<MapHandle>.Instance;

    /// <summary>What is zoomed, and what is moved within it.</summary>
    [Authored(Required = true)] public Transform? ScaleLayer;
    [Authored(Required = true)] public RectTransform? MoveLayer;

    /// <summary>How much the buttons zoom.</summary>
    [Authored] public float mapScaleAlign = 0.1f;

    public bool CanOperation { get; set; }

    /// <summary>What of the map is seen: the place of its panel.</summary>
    Vector2 Seen => (ScaleLayer?.Parent as RectTransform)?.Size ?? Screen.Size;

    protected override void OnCreate() => Sole<MapHandle>.Instance = this;

    protected override void OnEnable()
    {
        (map_width, map_height, maxScale, minScale) = (Setting("map_width"), Setting("map_height"), Setting("maxScale"), Setting("minScale"));
        minScale = Math.Max(minScale, Math.Max(Seen.X / map_width, Seen.Y / map_height));
        mapScale = Math.Clamp(mapScale, minScale, Math.Max(minScale, maxScale));
        ReScaleMap();
        AddAllGestureRecognizers();
    }

    static float Setting(string key) => float.TryParse(ConstTableUtility.Instance.Get(key)?.val, CultureInfo.InvariantCulture, out var value) ? value : 0;

    void AddAllGestureRecognizers()
    {
        var pan = new PanRecognizer();
        pan.Recognized += () => OnPan(pan);
        var pinch = new PinchRecognizer();
        pinch.Recognized += () => OnPinch(pinch);
        Gestures.Add(pan);
        Gestures.Add(pinch);
    }

    void OnPan(PanRecognizer pan)
    {
        if (CanOperation) MoveMapLayer(pan.Movement * Seen.Y / Screen.Height);
    }

    void OnPinch(PinchRecognizer pinch)
    {
        if (!CanOperation) return;
        VXDebug.Log("MapHandler DeltaScale:" + pinch.Spread);
        Zoom(pinch.Spread);
        var way = Screen.Size / 2 - pinch.Position;
        if (way.Length() > 1e-5f) way = Vector2.Normalize(way);
        MoveMapLayer(way * pinch.Spread * PushOfPinch);
    }

    public void Enlarge() => Zoom(mapScaleAlign);

    public void Narrow() => Zoom(-mapScaleAlign);

    void Zoom(float by)
    {
        mapScale = Math.Clamp(mapScale + by, minScale, Math.Max(minScale, maxScale));
        ReScaleMap();
        MoveMapLayer(default);
    }

    void ReScaleMap() => ScaleLayer?.LocalScale = new Vector3(mapScale, mapScale, 1);

    public void MoveMapLayer(Vector2 delta)
    {
        if (MoveLayer is not { } layer) return;
        var most = Vector2.Max(default, (new Vector2(map_width, map_height) * mapScale - Seen) / 2);
        layer.AnchoredPosition = Vector2.Clamp(layer.AnchoredPosition + delta, -most, most);
    }

    /// <summary>Glides to a place.</summary>
    public void AutoMoveMap(Vector2 target)
    {
        if (MoveLayer is not { } layer) return;
        (AutoFrame, AutoPos) = (FramesOfGlide, (target - layer.AnchoredPosition) / FramesOfGlide);
    }

    protected override void OnUpdate()
    {
        if (AutoFrame < 1) return;
        AutoFrame--;
        MoveMapLayer(AutoPos);
    }

    public void ResetMap()
    {
        mapScale = Math.Max(1, minScale);
        ReScaleMap();
        MoveLayer?.AnchoredPosition = default;
    }
}
