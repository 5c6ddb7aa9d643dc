using System.Numerics;

/// <summary>The way of a flight, from 0 at its start to 1 at its end.</summary>
public interface IFlyCurve
{
    /// <param name="Positions">The start and the end in the world.</param>
    /// <param name="Params">What the kind of curve asks for.</param>
    void Init(List<Vector3> Positions, List<float> Params);

    Vector3 GetPosition(float percent);
    float GetLength();
}
