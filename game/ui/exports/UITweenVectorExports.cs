/*
 * Gives scripts the start and end of tweens over three numbers, and of colour tweens over four.
 * Values cross as single floats and are packed into a Vector3 or Color here; the getters hand them
 * back one at a time. UITweenVectorExport carries the shared code for scale, rotation and
 * position, and the position class adds setters for one axis. UITweenColorExport repeats the
 * pattern by itself, as its tween has an alpha too. Reset in both sets the duration, then the
 * ends, then rewinds.
 */
using System.Numerics;
using static WindowParts;

namespace Vxf.UI;

/// <summary>Tweens of three numbers.</summary>
public abstract class UITweenVectorExport<T> : UITweenerExport<T> where T : VectorTween<T>, new()
{
    public static void SetFrom(uint windowId, float x, float y, float z) => On<T>(windowId)?.from = new Vector3(x, y, z);
    public static void SetTo(uint windowId, float x, float y, float z) => On<T>(windowId)?.to = new Vector3(x, y, z);

    /// <summary>
    /// The whole start comes first, then the whole end, not pairs for each axis: 0, 0, 0, 100, 0, 0
    /// runs from the origin to 100 along x.
    /// </summary>
    public static void SetFromTo(uint windowId, float xFrom, float yFrom, float zFrom, float xTo, float yTo, float zTo)
    {
        SetFrom(windowId, xFrom, yFrom, zFrom);
        SetTo(windowId, xTo, yTo, zTo);
    }

    /// <summary>Prepares a play and shows its start.</summary>
    public static void Reset(uint windowId, float duration, float xFrom, float yFrom, float zFrom, float xTo, float yTo, float zTo)
    {
        SetDuration(windowId, duration);
        SetFromTo(windowId, xFrom, yFrom, zFrom, xTo, yTo, zTo);
        // Must stay last, as it shows a value taken from the ends set just above.
        ResetToBeginning(windowId);
    }

    /// <summary>
    /// A 0 can be a true coordinate or mean that the window has no such tween; the getters below
    /// share this.
    /// </summary>
    public static float GetXFrom(uint windowId) => On<T>(windowId)?.from.X ?? 0;
    public static float GetYFrom(uint windowId) => On<T>(windowId)?.from.Y ?? 0;
    public static float GetZFrom(uint windowId) => On<T>(windowId)?.from.Z ?? 0;
    public static float GetXTo(uint windowId) => On<T>(windowId)?.to.X ?? 0;
    public static float GetYTo(uint windowId) => On<T>(windowId)?.to.Y ?? 0;
    public static float GetZTo(uint windowId) => On<T>(windowId)?.to.Z ?? 0;
}

public abstract class UITweenScaleExport : UITweenVectorExport<TweenScale>;

/// <summary>In degrees.</summary>
public abstract class UITweenRotationExport : UITweenVectorExport<TweenRotation>;

public abstract class UITweenPositionExport : UITweenVectorExport<TweenPosition>
{
    /// <summary>
    /// Changes one axis in place and keeps the other two, where SetFrom replaces all three: from
    /// (1, 2, 3), an x of 9 gives (9, 2, 3). This relies on from being a field; C# won't compile a
    /// write to a part of a struct that a plain property returns.
    /// </summary>
    public static void SetXFrom(uint windowId, float x) => On<TweenPosition>(windowId)?.from.X = x;
    public static void SetYFrom(uint windowId, float y) => On<TweenPosition>(windowId)?.from.Y = y;
    public static void SetZFrom(uint windowId, float z) => On<TweenPosition>(windowId)?.from.Z = z;
    public static void SetXTo(uint windowId, float x) => On<TweenPosition>(windowId)?.to.X = x;
    public static void SetYTo(uint windowId, float y) => On<TweenPosition>(windowId)?.to.Y = y;
    public static void SetZTo(uint windowId, float z) => On<TweenPosition>(windowId)?.to.Z = z;
    /// <summary>
    /// Leaves from and to unconverted here: the numbers stay the same when the flag changes.
    /// </summary>
    public static void SetWorldSpace(uint windowId, bool worldSpace) => On<TweenPosition>(windowId)?.worldSpace = worldSpace;
    public static void PlayForward(uint windowId) => On<TweenPosition>(windowId)?.PlayForward();
    public static void PlayReverse(uint windowId) => On<TweenPosition>(windowId)?.PlayReverse();
    public static void SetTweenerEnabled(uint windowId, bool enable) => SetEnabled(windowId, enable);
    public static float GetTweenerDuration(uint windowId) => GetDuration(windowId);
}

/// <summary>Red, green, blue and alpha from 0 to 1.</summary>
public abstract class UITweenColorExport : UITweenerExport<TweenColor>
{
    /// <summary>
    /// Components aren't scaled or clamped here. UITextExport.SetTextColor counts to 255 instead,
    /// so its 128 is about 0.502 here.
    /// </summary>
    public static void SetFrom(uint windowId, float r, float g, float b, float a) => On<TweenColor>(windowId)?.from = new Color(r, g, b, a);
    public static void SetTo(uint windowId, float r, float g, float b, float a) => On<TweenColor>(windowId)?.to = new Color(r, g, b, a);

    public static void SetFromTo(uint windowId, float rFrom, float gFrom, float bFrom, float aFrom, float rTo, float gTo, float bTo, float aTo)
    {
        SetFrom(windowId, rFrom, gFrom, bFrom, aFrom);
        SetTo(windowId, rTo, gTo, bTo, aTo);
    }

    /// <summary>
    /// Each of the three steps finds the tween for itself, so on a window without one they all pass
    /// by and nothing is logged.
    /// </summary>
    public static void Reset(
        uint windowId, float duration, float rFrom, float gFrom, float bFrom, float aFrom, float rTo, float gTo, float bTo, float aTo)
    {
        SetDuration(windowId, duration);
        SetFromTo(windowId, rFrom, gFrom, bFrom, aFrom, rTo, gTo, bTo, aTo);
        ResetToBeginning(windowId);
    }

    public static float GetRFrom(uint windowId) => On<TweenColor>(windowId)?.from.R ?? 0;
    public static float GetGFrom(uint windowId) => On<TweenColor>(windowId)?.from.G ?? 0;
    public static float GetBFrom(uint windowId) => On<TweenColor>(windowId)?.from.B ?? 0;
    /// <summary>
    /// Fully transparent and no tween at all both read as 0.
    /// </summary>
    public static float GetAFrom(uint windowId) => On<TweenColor>(windowId)?.from.A ?? 0;
    public static float GetRTo(uint windowId) => On<TweenColor>(windowId)?.to.R ?? 0;
    public static float GetGTo(uint windowId) => On<TweenColor>(windowId)?.to.G ?? 0;
    public static float GetBTo(uint windowId) => On<TweenColor>(windowId)?.to.B ?? 0;
    public static float GetATo(uint windowId) => On<TweenColor>(windowId)?.to.A ?? 0;
}
