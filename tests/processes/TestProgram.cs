using Core;
using Xunit.Abstractions;
using Xunit.Sdk;

namespace Tests.Processes;

/// <summary>The program of a <see cref="TestProcess"/>: reads tests, a class a line, runs them and tells how they go.</summary>
static class TestProgram
{
    /// <summary>Above it, what the last tests have left is given back at once: the processes share the memory of one computer.</summary>
    const int MemoryKept = 120 << 20;

    /// <summary>Where tests may leave things: others run beside this process.</summary>
    public static string Folder { get; private set; } = AppContext.BaseDirectory;

    static async Task Main(string[] arguments)
    {
        Folder = arguments[0];
        Platform.Instance.DataRoot = Path.Combine(Folder, "data") + "/";   // settings of one test are not for those beside it
        using var teller = new Teller(Console.OpenStandardOutput());
        Console.SetOut(TextWriter.Null);
        while (Console.ReadLine() is { } line)
        {
            var tests = line.Split('\t').Select(Read).ToArray();
            var quiet = new NullMessageSink();
            using var stop = new CancellationTokenSource();
            await new XunitTestCollectionRunner(tests[0].TestMethod.TestClass.TestCollection, tests, quiet, teller, new DefaultTestCaseOrderer(quiet), new ExceptionAggregator(), stop).RunAsync();
            if (GC.GetGCMemoryInfo().TotalCommittedBytes > MemoryKept) GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive);
        }
    }

    static IXunitTestCase Read(string text)
    {
        var test = SerializationHelper.Deserialize<IXunitTestCase>(text);
        _ = test.UniqueID;   // made of the arguments when first asked for, and the run turns an int for a float parameter into a float
        return test;
    }

    sealed class Teller(Stream to) : IMessageBus
    {
        readonly StreamWriter writer = new(to) { AutoFlush = true };

        public bool QueueMessage(IMessageSinkMessage message)
        {
            if (TestMessage.Of(message) is { } told) writer.WriteLine(told);
            return true;
        }

        public void Dispose() => writer.Dispose();
    }
}
