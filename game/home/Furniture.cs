using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using Engine.Physics;
using Engine.Sound;
using QmCore.Data;
using Vxf.UI;

/// <summary>What a piece of furniture looks like while the player moves it: it rises, leans towards where it goes, and lands with weight. It also answers taps.</summary>
/// <remarks>The object itself leaps from cell to cell; only its child "Look" glides after it. Furniture that rests costs nothing.</remarks>
public sealed class Furniture : Component
{
    const float Height = 0.35f, Speed = 14, Falling = 9, LargestTilt = 7;   // units, a second, units a second, degrees
    const float CarpetHeight = 0.25f;           // what stands on it stays seen
    const float Low = 0.08f, Margin = 0.7f;     // its shadow lies above carpets, and is larger than the piece

    const float Larger = 1.1f;           // than its model, as homes are seen from afar; carpets aren't

    const float Hip = 0.45f, Hat = 2.4f;        // units above the feet of who stands

    const float EffectLife = 2.2f;              // seconds; none of them lasts longer

    const string Halo = "Halo", Lamp = "Light";
    const int InHand = 1;   // a sorting order: nothing hides what the player holds, except a carpet
    static readonly Color Fitting = new(1, 0.96f, 0.85f), Misfit = new(1, 0.42f, 0.36f);

    readonly List<MeshRenderer> halo = [];
    readonly Dictionary<MeshRenderer, Material> worn = [];   // what its parts are made of while nobody holds it
    readonly List<MeshCollider> forms = [];
    MeshRenderer? whole;
    bool isHeld, isInAir, isCarpet, isFlooring;
    Vector3 shown;   // where the look is in the world
    float lift;

    /// <summary>The part that is seen.</summary>
    [Authored(Required = true)] public Transform Look { get; set; } = null!;

    /// <summary>All its parts in one mesh, which is shown in their place while they rest: a full home would else take too many draw calls.</summary>
    [Authored] public Mesh? Whole { get; set; }

    /// <summary>The soft shadow on the floor, which stays there when the piece rises.</summary>
    [Authored] public SpriteRenderer? Shadow { get; set; }

    /// <summary>What fingers feel, and what people walk around.</summary>
    [Authored] public BoxCollider? Collider { get; set; }
    [Authored] public NavObstacle? Obstacle { get; set; }

    /// <summary>How its look answers a tap.</summary>
    [Authored(Required = true)] public Clip Answer { get; set; } = null!;

    /// <summary>The event that is heard with its answer.</summary>
    [Authored, RowOf(typeof(SoundEvent))] public string Sound { get; set; } = "";

    /// <summary>What flies up from it then, such as notes.</summary>
    [Authored] public SceneObject? Effect { get; set; }

    /// <summary>What people do with it, by the trigger of their animation; nothing for what they only look at.</summary>
    [Authored] public string Use { get; set; } = "";

    /// <summary>Where in its look, or in what carries them there, they do that; none for beside it.</summary>
    [Authored] public Vector3 Seat { get; set; }

    /// <summary>The part of its look that carries them, such as the seat of a swing; none for all of it.</summary>
    [Authored] public Transform? Carrier { get; set; }

    /// <summary>What a room has as long as this carpet lies there: paper on its walls, and cloth at its door and windows.</summary>
    [Authored] public Material? Wallpaper { get; set; }
    [Authored] public Material? Cloth { get; set; }

    /// <summary>How large people are while they are on it, against what they are elsewhere: most of it is made for smaller ones, who leave it to be seen.</summary>
    [Authored] public float Sitter { get; set; } = 0.75f;

    /// <summary>Where people are in the world while they are on it: the smaller they are, the nearer their feet are to what they sit on.</summary>
    public Vector3 SeatNow => (Carrier ?? Look).ToWorld(Seat) + Hip * (1 - Sitter) * Vector3.UnitY;

    /// <summary>Whoever sits on it nods off.</summary>
    [Authored] public bool IsCosy { get; set; }

    /// <summary>Somebody sleeps there, who snores.</summary>
    public bool IsForSleep => IsCosy || Use == GoalUse.Sleeping;

    /// <summary>Its front is its right side: it has to be turned by a quarter to show it.</summary>
    [Authored] public bool IsSideways { get; set; }

