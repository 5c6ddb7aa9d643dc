/*
 * Holds an on/off state that a click flips; the property setters keep the mark and the group in
 * step with it.
 */
namespace Engine.Ui;

/// <summary>Is on or off.</summary>
public sealed class Toggle : Selectable, IPointerClick
{
    public event Action<bool>? Changed;

    [Authored]
    public bool IsOn
    {
        get;
        set
        {
            // In a group without AllowsNone, the only toggle that is on refuses to go off.
            if (field == value || !value && Group.OrNone() is { } group && !group.MayTurnOff(this)) return;
            field = value;
            ShowMark();
            // Must come after the field is set: without AllowsNone the others may go off only
            // because MayTurnOff finds this one on.
            if (value) Group.OrNone()?.TurnOffOthers(this);
            Changed.Tell(this, value);
        }
    }

    /// <summary>Shows while the toggle is on.</summary>
    [Authored]
    public Graphic? CheckMark
    {
        get;
        set
        {
            field = value;
            ShowMark();
        }
    }

    /// <summary>Of the toggles of a group only one is on.</summary>
    [Authored]
    public ToggleGroup? Group
    {
        get;
        set
        {
            field.OrNone()?.Members.Remove(this);
            field = value;
            value?.Members.Add(this);
        }
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (IsInteractable) IsOn = !IsOn;
    }

    /// <summary>
    /// The setter takes the toggle out of Members, which would otherwise still list it.
    /// </summary>
    protected override void OnDestroy() => Group = null;

    void ShowMark()
    {
        if (CheckMark.Alive()) CheckMark.Enabled = IsOn;
    }
}
