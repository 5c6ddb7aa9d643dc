/*
 * Sets the name, state, layout and place of an object from the attributes of its element. Apply
 * first refuses unknown attributes and then walks the table All, whose entries turn the text into
 * a value and store it. Size, position and margin stand after the anchor there, because the anchor
 * moves the pivot and shrinks the size. The entry for the template does nothing, as the markup
 * reads that attribute when it makes the copy; it is listed so that the attribute is known.
 */
using System.Numerics;
using System.Xml.Linq;

namespace Engine.Content;

/// <summary>What an <c>Object</c>, <c>Rect</c>, <c>Use</c> or <c>Part</c> can say about the object itself.</summary>
static class ObjectAttributes
{
    /// <summary>They are set in this order, whatever their order in the file: what an anchor sets can still be changed.</summary>
    static readonly Attribute[] All =
    [
        new("template", static (_, _) => { }),
        new("name", static (made, text) => made.Name = text[(text.LastIndexOf('/') + 1)..]),
        new("active", static (made, text) => made.ActiveSelf = Parse<bool>(text)),
        new("layer", static (made, text) => made.Layer = LayerNumber(text)),
        new("tag", static (made, text) => made.Tag = text),
        new("anchor", static (made, text) => SetAnchor(made.Rect, text)),
        new("anchorMin", static (made, text) => made.Rect.AnchorMin = Parse<Vector2>(text)),
        new("anchorMax", static (made, text) => made.Rect.AnchorMax = Parse<Vector2>(text)),
        new("pivot", static (made, text) => made.Rect.Pivot = Parse<Vector2>(text)),
        new("size", static (made, text) => made.Rect.SizeDelta = Parse<Vector2>(text)),
        new("position", static (made, text) => SetPosition(made.Transform, Parse<Vector3>(text))),
        new("margin", static (made, text) => SetMargin(made.Rect, text)),
        new("rotation", static (made, text) => made.Transform.LocalRotation = Parse<Quaternion>(text)),
        new("scale", static (made, text) => made.Transform.LocalScale = Parse<Vector3>(text)),
    ];

    /// <summary>The anchor words: which span of the parent's width and height each sets.</summary>
    static readonly Dictionary<string, (Vector2? Across, Vector2? Up)> Anchors = new()
    {
        ["left"] = (new(0, 0), null),
        ["center"] = (null, null),
        ["right"] = (new(1, 1), null),
        ["bottom"] = (null, new(0, 0)),
        ["top"] = (null, new(1, 1)),
        ["width"] = (new(0, 1), null),
        ["height"] = (null, new(0, 1)),
        ["fill"] = (new(0, 1), new(0, 1)),
    };

    public static void Apply(SceneObject made, XElement element)
    {
        // This pass comes first so that a misspelt attribute throws before anything on the object
        // is changed.
        foreach (var given in element.Attributes())
            if (!Array.Exists(All, known => known.Name.Equals(given.Name.LocalName, StringComparison.OrdinalIgnoreCase)))
                throw new ContentException(given, $"<{element.Name.LocalName}> has no attribute \"{given.Name.LocalName}\".{Guess.Of(given.Name.LocalName, All.Select(static known => known.Name))}");

        foreach (var known in All)
        {
            if (element.Given(known.Name) is not { } given) continue;
            try
            {
                known.Set(made, given.Value);
            }
            catch (Exception mistake) when (mistake is FormatException or InvalidOperationException)
            {
                throw new ContentException(given, $"{known.Name}: {mistake.Message}");
            }
        }
    }

    static T Parse<T>(string text) => (T)Values.Parse(typeof(T), text);

    static int LayerNumber(string text)
    {
        var number = Layers.Number(text);
        // A name wins; only text that names no layer is read as a number, which must lie from 0 to
        // Layers.Count - 1.
        return number >= 0 || int.TryParse(text, out number) && number is >= 0 and < Layers.Count ? number
            : throw new FormatException($"There is no layer \"{text}\".{Guess.Of(text, Enumerable.Range(0, Layers.Count).Select(Layers.Name))}");
    }

    /// <remarks>The pivot goes to the anchor too, so that a position is the distance from that edge.</remarks>
    internal static void SetAnchor(RectTransform rect, string words)
    {
        // Both axes start in the middle, and a word changes only an axis it has a span for; X of a
        // span is its lower end and Y its upper. "top left" gives (0, 0) across and (1, 1) up, so
        // both anchors are (0, 1).
        Vector2 across = new(0.5f), up = new(0.5f);
        foreach (var word in words.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // The words are matched by exact case, unlike the attribute names.
            if (!Anchors.TryGetValue(word, out var span)) throw new FormatException($"There is no anchor \"{word}\". Use {string.Join(", ", Anchors.Keys)}, or two of them.");
            (across, up) = (span.Across ?? across, span.Up ?? up);
        }
        (rect.AnchorMin, rect.AnchorMax) = (new(across.X, up.X), new(across.Y, up.Y));
        rect.Pivot = (rect.AnchorMin + rect.AnchorMax) / 2;
        // For "top width" the anchors are (1, 0) apart, so a size of (200, 50) becomes (0, 50).
        rect.SizeDelta *= Vector2.One - (rect.AnchorMax - rect.AnchorMin);   // what spans its parent has no size of its own
    }

    static void SetPosition(Transform transform, Vector3 position)
    {
        // A rectangle gets X and Y a second time, as its anchored position; Z is set by this line
        // alone.
        transform.LocalPosition = position;
        if (transform is RectTransform rect) rect.AnchoredPosition = new Vector2(position.X, position.Y);
    }

    /// <summary>The distances to the anchored edges: one for all, or left, bottom, right, top.</summary>
    static void SetMargin(RectTransform rect, string text)
    {
        var margin = Parse<Vector4>(text);
        // Margins count inwards, so the right and top ones are negated: "10, 20, 30, 40" gives
        // (10, 20) and (-30, -40).
        rect.OffsetMin = new(margin.X, margin.Y);
        rect.OffsetMax = -new Vector2(margin.Z, margin.W);
    }

    /// <summary>
    /// A new entry in All is enough to make an attribute known, set and suggested; its place in the
    /// list decides when it is set.
    /// </summary>
    sealed record Attribute(string Name, Action<SceneObject, string> Set);
}
