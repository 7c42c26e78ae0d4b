/*
 * Plays the pairs game in its real scene: clearing the heap, dragging pictures, using the tool and
 * failing to build a heap. Play sets the points for a number of stars, mounts the place, may
 * replace the level settings, and launches. Tests then either select items on the game directly or
 * move the host's mouse, which needs steps in between for the input to be noticed. The game's
 * Pairs and Items shrink as pairs are taken, so tests that go through them copy the list or ask
 * again each time.
 */
using Larkmoor.MiniGames.Pairs;
using Larkmoor.Prepared;
using Larkmoor.Utilities;

namespace Larkmoor.Tests;

/// <summary>Pairs with the game's own rug and design.</summary>
public sealed class PairsTests() : VisitTest(player: new PreparedPlayer { Level = 16, Items = { [PairsHint.Path] = 50 } })
{
    private static PairsGame Game => (PairsGame)UniversalController.Instance.Game!;

    private void Play(int stars, PairsLevelSettings? level = null, bool works = true)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Pairs")!;
        place.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[stars].Points;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        // The controller exists once the place is mounted, and the heap is built after the launch,
        // so the settings are replaced between the two.
        if (level is not null) PairsGameController.Instance!.Settings!.Settings = [level];
        Assert.True(UniversalController.Instance.LaunchScene(false));
        // A heap that cannot be built never becomes playable, so the caller waits for what happens
        // instead.
        if (!works) return;
        Arrive("PairsGame");
        Host.Step(3);
    }

    /// <summary>Pairs that nothing covers, until none is left.</summary>
    [Theory]
    [InlineData(0, 10)]
    [InlineData(1, 12)]
    [InlineData(2, 16)]
    [InlineData(3, 21)]
    [InlineData(4, 26)]
    [InlineData(5, 28)]
    public void TheHeapIsClearedFromTheTop(int stars, int pairs)
    {
        // Seeded before Play, which deals the heap, so each case gets the same one in each run.
        Randomizer.InitState(stars);
        Play(stars);
        Assert.Equal((pairs, 2 * pairs), (Game.Pairs.Count, Game.Items.Count));
        Assert.All(Game.Items, static item => Assert.NotNull(item.Sprite!.Definition));
        while (Game.Pairs.Count > 0)
        {
            // A fresh copy for each round, because selecting the second item removes the pair from
            // the game's list.
            var items = Game.Items.ToList();
            // Both pictures have to be uncovered. First throws when there is no such pair, so a
            // heap that cannot be cleared from the top fails here instead of looping forever.
            var (first, second) = Game.Pairs.First(pair => !Game.CheckItemParticlyOverlap(pair.First, pair.Second, items) && !Game.CheckItemParticlyOverlap(pair.Second, pair.First, items));
            Game.OnItemSelected(first);
            Game.OnItemSelected(second);
        }
        Assert.Equal((MiniGameState.GameWin, pairs), (Game.State, PairsGameController.Instance!.Info.ItemsCount));
    }

    [Theory]
    [InlineData(60)]
    [InlineData(30)]
    [InlineData(10)]
    public void ADraggedPictureStaysUnderTheHandAndComesToTheFront(int framesPerSecond)
    {
        var frame = 1f / framesPerSecond;
        Play(0);
        var item = Game.Items[^1];
        var start = item.Transform.Position;
        // The move goes toward the middle, so that the edge of the rug does not stop it: from X 80
        // it is -60, to 20.
        var aside = start.X > 0 ? -60 : 60;
        var from = Aim.At(item.SceneObject);
        Host.Mouse.MoveTo(from);
        Host.Step(2);
        Host.Mouse.Down();
        Host.Step(2);
        Host.Mouse.MoveTo(from + new Vector2(aside, 0));
        for (var i = 0; i < 20; i++)
        {
            Host.Step(seconds: frame);
            // Dividing by the signed distance gives 0 at the start and 1 at the goal in both
            // directions; -30 of -60 is 0.5. Long frames must not carry the picture past the goal.
            Assert.InRange((item.Transform.Position.X - start.X) / aside, -0.01f, 1.01f);  // never beyond the pointer
        }
        Assert.True(Vector2.Distance((item.Transform.Position - start).ToVector2(), new Vector2(aside, 0)) < 1.5f);
        Host.Mouse.MoveTo(from + new Vector2(2000, 0));
        for (var i = 0; i < 20; i++) Host.Step(seconds: frame);
        Assert.InRange(item.Transform.Position.X, start.X, Game.Activator.MaxX);  // the rug ends there
        // The smallest Z is the front, so the dragged picture has to have it.
        Assert.Equal(item, Game.Items.MinBy(static other => other.Transform.LocalPosition.Z));
        Host.Mouse.Up();
        Host.Step(3);
        Assert.Equal(InputManager.RaycastModeType.RayCast, InstancesManager.InputManager.RaycastMode);
    }

    /// <summary>What lies on what goes by where things lie now.</summary>
    [Fact]
    public void WhatWasDraggedCoversOthersWhereItWasDropped()
    {
        Play(0);
        var items = Game.Items.ToList();
        var top = items[^1];
        // Looks for a picture with nothing on it: each other one either lies deeper, with a
        // greater Z, or does not touch it. The top picture and its partner are left out.
        var low = items.First(item => item != top && item != top.PairItem && items.TrueForAll(other => other == item || other.Polygons.Z > item.Polygons.Z || !item.Polygons.CheckCollision(other.Polygons)));
        var way = (low.Transform.Position - top.Transform.Position).ToVector2();
        Assert.False(IsCovered(low));
        // Moved by the distance between the two, top lands on low, and the opposite move uncovers
        // it again.
        Drag(top, way);
        Assert.True(IsCovered(low));
        Drag(top, -way);
        Assert.False(IsCovered(low));
        // Now low is dropped on the place of top. It was moved last and lies in front, so the
        // roles are reversed.
        Drag(low, -way);
        Assert.Equal((false, true), (IsCovered(low), IsCovered(top)));

        bool IsCovered(Item item) => Game.CheckItemParticlyOverlap(item, item.PairItem!, items);
    }

    private void Drag(Item item, Vector2 way)
    {
        Host.Mouse.MoveTo(Aim.At(item.SceneObject));
        Host.Step(2);
        Host.Mouse.Down();
        Host.Step(2);
        // A picture moves as far as the pointer does, so a distance between two pictures can be
        // used as the way of the mouse.
        Host.Mouse.MoveTo(Host.Mouse.Position + way);
        Host.Step(60);
        Host.Mouse.Up();
        Host.Step(60);
    }

    /// <summary>Wherever the heap lies.</summary>
    [Fact]
    public void AChosenPictureBouncesBackToItsPlace()
    {
        Play(0);
        // The heap is shifted by 100, so a bounce reckoned from a fixed height would miss the
        // range below.
        Game.Activator.heap!.LocalPosition += new Vector3(0, 100, 0);
        var item = Game.Items[^1];
        var start = item.Transform.Position;
        Game.OnItemSelected(item);
        Host.Step(20);
        Assert.InRange(item.Transform.Position.Y - start.Y, 1, 21);
        // Choosing the same picture again lets it go, and it must end exactly where it started.
        Game.OnItemSelected(item);
        Host.Step(60);
        Assert.Equal(start, item.Transform.Position);
    }

    /// <summary>Two pairs may look alike; the two that are left are a pair then.</summary>
    [Fact]
    public void WhatIsLeftOfTwoPairsIsAPair()
    {
        Play(0);
        var ((a1, a2), (b1, b2)) = (Game.Pairs[^1], Game.Pairs[^2]);
        // All four pictures now look alike, so a1 and b2 match although they come from different
        // pairs.
        foreach (var item in new[] { b1, b2 }) item.Sprite!.SpriteName = a1.Picture;
        Game.OnItemSelected(a1);
        Game.OnItemSelected(b2);
        Assert.Equal((a2, b1), (b1.PairItem, a2.PairItem));
        Assert.Equal(HOHintLayer.ReturnType.NormalPress, Game.HintLayer!.OnHintPress(PairsHint.Path));
        // Of ten pairs, one was chosen by hand and one taken by the tool. The tool took a2 and b1,
        // so the new partnership holds for tools as well.
        Assert.Equal(8, Game.Pairs.Count);
        Assert.DoesNotContain(a2, Game.Items);
        Assert.DoesNotContain(b1, Game.Items);
    }

    /// <summary>The tool comes while a picture is in the hand; what is left can still be cleared.</summary>
    [Fact]
    public void TheToolMayTakeWhatIsHeld()
    {
        Play(0);
        var held = Game.Pairs[^1].First;
        Host.Mouse.MoveTo(Aim.At(held.SceneObject));
        Host.Step(2);
        Host.Mouse.Down();
        Host.Step(2);
        Host.Mouse.MoveTo(Host.Mouse.Position + new Vector2(0, 40));
        Host.Step(4);
        Assert.Equal(HOHintLayer.ReturnType.NormalPress, Game.HintLayer!.OnHintPress(PairsHint.Path));
        Host.Step(10);
        // The button is released after the held picture has gone, which must not disturb the game.
        Host.Mouse.Up();
        Host.Step(200);
        Assert.Equal((9, false), (Game.Pairs.Count, held.Exists));
        while (Game.Pairs.Count > 0)
        {
            // Takes the first pair each time, whatever covers it. The loop ends only if both
            // selections remove the pair.
            var (first, second) = Game.Pairs[0];
            Game.OnItemSelected(first);
            Game.OnItemSelected(second);
        }
        Assert.Equal(MiniGameState.GameWin, Game.State);
    }

    [Fact]
    public void DevelopersSeeTheShapesThatAreMeasured()
    {
        Play(0);
        var panel = new SceneObject("panel").Add<HOCheats>();
        panel.ShowHidden();
        Host.Step(2);
        Assert.All(Game.Items, static item => Assert.NotNull(item.GetBelow<LineStrip>()));
        // The second call switches the outlines off again.
        panel.ShowHidden();
        Host.Step(2);
        Assert.All(Game.Items, static item => Assert.Null(item.GetBelow<LineStrip>()));
    }

    [Fact]
    public void AHeapWithoutPicturesCostsNothing()
    {
        Enter();
        // The set is a number cast to the enum, and no heap can be made from it; works is false
        // because the game never starts.
        Play(0, new StrictPairsLevelSettings { Set = (PairsLevelSettings.SetType)9 }, works: false);
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "PairsGame", 900));
        Arrive("Map");
        Host.Step(60);
        Assert.Equal("ID_Text_MessageLocationIsClosed", Message);
        Assert.Single(TakeErrors());
    }

    [Theory]
    [InlineData(0.5f, 0.5f, 0.25f)]
    [InlineData(2, 0, 0)]
    [InlineData(0, 0, 1)]
    public void SharedAreasAreMeasured(float x, float y, float shared)
    {
        ConvexPolygon2D Square(float left, float low) => new([new(left, low), new(left + 1, low), new(left + 1, low + 1), new(left, low + 1)]);
        // Squares with sides of 1, shifted by 0.5 both ways, share 0.5 by 0.5, which is 0.25. Two
        // apart they share nothing, and on the same spot all of 1. The last argument compares to
        // three decimals.
        Assert.Equal(shared, ConvexPolygon2D.GetIntersectionArea(Square(0, 0), Square(x, y)), 3);
    }
}
