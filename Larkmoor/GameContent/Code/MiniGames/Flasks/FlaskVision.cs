namespace Larkmoor.MiniGames.Flasks;

/// <summary>A flask with its balls. A tap on it is a tap on the game's flask.</summary>
public sealed class FlaskVision : MonoBehaviourEx
{
    private const float GlowIn = 0.25f, GlowOut = 0.5f, GlowRest = 0.25f, Bob = 5, BobSeconds = 0.6f, Bounce = 14, BounceSeconds = 0.11f;

    /// <summary>Where a lifted ball hovers.</summary>
    public Transform? chosenBallPosition;

    /// <summary>The places of the balls, from the bottom up.</summary>
    public List<Transform> ballPositions = [];
    public FlaskBallVision? flaskBallVisionTemplate;

    /// <summary>Flashes when the flask is finished; the cork then stays.</summary>
    public SceneSprite? glow, cork;
    public ParticleSystem? sparks;

    private readonly List<FlaskBallVision> balls = [];
    private readonly float flyTime = 0.25f;
    private Flask flask = null!;
    private FlasksGame flaskGame = null!;
    private int leanId = -1;

    /// <summary>Whether the flask was finished before, so that its chime is heard once only.</summary>
    private bool completed;

    public int Num { get; private set; }
    public IReadOnlyList<FlaskBallVision> Balls => balls;

    /// <summary>The top ball's place, or -1.</summary>
    private int lastBall => balls.Count - 1;

    public void Init(FlasksGame game, int num, Flask shown)
    {
        (flaskGame, Num, flask) = (game, num, shown);
        glow!.SceneObject.Active = false;
        cork!.SceneObject.Active = flask.IsComplete;
        completed = flask.IsComplete;
        flaskBallVisionTemplate!.SceneObject.Active = false;
        for (var i = 0; i < Flask.Height && flask.Balls[i] != Flask.Empty; i++) AddBall();
        InputSinkSafe.OnDown += _ => OnChoose();
    }

    private void AddBall()
    {
        var slot = balls.Count;
        var copy = SceneObject.Copy(flaskBallVisionTemplate!.SceneObject, flaskBallVisionTemplate.Transform.Parent!.SceneObject);
        copy.Transform.LocalPosition = ballPositions[slot].LocalPosition;
        copy.Active = true;
        var ball = copy.Get<FlaskBallVision>()!;
        ball.Init(this, slot, flask.Balls[slot]);
        copy.SetSceneLayerRecursively();
        balls.Add(ball);
    }

    public void OnChoose()
    {
        var wasComplete = flask.IsComplete;
        flaskGame.ChooseFlask(Num);
        if (wasComplete) Celebrate();
    }

    private void Celebrate()
    {
        if (!completed)
        {
            completed = true;
            FlasksGame.Play("Flasks_Done");
            sparks?.Play();
            var place = cork!.Transform.LocalPosition;
            cork.SceneObject.Active = true;
            cork.Transform.LocalPosition = place + new Vector3(0, 60, 0);
            Tweens.MoveLocal(cork.SceneObject, Axis.Y, place.Y, flyTime).Ease(Easing.OutBounce).DelaySeconds(GlowIn);
        }
        Tweens.Cancel(glow!.SceneObject);
        glow.SceneObject.Active = true;
        glow.Color = glow.Color.A(0);
        Tweens.Alpha(glow, 1, GlowIn).OnDone(() => Tweens.Alpha(glow, 0, GlowOut).DelaySeconds(GlowRest));
    }

    /// <summary>Lifts the top ball, from wherever it is.</summary>
    public void BallUp()
    {
        var (ball, slot, hover) = (balls[^1], ballPositions[lastBall].LocalPosition.Y, chosenBallPosition!.LocalPosition.Y);
        InstancesManager.BatteryManager.AcquireResources(flyTime);
        StopAndPlayTween(ref leanId, false, () => Tweens.MoveLocal(ball.SceneObject, Axis.Y, hover, flyTime * (hover - ball.Transform.LocalPosition.Y) / (hover - slot)).Ease(Easing.OutQuad)
            .OnDone(() => StopAndPlayTween(ref leanId, false, () => Tweens.MoveLocal(ball.SceneObject, Axis.Y, hover + Bob, BobSeconds).Ease(Easing.InOutSine).PingPong(Tween.Endless))));
    }

    public void BallDown()
    {
        var (ball, slot, hover) = (balls[^1], ballPositions[lastBall].LocalPosition.Y, chosenBallPosition!.LocalPosition.Y);
        InstancesManager.BatteryManager.AcquireResources(flyTime);
        StopAndPlayTween(ref leanId, false, () => Tweens.MoveLocal(ball.SceneObject, Axis.Y, slot, flyTime * (ball.Transform.LocalPosition.Y - slot) / (hover - slot)).Ease(Easing.InQuad));
    }

    /// <summary>Shows a ball that has been put into the flask. It is there at once, and bounces a little.</summary>
    public void InsertBall()
    {
        AddBall();
        var ball = balls[^1];
        var y = ball.Transform.LocalPosition.Y;
        Tweens.MoveLocal(ball.SceneObject, Axis.Y, y + Bounce, BounceSeconds).Ease(Easing.OutQuad).PingPong(1);
        if (flask.IsComplete) Celebrate();
    }

    public void RemoveBall()
    {
        StopTween(ref leanId, false);
        balls[^1].SceneObject.DestroyNow();
        balls.RemoveAt(lastBall);
        if (cork!.SceneObject.Active) (completed, cork.SceneObject.Active) = (false, false);
    }

    /// <summary>The top ball and those of its kind right below it, from above.</summary>
    public IEnumerable<FlaskBallVision> GetTopBalls()
    {
        for (var i = lastBall; i >= 0 && flask.Balls[i] == flask.Balls[lastBall]; i--) yield return balls[i];
    }

    /// <summary>All below them, from the bottom.</summary>
    public IEnumerable<FlaskBallVision> GetBallsExceptTop() => balls.Take(balls.Count - GetTopBalls().Count());
}

/// <summary>A place in a flask that shows a ball.</summary>
public sealed class FlaskBallVision : MonoBehaviourEx
{
    private SceneObject? flaskBallVision;

    public int Num { get; private set; }
    public FlaskVision FlaskVision { get; private set; } = null!;

    /// <summary>The ball itself; none in an empty place.</summary>
    public SceneObject? Ball => flaskBallVision;

    public void Init(FlaskVision flaskVision, int num, int kind)
    {
        (FlaskVision, Num) = (flaskVision, num);
        flaskBallVision = Show(SceneObject, flaskBallVision, FlasksGameController.Instance!.Activator!.flaskBalls, kind);
    }

    /// <summary>Puts another ball in the place of the one that was there.</summary>
    public static SceneObject? Show(SceneObject place, SceneObject? before, List<SceneObject> kinds, int kind)
    {
        if (before.Exists) before.DestroyNow();
        if (kind == Flask.Empty) return null;
        var ball = SceneObject.Copy(kinds[kind], place);
        ball.Transform.LocalPosition = new Vector3(0, 0, -1);
        ball.Active = true;
        return ball;
    }
}
