using System.Collections;
using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Physics;

// Marks that don't wait for the guest.
sealed partial class Sights
{
    SceneObject? shade;   // below what stands on the floor

    /// <summary>It comes from where the last one was, rests at a thing, and runs on, soon when the guest comes near. The longer that goes on, and the more often the guest misses it, the more it is out of breath: everybody catches it.</summary>
    IEnumerator Run(SceneObject mark)
    {
        const float resting = 2, tired = 0.4f, breath = 1.1f;    // seconds; the second is added each time, and the last is the least
        const float hiding = 1.2f, singing = 1.5f;               // seconds: how much longer it takes to find what is half hidden, and from song to song
        const float near = 2.2f, rise = 0.45f;                   // units, and units in a second
        const float recent = 3;                                  // seconds in which the guest still presses where it was
        const int bold = 3;                                      // runs, after which nothing drives away what the guest has to find first
        mark.Transform.Position = last;
        mark.ActiveSelf = !Pastime.IsPeeping && !Pastime.IsRising;
        for (var runs = 0; ; runs++)
        {
            var thing = mark.GetAbove<Furniture>()!;
            var end = IsSolid(mark) && !IsHalfHidden ? StandAt(thing) : InPicture(mark, SpotOf(thing));
            SoundEngineAudioService.Instance.Play(Pastime.Sound);
            yield return Pastime.IsPeeping ? Peep(mark, end) : Pastime.IsRising ? Blow(mark, end) : Go(mark, end);
            if (!IsLeft(mark)) yield break;
            var (since, sung) = (Time.Now, Time.Now);
            var patience = resting + runs * tired + (IsHalfHidden ? hiding : 0);
            while (IsTired ? !hasSlipped : Time.Now < since + patience && !(hasSlipped || !Pastime.IsRising && Time.Now > since + breath && (isStartled || IsGuestAt(end)) && !(IsHalfHidden && runs >= bold)))
            {
                if (Pastime.IsRising && !IsTired) mark.Transform.Position += rise * Time.Delta * Vector3.UnitY;
                if ((IsTired || Pastime.Flight is not null) && Time.Now > sung + singing)
                {
                    sung = Time.Now;
                    SoundEngineAudioService.Instance.Play(Pastime.Sound);
                    HomeScene.Instance?.StartRoutine(HomeScene.Show(Effect(IsTired ? Pastime.Burst : "home/Notes"), end, BurstLife, flying.Transform));
                }
                yield return null;
                if (!IsLeft(mark)) yield break;
            }
            if (Pastime.IsRising && !hasSlipped) Cheer(mark.Transform.Position);
            isStartled = hasSlipped = false;
            (vacated, vacatedUntil) = (mark.Transform.Position, Time.Now + recent);
            MoveOn(mark);
        }

        static bool IsGuestAt(Vector3 place) => AgentService.Instance.MainAgent is { } guest && Vector3.Distance(guest.GetWorldPosition(), place with { Y = 0 }) < near;
    }

    /// <summary>It leaps there, or flies in one bow.</summary>
    IEnumerator Go(SceneObject mark, Vector3 end)
    {
        const float pace = 5.5f, leap = 1.7f, high = 0.8f, bow = 1.6f;   // units in a second, and units
        var start = mark.Transform.Position;
        var way = MathF.Max(Vector3.Distance(start, end), leap);
        var (leaps, height) = Pastime.Flight is null ? (MathF.Round(way / leap), high) : (1, bow);
        var wings = Pastime.Flight is { } flight ? Spread(mark, flight) : null;
        var isSolid = IsSolid(mark);
        shade.OrNone()?.DestroyNow();
        if (isSolid && (start - end) with { Y = 0 } is var back && back != default) mark.Transform.Forward = Vector3.Normalize(back);   // models look the other way
        for (var done = 0f; done < 1; done = MathF.Min(done + Time.Delta * pace / way, 1))
        {
            mark.Transform.Position = Vector3.Lerp(start, end, done) + height * MathF.Abs(MathF.Sin(MathF.PI * leaps * done)) * Vector3.UnitY;
            yield return null;
            if (!IsLeft(mark)) yield break;
        }
        mark.Transform.Position = end;
        if (isSolid)
        {
            mark.Transform.Forward = Aside;
            if (!IsHalfHidden) Shade(end - Legs * Vector3.UnitY, 1);
        }
        if (wings is null) yield break;
        wings.DestroyNow();
        SetSeen(mark, true);
    }

    /// <summary>Another one comes there.</summary>
    static IEnumerator Blow(SceneObject mark, Vector3 end)
    {
        const float gone = 0.5f;   // seconds
        mark.ActiveSelf = false;
        yield return Wait.Seconds(gone);
        if (!mark.Alive()) yield break;
        mark.Transform.Position = end;
        mark.ActiveSelf = true;
    }

