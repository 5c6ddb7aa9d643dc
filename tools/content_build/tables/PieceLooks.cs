using System.Xml.Linq;
using Engine.Content;
using QmCore.Data;

namespace ContentBuild;

/// <summary>Finds pieces that nobody could see: their skins and animations must be in the skeleton that their template shows.</summary>
sealed class PieceLooks(IEnumerable<Source> templates, IEnumerable<Source> skeletons)
{
    readonly Dictionary<string, XElement?> known = [];

    public void Check(List<TableFile> tables, Action<ContentException> report)
    {
        var groups = tables.Find(static table => table.Kind.Row == typeof(QmAnimationStateGroup));
        foreach (var (_, rows, reader) in tables.Where(static table => table.Kind.Row == typeof(QmPieceInfo)))
            foreach (var piece in rows.Cast<QmPieceInfo>())
            {
                if (SkeletonOf(piece.LowResource) is not { } skeleton) continue;
                var (column, skin) = piece.SkinPrePath.Length > 0 ? (nameof(piece.SkinPrePath), piece.SkinPrePath + piece.PropHp.IntValue) : (nameof(piece.Skin), piece.Skin);
                if (skin.Length > 0 && !IsPlayed(skin)) Find("Skin", skin, reader, piece, column);
                foreach (var state in groups?.Rows.Cast<QmAnimationStateGroup>().Where(group => group.Type == piece.ItemType).SelectMany(static group => group.Items) ?? [])
                    Find("Animation", state.Animation, groups!.Reader, state, nameof(state.Animation));

                void Find(string kind, string name, RowReader reader, object row, string column)
                {
                    var names = skeleton.Elements(kind).Attributes("Name").Select(static known => known.Value).ToList();
                    if (!names.Contains(name)) report(reader.Error(row, column, $"The skeleton {Path.GetFileNameWithoutExtension(skeleton.BaseUri)} has no {kind} \"{name}\".{Guess.Of(name, names)}"));
                }
            }
    }

    /// <summary>Kinds with points show these by an animation for each point.</summary>
    static bool IsPlayed(string skin) => skin.StartsWith("Skin_") || skin.StartsWith("Rope_");

    /// <summary>The skeleton in a template, or in one that it uses.</summary>
    XElement? SkeletonOf(string address)
    {
        var name = address[(address.LastIndexOf('/') + 1)..];
        if (known.TryGetValue(name, out var skeleton)) return skeleton;
        var template = templates.FirstOrDefault(source => source.Name == name)?.Xml.DescendantsAndSelf().ToList() ?? [];
        return known[name] = template.Where(static element => element.Name == "Skeleton").Select(shown => skeletons.FirstOrDefault(source => source.Name == (string?)shown.Attribute("data"))?.Xml)
            .Concat(template.Where(static element => element.Name == "Use").Select(used => SkeletonOf((string)used.Attribute("template")!)))
            .FirstOrDefault(static found => found is not null);
    }
}
