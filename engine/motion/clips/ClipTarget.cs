/*
 * Binds one track of a clip to a property in the scene and writes the track's values into it. Find
 * resolves path, owner and property by reflection, and Make picks by the property's type how the
 * curve is read and how two values mix. The resulting ClipTarget<T> holds typed delegates, so each
 * later write goes straight to the property. Write with a part below 1 and Return both start from
 * the value that Freeze kept last. A track that can't be bound throws a FormatException.
 */
using System.Numerics;
using System.Reflection;
using Engine.Content;
using Engine.Drawing;

namespace Engine.Motion;

/// <summary>A member that clips drive, found once so that driving it costs little.</summary>
abstract class ClipTarget
{
    /// <summary>In which posing it was written last.</summary>
    public int Pose;

    /// <summary>Keeps the member's value of now as the one that a fade leaves.</summary>
    public abstract void Freeze();

    /// <summary>Writes the track's value, or one on the way there from the frozen one.</summary>
    public abstract void Write(ClipTrack track, float time, float part);

    /// <summary>Writes a value on the way from the frozen one to that of the start, or to what others give it now.</summary>
    public abstract void Return(float part, bool toPresent);

    public static ClipTarget Find(Transform root, ClipTrack track)
    {
        var place = (track.Path == "" ? root : Search.Below(root, track.Path)) ?? throw new FormatException($"there is no child \"{track.Path}\"");
        // "Transform.LocalScale" splits into "Transform" and "LocalScale". Without a dot the
        // owner's name is empty, which matches no type, so the next line throws.
        var dot = track.Member.LastIndexOf('.');
        var owner = FindOwner(place.Object, track.Member[..Math.Max(dot, 0)]) ?? throw new FormatException($"\"{place.Object.Name}\" has no component for {track.Member}");
        var property = owner.GetType().GetProperty(track.Member[(dot + 1)..], BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        if (property is not { CanWrite: true, CanRead: true }) throw new FormatException($"{track.Member} is no property that can be set");
        return Make(owner, property, track);
    }

    static Living? FindOwner(SceneObject place, string name)
    {
        if (name == "Object") return place;
        // Base types count too, so a track may name a base class; the first component that matches
        // wins.
        foreach (var component in place.Components)
            for (var type = component.GetType(); type != typeof(Component); type = type.BaseType!)
                if (type.Name == name) return component;
        return null;
    }

    static ClipTarget Make(Living owner, PropertyInfo property, ClipTrack track)
    {
        return property.PropertyType switch
        {
            var t when t == typeof(float) => Of(1, static (track, time) => track.Curve.At(time), float.Lerp),
            var t when t == typeof(Vector2) => Of(2, static (track, time) => track.Curve.VectorAt(time).AsVector2(), Vector2.Lerp),
            var t when t == typeof(Vector3) => Of(3, static (track, time) => track.Curve.VectorAt(time).AsVector3(), Vector3.Lerp),
            var t when t == typeof(Quaternion) => Of(3, static (track, time) => Turns.Euler(track.Curve.VectorAt(time).AsVector3()), Quaternion.Slerp),
            var t when t == typeof(Vector4) => Of(4, static (track, time) => track.Curve.VectorAt(time), Vector4.Lerp),
            var t when t == typeof(Color) => Of(4, static (track, time) => track.Curve.ColorAt(time), Color.Lerp),
            var t when t == typeof(int) => Of(1, static (track, time) => (int)MathF.Round(track.Curve.At(time)), Nearer),
            var t when t == typeof(bool) => Of(1, static (track, time) => track.Curve.At(time) >= 0.5f, Nearer),
            var t when t == typeof(Sprite) => Of(1, static (track, time) => track.Sprites[(int)track.Curve.At(time)], Nearer),
            var t => throw new FormatException($"clips can't drive a {t.Name} such as {track.Member}"),
        };

        ClipTarget Of<T>(int width, Func<ClipTrack, float, T> read, Func<T, T, float, T> mix)
        {
            // A curve of width 1 passes for every type, others must fit exactly: a Quaternion
            // takes 3 numbers, as angles.
            if (track.Curve.Width > 1 && track.Curve.Width != width) throw new FormatException($"{track.Member} takes {width} numbers, not {track.Curve.Width}");
            return new ClipTarget<T>(owner, property, read, mix);
        }
    }

    /// <summary>
    /// Values without steps between them switch at half the fade: part 0.49 still gives the old
    /// one, 0.5 the new.
    /// </summary>
    static T Nearer<T>(T from, T to, float part) => part < 0.5f ? from : to;
}

sealed class ClipTarget<T>(Living owner, PropertyInfo property, Func<ClipTrack, float, T> read, Func<T, T, float, T> mix) : ClipTarget
{
    readonly Action<T> set = property.SetMethod!.CreateDelegate<Action<T>>(owner);
    readonly Func<T> get = property.GetMethod!.CreateDelegate<Func<T>>(owner);
    /// <summary>
    /// Read once at binding and kept, so whatever the property holds at that moment is what Return
    /// leads back to.
    /// </summary>
    readonly T start = (T)property.GetValue(owner)!;
    T frozen = (T)property.GetValue(owner)!;

    public override void Freeze() => frozen = get();

    public override void Write(ClipTrack track, float time, float part)
    {
        if (owner.IsDestroyed) return;
        var value = read(track, time);
        set(part < 1 ? mix(frozen, value, part) : value);
    }

    public override void Return(float part, bool toPresent)
    {
        // With frozen 10 and start 0, part 0.25 sets 7.5 and part 1 sets 0. For toPresent the
        // property is read again at each call, so the goal is whatever was written to it last.
        if (!owner.IsDestroyed) set(mix(frozen, toPresent ? get() : start, part));
    }
}
