/*
 * Turns named directions into unit vectors on the ground and measures the angle between rotations,
 * ignoring the dot product's sign because a quaternion and its negative are the same rotation.
 */
using System.Numerics;
using Engine.Drawing;

/// <summary>Where characters look, as tables and scenes of the story say it.</summary>
public enum AgentDirectionType { None, Up, UpRight, Right, RightDown, Down, LeftDown, Left, LeftUp, Camera }

public static class AgentDirection
{
    /// <summary>In the world; zero for none.</summary>
    public static Vector3 GetDirection(AgentDirectionType type)
    {
        // Neighbouring names lie 45 degrees apart; Camera points back against the camera's view,
        // or along negative Z without a camera.
        var way = type switch
        {
            AgentDirectionType.Up => new Vector3(-1, 0, 1),
            AgentDirectionType.UpRight => new Vector3(0, 0, 1),
            AgentDirectionType.Right => new Vector3(1, 0, 1),
            AgentDirectionType.RightDown => new Vector3(1, 0, 0),
            AgentDirectionType.Down => new Vector3(1, 0, -1),
            AgentDirectionType.LeftDown => new Vector3(0, 0, -1),
            AgentDirectionType.Left => new Vector3(-1, 0, -1),
            AgentDirectionType.LeftUp => new Vector3(-1, 0, 0),
            AgentDirectionType.Camera => -(Camera.Main?.Transform.Forward ?? Vector3.UnitZ) with { Y = 0 },
            _ => Vector3.Zero,
        };
        // Normalizing a zero vector would give NaN, so None, or a camera looking straight down,
        // yields zero.
        return way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
    }

    /// <summary>Degrees from one rotation to another.</summary>
    public static float Angle(Quaternion one, Quaternion other) =>
        MathF.Abs(Quaternion.Dot(one, other)) is var likeness && likeness > 0.999999f ? 0 : 2 * MathF.Acos(likeness) * 180 / MathF.PI;
}
