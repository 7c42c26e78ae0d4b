using ContentBuilder;

// ContentBuilder ROOT [GAME.dll]: brings artifacts/content of the repository at ROOT up to date with its Content/.
if (args.Length is 0 or > 2)
{
    Console.Error.WriteLine("usage: ContentBuilder <repository> [<game assembly>]");
    return 2;
}
var root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(args[0]));
var build = new ContentBuild(root, args.Length > 1 ? Path.GetFullPath(args[1]) : null);

// Several projects may ask for the content at the same time; the later ones then find nothing left to do.
using var turn = new Mutex(false, "content-" + ContentBuild.Hash(root)[..16]);
try { turn.WaitOne(); }
catch (AbandonedMutexException) { } // the other run was ended; what it left unfinished is made anew
try { build.Problems.Collect(build.Run); }
finally { turn.ReleaseMutex(); }
build.Problems.Print(Console.Error);
return build.Problems.Count == 0 ? 0 : 1;
