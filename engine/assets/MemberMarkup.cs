/*
 * Reads the text of attributes and inner elements as values of a member's type and writes them
 * into the object that owns the member. For what is given, Set finds the member by name, Read
 * makes the value, calling itself for list items and Set for nested value objects, and Write
 * stores it. Members that refer to scene objects or components are put off in links and run in
 * Connect, which therefore has to be called after the objects of the markup are made.
 */
using System.Collections;
using System.Reflection;
using System.Xml.Linq;

namespace Engine.Content;

/// <summary>Sets the authored members of components, and of the value objects in them, as attributes and inner elements say.</summary>
public sealed class MemberMarkup(ContentFile file)
{
    /// <summary>What mentions other objects waits until all of them stand.</summary>
    readonly List<Action> links = [];

    internal void Connect()
    {
        // Links run in the order in which they were given; clearing them keeps a second call from
        // writing the same members again.
        foreach (var link in links) link();
        links.Clear();
    }

    /// <param name="isNew">Whether the required members must be among what is set.</param>
    internal void Set(Component component, XElement element, bool isNew) => Set(component, element, Everything(element), isNew, component.Transform);

    /// <summary>Sets a plain object by the attributes alone; for formats whose inner elements mean something else.</summary>
    public void SetAttributes(IAuthoredValue value, XElement element, bool isNew = true) => Set(value, element, element.Attributes(), isNew, null);

    /// <summary>
    /// Attributes come first, so an inner element that names the same member is written after the
    /// attribute and wins.
    /// </summary>
    static IEnumerable<XObject> Everything(XElement element) => [.. element.Attributes(), .. element.Elements()];

    void Set(object owner, XElement element, IEnumerable<XObject> given, bool isNew, Transform? place)
    {
        var known = Authoring.Members(owner.GetType());
        var set = new HashSet<AuthoredMember>();
        foreach (var at in given)
        {
            var member = known.FirstOrDefault(member => member.Name.Equals(NameOf(at), StringComparison.OrdinalIgnoreCase))
                ?? throw new ContentException(at, $"<{element.Name.LocalName}> has no member \"{NameOf(at)}\" that can be set.{Remedy(NameOf(at), known)}");
            // A member that is put off counts as set at once, so the check for required members
            // below needn't wait for Connect.
            set.Add(member);
            if (MentionsObjects(member.Type)) links.Add(Write);
            else Write();

            // Reading is put off along with writing, so a missing object is reported only during
            // Connect. Each pass of the loop has its own member and at, which the waiting action
            // keeps.
            void Write() => MemberMarkup.Write(owner, member, at is XElement inner ? Read(member.Type, inner, place) : Read(member.Type, ((XAttribute)at).Value, at, place), at);
        }
        // A component that a template already brought is not new, so markup that changes it may
        // leave out required members.
        if (isNew && known.FirstOrDefault(member => member.Required && !set.Contains(member)) is { } missing)
            throw new ContentException(element, $"<{element.Name.LocalName}> needs the attribute \"{missing.Name}\".");
    }

    static string Remedy(string wrong, IEnumerable<AuthoredMember> known) =>
        Guess.Of(wrong, known.Select(static member => member.Name)) is { Length: > 0 } guess ? guess : $" It has {string.Join(", ", known.Select(static member => member.Name))}.";

    static string NameOf(XObject at) => at is XElement element ? element.Name.LocalName : ((XAttribute)at).Name.LocalName;

    static void Write(object owner, AuthoredMember member, object? value, XObject at)
    {
        // The member keeps the value it had, though Set counts it as given.
        if (value == Unknown) return;
        try
        {
            member.Write(owner, value);
        }
        catch (TargetInvocationException mistake)
        {
            throw new ContentException(at, $"{member.Name} can't be set: {mistake.InnerException!.Message}");
        }
    }

    /// <summary>Stands for an asset that the build knows only by name.</summary>
    static readonly object Unknown = new();

    object? Read(Type type, XElement element, Transform? place)
    {
        if (ItemType(type) is { } itemType)
            return MakeList(type, itemType, [.. element.Elements().Select(item => Read(itemType, item, place))]);
        if (!typeof(IAuthoredValue).IsAssignableFrom(type)) return Read(type, element.Value, element, place);
        var value = Activator.CreateInstance(type)!;
        Set(value, element, Everything(element), isNew: true, place);
        return value;
    }

    object? Read(Type type, string text, XObject at, Transform? place)
    {
        if (ItemType(type) is { } itemType)
        {
            // Items made of several parts can have commas of their own, so a semicolon divides
            // them. Empty items are dropped: for plain numbers, "1, 2,,3" gives three items.
            var items = text.Split(Values.HasParts(itemType) ? ';' : ',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            return MakeList(type, itemType, [.. items.Select(item => Read(itemType, item, at, place))]);
        }
        // This has to come before the asset kinds: with a place, a name means an object of the
        // tree first and a template only after that. Empty text sets null.
        if (place is not null && IsObject(type)) return text.Length == 0 ? null : Mentioned(type, text, at, place);
        if (AssetKind.Known.Any(kind => kind.Type == type)) return text.Length == 0 ? null : file.Refer(type, text, at.Line()) ?? Unknown;
        try
        {
            return Values.Parse(type, text);
        }
        catch (FormatException mistake)
        {
            throw new ContentException(at, $"{NameOf(at)}: {mistake.Message}");
        }
    }

    /// <summary>An object of this tree, or else a template.</summary>
    object Mentioned(Type type, string text, XObject at, Transform? place)
    {
        var found = Search.From(place!, text)?.Object ?? file.Refer(typeof(SceneObject), text, at.Line()) as SceneObject
            ?? throw new ContentException(at, $"There is no object \"{text}\" here and no template of that name.{Guess.Of(text, Search.NamesBelow(place!.Root))}");
        if (type == typeof(SceneObject)) return found;
        return Array.Find(found.Components.ToArray(), type.IsInstanceOfType)
            ?? throw new ContentException(at, $"The object \"{text}\" has no component {type.Name}.");
    }

    static object MakeList(Type type, Type itemType, object?[] items)
    {
        // Unknown assets are left out, so of three items with one unknown the list holds two.
        var known = items.Where(static item => item != Unknown).ToArray();
        var array = Array.CreateInstance(itemType, known.Length);
        known.CopyTo(array, 0);
        return type.IsArray ? array : Activator.CreateInstance(typeof(List<>).MakeGenericType(itemType), array)!;
    }

    /// <summary>
    /// A string can be enumerated but is not generic, so it counts as one value and not as a list.
    /// </summary>
    static Type? ItemType(Type type) =>
        type.IsArray ? type.GetElementType() : type.IsGenericType && type.IsAssignableTo(typeof(IEnumerable)) ? type.GetGenericArguments()[0] : null;

    static bool IsObject(Type type) => type == typeof(SceneObject) || type.IsAssignableTo(typeof(Component));

    static bool MentionsObjects(Type type) => IsObject(ItemType(type) ?? type);
}
