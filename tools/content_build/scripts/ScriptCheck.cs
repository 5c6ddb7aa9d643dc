/*
 * Walks the compiled instructions of a Lua function and reports names that no script, template,
 * sound bank or export offers. Run passes through them once, in order, and hands table writes,
 * method calls and fetched names to the Check methods, which look at neighbouring instructions and
 * registers for constant texts. What is found out only at run time passes without a report. The
 * sets in known must be filled from the scripts beforehand, because one script may use what
 * another sets. Along the way, uses of exports go into known.Calls, from which ScriptPage is
 * written.
 */
using System.Reflection;
using Engine.Content;
using Engine.Drawing;
using Lua;
using Lua.Runtime;
using Vxf;

namespace ContentBuild;

/// <summary>Looks for what a function of a script names and nobody has.</summary>
sealed class ScriptCheck(Source script, Prototype code, Scripts.Known known, Action<ContentException> report)
{
    /// <summary>The functions of "panels" that make one.</summary>
    static readonly string[] panelKinds = ["screen", "dialog", "notice", "cover"];

    /// <summary>The functions of views that take the path of an element first, and the fields of a panel that have such paths.</summary>
    static readonly string[] pathTakers = ["find", "show", "text", "picture", "enable", "glint", "each", "listen", "list"], pathHolders = ["clicks", "messages"];

    /// <summary>The keys of the tables that are being written, by their registers.</summary>
    readonly Dictionary<int, List<(string Key, int At)>> keys = [];

    /// <summary>Also looks at the functions within this one.</summary>
    public void Run()
    {
        for (var i = 0; i < code.Code.Length; i++)
        {
            var step = code.Code[i];
            // Registers are used again for later tables, so a new table starts an empty list;
            // otherwise its keys would join those of the table before it.
            if (step.OpCode == OpCode.NewTable) keys[step.A] = [];
            if (step.OpCode == OpCode.SetTable && code.Constant(step.B) is { } key) CheckField(key, i);
            if (step.OpCode == OpCode.Self && code.Constant(step.C) is { } function) CheckCall(function, i);
            if (step.OpCode is not (OpCode.GetTable or OpCode.GetTabUp) || code.Constant(step.C) is not { } name) continue;
            if (panelKinds.Contains(name)) CheckPanel(i);
            if (step.OpCode == OpCode.GetTabUp) CheckVariable(name, i);
        }
        // Registers count anew in a nested function, so it gets its own ScriptCheck with empty
        // keys, while known and report are shared.
        foreach (var function in code.ChildPrototypes) new ScriptCheck(script, function, known, report).Run();
    }

    /// <summary><c>clicks = { ["Sheet/Buy"] = buy }</c></summary>
    void CheckField(string key, int at)
    {
        var step = code.Code[at];
        // SetTable writes value C under key B into table A. In the example the inner table is
        // filled first, so when "clicks" is set, keys already holds "Sheet/Buy" under register C.
        if (pathHolders.Contains(key) && keys.TryGetValue(step.C, out var paths)) paths.ForEach(path => ExpectElement(path.Key, path.At));
        if (keys.TryGetValue(step.A, out var written)) written.Add((key, at));
        if (key == "picture" && code.Constant(step.C) is { Length: > 0 } picture) script.Refer(typeof(Sprite), picture, code.LineInfo[at]);
        if (key == "sound") Expect("sound", code.Constant(step.C), known.Sounds, at);
    }

    /// <summary><c>self:text("Sheet/Title", "Seeds")</c>: the function, whose it is, and the values.</summary>
    void CheckCall(string function, int at)
    {
        // Strings take calls with a colon as well, hence the look into the string library. What
        // the object is stays unknown, so a member of some table is enough.
        if (!known.Members.Contains(function) && known.Library["string"].Read<LuaTable>()[function].Type == LuaValueType.Nil)
            Report(at, $"No script has a function {function}.{Guess.Of(function, known.Members)}");
        if (!pathTakers.Contains(function)) return;
        var first = code.Code[at].A + 2;
        var end = at + 1;
        // The call that belongs to Self has the same A; calls among the values use higher
        // registers and are passed over. In self:text("Sheet/" .. name, "Seeds") a Concat writes
        // to the first value's register, so "Sheet/" alone must not be checked.
        while (code.Code[end] is var next && !(next.OpCode is OpCode.Call or OpCode.TailCall && next.A == code.Code[at].A))
        {
            if (next.OpCode == OpCode.Concat && next.A == first) return;   // only a part of the path stands here
            end++;
        }
        if (Loaded(at + 1) is not { } path || code.Code[at + 1].A != first) return;
        if (function == "find" && !path.Contains('/')) return;   // texts have a function of that name, too
        ExpectElement(path, at + 1);
        // Two plain texts compile to Self, path, picture, Call: with Self at 10 the Call stands at
        // 13, which is at + 3. A longer distance means a value that is worked out, or more values.
        if (function == "picture" && end == at + 3 && Loaded(at + 2) is { Length: > 0 } picture) script.Refer(typeof(Sprite), picture, code.LineInfo[at + 2]);
    }

