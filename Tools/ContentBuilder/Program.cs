using ContentBuilder;

// ContentBuilder ROOT [GAME.dll]: brings artifacts/content of the repository at ROOT up to date with its Content/.
// ContentBuilder ROOT --sounds SHEET.png [NAME]: draws the waveforms and spectra of the sounds there, or of those with NAME in their names.
// ContentBuilder ROOT --room SHEET.png NAME: draws a room, and once more with its finds marked; says what is unfair about it.
// ContentBuilder ROOT --release FOLDER GAME.dll: puts what was built into the folder of a release, as small as players like it.
// ContentBuilder ROOT --balance: prints what players reach when, in the game as it was last built.
if (args.Length == 0 || args.Length > 2 && args[1] is not ("--sounds" or "--room" or "--release"))
{
    Console.Error.WriteLine("usage: ContentBuilder <repository> [<game assembly> | --balance | --release <folder> <game assembly> | --sounds <sheet.png> [<name>] | --room <sheet.png> <name>]");
    return 2;
}
var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(args[0]));
if (args is [_, "--room", var sheet, var room])
{
    var drawing = new ContentBuild(root, null);
    drawing.Problems.Collect(() => RoomSheet.Draw(drawing.Look(), room, sheet));
    drawing.Problems.Print(Console.Error);
    return drawing.Problems.Count == 0 ? 0 : 1;
}
if (args is [_, "--release", var release, var released])
{
    var built = new ContentBuild(root, null);
    new Downloads(built, released).Release(Path.GetFullPath(release));
    built.Problems.Print(Console.Error);
    return built.Problems.Count == 0 ? 0 : 1;
}
if (args.Length > 2)
{
    SoundSheet.Draw(Path.Combine(root, "artifacts", "content"), args[2], args.ElementAtOrDefault(3) ?? "");
    return 0;
}
if (args is [_, "--balance"])
{
    var configuration = Path.GetFileName(Path.TrimEndingDirectorySeparator(AppContext.BaseDirectory));
    Console.Write(TownMaker.Balance(Path.Combine(root, "artifacts", "content"), Path.Combine(root, "artifacts", "bin", "Larkmoor", configuration, "Larkmoor.dll")));
    return 0;
}
var build = new ContentBuild(root, args.Length > 1 ? Path.GetFullPath(args[1]) : null);

// Several projects may ask for the content at the same time; the later ones then find nothing left to do.
using var turn = new Mutex(false, "content-" + ContentBuild.Hash(root)[..16]);
try { turn.WaitOne(); }
catch (AbandonedMutexException) { } // the other run was ended; what it left unfinished is made anew
try
{
    var last = new LastRun(build);
    if (last.StillHolds) return 0;
    build.Problems.Collect(build.Run);
    if (build.Problems.Count == 0) last.Note();
}
finally { turn.ReleaseMutex(); }
build.Problems.Print(Console.Error);
return build.Problems.Count == 0 ? 0 : 1;
