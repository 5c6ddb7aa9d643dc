using System.Numerics;
using Engine.Drawing;

// How the camera shows a whole place, such as a room: from afar it looks at the middle, and the nearer it comes, the more at what the player is busy with.
public sealed partial class NewWorldCameraController
{
    const float Edge = 0.1f, AboveBag = 0.26f;   // parts of the screen in which a piece is easily overlooked
    const float NarrowEdge = 0.24f, BroadEdge = 0.4f;   // the first in narrow windows, where a piece takes much of the width, and for the middle of what fills a room
    const float Rim = 0.02f, Bag = 0.21f, Yard = 0.11f;   // parts of the screen that stay free around the whole place, that the bag covers, and where visitors stand above the buttons of upright windows
    const float Speed = 4;

    /// <summary>What the first picture shows from wall to wall; empty for a place that is too large to be seen whole.</summary>
    [Authored] public Bounds Whole { get; set; }

    /// <summary>What belongs to it where the player lives. Broad windows show both at once, others the part in which the player is busy.</summary>
    [Authored] public Bounds Wing { get; set; }

    const float Broad = 1.5f;   // how much wider than high a window is that has room for both
    const float Beyond = 2.6f;   // units that are seen beyond what the player is busy with

    Vector3 focus;   // what a near camera looks at
    float aside, wantedAside;   // from 0 to 1: how much the camera has turned from the place to its wing, and shall
    Vector3 stage;   // what it has in its middle while it is near to what the player has in hand
    bool isArranged;
    bool isReturning;
    bool isFamiliar;   // the player lives there
    bool isBroadInHand;   // what the player has in hand fills a room, and they want to see all of it
    bool isLeft;   // the player has brought it there, or it has shown them something: it stays until they move it, or somebody waits elsewhere
    double leftAt;
    bool isAdmired;   // the player has arranged it, and looks at what has become of it

    /// <summary>What the player has in hand, or has just put down, while they arrange the place. The camera comes near to it, unless they have chosen themselves how near it is: then it stays where it is as long as this is well in sight.</summary>
    public Vector3? InHand { get; private set; }

    /// <summary>Shows the whole place above the bag, and leaves the main character alone.</summary>
    public void Oversee()
    {
        (isArranged, isAdmired, isLeft, cur_vertical_move_delta, cur_horizontal_angle_delta) = (true, false, false, 0, 0);
        if (Whole != default) focus = WholeView().Middle;
    }

    /// <summary>The player holds something there.</summary>
    /// <param name="isBroad">It fills a room, and all of it shall be seen.</param>
    public void Hold(Vector3 thing, bool isBroad)
    {
        if (InHand is null) stage = thing;
        (InHand, isBroadInHand, isReturning) = (thing, isBroad, isBroad && !isLeft);
        GoAside(thing);
    }

    /// <summary>A finger carries something there: the camera keeps still, and only where that comes to the edge of the picture the whole place is seen again, and what lies beyond.</summary>
    public void Carry(Vector3 thing)
    {
        const float edge = 0.16f;   // of the picture
        InHand = null;
        if (WorldCamera.WorldToView(thing) is { X: > edge and < 1 - edge, Y: > AboveBag and < 1 - edge }) return;
        isReturning |= Whole != default;
        GoAside(thing);
    }

    /// <summary>What the player is busy with stays in the picture, and no more than that moves it.</summary>
    void GoAside(Vector3 thing)
    {
        var way = Whole.Min.X - Wing.Min.X;
        var (least, most) = ((Whole.Min.X - thing.X + Beyond) / way, (Whole.Max.X - thing.X - Beyond) / way);
        wantedAside = HasWing ? Math.Clamp(Math.Clamp(wantedAside, least, most), 0, 1) : 0;
    }

    bool HasWing => isFamiliar && Wing != default;

    /// <summary>The player sees one part at a time.</summary>
    public bool IsSplit => HasWing && WorldCamera.Aspect < Broad;

    /// <summary>The middle of the part that the player sees; none where they see all of it.</summary>
    public Vector3? MiddleOfPart => IsSplit ? ViewOf(Part).Middle : null;

