/*
 * Gives scripts the points of a TweenBezier's curve, on top of the calls shared by all tweens.
 * Both ends can follow objects, From and To, or be fixed points, and setting a point lets go of
 * its object. The methods look the tween up by window id and pass over a window without one.
 */
using System.Numerics;
using static WindowParts;

namespace Vxf.UI;

/// <summary>Flights along a curve. A point that a script sets holds in place of the object that gave it.</summary>
public abstract class UITweenBezierExport : UITweenerExport<TweenBezier>
{
    static TweenBezier? Flight(uint windowId) => On<TweenBezier>(windowId);

    /// <summary>
    /// Clears From before writing the point, since an object left there would go on giving the
    /// start.
    /// </summary>
    public static void SetStart(uint windowId, float x, float y, float z)
    {
        Flight(windowId)?.From = null;
        Flight(windowId)?.curve.Start = new Vector3(x, y, z);
    }

    public static void SetEnd(uint windowId, float x, float y, float z)
    {
        Flight(windowId)?.To = null;
        Flight(windowId)?.curve.End = new Vector3(x, y, z);
    }

    public static void SetP1(uint windowId, float x, float y, float z) => Flight(windowId)?.curve.P1 = new Vector3(x, y, z);
    /// <summary>
    /// Another name for SetP1; P2 stays as it was.
    /// </summary>
    public static void SetMiddle(uint windowId, float x, float y, float z) => SetP1(windowId, x, y, z);
    public static void SetP2(uint windowId, float x, float y, float z) => Flight(windowId)?.curve.P2 = new Vector3(x, y, z);

    /// <summary>Bends the way to its side; see <see cref="VX.Common.Bezier.CreateMiddle"/>.</summary>
    public static void CreateMiddle(uint windowId, float ratio, float angle) => Flight(windowId)?.curve.CreateMiddle(ratio, angle, Vector3.UnitZ);

    public static void PlayForward(uint windowId) => Flight(windowId)?.PlayForward();
    /// <summary>
    /// This and the two duration calls below are second names for inherited ones and reach the same
    /// component.
    /// </summary>
    public static void SetTweenerEnabled(uint windowId, bool enable) => SetEnabled(windowId, enable);
    public static float GetTweenerDuration(uint windowId) => GetDuration(windowId);
    public static void SetTweenerDuration(uint windowId, float time) => SetDuration(windowId, time);
}
