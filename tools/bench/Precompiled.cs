/*
 * Runs the published bench three ways with the JIT told to list what it compiles, and adds the
 * listed methods to a profile. Write drives it all: lines that match Compiled are cut into names,
 * Find and TypeNamed turn the names back into reflection objects, Read brings the methods of the
 * old profile, and Save writes the union. Names are looked up in Parts, the assemblies that could
 * be loaded here, and a name that leads nowhere is dropped without a word.
 */
using System.Diagnostics;
using System.Reflection;
using System.Reflection.Emit;
using System.Text.RegularExpressions;

namespace Bench;

/// <summary>Finds out what a published program still compiles on the first ways through the game, and writes it down for the next one, which is made with all of that.</summary>
/// <remarks>
/// The compiler that works beforehand follows calls, and misses what only the runtime calls or only generic virtual methods lead to. It takes
/// a profile, which is an assembly that names methods and never runs. What of it is gone or new costs a little time, nothing else.
/// </remarks>
static partial class Precompiled
{
    public const string Argument = "precompiled";

    /// <summary>
    /// The JIT writes these types by short names that no assembly knows. System.__Canon stands for
    /// whatever class shares the code, and object takes its place.
    /// </summary>
    static readonly Dictionary<string, Type> Plain = new()
    {
        ["System.__Canon"] = typeof(object), ["bool"] = typeof(bool), ["char"] = typeof(char), ["byte"] = typeof(byte), ["ubyte"] = typeof(byte), ["sbyte"] = typeof(sbyte),
        ["short"] = typeof(short), ["ushort"] = typeof(ushort), ["int"] = typeof(int), ["uint"] = typeof(uint), ["long"] = typeof(long), ["ulong"] = typeof(ulong),
        ["float"] = typeof(float), ["double"] = typeof(double), ["nint"] = typeof(nint), ["nuint"] = typeof(nuint),
    };

    static readonly Assembly[] Parts = LoadAll();

    /// <param name="program">The bench as it was published.</param>
    /// <param name="profile">The file to add them to.</param>
    public static void Write(string program, string profile)
    {
        var home = Directory.CreateTempSubdirectory("tansy-precompiled-").FullName;
        var notes = Path.Combine(home, "compiled.txt");
        foreach (string[] way in (string[][])[[LogIn.PlayOnce, home, "calm"], [LogIn.PlayOnce, home, "hasty"], ["hitches"]])
        {
            // All ways get the same notes file, so it is read once, after the last of them.
            var start = new ProcessStartInfo(program, way) { RedirectStandardOutput = true, Environment = { ["DOTNET_JitStdOutFile"] = notes, ["DOTNET_JitDisasmSummary"] = "1" } };
            using var process = Process.Start(start)!;
            // Drains the pipe, which could otherwise fill and stall the program, and waits until
            // the program closes its output.
            process.StandardOutput.ReadToEnd();
        }
        // A method can be listed by more than one run; the full name with its parameters decides
        // what counts as the same.
        var lines = File.ReadLines(notes).Select(static line => Compiled().Match(line)).Where(static found => found.Success).DistinctBy(static found => found.Groups["what"].Value).ToList();
        var known = File.Exists(profile) ? Read(profile) : [];
        // Known methods stay even if these runs didn't list them: a program made with the profile
        // has them ready and needn't compile them again.
        var methods = lines.SelectMany(static found => Find(found.Groups["type"].Value, found.Groups["name"].Value, found.Groups["own"].Value, found.Groups["takes"].Value)).Union(known).ToList();
        Save(methods, profile);
        Console.WriteLine($"{lines.Count} methods were compiled while the game ran. {profile} names {methods.Count}, {methods.Count - known.Count} more than before");
        Directory.Delete(home, recursive: true);
    }

