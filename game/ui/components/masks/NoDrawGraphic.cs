using Engine.Ui;

/// <summary>Isn't seen, but pointers hit it: it catches what would reach the things behind.</summary>
public class NoDrawGraphic : Graphic
{
    protected override void Fill(Shape shape) { }
}

/// <summary>The empty background of a panel.</summary>
public sealed class EmptyBg : NoDrawGraphic;
