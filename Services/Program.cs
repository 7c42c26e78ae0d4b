/*
 * Runs the services as a console program: it turns the arguments into a ServicesOptions, starts a
 * ServicesHost with it and waits for SIGINT or SIGTERM, which end it with code 0. Bad arguments or
 * a missing bundles folder end it with code 1 before anything is started. The two files for games
 * and developers are written only once the host has started, so a failed start does not replace
 * them. WhatToDo picks the failures that become a line of advice and code 1.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Text.Json;
using Larkmoor.Services;
using Microsoft.Data.Sqlite;

// Lets several games share accounts, friends and saves: one host, whose settings file each of them gets.
const string Usage = """
    Services [--data <folder>] [--listen <address>:<port>] [--name <address>] [--bundles <folder>]
    Writes "services.json"; copy it into the data folder of each game that is to use these services.
    --name is where the games find this computer, if that is not its address in the network.
    """;

// On the loopback address only games on this computer reach the host, until --listen names
// another. DoNotVerify gives the path even when the folder is missing.
var options = new ServicesOptions
{
    Folder = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Larkmoor Services"),
    Address = new IPEndPoint(IPAddress.Loopback, 5080),
    BundlesFolder = FindBundles(),
    LimitsAddresses = true,
};
// Arguments come in pairs. A name without its value gets null for next, matches no case and brings
// up the usage.
for (var i = 0; i < args.Length; i += 2)
{
    var next = args.ElementAtOrDefault(i + 1);
    var understood = (args[i], next) switch
    {
        ("--data", not null) => options with { Folder = Path.GetFullPath(next) },
        ("--bundles", not null) => options with { BundlesFolder = Path.GetFullPath(next) },
        ("--name", not null) => options with { PublicName = next },
        ("--listen", not null) when IPEndPoint.TryParse(next, out var at) => options with { Address = at },
        _ => null,
    };
    if (understood is null)
    {
        Console.Error.WriteLine(Usage);
        return 1;
    }
    options = understood;
}
if (!Directory.Exists(options.BundlesFolder))
{
    Console.Error.WriteLine($"There is nothing for games to fetch in {options.BundlesFolder}: build the game first (dotnet build), or name another folder with --bundles.");
    return 1;
}
if (options.Address.Address.Equals(IPAddress.Any) && options.PublicName is null or "") options = options with { PublicName = OwnAddress() };

try
{
    // Start loads host.json from this folder and opens the database in it, so the folder comes
    // first.
    Directory.CreateDirectory(options.Folder);
    await using var host = ServicesHost.Start(options);
    // Start returns before the database is open; waiting here brings a failure to open it to the
    // catch below.
    await host.Started;
    // Whoever plays here must not find the way to bans and faults among the addresses, and what is printed may end in a log.
    var (file, page) = (Path.Combine(options.Folder, "services.json"), Path.Combine(options.Folder, "developer-page.url"));
    OwnFile.Write(file, JsonSerializer.Serialize(host.Games with { DeveloperPage = "" }, new JsonSerializerOptions { WriteIndented = true }));
    OwnFile.Write(page, $"[InternetShortcut]\nURL={host.Games.DeveloperPage}\n");
    Console.WriteLine($"The services answer at {host.Games.ServicesAddress}. What games need to know is in {file}.\nThe developers' page is a link in {page}.");

    var end = new TaskCompletionSource();
    // Cancel keeps the signal from ending the process at once, so that the host is still disposed.
    // TrySetResult does not throw when a second signal comes.
    void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        end.TrySetResult();
    }
    // Declared after the host, both registrations are disposed before it, so a signal during a
    // slow shutdown has its usual effect again.
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    await end.Task;
    return 0;
}
catch (Exception e) when (WhatToDo(e) is { } advice)
{
    Console.Error.WriteLine(advice);
    return 1;
}

// The case for a port in use must stand before the general SocketException. Null makes the catch's
// filter false, and the exception goes on unhandled.
string? WhatToDo(Exception e) => e switch
{
    SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse } => $"Another program answers at {options.Address}, perhaps another host: end it, or choose another port with --listen.",
    SocketException => $"Nobody can be answered at {options.Address} ({e.Message}): choose an address of this computer, and a port above 1023, with --listen.",
    UnreadableSettingsException => $"{e.Message} Mend the file; without it, the host would begin with new secrets.",
    NotSupportedException => $"{e.Message} Start that one, or name another folder with --data.",
    IOException or UnauthorizedAccessException or SqliteException => $"Nothing can be kept in {options.Folder} ({e.Message.TrimEnd('.')}): make room on the disk, or name another folder with --data.",
    _ => null,
};

// A release has them beside the program, a build among its other results.
static string FindBundles() => Path.Combine(AppContext.BaseDirectory, "downloads") is var beside && Directory.Exists(beside) ? beside
    : Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "..", "..", "downloads"));

// Names are not known in every network, addresses are.
static string OwnAddress() => NetworkInterface.GetAllNetworkInterfaces()
    .Where(static card => card.OperationalStatus == OperationalStatus.Up && card.NetworkInterfaceType != NetworkInterfaceType.Loopback)
    .OrderByDescending(static card => card.GetIPProperties().GatewayAddresses.Count)
    .SelectMany(static card => card.GetIPProperties().UnicastAddresses)
    .FirstOrDefault(static address => address.Address.AddressFamily == AddressFamily.InterNetwork)?.Address.ToString() ?? Dns.GetHostName();
