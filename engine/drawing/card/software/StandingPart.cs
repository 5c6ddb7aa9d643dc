using System.Numerics;

namespace Engine.Drawing;

/// <summary>What stands still in the world while the camera does, too: a picture of it with its depth saves drawing it again in most frames.</summary>
/// <remarks>Wind, water, clouds and the hour change it so slowly that every few frames are enough for them.</remarks>
sealed class StandingPart(Card card)
{
    const int Lifetime = 4;   // frames

    readonly HashSet<ulong> kept = [], latest = [];   // prints of what is on the picture, and of all that the last frame had
    readonly List<ulong> prints = [];
    bool[] isKept = [];   // by commands
    RenderTexture? picture;
    Matrix4x4 view;
    int age, keptCommands;

    /// <summary>The picture still shows all that stands.</summary>
    public bool Holds { get; private set; }

    /// <summary>Draws what a camera sees.</summary>
    /// <inheritdoc cref="Painter.Paint"/>
    public void Paint(RenderTexture target, DrawList list, bool isMeasured)
    {
        var (flat, open) = Painter.FindScenery(list.Commands);
        Compare(list, list.Commands[..open], flat);
        if (isKept.Length < open) isKept = new bool[open * 2];
        for (var i = 0; i < open; i++) isKept[i] = kept.Contains(prints[i]);
        var done = kept.Count > 0 ? isKept.AsSpan(0, open) : default;
        if (Holds) card.Targets.CopyWithDepth(picture!, target);
        else if (kept.Count > 0)
        {
            card.Painter.PaintScenery(target, list, done);
            picture = RenderTexture.AsLargeAs(target, picture, nameof(StandingPart));
            card.Targets.CopyWithDepth(target, picture);
        }
        card.Painter.Paint(target, list, done: done, isMeasured: isMeasured);
    }

    public void Release() => picture?.Destroy();

    /// <summary>Looks at what a frame begins with: flat scenery, then solid shapes.</summary>
    void Compare(DrawList list, ReadOnlySpan<DrawCommand> commands, int flat)
    {
        prints.Clear();
        var corner = 0;
        foreach (ref readonly var command in commands) prints.Add(StillPart.PrintOf(command, list, ref corner, 0, heedsTime: false));
        var isSteady = view == list.Values.ViewProjection;
        view = list.Values.ViewProjection;
        Holds = isSteady && kept.Count > 0 && ++age < Lifetime && CountKept(flat) == keptCommands;
        if (!Holds)
        {
            age = 0;
            kept.Clear();
            for (var i = 0; isSteady && i < prints.Count; i++)
                if (latest.Contains(prints[i])) kept.Add(prints[i]);
                else if (i < flat) i = flat - 1;   // what lies on it comes later
            keptCommands = CountKept(flat);
        }
        latest.Clear();
        foreach (var print in prints) latest.Add(print);
    }

    int CountKept(int flat)
    {
        var count = 0;
        for (var i = 0; i < prints.Count; i++)
            if (kept.Contains(prints[i])) count++;
            else if (i < flat) i = flat - 1;
        return count;
    }
}
