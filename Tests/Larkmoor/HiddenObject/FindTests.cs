/*
 * Follows a find from the tap through the burst, the flight of the picture and the stroke to the
 * end of the thing. PlayAttic starts a round with twelve things; a test then sets off a find by
 * tap, Find or ForcedStart and steps frames to look at a chosen moment. The frame counts are tied
 * to the length of the animations and change with them. Things lie under the scene camera and the
 * list under the GUI camera, so places are compared on the screen.
 */
namespace Larkmoor.Tests;

/// <summary>From the tap on a thing to its arrival in the list.</summary>
public sealed class FindTests : RoundTest
{
    private void PlayAttic()
    {
        Furnish("Attic", Scattered(12));
        Begin();
        Play();
    }

    [Theory]
    [InlineData(1024, 768, 100)]
    [InlineData(1024, 768, 170)]
    [InlineData(1792, 768, 100)]
    [InlineData(2732, 1536, 130)]
    public void APictureFliesFromWhereItIsSeenToItsName(int width, int height, float zoom)
    {
        Host.Resize(width, height);
        PlayAttic();
        CameraZoomer.Instance!.CurrentZoom = zoom;
        Host.Step(2);
        var thing = Game.HOActiveObjects[0];
        // Fetched before the find begins, while the name still belongs to this thing.
        var name = Controller.GetControlByObject(thing.MyHOObject!)!;
        thing.MyHOObject!.ForcedStart();
        Assert.True(Host.StepUntil(static () => Flying.Exists, 40));
        var (copy, picture) = (Flying!, thing.Sprite!.UntrimmedBounds);
        // The thing itself is hidden as soon as its copy flies, or the picture would be seen
        // twice.
        Assert.Equal(0, thing.SceneObject.GetSpriteAlpha());
        // The copy must start where the thing was seen, to one pixel at a height of 768 and two at
        // 1536.
        Assert.InRange(Vector2.Distance(InScene(picture.Min), OnScreen(copy.WorldCorners[0])), 0, height / 768f);
        Assert.InRange(Vector2.Distance(InScene(picture.Max), OnScreen(copy.WorldCorners[2])), 0, height / 768f);

        Host.Step(29);
        Assert.InRange(Vector2.Distance(copy.Transform.Position.ToVector2(), name.Transform.Position.ToVector2()), 0, 60);
        Assert.InRange(copy.Alpha, 0.5f, 0.53f);
        // The remainder brings any angle between -180 and 180: 190 becomes -170 and counts as 170,
        // so the direction of the turn does not matter.
        Assert.InRange(MathF.Abs(MathF.IEEERemainder(copy.Transform.Angles.Z, 360)), 170, 180);
        Host.Step(2);
        Assert.False(copy.Exists);

        Vector2 InScene(Vector3 corner) => OnScreen(thing.Transform.PointToWorld(corner), InstancesManager.SceneLayersManager.SceneCamera);
    }

    private static UISprite? Flying => Scenes.Find("FlyingObject")?.Get<UISprite>();
    private static Vector2 OnScreen(Vector3 place, Camera? camera = null) => (camera ?? InstancesManager.SceneLayersManager.GUICamera!).WorldToScreen(place).ToVector2();

    [Fact]
    public void WithoutAListThingsAreFoundAllTheSame()
    {
        PlayAttic();
        Game.HOPanelViewController = null;
        var (thing, ended) = (Game.HOActiveObjects[0].MyHOObject!, 0);
        thing.ObjectEndAction += _ => ended++;
        thing.ForcedStart();
        thing.ForcedStart();  // by two tools
        Host.Step(28);
        // The find counts at once, though ObjectEndAction is called later; the second start adds
        // nothing to either.
        Assert.Equal((1, 0), (Game.CollectedHOCount, ended));
        Host.Step(4);
        Assert.Equal(1, ended);
    }

    [Theory]
    [InlineData(LoadableResources.HOParticlesRound)]
    [InlineData(LoadableResources.HOParticlesTail)]
    [InlineData(LoadableResources.HOFlyingObject)]
    [InlineData(LoadableResources.HOFoundPoints)]
    [InlineData(LoadableResources.HOFoundStroke)]
    public void AMissingEffectNeverCostsTheFind(string effect)
    {
        PlayAttic();
        Host.Faults.FailNext(effect);
        Find(Game.HOActiveObjects[0]);
        // The prepared failure hits the first load. If the find had not asked for the effect, this
        // load would fail instead.
        Assert.True(Assets.Load<SceneObject>(effect).Exists, "The find has not asked for it.");
        Assert.Equal((5, 4), (Game.HOObjects.Count, Game.HOActiveObjects.Count));
    }

    [Fact]
    public void ARoundWithoutItsSoundsCanBeWon()
    {
        foreach (var sound in InstancesManager.AudioManager!.GetGroup("Effects")!.sounds) (sound.clip, sound.path) = (null, "Sounds/gone");
        PlayAttic();
        Win();
        Assert.True(Attic.HOData.Points > 0);
        // The same sound may be asked for many times, so repeated messages count as one.
        Assert.Equal(["Failed to load Sounds/gone"], TakeErrors().Distinct());
    }

    /// <summary>In the burst, in flight, while the name is swept away, while the next one springs in.</summary>
    [Theory]
    [InlineData(15)]
    [InlineData(45)]
    [InlineData(70)]
    [InlineData(95)]
    public void LeavingGivesBackWhatAFindHolds(int frames)
    {
        PlayAttic();
        Host.Tap(Game.HOActiveObjects[0].SceneObject);
        Host.Step(frames);
        var battery = InstancesManager.BatteryManager;
        Assert.Equal(60, Clock.TargetRate);
        GoHome();
        Host.Step(120);
        // The economy rate takes effect just when nothing holds the higher one any more; a find
        // that kept its hold would leave 60.
        battery.SetProfile(BatteryManager.EnergyProfiles.Economy);
        Assert.Equal(26, Clock.TargetRate);
    }

    [Fact]
    public void WhatIsNotSoughtYetIsAMiss()
    {
        PlayAttic();
        // The last in order is not in the list yet, so a click on it counts as a miss.
        var waiting = Game.HOVisualObjectsWithOrder![^1];
        Host.Mouse.Click(OnScreen(waiting.Transform.Position, InstancesManager.SceneLayersManager.SceneCamera));
        Host.Step(2);
        Assert.Equal(0, Game.CollectedHOCount);
        Assert.Contains(Host.Drawn, static d => d.Name == "miss");
    }
}
