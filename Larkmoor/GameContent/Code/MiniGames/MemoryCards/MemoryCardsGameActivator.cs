using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;

namespace Larkmoor.MiniGames.MemoryCards;

/// <summary>On the root of the duelling tent: its boards, and where the two stand.</summary>
public sealed class MemoryCardsGameActivator : MiniGameActivator<MemoryCardsGame>
{
    private const float StageWidth = 224, StageEnd = 508;
    private static readonly Vector3 figureScale = new(0.8f, 0.8f, 1);

    public Transform? MonsterRoot, PlayerRoot;

    /// <summary>Shown when the player is beaten.</summary>
    public SceneObject? charachterStun;
    public Card? cardTemplate;
    public List<Board> layouts = [];

    /// <summary>The board of the current round.</summary>
    [NotAuthored] public Board? Board;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        GameController.GameStage = GameController.GameStageType.Battle;
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        StartRoutine(PlacePlayer());
    }

    protected override void CreateGame()
    {
        MemoryCardsGameController.Instance!.InitGameActivator(this);
        game = new MemoryCardsGame(this);
    }

    /// <summary>Places the player's figure as soon as it is there: it may take a while to dress.</summary>
    private IEnumerator<Wait> PlacePlayer()
    {
        SkeletonFigure? figure;
        while ((figure = PlayerRoot!.SceneObject.GetBelow<SkeletonFigure>()) is null) yield return Wait.NextFrame;
        (figure.Transform.LocalPosition, figure.Transform.LocalScale) = (Vector3.Zero, figureScale);
    }

    /// <summary>Puts the monster on its place. A wide one is shrunk and moved aside, so that the narrowest screen shows all of it.</summary>
    public void PlaceMonster(SceneObject monster)
    {
        monster.SetSceneLayerRecursively();
        if (monster.GetBelow<SkeletonFigure>() is not { Bounds: { Size.X: > 0 } space } figure) return;
        var fit = MathF.Min(1, StageWidth / space.Size.X);
        figure.Transform.LocalScale *= new Vector3(fit, fit, 1);
        var root = MonsterRoot!.Position.X;
        figure.Transform.Position += new Vector3((root - space.Center.X) * fit + MathF.Min(0, StageEnd - space.Size.X * fit / 2 - root), 0, 0);
    }

    public Board? GetBoard(string name) => layouts.Find(board => board.SceneObject.Name == name);

    /// <summary>Deals a round; none when there is no such board.</summary>
    public Board? LoadBoard(string name, int numCards)
    {
        if (Board.Exists) Board.SceneObject.DestroyNow();
        Board = null;
        if (GetBoard(name) is not { } template) return null;
        Board = SceneObject.Copy(template.SceneObject, SceneObject).Get<Board>()!;
        Board.Transform.LocalPosition = template.Offset;
        Board.SceneObject.Active = true;
        Board.Create(cardTemplate!, numCards);
        Board.SceneObject.SetSceneLayerRecursively();
        return Board;
    }
}

/// <summary>Brings the duelling tent, with the monster's figure already there.</summary>
public sealed class MemoryCardsSceneLoader : LocationLoader
{
    protected override string GetAssetName() => "MemoryCardsGame_scene";

    protected override IEnumerator<Wait> Prepare()
    {
        if (MapController.Instance.AttackedModel is not { } monster) yield break;
        var load = Assets.LoadAsync<SceneObject>(monster.AssetNameScene);
        yield return Wait.For(load);
        if (load.Result?.GetBelow<SkeletonFigure>(inactive: true)?.Data?.Atlas is { } atlas) yield return Wait.For(Assets.LoadAsync<SpriteCollection>($"Atlases/{atlas.AssetName}"));
    }
}
