using System.Numerics;

namespace Engine;

/// <summary>What fingers on the world do together. A mouse is a finger too, and its wheel spreads two of them.</summary>
/// <remarks>
/// Fingers that came down on the interface don't count. What happens often can be asked for in every frame; for the rest there are
/// recognizers, which tell.
/// </remarks>
public static class Gestures
{
    /// <summary>How far a single finger has dragged in this frame, in pixels; it has to go half a centimetre first.</summary>
    public static Vector2 Pan => Fingers.Current.Pan.Movement;

    /// <summary>How much two fingers have spread in this frame, as a part of their first distance; less than 0 when they close.</summary>
    public static float Pinch => Fingers.Current.Pinch.Spread;

    /// <summary>Fingers on the interface count too.</summary>
    public static bool IncludesUi { get => PerWorld<Fingers>.Current.IncludesUi; set => PerWorld<Fingers>.Current.IncludesUi = value; }

    /// <summary>Lets a recognizer listen until <see cref="Clear"/>.</summary>
    public static void Add(Recognizer recognizer) => PerWorld<Fingers>.Current.Recognizers.Add(recognizer);

    /// <summary>Stops all recognizers, whoever has added them.</summary>
    public static void Clear() => PerWorld<Fingers>.Current.Recognizers.Clear();
}

/// <summary>Tells when fingers on the world make a gesture (a gesture recognizer). Distances are in centimetres, so that they suit every screen.</summary>
public abstract class Recognizer
{
    /// <summary>It has begun, or goes on.</summary>
    public event Action? Recognized;
    public event Action? Completed;

    /// <summary>Where it is made, in pixels from the lower left of the window.</summary>
    public Vector2 Position { get; private protected set; }

    /// <summary>Looks at what the fingers have done in this frame.</summary>
    internal abstract void Follow(Fingers fingers);

    private protected void Recognize() => Recognized.Tell();

    private protected void Complete() => Completed.Tell();
}
