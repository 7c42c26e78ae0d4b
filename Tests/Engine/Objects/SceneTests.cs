/*
 * Checks when scene loads take effect and which objects outlive them: a load waits for the next
 * step and replaces what is there, while adding and unloading act at once. The Loaded handler
 * notes the scene's name, the added flag and whether "first" still exists, so the final list shows
 * both the order of events and that old objects are gone before a replacing load is announced.
 */
namespace Engine.Tests.Objects;

public class SceneTests : EngineTest
{
    [Fact]
    public void ALoadTakesEffectInTheNextFrameAndKeepsWhatSurvives()
    {
        var events = new List<string>();
        Scenes.Define("one", () => new SceneObject("first"));
        Scenes.Define("two", () => new SceneObject("second"));
        Scenes.Loaded += (name, added) => events.Add($"{name} {added} first:{Scenes.Find("first").Exists}");
        Scenes.Load("one");
        Assert.Null(Scenes.Find("first"));
        Host.Step();
        var first = Scenes.Find("first");
        Assert.True(first.Exists);
        new SceneObject("root").SurviveSceneLoads();

        Scenes.Add("two");
        Assert.True(Scenes.Find("second").Exists);
        Scenes.Unload("two");
        Assert.Null(Scenes.Find("second"));

        var load = Scenes.LoadAsync("two");
        Host.Step();
        Assert.True(load.Done);
        Assert.False(first.Exists);
        Assert.True(Scenes.Find("root").Exists);
        Assert.Equal("two", Scenes.ActiveName);
        Assert.Equal(["one False first:True", "two True first:True", "two False first:False"], events);
        Assert.Throws<ArgumentException>(() => Scenes.Load("three"));
    }
}
