using System.Diagnostics;
using System.Net;
using Server;

namespace Bench;

/// <summary>The servers in a process and a folder of their own, on one half of the cores; the visitors have the other.</summary>
sealed class TriedServer : IDisposable
{
    const string Alone = "server-alone";

    static readonly nint OneHalf = (1 << Environment.ProcessorCount / 2) - 1, OtherHalf = OneHalf << Environment.ProcessorCount / 2;

    readonly string folder = Directory.CreateTempSubdirectory("tansy-bench-").FullName;
    readonly Process process;

    public TriedServer()
    {
        process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Alone, folder])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        })!;
        process.ErrorDataReceived += (_, line) => Complaints += line.Data is null ? 0 : 1;
        process.BeginErrorReadLine();
        using var self = Process.GetCurrentProcess();
        if (OperatingSystem.IsLinux() || OperatingSystem.IsWindows()) (process.ProcessorAffinity, self.ProcessorAffinity) = (OneHalf, OtherHalf);
        World = IPEndPoint.Parse(process.StandardOutput.ReadLine()!.Split([' ', ','])[1]);
    }

    /// <summary>Is the program "server" in this process: where the bench is published, there is no other file of it.</summary>
    [Word(Alone)]
    public static void Run(string folder) =>
        typeof(GameServer).Assembly.EntryPoint!.Invoke(null, [new[] { "--folder", folder, "--world", "0", "--game", "0", "--web", "0" }]);

    public IPEndPoint World { get; }

    /// <summary>Lines that it has written about what is sent to it.</summary>
    public int Complaints { get; private set; }

    public TimeSpan Worked => process.TotalProcessorTime;

    public double Megabytes
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64 / 1e6;
        }
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
