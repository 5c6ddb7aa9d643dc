/// <summary>Gives an element of the interface the id by which scripts address it.</summary>
/// <remarks>The id comes with the element; <see cref="PanelService"/> finds it only after the element was registered.</remarks>
public sealed class Window : Component
{
    /// <summary>No window.</summary>
    public const uint INVALID_ID = uint.MaxValue;

    public uint Id { get; private set; } = INVALID_ID;

    /// <summary>The id of the panel that the element belongs to; a panel's own root has its own here.</summary>
    public uint PanelId { get; set; } = INVALID_ID;

    /// <summary>The sorting order that a panel was loaded with.</summary>
    public int PanelOrder { get; set; }

    protected override void OnAttach() => Id = ++PerWorld<Counter>.Current.baseId;

    protected override void OnDetach()
    {
        if (PanelService.Validate) PanelService.Instance!.RemoveWindow(Id);
        (Id, PanelId) = (INVALID_ID, INVALID_ID);
    }

    /// <summary>Ids are never used again, so that a script that keeps an old one reaches nothing.</summary>
    sealed class Counter
    {
        public uint baseId;
    }
}
