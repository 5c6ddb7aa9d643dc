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
    const int Patience = 15;   // frames; what stood still for so long will go on

    readonly List<ulong> prints = [];   // of the last frame's steps up to the first new one; each also stands for those before it
    RenderTexture? picture;
    int kept;                           // steps on the picture
    int lowest = int.MaxValue, frames;  // the fewest steps that stood still in the latest frames

    /// <summary>Looks at a frame that is to be drawn: how many of its steps the picture has, and after how many a new picture is to be kept; 0 for none.</summary>
    public (int Done, int Keep) Plan(List<DrawList> frame, RenderTexture screen)
    {
        var still = Compare(frame, screen);
        if (still < kept)
        {
            kept = 0;
            return (0, still);
        }
        lowest = Math.Min(lowest, still);
        if (++frames < Patience) return (kept, 0);
        var steady = lowest;
        (lowest, frames) = (int.MaxValue, 0);
        return (kept, steady > kept ? steady : 0);
    }

    public void Keep(RenderTexture screen, int steps)
    {
        if (picture is null || picture.Width != screen.Width || picture.Height != screen.Height)
        {
            picture?.Destroy();
            picture = new RenderTexture(screen.Width, screen.Height, "StillPart");
        }
        card.Targets.Copy(screen, picture);
        kept = steps;
    }

    public void Show(RenderTexture screen) => card.Targets.Copy(picture!, screen);

    /// <summary>How many steps are as they were in the last frame, up to a place where what follows doesn't ask what is nearer.</summary>
    int Compare(List<DrawList> frame, RenderTexture screen)
    {
        var (step, still) = (0, 0);
        var print = Mix<int>(0, [screen.Width, screen.Height]);
        foreach (var list in frame)
        {
            still = step;
            print = PrintOf(list, print);
            if (!IsKnown(step++, print)) return still;
            var corner = 0;
            foreach (ref readonly var command in list.Commands)
            {
                if (command.StartsAnew) still = step;
                print = PrintOf(command, list, ref corner, print, heedsTime: true);
                if (!IsKnown(step++, print)) return still;
            }
        }
        return step;
    }

    bool IsKnown(int step, ulong print)
    {
        if (step < prints.Count && prints[step] == print) return true;
        prints.RemoveRange(step, prints.Count - step);
        prints.Add(print);
        return false;
    }

    static ulong PrintOf(DrawList list, ulong print)
    {
        var values = list.Values;
        values.Eye.W = values.SunWay.W = 0;   // the time: shaders that read it tell so
        return Mix<Color>(Mix<FrameValues>(print, [values]), [list.Background ?? Color.Clear]);
    }

    /// <summary>A number for all that a command shows, after those before it.</summary>
    /// <param name="corner">Where its flat geometry begins, and then the next command's.</param>
    public static ulong PrintOf(in DrawCommand command, DrawList list, ref int corner, ulong print, bool heedsTime)
    {
        var material = command.Material;
        if (heedsTime && Shader.Find(material.Shader).ReadsTime) print = Mix<int>(print, [Time.Frame]);
        print = Mix<int>(print, [RuntimeHelpers.GetHashCode(material), material.Version, (int)material.Blend, (int)command.Depth, command.Mask.GetHashCode()]);
        foreach (var texture in material.Textures.Values) print = PrintOf(texture, print);
        foreach (var texture in Material.Common.Textures.Values) print = PrintOf(texture, print);
        if (command.ClipPage >= 0) print = Mix(print, list.Clips.OnPage(command.ClipPage));
        if (command.Mesh is { } mesh)
        {
            print = Mix<int>(print, [RuntimeHelpers.GetHashCode(mesh), mesh.Version]);
            if (command.Pose >= 0) print = Mix(Mix<Range>(print, [command.Part]), list.Bones.Slice(command.Pose, mesh.Skin!.Bones.Length));
            return Mix(print, list.Places.Slice(command.First, command.Count));
        }
        for (var slot = 0; slot < TextureSlots.Count && command.Textures[slot] is { } texture; slot++) print = PrintOf(texture, print);
        print = Mix(print, list.Vertices.Slice(corner, command.Corners));
        corner += command.Corners;
        return Mix(print, list.Indices.Slice(command.First, command.Count));
    }

    static ulong PrintOf(Texture texture, ulong print) => Mix<int>(print, [RuntimeHelpers.GetHashCode(texture), texture.Version, texture.IsDestroyed ? 1 : 0]);

    static ulong Mix<T>(ulong print, ReadOnlySpan<T> values) where T : unmanaged
    {
        foreach (var word in MemoryMarshal.Cast<T, uint>(values)) print = (BitOperations.RotateLeft(print, 5) ^ word) * 0x9e3779b97f4a7c15;
        return print;
    }
}
