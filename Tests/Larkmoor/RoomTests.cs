/*
 * Walks through the first scenes with a mouse or a finger and checks that ways, touches and
 * textures behave. Play loads the game and goes by the map to the attic, where the tests begin.
 * Things are found by name or by the sprite of their corner sign, turned into window coordinates
 * by PlaceOf and touched there, so a click takes the same way as a player's. Go adds the wait for
 * the next scene.
 */
namespace Larkmoor.Tests;

/// <summary>The first places that a player comes to.</summary>
public sealed class RoomTests : GameTest
{
    private static string Sign => Find("text").Get<SceneText>()!.Text;

    private static SceneObject Find(string name) => Scenes.Find(name) ?? throw new InvalidOperationException($"There is no '{name}'.");

    /// <summary>
    /// Single throws unless exactly one corner bears the sign, so a missing or doubled sign fails
    /// here.
    /// </summary>
    private static SceneObject Corner(string sign)
    {
        var corners = new List<CornerSample>();
        Scenes.AllOf(corners);
        return corners.Single(c => c.SceneObject.Child("sign")!.Sprite()!.SpriteName == sign).SceneObject;
    }

    /// <summary>
    /// Takes the last camera whose mask has the bit of the item's layer: for layer 5 that is bit
    /// 32. Another camera would give a different place in the window.
    /// </summary>
    private static Vector2 PlaceOf(SceneObject item) =>
        Camera.All.Last(c => (c.CullingMask & 1 << item.Layer) != 0).WorldToScreen(item.Transform.Position).ToVector2();

    /// <summary>Clicks with the mouse, or taps with a finger where there is none.</summary>
    private void Touch(Vector2 place)
    {
        Host.Step(2);
        if (Platformer.HasMouse)
        {
            Host.Mouse.Click(place);
            return;
        }
        // The finger stays down for one step and gets another after lifting, so that the game sees
        // press and release in separate frames.
        Host.Fingers.Down(0, place);
        Host.Step();
        Host.Fingers.Up(0);
        Host.Step();
    }

    /// <summary>
    /// The scene's name alone is not enough: while the level is still loading, its things cannot be
    /// relied on.
    /// </summary>
    private void Go(SceneObject by, string to)
    {
        Touch(PlaceOf(by));
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == to && !LevelsManager.IsLevelLoading, 300), $"still in {Scenes.ActiveName}");
    }

    private void Play()
    {
        Load();
        Host.Step(60);
        Go(Find("play"), "Map");
        InstancesManager.LevelsManager!.GoByWay("Map_To_Attic");
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == "Attic" && !LevelsManager.IsLevelLoading, 300));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WaysLeadFromTheStreetThroughTheRooms(bool mouse)
    {
        Host.Mouse.Present = mouse;
        Play();
        Go(Corner("sign-next"), "Harbour");
        Go(Corner("sign-restart"), "Harbour");
        Go(Corner("sign-back"), "Attic");
        var camera = Find("Camera").Get<Camera>()!;
        // Size times aspect is half the camera's width, so the sign keeps 43 units from the right
        // edge. With size 384 and aspect 4:3 that is 512 - 43 = 469.
        Assert.Equal(new Vector3(camera.OrthographicSize * camera.Aspect - 43, -341, 0), Corner("sign-next").Transform.Position.Z(0));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ThingsAreTouchedOnlyWhereNoWindowLies(bool mouse)
    {
        Host.Mouse.Present = mouse;
        Play();
        // The place is kept from before the window opens, so that the second touch hits the same
        // spot.
        var globe = PlaceOf(Find("Telescope"));
        Touch(globe);
        Assert.Equal("Telescope: click", Sign);
        Touch(PlaceOf(Corner("sign-menu")));
        Host.Step(60);
        // The sign is emptied, so that a touch that got through the window would show as new text.
        Find("text").Get<SceneText>()!.Text = "";
        Touch(globe);
        Assert.Equal("", Sign);
    }

    [Fact]
    public void AtlasesComeAndGoWithTheListOfPictures()
    {
        Play();
        Host.Step(60);
        // Measured before the list is opened: the size must return to exactly this once the list
        // is closed.
        var before = DynamicResourcesManager.Instance.LoadedTexturesSize;
        Touch(PlaceOf(Corner("sign-menu")));
        Host.Step(60);
        var seen = new HashSet<string>();
        Host.Mouse.MoveTo(new Vector2(512, 384));
        for (var i = 0; i < 100; i++)
        {
            Host.Mouse.Wheel(-3);
            Host.Step(10);
            // Names are gathered while scrolling, because only a part of the pictures is drawn at
            // any one time.
            foreach (var drawn in Host.Drawn) if (drawn.Name is { } name) seen.Add(name);
        }
        Assert.InRange(SamplePicture.All.Count(p => seen.Contains(p.Sprite)), 500, 700);
        // Scrolling past hundreds of pictures may at most double the textures held, so atlases out
        // of sight have to be let go on the way.
        Assert.InRange(DynamicResourcesManager.Instance.LoadedTexturesSize, 0, before * 2);
        Host.Press(KeyCode.Escape);
        Host.Step(120);
        Assert.Equal(before, DynamicResourcesManager.Instance.LoadedTexturesSize);
    }
}
