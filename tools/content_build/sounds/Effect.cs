using System.Xml.Linq;
using Engine;
using Engine.Content;

namespace ContentBuild;

/// <summary>A short sound. A file holds many, each with its players: <c>Sounds</c>, <c>Sound</c>, <c>Play</c>.</summary>
sealed class Effect : Recording
{
    const int Rate = 48000;

    [Authored(Required = true)] public string Name = "";

    /// <summary>Seconds of a step in the notes.</summary>
    [Authored] public float Step = 0.1f;

    /// <summary>Makes several of one recipe, each so many semitones up: "Match" becomes "Match1", "Match2" ...</summary>
    [Authored] public float[] Row = [];

    public static void Run(Job job)
    {
        var band = new Band(job.Source);
        foreach (var element in job.Source.Xml.Elements())
        {
            try
            {
                var effect = new Effect();
                new MemberMarkup(job.Source).SetAttributes(effect, element);
                effect.Record(job, element, band);
            }
            catch (ContentException mistake)
            {
                job.Report(mistake);
            }
        }
    }

    void Record(Job job, XElement element, Band band)
    {
        var seconds = 0f;
        var players = element.Elements().Select(inner =>
        {
            var player = band.Read<Soloist>(inner);
            var notation = new Notation(inner, player.Notes, 0, player.LowestPitch(inner), static _ => null);
            player.Score.AddRange(notation.Read().Select(note => note with { Start = player.At + note.Start * Step, Length = note.Length * Step }));
            seconds = Math.Max(seconds, player.At + notation.Steps * Step);
            return player;
        }).ToArray();

        var path = $"{job.Source.Path}/{Name}";
        if (Row.Length == 0) Write(job, path, players, seconds, Rate);
        for (var i = 0; i < Row.Length; i++) Write(job, path + (i + 1), players, seconds, Rate, Row[i]);
    }
}

/// <summary>A player in a short sound.</summary>
sealed class Soloist : Player
{
    [Authored] public string Notes = "x";

    /// <summary>Seconds before the first note.</summary>
    [Authored] public float At;

    public Soloist() => Loose = 0;   // what answers a touch answers at once
}
