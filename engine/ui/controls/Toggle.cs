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
            if (field == value || !value && Group.OrNone() is { } group && !group.MayTurnOff(this)) return;
            field = value;
            ShowMark();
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

    protected override void OnDestroy() => Group = null;

    void ShowMark()
    {
        if (CheckMark.Alive()) CheckMark.Enabled = IsOn;
    }
}

/// <summary>Keeps one toggle of several on.</summary>
public sealed class ToggleGroup : Component
{
    internal readonly List<Toggle> Members = [];

    /// <summary>The one that is on can be turned off.</summary>
    [Authored] public bool AllowsNone { get; set; }

    public Toggle? On => Members.Find(static toggle => toggle.IsOn);

    internal bool MayTurnOff(Toggle toggle) => AllowsNone || Members.Exists(other => other != toggle && other.IsOn);

    internal void TurnOffOthers(Toggle on)
    {
        for (var i = 0; i < Members.Count; i++)
            if (Members[i] != on) Members[i].IsOn = false;
    }
}
