using System.Text;
using Engine.Content;

namespace ContentBuild;

/// <summary>Makes every template and scene as the game will, so that each mistake shows here.</summary>
/// <remarks>They are checked together since templates hold one another.</remarks>
static class MarkupCheck
{
    public static void Run(Job job)
    {
        var blueprints = new Blueprints([.. job.Sources.Where(static source => !IsScene(source))]);
        foreach (var source in job.Sources)
        {
            try
            {
                if (IsScene(source)) blueprints.MakeScene(source);
                else blueprints.MakeTemplate(source);
            }
            catch (ContentException mistake)
            {
                job.Report(mistake);
            }
            var kind = IsScene(source) ? Blueprints.Scene : Blueprints.Template;
            job.Write(kind.Name, source.Path, source.Relative, Encoding.UTF8.GetBytes(source.Text), references: source.References);
        }
    }

    static bool IsScene(Source source) => source.Relative.StartsWith("scenes/");
}
