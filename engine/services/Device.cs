using System.Globalization;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Win32;

namespace Engine;

/// <summary>Facts about the machine.</summary>
public static class Device
{
    const string IdKey = "Device";
    const int IdLength = 32;
    const int Megabyte = 1024 * 1024;
    const int UsualFrequency = 3000;   // where the system does not tell
    static readonly string[] SoftwareCards = ["llvmpipe", "softpipe", "SwiftShader", "Basic Render"];
    static readonly int Installed = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / Megabyte);
    static readonly ManualResetEventSlim graphicsKnown = new(true);
    static int? memory;

    static Device()
    {
        World.Renewed += static () => memory = null;
        MemoryWatch.Start();
    }

    /// <summary>The system is short of memory: drop what can be loaded again.</summary>
    public static event Action? LowMemory;

    public static string Model { get; } = FirstLine("/sys/class/dmi/id/product_name") ?? RuntimeInformation.RuntimeIdentifier;
    public static string Name => Environment.MachineName;
    public static string System => RuntimeInformation.OSDescription;

    /// <summary>
    /// Whose files these are: it goes where the data folder goes. It may open what belongs to the player, so it is random, and nobody
    /// can work it out; reports have <see cref="PublicId"/>.
    /// </summary>
    public static string UniqueId
    {
        get
        {
            if (Preferences.GetString(IdKey) == "") UniqueId = RandomNumberGenerator.GetHexString(IdLength, lowercase: true);
            return Preferences.GetString(IdKey);
        }
        set => Preferences.SetString(IdKey, value);
    }

    /// <summary>An id as good as <see cref="UniqueId"/>, for one of several people who share the machine.</summary>
    public static string IdOf(string person) => Hash($"{UniqueId}/{person}");

    /// <summary>Tells devices apart, and opens nothing.</summary>
    public static string PublicId => Hash(UniqueId);

    public static int ProcessorCount => Environment.ProcessorCount;

    /// <summary>In MHz.</summary>
    public static int ProcessorFrequency { get; } = ReadFrequency();

    /// <summary>In megabytes. A test may set it for its world.</summary>
    public static int Memory
    {
        get => memory ?? Installed;
        set => memory = value;
    }

    /// <summary>Told by the host, once it has a window; who asks while that opens waits for it.</summary>
    public static string GraphicsName
    {
        get
        {
            graphicsKnown.Wait();
            return field;
        }
        set
        {
            field = value;
            DrawsBySoftware = Array.Exists(SoftwareCards, value.Contains);
            graphicsKnown.Set();
        }
    } = "";

    internal static bool IsGraphicsKnown
    {
        get => graphicsKnown.IsSet;
        set
        {
            if (value) graphicsKnown.Set();
            else graphicsKnown.Reset();
        }
    }

    /// <summary>The processor plays the graphics card, slowly.</summary>
    internal static bool DrawsBySoftware
    {
        get
        {
            graphicsKnown.Wait();
            return field;
        }
        private set;
    }

    /// <summary>In megabytes; told by the host, 0 while nobody knows.</summary>
    public static int GraphicsMemory { get; set; }

    public static void TellLowMemory() => LowMemory.Tell();

    static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)))[..IdLength];

    static int ReadFrequency()
    {
        if (OperatingSystem.IsWindows())
            return Registry.GetValue(@"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\CentralProcessor\0", "~MHz", null) as int? ?? UsualFrequency;
        if (int.TryParse(FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq"), out var kilohertz)) return kilohertz / 1000;
        if (!File.Exists("/proc/cpuinfo")) return UsualFrequency;
        var line = File.ReadLines("/proc/cpuinfo").FirstOrDefault(static line => line.StartsWith("cpu MHz"));
        return double.TryParse(line?.Split(':')[^1], CultureInfo.InvariantCulture, out var megahertz) ? (int)megahertz : UsualFrequency;
    }

    static string? FirstLine(string path)
    {
        try
        {
            return File.Exists(path) && File.ReadLines(path).FirstOrDefault() is { Length: > 0 } line ? line.Trim() : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
