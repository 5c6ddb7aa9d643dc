/*
 * Bakes the walking map of a scene and writes it out. Run builds the scene from templates and
 * model recipes, and has Marks check the map. Bake works on finished objects: it fills Columns
 * with the shapes and areas below the roots, and Floors makes the map of them.
 */
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Navigation;

namespace ContentBuild;

/// <summary>Finds out where one can walk in the scenes that have a <see cref="NavSurface"/>.</summary>
static class Grounds
{
    public static void Run(Job job)
    {
        if (!job.Source.Xml.Descendants(nameof(NavSurface)).Any()) return;
        var models = new Making<Mesh>(AssetKind.Named("mesh"), job.Source.In("models"), static model => Models.Make(model));
        var blueprints = new Blueprints(job.Source.In("templates"), models.Find);
        var map = Bake(blueprints.MakeScene(job.Source));
        Marks.Check(job, map);
        job.Write("ground", job.Source.Path, job.Source.Path + ".ground", map.Write());
    }

    public static NavMap Bake(params ReadOnlySpan<SceneObject> roots)
    {
        var (surfaces, areas, shapes) = (new List<NavSurface>(), new List<NavArea>(), new List<MeshRenderer>());
        foreach (var root in roots)
        {
            root.GetAllBelow(surfaces, inactiveToo: true);
            root.GetAllBelow(areas);
            root.GetAllBelow(shapes);
            foreach (var place in root.GetAllBelow<MendedPlace>()) place.Transform.Find("Old")!.Object.GetAllBelow(shapes, inactiveToo: true);   // it stands there first
        }
        // The first surface alone sets the mask and the limits. There must be one, or this throws;
        // Run looks for it beforehand.
        var surface = surfaces[0];
        var columns = new Columns(surface);
        foreach (var shape in shapes)
            if (shape is { Enabled: true, Mesh: not null } && surface.Mask.Has(shape.Object.Layer) && !MovesAlone(shape.Object)) columns.Add(shape.Mesh, shape.Transform.WorldMatrix);
        foreach (var area in areas) columns.Add(area);
        return new Floors(surface, columns).ToMap();
    }

    /// <summary>
    /// What is under an agent or obstacle stays out of the map, which would otherwise keep it where
    /// it stood during the bake.
    /// </summary>
    static bool MovesAlone(SceneObject thing) => thing.GetAbove<NavAgent>() is not null || thing.GetAbove<NavObstacle>() is not null;
}
