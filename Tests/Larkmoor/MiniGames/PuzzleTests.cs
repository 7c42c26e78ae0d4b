/*
 * Plays the picture puzzle in its real scene with a simulated mouse, and measures the game's
 * pictures without a scene. Play gives the place its difficulty, launches the scene and, if asked,
 * presses start; Game is then the running puzzle that the tests and helpers read. Host.Step moves
 * the game on by frames, so a check on positions has to come after enough steps for the pieces to
 * settle.
 */
using Larkmoor.MiniGames.Puzzle;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>The picture puzzle with the game's own easel and design.</summary>
public sealed class PuzzleTests() : VisitTest(player: new PreparedPlayer { Level = 16, Items = { [RingHint.Path] = 50 } })
{
    private static PuzzleGame Game => (PuzzleGame)UniversalController.Instance.Game!;

    // The number of stars picks an entry of SkillLevels, whose points the place gets before it is
    // mounted: 0 leads to 9 pieces and 5 to 30. Without starts it returns while the round is still
    // waiting for its button.
    private void Play(int stars, string? picture = null, bool starts = true)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Puzzle")!;
        place.HOData.Points = UniversalController.Instance.HOSettings.SkillLevels[stars].Points;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        // One level with one picture replaces the whole list, so the game cannot choose another.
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

    // Holds only while no piece is moving or being dragged, because positions are compared
    // exactly. Callers let some frames pass first.
    private static void EachLiesOnATileOfItsOwn()
    {
        var places = Game.Elements.Select(static piece => piece.GetTilePosition().ToVector2()).ToList();
        Assert.Equal(places.Count, places.Distinct().Count());
        Assert.All(Game.Elements, static piece => Assert.Equal(piece.GetTilePosition().ToVector2(), piece.Transform.LocalPosition.ToVector2()));
    }

    // Idle is taken to mean not yet home. First throws if no such piece is left, so ask only while
    // the game is playable.
    private static PuzzleElement Away => Game.Elements.First(static piece => piece.State == PuzzleElement.StateType.Idle);
    // The piece now lying where the given one belongs, which is the one to change places with.
    private static PuzzleElement AtHomeOf(PuzzleElement piece) => Game.GetElement(piece.TargetTileX, piece.TargetTileY);

