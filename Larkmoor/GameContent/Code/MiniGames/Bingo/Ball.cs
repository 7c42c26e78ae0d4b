using System.Globalization;

namespace Larkmoor.MiniGames.Bingo;

/// <summary>A numbered ball. It moves up the rail by one place with each that follows it, and falls off the end.</summary>
public sealed class Ball : MonoBehaviourEx
{
    private const float RollSeconds = 10.7f, AwaySeconds = 2, AnswerSeconds = 10;

    // Along the rail, from the horn
    private const float Horn = -262, First = -199, Step = 125, StepSeconds = 0.55f, Newest = 1.2f;

    // It is gone before the next one takes its place.
    private const int LastPlace = 5;
    private const float Drop = 60, DropSeconds = 0.3f;

    // Where it waits for a newcomer
    private const float TutorialAge = BallsController.BallTimeInteraval - 0.01f;

    private static readonly (string Letter, string Sprite, Color Color)[] Columns =
    [
        ("B", "Ball1", new(0.6604f, 0.1713f, 0.1713f)), ("I", "Ball2", new(0.6981f, 0.5189f, 0.2075f)), ("N", "Ball3", new(0.1706f, 0.5094f, 0.1970f)),
        ("G", "Ball4", new(0.1682f, 0.3330f, 0.5660f)), ("O", "Ball0", new(0.2952f, 0.2952f, 0.5849f)),
    ];

    /// <summary>Holds all that is seen of it.</summary>
    public SceneObject? body;
    public SceneSprite? sprite;
    public SceneText? label, letterLabel;

    private BingoGame? game;
    private float speed, age, answerTime;
    private int unanswered;
    private bool isTutorial;

    [NotAuthored] public bool IsPaused { get; set; }
    public int Number { get; private set; }

    /// <summary>Whether the ball lies still for the lesson, in which a newcomer is to stamp its number.</summary>
    public bool IsAtTutorialPosition => isTutorial && age >= TutorialAge;

    /// <summary>The column that a number belongs to, from the left.</summary>
    public static int ColumnOf(int number) => Math.Clamp((number - 1) / Card.NumInColumn, 0, Columns.Length - 1);

    public void Launch(BingoGame from) => Launch(from, from.GetNumber());

    /// <summary>Launches the lesson's ball, which waits on the rail until it is resumed.</summary>
    public void LaunchTutorialBall(BingoGame from, int number)
    {
        from.AddNumber(number);
        Launch(from, number);
        isTutorial = true;
    }

    public void ResumeTutorialBall() => isTutorial = false;

    private void Launch(BingoGame from, int number)
    {
        (game, age, IsPaused, Number, isTutorial) = (from, 0, false, number, false);
        speed = BingoGameController.Instance!.Settings!.SpeedMultipler;
        var column = Columns[ColumnOf(Number)];
        (label!.Text, letterLabel!.Text, letterLabel.Color, sprite!.SpriteName) = (Number.ToString(CultureInfo.InvariantCulture), column.Letter, column.Color, column.Sprite);
        SceneObject.Active = body!.Active = true;
        Roll();
        BingoGame.Play("BallRollout");
    }

    protected override void EachFrame()
    {
        if (IsPaused || game is null) return;
        var passed = Clock.Delta * speed;
        if (unanswered > 0 && (answerTime += passed) >= AnswerSeconds)
        {
            game.OnNumberTimeLeft(unanswered);
            unanswered = 0;
        }
        if (!body!.Active || IsAtTutorialPosition) return;
        if (age < RollSeconds && age + passed >= RollSeconds) BingoGame.Play("BallRollAway");
        age += passed;
        if (age < RollSeconds + AwaySeconds) Roll();
        else Finish();
    }

    /// <summary>Places the ball by its age alone, so that nothing jumps after a pause.</summary>
    private void Roll()
    {
        var place = (int)(age / BallsController.BallTimeInteraval);
        var share = Easings.At(Easing.InOutSine, (age - place * BallsController.BallTimeInteraval) / StepSeconds);
        var x = place == 0 ? Horn + (First - Horn) * share : First + (place - 1 + share) * Step;
        var size = place switch { 0 => 0.3f + (Newest - 0.3f) * share, 1 => Newest + (1 - Newest) * share, _ => 1 };
        var fall = Math.Clamp(age / DropSeconds - (LastPlace + 1) * BallsController.BallTimeInteraval / DropSeconds, 0, 0.999f);
        Transform.LocalPosition = new Vector3(MathF.Min(x, First + LastPlace * Step), -Drop * fall * fall, 0);
        Transform.LocalScale = new Vector3(new Vector2(size * (1 - fall)), 1);
    }

    private void Finish()
    {
        body!.Active = false;
        (unanswered, answerTime) = (Number, 0);
    }
}
