namespace Engine.Drawing;

/// <summary>A component that shows one sprite at a time, so that frame animations can play on it.</summary>
public interface IShowsSprite
{
    Sprite? Sprite { get; set; }
}

/// <summary>A component with a colour of its own that tweens can change and fade.</summary>
public interface IColored
{
    Color Color { get; set; }
}
