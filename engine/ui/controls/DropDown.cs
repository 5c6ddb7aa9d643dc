using System.Numerics;

namespace Engine.Ui;

/// <summary>Chooses one of several texts from a list that opens when it is clicked.</summary>
public sealed class DropDown : Selectable, IPointerClick, ITyping
{
    const int AboveAll = 30000;

    SceneObject? open;

    public event Action<int>? Changed;

    /// <summary>Shows the chosen text.</summary>
    [Authored] public Text? Caption { get; set => Show(ref field, value); }

    /// <summary>The list as it opens: an inactive object with one <see cref="Toggle"/> in it, which is copied for each option.</summary>
    [Authored] public SceneObject? Template { get; set; }

    [Authored] public List<string> Options { get; set => Show(ref field, value); } = [];

    /// <summary>The number of the chosen option, from 0.</summary>
    [Authored]
    public int Value
    {
        get;
        set
        {
            if (field == value) return;
            Show(ref field, value);
            Changed.Tell(this, value);
        }
    }

    public void Add(string option)
    {
        Options.Add(option);
        ShowCaption();
    }

    public void Clear()
    {
        Options.Clear();
        ShowCaption();
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!IsInteractable) return;
        if (open.Alive()) Close();
        else Open();
    }

    public void OnTyping(in InputEvent typed, bool control, bool shift)
    {
        if (typed is not { Kind: InputKind.KeyDown, Key: Key.Escape or Key.Back } || !open.Alive()) return;
        Input.Use(typed.Key);
        Close();
    }

    /// <summary>Shows the list above everything else; a click beside it closes it.</summary>
    public void Open()
    {
        if (!Template.Alive() || Get<Graphic>()?.Canvas is not { } canvas) return;
        open = new SceneObject("OpenList", canvas.Root.Transform, rectangle: true) { Layer = canvas.Object.Layer };
        open.Rect.Stretch();
        var above = open.Add<Canvas>();
        (above.OverridesSorting, above.SortingOrder) = (true, AboveAll);
        open.Add<Image>().Color = Color.Clear;
        var outside = open.Add<Button>();
        outside.Transition = Transition.None;
        outside.Clicked += Close;

        var list = Template.Copy(Template.Transform.Parent);
        MoveInPlace(list.Rect, open.Rect);
        if (list.GetBelow<Toggle>(inactiveToo: true) is not { } item) throw new InvalidOperationException($"The list of {this} has no toggle to copy.");
        for (var i = 0; i < Options.Count; i++) AddItem(item.Object, i);
        item.Object.ActiveSelf = false;
        list.ActiveSelf = true;
        LayoutWatch.Current.Run();
        var missing = open.Rect.Min.Y - list.Rect.LocalPosition.Y - list.Rect.Min.Y;
        if (missing > 0) list.Rect.LocalPosition += new Vector3(0, missing, 0);   // it would end below the screen
    }

    /// <summary>Moves a rectangle to another parent without a change of its size or place.</summary>
    static void MoveInPlace(RectTransform rect, RectTransform parent)
    {
        var size = rect.Size;
        rect.SetParent(parent);
        var place = rect.LocalPosition;
        rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f);
        (rect.Size, rect.LocalPosition) = (size, place);
    }

    public void Close()
    {
        open.OrNone()?.Destroy();
        open = null;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Close();
    }

    void AddItem(SceneObject template, int option)
    {
        var item = template.Copy(template.Transform.Parent);
        item.ActiveSelf = true;
        if (item.GetBelow<Text>(inactiveToo: true) is { } label) label.Content = Options[option];
        var toggle = item.Get<Toggle>()!;
        toggle.IsOn = option == Value;
        toggle.Changed += _ =>
        {
            Close();
            Value = option;
        };
    }

    void Show<T>(ref T field, T value)
    {
        field = value;
        ShowCaption();
    }

    void ShowCaption()
    {
        if (Caption.Alive()) Caption.Content = Value >= 0 && Value < Options.Count ? Options[Value] : "";
    }
}
