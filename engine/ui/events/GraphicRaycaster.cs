namespace Engine.Ui;

/// <summary>Says by its switch whether pointers hit the graphics of the canvas on the same object. A canvas without one follows the canvas around it; the outermost is hit.</summary>
public sealed class GraphicRaycaster : Component
{
    internal override void Enlist() => CanvasPlan.Current.Unsettle();

    internal override void Delist() => CanvasPlan.Current.Unsettle();
}
