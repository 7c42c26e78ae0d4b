using Engine;

namespace ContentBuilder;

/// <summary>Takes the list of the game's scenes, one name on each line of <c>Content/scenes/build-list</c>; the game starts with the first.</summary>
public sealed class SceneListMaker : IMaker
{
    public void Plan(ContentBuild build)
    {
        if (build.Files.FirstOrDefault(f => f.Name == "scenes/build-list") is not { } list) return;
        var names = list.Lines().ToList();
        foreach (var (number, name) in names)
            if (!build.Assets.ContainsKey(TemplateFolder.ScenePrefix + name)) build.Problems.Add(ProblemCode.UnknownReference, list.At(number, 1), $"there is no scene {name}");
        build.Bundle("scenes", [list], "", (bundle, _) =>
            bundle.Add(Scenes.BuildListPath, AssetKinds.Text, System.Text.Encoding.UTF8.GetBytes(string.Join('\n', names.Select(n => n.Text)))));
    }
}
