using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;

namespace Engine.Effects;

/// <summary>Where particles come from. They leave upwards, from a circle outwards, all as the object is turned.</summary>
public enum EmitterShape { Point, Circle, Cone, Box, Edge }

/// <summary>Throws out many small pictures that fly, change and vanish.</summary>
/// <remarks>
/// Lengths are world units. Of all scales only the object's own counts, so that an effect looks the same in the world and below
/// an interface canvas.
/// </remarks>
public sealed class ParticleSystem : Renderer
{
    Particle[] particles = [];
    float time, waiting, owed;
    Vector3 lastPlace;

    [Authored] public bool PlaysOnEnable { get; set; } = true;
    [Authored] public float Duration { get; set; } = 1;
    [Authored] public float Delay { get; set; }
    [Authored] public bool Loop { get; set; } = true;

    /// <summary>Starts as if it had played for a while.</summary>
    [Authored] public bool Prewarm { get; set; }

    /// <summary>Particles per second.</summary>
    [Authored] public float Rate { get; set; }

    /// <summary>How many come at once at which times: "0: 20", or "0: 10 20" for a number between.</summary>
    [Authored] public Curve? Bursts { get; set; }

    /// <summary>The most that may live at a time.</summary>
    [Authored] public int Limit { get; set; } = 1000;

    [Authored] public EmitterShape Shape { get; set; }

    /// <summary>The size of a box, and in x the length of an edge or the radius of a circle.</summary>
    [Authored] public Vector3 Extent { get; set; }

    /// <summary>How far directions stray to either side, in degrees.</summary>
    [Authored] public float Angle { get; set; }

    /// <summary>Flying particles stay where they are when the object moves.</summary>
    [Authored] public bool InWorld { get; set; }

    [Authored] public Spread Life { get; set; } = 1;
    [Authored] public Spread StartSpeed { get; set; }
    [Authored] public Spread StartSize { get; set; } = 1;
    [Authored] public Spread StartTurn { get; set; }

    /// <summary>Degrees per second.</summary>
    [Authored] public Spread Spin { get; set; }

    /// <summary>Each particle takes a colour from anywhere between 0 and 1 on it.</summary>
    [Authored] public Curve? StartColor { get; set; }

    /// <summary>How fast the fall grows, in units per second each second.</summary>
    [Authored] public float Gravity { get; set; }

    /// <summary>The part of the speed that is lost in a second.</summary>
    [Authored] public float Drag { get; set; }

    /// <summary>Factors over a life from 0 to 1.</summary>
    [Authored] public Curve? SizeOverLife { get; set; }
    [Authored] public Curve? ColorOverLife { get; set; }
    [Authored] public Curve? AlphaOverLife { get; set; }

    /// <summary>Draws particles out along their way: seconds of flight that they are long.</summary>
    [Authored] public float Stretch { get; set; }

    /// <summary>Each particle shows one of them, or all in turn.</summary>
    [Authored] public List<Sprite> Sprites { get; set; } = [];
    [Authored] public bool ShowsInTurn { get; set; }

    /// <summary>How often it shows all of them, as wings go up and down.</summary>
    [Authored] public int Rounds { get; set; } = 1;

    /// <summary>Particles are solid shapes in place of pictures, as large as the shape times their size. They fly nose first, half turned to the eye, as they are seen from near.</summary>
    [Authored] public Mesh? Solid { get; set; }

    /// <summary>They lie flat on the object's floor instead of facing the eye, as a ring on the ground does.</summary>
    [Authored] public bool IsLying { get; set; }

    /// <summary>How near to the eye they may be seen; they fade on the way there from twice as far.</summary>
    [Authored] public float Nearest { get; set; }

    /// <summary>0 covers what is behind, 1 adds light to it.</summary>
    [Authored] public float Glow { get; set; }

    [Authored] public Material Material { get; set; } = Material.Flat;

    /// <summary>How far it stands before the other parts of an effect on the interface, in sorting orders.</summary>
    [Authored] public float SortingFudge { get; set; }

    [Authored] public float Speed { get; set; } = 1;

    /// <summary>A factor on all sizes, for effects that are shown larger or smaller than they were made.</summary>
    public float SizeFactor { get; set; } = 1;

    /// <summary>How many particles live now.</summary>
    public int Count { get; private set; }

    /// <summary>New particles still come.</summary>
    public bool IsEmitting { get; private set; }

    public void Play(bool children = true)
    {
        (time, waiting, owed, IsEmitting) = (0, Delay, 0, true);
        lastPlace = Transform.Position;
        if (Prewarm && Loop)
        {
            waiting = 0;
            for (var lived = 0f; lived < Life.Max; lived += 0.05f) Advance(0.05f);
        }
        if (children) Below(static system => system.Play(children: false));
    }

