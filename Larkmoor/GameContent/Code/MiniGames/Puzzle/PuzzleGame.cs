/*
 * Runs one round of a picture puzzle in which tiles are swapped until each is home. The
 * constructor picks a random picture of the level and builds the view; Start then loads the
 * picture with the clock held, and InitTiles makes one piece for each tile. The start button calls
 * Shuffle, and only when its moves are over does the state become Active and the clock run. Pieces
 * report clicks, drags and completion through events, while elementsMt keeps which piece lies on
 * which tile. Complete counts them and wins the round when the count reaches the number of pieces.
 */
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.MiniGames.Puzzle;

/// <summary>A picture is scattered and fades; pieces that come home lock and have their colours back.</summary>
public sealed class PuzzleGame : MiniGame
{
    private const float WinDelay = 1, SlowSeconds = 6;
    private const int ShuffleAttempts = 100;

    public event Action? OnElementCompleted;

    private readonly PuzzleGameActivator activator;
    private readonly PuzzleGameSettings.LevelSettings levelSettings;
    private readonly PuzzleGameInfo info;
    private readonly PuzzleView view;
    private readonly PuzzleRingEffect ringEffect;
    private readonly List<PuzzleElement> elements = [];
    /// <summary>
    /// Depths of the raised pieces only. A piece enters through GetTopZPosition and must leave
    /// through FreeZPosition, or later pieces keep being placed in front of it.
    /// </summary>
    private readonly Dictionary<PuzzleElement, float> elementZPosition = [];
    /// <summary>
    /// Which piece lies on which tile now, not which belongs there. Whoever moves a piece has to
    /// keep it right through SetElement, since HintElement looks up the occupant of a tile here.
    /// </summary>
    private PuzzleElement[,] elementsMt = new PuzzleElement[0, 0];
    private PuzzleElement? selectedElement1;
    private PuzzleGameSettings.LevelSettings.SpriteInfo curSettings;
    private AssetLoad<SceneObject>? loadedBackground;
    private int tilesX, tilesY, completedElementsCount;
    private bool flipX, disposed;

    public PuzzleGame(PuzzleGameActivator activator)
    {
        this.activator = activator;
        Surround(new PuzzleGameScoreLayer(this));
        var controller = PuzzleGameController.Instance!;
        (info, levelSettings) = (controller.Info, controller.Settings!.CurrentLevelSettings);
        // The level needs at least one picture, because the choice is used at once for the
        // collection name.
        curSettings = Randomizer.GetRandomElement(levelSettings.Sprites)!;
        var panel = MainPanelViewController!.View!;
        view = SceneObject.Copy(LoadableResources.Load<SceneObject>(PuzzleView.Template)!, panel.SceneObject).Get<PuzzleView>()!;
        view.Init(this);
        view.SceneObject.SetSceneLayerRecursively();
        ringEffect = view.Get<PuzzleRingEffect>()!;
        // Trails start at the ring tool's button, or at the panel itself when that button is not
        // found.
        ringEffect.Init(panel.GetHitElement(RingHint.Path)?.SceneObject ?? panel.SceneObject);
    }

    public override MiniGameType MiniGameType => MiniGameType.Puzzle;
    public PuzzleGameActivator Activator => activator;
    public IReadOnlyList<PuzzleElement> Elements => elements;
    public PuzzleView View => view;
    public string CurBGName => curSettings.CollectionName;

    /// <summary>A piece on its way may be the last one.</summary>
    public override bool InAnimation => base.InAnimation || elements.Exists(static piece => piece.State == PuzzleElement.StateType.MoveToTile);

    public override void Start()
    {
        if (state != MiniGameState.Init) return;
        base.Start();
        // base.Start has run, but Init is set again so that ResumeTimer does nothing until Shuffle
        // makes the round Active.
        state = MiniGameState.Init;  // until the picture is scattered
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        PauseTimer();
        InitGame();
    }

    protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path == RingHint.Path ? new RingHint(manager) : null;

