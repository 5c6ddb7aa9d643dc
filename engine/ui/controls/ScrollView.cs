using System.Numerics;

namespace Engine.Ui;

public enum ScrollEdges
{
    /// <summary>The content can be pulled beyond its ends and springs back.</summary>
    Elastic,
    Hard,
    None,
}

/// <summary>Shows a part of a larger content, which can be dragged and glides on.</summary>
/// <remarks>Positions count from 0 at the left and bottom to 1 at the right and top.</remarks>
public sealed class ScrollView : Component, IDragReady, IBeginDrag, IDrag, IEndDrag, IScroll
{
    const float SpringSeconds = 0.1f, Slowest = 1;

    Vector2 velocity, grabbedAt, contentAt, shownAt, shownIn;
    Vector2? goal;
    PointerEvent? hand;   // the pointer that pulls; further fingers are ignored
    bool isSharingBars;

    /// <summary>Where the content is, raised after every frame in which it has moved or its view has another size.</summary>
    public event Action<Vector2>? Scrolled;

    [Authored] public RectTransform? Content { get; set; }

    /// <summary>What the content is seen through; the view's own rectangle unless another is set.</summary>
    [Authored] public RectTransform? Viewport { get; set; }

    [Authored] public bool Horizontal { get; set; } = true;
    [Authored] public bool Vertical { get; set; } = true;
    [Authored] public ScrollEdges Edges { get; set; }

    /// <summary>The content glides on when it is let go.</summary>
    [Authored] public bool Inertia { get; set; } = true;

    /// <summary>The share of its speed that gliding content keeps each second.</summary>
    [Authored] public float Deceleration { get; set; } = 0.135f;

    /// <summary>How far a notch of the wheel scrolls, in interface units.</summary>
    [Authored] public float Sensitivity { get; set; } = 80;

    [Authored] public ScrollBar? HorizontalBar { get; set => Listen(ref field, value, 0); }
    [Authored] public ScrollBar? VerticalBar { get; set => Listen(ref field, value, 1); }

    /// <summary>Where let-go content comes to rest: gets the place where it would by itself, and gives the one where it should.</summary>
    public Func<Vector2, Vector2>? Snap { get; set; }

    /// <summary>Interface units each second.</summary>
    public Vector2 Velocity { get => velocity; set => velocity = value; }

    public RectTransform View => Viewport.OrNone() ?? Object.Rect;

    public Vector2 Position
    {
        get => new(PositionOn(0), PositionOn(1));
        set
        {
            SetPosition(0, value.X);
            SetPosition(1, value.Y);
        }
    }

    public float PositionOn(int axis)
    {
        if (!Content.Alive()) return 0;
        var (near, hidden) = Measure(axis);
        return hidden > 0.01f ? -near / hidden : near < -0.01f ? 1 : 0;
    }

    public void SetPosition(int axis, float position)
    {
        if (!Content.Alive()) return;
        LayoutWatch.Current.Run();   // content that was just filled has its size only then
        var (near, hidden) = Measure(axis);
        var at = Content.AnchoredPosition;
        at[axis] -= hidden > 0 ? near + hidden * position : axis == 0 ? near : near + hidden;
        Content.AnchoredPosition = at;
        velocity[axis] = 0;
        goal = null;
    }

    /// <summary>Some of the content doesn't fit into the view.</summary>
    public bool CanScroll(int axis) => Content.Alive() && Scrolls(axis) && Measure(axis).Hidden > 0;

    public void StopMovement() => (velocity, goal) = (Vector2.Zero, null);

    /// <summary>Moves the content softly until its anchored position is this one.</summary>
    public void GlideTo(Vector2 anchoredPosition) => (velocity, goal) = (Vector2.Zero, anchoredPosition);

    public void OnDragReady(PointerEvent pointer) => StopMovement();

    public void OnBeginDrag(PointerEvent pointer)
    {
        if (!IsRunning || !Content.Alive() || hand is not null) return;
        var slack = Vector2.Normalize(pointer.Position - pointer.PressPosition) * EventSystem.DragThreshold;   // so that nothing jumps
        grabbedAt = View.FromScreen(pointer.PressPosition + slack, pointer.PressCamera);
        (hand, contentAt) = (pointer, Content.AnchoredPosition);
        StopMovement();
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (hand != pointer || !Content.Alive()) return;
        var pulled = pointer.In(View) - grabbedAt;
        for (var axis = 0; axis < 2; axis++)
        {
            if (!Scrolls(axis)) continue;
            var at = Content.AnchoredPosition;
            at[axis] = contentAt[axis] + pulled[axis];
            Content.AnchoredPosition = at;
            var beyond = Beyond(axis);
            if (beyond == 0) continue;
            at[axis] -= Edges == ScrollEdges.Elastic ? beyond - Stretch(beyond, View.Size[axis]) : beyond;
            Content.AnchoredPosition = at;
        }
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (hand != pointer) return;
        hand = null;
        if (!Inertia) velocity = Vector2.Zero;
        if (Snap is null || !Content.Alive()) return;
        var rest = Content.AnchoredPosition - velocity / MathF.Log(MathF.Max(Deceleration, 1e-4f));
        GlideTo(Snap(rest));
    }

