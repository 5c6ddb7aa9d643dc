using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>An upright box that contains something (an axis-aligned bounding box).</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public static Bounds Around(Vector3 center, Vector3 size) => new(center - size / 2, center + size / 2);

    public Vector3 Center => (Min + Max) / 2;
    public Vector3 Size => Max - Min;

    public bool Contains(Vector3 point) => Vector3.LessThanOrEqualAll(Min, point) && Vector3.LessThanOrEqualAll(point, Max);

    public bool Overlaps(in Bounds other) => Vector3.LessThanOrEqualAll(Min, other.Max) && Vector3.LessThanOrEqualAll(other.Min, Max);

    /// <summary>The box around both.</summary>
    public Bounds Join(in Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The upright box around this one after it was turned, stretched and moved.</summary>
    public Bounds Under(in Matrix4x4 placement)
    {
        var half = Size / 2;
        var center = Vector3.Transform(Center, placement);
        var reach = Vector3.Abs(new Vector3(placement.M11, placement.M12, placement.M13)) * half.X
            + Vector3.Abs(new Vector3(placement.M21, placement.M22, placement.M23)) * half.Y
            + Vector3.Abs(new Vector3(placement.M31, placement.M32, placement.M33)) * half.Z;
        return new Bounds(center - reach, center + reach);
    }

    /// <summary>Whether the ray meets the box, and after how much of its direction; 0 where it begins within.</summary>
    public bool Meets(in Ray ray, out float distance)
    {
        var (from, to) = (0f, float.MaxValue);
        for (var axis = 0; axis < 3; axis++)
        {
            var (start, way) = (ray.From[axis], ray.Direction[axis]);
            if (way == 0)
            {
                if (start < Min[axis] || start > Max[axis]) to = -1;
                continue;
            }
            var (enter, leave) = ((Min[axis] - start) / way, (Max[axis] - start) / way);
            from = MathF.Max(from, MathF.Min(enter, leave));
            to = MathF.Min(to, MathF.Max(enter, leave));
        }
        distance = from;
        return from <= to;
    }

    /// <summary>Reads the center and the size: "0, 1, 0, 2, 2, 2".</summary>
    public static Bounds Parse(string text)
    {
        var parts = text.Split(',', StringSplitOptions.TrimEntries);
        var numbers = new float[6];
        for (var i = 0; i < 6; i++)
            if (parts.Length != 6 || !float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]))
                throw new FormatException($"\"{text}\" is not the center and the size of a box: six numbers separated by commas.");
        return Around(new Vector3(numbers), new Vector3(numbers.AsSpan(3)));
    }
}