    private void InitGame()
    {
        view.ShowStartButton(false);
        (tilesX, tilesY) = (levelSettings.TilesX, levelSettings.TilesY);
        elementsMt = new PuzzleElement[tilesX, tilesY];
        // Zero is checked apart, since a random value of exactly 0 would pass the comparison and
        // mirror a picture that should never be mirrored.
        flipX = levelSettings.FlipXProbability != 0 && Randomizer.GetRandValue(0f, 1f) <= levelSettings.FlipXProbability;
        PuzzleElement.ClearMaterials();
        activator.Loading!.Active = true;
        activator.ExitButton!.SceneObject.AddInputSinkIfNeeded().OnUp += static _ => UniversalController.Instance.ExitToMap(true);
        loadedBackground = Assets.FromAddress<SceneObject>(curSettings.CollectionName);
        loadedBackground.Completed += ShowPicture;
        // Six seconds without pieces bring up the way out, but loading goes on: a picture that
        // comes later hides the exit again in ShowPicture.
        Tweens.AfterSeconds(activator.SceneObject, SlowSeconds, () =>
        {
            if (elements.Count == 0) ShowExit(true);
        });
    }

    /// <summary>Shows or hides the way out for a player whose picture does not come.</summary>
    private void ShowExit(bool shown)
    {
        activator.Loading!.Active = false;
        activator.ExitButton!.Transform.Parent!.SceneObject.Active = shown;
    }

    private void ShowPicture(AssetLoad<SceneObject> load)
    {
        // The load can finish after the round was left, when there is no board to fill any more.
        if (disposed) return;
        ShowExit(false);
        if (load is { Valid: true, Result: { } picture })
        {
            view.ShowStartButton(true);
            InitTiles(picture);
            return;
        }
        Log.Error($"There is no picture '{curSettings.CollectionName}'");
        ShowExit(true);
    }

    private void InitTiles(SceneObject picture)
    {
        // Pieces are listed row by row, and each starts on its own tile, so at first elementsMt
        // shows the whole picture.
        for (var y = 0; y < tilesY; y++)
            for (var x = 0; x < tilesX; x++)
            {
                var copy = SceneObject.Copy(activator.puzzleElementPrefab!, activator.board!.SceneObject);
                copy.Name = $"PuzzleElement{x}{y}";
                copy.Active = true;
                var piece = copy.Get<PuzzleElement>()!;
                elements.Add(piece);
                elementsMt[x, y] = piece;
                piece.Init(this, x, y, tilesX, tilesY, flipX, picture);
                piece.OnClick += Click;
                piece.OnDragStart += StartDrag;
                piece.OnCompleted += Complete;
            }
        activator.board!.SceneObject.SetSceneLayerRecursively();
    }

    public PuzzleElement GetElement(int x, int y) => elementsMt[x, y];
    public void SetElement(int x, int y, PuzzleElement piece) => elementsMt[x, y] = piece;

    /// <summary>A depth for a raised piece: before all others that are raised.</summary>
    public float GetTopZPosition(PuzzleElement piece) => elementZPosition[piece] = elementZPosition.Count == 0 ? -1 : elementZPosition.Values.Min() - 1;

    public void FreeZPosition(PuzzleElement piece) => elementZPosition.Remove(piece);

    /// <summary>Scatters the picture: every piece goes to the place of another.</summary>
    public void Shuffle()
    {
        var candidates = elements.FindAll(static piece => piece.State == PuzzleElement.StateType.Start);
        // The places are the same pieces in another order, so each tile is given out once and no
        // two pieces head for the same one.
        var places = MixUp(candidates);
        Play("shuffle_tiles");
        for (var i = 0; i < candidates.Count; i++) candidates[i].MoveTo(places[i]);
        foreach (var piece in elements) piece.InitMaterials();
        PuzzleElement.StartSepiaCrossfade(activator, activator.Saturate, PuzzleElement.ShuffleMoveTime);
        // The wait equals the time of the moves and of the sepia fade, so play and clock start
        // when the pieces have arrived.
        Tweens.AfterSeconds(activator.SceneObject, PuzzleElement.ShuffleMoveTime, () =>
        {
            if (IsComplete) return;  // left meanwhile
            state = MiniGameState.Active;
            foreach (var piece in elements) piece.SetIdleState();
            ResumeTimer();
        });
    }

    /// <summary>Mixes a list so that nothing stays where it was, if that can be.</summary>
    internal static List<T> MixUp<T>(IReadOnlyList<T> all) where T : notnull
    {
        List<T> mixed = [.. all];
        for (var i = 0; i < ShuffleAttempts; i++)
        {
            mixed = [.. all];
            Randomizer.RandomizeList(mixed);
            if (!all.Zip(mixed).Any(static pair => pair.First.Equals(pair.Second))) break;
        }
        return mixed;
    }

