using Engine;

namespace ContentBuilder;

/// <summary>Gives everybody who lives in the town a template for windows, called like them.</summary>
public sealed class FigureMaker : IMaker
{
    const string Hive = "town/NPC.yaml", Template = "GUI/Quests/Figure";

    public void Plan(ContentBuild build)
    {
        if (build.Files.FirstOrDefault(f => f.Name == Hive) is not { } hive) return;
        foreach (var someone in Thing.Read(hive, new()).All)  // its mistakes are reported by those who need all of it
        {
            if (someone.Kind != "Character" || someone.Text("Type") == "Enemy" || !build.Files.Any(f => f.Name == $"skeletons/{someone.Name}.xml")) continue;
            build.Templates[someone.Name] = new TemplateElement("include", new(hive.Name, someone.Place.Line, someone.Place.Column)) { RootOf = 1 }
                .Say("src", $"{Template}").Say("figure.skeletonDataAsset", $"Skeletons/{someone.Name}");
        }
    }
}