    /// <summary>
    /// From "JIT compiled Some.Box`1[int]:Put[long](int,long) [Tier0" it takes the type
    /// Some.Box`1[int], the name Put, its own argument long and the parameters int,long. Lines of
    /// Tier1 don't match, because a method that was compiled beforehand can turn up there too once
    /// it is used often.
    /// </summary>
    [GeneratedRegex(@"JIT compiled (?<what>(?<type>[^:]+(?:\[.*?\])?):(?<name>[^(\[]+|<[^(]+?)(?:\[(?<own>.*?)\])?\((?<takes>.*?)\)) \[(?:Tier0|Tier-0|Instrumented)")]
    private static partial Regex Compiled();

    static Assembly[] LoadAll()
    {
        // The bench's own folder, the runtime's and that of ASP.NET Core. TypeNamed takes the
        // first match in this order.
        var folders = new[] { AppContext.BaseDirectory, Path.GetDirectoryName(typeof(object).Assembly.Location)!, Path.GetDirectoryName(typeof(Microsoft.AspNetCore.Http.HttpContext).Assembly.Location)! };
        return [.. folders.SelectMany(static folder => Directory.GetFiles(folder, "*.dll")).Select(TryLoad).OfType<Assembly>()];
    }

    static Assembly? TryLoad(string file)
    {
        try
        {
            // Loads by name and not by path, so that a type found here is the same one that the
            // running bench uses.
            return Assembly.Load(Path.GetFileNameWithoutExtension(file));
        }
        catch (Exception failure) when (failure is BadImageFormatException or IOException)
        {
            return null;   // written in another language
        }
    }

    static IEnumerable<MethodBase> Find(string type, string name, string own, string takes)
    {
        const BindingFlags all = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        if (TypeNamed(type) is not { } owner) yield break;
        var (ownTypes, count) = (Split(own).Select(TypeNamed).ToArray(), Split(takes).Count);
        if (ownTypes.Contains(null)) yield break;
        // Overloads are told apart by the number of parameters alone, so each one with that number
        // is taken. GetMembers brings constructors too, under the names .ctor and .cctor.
        foreach (var method in owner.GetMembers(all).OfType<MethodBase>().Where(method => method.Name == name && method.GetParameters().Length == count))
        {
            if (!method.IsGenericMethodDefinition && ownTypes.Length == 0) yield return method;
            else if (method is MethodInfo { IsGenericMethodDefinition: true } open && open.GetGenericArguments().Length == ownTypes.Length && TryMake(() => open.MakeGenericMethod(ownTypes!)) is { } made) yield return made;
        }
    }

    static Type? TypeNamed(string name)
    {
        if (Plain.TryGetValue(name, out var plain)) return plain;
        if (name.EndsWith("[]")) return TypeNamed(name[..^2])?.MakeArrayType();
        // In "Some.Map`2[int,Some.Item[]]" the first bracket ends the open name, Some.Map`2. Split
        // parts the rest into int and Some.Item[], and each comes back through this method.
        var bracket = name.IndexOf('[');
        var open = bracket < 0 ? name : name[..bracket];
        if (Parts.Select(part => part.GetType(open)).FirstOrDefault(static found => found is not null) is not { } found) return null;
        // An open generic type is given up, since its methods can be named only for certain
        // arguments.
        if (bracket < 0) return found.IsGenericTypeDefinition ? null : found;
        var arguments = Split(name[(bracket + 1)..^1]).Select(TypeNamed).ToArray();
        return arguments.Contains(null) || arguments.Length != found.GetGenericArguments().Length ? null : TryMake(() => found.MakeGenericType(arguments!));
    }

    /// <summary>What is shared by all classes can't always stand for one of them.</summary>
    static T? TryMake<T>(Func<T?> make) where T : class
    {
        try
        {
            return make();
        }
        catch (Exception failure) when (failure is ArgumentException or TypeLoadException or NotSupportedException or MissingMemberException or IOException)
        {
            // Null means that it can't be made: object in place of a class may break a constraint,
            // and a token from an old profile may name a method, type or assembly that is gone.
            return null;
        }
    }

