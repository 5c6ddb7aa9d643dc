/*
 * Reports skins and animations that the skeleton meant to show them does not have. Check first
 * takes the Skeleton elements in the templates themselves, then the rows of pieces, whose three
 * resource addresses SkeletonOf follows to a template and on to a skeleton. Missing compares the
 * names, and each mistake goes to the report callback, so one run can find many. Both lookups are
 * cached for as long as the instance lives.
 */
using System.Xml.Linq;
using Engine.Content;
using QmCore.Data;

namespace ContentBuild;

/// <summary>Finds pieces that nobody could see: their skins and animations must be in the skeleton that their template shows.</summary>
sealed class PieceLooks(IEnumerable<Source> templates, IEnumerable<Source> skeletons)
{
    /// <summary>
    /// A name that led nowhere is kept as null, so that the sources aren't searched for it again.
    /// </summary>
    readonly Dictionary<string, XElement?> known = [], figures = [];

    public void Check(List<TableFile> tables, Action<ContentException> report)
    {
        foreach (var template in templates)
            foreach (var shown in template.Xml.DescendantsAndSelf("Skeleton"))
                if (shown.Attribute("skin") is { } skin && Skeleton(shown.Attribute("data")?.Value ?? "") is { } figure && Missing(figure, "Skin", skin.Value) is { } mistake)
                    report(template.Error(skin.Line(), mistake));

        if (tables.Find(static table => table.Kind.Row == typeof(QmPieceInfo)) is not { } pieces) return;
        var groups = tables.Find(static table => table.Kind.Row == typeof(QmAnimationStateGroup));
        foreach (var piece in pieces.Rows.Cast<QmPieceInfo>())
        {
            // Without a table of groups, or a group for this type of piece, there are no
            // animations to check.
            var states = groups?.Rows.Cast<QmAnimationStateGroup>().FirstOrDefault(group => group.Type == piece.ItemType)?.Items ?? [];
            // Resources that share a skeleton yield the same cached element, so Distinct keeps a
            // mistake from being reported up to three times.
            foreach (var skeleton in new[] { piece.LowResource, piece.MiddleResource, piece.HighResource }.Select(SkeletonOf).OfType<XElement>().Distinct())
            {
                // The prefix, when there is one, takes the place of Skin: "Ice_" with an Hp of 3
                // asks for the skin "Ice_3".
                if (piece.SkinPrePath.Length == 0) Find(skeleton, "Skin", piece.Skin, pieces, piece, nameof(piece.Skin));
                else if (!IsPlayed(piece.SkinPrePath)) Find(skeleton, "Skin", piece.SkinPrePath + piece.PropHp.IntValue, pieces, piece, nameof(piece.SkinPrePath));
                foreach (var state in states) Find(skeleton, "Animation", state.Animation, groups!, state, nameof(state.Animation));
            }
        }

        void Find(XElement skeleton, string kind, string name, TableFile table, object row, string column)
        {
            if (Missing(skeleton, kind, name) is { } mistake) report(table.Reader.Error(row, column, mistake));
        }
    }

    static string? Missing(XElement skeleton, string kind, string name)
    {
        var names = skeleton.Elements(kind).Attributes("Name").Select(static known => known.Value).ToList();
        // An empty name asks for nothing and so is never missing.
        return name.Length == 0 || names.Contains(name) ? null
            : $"The skeleton {Path.GetFileNameWithoutExtension(skeleton.BaseUri)} has no {kind} \"{name}\".{Guess.Of(name, names)}";
    }

    XElement? Skeleton(string name) =>
        figures.TryGetValue(name, out var figure) ? figure : figures[name] = skeletons.FirstOrDefault(source => source.Name == name)?.Xml;

    /// <summary>Skins with these names are numbers: the piece shows them by an animation for each.</summary>
    static bool IsPlayed(string prefix) => prefix is "Skin_" or "Rope_";

    /// <summary>The skeleton in a template, or in one that it uses.</summary>
    XElement? SkeletonOf(string address)
    {
        // "a/b/Tree" becomes "Tree"; without a slash LastIndexOf gives -1, and the whole address
        // is the name.
        var name = address[(address.LastIndexOf('/') + 1)..];
        if (known.TryGetValue(name, out var skeleton)) return skeleton;
        var template = templates.FirstOrDefault(source => source.Name == name)?.Xml;
        // The template's own first Skeleton goes before the templates it uses, which are tried in
        // turn until one leads to a skeleton.
        return known[name] = template?.DescendantsAndSelf("Skeleton").Attributes("data").Select(data => Skeleton(data.Value)).FirstOrDefault()
            ?? template?.DescendantsAndSelf("Use").Attributes("template").Select(used => SkeletonOf(used.Value)).FirstOrDefault(static found => found is not null);
    }
}
