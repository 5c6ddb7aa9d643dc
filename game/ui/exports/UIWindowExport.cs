using Engine.Ui;
using Vxf.UI;
using static WindowParts;

/// <summary>What scripts can do with any window. An id that isn't registered, or a missing component, makes an operation do nothing and answer 0, false or "".</summary>
public static partial class UIWindowExport
{
    public const uint INVALID_ID = Window.INVALID_ID;

    static SceneObject? Thing(uint id) => PanelService.GetWindowObject(id);

    public static string GetName(uint id) => Thing(id)?.Name ?? "";
    public static void SetName(uint id, string name) => Thing(id)?.Name = name;
    public static int GetChildCount(uint id) => Thing(id)?.Transform.ChildCount ?? 0;

    /// <summary>The child of that name or path. Asked for again, it has the same id.</summary>
    public static uint GetChildByName(uint id, string name) => Register(id, Thing(id)?.Transform.Find(name));

    /// <param name="index">Counted from 0.</param>
    public static uint GetChildAt(uint id, int index) =>
        Thing(id)?.Transform is { } parent && index >= 0 && index < parent.ChildCount ? Register(id, parent.Child(index)) : INVALID_ID;

    static uint Register(uint parentId, Transform? child) =>
        child is null ? INVALID_ID : PanelService.Instance!.AddWindow(child.Object, On<Window>(parentId)!.PanelId);

    /// <summary>Makes a registered window a part of another panel.</summary>
    public static uint AddWindow(uint childId, uint panelId) => Thing(childId) is { } child ? PanelService.Instance!.AddWindow(child, panelId) : 0;

    public static uint Clone(uint id) => PanelService.Instance?.CloneWindow(id) ?? INVALID_ID;
    public static void Remove(uint id) => PanelService.Instance?.RemoveWindow(id);

    public static void InsertChild(uint parentId, uint childId, uint referenceId) => PanelService.Instance?.InsertWindowChild(parentId, childId, referenceId);
    public static void ReaddChild(uint parentId, uint childId) => PanelService.Instance?.ReaddWindowChild(parentId, childId);

    /// <summary>Shows the children of that name and hides all others.</summary>
    public static void AttachSubPrefab(uint id, string childName)
    {
        if (Thing(id) is not { } parent) VXDebug.LogWarning("AttachSubPrefab: No WindowId is found!!!");
        else foreach (var child in parent.Transform.Children.ToArray()) child.Object.ActiveSelf = child.Object.Name == childName;
    }

    public static void SetVisible(uint id, bool visible) => PanelService.Instance?.SetVisible(id, visible);
    public static bool GetVisible(uint id) => PanelService.Instance?.GetVisible(id) ?? false;
    public static void PreloadPanels(List<string> paths) => PanelService.Instance?.PreloadPanel(paths);

    public static void StopVideoRawImage(uint id) => On<VideoRawImage>(id)?.Stop();

    public static void SetSelected(uint id, bool selected)
    {
        if (Thing(id) is not { } thing) return;
        if (selected) EventSystem.Selected = thing;
        else if (EventSystem.Selected == thing) EventSystem.Selected = null;
    }

    public static bool GetSelected(uint id) => Thing(id) is { } thing && EventSystem.Selected == thing;

    /// <summary>Whether clicks reach the window's canvas and those below it.</summary>
    public static void SetGraphicRaycasterEnable(uint id, bool enabled)
    {
        foreach (var caster in Thing(id)?.GetAllBelow<GraphicRaycaster>() ?? []) caster.Enabled = enabled;
    }

    /// <param name="enabled">Despite the name, true lets clicks through to the canvas.</param>
    public static void HideGraphicRaycaster(uint id, bool enabled) => On<GraphicRaycaster>(id)?.Enabled = enabled;

    /// <summary>Has the window's input of that kind arrive as "OnPanelMessage"; it can't be taken back.</summary>
    public static void BindEvent(uint id, string eventName)
    {
        if (Thing(id) is { } thing) EventDispatcherService.Instance.BindEvent(thing, eventName);
    }

    public static List<string> GetPredefinedEvents() => EventDispatcherService.Instance.GetPredefinedEvents();

    public static void SetGroupInteractable(uint id, bool interactable)
    {
        if (Thing(id) is { } thing) thing.GetOrAdd<CanvasGroup>().Interactable = interactable;
        else Expect<CanvasGroup>(id);
    }

    public static bool GetGroupInteractable(uint id) => Expect<CanvasGroup>(id)?.Interactable ?? true;
    public static void SetGroupAlpha(uint id, float alpha) => Expect<CanvasGroup>(id)?.Alpha = alpha;
    public static void SetGroupRaycasts(uint id, bool blocks) => Expect<CanvasGroup>(id)?.BlocksHits = blocks;

    public static void AddCanvasOrder(uint id, int order) => Expect<Canvas>(id)?.SortingOrder += order;
    public static void SetCanvasOrder(uint id, int order) => Expect<Canvas>(id)?.SortingOrder = order;

    /// <summary>Shows a text in a bubble that points at a window.</summary>
    /// <param name="autoAdjust">Chooses the side with room for the bubble.</param>
    public static void SetUITips(uint windowIdOfUITips, uint windowIdOfRelativeRectTransform, string text, bool autoAdjust)
    {
        const string place = "[UIWindowExport][SetUITips]can't find ";
        if (Thing(windowIdOfUITips) is not { } bubble) VXDebug.LogError($"{place}windowIdOfUITips {windowIdOfUITips}");
        else if (bubble.Get<UITips>() is not { } tips) VXDebug.LogError($"{place}UITips{windowIdOfUITips}");
        else if (Thing(windowIdOfRelativeRectTransform) is not { } target) VXDebug.LogError($"{place}windowIdOfRelativeRectTransform {windowIdOfRelativeRectTransform}");
        else if (target.Transform is not RectTransform rect) VXDebug.LogError($"{place}RectTransform {windowIdOfRelativeRectTransform}");
        else tips.SetText(text, rect, autoAdjust);
    }

    /// <param name="index">1 is horizontal, 2 vertical.</param>
    public static void SetScrollClampe(uint id, int index, bool scrolls)
    {
        if (On<ScrollView>(id) is { } view && view.Content.Alive()) SetScrolls(view, index, scrolls);
    }

    /// <summary>Moves the content. The player can scroll up and down afterwards, but not to the sides.</summary>
    public static void SetScrollValue(uint id, int index, float value)
    {
        if (On<ScrollView>(id) is not { } view || Bar(view, index) is not { } bar) return;
        bar.Value = value;
        view.SetPosition(index - 1, value);   // the bar may have stood there before the content changed
        SetScrolls(view, index, index == 2);
    }

    /// <summary>From 0 to 1; -1 without such a scroll bar.</summary>
    public static float GetScrollValue(uint id, int index) => On<ScrollView>(id) is { } view && Bar(view, index) is { } bar ? bar.Value : -1;

    static ScrollBar? Bar(ScrollView view, int index) => (index == 1 ? view.HorizontalBar : index == 2 ? view.VerticalBar : null).OrNone();

    static void SetScrolls(ScrollView view, int index, bool scrolls)
    {
        if (index == 1) view.Horizontal = scrolls;
        else if (index == 2) view.Vertical = scrolls;
    }
}
