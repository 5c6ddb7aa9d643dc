using System.Diagnostics;
using Xunit.Sdk;

namespace Tests.Processes;

/// <summary>A process that runs tests, one after the other, seen from the one that gives them to it.</summary>
/// <remarks>When it dies, the test that it was at has failed, and a new process goes on with the rest.</remarks>
sealed class TestProcess(IMessageBus bus, CancellationToken stop) : IDisposable
{
    const int WordsKept = 60;

    /// <summary>A process with more gives way to a fresh one: all share the memory of one computer, and pictures on the card of a test that has ended stay there.</summary>
    const long MemoryKept = 380 << 20;

    readonly Queue<string> lastWords = [];
    Process? process;
    string folder = "";

    public RunSummary Run(IXunitTestCase[] tests)
    {
        var summary = new RunSummary();
        var left = tests.ToDictionary(static test => test.UniqueID);
        while (left.Count > 0 && !stop.IsCancellationRequested)
        {
            if (HasGrown) Dispose();
            process ??= Start();
            Give(left.Values);
            Listen(left, summary);
        }
        return summary;
    }

    bool HasGrown
    {
        get
        {
            process?.Refresh();
            return process is { HasExited: false, WorkingSet64: > MemoryKept };
        }
    }

    void Give(IEnumerable<IXunitTestCase> tests)
    {
        try
        {
            process!.StandardInput.WriteLine(string.Join('\t', tests.Select(SerializationHelper.Serialize)));
        }
        catch (IOException)
        {
            // It died of what earlier tests left running. Who listens to it now hears nothing, and tells.
        }
    }

    Process Start()
    {
        folder = Directory.CreateTempSubdirectory("tansy-tests-").FullName;
        var started = Process.Start(new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Tests"), [folder])
        {
            RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true, CreateNoWindow = true,
            Environment =
            {
                ["MALLOC_ARENA_MAX"] = "2", ["MALLOC_TRIM_THRESHOLD_"] = "1000000", ["MALLOC_MMAP_THRESHOLD_"] = "1000000",   // glibc keeps memory for each thread, and there are many
                ["DOTNET_EnableWriteXorExecute"] = "0",   // guards against attackers, and takes time with every method that is compiled
                ["DOTNET_TC_CallCountThreshold"] = "400",   // calls, in hexadecimal digits, before a method is compiled better; few tests last long enough to gain by it
            },
        })!;
        lastWords.Clear();
        started.ErrorDataReceived += (_, said) => Keep(said.Data);
        started.BeginErrorReadLine();
        return started;
    }

    void Keep(string? words)
    {
        if (words is null) return;
        lastWords.Enqueue(words);
        if (lastWords.Count > WordsKept) lastWords.Dequeue();
    }

    /// <summary>Passes on what the process tells, until all tests are done or it has died.</summary>
    void Listen(Dictionary<string, IXunitTestCase> left, RunSummary summary)
    {
        using var stopping = stop.Register(process!.Kill);
        var test = default(XunitTest);
        while (left.Count > 0)
        {
            if (process.StandardOutput.ReadLine() is { } line)
            {
                if (TestMessage.Read(line) is { } told) Tell(told);
                continue;
            }
            if (!stop.IsCancellationRequested) TellOfDeath();
            return;
        }

        void Tell(TestMessage told)
        {
            if (told.Event == TestEvent.CaseStarts) test = new XunitTest(left[told.Name], "");
            if (told.Event == TestEvent.TestStarts) test = new XunitTest(test!.TestCase, told.Name);
            bus.QueueMessage(told.About(test!));
            if (told is not { Event: TestEvent.CaseEnds, Counts: { } counts }) return;
            summary.Aggregate(new RunSummary { Total = counts[0], Failed = counts[1], Skipped = counts[2], Time = told.Seconds });
            left.Remove(test!.TestCase.UniqueID);
            test = null;
        }

        void TellOfDeath()
        {
            process.WaitForExit();
            var why = $"The process that ran this test ended with code {process.ExitCode}. Its last words:\n{string.Join('\n', lastWords)}";
            if (test is null) Tell(new(TestEvent.CaseStarts, left.Keys.First()));
            if (test!.DisplayName == "") Tell(new(TestEvent.TestStarts, test.TestCase.DisplayName));
            Tell(new(TestEvent.Failed, Why: new([typeof(Exception).FullName], [why], [""], [-1])));
            Tell(new(TestEvent.TestEnds));
            Tell(new(TestEvent.CaseEnds, Counts: [1, 1, 0]));
            Dispose();
        }
    }

    public void Dispose()
    {
        if (process is null) return;
        process.StandardInput.Close();   // it has nothing more to wait for
        if (!process.WaitForExit(TimeSpan.FromSeconds(5))) process.Kill(entireProcessTree: true);
        process.Dispose();
        process = null;
        try { Directory.Delete(folder, recursive: true); }
        catch (IOException) { }   // somebody who is being killed still writes there, and the system clears its temporary files in time
    }
}
