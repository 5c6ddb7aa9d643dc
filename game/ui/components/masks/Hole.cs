using Engine.Ui;

/// <summary>Cuts the shape of the graphic on its object out of every <see cref="HoleImage"/> below; other graphics are left whole.</summary>
public sealed class Hole : Component
{
    /// <summary>Whether the graphic is seen itself.</summary>
    [Authored] public bool m_ShowMaskGraphic;

    public Graphic? m_Graphic { get; private set; }

    protected override void OnEnable()
    {
        m_Graphic = Get<Graphic>();
        m_Graphic?.Enabled = m_ShowMaskGraphic;
    }
}
