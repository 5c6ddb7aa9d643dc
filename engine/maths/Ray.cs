using System.Numerics;

namespace Engine;

/// <summary>A line that begins somewhere and goes on for ever; distances along it are units where the direction has the length 1.</summary>
public readonly record struct Ray(Vector3 From, Vector3 Direction)
{
    public Vector3 At(float distance) => From + Direction * distance;
}
