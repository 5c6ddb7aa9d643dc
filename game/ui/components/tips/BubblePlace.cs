using System.Numerics;
using Engine.Drawing;

/// <summary>Where a speech bubble stands: at the place where it hides least, and there it stays, wherever the speaker walks. Lengths are in pixels.</summary>
sealed class BubblePlace(PopChatTextController bubble)
{
    const float SecondsBetweenLooks = 0.5f, GlideSpeed = 9;
    const float Hat = 1.4f;   // how much broader heads are with one
    const float Another = 8;  // how much another bubble counts beside a face

    /// <summary>Seen from its usual place above the speaker: to that side, in the middle or to the other side; the same on a long tail; or beside the head.</summary>
    static readonly (Vector2 Side, bool IsRaised)[] Places =
        [(new(1, 1), false), (new(0, 1), false), (new(-1, 1), false), (new(1, 1), true), (new(0, 1), true), (new(-1, 1), true), (new(1, -1), false), (new(-1, -1), false)];
    static readonly List<SeenFace> faces = [];

    readonly record struct Place(Vector2 Usual, Vector2 Side, bool IsRaised);

    Place? held;
    Vector2 aside;   // how far it still is from there
    double looksAgain;

    // As they are in this frame.
    Camera eye = null!;
    Vector2 speaker, half;
    float scale;

    /// <summary>The side where it would stand if there was nothing to hide, and the one where it does: 1 is right and up.</summary>
    public Vector2 Usual => held?.Usual ?? default;
    public Vector2 Side => held?.Side ?? default;

    float Top => Screen.Height - bubble.keptFree * scale;

    /// <summary>The bubble's middle, now that the speaker is there.</summary>
    public Vector2 Follow(Vector2 speaker, Camera eye)
    {
        this.speaker = speaker;
        this.eye = eye;
        scale = bubble.Scale;
        half = bubble.bg!.Rect.Size / 2 * scale;

        if (held is not { } place || HasHeadBehind(place)) held = FindFree();
        else if (Time.Now >= looksAgain) MakeWay(place);
        aside *= MathF.Exp(-GlideSpeed * Time.Delta);
        return MiddleAt(held.Value) + aside;
    }

    /// <summary>It stood beside the head, which has come behind it.</summary>
    bool HasHeadBehind(Place place) => place is { Usual.Y: > 0, Side.Y: < 0 } && MathF.Abs(MiddleAt(place).X - speaker.X) < half.X;

    Vector2 MiddleAt(Place place)
    {
        var (beside, below) = (ButtonPlaces.Beside * Screen.Width, ButtonPlaces.Below * Screen.Height);
        var away = place.Side.Y > 0 ? bubble.Reach * scale : half.X + BesideHead();
        var up = half.Y + (place.IsRaised ? bubble.raised * scale : 0);
        return new Vector2(
            beside + UITips.Within(speaker.X + away * place.Side.X - beside, half.X, Screen.Width - 2 * beside),
            below + UITips.Within(speaker.Y + up * place.Side.Y - below, half.Y, Top - below));
    }

    float BesideHead()
    {
        var most = bubble.besideHead * scale;
        return bubble.FaceRadius > 0 ? MathF.Min(most, Hat * bubble.FaceRadius + bubble.TailLength * scale) : most;
    }

    Place FindFree()
    {
        LookAround();
        var toLeft = bubble.CurDirX == PopChatTextController.Left || bubble.CurDirX != PopChatTextController.Right && speaker.X >= Screen.Width / 2;
        var usual = new Vector2(toLeft ? -1 : 1, speaker.Y >= Top - half.Y ? -1 : 1);
        var (best, least) = (default(Place), float.MaxValue);
        foreach (var (side, isRaised) in Places)
        {
            if (usual.Y < 0 && side is { X: 0, Y: > 0 }) continue;   // right below the speaker's place it would hide them
            var place = new Place(usual, usual * side, isRaised);
            var hidden = HiddenFrom(place);
            if (hidden < least) (best, least) = (place, hidden);
        }
        return best;
    }

    void LookAround()
    {
        looksAgain = Time.Now + SecondsBetweenLooks;
        faces.Clear();
        PopChatTextController.FindFaces?.Invoke(faces);
    }

    /// <summary>Leaves a place where it hides what the player looks for, if there is one where it doesn't.</summary>
    void MakeWay(Place place)
    {
        LookAround();
        var before = MiddleAt(place);
        if (HiddenAt(before, half, SeenFace.Sought) == 0) return;
        var free = FindFree();
        var after = MiddleAt(free);
        if (HiddenAt(after, half, SeenFace.Sought) > 0) return;
        held = free;
        aside = free.Side.Y > 0 && place.Side.Y > 0 ? aside + before - after : default;   // on its way to the side of a head, or from there, it would pass the face
    }

    float HiddenFrom(Place place)
    {
        var middle = MiddleAt(place);
        var hidden = HiddenAt(middle, half) + (IsOverAnother(middle) || IsOverSpeaker(middle, place.Side) ? Another : 0);
        if (!place.IsRaised) return hidden;

        var edge = middle.Y - half.Y * place.Side.Y;
        var reach = bubble.Reach * scale;
        var tail = new Vector2(Math.Clamp(speaker.X, middle.X - reach, middle.X + reach), (speaker.Y + edge) / 2);
        return hidden + HiddenAt(tail, new Vector2(bubble.point!.Rect.Size.X / 4 * scale, MathF.Abs(edge - speaker.Y) / 2));   // most of a long tail is thin
    }

    bool IsOverAnother(Vector2 middle)
    {
        foreach (var other in PopChatTextController.Shown)
        {
            var room = half + other.bg!.Rect.Size / 2 * scale - Vector2.Abs(eye.WorldToScreen(other.all!.Transform.Position).AsVector2() - middle);
            if (other != bubble && room.X > 0 && room.Y > 0) return true;
        }
        return false;
    }

    /// <summary>There is no room, and its tail would end at whatever else is there.</summary>
    bool IsOverSpeaker(Vector2 middle, Vector2 side)
    {
        if (bubble.FaceBelow <= 0) return false;
        return side.Y > 0 ? middle.Y - half.Y < speaker.Y - bubble.FaceBelow : MathF.Abs(middle.X - speaker.X) < half.X;
    }

    /// <summary>How much something that large would hide of all faces that matter so much.</summary>
    static float HiddenAt(Vector2 middle, Vector2 half, float from = 0)
    {
        var hidden = 0f;
        foreach (var face in faces)
        {
            if (face.Weight < from) continue;
            var reach = half + new Vector2(face.Radius) - Vector2.Abs(face.Middle - middle);
            if (reach.X > 0 && reach.Y > 0) hidden += face.Weight * MathF.Min(reach.X / face.Radius, 2) * MathF.Min(reach.Y / face.Radius, 2);
        }
        return hidden;
    }
}
