using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using Vxf.UI;

/// <summary>Shows and hides one screen or dialog as a whole. A hidden panel costs no drawing and no motion, and comes back as it was.</summary>
public sealed class Panel : Component
{
    /// <summary>The size that panels are designed for, in interface units.</summary>
    public const int Width = 1080, Height = 1920;

    /// <summary>What hiding has switched off: showing gives back just that.</summary>
    readonly List<Component> motionComponentList = [];
    readonly List<SceneObject> motionGameObjectList = [], canvasGameobjectList = [];
    bool _visible;

    public Canvas SelfCanvas { get; private set; } = null!;
    public GraphicRaycaster Raycaster { get; private set; } = null!;

    /// <summary>Blurs the world behind the panel, if the template wants it.</summary>
    public ScreenBlurController? Blur { get; private set; }

    public bool GetVisible() => _visible;

    /// <summary>Gives the panel its place among the others and hides it.</summary>
    public void Init(int order, Camera defaultCamera)
    {
        SelfCanvas = Object.GetOrAdd<Canvas>();
        Raycaster = Object.GetOrAdd<GraphicRaycaster>();
        (SelfCanvas.Camera, SelfCanvas.OverridesSorting, SelfCanvas.SortingOrder) = (defaultCamera, true, order);
        foreach (var seen in Object.GetAllBelow<Renderer>(inactiveToo: true)) seen.Object.Layer = LayerUtil.UI;
        _visible = true;
        SetVisible(false);
        Blur = Get<ScreenBlurController>();
    }

    public void SetVisible(bool visible)
    {
        if (!Turn(visible)) return;
        Object.Layer = visible ? LayerUtil.UI : LayerUtil.UICulling;
        if (visible) Wake();
        else Rest();
    }

    /// <summary>Shows the panel through one camera and hides it by giving it to another. All in it goes on moving.</summary>
    public void SetVisible(bool visible, Camera showCamera, Camera hideCamera)
    {
        if (Turn(visible)) SelfCanvas.Camera = visible ? showCamera : hideCamera;
    }

    bool Turn(bool visible)
    {
        if (visible == _visible) return false;
        _visible = Raycaster.Enabled = visible;
        if (visible) Object.ActiveSelf = true;
        if (visible) Blur?.Pause();
        else Blur?.Resume();
        return true;
    }

    void Rest()
    {
        motionComponentList.Clear();
        motionGameObjectList.Clear();
        canvasGameobjectList.Clear();
        foreach (var component in Object.GetAllBelow<Component>())
        {
            if (component is Animator or ButtonEffect or ClipPlayer or DayStill or Skeleton && component.Enabled) motionComponentList.Add(component);
            else if (component is ScrollSnapTransitionBg) motionComponentList.Add(component);
            else if (component is IRestsWithPanel or Renderer and not (Canvas or Skeleton)) motionGameObjectList.Add(component.Object);
        }
        foreach (var canvas in Object.GetAllBelow<Canvas>(inactiveToo: true)) canvasGameobjectList.Add(canvas.Object);

        foreach (var component in motionComponentList) component.Enabled = false;
        foreach (var thing in motionGameObjectList) thing.ActiveSelf = false;
        foreach (var canvas in canvasGameobjectList) canvas.Layer = LayerUtil.UICulling;
    }

    void Wake()
    {
        foreach (var component in motionComponentList)
            if (component.Alive()) component.Enabled = true;
        foreach (var thing in motionGameObjectList)
            if (thing.Alive()) thing.ActiveSelf = true;
        foreach (var canvas in canvasGameobjectList)
            if (canvas.Alive()) canvas.Layer = LayerUtil.UI;
    }
}

/// <summary>A component whose object goes to sleep while the panel around it is hidden.</summary>
public interface IRestsWithPanel;

/// <summary>Gives a canvas inside a panel a sorting order of its own.</summary>
public sealed class PanelControl : Component
{
    /// <summary>0 leaves the canvas as it is.</summary>
    [Authored] public int SortOrder;
    [Authored] public int Depth;

    protected override void OnEnable()
    {
        if (SortOrder != 0 && Get<Canvas>() is { } canvas) (canvas.OverridesSorting, canvas.SortingOrder) = (true, Depth);
    }
}
