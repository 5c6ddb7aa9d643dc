namespace Engine.Ui;

/// <summary>Fades, disables or lets through everything on and below its object.</summary>
public sealed class CanvasGroup : Component
{
    [Authored] public float Alpha { get; set; } = 1;

    /// <summary>Whether the controls below react.</summary>
    [Authored] public bool Interactable { get; set; } = true;

    /// <summary>Whether pointers hit what is below.</summary>
    [Authored] public bool BlocksHits { get; set; } = true;

    /// <summary>Groups further up have no effect below this one.</summary>
    [Authored] public bool IgnoresParents { get; set; }

    /// <summary>The group around this one.</summary>
    internal CanvasGroup? Outer;

    CanvasGroup? Heeded => IgnoresParents ? null : Outer;

    internal float Total => Alpha * (Heeded?.Total ?? 1);
    internal bool LetsHits => BlocksHits && (Heeded?.LetsHits ?? true);

    /// <summary>How far the groups on the object and above it let be seen what does not belong to a canvas.</summary>
    internal static float AlphaAt(Transform at)
    {
        for (var up = at; up is not null; up = up.Parent)
            if (up.Object.Get<CanvasGroup>() is { IsRunning: true } group) return group.Total;
        return 1;
    }

    /// <summary>Whether controls on this object may react, as far as the groups above them say.</summary>
    internal static bool Allow(Transform at)
    {
        for (var up = at; up is not null; up = up.Parent)
        {
            if (up.Object.Get<CanvasGroup>() is not { IsRunning: true } group) continue;
            if (!group.Interactable) return false;
            if (group.IgnoresParents) return true;
        }
        return true;
    }

    protected override void OnHierarchyChanged() => CanvasPlan.Current.Unsettle();

    internal override void Enlist() => CanvasPlan.Current.Unsettle();

    internal override void Delist() => CanvasPlan.Current.Unsettle();
}
