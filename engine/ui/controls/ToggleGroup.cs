namespace Engine.Ui;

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