    /// <summary>Lets no more particles out; those that fly go on.</summary>
    public void Stop(bool children = true)
    {
        IsEmitting = false;
        if (children) Below(static system => system.Stop(children: false));
    }

    /// <summary>Removes the flying particles.</summary>
    public void Clear(bool children = true)
    {
        Count = 0;
        if (children) Below(static system => system.Clear(children: false));
    }

    void Below(Action<ParticleSystem> act)
    {
        foreach (var system in Object.GetAllBelow<ParticleSystem>(inactiveToo: true))
            if (system != this) act(system);
    }

    protected override void OnEnable()
    {
        if (PlaysOnEnable) Play(children: false);
    }

    protected override void OnDisable()
    {
        IsEmitting = false;
        Count = 0;
    }

    protected override void OnAnimate() => Advance(Time.Delta * Speed);

    void Advance(float seconds)
    {
        if (seconds <= 0) return;
        Fly(seconds);
        if (IsEmitting) Emit(seconds);
        lastPlace = Transform.Position;
    }

    void Fly(float seconds)
    {
        var fall = new Vector3(0, -Gravity * seconds, 0);
        if (!InWorld && Gravity != 0) fall = Turns.Apply(Quaternion.Inverse(Transform.Rotation), fall);
        var slowing = MathF.Exp(-Drag * seconds);
        var kept = 0;
        for (var i = 0; i < Count; i++)
        {
            ref var particle = ref particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life) continue;
            particle.Velocity = particle.Velocity * slowing + fall;
            particle.Place += particle.Velocity * seconds;
            particle.Turn += particle.Spin * seconds;
            if (kept != i) particles[kept] = particle;   // in order, so that none jumps in front of another
            kept++;
        }
        Count = kept;
    }

    void Emit(float seconds)
    {
        var wait = Math.Min(waiting, seconds);
        waiting -= wait;
        var left = seconds - wait;
        while (left > 0 && IsEmitting)
        {
            var length = Math.Max(Duration, 0.01f);
            var step = Math.Min(left, length - time);
            if (Bursts is not null)
                foreach (var burst in Bursts.Keys)
                    if (burst.Time >= time && burst.Time < time + step) Add((int)MathF.Round(new Spread(burst.Value.X, burst.Value.Y).Pick()), 0);
            owed += Rate * step;
            Add((int)owed, step);
            owed -= (int)owed;
            time += step;
            left -= step;
            if (time < length - 1e-5f) continue;
            time = 0;
            IsEmitting = Loop;
        }
    }

    /// <summary>Adds particles as if they had come one after another during these seconds.</summary>
    void Add(int count, float during)
    {
        count = Math.Min(count, Limit - Count);
        if (count <= 0) return;
        if (Count + count > particles.Length) Array.Resize(ref particles, Math.Max(Math.Min(particles.Length * 2, Limit), Count + count));
        var placement = InWorld ? Placement : Matrix4x4.Identity;
        for (var i = 0; i < count; i++)
        {
            var since = (i + 0.5f) / count;
            var (place, direction) = Start();
            var particle = new Particle
            {
                Velocity = Vector3.TransformNormal(direction * StartSpeed.Pick(), placement),
                Life = Math.Max(Life.Pick(), 0.001f),
                Size = StartSize.Pick(),
                Turn = StartTurn.Pick(),
                Spin = Spin.Pick(),
                Color = StartColor?.VectorAt(Random.Shared.NextSingle()) ?? Vector4.One,
                Sprite = Random.Shared.Next(Math.Max(Sprites.Count, 1)),
                Age = since * during,
            };
            particle.Place = Vector3.Transform(place, placement) + particle.Velocity * particle.Age;
            if (InWorld && during > 0) particle.Place += (lastPlace - Transform.Position) * since;
            particles[Count++] = particle;
        }
    }

    Matrix4x4 Placement =>
        Matrix4x4.CreateScale(Transform.LocalScale) * Matrix4x4.CreateFromQuaternion(Transform.Rotation) * Matrix4x4.CreateTranslation(Transform.Position);

    /// <summary>Where on the shape a particle starts, and where it goes.</summary>
    (Vector3 Place, Vector3 Direction) Start()
    {
        var stray = Aim(90 + new Spread(-Angle, Angle).Pick());
        switch (Shape)
        {
            case EmitterShape.Circle:
                var outwards = Aim(new Spread(0, 360).Pick());
                return (outwards * Extent.X * MathF.Sqrt(Random.Shared.NextSingle()), outwards);
            case EmitterShape.Cone:
                return (new Vector3(Across(Extent.X * 2), 0, 0), stray);
            case EmitterShape.Box:
                return (new Vector3(Across(Extent.X), Across(Extent.Y), Across(Extent.Z)), stray);
            case EmitterShape.Edge:
                return (new Vector3(Across(Extent.X), 0, 0), stray);
            default:
                return (Vector3.Zero, stray);
        }

        static float Across(float length) => (Random.Shared.NextSingle() - 0.5f) * length;

        static Vector3 Aim(float degrees) => new(MathF.Cos(degrees * MathF.PI / 180), MathF.Sin(degrees * MathF.PI / 180), 0);
    }

    internal override int Likeness => Solid is null ? Material.Likeness : base.Likeness;

    protected internal override void Draw(DrawList list)
    {
        if (Count == 0 || Sprites.Count == 0 && Solid is null) return;
        var faded = CanvasGroup.AlphaAt(Transform);
        if (faded <= 0) return;
        var placement = InWorld ? Matrix4x4.Identity : Placement;
        var scale = Transform.LocalScale.X * SizeFactor;
        var eye = list.Camera.Transform;
        var (right, up) = IsLying ? (Transform.Right, Transform.Forward) : (eye.Right, eye.Up);
        var glow = (byte)(Math.Clamp(Glow, 0, 1) * 255);
        for (var i = 0; i < Count; i++)
        {
            ref readonly var particle = ref particles[i];
            var lived = particle.Age / particle.Life;
            var color = particle.Color;
            if (ColorOverLife is not null) color *= ColorOverLife.VectorAt(lived);
            if (AlphaOverLife is not null) color.W *= AlphaOverLife.At(lived);
            var size = particle.Size * scale * (SizeOverLife?.At(lived) ?? 1) / 2;
            if (Solid is not null)
            {
                DrawSolid(list, Solid, particle, placement, size * 2, new Color(color.X, color.Y, color.Z, color.W * faded));
                continue;
            }

            var sprite = Sprites[ShowsInTurn ? Math.Min((int)(lived * Sprites.Count * Rounds), Sprites.Count * Rounds - 1) % Sprites.Count : Math.Min(particle.Sprite, Sprites.Count - 1)];
            var (sin, cos) = MathF.SinCos(particle.Turn * MathF.PI / 180);
            var (side, tip) = ((right * cos + up * sin) * size, (up * cos - right * sin) * size);
            if (Stretch > 0) (side, tip) = AlongWay(Vector3.TransformNormal(particle.Velocity, placement), size, eye.Forward);
            side *= sprite.Size.X / Math.Max(sprite.Size.X, sprite.Size.Y);
            tip *= sprite.Size.Y / Math.Max(sprite.Size.X, sprite.Size.Y);

            var middle = Vector3.Transform(particle.Place, placement);
            if (Nearest > 0) color.W *= Math.Clamp(Vector3.Dot(middle - eye.Position, eye.Forward) / Nearest - 1, 0, 1);
            if (color.W <= 0) continue;

            var packed = new Color(color.X, color.Y, color.Z, color.W * faded).Pack();
            var quad = list.AddQuads(sprite.Texture, 1, Material);
            quad[0] = new Vertex(middle - side - tip, sprite.UvMin, packed) { Glow = glow };
            quad[1] = new Vertex(middle - side + tip, new Vector2(sprite.UvMin.X, sprite.UvMax.Y), packed) { Glow = glow };
            quad[2] = new Vertex(middle + side + tip, sprite.UvMax, packed) { Glow = glow };
            quad[3] = new Vertex(middle + side - tip, new Vector2(sprite.UvMax.X, sprite.UvMin.Y), packed) { Glow = glow };
        }
    }

    void DrawSolid(DrawList list, Mesh mesh, in Particle particle, in Matrix4x4 placement, float size, Color color)
    {
        var place = Vector3.Transform(particle.Place, placement);
        var way = Vector3.TransformNormal(particle.Velocity, placement) with { Y = 0 };
        way = way.Length() > 1e-4f ? Vector3.Normalize(way) : Vector3.Zero;
        var back = list.Camera.Transform.Forward - way;
        list.AddMesh(mesh, Material, Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(MathF.Atan2(back.X, back.Z)) * Matrix4x4.CreateTranslation(place), color);
    }

    (Vector3 Side, Vector3 Tip) AlongWay(Vector3 velocity, float size, Vector3 view)
    {
        var speed = velocity.Length();
        if (speed < 1e-4f) return (Vector3.Zero, Vector3.Zero);
        var way = velocity / speed;
        return (Vector3.Normalize(Vector3.Cross(way, view)) * size, way * (size + speed * Stretch / 2));
    }

    struct Particle
    {
        public Vector3 Place, Velocity;
        public Vector4 Color;
        public float Age, Life, Size, Turn, Spin;
        public int Sprite;
    }
}