    /// <summary>Gives it the room that its cells and its shape take.</summary>
    public void Fit(FurnitureInfo piece)
    {
        const float least = 0.1f;
        (isCarpet, isFlooring) = (piece.Is(kFurnitureTypeFlag.Carpet), piece.Is(kFurnitureTypeFlag.Flooring));
        _ = Matrix4x4.Invert(Transform.WorldMatrix, out var toOwn);
        var all = new Bounds(default, new Vector3(0, least, 0));
        foreach (var part in Look.Object.GetAllBelow<MeshRenderer>())
        {
            var form = part.Object.Add<MeshCollider>();
            form.Enabled = false;   // it is asked only, by IsSeenAlong
            forms.Add(form);
            all = all.Join(part.LocalBounds.Under(part.Transform.WorldMatrix * toOwn));
        }
        if (Whole is not null) AddWhole();
        if (!isCarpet) Transform.LocalScale = new Vector3(Larger);   // all below lies within the larger object
        var shape = all.Max - all.Min with { Y = 0 };
        Shadow?.Object.ActiveSelf = !isCarpet;
        Shadow?.Size = new Vector2(shape.X, shape.Z) + new Vector2(Margin);
        var size = HomeScene.girdsize * new Vector3(piece.Size.X, 0, piece.Size.Y) / Transform.LocalScale + shape.Y * Vector3.UnitY;
        if (Collider is not null) (Collider.Center, Collider.Size) = (new Vector3(0, shape.Y / 2, 0), size);
        if (Obstacle is not null) (Obstacle.Center, Obstacle.Size) = (new Vector3(0, shape.Y / 2, 0), size);
    }

    void AddWhole()
    {
        var material = Look.Object.GetAllBelow<MeshRenderer>()[0].Material;
        whole = new SceneObject(nameof(Whole), Look) { Layer = Look.Object.Layer }.Add<MeshRenderer>();
        (whole.Mesh, whole.Material) = (Whole, material);
        ShowParts(false);
    }

    void ShowParts(bool areSeen)
    {
        if (whole is null) return;
        foreach (var part in Look.Object.GetAllBelow<MeshRenderer>()) part.Enabled = areSeen;
        whole.Enabled = !areSeen;
    }

    /// <summary>Whether a ray meets what is seen of it, and how far away: the box around it is mostly air.</summary>
    public bool IsSeenAlong(in Ray ray, out float distance)
    {
        distance = float.MaxValue;
        foreach (var form in forms)
            if (form.Meets(ray, out var at) && at < distance) distance = at;
        return distance < float.MaxValue;
    }

    /// <summary>Whether people have to walk around it.</summary>
    public bool IsInTheWay { set => Obstacle?.Enabled = value; }

    /// <summary>A carpet is for walking on.</summary>
    public bool Answers => !isCarpet;

    /// <summary>The middle of its upper end.</summary>
    public Vector3 Top => Collider?.Transform.ToWorld(Collider.Center with { Y = Collider.Size.Y }) ?? Transform.Position;

    /// <summary>Answers a tap: it moves and sounds, and lamps go on and off. What moves already only sounds once more.</summary>
    public void OnTapped()
    {
        if (!Answers) return;
        SoundEngineAudioService.Instance.Play(Sound);
        if (Look.Find(Lamp)?.Object is { } lamp) lamp.ActiveSelf = !lamp.ActiveSelf;
        if (Move() && !IsForSleep) Rise();   // nobody snores before they lie there
    }

    /// <summary>Moves as it does for a tap.</summary>
    /// <returns>Whether it was at rest.</returns>
    public bool Move()
    {
        if (Enabled || Get<ClipPlayer>() is not { IsPlaying: false } player) return false;
        if (!player.Clips.Contains(Answer)) player.Clips.Add(Answer);
        Enabled = player.Play(Answer.Name);
        ShowParts(Enabled);
        return Enabled;
    }

    /// <summary>Is at rest at once, so that who gets on it sees it begin, and is seen from the front.</summary>
    public void Halt()
    {
        if (isInAir || Get<ClipPlayer>() is not { IsPlaying: true, Current: { } motion } player) return;
        motion.Time = motion.Length;   // where all its parts are back in their places
        player.Sample();
        player.Stop();
        Rest();
    }

    /// <summary>Something rises from it, such as steam or snores, if it has that.</summary>
    public void Rise()
    {
        var from = IsCosy ? SeatNow + Hat * Sitter * Vector3.UnitY : Top;   // who naps there is higher than most of it
        if (Effect is not null) HomeScene.Instance?.StartRoutine(HomeScene.Show(Effect, from, EffectLife));
    }

    public void Lift()
    {
        foreach (var piece in Object.GetAllBelow<Furniture>()) piece.Halt();   // also what stands on it
        (isHeld, isInAir, shown, Enabled) = (true, true, Transform.Position, true);
        foreach (var part in Object.GetAllBelow<MeshRenderer>())
        {
            const float width = 0.0125f;
            if (!part.Enabled) continue;
            worn.TryAdd(part, part.Material);
            part.Material = part.Material.Copy();
            part.Material.Set("_Daylight", 1);   // the player knows it from its picture
            var line = part.Object.Add<MeshRenderer>();
            (line.Mesh, line.Material) = (part.Mesh, part.Material.Copy());
            (line.Material.Name, line.Material.Outline) = (Halo, width);
            halo.Add(line);
            line.SortingOrder = part.SortingOrder = isCarpet ? 0 : InHand;
        }
        Fits = true;
    }