    /// <summary>
    /// A second click on the same piece drops the selection, and a click on another swaps the two.
    /// If the selected piece is no longer Idle, there is no swap and the new piece becomes the
    /// selected one.
    /// </summary>
    private void Click(PuzzleElement piece)
    {
        if (selectedElement1 == piece)
        {
            piece.HideSelection();
            selectedElement1 = null;
        }
        else if (selectedElement1 is { State: PuzzleElement.StateType.Idle } other)
        {
            // Cleared before the swap, so that anything Swap sets off finds no selection.
            selectedElement1 = null;
            piece.Swap(other);
            Play("move_tiles");
        }
        else selectedElement1 = piece;
    }

    private void StartDrag(PuzzleElement piece)
    {
        if (selectedElement1 is { } other && other != piece) other.HideSelection();
        selectedElement1 = null;
    }

    private void Complete(PuzzleElement piece)
    {
        if (selectedElement1 == piece) selectedElement1 = null;
        completedElementsCount++;
        info.ItemsCount++;
        // Listeners run before the win is checked, so the score for the last piece is added before
        // GameWin.
        Guard.Each(OnElementCompleted);
        if (completedElementsCount == elements.Count) GameWin(WinDelay);
    }

    /// <summary>Shows a piece that is not at home, and the one that lies there.</summary>
    public void HintElement()
    {
        // The player's selected piece is preferred; otherwise any Idle piece is drawn. With
        // neither there is nothing to point at.
        var piece = selectedElement1 ?? Randomizer.GetRandomElement(elements.FindAll(static piece => piece.State == PuzzleElement.StateType.Idle));
        if (piece is null) return;
        var other = GetElement(piece.TargetTileX, piece.TargetTileY);
        piece.SetTopZPosition();
        other.SetTopZPosition();
        ringEffect.StartEffect(piece, other, null);
        if (selectedElement1 is not null) piece.SetSelection(false);
        selectedElement1 = null;
    }

    /// <summary>Lets the clock run on, but not while the picture is still whole.</summary>
    public override void ResumeTimer()
    {
        if (state != MiniGameState.Init) base.ResumeTimer();
    }

    /// <summary>For developers: the next picture of the level, or the one before.</summary>
    public void UpdateTiles(SceneObject picture, int step)
    {
        foreach (var piece in elements) piece.UpdateSprite(picture);
        curSettings = Neighbour(step);
    }

    /// <summary>Brings another picture of the level.</summary>
    internal void StepPicture(int step)
    {
        if (elements.Count == 0) return;
        var load = Assets.FromAddress<SceneObject>(Neighbour(step).CollectionName);
        load.Completed += _ =>
        {
            if (disposed || load.Result is not { } picture)
            {
                load.Release();
                return;
            }
            // The pieces take the new picture before the old one is released, so they are not left
            // showing a released one. Only then does loadedBackground change hands, which Dispose
            // releases.
            UpdateTiles(picture, step);
            loadedBackground?.Release();
            loadedBackground = load;
        };
    }

    /// <summary>
    /// Wraps around at both ends. With three pictures, step -1 from index 0 gives (0 - 1 + 3) % 3 =
    /// 2, and step 1 from index 2 gives 0. A step must not go further back than the number of
    /// pictures, or the index may turn negative.
    /// </summary>
    private PuzzleGameSettings.LevelSettings.SpriteInfo Neighbour(int step)
    {
        var pictures = levelSettings.Sprites;
        return pictures[(pictures.IndexOf(curSettings) + step + pictures.Count) % pictures.Count];
    }

    internal static void Play(string sound) => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", sound);

    public override void Dispose()
    {
        base.Dispose();
        // A picture that finishes loading from here on is turned away by ShowPicture and
        // StepPicture.
        disposed = true;
        foreach (var piece in elements) if (piece.Exists) piece.SceneObject.DestroyNow();
        elements.Clear();
        loadedBackground?.Release();
        loadedBackground = null;
        // The delayed calls of InitGame and Shuffle hang on this object and would otherwise still
        // run on the emptied round.
        if (activator.Exists) Tweens.Cancel(activator.SceneObject);
        OnElementCompleted = null;
        elementsMt = new PuzzleElement[0, 0];
    }
}
