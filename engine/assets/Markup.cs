using System.Xml.Linq;

namespace Engine.Content;

/// <summary>Makes objects of the markup of templates and scenes.</summary>
/// <remarks>
/// <c>Object</c> is a scene object and <c>Rect</c> one with a rectangle; <see cref="ObjectAttributes"/> lists what they take.
/// <c>Use</c> puts another template there; what stands inside it adds to that template, and <c>Part</c> changes an object of it.
/// Every other element is a component, and its attributes and inner elements are its authored members. The second of a kind means
/// a second component.
/// </remarks>
sealed class Markup(ContentFile file)
{
    readonly MemberMarkup members = new(file);

    /// <summary>Finds out what components the markup names and what can be set on them: that takes longer than to make them, and any thread can do it.</summary>
    public static XElement Study(XElement root)
    {
        foreach (var element in root.Elements())
        {
            if (element.Name.LocalName is "Object" or "Rect" or "Use" or "Part") Study(element);
            else
            {
                var type = ComponentTypes.Of(element);
                _ = (HookTable.Of(type), Authoring.Of(type));
            }
        }
        return root;
    }

    /// <summary>The blueprint that the root element describes.</summary>
    public static SceneObject Template(ContentFile file, XElement root)
    {
        var markup = new Markup(file);
        var made = markup.Make(root, null);
        if (root.Given("name") is null) made.Name = file.Name;
        markup.members.Connect();
        return made;
    }

    /// <summary>The objects at the top of a scene, still outside the world.</summary>
    public static SceneObject[] Scene(ContentFile file, XElement root)
    {
        var markup = new Markup(file);
        SceneObject[] made = [.. root.Elements().Select(element => markup.Make(element, null))];
        markup.members.Connect();
        return made;
    }

    SceneObject Make(XElement element, SceneObject? parent)
    {
        var name = element.Given("name")?.Value;
        var made = element.Name.LocalName switch
        {
            "Object" => SceneObject.Blueprint(name ?? "Object"),
            "Rect" => SceneObject.Blueprint(name ?? "Rect", rectangle: true),
            "Use" => CopyOf(element),
            var other => throw new ContentException(element, $"<{other}> can't stand here. Put it into an <Object> or a <Rect>."),
        };
        if (parent is not null) made.Transform.SetParent(parent.Transform, keepWorld: false);
        Fill(made, element);
        return made;
    }

    SceneObject CopyOf(XElement element)
    {
        var address = element.Given("template") ?? throw new ContentException(element, "<Use> needs the attribute template=\"...\".");
        var template = file.Refer(typeof(SceneObject), address.Value, element.Line()) as SceneObject
            ?? throw new ContentException(address, $"There is no template \"{address.Value}\".");
        return template.Twin();
    }

    void Fill(SceneObject target, XElement element)
    {
        ObjectAttributes.Apply(target, element);
        foreach (var inner in element.Elements())
        {
            switch (inner.Name.LocalName)
            {
                case "Object" or "Rect" or "Use": Make(inner, target); break;
                case "Part": Fill(PartOf(target, inner), inner); break;
                default: AddComponent(target, inner); break;
            }
        }
    }

    static SceneObject PartOf(SceneObject target, XElement element)
    {
        var name = element.Given("name") ?? throw new ContentException(element, "<Part> needs the name of the object that it changes.");
        return Search.Below(target.Transform, name.Value)?.Object
            ?? throw new ContentException(name, $"\"{target.Name}\" has no part \"{name.Value}\".{Guess.Of(name.Value, Search.NamesBelow(target.Transform))}");
    }

    void AddComponent(SceneObject target, XElement element)
    {
        var type = ComponentTypes.Of(element);
        var before = element.ElementsBeforeSelf(element.Name).Count();
        var present = target.Components.ToArray().Where(component => component.GetType() == type).ElementAtOrDefault(before);
        members.Set(present ?? target.Add(type), element, isNew: present is null);
    }
}
