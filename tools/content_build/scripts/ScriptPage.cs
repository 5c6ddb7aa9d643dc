/*
 * Puts together the text of the scripts' reference page from the game's source files, the XML
 * comments beside the assembly of LuaExports, and the calls that ScriptCheck noted, so the checks
 * have to run first. Write reads the files once and lets SentBy find the messages in them by
 * pattern. It then goes through the exports twice, for members that scripts call and for those
 * that none does, and ends with the events that Unused finds. Comment, Form and Kind turn
 * reflected members into words for writers of scripts.
 */
using System.Numerics;
using System.Reflection;
using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Lua;
using Vxf;

namespace ContentBuild;

/// <summary>Writes the page of all that scripts can hear of and call, out of the game's code and its comments.</summary>
static partial class ScriptPage
{
    /// <param name="code">The folder of the game's code.</param>
    /// <param name="calls">The scripts that use a member: "UIWindowExport.BindEvent".</param>
    public static string Write(string code, ILookup<string, string> calls)
    {
        var page = new StringBuilder("""
            # What scripts hear of and what they can call
            The build writes this page out of the game's code and its comments. Behind each call stand the scripts that make it and the file that has it, unless one file has the whole class; what nobody uses yet follows at the end.

            ## Events and messages
            With their values, and the file that sends them. A panel asks for its elements' messages by name; `events.on` hears of all others.

            """);
        // The texts are kept because they are searched again for classes, members and unused
        // events. Forward slashes make the places alike on all systems, and Unused relies on them.
        List<(string Place, string Text)> texts = [.. Directory.GetFiles(code, "*.cs", SearchOption.AllDirectories)
            .Select(file => ("game/" + Path.GetRelativePath(code, file).Replace('\\', '/'), File.ReadAllText(file)))];
        // A message sent twice from one file with the same values gives the same line, and
        // Distinct keeps one. Ordinal order keeps the page independent of culture and of the order
        // in which files are found.
        page.AppendJoin("", texts.SelectMany(static file => SentBy(file.Text, file.Place)).Distinct().Order(StringComparer.Ordinal));

        // The XML file must lie beside the assembly under the same name, or Load throws. Its
        // member names are the keys that Id builds.
        var comments = XElement.Load(Path.ChangeExtension(typeof(LuaExports).Assembly.Location, "xml"))
            .Descendants("member").ToDictionary(static member => (string)member.Attribute("name")!);
        var exports = LuaExports.All.OrderBy(static type => type.Name, StringComparer.Ordinal).ToList();
        foreach (var export in exports) Describe(export, "##", isCalled: true);
        page.Append("\n## What no script calls\n");
        foreach (var export in exports) Describe(export, "###", isCalled: false);
        page.Append($"\n## Events that stand only in their definition\n{string.Join(", ", Unused(texts).Order(StringComparer.Ordinal))}\n");
        return page.ToString();

        void Describe(Type export, string heading, bool isCalled)
        {
            // Accessors of properties are methods with special names and would repeat the
            // property. Overloads share one key in calls, so they land in the same half of the
            // page.
            var members = LuaExports.Members(export).Where(member => member is not MethodBase { IsSpecialName: true } && calls.Contains($"{export.Name}.{member.Name}") == isCalled)
                .OrderBy(static member => member.Name, StringComparer.Ordinal).ToList();
            // Leaves out the heading, too, when a class has nothing for this half.
            if (members.Count == 0) return;
            // A partial class may stand in several files. With one file, its place goes beside the
            // class; with more, it goes behind the members.
            var files = texts.FindAll(file => Regex.IsMatch(file.Text, $@"\bclass {export.Name}\b"));
            page.Append($"\n{heading} {export.Name}\n{$"{Comment(comments, export)} {(files is [var only] ? only.Place : "")}".Trim()}\n");
            foreach (var member in members)
            {
                // When no file matches, Find gives a default tuple, whose Place is null, and the
                // line ends without a place.
                var place = files.Count > 1 ? files.Find(file => Regex.IsMatch(file.Text, $@"\bpublic .*\b{member.Name}\b")).Place : null;
                page.Append($"- `{Form(member)}` {Comment(comments, member)}{(isCalled ? $" ({Usage.Of(calls[$"{export.Name}.{member.Name}"])})" : "")}{(place is null ? "" : " " + place)}\n");
            }
        }
    }

    /// <summary>The calls in a file that tell the scripts something. Their text names the values, which the compiled game does not.</summary>
    static IEnumerable<string> SentBy(string text, string place) =>
        from call in Call().Matches(text)
        let given = Blanks().Replace(call.Groups[1].Value, " ")
        let names = Name().Matches(given)
        where names.Count > 0
        let values = given[(names[^1].Index + names[^1].Length)..].TrimStart(',', ' ')
        from name in names
        let constant = typeof(LuaEventDefine).GetField(name.Value) ?? typeof(GameEventDefine).GetField(name.Value)
        select $"- `{constant?.GetRawConstantValue() ?? name.Value.Trim('"')}({values})` {place}\n";

