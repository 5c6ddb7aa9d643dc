/*
 * Connects the control on its object to virtual methods that are empty here, for subclasses to
 * override. A toggle's changes arrive in OnActivate.
 */
using Engine.Ui;

namespace Vxf.UI;

/// <summary>A base for behaviour that follows whatever control sits on its object.</summary>
public class SelectableBehaviour : Component
{
    /// <summary>
    /// A subclass that overrides this must call the base, or none of the handlers is subscribed.
    /// </summary>
    protected override void OnCreate()
    {
        switch (Get<Selectable>())
        {
            case Button button: button.Clicked += OnClick; break;
            case Toggle toggle: toggle.Changed += OnActivate; break;
            case ScrollBar bar: bar.Changed += OnScroll; break;
            case InputField field: field.Ended += OnSubmit; break;
        }
    }

    public virtual void OnClick() { }
    public virtual void OnToggle(bool isOn) { }
    public virtual void OnSubmit(string text) { }
    public virtual void OnScroll(float value) { }
    public virtual void OnActivate(bool isOn) { }
}