    // Fewest and most stars, once with two clicks and once with a drag for each exchange.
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
            // Both points are taken before the button goes down, since a drag moves the piece that
            // is aimed at.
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
            // Gives the exchange time to end; a piece still on its way would fail the position
            // check.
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
        // Screen points of the tiles, taken once. They stay valid targets however the pieces
        // change places later.
        var tiles = Game.Elements.Select(static piece => Aim.At(piece.SceneObject)).ToList();
        // Hints and luck can finish the puzzle early, and then there is nothing left to press.
        for (var i = 0; i < 150 && Game.Playable; i++)
        {
            var drags = Randomizer.GetRandBool();
            Host.Mouse.MoveTo(Randomizer.GetRandomElement(tiles));
            Host.Step(1);
            Host.Mouse.Down();
            Host.Step(1);
            // Without this move the button is released where it was pressed, which makes a click.
            if (drags) Host.Mouse.MoveTo(Randomizer.GetRandomElement(tiles));
            Host.Step(2);
            Host.Mouse.Up();
            // This is shorter than the 25 frames allowed for an exchange above, so the next press
            // often meets moving pieces.
            Host.Step(Randomizer.GetRandValue(1, 12));
            // At most 15 presses in 150 rounds, well within the 50 hints the player holds.
            if (i % 10 == 0) Game.HintLayer!.OnHintPress(RingHint.Path);
        }
        Host.Step(30);
        EachLiesOnATileOfItsOwn();
    }

    // Pausing and resuming before the start must not set the clock going: after 120 frames the
    // remaining time is still the same, and it falls only once the button is clicked.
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

    // With a picture that cannot be found the start button stays hidden, but the exit appears and
    // leads back to the map.
    [Fact]
    public void WithoutAPictureThereIsAWayOut()
    {
        Enter();
        Play(0, "MiniGames/Puzzle/Nowhere", starts: false);
        var exit = Game.Activator.ExitButton!;
        Assert.True(Host.StepUntil(() => exit.Transform.Parent!.SceneObject.Active, 300));
        Assert.False(Game.View.startButton!.Active);
        // Read after the launch, so the later rise shows that leaving gives energy back.
        var energy = PlayerController.Instance.PlayerInfo.Energy;
        Host.Tap(exit.SceneObject);
        Assert.True(PlayerController.Instance.PlayerInfo.Energy > energy);
        Arrive("Map");
        Assert.Contains(TakeErrors(), static error => error.Contains("There is no picture"));
    }

    /// <summary>Bare sky, floor or water would make pieces that nobody can tell apart once the colours are gone.</summary>
    [Fact]
    public void NoTwoPiecesLookAlike()
    {
        var levels = CurrentGameState.Instance.GetModel<PuzzleGameSettings>(PuzzleGameSettings.Path)!.Settings;
        // Each picture is paired with the grid of its own level, because the grid decides what a
        // single piece shows.
        var pictures = levels.SelectMany(static level => level.Sprites.Select(picture => (picture.CollectionName, level.TilesX, level.TilesY))).ToList();
        Assert.True(pictures.Count >= 18);
        Assert.Equal(pictures.Count, pictures.DistinctBy(static picture => picture.CollectionName).Count());
        Assert.All(pictures, static picture => Assert.True(Difference(picture.CollectionName, picture.TilesX, picture.TilesY) > Recognisable, $"{picture}"));
    }

    // A root mean square on a brightness scale of 0 to 1, so 0.08 is about 20 of 255 steps.
    private const float Recognisable = 0.08f;

    /// <summary>How much the brightness of the two most similar pieces differs.</summary>
    private static float Difference(string picture, int tilesX, int tilesY)
    {
        const int Samples = 12;
        var sprite = Assets.Load<SceneObject>(picture)!.Get<ClippedSpriteCustom>()!;
        var packed = Assets.Bytes($"Atlases/{sprite.Collection!.AssetName}/page1")!;
        // Corners 0 and 2 of the sprite serve as opposite ends of its rectangle on the atlas page.
        var (pixels, (width, height), from, to) = (PackedPixels.Unpack(packed), PackedPixels.Size(packed), sprite.Definition!.TexCoords[0], sprite.Definition.TexCoords[2]);
        var pieces = new List<float[]>();
        // Takes 144 samples a piece at the centres of a 12 by 12 grid. For example, i = 13 is
        // column 1, row 1, at 1.5 / 12 = 0.125 of the tile in both directions.
        for (var y = 0; y < tilesY; y++)
            for (var x = 0; x < tilesX; x++)
                pieces.Add([.. Enumerable.Range(0, Samples * Samples).Select(i => LightAt(x + (i % Samples + 0.5f) / Samples, y + (i / Samples + 0.5f) / Samples))]);
        // Comparing indices takes each pair once and no piece with itself: 9 pieces make 36 pairs,
        // 30 make 435. The smallest difference decides.
        return (from first in pieces.Index() from second in pieces.Index() where first.Index < second.Index
                select MathF.Sqrt(first.Item.Zip(second.Item, static (a, b) => (a - b) * (a - b)).Average())).Min();

        // What is finer than a few pixels is no help.
        float LightAt(float x, float y)
        {
            // Here x and y count in tiles. The vertical coordinate is turned over, because the
            // pixel rows are counted from the other end.
            var (left, top) = ((from.X + (to.X - from.X) * x / tilesX) * width, (1 - from.Y - (to.Y - from.Y) * y / tilesY) * height);
            return Enumerable.Range(0, 16).Average(i =>
            {
                // Averages 16 pixels at offsets of -6, -3, 0 and 3 in both directions, held inside
                // the page. A pixel takes four bytes, hence the final factor.
                var at = (Math.Clamp((int)top + (i / 4 - 2) * 3, 0, height - 1) * width + Math.Clamp((int)left + (i % 4 - 2) * 3, 0, width - 1)) * 4;
                return (0.3f * pixels[at] + 0.59f * pixels[at + 1] + 0.11f * pixels[at + 2]) / 255;
            });
        }
    }
}
