using System.Numerics;

namespace Engine.Drawing;

/// <summary>The beginning of the frame as far as it moves as one, such as a road that is scrolled: its picture is moved along, and only what comes into view is drawn.</summary>
/// <remarks>The picture moves by whole pixels, which keeps it sharp, and so lies up to half a pixel beside its place until it rests.</remarks>
sealed class DriftingPart(Card card, Painter painter)
{
    const float Unseen = 0.01f;   // pixels

    List<Triangle> before = [], now = [];
    RenderTexture? picture;
    int kept;         // triangles on the picture
    Vector2 shift;    // of the picture in this frame, in pixels
    Vector2 lag;      // where things should be, seen from where they are on the picture, in pixels
    PixelBox shown;   // what the picture still shows of this frame
    int done;         // how many of the frame's first corner numbers have their triangles on the picture
    int drifting;     // how many belong there, since nothing up to them has done anything but move along
    int moving;       // up to where anything moves along

    /// <summary>Looks at a frame that is to be drawn, and tells whether most of it has only moved.</summary>
    public bool Follow(DrawList list, RenderTexture screen)
    {
        (before, now) = (now, before);
        Note(list, screen);
        if (picture?.Width != screen.Width || picture.Height != screen.Height) kept = 0;
        drifting = 0;
        if (before is [var old, ..] && now is [var same, ..] && old.Look == same.Look) Find(same.A - old.A, screen);
        if (drifting * 2 > now.Count * 3) return true;
        kept = 0;
        return false;
    }

    /// <summary>Draws what has come into view, then what isn't on the moved picture yet, then what moves in other ways.</summary>
    public void Paint(RenderTexture screen, DrawList list)
    {
        painter.Begin(screen, list, list.Background, isPlain: true);
        painter.Shift(list, -lag);
        if (shown != default) card.Targets.Copy(picture!, screen, shown, (int)shift.X, (int)shift.Y);
        for (var side = 1; side < PixelBox.Parts; side++)
            if (shown.Open(card.Gl, side, screen)) Draw(list, 0, done);
        PixelBox.Close(card.Gl);
        Draw(list, done, drifting);
        Keep(screen);
        Draw(list, drifting, moving);
        painter.Shift(list, Vector2.Zero);
        Draw(list, moving, int.MaxValue);
    }

    public void Release()
    {
        picture?.Destroy();
        (picture, kept) = (null, 0);
    }

    /// <summary>Draws flat geometry from one corner number to another.</summary>
    void Draw(DrawList list, int from, int to)
    {
        foreach (ref readonly var command in list.Commands)
        {
            var (first, end) = (Math.Max(command.First, from), Math.Min(command.First + command.Count, to));
            if (first < end) painter.Do(command with { First = first, Count = end - first }, list);
        }
    }

    /// <summary>Takes the picture anew, which holds all that drifts.</summary>
    void Keep(RenderTexture screen)
    {
        kept = drifting / 3;
        if (done == drifting && shift == Vector2.Zero) return;   // nothing has changed
        picture = RenderTexture.AsLargeAs(screen, picture, nameof(DriftingPart));
        card.Targets.Copy(screen, picture);
        card.Targets.GoOn(screen);
    }

    /// <summary>Finds the frame's triangles among those of the frame before. They come in the same order; whatever has been or is out of view may lack.</summary>
    void Find(Vector2 way, RenderTexture screen)
    {
        var exact = way + (kept > 0 ? lag : Vector2.Zero);
        shift = new Vector2(MathF.Round(exact.X), MathF.Round(exact.Y));
        lag = exact - shift;
        shown = PixelBox.On(screen, shift, new Vector2(screen.Width, screen.Height) + shift);
        var (min, max) = (new Vector2(shown.Left + Unseen, shown.Bottom + Unseen) + lag, new Vector2(shown.Right - Unseen, shown.Top - Unseen) + lag);

        var (at, from, found, hasChanged) = (0, 0, -1, false);
        while (true)
        {
            if (found < 0 && from >= kept && !hasChanged) found = drifting;
            if (from == before.Count) break;
            var isThere = at < now.Count;
            if (isThere && now[at].Is(before[from], way))
            {
                from++;
                moving = ++at * 3;
                if (!hasChanged) drifting = moving;
            }
            else if (isThere && !now[at].Reaches(min, max)) at++;
            else if (!before[from].Reaches(min - way, max - way)) from++;
            else if (isThere && now[at].Look == before[from].Look) (at, from, hasChanged) = (at + 1, from + 1, true);   // it does something else, too, such as pulse
            else break;
        }
        var rests = way.Length() < Unseen && lag.Length() > Unseen;
        done = Math.Max(found, 0);
        if (way == Vector2.Zero && done > 0) (drifting, moving) = (done, now.Count * 3);   // what rests only now stays off the picture, which would be useless once the road moves on
        if (kept == 0 || found < 0 || rests) (done, lag, shown) = (0, Vector2.Zero, default);
    }

    /// <summary>Notes the triangles up to the first thing that may look different elsewhere.</summary>
    void Note(DrawList list, RenderTexture screen)
    {
        now.Clear();
        if (list.Camera is not { IsFlat: true }) return;
        var half = new Vector3(screen.Width / 2f, screen.Height / 2f, 0);
        var toPixels = list.Values.ViewProjection * Matrix4x4.CreateScale(half) * Matrix4x4.CreateTranslation(half);
        foreach (ref readonly var command in list.Commands)
        {
            if (!command.IsPlain || command.Material != Material.Flat || command.Mask != default || command.ClipPage >= 0) return;
            var texture = StillPart.PrintOf(command.Textures[0]!, (ulong)list.Background.GetHashCode());   // which may shine through
            for (var i = command.First; i < command.First + command.Count; i += 3)
            {
                ref readonly var a = ref list.Vertices[list.Indices[i]];
                ref readonly var b = ref list.Vertices[list.Indices[i + 1]];
                ref readonly var c = ref list.Vertices[list.Indices[i + 2]];
                var look = StillPart.PrintOf(c, StillPart.PrintOf(b, StillPart.PrintOf(a, texture)));
                now.Add(new Triangle(PixelOf(a, toPixels), PixelOf(b, toPixels), PixelOf(c, toPixels), look));
            }
        }
    }

    static Vector2 PixelOf(in Vertex corner, in Matrix4x4 toPixels)
    {
        var at = Vector3.Transform(corner.Position, toPixels);
        return new Vector2(at.X, at.Y);
    }

    readonly record struct Triangle(Vector2 A, Vector2 B, Vector2 C, ulong Look)
    {
        public bool Reaches(Vector2 min, Vector2 max)
        {
            var (low, high) = (Vector2.Min(A, Vector2.Min(B, C)), Vector2.Max(A, Vector2.Max(B, C)));
            return low.X < max.X && low.Y < max.Y && high.X > min.X && high.Y > min.Y;
        }

        /// <summary>Whether it looks like another one that lay elsewhere.</summary>
        public bool Is(in Triangle other, Vector2 way) => Look == other.Look && IsNear(A - other.A, way) && IsNear(B - other.B, way) && IsNear(C - other.C, way);

        static bool IsNear(Vector2 a, Vector2 b) => Vector2.Abs(a - b) is { X: < Unseen, Y: < Unseen };
    }
}
