/*
 * Counts the runtime's allocation events by event and type name for as long as the listener lives,
 * and keeps the counts in Seen.
 */
using System.Diagnostics.Tracing;
namespace Bench;
sealed class Probe : EventListener
{
    public readonly Dictionary<string, long> Seen = [];
    protected override void OnEventSourceCreated(EventSource source)
    {
        if (source.Name == "Microsoft-Windows-DotNETRuntime") EnableEvents(source, EventLevel.Verbose, (EventKeywords)(0x80000000000 | 1));
    }
    protected override void OnEventWritten(EventWrittenEventArgs e)
    {
        if (e.EventName is null || !e.EventName.StartsWith("Alloc") ) return;
        var i = e.PayloadNames!.IndexOf("TypeName");
        var name = e.EventName + " " + e.Payload![i];
        // Events can come from several threads at once, so whoever reads Seen meanwhile has to
        // lock it too.
        lock (Seen) Seen[name] = Seen.GetValueOrDefault(name) + 1;
    }
}
