using Engine.Ui;

namespace Vxf.UI;

/// <summary>A tab: what people click, how it looks while it is chosen, and the page that it brings.</summary>
/// <remarks>
/// Its children "On" and "Off" show in turn, and "RedDot" tells that there is news. A tab with several looks has these children
/// in one child for each; operations name it by a tag.
/// </remarks>
public sealed class TabContainer : Component, IPointerClick
{
    readonly HashSet<string> clicksHideRedDot = [];

    public event Action<TabContainer>? Clicked;

    [Authored] public SceneObject? Page { get; set; }

    public void SetSelected(bool selected, string tag = "")
    {
        Part("On", tag)?.ActiveSelf = selected;
        Part("Off", tag)?.ActiveSelf = !selected;
        if (Page.Alive()) Page.ActiveSelf = selected;
    }

    public void SetClickToHideRedDot(bool hide, string tag = "")
    {
        if (hide) clicksHideRedDot.Add(tag);
        else clicksHideRedDot.Remove(tag);
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Get<Selectable>() is { IsInteractable: false }) return;
        foreach (var tag in clicksHideRedDot) Part("RedDot", tag)?.ActiveSelf = false;
        Clicked.Tell(this, this);
    }

    SceneObject? Part(string name, string tag) => Transform.Find(tag == "" ? name : $"{tag}/{name}")?.Object;
}
