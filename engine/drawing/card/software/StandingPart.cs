using System.Numerics;

namespace Engine.Drawing;

/// <summary>What stands still in the world while the camera does, too: pictures of it save drawing it again in most frames, and are the samples that make its edges smooth (temporal antialiasing).</summary>
/// <remarks>
/// Each picture is drawn some of a pixel aside, and their mean is shown. Every few frames one of them is drawn anew: that is enough for wind, water,
/// clouds and the hour. When something begins to move, all of them soon are, and until then it covers most of where it stood.
/// </remarks>
sealed class StandingPart(Card card)
{
    /// <summary>So many frames pass until a picture is drawn anew.</summary>
    public const int Lifetime = 4;

    const int Sure = 3;          // frames; what has rested for so long stands still
    const int Patience = 30;     // the same once all pictures are there: people rest now and then, too
    const float FadeTime = 12;   // frames in which edges become smooth

    /// <summary>In parts of a pixel: the mean of pictures that lie so far aside has smooth edges.</summary>
    public static readonly Vector2[] Shifts = [new(1 / 8f, 3 / 8f), new(-1 / 8f, -3 / 8f), new(3 / 8f, -1 / 8f), new(-3 / 8f, 1 / 8f)];

    readonly RenderTexture?[] pictures = new RenderTexture?[Shifts.Length];   // the first has the depths, too
    readonly int[] drawnAt = new int[Shifts.Length], counts = new int[Shifts.Length];   // the last frame, and how many things it showed
    readonly Material joining = new("Mean") { Blend = Blend.Opaque };
    readonly Dictionary<ulong, Thing> latest = [];
    RenderTexture? mean;
    Thing[] things = [];   // one for each command of the scenery
    bool[] isOn = [];
    Matrix4x4 view;
    int flat, open;        // how many things are flat, and how many there are at all
    int filled;            // the pictures that there are since the camera rests
    int restedAt, paintedAt;

    /// <summary>How smooth the edges of what stands are by now, from 0 while the camera moves to 1.</summary>
    public float Smoothness => filled == 0 ? 0 : Math.Min((Time.Frame - restedAt + 1) / FadeTime, 1);

    /// <summary>Draws what a camera sees.</summary>
    /// <inheritdoc cref="Painter.Paint"/>
    public void Paint(RenderTexture target, DrawList list, bool isMeasured)
    {
        (flat, open) = Painter.FindScenery(list.Commands);
        Look(list);
        var isSame = view == list.Values.ViewProjection && Time.Frame - paintedAt <= 1 && FindOn(0).Count(true) * 2 >= counts[0];
        if (!isSame) Forget();
        (view, paintedAt) = (list.Values.ViewProjection, Time.Frame);
        if (Next() is >= 0 and var next) Draw(next, target, list);
        latest.Clear();
        foreach (ref readonly var thing in things.AsSpan(0, open)) latest.TryAdd(thing.Print, thing);

        if (filled > 0) card.Targets.Compose(mean!, pictures[0]!, target);
        card.Painter.Paint(target, list, done: filled > 0 ? FindOn(0) : default, isMeasured: isMeasured);
    }

    public void Release()
    {
        foreach (var picture in pictures) picture?.Destroy();
        mean?.Destroy();
    }

    /// <summary>Finds things of the last frame again.</summary>
    void Look(DrawList list)
    {
        if (things.Length < open) (things, isOn) = (new Thing[open * 2], new bool[open * 2]);
        var corner = 0;
        for (var i = 0; i < open; i++)
        {
            var print = StillPart.PrintOf(list.Commands[i], list, ref corner, 0, heedsTime: false);
            things[i] = latest.TryGetValue(print, out var known) ? known : new Thing(print, Time.Frame, On: 0);
        }
    }

    /// <summary>The pictures show another view, or too much that isn't there any more.</summary>
    void Forget()
    {
        filled = counts[0] = 0;
        foreach (ref var thing in things.AsSpan(0, open)) thing.On = 0;
    }

    /// <summary>The picture to draw now: one with something that isn't there any more, one that lacks, or every few frames the oldest; -1 for none.</summary>
    int Next()
    {
        var (oldest, newest) = (0, 0);
        for (var i = 0; i < filled; i++)
        {
            if (FindOn(i).Count(true) != counts[i]) return i;
            if (drawnAt[i] < drawnAt[oldest]) oldest = i;
            if (drawnAt[i] > drawnAt[newest]) newest = i;
        }
        return filled < pictures.Length ? filled : Time.Frame - drawnAt[newest] >= Lifetime ? oldest : -1;
    }

    /// <summary>Draws a picture with all that stands, and joins them.</summary>
    void Draw(int number, RenderTexture target, DrawList list)
    {
        var rest = filled < pictures.Length ? Sure : Patience;
        var others = number == 0 ? (1 << filled) - 1 & ~1 : 0;   // what is on the first isn't drawn over them any more, so it has to be on all
        foreach (ref var thing in things.AsSpan(0, open))
        {
            var stands = (thing.On != 0 || Time.Frame - thing.Since >= rest) && (thing.On & others) == others;
            thing.On = stands ? thing.On | 1 << number : thing.On & ~(1 << number);
        }
        var part = FindOn(number);
        if (filled == 0 && !part.Contains(true)) return;
        if (filled == 0) restedAt = Time.Frame;
        if (number == filled) filled++;
        (drawnAt[number], counts[number]) = (Time.Frame, part.Count(true));

        card.Painter.PaintScenery(target, list, part, Shifts[number]);
        var picture = pictures[number] = RenderTexture.AsLargeAs(target, pictures[number], nameof(StandingPart));
        if (number == 0) card.Targets.Compose(target, target, picture);
        else card.Targets.Copy(target, picture);
        joining.Set("_Second", pictures[1 % filled]!);
        joining.Set("_Third", pictures[2 % filled]!);
        joining.Set("_Fourth", pictures[3 % filled]!);
        mean = RenderTexture.AsLargeAs(target, mean, "Mean");
        mean.Paint(pictures[0]!, joining);
    }

    /// <summary>Which commands have their things on a picture. What is flat lies one on the other, so after the first that isn't there none is.</summary>
    Span<bool> FindOn(int picture)
    {
        var isCut = false;
        for (var i = 0; i < open; i++)
        {
            isOn[i] = (things[i].On >> picture & 1) != 0 && !(isCut && i < flat);
            isCut |= !isOn[i];
        }
        return isOn.AsSpan(0, open);
    }

    /// <param name="Print">Tells all looks apart.</param>
    /// <param name="Since">The frame from which on it has looked so.</param>
    /// <param name="On">The pictures that show it, a bit each.</param>
    record struct Thing(ulong Print, int Since, int On);
}
