/*
 * Creates players from XML and gives them their layers, either those written inside the element or
 * those of an instrument that it names. Read sets the attributes first, because Named needs
 * player.Instrument. The instruments are read at the first such name and then kept.
 */
using System.Xml.Linq;
using Engine.Content;

namespace ContentBuild;

/// <summary>Gives players their instruments.</summary>
sealed class Band(Source source)
{
    public const string File = "sounds/instruments.xml";

    static readonly Dictionary<string, Func<Layer>> Kinds = new()
    {
        ["Tone"] = static () => new Tone(),
        ["Noise"] = static () => new Noise(),
        ["Drops"] = static () => new Drops(),
        ["Pluck"] = static () => new Pluck(),
    };

    /// <summary>
    /// Null until a player without layers of its own asks for an instrument.
    /// </summary>
    Dictionary<string, Layer[]>? instruments;

    /// <summary>Reads a player with the instrument that the element names, or with the layers that stand in it.</summary>
    public T Read<T>(XElement element) where T : Player, new()
    {
        var player = new T();
        new MemberMarkup(source).SetAttributes(player, element);
        player.Layers = element.HasElements ? Layers(source, element) : Named(element, player.Instrument);
        return player;
    }

    /// <summary>
    /// Players with the same instrument get the same array and layers, so a change to one's layers
    /// shows in the others.
    /// </summary>
    Layer[] Named(XElement at, string name)
    {
        instruments ??= ReadInstruments();
        return instruments.TryGetValue(name, out var layers) ? layers
            : throw new ContentException(at, $"{File} has no instrument \"{name}\".{Guess.Of(name, instruments.Keys)}");
    }

    Dictionary<string, Layer[]> ReadInstruments()
    {
        // Layers gets this file rather than source, as the elements come from it. A name that
        // occurs twice makes ToDictionary throw.
        var file = source.Beside(File);
        return file.Xml.Elements().ToDictionary(
            static element => (string?)element.Attribute("name") ?? throw new ContentException(element, "An instrument needs a \"name\"."),
            element => Layers(file, element));
    }

    static Layer[] Layers(Source file, XElement element) => [.. element.Elements().Select(inner => Read(file, inner))];

    static Layer Read(Source file, XElement element)
    {
        if (!Kinds.TryGetValue(element.Name.LocalName, out var make))
            throw new ContentException(element, $"There is no layer \"{element.Name.LocalName}\". Use {string.Join(", ", Kinds.Keys)}.");
        var layer = make();
        new MemberMarkup(file).SetAttributes(layer, element);
        return layer;
    }
}
