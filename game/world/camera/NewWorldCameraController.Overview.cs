using System.Numerics;

// How the camera shows a whole place while the player arranges it.
public sealed partial class NewWorldCameraController
{
    Vector3? middle;

    /// <summary>What the player is busy with: the nearer the camera comes, the more it turns from the middle of the place to that.</summary>
    public Vector3 Detail { get; set; }

    /// <summary>Steps back as far as the player may, and looks at the middle of the place instead of the main character.</summary>
    public void Oversee(Vector3 place)
    {
        (middle, Detail) = (place, place);
        GoTo(row.max_height);
    }

    public void EndOverview()
    {
        middle = null;
        GoTo(row.default_height);
    }

    Vector3? Overview => middle is { } whole ? Vector3.Lerp(Detail, whole, Math.Clamp((Height - row.default_height) / (row.max_height - row.default_height), 0, 1)) : null;
}
