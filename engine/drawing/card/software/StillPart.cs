using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>The beginning of the frame as far as it stands still, such as the scenery behind a board: a cache of its picture saves drawing it again.</summary>
/// <remarks>
/// A frame is a row of steps: for each camera one that clears, then its draw calls. Where the processor plays the graphics card,
/// copying a picture costs far less than drawing it.
/// </remarks>
sealed class StillPart(Card card)
{
    const int Patience = 15;     // frames; what stood still for so long will go on
    const int Rare = 4;          // frames; what has rested for so long will rest again
    const int Dim = 6;           // frames; what lies under a shade is drawn anew so seldom
    const float Unseen = 0.2f;   // pixels
    const float Slow = 1;        // pixels in a frame: what is faster would be seen to jerk under a shade, too

    readonly List<ulong> prints = [];     // of the last frame's steps
    readonly List<Vector3> places = [];   // of the corners of flat geometry
    RenderTexture? picture;
    int kept;                             // steps on the picture
    int lowest = int.MaxValue, frames;    // the fewest steps that stood still in the latest frames
    int sinceChange;                      // frames that the picture has served
    bool canKeepAgain;                    // after as many steps as the picture has, what follows still doesn't ask what is nearer
    bool isLate;                          // something has moved since under a shade, such as that of a guide

    /// <summary>Looks at a frame that is to be drawn: how many of its steps the picture has, and after how many a new picture is to be kept; 0 for none.</summary>
    public (int Done, int Keep) Plan(List<DrawList> frame, RenderTexture screen)
    {
        var still = Compare(frame, screen) is > 1 and var steps ? steps : 0;   // a background alone is filled as fast as a picture is copied
        sinceChange++;
        if (still < kept || isLate && sinceChange >= Dim)
        {
            var keep = sinceChange > (isLate ? 1 : Rare) && canKeepAgain ? Math.Max(kept, still) : still;
            (kept, sinceChange, isLate) = (0, 0, false);
            return (0, keep);
        }
        lowest = Math.Min(lowest, still);
        if (++frames < Patience) return (kept, 0);
        var steady = lowest;
        (lowest, frames) = (int.MaxValue, 0);
        return (kept, steady > kept ? steady : 0);
    }

    public void Keep(RenderTexture screen, int steps)
    {
        picture = RenderTexture.AsLargeAs(screen, picture, nameof(StillPart));
        card.Targets.Copy(screen, picture);
        kept = steps;
    }

    public void Show(RenderTexture screen) => card.Targets.Copy(picture!, screen);

    public void Release()
    {
        picture?.Destroy();
        (picture, kept) = (null, 0);
    }

    /// <summary>How many steps are as they were in the last frame, up to a place where what follows doesn't ask what is nearer.</summary>
    int Compare(List<DrawList> frame, RenderTexture screen)
    {
        var (step, still, same, place) = (0, 0, -1, 0);
        canKeepAgain = false;
        foreach (var list in frame)
        {
            if (same < 0) still = step;
            canKeepAgain |= step == kept;
            if (!IsKnown(step++, PrintOf(list, Mix<int>(0, [screen.Width, screen.Height]))) && same < 0) same = still;
            var (corner, below, fastest) = (0, same, 0f);
            var pixel = list.Camera is { IsFlat: true } eye ? 2 * eye.HalfHeight / screen.Height : 0;
            foreach (ref readonly var command in list.Commands)
            {
                if (command.CutsHoles && fastest < Slow * pixel && !Input.PointerHeld)   // whoever presses something sees the answer at once
                {
                    isLate |= same != below;
                    same = below;
                }
                if (same < 0 && command.StartsAnew) still = step;
                canKeepAgain |= command.StartsAnew && step == kept;
                var corners = list.Vertices.Slice(corner, command.Corners);
                var isKnown = IsKnown(step++, PrintOf(command, list, ref corner, 0, heedsTime: true, heedsPlaces: false));
                var moved = MoveOf(corners, place, Unseen * pixel, isKept: step <= kept);
                fastest = MathF.Max(fastest, moved);
                if (!(moved <= Unseen * pixel && isKnown) && same < 0) same = still;
                place += corners.Length;
            }
        }
        canKeepAgain |= step == kept;
        prints.RemoveRange(step, prints.Count - step);
        if (same >= 0 && same < kept) NotePlaces(frame);
        return same < 0 ? step : same;
    }

