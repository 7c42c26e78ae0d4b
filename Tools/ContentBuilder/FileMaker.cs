using Engine;

namespace ContentBuilder;

/// <summary>Passes on files that the game reads as they are, under their path without the ending.</summary>
public sealed class FileMaker : IMaker
{
    static readonly (string Folder, string Prefix)[] folders = [("data", ""), ("texts", "Localized/")];

    public void Plan(ContentBuild build)
    {
        foreach (var (folder, prefix) in folders)
        {
            var files = build.In(folder).Select(file => (File: file, Name: prefix + Path.ChangeExtension(file.Name[(folder.Length + 1)..], null))).ToList();
            foreach (var (file, name) in files)
                if (!build.Assets.Add(name)) build.Problems.Add(ProblemCode.Duplicate, file.At(), $"another asset is called {name}, too");
            if (files.Count > 0) build.Bundle(folder, files.Select(f => f.File), "", (bundle, _) =>
                Parallel.ForEach(files, f => bundle.Add(f.Name, AssetKinds.Text, File.ReadAllBytes(f.File.FullPath))));
        }
    }
}