    /// <summary>What an overview shows, from the left to the right: one after the other, or all at once.</summary>
    (Bounds First, Bounds Last) Parts => !HasWing ? (Whole, Whole) : IsSplit ? (Wing, Whole) : (Wing.Join(Whole), Wing.Join(Whole));

    /// <summary>The player has put something down: softly the whole place comes back into the picture, unless they move the camera.</summary>
    public void ReturnToOverview()
    {
        isReturning = isArranged && Whole != default && !isLeft;
        if (isReturning) InHand = null;
    }

    /// <summary>From where the player sees the place while they arrange it, when the camera isn't near to anything; none at other times.</summary>
    public Vector3? EyeAfar
    {
        get
        {
            if (!isArranged || Whole == default || look_at_transform is null) return null;
            var (height, middle) = WholeView();
            return middle + PoseAt(MathF.Min(height, row.max_height), row.horizontal_degree) - look_at_transform.Position;
        }
    }

    /// <summary>Tells of points whether signs cover them at the upper left, where the player sees the whole place in a broad window and does nothing; none elsewhere.</summary>
    public Predicate<Vector3>? UnderSigns
    {
        get
        {
            const float wide = 0.29f, high = 0.2f;   // parts of the picture, with some air
            if (IsSplit || Whole == default || look_at_transform is null) return null;
            var (ahead, right, side, top) = SightFrom(row.horizontal_degree);
            var (height, middle) = ViewOf(Part, Rim, Rim, Rim, row.horizontal_degree);
            var (eye, up) = (middle - ahead * (height / -ahead.Y), Vector3.Cross(ahead, right));
            return point =>
            {
                var way = point - eye;
                var depth = Vector3.Dot(way, ahead);
                return Vector3.Dot(way, right) < (2 * wide - 1) * side * depth && Vector3.Dot(way, up) > (1 - 2 * high) * top * depth;
            };
        }
    }

    /// <summary>Somebody waits outside the picture: softly the whole home comes back into it, unless the player has moved the camera of late.</summary>
    public void ShowWhole()
    {
        const float patience = 20;   // seconds
        isReturning |= isLeft && !isArranged && !IsNear && Time.Now > leftAt + patience;
    }

    /// <summary>The player has drawn the place to where they look, or touched it a moment ago: nobody who comes by themselves takes the picture out of their hand.</summary>
    public bool IsInUse => isLeft || !Operation_exit || Time.Now < touchedAt + Rests;

    void Return()
    {
        const float near = 0.02f;   // units and degrees
        var left = MathF.Exp(-Speed * Time.Delta);
        (cur_vertical_move_delta, cur_horizontal_angle_delta, focus) = (cur_vertical_move_delta * left, cur_horizontal_angle_delta * left, Vector3.Lerp(WholeView().Middle, focus, left));
        isReturning = MathF.Abs(cur_vertical_move_delta) > near || MathF.Abs(cur_horizontal_angle_delta) > near;
    }

    /// <summary>The player has arranged the place: they see all of it, or the part in which they were busy, until they do something there.</summary>
    public void EndOverview()
    {
        InHand = null;
        if (!isArranged) return;
        (isArranged, isAdmired, isLeft, cur_vertical_move_delta, cur_horizontal_angle_delta) = (false, Whole != default, false, 0, 0);
        StepBack();
    }

    /// <summary>The player goes on: the camera follows them again, and comes near to what is shown.</summary>
    public void EndAdmiring() => isAdmired = false;

    /// <summary>How steeply the camera looks down, in degrees. Upright windows have height to spare for a whole place: there it is seen more from above.</summary>
    float Track => row.vertical_track_degree + (Whole != default && WorldCamera.Aspect < 1 ? 8 : 0);

    /// <summary>The height at which the player finds the camera.</summary>
    float defaultCameraHeight => MathF.Min(MathF.Max(Whole == default ? row.default_height : WholeView().Height, row.min_height), row.max_height);

