using System.Diagnostics;
using Engine;
using Engine.Drawing;

namespace Bench;

/// <summary>What the program holds by now, as a line of a table: whatever grows from line to line is left behind.</summary>
static class Holdings
{
    public const string Heading = "program's memory  other memory  textures  buffers  objects";

    public static string Take()
    {
        const double megabyte = 1 << 20;
        for (var i = 0; i < 3; i++)   // what goes may hold what goes next
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Person.Wait(Time.FixedStep);
        }
        var gl = Card.Current!.Gl;
        var others = Process.GetCurrentProcess().WorkingSet64 - GC.GetGCMemoryInfo().TotalCommittedBytes;
        return $"{GC.GetTotalMemory(true) / megabyte,13:0.0} MB{others / megabyte,11:0} MB{Count(gl.IsTexture),10}{Count(gl.IsBuffer),9}{Scenes.FindAll<Transform>(inactiveToo: true).Count,9}";
    }

    /// <summary>How many things of a kind lie on the card, which numbers them from 1 and gives free numbers again. A silent one knows of none.</summary>
    static string Count(Func<uint, bool> isThere)
    {
        if (SilentCard.IsUsed) return "-";
        const uint most = 20_000;
        var count = 0;
        for (var id = 1u; id < most; id++) count += isThere(id) ? 1 : 0;
        return $"{count}";
    }
}
