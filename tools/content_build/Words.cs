using System.Text.RegularExpressions;
using System.Xml.Linq;
using Engine.Content;
using Engine.Ui;

namespace ContentBuild;

/// <summary>Finds texts that players would read as their keys, such as "Shop_Titel".</summary>
static partial class Words
{
    public const string Connected = "texts/**.txt templates/**.xml lua/**.lua";

    public static void Check(Job job)
    {
        var sources = job.Sources.ToLookup(static source => source.Relative[..source.Relative.IndexOf('/')]);
        var keys = sources["texts"].SelectMany(static text => text.Text.Split('\n')).Select(static line => line.Split(" = ")[0]).Where(static key => Key().IsMatch(key)).ToHashSet();
        var subjects = keys.Select(SubjectOf).ToHashSet();

        foreach (var template in sources["templates"])
            foreach (var content in template.Xml.DescendantsAndSelf(nameof(Text)).Attributes("content"))
                if (Key().IsMatch(content.Value) && !keys.Contains(content.Value)) job.Report(new ContentException(content, Missing(content.Value)));

        // A script has other names like these: only those count that begin as a text does, and none that it keeps as a constant. What another text follows is the beginning of a key.
        foreach (var script in sources["lua"])
            foreach (var (number, line) in script.Text.Split('\n').Index())
                foreach (Match named in InScript().Matches(line))
                {
                    var key = named.Groups[1].Value;
                    if (!subjects.Contains(SubjectOf(key))) continue;
                    var isBeginning = key.EndsWith('_') || named.Groups[2].Success;
                    var isKnown = isBeginning ? keys.Any(known => known.StartsWith(key)) : keys.Contains(key);
                    if (!isKnown) job.Report(script.Error(number + 1, Missing(key)));
                }

        string Missing(string key) => $"texts/en.txt has no \"{key}\", so players would read just that.{Guess.Of(key, keys)}";
    }

    static string SubjectOf(string key) => key[..key.IndexOf('_')];

    [GeneratedRegex(@"^[A-Z][A-Za-z0-9]*_\w+$")]
    private static partial Regex Key();

    [GeneratedRegex(@"(?<!^local [A-Z_]+ = )""([A-Z][A-Za-z0-9]*_\w*)""(\s*\.\.)?")]
    private static partial Regex InScript();
}