    public void OnScroll(PointerEvent pointer)
    {
        if (!IsRunning || !Content.Alive()) return;
        var axis = Vertical ? 1 : 0;
        var (at, to) = (Content.AnchoredPosition, goal ?? Content.AnchoredPosition);   // further notches go on from where the last one leads
        to[axis] += pointer.Wheel * Sensitivity * (axis == 1 ? -1 : 1);
        Content.AnchoredPosition = to;
        to[axis] -= Beyond(axis);
        Content.AnchoredPosition = at;
        GlideTo(to);
    }

    protected override void OnDisable() => Release();

    /// <summary>Whoever pulls the content doesn't any more.</summary>
    public void Release()
    {
        hand = null;
        StopMovement();
    }

    protected override void OnLateUpdate()
    {
        if (!Content.Alive()) return;
        var passed = MathF.Max(Time.RealDelta, 1e-4f);
        if (hand is not null) velocity = Vector2.Lerp(velocity, (Content.AnchoredPosition - shownAt) / passed, MathF.Min(1, passed * 15));
        else Move(passed);

        if (Content.AnchoredPosition != shownAt || View.Size != shownIn)
        {
            (shownAt, shownIn) = (Content.AnchoredPosition, View.Size);
            Scrolled.Tell(this, Position);
        }
        ShowBars();
    }

    void Move(float passed)
    {
        var at = Content!.AnchoredPosition;
        for (var axis = 0; axis < 2; axis++)
        {
            var target = goal?[axis] ?? at[axis] - (Edges == ScrollEdges.None ? 0 : Beyond(axis));
            if (MathF.Abs(target - at[axis]) > 0.01f)
            {
                at[axis] = MathF.Abs(target - at[axis]) < 0.5f || Edges == ScrollEdges.Hard && goal is null
                    ? target
                    : float.Lerp(target, at[axis], MathF.Exp(-passed / SpringSeconds));
                velocity[axis] = 0;
            }
            else if (velocity[axis] != 0)
            {
                at[axis] += velocity[axis] * passed;
                velocity[axis] *= MathF.Pow(Deceleration, passed);
                if (MathF.Abs(velocity[axis]) < Slowest) velocity[axis] = 0;
                if (Edges != ScrollEdges.Hard) continue;
                Content.AnchoredPosition = at;
                at[axis] -= Beyond(axis);   // not even for one frame
            }
        }
        Content.AnchoredPosition = at;
        if (goal == at) goal = null;
    }

    bool Scrolls(int axis) => axis == 0 ? Horizontal : Vertical;

    /// <summary>How far the content's lower end lies inside the view, and how much of the content does not fit into it.</summary>
    (float Near, float Hidden) Measure(int axis)
    {
        var scale = Content!.LocalScale[axis];
        var near = Content.LocalPosition[axis] + Content.Min[axis] * scale - View.Min[axis];
        return (near, Content.Size[axis] * scale - View.Size[axis]);
    }

    /// <summary>How far the content has left the place that its ends allow. Smaller content keeps to the left or the top.</summary>
    float Beyond(int axis)
    {
        if (!Scrolls(axis)) return 0;
        var (near, hidden) = Measure(axis);
        if (hidden <= 0) return axis == 0 ? near : near + hidden;
        return near > 0 ? near : near < -hidden ? near + hidden : 0;
    }

    /// <summary>The further it is pulled, the less it gives way.</summary>
    static float Stretch(float beyond, float view) => (1 - 1 / (MathF.Abs(beyond) * 0.55f / view + 1)) * view * MathF.Sign(beyond);

    void ShowBars()
    {
        isSharingBars = true;
        Show(HorizontalBar, 0);
        Show(VerticalBar, 1);
        isSharingBars = false;
    }

    void Show(ScrollBar? bar, int axis)
    {
        if (!bar.Alive()) return;
        bar.Share = View.Size[axis] / MathF.Max(Content!.Size[axis], 1);
        bar.Value = PositionOn(axis);
    }

    void Listen(ref ScrollBar? field, ScrollBar? bar, int axis)
    {
        if (field == bar) return;
        field = bar;
        if (bar is null) return;
        bar.Changed += value =>
        {
            if (!isSharingBars && bar == (axis == 0 ? HorizontalBar : VerticalBar)) SetPosition(axis, value);
        };
    }
}
