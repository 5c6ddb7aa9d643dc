using System.Numerics;

namespace Engine.Drawing;

/// <summary>Tells whether a camera moves so fast that nobody sees fine details.</summary>
sealed class Haste
{
    const int Sure = 5;         // frames: a moment's stop on the way, or a cut to another place, changes nothing
    const float Fast = 0.04f;   // of the picture's size in a second
    const float Ahead = 20;     // units, about as far away as what gardens show

    Vector3 low, high;          // corners of the last picture, where they lie in the world
    int fastFrames;
    bool isHasty;

    /// <summary>Looks at the camera once a frame.</summary>
    public bool Follow(Camera camera)
    {
        var moved = (camera.WorldToView(low) - new Vector3(0, 0, Ahead)).Length() + (camera.WorldToView(high) - new Vector3(1, 1, Ahead)).Length();
        (low, high) = (camera.ViewToWorld(new Vector3(0, 0, Ahead)), camera.ViewToWorld(new Vector3(1, 1, Ahead)));
        fastFrames = Math.Clamp(fastFrames + (moved / 2 > Fast * Time.RealDelta ? 1 : -1), 0, Sure);
        return isHasty = fastFrames == Sure || (isHasty && fastFrames > 0);
    }
}
