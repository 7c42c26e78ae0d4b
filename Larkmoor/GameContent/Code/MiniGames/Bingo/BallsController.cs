using Larkmoor.Tutorials;

namespace Larkmoor.MiniGames.Bingo;

/// <summary>The cage: drops one ball after another onto the rail, always the same few.</summary>
public sealed class BallsController : MonoBehaviourEx
{
    /// <summary>Seconds between two balls.</summary>
    public const float BallTimeInteraval = 2;

    // A ball is back before its turn comes again.
    private const int BallsCount = 7;
    private const float RockSeconds = 0.7f, RockDegrees = 14;

    // Whoever has not heard by then how bingo goes learns it from the ball.
    private const string FirstLesson = "TargetTutorialBingo1";
    private const float LongestTalk = 8;

    public SceneObject? ballPrefab;
    public Transform? cage;

    private readonly List<Ball> balls = [];
    private BingoGameSettings settings = null!;
    private int ballIndex;
    private float wait, talk;
    private bool isPaused;
    private Ball? tutorialBall;

    public IReadOnlyList<Ball> Balls => balls;

    /// <summary>A ball waits for a newcomer, who is to stamp its number.</summary>
    public bool IsTutorialShown => tutorialBall is { IsAtTutorialPosition: true };

    protected override void WhenStarted()
    {
        settings = BingoGameController.Instance!.Settings!;
        for (var i = 0; i < BallsCount; i++)
        {
            var copy = SceneObject.Copy(ballPrefab!, SceneObject);
            copy.Name = $"Ball{i}";
            balls.Add(copy.Get<Ball>()!);
        }
        SceneObject.SetSceneLayerRecursively();
    }

    protected override void EachFrame()
    {
        if (isPaused || BingoGameController.Instance?.Activator?.Game is not { Playable: true } game) return;
        if (game.TutorialCell is { } cell)
        {
            Teach(game, cell);
            return;
        }
        tutorialBall?.ResumeTutorialBall();
        tutorialBall = null;
        wait -= Clock.Delta * settings.SpeedMultipler;
        var rock = 1 - wait / RockSeconds;
        cage!.LocalAngles = new Vector3(0, 0, rock is > 0 and < 1 ? RockDegrees * MathF.Sin(MathF.Tau * rock) : 0);
        if (wait > 0) return;
        wait += BallTimeInteraval;
        Next().Launch(game);
    }

    private Ball Next()
    {
        var ball = balls[ballIndex];
        ballIndex = (ballIndex + 1) % balls.Count;
        return ball;
    }

    /// <summary>Drops one ball for the lesson, and no other until its number is stamped or the lesson is over.</summary>
    private void Teach(BingoGame game, CardCell cell)
    {
        if (tutorialBall is not null)
        {
            if (TutorialController.IsComplete(BingoGame.Lesson)) game.EndLesson();
        }
        else if ((talk += Clock.Delta) > LongestTalk || TutorialController.IsComplete(FirstLesson)) (tutorialBall = Next()).LaunchTutorialBall(game, cell.Number);
    }

    public void Pause() => SetPaused(true);
    public void UnPause() => SetPaused(false);

    private void SetPaused(bool paused)
    {
        isPaused = paused;
        foreach (var ball in balls) ball.IsPaused = paused;
    }
}
