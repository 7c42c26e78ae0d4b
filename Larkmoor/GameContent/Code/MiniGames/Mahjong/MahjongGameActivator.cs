namespace Larkmoor.MiniGames.Mahjong;

/// <summary>The tea pavilion's table, and what lies ready to be copied.</summary>
public sealed class MahjongGameActivator : MiniGameActivator<MahjongGame>
{
    /// <summary>The part of the table where a board may lie, and how much it is enlarged at most.</summary>
    private static readonly Vector2 room = new(800, 510), middle = new(0, -6);
    private const float Largest = 1.25f;

    public SceneObject? mahjongTilePrefab;

    /// <summary>Holds all layers.</summary>
    public Transform? board;
    public List<Transform> layerTransforms = [];
    public SceneSprite? background;
    public ShuffleBook? book;
    public Butterfly? butterflyPrefab;
    public TileEffect? bombParticlesPrefab;

    public InputSink? BackgroundInputSink => background?.SceneObject.AddInputSinkIfNeeded();

    protected override void CreateGame()
    {
        MahjongController.Instance!.InitGameActivator(this);
        game = new MahjongGame(this);
    }

    /// <summary>Makes the board as large as the table allows, in its middle.</summary>
    public void Fit(Layout layout)
    {
        var places = layout.Tiles.ConvertAll(static tile => TileVision.PlaceOf(tile).ToVector2());
        var (min, max) = (places[0], places[0]);
        foreach (var place in places) (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
        var half = new Vector2(TileVision.BodyWidth, TileVision.BodyHeight) / 2;
        (min, max) = (min - half - new Vector2(0, TileVision.Thickness), max + half + new Vector2(TileVision.Thickness, 0));
        var scale = MathF.Min(Largest, MathF.Min(room.X / (max.X - min.X), room.Y / (max.Y - min.Y)));
        board!.LocalScale = new Vector3(scale, scale, 1);
        board.LocalPosition = new Vector3(middle - (min + max) / 2 * scale, board.LocalPosition.Z);
    }

    protected override void WhenDestroyed()
    {
        TileVision.Reset();
        base.WhenDestroyed();
    }
}