    /// <summary>In the air it is seen with its wings in place of how it sits.</summary>
    static SceneObject Spread(SceneObject mark, string flight)
    {
        SetSeen(mark, false);
        var wings = Effect(flight).Copy(mark.Transform);
        var size = SizeOf(mark) / SizeOf(wings);   // the last one is large in the air, too
        (wings.Transform.LocalPosition, wings.Transform.LocalScale) = ((size - 1) * Legs * Vector3.UnitY, new Vector3(size));
        return wings;

        static float SizeOf(SceneObject bird) => bird.GetAllBelow<MeshRenderer>()[0].Transform.LocalScale.X;
    }

    static void SetSeen(SceneObject mark, bool isSeen)
    {
        foreach (var part in mark.GetAllBelow<ParticleSystem>()) part.Enabled = isSeen;
        foreach (var body in mark.GetAllBelow<MeshRenderer>()) body.Enabled = isSeen;
    }

    /// <summary>For a moment nobody knows where it is. Then it stands on the floor behind a thing, or beside it, and where there is no floor it looks out of it.</summary>
    IEnumerator Peep(SceneObject mark, Vector3 end)
    {
        const float gone = 0.6f;   // seconds
        shade.OrNone()?.DestroyNow();
        mark.ActiveSelf = false;
        yield return Wait.Seconds(gone);
        if (!IsLeft(mark)) yield break;
        mark.Transform.Position = end;
        mark.ActiveSelf = true;
        if (IsSolid(mark)) mark.Transform.Forward = Vector3.UnitZ;
        if (Camera.Main is not { } camera || FloorAt(mark.GetAbove<Furniture>()!, camera, isBehind: true) is not { } floor) yield break;
        mark.Transform.Position = floor + Legs * (IsSolid(mark) ? Vector3.UnitY : mark.Transform.LocalScale.Y * camera.Transform.Up);
        Shade(floor, mark.Transform.LocalScale.Y);
    }

    void Shade(Vector3 floor, float size)
    {
        shade = Effect("home/Shade").Copy(flying.Transform);
        (shade.Transform.Position, shade.Transform.LocalScale) = (floor, new Vector3(size));
    }

    /// <summary>The middle of what stands on the floor before a thing, or on it where there is no room.</summary>
    static Vector3 StandAt(Furniture thing) => Legs * Vector3.UnitY + (Camera.Main is { } camera && FloorAt(thing, camera, isBehind: false) is { } floor ? floor : thing.Top);

    /// <summary>Where an animal stands at a thing, half behind it if it hides, and is seen without hiding anybody.</summary>
    static Vector3? FloorAt(Furniture thing, Camera camera, bool isBehind)
    {
        var side = isBehind ? 1 : -1;
        const float head = 1.3f, away = 0.6f, farther = 1.4f, above = 0.08f, apart = 1.7f, behind = 2.6f;   // units; the last two are from people
        if (thing.Collider is not { Bounds: var room }) return null;
        foreach (var gap in (float[])[away, farther])
            foreach (var (x, z) in ((float, float)[])[(0, 1), (-0.7f, 1), (0.7f, 1), (-1, 0), (1, 0)])
                if (new Vector3(room.Center.X + x * (room.Size.X / 2 + gap), above, room.Center.Z + side * z * (room.Size.Z / 2 + gap)) is var spot && StandingRoom.IsOnGround(spot) && IsSeen(spot)) return spot;
        return null;

        bool IsSeen(Vector3 spot)
        {
            foreach (var other in AgentService.Instance.Agents)
                if (other.GetWorldPosition() - spot is var way && MathF.Abs(way.X) < apart && way.Z is > -apart and < behind) return false;
            var (eye, top) = (camera.Transform.Position, spot + head * Vector3.UnitY);
            return !Rays.Cast(new Ray(eye, Vector3.Normalize(top - eye)), out _, 1 << LayerUtil.Furniture, Vector3.Distance(eye, top));
        }
    }

    bool IsLeft(SceneObject mark) => mark.Alive() && left.ContainsValue(mark);

    /// <summary>It belongs to a thing nearby from now on. What waits there for its turn takes its place.</summary>
    void MoveOn(SceneObject mark)
    {
        var here = places.Find(piece => left.GetValueOrDefault(piece.itemId) == mark)!;
        places.Remove(here);
        var there = places.Take((places.Count + 1) / 2).Where(static piece => piece.Obj.Alive()).MinBy(piece => Vector3.Distance(piece.Obj.Transform.Position, here.Obj.Transform.Position)) ?? here;
        places.Add(here);
        left.Remove(here.itemId);
        if (left.Remove(there.itemId, out var waiting)) Put(waiting, here);
        Put(mark, there);

        void Put(SceneObject moved, FurnitureInfo piece)
        {
            left.Add(piece.itemId, moved);
            moved.Transform.SetParent(piece.Obj.Transform);
        }
    }

    /// <summary>The guest sees only the upper half of what hides at a thing.</summary>
    bool IsHalfHidden => Pastime.IsPeeping || Pastime.IsShy || Pastime.Flight is not null;

    Vector3 SpotOf(Furniture thing)
    {
        const float behind = 0.35f, above = 0.3f;   // units; the first as the guest sees it
        return IsHalfHidden && Camera.Main is { } camera ? thing.Top + above * Vector3.UnitY + behind * Vector3.Normalize(thing.Top - camera.Transform.Position) : StarOf(thing);
    }
}
