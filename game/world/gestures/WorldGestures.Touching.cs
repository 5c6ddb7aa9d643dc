using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

// What a tap or a press reaches.
public abstract partial class WorldGestures
{
    static readonly int Seen = ~(1 << LayerUtil.Dithering);

    readonly List<RayHit> hits = [];

    /// <summary>Things hear where they are touched, and the main character walks there.</summary>
    protected virtual bool LeadsCharacter => true;

    /// <summary>What fingers touch the garden through; none while they are on the map, which hides it.</summary>
    static Camera? Eye => VX.Game.MapHandle.Instance is { CanOperation: true } ? null : Camera.Main;

    /// <summary>Buttons in the world come first, then whatever is nearer of things and characters, then the ground.</summary>
    void OnTapRecognized(TapRecognizer tap)
    {
        if (Eye is not { } camera) return;
        var ray = camera.Ray(tap.Position);
        if (ButtonAt(ray) is { } button)
        {
            button.OnClick();
            return;
        }
        var thing = PrefabPhysics.Raycast(ray);
        if (Rays.Cast(ray, out var met, LeadsCharacter ? 1 << LayerUtil.NPC : Seen) && !IsNearer(thing, met.Distance) && met.Collider.Get<ITappedCharacter>() is { } character)
        {
            character.OnTapped();
            return;
        }
        if (thing is null || !Touch(thing, ray)) onTapEmptyEvent?.Invoke(GroundAt(tap.Position));
    }

    /// <summary>The nearest button in the world. They are drawn over all else, so nothing before them is in the way.</summary>
    ISceneButton? ButtonAt(in Ray ray)
    {
        Rays.CastAll(ray, hits, Seen);
        foreach (var hit in hits)
            if (hit.Collider.Get<ISceneButton>() is { } button) return button;
        return null;
    }

    /// <summary>What the finger went through counts, too.</summary>
    static bool IsNearer(PrefabRaycastHit? thing, float distance)
    {
        if (thing is null) return false;
        foreach (var crossed in thing.propagations)
            if (crossed.distance <= distance) return true;
        return thing.distance <= distance;
    }

    /// <summary>Whether something has answered. Ground alone is no answer, though people walk there.</summary>
    bool Touch(PrefabRaycastHit hit, in Ray ray)
    {
        var point = ray.At(hit.distance);
        var touched = hit.collider.Get<ILogicObject>();
        if (LeadsCharacter) touched?.SetPointPos(point);
        touched?.OnClick();
        if (LeadsCharacter) Lead(hit, touched, ray);

        var isAnswered = touched is not null;
        foreach (var crossed in hit.propagations)
        {
            if (crossed.collider.Get<ILogicObject>() is not { } behind) continue;
            behind.OnClick();
            isAnswered = true;
        }
        return isAnswered;
    }

    static void Lead(PrefabRaycastHit hit, ILogicObject? touched, in Ray ray)
    {
        if (touched is { KeepsTaps: false } && PrefabPhysics.RaycastFloor(ray) is { } floor) floor.collider.Get<IFloor>()!.OnClick(ray.At(floor.distance));
        else hit.collider.Get<IFloor>()?.OnClick(ray.At(hit.distance));
    }

    void OnLongPressRecognized(PressRecognizer press) => EachTouched(press, (touched, point) =>
    {
        if (LeadsCharacter) touched.SetPointPos(point);
        touched.OnLongPress();
    });

    static void OnLongPressCompleted(PressRecognizer press)
    {
        EachTouched(press, static (touched, _) => touched.OnLongPressComplete());
        VXDebug.Log("LongPressComplete");
    }

    static void OnMidLongPressRecognized(PressRecognizer press) => EachTouched(press, static (touched, point) => touched.OnMidLongPressBegin(point));

    static void EachTouched(PressRecognizer press, Action<ILogicObject, Vector3> tell)
    {
        if (Eye is not { } camera) return;
        var ray = camera.Ray(press.Position);
        if (PrefabPhysics.Raycast(ray) is not { } hit) return;
        var point = ray.At(hit.distance);
        if (hit.collider.Get<ILogicObject>() is { } touched) tell(touched, point);
        foreach (var crossed in hit.propagations)
            if (crossed.collider.Get<ILogicObject>() is { } behind) tell(behind, point);
    }
}
