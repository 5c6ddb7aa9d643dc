using System.Numerics;

/// <summary>A place that is seen whole, such as a room, where the camera would else follow somebody. The nearer the player brings it, the more it follows all the same.</summary>
public interface IOverview
{
    /// <summary>From where all of it is seen: how high the camera stands there, and the point that it looks at.</summary>
    (float Height, Vector3 Middle) View { get; }

    /// <summary>How much more steeply than the row of the place says the camera looks down, in degrees.</summary>
    float Steeper { get; }

    /// <summary>What it follows in place of the main character; none for that one.</summary>
    Vector3? Detail { get; }
}