    /// <summary><c>panels.dialog { name = "Shop" }</c>: the function, and the table beside it.</summary>
    void CheckPanel(int at)
    {
        var table = code.Code[at].A + 1;
        if (code.Code[at + 1] is not { OpCode: OpCode.NewTable } made || made.A != table) return;
        // Comparing the register leaves out a "name" that belongs to a table nested in this one.
        for (var i = at + 2; i < code.Code.Length && code.Code[i].OpCode != OpCode.Call; i++)
            if (code.Code[i] is { OpCode: OpCode.SetTable } field && field.A == table && code.Constant(field.B) == "name") Expect("panel", code.Constant(field.C), known.Panels, i);
    }

    void CheckVariable(string name, int at)
    {
        if (name == "require") Expect("script", Loaded(at + 1), known.Scripts, at);
        if (LuaExports.IsExport(name))
        {
            if (LuaExports.Find(name) is { } type) CheckExport(type, name, at);
            else Report(at, $"The game has no {name}.{Guess.Of(name, LuaExports.All.Select(static export => export.Name))}");
        }
        else if (code.IsGlobal(code.Code[at].B) && !known.Globals.Contains(name) && known.Library[name].Type == LuaValueType.Nil)
            Report(at, $"Nothing is called {name}.{Guess.Of(name, [.. known.Globals, .. NamesWithin()])}");
    }

    /// <summary><c>TimeControlExport.GetScale(1)</c>: the class, its member, and the values.</summary>
    void CheckExport(Type type, string name, int at)
    {
        if (code.Code[at + 1] is not { OpCode: OpCode.GetTable or OpCode.Self } use || use.B != code.Code[at].A) return;
        var offered = LuaExports.Members(type).Select(static one => one.Name).ToList();
        if (code.Constant(use.C) is not { } member)   // a variable has it: one of the texts beside it
        {
            // Which member the variable picks is open, so each constant text that is also a member
            // counts as called, and the page does not list it as unused.
            foreach (var constant in code.Constants)
                if (constant.TryRead<string>(out var text) && offered.Contains(text)) known.Calls.Add(($"{type.Name}.{text}", script.Relative));
            return;
        }
        // Noted under the name of the class, since ScriptPage looks members up by that.
        known.Calls.Add(($"{type.Name}.{member}", script.Relative));
        if (offered.Contains(member)) CheckValues(type, member, at + 1);
        else Report(at + 1, $"{name} has no {member}.{Guess.Of(member, offered)}");
        if (type == typeof(SoundEngineAudioServiceExport) && member == nameof(SoundEngineAudioServiceExport.Play)) Expect("sound", Loaded(at + 2), known.Sounds, at);
    }

    void CheckValues(Type type, string member, int at)
    {
        var forms = type.GetMember(member).OfType<MethodInfo>().Select(static method => method.GetParameters()).ToList();
        if (forms.Count == 0 || Given(at) is not { } given) return;
        // One fitting overload is enough. With three parameters, one of them with a default, 2 or
        // 3 values fit, but 1 or 4 do not.
        if (forms.Exists(form => given <= form.Length && given >= form.Count(static value => !value.HasDefaultValue))) return;
        Report(at, $"{type.Name}.{member} takes {string.Join(" or ", forms.Select(static form => form.Length).Distinct().Order())} values, and gets {given}.");
    }

    /// <summary>How many values the function gets that is fetched there; null where that is not plain.</summary>
    int? Given(int at)
    {
        // The member lies in this register until its call. Calls in higher registers belong to the
        // values: in f(g(2), 3) the one of g is skipped, and that of f has B = 3, so 2 values. In
        // f(g(2)) B is 0, as the count depends on what g returns, and the result is null.
        var function = code.Code[at].A;
        var call = at + 1;
        while (call < code.Code.Length && (code.Code[call].OpCode is OpCode.Call or OpCode.TailCall ? code.Code[call].A > function : code.Code[call].A != function)) call++;
        return call < code.Code.Length && code.Code[call] is { OpCode: OpCode.Call or OpCode.TailCall, B: > 0 } made && made.A == function ? made.B - 1 : null;
    }

    /// <summary>
    /// LoadK indexes the constants directly by Bx, whereas the operands that Constant reads mark a
    /// constant within the index.
    /// </summary>
    string? Loaded(int at) => code.Code[at] is { OpCode: OpCode.LoadK } load && code.Constants[load.Bx].TryRead<string>(out var text) ? text : null;

    void ExpectElement(string path, int at)
    {
        // Checks that the parts of "Sheet/Buy" exist in some template, not that one lies within
        // the other.
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries)) Expect("element", name, known.Elements, at);
    }

    /// <summary>
    /// A null name is one that the instructions do not show, and is passed over. Names of scripts
    /// compare without regard to case, because their set is built that way; the other sets are
    /// exact.
    /// </summary>
    void Expect(string what, string? name, HashSet<string> names, int at)
    {
        if (name is not null && !names.Contains(name)) Report(at, $"There is no {what} \"{name}\".{Guess.Of(name, names)}");
    }

    void Report(int at, string mistake) => report(script.Error(code.LineInfo[at], mistake));

    IEnumerable<string> NamesWithin() =>
        [.. code.LocalVariables.ToArray().Select(static local => local.Name.ToString()), .. code.UpValues.ToArray().Select(static outer => outer.Name.ToString())];
}
