using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

namespace Engine.Motion;

/// <summary>Shows a flat jointed figure and plays its animations. Later tracks move over earlier ones.</summary>
/// <remarks>On a rectangle of the interface its lengths are interface units, elsewhere as many as sprites have in the world.</remarks>
public sealed class Skeleton : Renderer, IColored
{
    readonly List<SkeletonTrack> tracks = [];
    Bone[] bones = [];
    Slot[] slots = [], order = [];
    float mix, mixLeft;
    int plays;

    [Authored]
    public SkeletonData? Data
    {
        get;
        set
        {
            field = value;
            Build();
        }
    }

    /// <summary>The skin by name; a name that the data lacks shows the usual looks.</summary>
    [Authored]
    public string Skin
    {
        get;
        set
        {
            field = value;
            Dress();
        }
    } = "";

    /// <summary>Looks by their names that the data lacks, such as pictures taken while the game runs. They stand before those of all skins.</summary>
    public IReadOnlyDictionary<string, Look>? OwnLooks
    {
        get;
        set
        {
            field = value;
            Dress();
        }
    }

    /// <summary>What plays in a loop from the beginning.</summary>
    [Authored] public string Starts { get; set; } = "";
    [Authored] public float Speed { get; set; } = 1;
    [Authored] public Color Color { get; set; } = Color.White;

    [Authored] public Material Material { get; set; } = Material.Flat;

    /// <summary>How far the colours go to white or grey, from 0 to 1.</summary>
    [Authored] public float Whiten { get; set; }
    [Authored] public float Grey { get; set; }

    /// <summary>Keeps the pose, and is still seen.</summary>
    [Authored] public bool IsStill { get; set; }

    public event Action<SkeletonPlay>? Started;

    /// <summary>An animation has come to its end; a loop tells it at the end of every round.</summary>
    public event Action<SkeletonPlay>? Completed;

    /// <summary>Something else plays on the track now, or nothing.</summary>
    public event Action<SkeletonPlay>? Ended;
    public event Action<SkeletonPlay, TimedEvent>? Said;

    public ReadOnlySpan<Bone> Bones => bones;

    /// <summary>What plays on the track; null for nothing.</summary>
    public SkeletonPlay? Playing(int track = 0) => track < tracks.Count ? tracks[track].Playing : null;

    public Bone? Find(string name)
    {
        foreach (var bone in bones)
            if (bone.Name == name) return bone;
        return null;
    }

    internal bool Owns(Bone bone) => Array.IndexOf(bones, bone) >= 0;

    /// <summary>Where a bone stands in the world.</summary>
    public Vector3 PlaceOf(Bone bone) => Transform.ToWorld(new Vector3(bone.Position * Unit, 0));

    float Unit => Transform is RectTransform ? 1 : 1 / Sprite.UnitsPerWorldUnit;

    /// <summary>Plays an animation now and forgets what waits on the track; null when the data lacks it.</summary>
    public SkeletonPlay? Play(string animation, bool loop = false, int track = 0)
    {
        if (Data?.Animation(animation) is not { } found) return null;
        Track(track).Waiting.Clear();
        return Begin(Track(track).Make(found, loop));
    }

    /// <summary>Plays an animation when the one before it ends, a loop at the end of its round.</summary>
    public SkeletonPlay? PlayNext(string animation, bool loop = false, int track = 0)
    {
        if (Playing(track) is not { IsOver: false }) return Play(animation, loop, track);
        if (Data?.Animation(animation) is not { } found) return null;
        var play = tracks[track].Make(found, loop);
        tracks[track].Waiting.Enqueue(play);
        return play;
    }

    /// <summary>Stops all tracks; the pose stays.</summary>
    public void Clear()
    {
        for (var track = 0; track < tracks.Count; track++) Clear(track);
    }

    public void Clear(int track)
    {
        if (Playing(track) is not { } play) return;
        plays++;
        tracks[track].Waiting.Clear();
        tracks[track].Playing = null;
        Ended?.Invoke(play);
        tracks[track].Keep(play);
    }

    /// <summary>Takes bones and slots back to how they stand at rest.</summary>
    public void Rest()
    {
        foreach (var bone in bones) bone.Rest();
        foreach (var slot in slots) slot.Rest();
        mixLeft = 0;
        Place();
    }

    /// <summary>Moves on by hand. While the component runs and is not still, every frame does it.</summary>
    public void Advance(float seconds)
    {
        for (var track = 0; track < tracks.Count; track++) Advance(tracks[track], seconds);
        mixLeft -= Math.Abs(seconds);
        Pose();
        Place();
    }

