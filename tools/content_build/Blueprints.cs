using Engine;
using Engine.Content;
using Engine.Drawing;

namespace ContentBuild;

/// <summary>Templates and scenes as the game will make them, with the real components.</summary>
sealed class Blueprints
{
    public static readonly AssetKind Template = AssetKind.Named("template"), Scene = AssetKind.Named("scene");

    readonly Making<SceneObject> templates;
    readonly Func<string, Mesh?>? meshes;

    /// <param name="meshes">Gives the shapes that they show; without, they have none.</param>
    public Blueprints(IReadOnlyList<Source> templates, Func<string, Mesh?>? meshes = null)
    {
        this.templates = new(Template, templates, source => (SceneObject)Template.Build!(Prepare(source), source.Xml));
        this.meshes = meshes;
    }

    public SceneObject MakeTemplate(Source source) => templates.Make(source);

    public SceneObject[] MakeScene(Source source) => ((SceneFile)Scene.Build!(Prepare(source), source.Xml)).Make();

    Source Prepare(Source source)
    {
        (source.Templates, source.Meshes) = (templates.Find, meshes);
        return source;
    }
}
