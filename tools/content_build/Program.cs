using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;
using ContentBuild;

// Mistakes are written in the form that build tools understand: file(line): error CODE: what to do.
if (args is not [var sources, var output])
{
    Console.Error.WriteLine("usage: ContentBuild <content folder> <folder to write to>");
    return 2;
}

RuntimeHelpers.RunModuleConstructor(Assembly.Load("Game").ManifestModule.ModuleHandle);   // its components, layers and kinds of assets

var clock = Stopwatch.StartNew();
var builder = new Builder(Path.GetFullPath(sources), Path.GetFullPath(output), [.. Steps.All, Steps.Whole]);
var good = builder.Run();
foreach (var warning in builder.Warnings) Console.WriteLine($"{warning.File}({warning.Line}): warning CONTENT: {warning.Message}");
foreach (var mistake in builder.Mistakes) Console.WriteLine($"{mistake.File}({mistake.Line}): error CONTENT: {mistake.Message}");
if (good && builder.JobsDone > 0) Console.WriteLine($"Content: {builder.JobsDone} jobs in {clock.Elapsed.TotalSeconds:0.0} s");
return good ? 0 : 1;
