using System.Reflection;
using Engine.Content;
using Engine.Sound;
using QmCore.Data;

namespace ContentBuild;

/// <summary>Finds components in gardens, furniture and scenes of the story that name rows which do not exist. Their members are marked as the columns of tables are.</summary>
static class ComponentRows
{
    /// <param name="sources">The files of templates, scenes and sounds, by their folder.</param>
    public static void Check(List<TableFile> tables, ILookup<string, Source> sources, Action<ContentException> report)
    {
        var keys = References.KeysOf(tables);
        if (sources["sounds"].Any()) keys[typeof(SoundEvent)] = [.. sources["sounds"].SelectMany(Tables.EventsOf)];

        var members =
        (
            from type in ComponentTypes.All
            from member in type.GetMembers(BindingFlags.Instance | BindingFlags.Public)
            from names in member.GetCustomAttributes<RowOfAttribute>()
            where keys.ContainsKey(names.Row)   // content that a test makes up does without some tables
            select (Component: type.Name, member.Name, Names: names)
        ).ToLookup(static member => member.Component);
        foreach (var element in sources["templates"].Concat(sources["scenes"]).SelectMany(static source => source.Xml.DescendantsAndSelf()))
            foreach (var (_, name, names) in members[element.Name.LocalName])
                if (element.Given(name) is { } given)
                    foreach (var key in References.Keys(given.Value, names.Separator))
                        if (References.Missing(keys, names.Row, key, given.Name.LocalName) is { } mistake) report(new ContentException(given, mistake));
    }
}
