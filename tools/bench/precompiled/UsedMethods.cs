using System.Diagnostics.Tracing;
using System.Reflection;

namespace Bench;

/// <summary>Notes every method that this process begins to use, whether it was compiled beforehand or not.</summary>
sealed class UsedMethods : EventListener
{
    /// <summary>A variable of the environment: the file to write them to.</summary>
    public const string Variable = "TANSY_USED_METHODS";

    const EventKeywords Compiled = (EventKeywords)0x10, FoundCompiled = (EventKeywords)0x20_0000_0000;

    const int MethodLoad = 143, EntryPointFound = 159;

    readonly HashSet<nint> handles = [];

    public static void NoteIfWanted()
    {
        if (Environment.GetEnvironmentVariable(Variable) is not { } file) return;
        var used = new UsedMethods();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => used.Write(file);
    }

    protected override void OnEventSourceCreated(EventSource source)
    {
        if (source.Name == "Microsoft-Windows-DotNETRuntime") EnableEvents(source, EventLevel.Verbose, Compiled | FoundCompiled);
    }

    protected override void OnEventWritten(EventWrittenEventArgs happened)
    {
        if (happened.EventId is not (MethodLoad or EntryPointFound)) return;
        lock (handles) handles.Add((nint)(ulong)happened.Payload![0]!);
    }

    void Write(string file)
    {
        Thread.Sleep(500);   // The runtime tells of them a little later.
        lock (handles) File.AppendAllLines(file, handles.Select(Find).OfType<MethodBase>().Where(static method => method.DeclaringType is not null).Select(NamedMethod.Write));
    }

    /// <summary>.NET only gives out methods of plain classes by their handles, and methods of "List&lt;int&gt;" only to those who know that they are of one.</summary>
    static MethodBase? Find(nint handle)
    {
        const BindingFlags hidden = BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;
        var known = typeof(RuntimeMethodHandle).GetMethod("GetMethodInfo", hidden)!.Invoke(RuntimeMethodHandle.FromIntPtr(handle), null);
        return (MethodBase?)typeof(object).GetType().GetMethod("GetMethodBase", hidden, [known!.GetType().GetInterfaces()[0]])!.Invoke(null, [known]);
    }
}