    protected override void OnCreate()
    {
        if (Playing() is null) Play(Starts, loop: true);
        Advance(0);
    }

    protected override void OnAnimate()
    {
        if (!IsStill) Advance(Time.Delta * Speed);
    }

    void Build()
    {
        tracks.Clear();
        if (Data is not { } data) return;
        bones = new Bone[data.Bones.Length];
        for (var i = 0; i < bones.Length; i++) bones[i] = new Bone(data.Bones[i], data.Bones[i].Parent < 0 ? null : bones[data.Bones[i].Parent]);
        slots = [.. data.Slots.Select((slot, index) => new Slot(slot, index, bones[slot.Bone]))];
        order = [.. slots];
        Dress();
        Rest();
        if (IsRunning) OnCreate();
    }

    void Dress()
    {
        Skin? worn = null;
        foreach (var skin in Data?.Skins ?? [])
            if (skin.Name == Skin) worn = skin;
        foreach (var slot in slots) slot.Dress(worn, OwnLooks);
    }

    SkeletonTrack Track(int track)
    {
        while (tracks.Count <= track) tracks.Add(new SkeletonTrack(tracks.Count));
        return tracks[track];
    }

    SkeletonPlay Begin(SkeletonPlay play)
    {
        var track = Track(play.Track);
        var before = track.Playing;
        track.Playing = play;
        plays++;
        if (play.Mix > 0)
        {
            (mix, mixLeft) = (play.Mix, play.Mix);
            foreach (var bone in bones) bone.Freeze();
        }
        else mixLeft = 0;
        if (before is not null)
        {
            Ended?.Invoke(before);
            track.Keep(before);
        }
        Started?.Invoke(play);
        return play;
    }

    void Advance(SkeletonTrack track, float seconds)
    {
        if (track.Playing is not { } play) return;
        var left = seconds * play.Speed;
        var before = plays;
        while (play.Head.Advance(ref left, play.Animation.Length, play.Loop ? Wrap.Loop : Wrap.Once, play.Animation.EventList, out var passed))
        {
            if (passed is not null) Said?.Invoke(play, passed);
            else
            {
                Completed?.Invoke(play);
                if (before == plays && track.Waiting.TryDequeue(out var next)) Begin(next);
            }
            if (before != plays) return;   // something else plays now; it begins with the next frame
        }
    }

    void Pose()
    {
        if (!tracks.Exists(static track => track.Playing is not null)) return;
        foreach (var bone in bones) bone.Rest();
        foreach (var slot in slots) slot.Rest();
        foreach (var track in tracks)
        {
            if (track.Playing is not { } play) continue;
            foreach (var curves in play.Animation.Bones) bones[curves.Bone].Follow(curves, play.Time);
            foreach (var curves in play.Animation.Slots) slots[curves.Slot].Follow(curves, play.Time);
        }
        if (mixLeft <= 0) return;
        foreach (var bone in bones) bone.Mix(1 - mixLeft / mix);
    }

    void Place()
    {
        foreach (var bone in bones) bone.Place();
        foreach (var slot in slots) slot.Settle();
        for (var i = 1; i < order.Length; i++)   // an insertion sort: nearly sorted at all times
        {
            var moving = order[i];
            var at = i;
            for (; at > 0 && order[at - 1].Depth > moving.Depth; at--) order[at] = order[at - 1];
            order[at] = moving;
        }
    }

    protected internal override void Draw(DrawList list)
    {
        var (placement, unit) = (Transform.WorldMatrix, Unit);
        var origin = placement.Translation;
        var right = new Vector3(placement.M11, placement.M12, placement.M13) * unit;
        var up = new Vector3(placement.M21, placement.M22, placement.M23) * unit;
        var tint = Color.WithAlpha(Color.A * CanvasGroup.AlphaAt(Transform));
        foreach (var slot in order)
        {
            if (slot.Look is not { Sprite: { } sprite } look) continue;
            var color = (slot.Color * look.Color * tint).Pack();
            if (color >> 24 == 0) continue;
            var quad = list.AddQuads(sprite.Texture, 1, Material);
            for (var i = 0; i < 4; i++)
            {
                var corner = Vector2.Transform(look.Corners[i], slot.Bone.Placement);
                var uv = new Vector2(i < 2 ? sprite.UvMin.X : sprite.UvMax.X, i is 1 or 2 ? sprite.UvMax.Y : sprite.UvMin.Y);
                quad[i] = new Vertex(origin + right * corner.X + up * corner.Y, uv, color)
                {
                    Whiten = (byte)(Whiten * 255), Grey = (byte)(Grey * 255), Glow = slot.Glow,
                };
            }
        }
    }
}
