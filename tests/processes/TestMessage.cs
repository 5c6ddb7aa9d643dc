/*
 * Carries xUnit's news of a running test from one process to another as lines of JSON. Where the
 * test runs, Of turns a message into a record and ToString writes it; at the other end Read finds
 * it and About rebuilds the message. Only CaseStarts and TestStarts carry a name, so the reader
 * must remember which test they began and hand it to About for the events that follow.
 */
using System.Text.Json;
using Xunit.Abstractions;
using Xunit.Sdk;

namespace Tests.Processes;

/// <summary>
/// Written as a number, the serializer's default for enums, so both ends need the same order.
/// </summary>
enum TestEvent { CaseStarts, TestStarts, Passed, Failed, Skipped, TestEnds, CaseEnds, Error }

/// <summary>What a process tells of the tests that it runs: a line, with a mark that tells it from whatever else the process prints.</summary>
sealed record TestMessage(TestEvent Event, string Name = "", decimal Seconds = 0, string Text = "", int[]? Counts = null, TestMessage.Failure? Why = null)
{
    /// <summary>
    /// JSON escapes control characters inside strings, so test output that holds this one cannot be
    /// taken for a second mark.
    /// </summary>
    const char Mark = '\u0001';

    /// <summary>
    /// The arrays run side by side: one index is one exception, and Parents holds the index of the
    /// exception around it, or -1 for the outermost.
    /// </summary>
    public sealed record Failure(string?[] Types, string[] Messages, string?[] Stacks, int[] Parents);

    /// <summary>
    /// A failed test is an IFailureInformation too, so that case comes last and takes only failures
    /// outside a test's own result, such as those of cleanup. Null means that the message is not
    /// passed on.
    /// </summary>
    public static TestMessage? Of(IMessageSinkMessage happened) => happened switch
    {
        ITestCaseStarting it => new(TestEvent.CaseStarts, it.TestCase.UniqueID),
        ITestStarting it => new(TestEvent.TestStarts, it.Test.DisplayName),
        ITestPassed it => new(TestEvent.Passed, "", it.ExecutionTime, it.Output),
        ITestFailed it => new(TestEvent.Failed, "", it.ExecutionTime, it.Output, Why: Reason(it)),
        ITestSkipped it => new(TestEvent.Skipped, Text: it.Reason),
        ITestFinished it => new(TestEvent.TestEnds, "", it.ExecutionTime, it.Output),
        ITestCaseFinished it => new(TestEvent.CaseEnds, "", it.ExecutionTime, Counts: [it.TestsRun, it.TestsFailed, it.TestsSkipped]),
        IFailureInformation it => new(TestEvent.Error, Why: Reason(it)),
        _ => null,
    };

    static Failure Reason(IFailureInformation told) => new(told.ExceptionTypes, told.Messages, told.StackTraces, told.ExceptionParentIndices);

    /// <summary>The same, as if it had happened in this process.</summary>
    public IMessageSinkMessage About(XunitTest test) => Event switch
    {
        TestEvent.CaseStarts => new TestCaseStarting(test.TestCase),
        TestEvent.TestStarts => new TestStarting(test),
        TestEvent.Passed => new TestPassed(test, Seconds, Text),
        TestEvent.Failed => new TestFailed(test, Seconds, Text, Why!.Types, Why.Messages, Why.Stacks, Why.Parents),
        TestEvent.Skipped => new TestSkipped(test, Text),
        TestEvent.TestEnds => new TestFinished(test, Seconds, Text),
        TestEvent.CaseEnds => new TestCaseFinished(test.TestCase, Seconds, Counts![0], Counts[1], Counts[2]),
        _ => new ErrorMessage([test.TestCase], Why!.Types, Why.Messages, Why.Stacks, Why.Parents),
    };

    /// <summary>
    /// JSON escapes line breaks, so a message stays on one line whatever its text holds.
    /// </summary>
    public override string ToString() => Mark + JsonSerializer.Serialize(this);

    /// <summary>
    /// Starts after the mark, so words printed before it without a line break do no harm.
    /// </summary>
    public static TestMessage? Read(string line) => line.IndexOf(Mark) is var start and >= 0 ? JsonSerializer.Deserialize<TestMessage>(line[(start + 1)..]) : null;
}