    bool IsKnown(int step, ulong print)
    {
        if (step == prints.Count) prints.Add(0);
        var isKnown = prints[step] == print;
        prints[step] = print;
        return isKnown;
    }

    /// <summary>All is drawn anew, so all moves on from where it is now.</summary>
    void NotePlaces(List<DrawList> frame)
    {
        places.Clear();
        foreach (var list in frame)
            foreach (ref readonly var corner in list.Vertices) places.Add(corner.Position);
    }

    /// <summary>How far corners are from where they were when they last moved by more than can be seen: the pieces of a resting board breathe, by a hundredth of a pixel in a frame.</summary>
    float MoveOf(ReadOnlySpan<Vertex> corners, int first, float unseen, bool isKept)
    {
        while (places.Count < first + corners.Length) places.Add(new Vector3(float.PositiveInfinity));
        var known = CollectionsMarshal.AsSpan(places).Slice(first, corners.Length);
        var farthest = Vector3.Zero;
        for (var i = 0; i < corners.Length; i++) farthest = Vector3.Max(farthest, Vector3.Abs(corners[i].Position - known[i]));
        var moved = MathF.Max(farthest.X, MathF.Max(farthest.Y, farthest.Z));
        for (var i = 0; i < corners.Length && !(moved <= unseen && isKept); i++) known[i] = corners[i].Position;
        return moved;
    }

    static ulong PrintOf(DrawList list, ulong print)
    {
        var values = list.Values;
        values.Eye.W = values.SunWay.W = 0;   // the time: shaders that read it tell so
        return Mix<Color>(Mix<FrameValues>(print, [values]), [list.Background ?? Color.Clear]);
    }

    /// <summary>A number for all that a command shows, after those before it.</summary>
    /// <param name="corner">Where its flat geometry begins, and then the next command's.</param>
    public static ulong PrintOf(in DrawCommand command, DrawList list, ref int corner, ulong print, bool heedsTime, bool heedsPlaces = true)
    {
        var material = command.Material;
        if (heedsTime && Shader.Find(material.Shader).ReadsTime) print = Mix<int>(print, [Time.Frame]);
        print = Mix<int>(print, [RuntimeHelpers.GetHashCode(material), material.Version, (int)material.Blend, (int)command.Depth, command.Mask.GetHashCode()]);
        foreach (var texture in material.Textures.Values) print = PrintOf(texture, print);
        if (heedsTime)
            foreach (var texture in Material.Common.Textures.Values) print = PrintOf(texture, print);   // such as the shadows of the hour
        if (command.ClipPage >= 0) print = Mix(print, list.Clips.OnPage(command.ClipPage));
        if (command.Mesh is { } mesh)
        {
            print = Mix<int>(print, [RuntimeHelpers.GetHashCode(mesh), mesh.Version]);
            if (command.Pose >= 0) print = Mix(Mix<Range>(print, [command.Part]), list.Bones.Slice(command.Pose, mesh.Skin!.Bones.Length));
            return Mix(print, list.Places.Slice(command.First, command.Count));
        }
        for (var slot = 0; slot < TextureSlots.Count && command.Textures[slot] is { } texture; slot++) print = PrintOf(texture, print);
        var corners = list.Vertices.Slice(corner, command.Corners);
        if (heedsPlaces) print = Mix(print, corners);
        else
            foreach (ref readonly var one in corners) print = PrintOf(one, print);
        corner += command.Corners;
        return Mix(print, list.Indices.Slice(command.First, command.Count));
    }

    /// <summary>A corner's looks, wherever it is.</summary>
    public static ulong PrintOf(in Vertex corner, ulong print) => Mix(print, MemoryMarshal.Cast<Vertex, uint>(new ReadOnlySpan<Vertex>(in corner))[3..]);

    public static ulong PrintOf(Texture texture, ulong print)
    {
        texture.Seen = Math.Max(texture.Seen, RestingPictures.Pictures);   // on the kept picture it still is
        return Mix<int>(print, [RuntimeHelpers.GetHashCode(texture), texture.Version, texture.IsDestroyed ? 1 : 0]);
    }

    static ulong Mix<T>(ulong print, ReadOnlySpan<T> values) where T : unmanaged
    {
        foreach (var word in MemoryMarshal.Cast<T, uint>(values)) print = (BitOperations.RotateLeft(print, 5) ^ word) * 0x9e3779b97f4a7c15;
        return print;
    }
}