    /// <summary>The parts of a list that may hold lists.</summary>
    static List<string> Split(string list)
    {
        var (parts, start, depth) = (new List<string>(), 0, 0);
        // Goes one step past the end, so that the last part is closed without a comma.
        // "int,A`1[long,bool]" gives int and A`1[long,bool], as the inner comma lies at depth 1;
        // an empty list gives no parts.
        for (var i = 0; i <= list.Length; i++)
        {
            if (i < list.Length && list[i] is '[') depth++;
            else if (i < list.Length && list[i] is ']') depth--;
            else if ((i == list.Length || list[i] is ',') && depth == 0)
            {
                if (i > start) parts.Add(list[start..i]);
                start = i + 1;
            }
        }
        return parts;
    }

    /// <summary>What a profile names and the program still has.</summary>
    static List<MethodBase> Read(string file)
    {
        const byte token = 0xD0;   // ldtoken; its method follows in four bytes
        // Loaded from bytes, so the file isn't held open and Save can write over it.
        var module = Assembly.Load(File.ReadAllBytes(file)).ManifestModule;
        var found = new List<MethodBase>();
        foreach (var group in module.GetMethods().Where(static method => method.Name != "AssemblyDictionary"))
        {
            var code = group.GetMethodBody()!.GetILAsByteArray()!;
            // An entry is six bytes, ldtoken with its four and a pop, and the closing ret ends the
            // loop. With two methods the tokens start at 1 and 7, and ret is at 12.
            for (var i = 0; code[i] == token; i += 6)
                if (TryMake(() => module.ResolveMethod(BitConverter.ToInt32(code, i + 1))) is { } method) found.Add(method);
        }
        return found;
    }

    /// <summary>The form that the compiler reads: "AssemblyDictionary" names groups by all assemblies that their methods mention, and each group names its methods.</summary>
    static void Save(List<MethodBase> methods, string file)
    {
        var made = new PersistedAssemblyBuilder(new AssemblyName(Path.GetFileNameWithoutExtension(file)), typeof(object).Assembly);
        var module = made.DefineDynamicModule("Profile");
        var groups = module.DefineGlobalMethod("AssemblyDictionary", MethodAttributes.Public | MethodAttributes.Static, typeof(void), []).GetILGenerator();
        var number = 0;
        foreach (var group in methods.GroupBy(AssembliesOf))
        {
            var listed = module.DefineGlobalMethod($"Group{number++}", MethodAttributes.Public | MethodAttributes.Static, typeof(void), []);
            var names = listed.GetILGenerator();
            foreach (var method in group)
            {
                // A constructor goes in by its token, which gives the same bytes as a method's
                // entry, so Read needs no second case.
                if (method is MethodInfo plain) names.Emit(OpCodes.Ldtoken, plain);
                else names.Emit(OpCodes.Ldtoken, module.GetMethodMetadataToken((ConstructorInfo)method));
                names.Emit(OpCodes.Pop);
            }
            names.Emit(OpCodes.Ret);
            groups.Emit(OpCodes.Ldstr, group.Key);
            groups.Emit(OpCodes.Ldtoken, listed);
            groups.Emit(OpCodes.Pop);
        }
        groups.Emit(OpCodes.Ret);
        // Global methods have to be completed after their last instruction and before the assembly
        // is saved.
        module.CreateGlobalFunctions();
        made.Save(file);
    }

    static string AssembliesOf(MethodBase method)
    {
        var names = new List<string>();
        // The declaring type comes first, then its arguments, then those of the method. For a
        // method of List<Leaf>, with Leaf in an assembly Plants, the key is
        // "System.Private.CoreLib;Plants".
        Add(method.DeclaringType!);
        if (method.IsGenericMethod) Array.ForEach(method.GetGenericArguments(), Add);
        return string.Join(';', names.Distinct());

        void Add(Type type)
        {
            names.Add(type.Assembly.GetName().Name!);
            Array.ForEach(type.GetGenericArguments(), Add);
        }
    }
}
