namespace Engine.Drawing;

/// <summary>Short ways to the same pictures where the processor plays the graphics card (software rendering): it draws only what has changed, and looks only where there is something to see.</summary>
sealed class SoftwareDrawing(Card card, Painter painter)
{
    const int Patience = 600;   // frames

    readonly StillPart stillPart = new(card);
    readonly DriftingPart driftingPart = new(card, painter);
    readonly MaskReach maskReach = new();
    int driftedAt, stoodAt;   // the last frames that had something that drifted, and something that stood still

    /// <summary>How wide outlines have to be, for each unit of distance, so that they don't break into dashes: the world has fewer pixels than the window.</summary>
    public static float LeastLine(Camera eye, int height)
    {
        const float pixels = 1.6f;
        return pixels * 2 * MathF.Tan(eye.UprightAngle * MathF.PI / 360) / height;
    }

    /// <summary>Draws what the cameras show, one over the other.</summary>
    public void PaintScreen(List<DrawList> frame)
    {
        LeaveUnused();
        var screen = card.Targets.Screen;
        var (done, keep) = stillPart.Plan(frame, screen);
        if (done == 0 && keep == 0 && frame is [var first, ..] && Painter.ArePlain(first.Commands, screen) && driftingPart.Follow(first, screen))
        {
            driftedAt = Time.Frame;
            driftingPart.Paint(screen, first);
            for (var i = 1; i < frame.Count; i++) painter.Paint(screen, frame[i]);
            return;
        }
        if (done > 0) stillPart.Show(screen);
        if (done > 0 || keep > 0) stoodAt = Time.Frame;
        var step = 0;
        foreach (var list in frame)
        {
            var end = step + 1 + list.Commands.Length;
            if (keep > step && keep < end)
            {
                painter.Paint(screen, list, done - step, keep - step);
                stillPart.Keep(screen, keep);
                done = keep;
            }
            if (done < end) painter.Paint(screen, list, done - step);
            step = end;
            if (keep == step) stillPart.Keep(screen, keep);
        }
    }

    /// <summary>Another picture begins, which has no masks yet.</summary>
    public void Begin() => maskReach.Clear();

    /// <summary>Draws a command if there is a short way.</summary>
    public bool TryDraw(in DrawCommand command, DrawList list, RenderTexture target)
    {
        if (command.Mask.Shapes != 0) maskReach.Add(command, list, target);
        if (command.CutsHoles) DrawWithHoles(command, target);
        else if (CloseUp.MayBe(command, list)) DrawPictures(command, list, target);
        else return false;
        return true;
    }

    /// <summary>Leaves out what a program needn't do for a command. A card does that for nothing, and each program takes memory.</summary>
    public static ProgramKind Simplify(in ProgramKind kind, in DrawCommand command, bool isLampLit) => kind with
    {
        Geometry = kind.Geometry == Geometry.OnePicture && command.Textures[0] == Texture.White ? Geometry.NoPicture : kind.Geometry,
        NoLamps = !isLampLit && Shader.Find(command.Material.Shader).LightsPixels,
    };

    /// <summary>What only helps with drawing is as large as the window.</summary>
    void LeaveUnused()
    {
        if (Time.Frame - driftedAt > Patience) driftingPart.Release();
        if (Time.Frame - stoodAt > Patience) stillPart.Release();
    }

    /// <summary>Asks the masks only near their shapes, which is all that matters where nothing but holes is cut.</summary>
    void DrawWithHoles(in DrawCommand command, RenderTexture target)
    {
        var holes = maskReach.On(target);
        for (var part = 0; part < PixelBox.Parts; part++)
            if (holes.Open(card.Gl, part, target)) painter.Draw(command, part == 0 ? command.Mask : default);
        PixelBox.Close(card.Gl);
    }

    /// <summary>Draws those that are seen close up in a short way, and the others between them as usual.</summary>
    void DrawPictures(in DrawCommand command, DrawList list, RenderTexture target)
    {
        card.Textures.Bind(command.Textures[0]!, 0);   // one that has rested comes back before it is measured
        for (var (from, end) = (command.First, command.First + command.Count); from < end;)
        {
            var (first, next) = CloseUp.Next(command, from, list, target);
            if (from < first) painter.Draw(command with { First = from, Count = first - from }, mask: default);
            from = next;
            if (first == next) continue;
            card.Textures.ShowCloseUp(command.Textures[0]);
            painter.Draw(command with { First = first, Count = next - first, Material = RenderTexture.Copying }, mask: default);
            card.Textures.ShowCloseUp(null);
        }
    }
}
