namespace Larkmoor.MiniGames.Flasks;

/// <summary>The apothecary's cabinet, and what lies ready to be copied.</summary>
public sealed class FlasksGameActivator : MiniGameActivator<FlasksGame>
{
    /// <summary>Where the middles of the rows are.</summary>
    public Transform? singleRow, doubleRowTop, doubleRowBottom;
    public FlaskVision? flaskVision;

    /// <summary>A ball of each kind, in their order.</summary>
    public List<SceneObject> flaskBalls = [];

    /// <summary>Covers a ball in the dark.</summary>
    public SceneSprite? darkBall;

    protected override void CreateGame()
    {
        FlasksGameController.Instance!.InitGameActivator(this);
        game = new FlasksGame(this);
    }

    /// <summary>Puts flasks into one row, or from a number on into two.</summary>
    public void Place(IReadOnlyList<Transform> flasks, int oneRow, int width) => Place(flasks, oneRow, width, singleRow!, doubleRowTop!, doubleRowBottom!);

    public static void Place(IReadOnlyList<Transform> flasks, int oneRow, int width, Transform single, Transform top, Transform bottom)
    {
        var first = flasks.Count < oneRow ? flasks.Count : (flasks.Count + 1) / 2;
        for (var i = 0; i < flasks.Count; i++)
        {
            var (row, place, count) = flasks.Count < oneRow ? (single, i, first) : i < first ? (top, i, first) : (bottom, i - first, flasks.Count - first);
            flasks[i].Position = row.Position + new Vector3(place * width - width * (count - 1) / 2, 0, 0);
        }
    }
}
