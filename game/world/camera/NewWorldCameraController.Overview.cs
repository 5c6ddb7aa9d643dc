using System.Numerics;

// From where the camera sees a whole box, such as a room.
public sealed partial class NewWorldCameraController
{
    /// <summary>What the player finds the camera looking at, where that isn't somebody.</summary>
    public IOverview? Overview { get; set; }

    /// <summary>How steeply the camera looks down, in degrees.</summary>
    float Track => row.vertical_track_degree + (Overview?.Steeper ?? 0);

    /// <summary>The height at which the player finds the camera.</summary>
    float defaultCameraHeight => MathF.Min(MathF.Max(Overview?.View.Height ?? row.default_height, row.min_height), row.max_height);

    /// <summary>What the camera looks at: where all of a place is seen its middle, and nearer by whoever it follows.</summary>
    Vector3 Seen
    {
        get
        {
            const float nearShare = 0.75f;
            if (Overview?.View is not { } whole) return focus + glance;
            var afar = Math.Clamp((Height / MathF.Min(whole.Height, row.max_height) - nearShare) / (1 - nearShare), 0, 1);
            return Vector3.Lerp(focus, whole.Middle, afar);
        }
    }

    /// <summary>From where a box fills what is free of the screen: how high the camera stands there, and the point it looks at.</summary>
    /// <param name="aside">How much stays free at the left and the right, as parts of the screen; then at its upper and its lower edge.</param>
    public (float Height, Vector3 Middle) ViewOf(in Bounds box, float aside, float above, float below) => ViewOf(box, aside, above, below, Angle);

    /// <param name="angle">Where the camera stands, in degrees.</param>
    (float Height, Vector3 Middle) ViewOf(in Bounds box, float aside, float above, float below, float angle)
    {
        var (ahead, right, side, top) = SightFrom(angle);
        var across = new Span(right, ahead, box, -side * (1 - 2 * aside), side * (1 - 2 * aside));
        var upright = new Span(Vector3.Cross(ahead, right), ahead, box, top * (2 * below - 1), top * (1 - 2 * above));
        var depth = MathF.Min(across.Nearest, upright.Nearest);
        var eye = across.From(depth) + upright.From(depth) + ahead * depth;
        var height = eye.Y - focus.Y;
        return (height, eye + ahead * (height / -ahead.Y));
    }

    /// <summary>The way that the camera looks from an angle and what is right of it, and how far the picture's right and upper edge lean away from that way.</summary>
    (Vector3 Ahead, Vector3 Right, float Side, float Top) SightFrom(float angle)
    {
        var (turn, track) = (float.DegreesToRadians(angle), float.DegreesToRadians(Track));
        var ahead = -new Vector3(MathF.Cos(turn) * MathF.Cos(track), MathF.Sin(track), MathF.Sin(turn) * MathF.Cos(track));
        var side = MathF.Tan(float.DegreesToRadians(MathF.Max(AngleAcross, ownAcross) / 2));
        return (ahead, Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead)), side, side / WorldCamera.Aspect);
    }

    /// <summary>How a box fits between two opposite edges of the screen, whose slopes are seen from the eye.</summary>
    readonly struct Span
    {
        readonly Vector3 axis;
        readonly float low, high, least = float.MaxValue, most = float.MinValue;   // where the lines along the edges, through the outermost corners, meet the plane of depth 0

        public Span(Vector3 axis, Vector3 ahead, in Bounds box, float low, float high)
        {
            (this.axis, this.low, this.high) = (axis, low, high);
            for (var i = 0; i < 8; i++)
            {
                var corner = new Vector3((i & 1) == 0 ? box.Min.X : box.Max.X, (i & 2) == 0 ? box.Min.Y : box.Max.Y, (i & 4) == 0 ? box.Min.Z : box.Max.Z);
                var (at, depth) = (Vector3.Dot(corner, axis), Vector3.Dot(corner, ahead));
                (least, most) = (MathF.Min(least, at - low * depth), MathF.Max(most, at - high * depth));
            }
        }

        /// <summary>The depth of the nearest eye that sees all of it.</summary>
        public float Nearest => (least - most) / (high - low);

        /// <summary>Where an eye of this depth has it in the middle.</summary>
        public Vector3 From(float depth) => axis * ((least + most + (low + high) * depth) / 2);
    }
}
