using System.Text;
using Engine.Content;
using Lua;
using Lua.Runtime;
using Vxf;

namespace ContentBuild;

/// <summary>Finds slips in scripts before the game comes to run them, and writes the page of all that they can call and hear.</summary>
static class Scripts
{
    public static void Run(Job job)
    {
        foreach (var twins in job.Sources.GroupBy(static script => script.Name, StringComparer.OrdinalIgnoreCase))
            foreach (var twin in twins.Skip(1))
                job.Report(twin.Error(0, $"There is another script {twin.Name}: {twins.First().Relative}. \"require\" goes by the name alone, so rename one."));

        var names = job.Sources.Select(static script => script.Name).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var script in job.Sources)
        {
            try
            {
                Check(script, LuaState.Create().Load(script.Text, script.Relative).Proto, names, job.Report);
            }
            catch (LuaCompileException mistake)
            {
                job.Report(script.Error(mistake.Position.Line, $"{mistake.MessageWithNearToken}."));
            }
        }
        var code = job.Source.Beside("../game").Location;   // none beside the content of tests
        if (Directory.Exists(code)) job.WriteFile("scripts.md", Encoding.UTF8.GetBytes(ScriptPage.Write(code)));
    }

    /// <summary>Looks for the scripts that a script requires, and for what it takes of the game's exports: a global that is named so, and a member of it.</summary>
    static void Check(Source script, Prototype code, HashSet<string> names, Action<ContentException> report)
    {
        for (var i = 0; i < code.Code.Length; i++)
        {
            if (code.Code[i] is not { OpCode: OpCode.GetTabUp } global || Constant(global.C) is not { } name) continue;
            if (name == "require" && code.Code[i + 1] is { OpCode: OpCode.LoadK } load && code.Constants[load.Bx].TryRead<string>(out var required) && !names.Contains(required))
                report(script.Error(code.LineInfo[i], $"There is no script \"{required}\".{Guess.Of(required, names)}"));
            if (!name.EndsWith("Export")) continue;
            if (LuaExports.Find(name) is not { } type)
            {
                report(script.Error(code.LineInfo[i], $"The game has no {name}.{Guess.Of(name, LuaExports.All.Select(static export => export.Name))}"));
                continue;
            }
            if (code.Code[i + 1] is not { OpCode: OpCode.GetTable or OpCode.Self } use || use.B != global.A || Constant(use.C) is not { } member) continue;
            var offered = LuaExports.Members(type).Select(static known => known.Name).ToList();
            if (!offered.Contains(member)) report(script.Error(code.LineInfo[i + 1], $"{name} has no {member}.{Guess.Of(member, offered)}"));
        }
        foreach (var function in code.ChildPrototypes) Check(script, function, names, report);

        string? Constant(int index) => Instruction.IsConstant(index) && code.Constants[Instruction.ConstantIndex(index)].TryRead<string>(out var text) ? text : null;
    }
}