    /// <summary>
    /// An event counts as used when a file other than its definition contains its name or its
    /// quoted value. This is a search of plain text, so a mention in a comment counts as well.
    /// </summary>
    static IEnumerable<string> Unused(List<(string Place, string Text)> texts) =>
        from definition in (Type[])[typeof(LuaEventDefine), typeof(GameEventDefine)]
        from name in definition.GetFields()
        where !texts.Exists(file => !file.Place.EndsWith($"/{definition.Name}.cs") && (file.Text.Contains(name.Name) || file.Text.Contains($"\"{name.GetRawConstantValue()}\"")))
        select $"`{definition.Name}.{name.Name}`";

    static string Comment(Dictionary<string, XElement> comments, MemberInfo member)
    {
        if (!comments.TryGetValue(Id(member), out var comment)) return "";
        // Follows an inherited comment for one step, and keeps the member's own where the target
        // is not in the file.
        if ((string?)comment.Element("inheritdoc")?.Attribute("cref") is { } other) comment = comments.GetValueOrDefault(other, comment);
        return string.Join(' ', comment.Elements().Select(static part => part.Name == "param" ? $"{part.Attribute("name")!.Value}: {Plain(part)}" : Plain(part)));
    }

    /// <summary>
    /// A reference in a comment shrinks to its last name: "M:Game.Shop.Open(System.Int32)" becomes
    /// "Open". The bracket is cut first, because the types within it have dots, too.
    /// </summary>
    static string Plain(XElement comment) => Blanks().Replace(string.Concat(comment.Nodes().Select(static node =>
        node is XElement { FirstAttribute.Value: var name } ? name.Split('(')[0].Split('.', ':')[^1] : node is XText text ? text.Value : "")), " ").Trim();

    /// <summary>
    /// A nested type is written with its choices and has to be an enum, since GetNames throws for
    /// others.
    /// </summary>
    static string Form(MemberInfo member) => member switch
    {
        MethodInfo method => $"{method.Name}({string.Join(", ", method.GetParameters().Select(static value => $"{value.Name}: {Kind(value.ParameterType)}"))})"
            + (method.ReturnType == typeof(void) ? "" : " -> " + Kind(method.ReturnType)),
        FieldInfo { IsLiteral: true } constant => $"{constant.Name} = {constant.GetRawConstantValue()}",
        Type choice => $"{choice.Name}.{string.Join(" | ", Enum.GetNames(choice))}",
        _ => member.Name,
    };

    /// <summary>What a value of the type is in a script.</summary>
    static string Kind(Type type) =>
        type == typeof(bool) ? "boolean"
        : type == typeof(string) || type == typeof(byte[]) ? "string"
        : type.IsPrimitive || type.IsEnum ? "number"
        : type == typeof(LuaFunction) ? "function"
        : type == typeof(Vector2) ? "{x, y}"
        : type == typeof(Vector3) ? "{x, y, z}"
        : type == typeof(LuaTable) || type.IsArray || type.IsGenericType ? "table"
        : type.Name;

    /// <summary>The name under which the compiler files the comment of a member, or of the generic class that it comes from.</summary>
    static string Id(MemberInfo member) => (member is PropertyInfo ? member : member.Module.ResolveMember(member.MetadataToken)) switch
    {
        Type type => $"T:{type.FullName}",
        MethodInfo method when method.GetParameters() is { Length: > 0 } values =>
            $"M:{method.DeclaringType!.FullName}.{method.Name}({string.Join(',', values.Select(static value => value.ParameterType.FullName))})",
        MethodInfo method => $"M:{method.DeclaringType!.FullName}.{method.Name}",
        var other => $"{(other is PropertyInfo ? 'P' : 'F')}:{other!.DeclaringType!.FullName}.{other.Name}",
    };

    /// <summary>With all up to the bracket that closes it.</summary>
    [GeneratedRegex(@"(?<!EventService\.)\b(?:FireEvent|SendPanelMessage|TellScripts|Tell)\(((?>[^()]+|(?<open>\()|(?<-open>\)))*(?(open)(?!)))\)")]
    private static partial Regex Call();

    /// <summary>
    /// Finds events as quoted words, as fields of LuaEventDefine, or as words of four or more
    /// capitals and underscores. SentBy takes what follows the last match as the values, so
    /// Tell(open ? "Opened" : "Closed", id) gives both Opened(id) and Closed(id). A quote right
    /// after a square bracket is an index and does not count.
    /// </summary>
    [GeneratedRegex(@"(?<!\[)""(?!OnPanelMessage)\w+""|(?<=LuaEventDefine\.)\w+|\b[A-Z][A-Z_]{3,}\b")] private static partial Regex Name();
    /// <summary>
    /// Calls and comments may run over several lines; squeezing the blanks keeps each entry of the
    /// page on one.
    /// </summary>
    [GeneratedRegex(@"\s+")] private static partial Regex Blanks();
}
