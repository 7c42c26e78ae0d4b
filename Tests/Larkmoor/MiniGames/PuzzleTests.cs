using Larkmoor.MiniGames.Puzzle;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>The picture puzzle with the game's own easel and design.</summary>
public sealed class PuzzleTests() : VisitTest(player: new PreparedPlayer { Level = 16, Items = { [RingHint.Path] = 50 } })
{
    private static PuzzleGame Game => (PuzzleGame)UniversalController.Instance.Game!;

    private void Play(int stars, string? picture = null, bool starts = true)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Puzzle")!;
        place.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[stars].Points;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        if (picture is not null) PuzzleGameController.Instance!.Settings!.Settings = [new() { Sprites = [new() { CollectionName = picture }] }];
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Arrive("PuzzleGame");
        Host.Step(5);
        if (!starts) return;
        Assert.True(Host.StepUntil(static () => Game.View.startButton!.Active, 300));
        Game.View.OnStartButtonClick();
        Host.Step(20);
        Assert.True(Game.Playable);
    }

    private static void EachLiesOnATileOfItsOwn()
    {
        var places = Game.Elements.Select(static piece => piece.GetTilePosition().ToVector2()).ToList();
        Assert.Equal(places.Count, places.Distinct().Count());
        Assert.All(Game.Elements, static piece => Assert.Equal(piece.GetTilePosition().ToVector2(), piece.Transform.LocalPosition.ToVector2()));
    }

    private static PuzzleElement Away => Game.Elements.First(static piece => piece.State == PuzzleElement.StateType.Idle);
    private static PuzzleElement AtHomeOf(PuzzleElement piece) => Game.GetElement(piece.TargetTileX, piece.TargetTileY);

    [Theory]
    [InlineData(0, 9, false)]
    [InlineData(0, 9, true)]
    [InlineData(5, 30, false)]
    [InlineData(5, 30, true)]
    public void PiecesAreBroughtHomeWithTheMouse(int stars, int pieces, bool drags)
    {
        Play(stars);
        Assert.Equal(pieces, Game.Elements.Count);
        Assert.DoesNotContain(Game.Elements, static piece => piece.IsTargetPositoin());
        while (Game.Playable)
        {
            var piece = Away;
            var (from, to) = (Aim.At(piece.SceneObject), Aim.At(AtHomeOf(piece).SceneObject));
            if (drags)
            {
                Host.Mouse.MoveTo(from);
                Host.Step(2);
                Host.Mouse.Down();
                Host.Step(2);
                Host.Mouse.MoveTo(to);
                Host.Step(3);
                Host.Mouse.Up();
            }
            else
            {
                Host.Tap(piece.SceneObject);
                Host.Tap(AtHomeOf(piece).SceneObject);
            }
            Host.Step(25);
            Assert.True(piece.IsTargetPositoin());
            EachLiesOnATileOfItsOwn();
        }
        Assert.Equal((MiniGameState.GameWin, pieces), (Game.State, PuzzleGameController.Instance!.Info.ItemsCount));
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow is HOCompleteWindowViewController, 300));
    }

    /// <summary>Any piece is put on any other while some still move, and the ring is used in between.</summary>
    [Fact]
    public void HasteMixesNothingUp()
    {
        Play(5);
        var tiles = Game.Elements.Select(static piece => Aim.At(piece.SceneObject)).ToList();
        for (var i = 0; i < 150 && Game.Playable; i++)
        {
            var drags = Randomizer.GetRandBool();
            Host.Mouse.MoveTo(Randomizer.GetRandomElement(tiles));
            Host.Step(1);
            Host.Mouse.Down();
            Host.Step(1);
            if (drags) Host.Mouse.MoveTo(Randomizer.GetRandomElement(tiles));
            Host.Step(2);
            Host.Mouse.Up();
            Host.Step(Randomizer.GetRandValue(1, 12));
            if (i % 10 == 0) Game.HintLayer!.OnHintPress(RingHint.Path);
        }
        Host.Step(30);
        EachLiesOnATileOfItsOwn();
    }

    [Fact]
    public void TheClockWaitsForTheStart()
    {
        Play(0, starts: false);
        Assert.True(Host.StepUntil(static () => Game.View.startButton!.Active, 300));
        var left = Game.Timer!.RemainingTimeMs;
        Game.PauseTimer();
        Game.ResumeTimer();
        Host.Step(120);
        Assert.Equal((left, false), (Game.Timer!.RemainingTimeMs, Game.Playable));
        Game.View.OnStartButtonClick();
        Host.Step(60);
        Assert.True(Game.Timer!.RemainingTimeMs < left);
    }

    [Fact]
    public void WithoutAPictureThereIsAWayOut()
    {
        Enter();
        Play(0, "MiniGames/Puzzle/Nowhere", starts: false);
        var exit = Game.Activator.ExitButton!;
        Assert.True(Host.StepUntil(() => exit.Transform.Parent!.SceneObject.Active, 300));
        Assert.False(Game.View.startButton!.Active);
        var energy = PlayerController.Instance.PlayerInfo.Energy;
        Host.Tap(exit.SceneObject);
        Assert.True(PlayerController.Instance.PlayerInfo.Energy > energy);
        Arrive("Map");
        Assert.Contains(TakeErrors(), static error => error.Contains("There is no picture"));
    }
}
