/*
 * Packs the files under the content folders data and shaders, bytes unchanged, into one bundle per
 * folder. Plan first settles names and kinds and reports the files it can't take; the reading
 * waits in the callback given to Bundle, which sees just the files that passed. That callback adds
 * them in parallel and then, if there is a game assembly, lets the game's own code judge the
 * texts.
 */
using Engine;

namespace ContentBuilder;

/// <summary>Passes on files that the game reads as they are, under their path without the ending.</summary>
public sealed class FileMaker : IMaker
{
    static readonly (string Folder, string Prefix)[] folders = [("data", ""), ("shaders", "Shaders/")];

    /// <summary>What the game's level editors save while somebody works with them; it is no part of the game.</summary>
    const string Scratch = "TempEditorLayout.json";

    public void Plan(ContentBuild build)
    {
        foreach (var (folder, prefix) in folders)
        {
            var assets = new List<(SourceFile File, string Name, string Kind)>();
            foreach (var file in build.In(folder))
            {
                if (Path.GetFileName(file.Name) == Scratch) continue;
                // The + 1 skips the slash after the folder, so shaders/a/b.x becomes Shaders/a/b.
                // Files that differ just in their ending get the same name, and the second is
                // reported below.
                var name = prefix + Path.ChangeExtension(file.Name[(folder.Length + 1)..], null);
                if (AssetKinds.OfFile(file.Name) is not { } kind) build.Problems.Add(ProblemCode.Unreadable, file.At(), $"nobody can read {file.Extension} files");
                else if (!build.Assets.TryAdd(name, kind)) build.Problems.Add(ProblemCode.Duplicate, file.At(), $"another asset is called {name}, too");
                else assets.Add((file, name, kind));
            }
            if (assets.Count > 0) build.Bundle(folder, assets.Select(a => a.File), "", (bundle, problems) =>
            {
                Parallel.ForEach(assets, a => bundle.Add(a.Name, a.Kind, File.ReadAllBytes(a.File.FullPath)));
                // Without the game's assembly the files are packed all the same, but no text is
                // judged.
                if (build.GameAssembly is not { } game) return;
                var judge = Town.JudgeOf(game);
                foreach (var (file, name, kind) in assets)
                    if (kind == AssetKinds.Text && judge.FindFlaw(name, File.ReadAllText(file.FullPath)) is { } flaw) problems.Add(ProblemCode.WrongValue, file.At(), flaw);
            });
        }
    }
}
