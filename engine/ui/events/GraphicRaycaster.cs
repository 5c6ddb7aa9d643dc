namespace Engine.Ui;

/// <summary>Lets pointers hit the graphics of the canvas on the same object. A canvas within another follows that one unless it has its own.</summary>
public sealed class GraphicRaycaster : Component
{
    internal override void Enlist() => CanvasPlan.Current.Unsettle();

    internal override void Delist() => CanvasPlan.Current.Unsettle();
}
