using System.Diagnostics;
using System.Globalization;
using Engine;
using Larkmoor;
using Tour;

// Plays the game as a new player would, in a window and with the mouse, and shows what there was to be seen.
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is ["--play", var what, var album, .. var own]) return Play(what, album, own);

var (folder, shortened) = ("tour", false);
var rest = new List<string>();
for (var i = 0; i < args.Length; i++)
{
    if (args[i] == "--short") shortened = true;
    else if (args[i] == "--to" && i + 1 < args.Length) folder = args[++i];
    else rest.Add(args[i]);
}
folder = Path.GetFullPath(folder);
if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
Directory.CreateDirectory(folder);

// Each day is a program of its own: what the second one knows has been on the disk.
var result = 0;
foreach (var part in (string[])[shortened ? "first round" : "first evening", "next day"])
{
    using var game = Process.Start(Environment.ProcessPath!, ["--play", part, folder, "--data", Path.Combine(folder, "data"), .. rest]);
    game.WaitForExit();
    result |= game.ExitCode;
}
Sheet.Make(folder);
Console.WriteLine(result == 0 ? $"The tour is complete: {folder}" : $"The tour went wrong; how it looked then is the last picture in {folder}.");
return result;

static int Play(string part, string album, string[] options)
{
    var wrong = false;
    Log.Written += (message, _, kind) =>
    {
        if (kind is not (LogKind.Error or LogKind.Exception or LogKind.Assert)) return;
        Console.Error.WriteLine(message);
        wrong = true;
    };
    var result = DesktopProgram.Run("Larkmoor", options, () =>
    {
        GameEntry.Start();
        using var player = new Player(album);
        try
        {
            var visit = new Visit(player, Path.Combine(album, "kept.txt"));
            if (part == "next day") visit.NextDay();
            else visit.FirstEvening(withOneRound: part == "first round");
        }
        catch (TimeoutException e)
        {
            Console.Error.WriteLine(e.Message);
            player.Look("stuck");
            wrong = true;
        }
        Device.Quit();
    });
    return wrong ? 1 : result;
}
