using System.Text;
using System.Xml.Linq;
using Lua;
using Lua.Runtime;
using Lua.Standard;

namespace ContentBuild;

/// <summary>Finds slips in scripts before the game comes to run them, and writes the page of all that they can call and hear.</summary>
static class Scripts
{
    /// <summary>Besides the scripts, what they name.</summary>
    public const string Connected = "lua/**.lua templates/**.xml sounds/banks/**.xml";

    const string Panels = "templates/panels/", Asked = "checks/scripts.bytes";

    public static void Run(Job job)
    {
        var sources = job.Sources.ToLookup(static source => source.Relative[..source.Relative.IndexOf('/')]);
        var scripts = sources["lua"].ToList();
        foreach (var twins in scripts.GroupBy(static script => script.Name, StringComparer.OrdinalIgnoreCase))
            foreach (var twin in twins.Skip(1))
                job.Report(twin.Error(0, $"There is another script {twin.Name}: {twins.First().Relative}. \"require\" goes by the name alone, so rename one."));

        var known = new Known(
            scripts.Select(static script => script.Name).ToHashSet(StringComparer.OrdinalIgnoreCase),
            [.. sources["templates"].Select(static template => template.Path).Where(static path => path.StartsWith(Panels)).Select(static path => path[Panels.Length..])],
            [.. sources["sounds"].SelectMany(Tables.EventsOf)],
            [.. sources["templates"].SelectMany(static template => template.Xml.DescendantsAndSelf().Attributes("name").Select(static name => name.Value).Append(template.Name))]);
        var read = new List<(Source Script, Prototype Code)>();
        foreach (var script in scripts)
        {
            try
            {
                read.Add((script, LuaState.Create().Load(script.Text, script.Relative).Proto));
            }
            catch (LuaCompileException mistake)
            {
                job.Report(script.Error(mistake.Position.Line, $"{mistake.MessageWithNearToken}."));
            }
        }
        foreach (var (_, code) in read) Learn(code, known);
        foreach (var (script, code) in read) new ScriptCheck(script, code, known, job.Report).Run();
        job.WriteFile(Asked, []);
        job.Add("data", "checks/assets of scripts", Asked, references: [.. scripts.SelectMany(static script => script.References)]);   // as those of tables

        var game = job.Source.Beside("../game").Location;   // none beside the content of tests
        if (Directory.Exists(game)) job.WriteFile("scripts.md", Encoding.UTF8.GetBytes(ScriptPage.Write(game, known.Calls.ToLookup(static call => call.Member, static call => call.Script))));
    }

    /// <summary>Notes what a script gives itself and others: variables of all scripts, and the members of its tables.</summary>
    static void Learn(Prototype code, Known known)
    {
        foreach (var step in code.Code)
            if (step.OpCode is OpCode.SetTable or OpCode.SetTabUp && code.Constant(step.B) is { } name)
                (step.OpCode == OpCode.SetTabUp && code.IsGlobal(step.A) ? known.Globals : known.Members).Add(name);
        foreach (var function in code.ChildPrototypes) Learn(function, known);
    }

    public static bool IsGlobal(this Prototype code, int table) => code.UpValues[table].Name.ToString() == "_ENV";

    /// <summary>The text that an instruction takes; null where it is none, or is found out only when the script runs.</summary>
    public static string? Constant(this Prototype code, int index) => Instruction.IsConstant(index) && code.Constants[Instruction.ConstantIndex(index)].TryRead<string>(out var text) ? text : null;

    /// <param name="Elements">The names of all objects in templates.</param>
    public sealed record Known(HashSet<string> Scripts, HashSet<string> Panels, HashSet<string> Sounds, HashSet<string> Elements)
    {
        /// <summary>What the language brings.</summary>
        public LuaTable Library { get; } = OpenLibrary();

        /// <summary>The variables of all scripts, and the names of whatever lies in tables.</summary>
        public HashSet<string> Globals { get; } = [];
        public HashSet<string> Members { get; } = [];

        static LuaTable OpenLibrary()
        {
            var state = LuaState.Create();
            state.OpenStandardLibraries();
            return state.Environment;
        }

        /// <summary>Which script calls what of the exports, as the check comes across it.</summary>
        public List<(string Member, string Script)> Calls { get; } = [];
    }
}
