using System.Diagnostics;
using QmCore.Data;
using VX.Core.QmCore.Data;

// How long the game takes to read its design data, in a fresh process as at boot. What else is bounded can be measured here too.
if (args is not [var content])
{
    Console.Error.WriteLine("usage: Measure <folder of built content>");
    return 2;
}

var read = 0;
QmTableConst.InitLoader(path =>
{
    var file = Path.Combine(content, "tables", Path.GetFileName(path) + ".bytes");
    var bytes = File.Exists(file) ? File.ReadAllBytes(file) : [];
    read += bytes.Length;
    return bytes;
});

var clock = Stopwatch.StartNew();
QmTableLoader.Load();
var tables = Lap();
_ = QmConfig.Instance;
var records = Lap();
QmTableLoader.Load();
var again = Lap();

var before = GC.GetAllocatedBytesForCurrentThread();
for (var i = 0; i < 1_000_000; i++) PieceTableUtility.Instance.Get(50001 + i % 6);
var lookUp = Lap();
var allocated = GC.GetAllocatedBytesForCurrentThread() - before;

Console.WriteLine($"All tables, first time:  {tables:0.0} ms");
Console.WriteLine($"The core's records:      {records:0.0} ms");
Console.WriteLine($"All tables again:        {again:0.00} ms ({read / 1024} KB in all)");
Console.WriteLine($"A million look-ups:      {lookUp:0.0} ms, {allocated} bytes allocated");
return 0;

double Lap()
{
    var time = clock.Elapsed.TotalMilliseconds;
    clock.Restart();
    return time;
}
