using System.Reflection;
using System.Text;
using System.Xml.Linq;
using Engine.Content;
using Engine.Drawing;
using Lua;
using Lua.Runtime;
using Lua.Standard;
using Vxf;

namespace ContentBuild;

/// <summary>Finds slips in scripts before the game comes to run them, and writes the page of all that they can call and hear.</summary>
static class Scripts
{
    /// <summary>Besides the scripts, what they name.</summary>
    public const string Connected = "lua/**.lua templates/**.xml sounds/banks/**.xml";

    const string Panels = "templates/panels/", Asked = "checks/scripts.bytes";

    /// <summary>The functions of "panels" that make one.</summary>
    static readonly string[] panelKinds = ["screen", "dialog", "notice", "cover"];

    /// <summary>The functions of views that take the path of an element first, and the fields of a panel that have such paths.</summary>
    static readonly string[] pathTakers = ["find", "show", "text", "picture", "enable", "glint", "each", "listen", "list"], pathHolders = ["clicks", "messages"];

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
        foreach (var (script, code) in read) Check(script, code, known, job.Report);
        job.WriteFile(Asked, []);
        job.Add("data", "checks/assets of scripts", Asked, references: [.. scripts.SelectMany(static script => script.References)]);   // as those of tables

        var game = job.Source.Beside("../game").Location;   // none beside the content of tests
        if (Directory.Exists(game)) job.WriteFile("scripts.md", Encoding.UTF8.GetBytes(ScriptPage.Write(game, known.Calls.ToLookup(static call => call.Member, static call => call.Script))));
    }

    /// <summary>Notes what a script gives itself and others: variables of all scripts, and the members of its tables.</summary>
    static void Learn(Prototype code, Known known)
    {
        foreach (var step in code.Code)
            if (step.OpCode is OpCode.SetTable or OpCode.SetTabUp && Constant(code, step.B) is { } name)
                (step.OpCode == OpCode.SetTabUp && IsGlobal(code, step.A) ? known.Globals : known.Members).Add(name);
        foreach (var function in code.ChildPrototypes) Learn(function, known);
    }

    static bool IsGlobal(Prototype code, int table) => code.UpValues[table].Name.ToString() == "_ENV";

    static string? Constant(Prototype code, int index) => Instruction.IsConstant(index) && code.Constants[Instruction.ConstantIndex(index)].TryRead<string>(out var text) ? text : null;

    /// <summary>
    /// Looks for what a script names and nobody has: scripts that it requires, the game's exports (a global that is named so) and their
    /// members, variables, functions of its own and of other scripts, the templates of its panels with their elements, pictures, and sounds,
    /// where it plays one or has a field "sound".
    /// </summary>
    static void Check(Source script, Prototype code, Known known, Action<ContentException> report)
    {
        var keys = new Dictionary<int, List<(string Key, int At)>>();   // of the tables that are being written, by their registers
        for (var i = 0; i < code.Code.Length; i++)
        {
            var step = code.Code[i];
            if (step.OpCode == OpCode.NewTable) keys[step.A] = [];
            if (step.OpCode == OpCode.SetTable && Constant(step.B) is { } key)
            {
                if (pathHolders.Contains(key) && keys.TryGetValue(step.C, out var paths)) paths.ForEach(path => ExpectElement(path.Key, path.At));
                if (keys.TryGetValue(step.A, out var written)) written.Add((key, i));
                if (key == "picture" && Constant(step.C) is { Length: > 0 } picture) script.Refer(typeof(Sprite), picture, code.LineInfo[i]);
            }
            if (step.OpCode == OpCode.Self && Constant(step.C) is { } function) CheckCall(function, i);
            if (step.OpCode == OpCode.SetTable && Constant(step.B) == "sound") Expect("sound", Constant(step.C), known.Sounds, i);
            if (step.OpCode is OpCode.GetTable or OpCode.GetTabUp && Constant(step.C) is { } kind && panelKinds.Contains(kind)) CheckPanel(i);
            if (step.OpCode != OpCode.GetTabUp || Constant(step.C) is not { } name) continue;
            if (name == "require") Expect("script", Loaded(i + 1), known.Scripts, i);
            if (!LuaExports.IsExport(name))
            {
                if (IsGlobal(code, step.B) && !known.Globals.Contains(name) && known.Library[name].Type == LuaValueType.Nil)
                    report(script.Error(code.LineInfo[i], $"Nothing is called {name}.{Guess.Of(name, [.. known.Globals, .. NamesIn(code)])}"));
                continue;
            }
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
            else if (Given(i + 1) is { } given && type.GetMember(member).OfType<MethodInfo>().Select(static method => method.GetParameters()).ToList() is { Count: > 0 } forms
                && !forms.Exists(form => given <= form.Length && given >= form.Count(static value => !value.HasDefaultValue)))
                report(script.Error(code.LineInfo[i + 1], $"{name}.{member} takes {string.Join(" or ", forms.Select(static form => form.Length).Distinct().Order())} values, and gets {given}."));
            if (type == typeof(SoundEngineAudioServiceExport) && member == nameof(SoundEngineAudioServiceExport.Play)) Expect("sound", Loaded(i + 2), known.Sounds, i);
        }
        foreach (var function in code.ChildPrototypes) Check(script, function, known, report);

        string? Constant(int index) => Scripts.Constant(code, index);

        string? Loaded(int at) => code.Code[at] is { OpCode: OpCode.LoadK } load && code.Constants[load.Bx].TryRead<string>(out var text) ? text : null;

        // How many values the function gets that is fetched there; null where that is not plain.
        int? Given(int at)
        {
            var function = code.Code[at].A;
            var call = at + 1;
            while (call < code.Code.Length && (code.Code[call].OpCode is OpCode.Call or OpCode.TailCall ? code.Code[call].A > function : code.Code[call].A != function)) call++;
            return call < code.Code.Length && code.Code[call] is { OpCode: OpCode.Call or OpCode.TailCall, B: > 0 } made && made.A == function ? made.B - 1 : null;
        }

        void Expect(string what, string? name, HashSet<string> names, int at)
        {
            if (name is not null && !names.Contains(name)) report(script.Error(code.LineInfo[at], $"There is no {what} \"{name}\".{Guess.Of(name, names)}"));
        }

        // self:text("Sheet/Title", "Seeds"): the function, whose it is, and the values
        void CheckCall(string function, int at)
        {
            if (!known.Members.Contains(function) && known.Library["string"].Read<LuaTable>()[function].Type == LuaValueType.Nil)
                report(script.Error(code.LineInfo[at], $"No script has a function {function}.{Guess.Of(function, known.Members)}"));
            if (!pathTakers.Contains(function)) return;
            var first = code.Code[at].A + 2;
            var end = at + 1;
            while (code.Code[end] is var next && !(next.OpCode is OpCode.Call or OpCode.TailCall && next.A == code.Code[at].A))
            {
                if (next.OpCode == OpCode.Concat && next.A == first) return;   // only a part of the path stands here
                end++;
            }
            if (Loaded(at + 1) is not { } path || code.Code[at + 1].A != first) return;
            if (function == "find" && !path.Contains('/')) return;   // texts have a function of that name, too
            ExpectElement(path, at + 1);
            if (function == "picture" && end == at + 3 && Loaded(at + 2) is { Length: > 0 } picture) script.Refer(typeof(Sprite), picture, code.LineInfo[at + 2]);
        }

        void ExpectElement(string path, int at)
        {
            foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries)) Expect("element", name, known.Elements, at);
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

    static IEnumerable<string> NamesIn(Prototype code) =>
        [.. code.LocalVariables.ToArray().Select(static local => local.Name.ToString()), .. code.UpValues.ToArray().Select(static outer => outer.Name.ToString())];

    /// <param name="Elements">The names of all objects in templates.</param>
    sealed record Known(HashSet<string> Scripts, HashSet<string> Panels, HashSet<string> Sounds, HashSet<string> Elements)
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
