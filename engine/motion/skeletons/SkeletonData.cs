using System.Numerics;
using Engine.Drawing;

namespace Engine.Motion;

/// <summary>What a flat jointed figure is made of and how it can move; shared by all skeletons that show it.</summary>
/// <remarks>Lengths are interface units, angles degrees against the clock. <see cref="SkeletonReader"/> shows the file format.</remarks>
public sealed class SkeletonData
{
    /// <summary>Parents stand before their children.</summary>
    public required BoneData[] Bones { get; init; }

    /// <summary>From back to front.</summary>
    public required SlotData[] Slots { get; init; }
    public required Skin[] Skins { get; init; }
    public required SkeletonAnimation[] Animations { get; init; }

    public SkeletonAnimation? Animation(string name)
    {
        foreach (var animation in Animations)
            if (animation.Name == name) return animation;
        return null;
    }

    /// <summary>How long an animation lasts in seconds; 0 for an unknown one.</summary>
    public float Length(string animation) => Animation(animation)?.Length ?? 0;
}

/// <summary>A bone as it stands at rest, seen from its parent.</summary>
public sealed record BoneData(string Name, int Parent, Vector2 At, float Turn, Vector2 Scale);

/// <summary>A place on a bone for one of several pictures.</summary>
public sealed record SlotData(string Name, int Bone, string Look, Color Color, float Glow, Look[] Looks);

/// <summary>A picture that can be shown in a slot, and how it lies on the bone.</summary>
public sealed record Look(string Name, Sprite? Sprite, Vector2 At, float Turn, Vector2 Scale)
{
    public Color Color { get; init; } = Color.White;

    /// <summary>Lower left, upper left, upper right and lower right corner on the bone.</summary>
    public readonly Vector2[] Corners = Sprite is null ? [] : Place(Sprite, Bone.Place(At, Turn, Scale));

    static Vector2[] Place(Sprite sprite, Matrix3x2 placement)
    {
        var min = -sprite.Pivot * sprite.Size;
        var max = min + sprite.Size;
        Vector2[] corners = [min, new(min.X, max.Y), max, new(max.X, min.Y)];
        return [.. corners.Select(corner => Vector2.Transform(corner, placement))];
    }
}

/// <summary>Other pictures for some slots; what it leaves out looks as ever.</summary>
public sealed record Skin(string Name, Dictionary<(int Slot, string Look), Look> Looks);

/// <summary>Movements of bones and slots, relative to how they stand at rest.</summary>
/// <param name="Mix">Seconds in which the pose before it fades into this one.</param>
public sealed record SkeletonAnimation(string Name, float Length, float Mix, BoneCurves[] Bones, SlotCurves[] Slots, TimedEvent[] Events)
{
    internal readonly EventList EventList = new(Events);
}

/// <summary>Move and turn are added to the bone's rest, scale multiplies it.</summary>
/// <param name="Every">After how many seconds the curves start over, for what is quicker than the animation; 0 for never.</param>
public sealed record BoneCurves(int Bone, Curve? Move, Curve? Turn, Curve? Scale, float Every);

/// <param name="Looks">What is shown from when on; an empty name shows nothing.</param>
/// <param name="Order">How many slots further to the front.</param>
public sealed record SlotCurves(int Slot, (float Time, string Name)[] Looks, Curve? Color, Curve? Order);
