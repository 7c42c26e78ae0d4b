/*
 * Plays seven booth games by itself and compares their scores with what a search brings at the
 * same number of stars. Measure starts a headless game, works out the search's points and has
 * Score average two rounds for each level from none to five stars. Play sets up one round, repeats
 * Move until the game is complete and returns to the map. Move does one thing a player would do
 * and returns the seconds to let pass afterwards, so a booth's score reflects a calm pace.
 */
using Engine;
using Larkmoor.MiniGames.Bingo;
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Flow;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.MiniGames.Pairs;
using Larkmoor.MiniGames.Puzzle;
using Larkmoor.MiniGames.Words;
using Larkmoor.Prepared;

namespace Benchmark;

/// <summary>
/// What a win scores by stars, at a calm pace and without tools. A place is known as well after so many points wherever they were made, so a booth
/// brings about as much as a search: as much as one, give or take a tenth, and at most as much as two.
/// </summary>
internal static class Points
{
    /// <summary>
    /// MostMoves only guards against a game that never completes; Play throws beyond it.
    /// </summary>
    private const int MostStars = 5, Rounds = 2, MostMoves = 2000;
    /// <summary>
    /// Seconds of game time in one step while the player thinks.
    /// </summary>
    private const float Step = 0.1f;

    /// <summary>Seconds that a calm player takes for the next pair, pipe, piece or letter, and for a ball from flask to flask.</summary>
    private const float Tiles = 4, Pair = 6, Pipe = 8, Piece = 6, Letter = 3, Ball = 2;

    [Part("--points")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        var host = Host.Headless(new HostOptions { PersistentFolder = folder.FullName });
        host.WaitsForWeb = true;
        new PreparedPlayer { Level = 22 }.Join();
        GameEntry.Start();
        host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished, 100_000);
        TutorialController.ResolveAll();
        InstancesManager.LevelsManager!.useFading = true;  // a round ends when the cover comes
        Places.Go(host, "Map");

        var rounds = UniversalController.Instance.HOSettings;
        // Six values, where the index is the number of stars. Score builds its list in the same
        // order, so Zip below compares equal levels.
        List<double> search = [.. rounds.SkillLevels.Take(MostStars + 1).Select(level => (double)level.ItemsCount * rounds.HowMuchPointsAreGivenFromEachHO)];
        Table.Output.WriteLine($"points of a win, from none to {MostStars} stars");
        Write("a search", search, "");
        foreach (var booth in (string[])["Words", "Flow", "Pairs", "Mahjong", "Puzzle", "Flasks", "Bingo"])
        {
            var points = Score(booth);
            // All six levels must pass. Where a search gives 1,000 points, a booth may average
            // from 900 to 2,000.
            Write(booth, points, points.Zip(search).All(static both => 10 * both.First >= 9 * both.Second && both.First <= 2 * both.Second) ? "met" : "MISSED");
        }
        folder.Delete(recursive: true);

        List<double> Score(string place) => [.. Enumerable.Range(0, MostStars + 1).Select(stars => Enumerable.Range(0, Rounds).Average(_ => Play(host, place, stars)))];
    }

    private static void Write(string game, List<double> points, string verdict) =>
        Table.Output.WriteLine($"… {game,-20}{string.Concat(points.Select(static average => $"{average,9:0}"))}{"",12}  {verdict}");

    private static int Play(Host host, string name, int stars)
    {
        var (session, place) = (UniversalController.Instance, CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{name}")!);
        // The place gets the points of the wanted skill level, which is how a round is played at a
        // given number of stars. This has to happen before the scene is launched.
        place.HOData.Points = session.HOSettings.SkillLevels[stars].Points;
        (place.HOData.ModeLifeTime, place.HOData.Layout) = (0, "");
        session.MountLocationAndSectorModelByLocationModel(place);
        GlobalModifiers.EndlessTime = true;
        session.LaunchScene(false);
        while (LevelsManager.IsLevelLoading) host.Step();
        host.Step(300);
        // Read only after the scene has loaded and settled, because the session's game belongs to
        // the round just launched.
        var game = session.Game!;
        if (game is PuzzleGame puzzle)
        {
            // The puzzle waits behind a start button, which has to be active before it can be
            // clicked.
            host.StepUntil(() => puzzle.View.startButton!.Active, 600);
            puzzle.View.OnStartButtonClick();
            host.Step(60);
        }
        // The flasks are solved once, from their first layout. The moves are then taken from the
        // queue in order, so nothing else may move a ball in between.
        var solution = game is FlasksGame flasks ? new Queue<(int, int)>(FlasksSolver.Solve(flasks.Layout)!) : [];
        var score = 0;  // the window of the win counts it down
        for (var moves = 0; !game.IsComplete; moves++)
        {
            if (moves > MostMoves) throw new InvalidOperationException($"{name} does not end with {stars} stars.");
            // Lets the thinking time pass in tenths of a second, about 40 steps after a pair of
            // tiles. The score is looked at after each step, and the highest one is kept.
            for (var pause = Move(game, solution); pause > 0; pause -= Step)
            {
                host.Step(1, Step);
                score = Math.Max(score, game.ScoreLayer!.Score);
            }
        }
        Places.Go(host, "Map");
        return score;
    }

    /// <summary>Does what comes next; tells how long the player looks for it.</summary>
    private static float Move(BaseGame game, Queue<(int From, int To)> solution)
    {
        switch (game)
        {
            case MahjongGame mahjong:
                // No hint means that no pair is open. The tiles are then reshuffled, if any are
                // left, and that costs the player as much time as a pair.
                mahjong.GetHintTiles(out var a, out var b);
                if (a is not null && b is not null) mahjong.Match(a, b, MahjongGame.FlyEffect);
                else if (mahjong.Layout.Tiles.Count > 0) mahjong.Reshuffle();
                return Tiles;
            case PairsGame pairs:
                pairs.OnPairsHint();
                return Pair;
            case FlowGame flow:
                // Draws the first unfinished pipe along its known path as a finger would: down on
                // the first cell, over all of them, up on the last.
                var pipe = flow.Board.Tubes.Find(static tube => tube.State != Tube.StateType.Completed)!;
                flow.OnCellDown(pipe.ValidPath[0]);
                foreach (var cell in pipe.ValidPath) flow.OnCellOver(cell);
                flow.OnCellUp(pipe.ValidPath[^1]);
                return Pipe;
            case PuzzleGame puzzle:
                var piece = puzzle.Elements.First(static piece => piece.State == PuzzleElement.StateType.Idle);
                // Trades places with whatever lies on the target, so each move brings at least
                // this piece home.
                piece.Swap(puzzle.GetElement(piece.TargetTileX, piece.TargetTileY));
                return Piece;
            case WordsGame words:
                var row = words.Words.First(static row => row.State != Word.StateType.Completed);
                row.CompleteWordHint();
                // The whole word is completed at once but paid for by its letters: five letters
                // take 15 seconds.
                return Letter * row.Text.Length;
            case FlasksGame flasks:
                var (from, to) = solution.Dequeue();
                flasks.ChooseFlask(from);
                flasks.ChooseFlask(to);
                return Ball;
            case BingoGame bingo:
                // The list is made before the first click, since clicking changes which cells are
                // free while the query would still be running over them. The second returned below
                // passes even when no number fits, which gives time for further ones.
                foreach (var number in bingo.View.GetActiveCards().SelectMany(static card => card.GetFreeCells()).Where(number => bingo.IsActiveNumber(number.Number)).ToList()) number.OnClick();
                return 1;
            default: throw new ArgumentOutOfRangeException(nameof(game));
        }
    }
}