    /// <summary>The piece in hand doesn't glide to where it is wanted now, but is there at once.</summary>
    public void Appear() => (shown, lift) = (Transform.Position, Hanging);

    /// <summary>How high above the floor the player holds it. What is as large as a floor stays below all carpets that lie on it.</summary>
    public float Hanging => isFlooring ? 0 : isCarpet ? CarpetHeight : Height;

    /// <summary>Whether the piece in hand may stand where it is: its halo tells.</summary>
    public bool Fits
    {
        set
        {
            foreach (var line in halo) line.Material.Set("_OutlineColor", value ? Fitting : Misfit);
        }
    }

    public void Land()
    {
        if (!isHeld) return;
        isHeld = false;
        foreach (var line in halo) line.OrNone()?.DestroyNow();
        halo.Clear();
        foreach (var (part, material) in worn) part.OrNone()?.Material = material;
        worn.Clear();
        foreach (var part in Object.GetAllBelow<MeshRenderer>()) part.SortingOrder = 0;
    }

    protected override void OnStart() => Enabled = isHeld;

    /// <summary>By now clips have posed the look.</summary>
    protected override void OnLateUpdate()
    {
        if (isInAir) Glide();
        else if (Get<ClipPlayer>() is not { IsPlaying: true }) Rest();
        foreach (var child in Transform.Children) child.Object.Get<Furniture>()?.GoWith(this);
    }

    void Glide()
    {
        var wanted = Transform.Position;
        shown = Vector3.Lerp(wanted, shown, MathF.Exp(-Speed * Time.Delta));
        lift = isHeld ? float.Lerp(Hanging, lift, MathF.Exp(-Speed * Time.Delta)) : MathF.Max(lift - Falling * Time.Delta, 0);
        var behind = wanted - shown;
        Look.Position = shown + new Vector3(0, lift, 0);
        Look.Rotation = Turns.Euler(new Vector3(Tilt(behind.Z), 0, Tilt(-behind.X))) * Transform.Rotation;
        Shadow?.Transform.Position = shown + new Vector3(0, Low, 0);
        if (!isHeld && lift == 0) TouchDown();
    }

    static float Tilt(float behind) => Math.Clamp(behind * LargestTilt * 2, -LargestTilt, LargestTilt);

    void TouchDown()
    {
        isInAir = false;
        Rest();
        Enabled = Get<PrefabAnimation>()?.Play("Idle01_to_Idle02") is true;
        SoundEngineAudioService.Instance.Play("Furniture_Land");
    }

    void Rest()
    {
        (Look.LocalPosition, Look.LocalRotation, Look.LocalScale, Enabled) = (default, Quaternion.Identity, Vector3.One, false);
        Shadow?.Transform.LocalPosition = new Vector3(0, Low, 0);
        ShowParts(false);
    }

    /// <summary>What stands on a piece moves as if it were a part of it.</summary>
    void GoWith(Furniture below)
    {
        if (isInAir) return;
        Look.Position = below.Look.ToWorld(below.Transform.ToLocal(Transform.Position));
        Look.Rotation = below.Look.Rotation * Quaternion.Inverse(below.Transform.Rotation) * Transform.Rotation;
        Shadow?.Transform.Position = Look.Position + new Vector3(0, Low, 0);
    }

    /// <summary>What carried it may have been moving, and has gone without it.</summary>
    protected override void OnHierarchyChanged()
    {
        if (!Enabled) Rest();
    }

    /// <summary>Makes a copy of a piece a pale memory of where it was: people walk through it, and fingers don't feel it.</summary>
    public static void MakeGhost(SceneObject copy)
    {
        const float pale = 0.45f;
        var once = new Color(0.62352943f, 0.53333336f, 0.53333336f, pale);
        foreach (var thing in copy.GetAllBelow<Furniture>())
        {
            thing.Enabled = false;
            (thing.Look.LocalPosition, thing.Look.LocalRotation) = (default, Quaternion.Identity);
            thing.Shadow?.Object.ActiveSelf = false;
            thing.Collider?.Object.ActiveSelf = false;
            thing.Obstacle?.Enabled = false;
        }
        foreach (var part in copy.GetAllBelow<MeshRenderer>())
        {
            part.SortingOrder = 0;
            if (part.Material.Name == Halo) part.DestroyNow();
            else if (TweenColor.Begin<TweenColor>(part.Object, 2) is { } pulse)
                (pulse.from, pulse.to, pulse.style, pulse.animationCurve) = (Color.White with { A = pale }, once, Tweener.Style.Loop, Pulse);
        }
    }

    static readonly Engine.Motion.Curve Pulse = Engine.Motion.Curve.Parse("0: 0 InOutSine; 0.5: 1 InOutSine; 1: 0");
}
