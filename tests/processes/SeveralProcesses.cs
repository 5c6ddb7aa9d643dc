using System.Collections.Concurrent;
using System.Diagnostics;
using System.Reflection;
using Xunit;
using Xunit.Abstractions;
using Xunit.Sdk;

[assembly: TestFramework("Tests.Processes.SeveralProcesses", "Tests")]

namespace Tests.Processes;

/// <summary>Runs tests beside each other in several processes, because the game has one world per process.</summary>
/// <remarks>A few tests stay in the process that was asked for them, and so does all that is debugged. "dotnet test -- xUnit.MaxParallelThreads=2" takes two processes.</remarks>
public sealed class SeveralProcesses(IMessageSink diagnostics) : XunitTestFramework(diagnostics)
{
    /// <summary>So many tests of a class run in one go: few enough that no process is left alone with a long class at the end.</summary>
    const int PartSize = 4;

    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assembly) => new Executor(assembly, SourceInformationProvider, DiagnosticMessageSink);

    sealed class Executor(AssemblyName assembly, ISourceInformationProvider sources, IMessageSink diagnostics) : XunitTestFrameworkExecutor(assembly, sources, diagnostics)
    {
        protected override async void RunTestCases(IEnumerable<IXunitTestCase> tests, IMessageSink sink, ITestFrameworkExecutionOptions options)
        {
            using var run = new Run(TestAssembly, tests, DiagnosticMessageSink, sink, options);
            await run.RunAsync();
        }
    }

    sealed class Run(ITestAssembly assembly, IEnumerable<IXunitTestCase> tests, IMessageSink diagnostics, IMessageSink sink, ITestFrameworkExecutionOptions options)
        : XunitTestAssemblyRunner(assembly, tests, diagnostics, sink, options)
    {
        protected override async Task<RunSummary> RunTestCollectionsAsync(IMessageBus bus, CancellationTokenSource stop)
        {
            var parts = TestCases.GroupBy(static test => test.TestMethod.TestClass.Class.Name).SelectMany(static tests => Spread([.. tests.Chunk(PartSize)])).OrderBy(static part => part.At).Select(static part => part.Tests).ToArray();
            var usual = Environment.ProcessorCount * 3 / 2;   // some always wait for a server
            var processes = Math.Min(parts.Length, ExecutionOptions.MaxParallelThreads() is > 0 and var wanted ? wanted : usual);
            if (processes < 2 || Debugger.IsAttached) return await base.RunTestCollectionsAsync(bus, stop);

            var waiting = new ConcurrentQueue<IXunitTestCase[]>(parts);
            var total = new RunSummary();
            foreach (var part in await Task.WhenAll(Enumerable.Range(0, processes).Select(_ => Task.Run(() => Work(waiting, bus, stop.Token))))) total.Aggregate(part);
            return total;
        }

        /// <summary>Over the whole run, since the parts of a class want the same: when all processes play whole games at once, they need twice the memory.</summary>
        static IEnumerable<(IXunitTestCase[] Tests, double At)> Spread(IXunitTestCase[][] parts) => parts.Select((part, i) => (part, (double)i / parts.Length));

        static RunSummary Work(ConcurrentQueue<IXunitTestCase[]> waiting, IMessageBus bus, CancellationToken stop)
        {
            var total = new RunSummary();
            using var process = new TestProcess(bus, stop);
            while (waiting.TryDequeue(out var tests)) total.Aggregate(process.Run(tests));
            return total;
        }
    }
}
