using static Larkmoor.Frame.LevelsManager;

namespace Larkmoor.Tests;

/// <summary>A test that plays hidden-object rounds, in rooms of its own that are full of squares.</summary>
public abstract class RoundTest : EconomyTest
{
    /// <summary>A thing that a room hides: its name, where its middle is, and how large it is. No more than 40 units of it can be tapped.</summary>
    protected sealed record Thing(string Name, float X, float Y, float Size = 40);

    private readonly string folder = Directory.CreateTempSubdirectory("rooms-").FullName;

    protected static UniversalController Session => UniversalController.Instance;
    protected static HOGame Game => (HOGame)Session.Game!;
    protected static HOController Controller => HOController.Instance;
    protected static LocationModel Attic => Get<LocationModel>("Locations.Attic");

    protected RoundTest()
    {
        var levels = InstancesManager.LevelsManager!;
        levels.fadingTime = 0.1f;
        Scenes.Define("Home", static () => new SceneObject("Home"));
        levels.Levels.Add(new Level { id = 50, name = "Home" });
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>So many things, none near another, called "a", "b" and so on.</summary>
    protected static Thing[] Scattered(int count) => [.. Enumerable.Range(0, count).Select(i => new Thing(NameOf(i), i % 10 * 90 - 405, i / 10 * 90 - 180))];

    /// <summary>Letters only: what follows a number does not count.</summary>
    private static string NameOf(int i) => i < 26 ? $"{(char)('a' + i)}" : $"{NameOf(i / 26 - 1)}{(char)('a' + i % 26)}";

    /// <summary>Furnishes a location with sets of things.</summary>
    protected void Furnish(string location, params Thing[][] groups) => TestTemplates.Mount(folder, (location + "_scene", $"""
        <Object name="{location}_scene" class="HOGameActivator" background="#background" HOGroups="{string.Join(' ', groups.Select((_, i) => $"#Set{i}"))}">
          <Object name="background" class="InputSink" z="900"><Component type="BoxCollider" size="2400 1024 1"/></Object>
          {string.Concat(groups.Select(Set))}
        </Object>
        """));

    private static string Set(Thing[] things, int index)
    {
        // Numbers tell the pictures of one thing apart.
        var objects = things.GroupBy(static t => HOSelections.GetShortName(t.Name)).ToList();
        return $"""
            <Object name="Set{index}" class="HOGroup" HOObjects="{string.Join(' ', objects.Select(o => $"#{index}-{o.Key}"))}">
              {string.Concat(objects.Select(o => $"""<Object name="{o.Key}" id="{index}-{o.Key}" class="HOObject">{string.Concat(o.Select(Picture))}</Object>"""))}
            </Object>
            """;

        static string Picture(Thing thing) => $"""
            <SlicedSprite name="{thing.Name}" class="HOVisualObject" collection="Atlases/interface" spriteName="pad" size="{thing.Size} {thing.Size}" x="{thing.X}" y="{thing.Y}" z="200">
              <Component type="BoxCollider" size="{MathF.Min(thing.Size, 40)} {MathF.Min(thing.Size, 40)} 1"/>
            </SlicedSprite>
            """;
    }

    /// <summary>Begins a game with one location.</summary>
    protected void Begin(string location = "", string settings = "", params (string Path, string Text)[] more)
    {
        Begin([("Locations.Attic", $$"""{ "$type": "Location", "timeModeValues": { "0": 100 } {{location}} }"""),
            ("Settings.HOSettingsModel", $$"""{ "$type": "HOSettings", "SkillLevels": [{ "Points": 0, "ItemsCount": 6 }], "LocLevels": { "LocLevels": [{ "Level": 0 }] } {{settings}} }"""),
            ("Settings.TextOneWordSettings", """{ "$type": "OneWordRounds", "ItemsCountForOneWordPerStarsNum": [8, 9, 10] }"""), .. more]);
        if (Scenes.ActiveName != "Home") GoHome();
    }

    protected void GoHome()
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo("Home"));
        Arrive();
    }

    protected void Arrive() => Assert.True(Host.StepUntil(static () => !IsLevelLoading, 600), $"{levelLoadingState} in {Scenes.ActiveName}");

    /// <summary>Goes to a location and waits until its round can be played.</summary>
    protected void Play(string location = "Attic", SceneAndGUIModifier? mode = null)
    {
        Enter(location, mode);
        SeeOpening();
    }

    protected void SeeOpening()
    {
        Assert.True(Host.StepUntil(static () => InputHelper.State == InputHelper.StateOfInput.ON, 300));
        Host.Step();
    }

    /// <summary>Goes to a location and sees the round's opening from its beginning.</summary>
    protected void Enter(string location = "Attic", SceneAndGUIModifier? mode = null)
    {
        Session.MountLocationModel(Get<LocationModel>("Locations." + location));
        Session.HOSceneAndGUIModifier = mode ?? HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
        Assert.True(Session.LaunchScene(false));
        Arrive();
    }

    /// <summary>Finds everything and closes the window that tells so, which leads back.</summary>
    protected void Win()
    {
        while (Game.Playable) Find(Game.HOActiveObjects[0]);
        Host.Step(40);
        Host.Press(KeyCode.Escape);
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Home", 300));
        Arrive();
    }

    /// <summary>Clicks on something that is sought, and waits until it has gone.</summary>
    protected void Find(HOVisualObject thing)
    {
        Host.StepUntil(static () => !DropController.Instance.AreDropsExist(), 600);  // they can lie over things
        Host.Tap(thing.SceneObject);
        Assert.True(Host.StepUntil(() => !thing.Exists, 300), $"{thing.SceneObject.Name} is not found");
    }
}
