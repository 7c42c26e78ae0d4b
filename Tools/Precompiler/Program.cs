using System.Diagnostics;
using Precompiler;

// Precompiler <folder of the SDK's compiler> <list>: each line of the list is an assembly and, after a bar, the place for a copy in machine code.
var compiler = Path.Combine(args[0], OperatingSystem.IsWindows() ? "crossgen2.exe" : "crossgen2");
var assemblies = File.ReadAllLines(args[1]).Select(static line => line.Split('|')).Select(static parts => (Source: parts[0], Copy: parts[1])).ToList();
string[] references =
[
    .. ((Type[])[typeof(object), typeof(Microsoft.AspNetCore.Http.HttpContext)]).Select(static type => Path.Combine(Path.GetDirectoryName(type.Assembly.Location)!, "*.dll")),
    .. assemblies.Select(static a => a.Source),
];

var failed = false;
Parallel.ForEach(assemblies, new ParallelOptions { MaxDegreeOfParallelism = 4 }, assembly =>
{
    // Projects that are built side by side share the copies.
    var folder = Directory.CreateDirectory(Path.GetDirectoryName(assembly.Copy)!);
    using var turn = new Mutex(false, $"Precompiler-{folder.Name}");
    try { turn.WaitOne(); }
    catch (AbandonedMutexException) { }
    if (File.GetLastWriteTimeUtc(assembly.Copy) < File.GetLastWriteTimeUtc(assembly.Source) && !Compile(assembly.Source, assembly.Copy)) failed = true;
    turn.ReleaseMutex();
});
return failed ? 1 : 0;

bool Compile(string source, string copy)
{
    var (input, unfinished) = (Path.ChangeExtension(copy, ".il.dll"), copy + ".new");
    File.WriteAllBytes(input, DebugBuild.MakeOptimisable(File.ReadAllBytes(source)));
    using var process = Process.Start(new ProcessStartInfo(compiler, [input, "--optimize", $"--out:{unfinished}", .. references.Select(static r => $"--reference:{r}")]) { RedirectStandardOutput = true })!;
    var said = process.StandardOutput.ReadToEnd();
    process.WaitForExit();
    File.Delete(input);
    if (process.ExitCode == 0) File.Move(unfinished, copy, overwrite: true);
    else Console.Error.WriteLine($"{source}: error: it cannot be precompiled. {said}");
    return process.ExitCode == 0;
}
