using System.Xml.Linq;
using Engine.Drawing;

namespace Engine.Motion;

/// <summary>Keyframes for members of the components below an object, and calls at certain times.</summary>
/// <remarks>
/// <code>
/// &lt;Clip Name="Appear" Length="0.4" Wrap="Once"&gt;
///   &lt;Track Path="Panel/Icon" Member="Transform.LocalScale" Keys="0: 0 OutBack; 0.3: 1" /&gt;
///   &lt;Track Member="SpriteRenderer.Sprite" Keys="0: box_shut; 0.2: box_open" /&gt;
///   &lt;Event Time="0.4" Call="OnAppeared" With="box" /&gt;
/// &lt;/Clip&gt;
/// </code>
/// </remarks>
public sealed class Clip(string name, float length, params ClipTrack[] tracks)
{
    /// <summary>Poses nothing and lasts no time.</summary>
    public static readonly Clip None = new("", 0);

    internal EventList EventList { get; private set; } = new([]);

    public string Name { get; } = name;
    public float Length { get; } = length;
    public Wrap Wrap { get; init; }
    public ClipTrack[] Tracks { get; } = tracks;

    /// <summary>Methods to call on the playing object, in any order. All who play the clip share them.</summary>
    public TimedEvent[] Events
    {
        get => EventList.Given;
        set => EventList = new EventList(value);
    }

    public static Clip Read(XElement xml, SpriteSource sprites)
    {
        var tracks = xml.Elements("Track").Select(track => ClipTrack.Read(track, sprites)).ToArray();
        var events = xml.Elements("Event").Select(static e => new TimedEvent(e.Number("Time"), e.Text("Call"), (string?)e.Take("With"))).ToArray();
        var end = tracks.Select(static track => track.End).Concat(events.Select(static e => e.Time)).DefaultIfEmpty(0).Max();
        var clip = new Clip(xml.Text("Name"), xml.Number("Length", end), tracks) { Wrap = xml.Choice("Wrap", Wrap.Once), Events = events };
        xml.RefuseUnread();
        return clip;
    }
}

/// <summary>The values of one member over a clip's time.</summary>
public sealed class ClipTrack
{
    /// <param name="path">The name of the object below the playing one that has the component, or the way to it; empty for itself.</param>
    /// <param name="member">The component and its property, such as "Transform.LocalScale"; "Object" is the scene object itself.</param>
    public ClipTrack(string path, string member, Curve curve)
    {
        (Path, Member, Curve) = (path, member, curve);
    }

    public string Path { get; }
    public string Member { get; }

    /// <summary>The values; for sprites their places in <see cref="Sprites"/>.</summary>
    public Curve Curve { get; }
    public Sprite?[] Sprites { get; init; } = [];

    public float End => Curve.End;

    internal static ClipTrack Read(XElement xml, SpriteSource sprites)
    {
        var (path, member) = (xml.Text("Path", ""), xml.Text("Member"));
        if (!member.EndsWith(".Sprite")) return new ClipTrack(path, member, xml.Parse("Keys", Curve.Parse));
        var shown = xml.Parse("Keys", TimedText.Split);
        var order = shown.Select(static (key, i) => new CurveKey(key.Time, new(i), Ease.Hold)).ToArray();
        return new ClipTrack(path, member, new Curve(order)) { Sprites = [.. shown.Select(key => sprites(xml, key.Value))] };
    }
}
