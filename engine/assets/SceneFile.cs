using System.Xml.Linq;

namespace Engine.Content;

/// <summary>A scene as its file describes it; <see cref="Scenes.Load"/> brings it into the world.</summary>
public sealed class SceneFile
{
    readonly ContentFile file;
    readonly XElement root;

    internal SceneFile(ContentFile file, XElement root)
    {
        if (root.Name.LocalName != "Scene") throw new ContentException(root, "A scene file begins with <Scene>.");
        (this.file, this.root) = (file, root);
    }

    public string Name => file.Name;

    /// <summary>Its objects, new and outside the world.</summary>
    public SceneObject[] Make() => Markup.Scene(file, root);
}
