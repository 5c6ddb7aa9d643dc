using System.Text;
using Engine.Content;
using Lua;
using Lua.Runtime;
using Vxf;

namespace ContentBuild;

/// <summary>Finds slips in scripts before the game comes to run them, and writes the page of all that they can call and hear.</summary>
static class Scripts
{
    /// <summary>Besides the scripts, what they name.</summary>
    public const string Connected = "lua/**.lua templates/panels/**.xml sounds/banks/**.xml";

    /// <summary>The functions of "panels" that make one.</summary>
    static readonly string[] panelKinds = ["screen", "dialog", "notice", "cover"];

    public static void Run(Job job)
    {
        var sources = job.Sources.ToLookup(static source => source.Relative[..source.Relative.IndexOf('/')]);
        var scripts = sources["lua"].ToList();
        foreach (var twins in scripts.GroupBy(static script => script.Name, StringComparer.OrdinalIgnoreCase))
            foreach (var twin in twins.Skip(1))
                job.Report(twin.Error(0, $"There is another script {twin.Name}: {twins.First().Relative}. \"require\" goes by the name alone, so rename one."));

        var known = new Known(
            scripts.Select(static script => script.Name).ToHashSet(StringComparer.OrdinalIgnoreCase),
            [.. sources["templates"].Select(static panel => panel.Path["templates/panels/".Length..])],
            [.. sources["sounds"].SelectMany(Tables.EventsOf)]);
        foreach (var script in scripts)
        {
            try
            {
                Check(script, LuaState.Create().Load(script.Text, script.Relative).Proto, known, job.Report);
            }
            catch (LuaCompileException mistake)
            {
                job.Report(script.Error(mistake.Position.Line, $"{mistake.MessageWithNearToken}."));
            }
        }
        var code = job.Source.Beside("../game").Location;   // none beside the content of tests
        if (Directory.Exists(code)) job.WriteFile("scripts.md", Encoding.UTF8.GetBytes(ScriptPage.Write(code, known.Calls.ToLookup(static call => call.Member, static call => call.Script))));
    }

    /// <summary>
    /// Looks for what a script names and nobody has: scripts that it requires, the game's exports (a global that is named so) and their
    /// members, the templates of its panels, and sounds, where it plays one or has a field "sound".
    /// </summary>
    static void Check(Source script, Prototype code, Known known, Action<ContentException> report)
    {
        for (var i = 0; i < code.Code.Length; i++)
        {
            var step = code.Code[i];
            if (step.OpCode == OpCode.SetTable && Constant(step.B) == "sound") Expect("sound", Constant(step.C), known.Sounds, i);
            if (step.OpCode is OpCode.GetTable or OpCode.GetTabUp && Constant(step.C) is { } kind && panelKinds.Contains(kind)) CheckPanel(i);
            if (step.OpCode != OpCode.GetTabUp || Constant(step.C) is not { } name) continue;
            if (name == "require") Expect("script", Loaded(i + 1), known.Scripts, i);
            if (!LuaExports.IsExport(name)) continue;
            if (LuaExports.Find(name) is not { } type)
            {
                report(script.Error(code.LineInfo[i], $"The game has no {name}.{Guess.Of(name, LuaExports.All.Select(static export => export.Name))}"));
                continue;
            }
            if (code.Code[i + 1] is not { OpCode: OpCode.GetTable or OpCode.Self } use || use.B != step.A) continue;
            var offered = LuaExports.Members(type).Select(static known => known.Name).ToList();
            if (Constant(use.C) is not { } member)   // a variable has it: one of the texts beside it
            {
                foreach (var constant in code.Constants)
                    if (constant.TryRead<string>(out var text) && offered.Contains(text)) known.Calls.Add(($"{type.Name}.{text}", script.Relative));
                continue;
            }
            known.Calls.Add(($"{type.Name}.{member}", script.Relative));
            if (!offered.Contains(member)) report(script.Error(code.LineInfo[i + 1], $"{name} has no {member}.{Guess.Of(member, offered)}"));
            if (type == typeof(SoundEngineAudioServiceExport) && member == nameof(SoundEngineAudioServiceExport.Play)) Expect("sound", Loaded(i + 2), known.Sounds, i);
        }
        foreach (var function in code.ChildPrototypes) Check(script, function, known, report);

        string? Constant(int index) => Instruction.IsConstant(index) && code.Constants[Instruction.ConstantIndex(index)].TryRead<string>(out var text) ? text : null;

        string? Loaded(int at) => code.Code[at] is { OpCode: OpCode.LoadK } load && code.Constants[load.Bx].TryRead<string>(out var text) ? text : null;

        void Expect(string what, string? name, HashSet<string> names, int at)
        {
            if (name is not null && !names.Contains(name)) report(script.Error(code.LineInfo[at], $"There is no {what} \"{name}\".{Guess.Of(name, names)}"));
        }

        // panels.dialog { name = "Shop" }: the function, and the table beside it
        void CheckPanel(int at)
        {
            var table = code.Code[at].A + 1;
            if (code.Code[at + 1] is not { OpCode: OpCode.NewTable } made || made.A != table) return;
            for (var i = at + 2; i < code.Code.Length && code.Code[i].OpCode != OpCode.Call; i++)
                if (code.Code[i] is { OpCode: OpCode.SetTable } field && field.A == table && Constant(field.B) == "name") Expect("panel", Constant(field.C), known.Panels, i);
        }
    }

    sealed record Known(HashSet<string> Scripts, HashSet<string> Panels, HashSet<string> Sounds)
    {
        /// <summary>Which script calls what of the exports, as the check comes across it.</summary>
        public List<(string Member, string Script)> Calls { get; } = [];
    }
}
