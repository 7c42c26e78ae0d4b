using System.Diagnostics;
using System.Globalization;
using Benchmark;
using Engine;

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
Log.Written += static (message, _, kind) =>
{
    if (kind is not (LogKind.Error or LogKind.Exception)) return;
    Console.Error.WriteLine($"Stopped, since what is measured would not be what it says: {message}");
    Environment.Exit(1);
};
Table.Output = Console.Out;
Console.SetOut(TextWriter.Null);  // what the game logs does not belong between the lines
if (args is ["--window"]) return InWindow.Measure();

Table.Output.WriteLine($"{"",-62}{"measured",12}{"target",12}");
Headless.Measure();
// A program of its own, since what is loaded belongs to one graphics side.
using var window = Process.Start(Environment.ProcessPath!, "--window");
window.WaitForExit();
return 0;

internal static class Table
{
    internal static TextWriter Output { get; set; } = TextWriter.Null;

    internal static void Write(string what, double measured, double target, string unit = "ms") =>
        Write(what, measured, target, unit, measured <= target ? "met" : "MISSED");

    internal static void Write(string what, double measured, double target, string unit, string verdict) =>
        Output.WriteLine($"{what,-62}{$"{measured:0.###} {unit}",12}{$"{target:0.###} {unit}",12}  {verdict}");
}
