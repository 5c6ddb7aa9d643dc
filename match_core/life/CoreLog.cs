/*
 * Turns a log call of the core into one UTF-8 line and hands it to each sink whose level range
 * takes it. Threads share the sinks and the prefix, so both are used only under Gate, which is
 * held while the sinks run too.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace MatchCore;

/// <summary>
/// The ranges of the sinks compare these numbers, which grow with detail: a sink from Fatal to
/// Warning takes 1, 2 and 3.
/// </summary>
public enum CoreLogLevel { Disabled = 0, Fatal = 1, Error = 2, Warning = 3, Info = 4, Notice = 5, Debug = 6 }

public delegate void LogWriter(long privData, int levelId, ReadOnlySpan<byte> content, string fileName, uint line, string functionName);

/// <summary>The core's own log lines, for the sinks that the game installs.</summary>
static class CoreLog
{
    static readonly Lock Gate = new();
    static readonly List<(CoreLogLevel Low, CoreLogLevel High, LogWriter Write, long PrivData)> Sinks = [];
    static string prefix = "";

    public static void Clear()
    {
        lock (Gate) Sinks.Clear();
    }

    public static void Start(string linePrefix)
    {
        lock (Gate) prefix = linePrefix;
    }

    public static void Add(CoreLogLevel low, CoreLogLevel high, LogWriter write, long privData)
    {
        lock (Gate) Sinks.Add((low, high, write, privData));
    }

    public static void Write(CoreLogLevel level, string text, [CallerFilePath] string file = "", [CallerLineNumber] int line = 0, [CallerMemberName] string member = "")
    {
        lock (Gate)
        {
            if (Sinks.Count == 0) return;
            var name = Path.GetFileName(file);
            var content = Encoding.UTF8.GetBytes(Expand(level, name, line) + text);
            // A sink must not call Add or Clear from here: the lock lets its own thread in again,
            // and the changed list would make this loop throw.
            foreach (var sink in Sinks)
            {
                if (level >= sink.Low && level <= sink.High) sink.Write(sink.PrivData, (int)level, content, name, (uint)line, member);
            }
        }
    }

    /// <summary>%L level, %F date, %T time, %f its fraction, %k file, %n line.</summary>
    static string Expand(CoreLogLevel level, string file, int line)
    {
        // Read once, so that date, time and fraction belong to the same moment.
        var now = DateTime.Now;
        string Date(string format) => now.ToString(format, CultureInfo.InvariantCulture);
        return prefix.Replace("%L", level.ToString()).Replace("%F", Date("yyyy-MM-dd")).Replace("%T", Date("HH:mm:ss")).Replace("%f", Date("ffffff"))
            .Replace("%k", file).Replace("%n", line.ToString(CultureInfo.InvariantCulture));
    }
}