    /// <summary>What the camera looks at: from afar the middle, from nearby what the player is busy with, or where a finger has drawn the place.</summary>
    Vector3 Seen
    {
        get
        {
            if (Whole == default) return focus + glance;
            var (middle, afar) = (WholeView().Middle, Afar);
            if (!isArranged && !isLeft) return Vector3.Lerp(focus, middle, afar);
            var (first, last) = Parts;
            var (low, high) = (Vector3.Lerp(first.Min, ViewOf(first).Middle, afar), Vector3.Lerp(last.Max, ViewOf(last).Middle, afar));
            return Vector3.Clamp(focus, low with { Y = focus.Y }, high with { Y = focus.Y });
        }
    }

    /// <summary>From 0 for a near camera to 1 where the whole place is seen, or as much of it as possible.</summary>
    float Afar
    {
        get
        {
            const float near = 0.75f;   // of the height of an overview
            return Math.Clamp((Height / MathF.Min(WholeView().Height, row.max_height) - near) / (1 - near), 0, 1);
        }
    }

    (float Height, Vector3 Middle) WholeView() => ViewOf(Part);

    /// <summary>What an overview shows now.</summary>
    Bounds Part => Between(Parts.Last, Parts.First, aside);

    static Bounds Between(in Bounds from, in Bounds to, float part) => new(Vector3.Lerp(from.Min, to.Min, part), Vector3.Lerp(from.Max, to.Max, part));

    (float Height, Vector3 Middle) ViewOf(in Bounds part) => ViewOf(part, Rim, Rim, isArranged ? Bag : HasWing && WorldCamera.Aspect < 1 ? Yard : Rim, Angle);

    /// <summary>From where a box fills what is free of the screen: how high the camera stands there, and the point it looks at.</summary>
    /// <param name="aside">How much stays free at the left and the right, as parts of the screen; then at its upper and its lower edge.</param>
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

    /// <summary>The ground at a point of the screen, as soon as the camera stands where the player wants it.</summary>
    Vector3 GroundAt(Vector2 at)
    {
        var (ahead, right, side, top) = SightFrom(Angle);
        var aside = at / new Vector2(Screen.Width, Screen.Height) * 2 - Vector2.One;
        var way = ahead + right * (side * aside.X) + Vector3.Cross(ahead, right) * (top * aside.Y);
        var eye = Seen - ahead * (Height / -ahead.Y);
        return eye + way * (eye.Y / -way.Y);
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

    /// <summary>Comes so near to what the player has in hand that they see it well above the bag, with the room around it. For the next thing beside it, it stays where it is.</summary>
    void ComeTo(Vector3 thing)
    {
        const float wide = 16, high = 3, deep = 12, lawn = 2;   // units around it, and how many of them may be beside the place
        var off = new Vector3(4, 0, 2.5f);   // how far from the middle of the picture it may be
        stage = Vector3.Clamp(stage, thing - off, thing + off);
        var (first, last) = Parts;
        var beside = MathF.Max(wide, deep * WorldCamera.Aspect) / 2 - lawn;
        var middleOfBox = new Vector3(Math.Clamp(stage.X, first.Min.X + beside, MathF.Max(last.Max.X - beside, first.Min.X + beside)), high / 2, stage.Z);
        var (height, middle) = ViewOf(Bounds.Around(middleOfBox, new Vector3(wide, high, deep)), Rim, Signs, Bag, Angle);
        var left = MathF.Exp(-Speed * Time.Delta);
        cur_vertical_move_delta = float.Lerp(Math.Clamp(height, row.min_height, defaultCameraHeight) - defaultCameraHeight, cur_vertical_move_delta, left);
        focus = Vector3.Lerp(middle with { Y = focus.Y }, focus, left);
    }

    void KeepInSight(Vector3 thing)
    {
        var (at, edge) = (WorldCamera.WorldToView(thing), isBroadInHand ? BroadEdge : IsSplit ? NarrowEdge : Edge);
        if (at.X < edge || at.X > 1 - edge || at is { Y: < AboveBag or > 1 - Edge }) focus = Vector3.Lerp(thing with { Y = focus.Y }, focus, MathF.Exp(-Speed * Time.Delta));
    }
}
