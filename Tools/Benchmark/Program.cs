/*
 * Chooses what to measure from the command line and prints the table. A single word runs that part
 * in this process; no word or several make the program start itself once for each part, one after
 * the other. The parts write their lines through Table, whose output is the real console, while
 * everything else written to Console is dropped.
 */
using System.Diagnostics;
using System.Globalization;
using Benchmark;
using Engine;

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
// An error in the log ends this process with code 1, which the starting program picks up from the
// exit code.
Log.Written += static (message, _, kind) =>
{
    if (kind is not (LogKind.Error or LogKind.Exception)) return;
    Console.Error.WriteLine($"Stopped, since what is measured would not be what it says: {message}");
    Environment.Exit(1);
};
// The real console must be kept before the next line replaces it, or the table would vanish too.
Table.Output = Console.Out;
Console.SetOut(TextWriter.Null);  // what the game logs does not belong between the lines
var parts = PartAttribute.All;
// All is true for an empty list, so a call without words passes this check.
if (!args.All(parts.ContainsKey))
{
    Console.Error.WriteLine($"Without a word everything is measured. The parts are: {string.Join(' ', parts.Keys)}");
    return 1;
}
if (args is [var only])
{
    // The heading is left out here, as it comes from the program that starts the parts.
    parts[only]();
    return 0;
}

Table.Output.WriteLine($"{"",-62}{"measured",12}{"target",12}");
var result = 0;
foreach (var part in args.Length > 0 ? args : [.. parts.Keys])
{
    // A program of its own, since what is loaded belongs to one graphics side, and what has run once is fast.
    using var program = Process.Start(Environment.ProcessPath!, part);
    program.WaitForExit();
    // Once a part has failed, the result stays other than zero, whatever the later ones return. A
    // missed target is only printed and does not change it.
    result |= program.ExitCode;
}
return result;

internal static class Table
{
    internal static TextWriter Output { get; set; } = TextWriter.Null;

    /// <summary>
    /// For times, sizes and counts: less is better, and hitting the target exactly is met.
    /// </summary>
    internal static void Write(string what, double measured, double target, string unit = "ms") =>
        Write(what, measured, target, unit, measured <= target ? "met" : "MISSED");

    /// <summary>
    /// For rates the comparison turns round: the target is the least that will do.
    /// </summary>
    internal static void WriteRate(string what, double measured, double least) =>
        Write($"{what}frames a second", measured, least, "", measured >= least ? "met" : "MISSED");

    internal static void Write(string what, double measured, double target, string unit, string verdict) =>
        Output.WriteLine($"{what,-62}{$"{measured:0.###} {unit}",12}{$"{target:0.###} {unit}",12}  {verdict}");
}
