namespace Larkmoor.MiniGames.Bingo;

/// <summary>The cage: drops one ball after another onto the rail, always the same few.</summary>
public sealed class BallsController : MonoBehaviourEx
{
    /// <summary>Seconds between two balls.</summary>
    public const float BallTimeInteraval = 2;

    // A ball is back before its turn comes again.
    private const int BallsCount = 7;
    private const float RockSeconds = 0.7f, RockDegrees = 14;

    public SceneObject? ballPrefab;
    public Transform? cage;

    private readonly List<Ball> balls = [];
    private BingoGameSettings settings = null!;
    private int ballIndex;
    private float wait;
    private bool isPaused;
    private int? nextNumber;

    public IReadOnlyList<Ball> Balls => balls;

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
        wait -= Clock.Delta * settings.SpeedMultipler;
        var rock = 1 - wait / RockSeconds;
        cage!.LocalAngles = new Vector3(0, 0, rock is > 0 and < 1 ? RockDegrees * MathF.Sin(MathF.Tau * rock) : 0);
        if (wait > 0) return;
        wait += BallTimeInteraval;
        balls[ballIndex].Launch(game);
        ballIndex = (ballIndex + 1) % balls.Count;
    }

    /// <summary>The next ball comes at once, with a number that the player has.</summary>
    public void LaunchTutorialBall(int number)
    {
        (nextNumber, wait) = (number, 0);
    }

    /// <summary>That of the next ball, if it is not left to chance.</summary>
    internal int? TakeTutorialNumber()
    {
        var number = nextNumber;
        nextNumber = null;
        return number;
    }

    public void Pause() => SetPaused(true);
    public void UnPause() => SetPaused(false);

    private void SetPaused(bool paused)
    {
        isPaused = paused;
        foreach (var ball in balls) ball.IsPaused = paused;
    }
}
