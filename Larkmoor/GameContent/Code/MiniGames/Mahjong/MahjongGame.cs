using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Tutorials;

namespace Larkmoor.MiniGames.Mahjong;

/// <summary>
/// A tower of tiles that is taken apart pair by pair. It can always be cleared: when nothing is left to take, the rest gets new faces.
/// </summary>
public sealed partial class MahjongGame : MiniGame
{
    public enum LayoutStatus
    {
        Solvable = 0,

        /// <summary>No two free tiles are equal.</summary>
        Unsolvable = 1,

        /// <summary>Only one tile is free, so that new faces would not help.</summary>
        Incorrect = 2,
    }

    public const int UniqueTileImageCount = 42;

    /// <summary>How a pair leaves the board.</summary>
    public const int OwnEffect = -1, FlyEffect = 0, BombEffect = 2;
    internal const int MostDeals = 11;
    private const float WinDelay = 0.5f;

    /// <summary>The player touched a tile.</summary>
    public event Action? OnAction;
    public event Action? OnMatchStart, OnMatchAnimEnd;

    /// <summary>New faces lie there, or a single tile was blown away.</summary>
    public event Action? OnReshuffleEnd;

    /// <summary>A blocked tile was let go.</summary>
    public event Action? OnWrongClick;

    private readonly MahjongGameActivator activator;
    private readonly MahjongInfo mahjongInfo;
    private readonly float timeAmount;
    private Tile? selectedTile;
    private TileVision? wrongTile;

    /// <summary>A single tile is being blown away.</summary>
    private bool incorrectLayout;

    public MahjongGame(MahjongGameActivator activator)
    {
        this.activator = activator;
        mahjongInfo = MahjongController.Instance!.Info;
        UniversalController.Instance.Game = this;
        TileVision.Reset();
        StartLayout = mahjongInfo.Trial ?? Mahjong.Layout.Load(mahjongInfo.LayoutName) ?? new Layout();
        if (StartLayout.FindMistake() is { } mistake)
        {
            Layout = new Layout();
            GiveUp($"The layout '{mahjongInfo.LayoutName}' cannot be played: {mistake}.");
            return;
        }
        StartLayout.RandomSeed = Randomizer.GetRandValue(0, 999_999);
        Layout = new Layout(StartLayout);
        timeAmount = base.TimeAmount * StartLayout.Tiles.Count;
        Surround(new MahjongScoreLayer(this));
    }

    public override MiniGameType MiniGameType => MiniGameType.Mahjong;

    /// <summary>The time for the whole board: the design gives seconds for each tile.</summary>
    public override float TimeAmount => timeAmount;

    public MahjongGameActivator Activator => activator;

    /// <summary>What is left of the board.</summary>
    public Layout Layout { get; set; }

    /// <summary>The whole board, with the faces that were dealt first.</summary>
    public Layout StartLayout { get; set; }
    public Tile? SelectedTile => selectedTile;

    public override bool Playable => base.Playable && !inReshuffle && !inFlight;

    /// <summary>A pair in flight may be the last one.</summary>
    public override bool InAnimation => base.InAnimation || TileVision.IsMatchAnim || inReshuffle || inFlight;

    /// <summary>While something works, or once the clock has run out, the board is not the player's.</summary>
    public override bool TakesTaps => base.TakesTaps && hintManager is { IsProcess: false };

    public override void Start()
    {
        if (state != MiniGameState.Init) return;
        CreateBoard();
        base.Start();
    }

    public override void ApplyAdditions(SceneAndGUIModifier mode)
    {
        if (mahjongInfo.IsMahjongNightMode) new NightAddition().MakeAddition();
    }

    protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path switch
    {
        BombHint.Path => new BombHint(manager),
        ShuffleHint.Path => new ShuffleHint(manager),
        MahjongLightBulb.Path => new MahjongLightBulb(manager),
        _ => null,
    };

    private void CreateBoard()
    {
        var top = Layout.LayersCount - 1;
        foreach (var (i, tile) in Layout.Tiles.Index())
        {
            var copy = SceneObject.Copy(activator.mahjongTilePrefab!, activator.layerTransforms[tile.Layer].SceneObject);
            copy.Name = $"Tile({i})({tile.Id}) X:{tile.X}, Y: {tile.Y}";
            copy.Active = true;
            copy.Get<TileVision>()!.Init(tile, top - tile.Layer);
        }
        activator.Fit(Layout);
        activator.SceneObject.SetSceneLayerRecursively();
        Deal();
        foreach (var (dealt, kept) in Layout.Tiles.Zip(StartLayout.Tiles)) kept.Id = dealt.Id;
    }

    private void Deal()
    {
        for (var i = 0; i < MostDeals && !GenerateSolvableBoardImages(++Layout.RandomSeed); i++) { }
        foreach (var tile in Layout.Tiles)
        {
            tile.Set = mahjongInfo.Set;
            tile.SetID(tile.Id);
        }
    }

    /// <summary>Deals faces with which the board can be cleared; without one tile has any when that fails.</summary>
    public bool GenerateSolvableBoardImages(int seed)
    {
        if (new FaceDeal(Layout, UniqueTileImageCount, seed).Run()) return true;
        Log.Info("Unsolvable layout");
        return false;
    }

    /// <summary>The player lets a free tile go.</summary>
    public void Select(Tile tile)
    {
        if (!TakesTaps) return;
        Guard.Each(OnAction);
        if (selectedTile is not { } before) Choose(tile);
        else if (before == tile) Choose(null);
        else if (before.Id == tile.Id) Match(before, tile, OwnEffect);
        else Choose(tile);
    }

    private void Choose(Tile? tile)
    {
        selectedTile?.Deselect();
        selectedTile = tile;
        if (tile is null) return;
        Play("mahjong_select");
        tile.Select();
    }

    /// <summary>The player presses a tile that is not free.</summary>
    public void WrongSelect(Tile tile)
    {
        if (!TakesTaps || tile.Vision is not { } vision) return;
        Guard.Each(OnAction);
        Play("mahjong_wrong_tile");
        if (wrongTile is not null) wrongTile.OnStopWrongClick -= StopWrongClick;
        wrongTile = vision;
        vision.OnStopWrongClick += StopWrongClick;
        vision.WrongClick();
    }

    private void StopWrongClick()
    {
        wrongTile!.OnStopWrongClick -= StopWrongClick;
        wrongTile = null;
        Guard.Each(OnWrongClick);
    }

    /// <summary>Takes two tiles off the board.</summary>
    public void Match(Tile a, Tile b, int matchEffect)
    {
        if (matchEffect == OwnEffect) matchEffect = mahjongInfo.CurrentEffect;
        Guard.Each(OnMatchStart);
        if (matchEffect != BombEffect) Play("mahjong_select");
        mahjongInfo.ItemsCount++;
        Remove(a, b);
        if (matchEffect == BombEffect) TileVision.ShowBombMatchAnimation(a.Vision!, b.Vision);
        else TileVision.ShowMatchAnimation(a.Vision!, b.Vision!);
    }

    private void Remove(params ReadOnlySpan<Tile> gone)
    {
        selectedTile?.Deselect();
        selectedTile = null;
        foreach (var tile in gone)
        {
            Layout.Tiles.Remove(tile);
            tile.Destroy(withVision: false);
        }
        TileVision.OnMatchEnd -= OnMatchEnd;
        TileVision.OnMatchEnd += OnMatchEnd;
    }

    /// <summary>Goes on with the game once the last pair has flown off.</summary>
    public void OnMatchEnd()
    {
        TileVision.OnMatchEnd -= OnMatchEnd;
        Guard.Each(OnMatchAnimEnd);
        if (incorrectLayout)
        {
            incorrectLayout = false;
            Guard.Each(OnReshuffleEnd);
        }
        if (Layout.Tiles.Count == 0) GameWin(WinDelay);
        else HelpOn();
    }

    /// <summary>Sees to it that something can be taken.</summary>
    private void HelpOn()
    {
        if (inFlight || state != MiniGameState.Active) return;  // the flight's end looks again; nobody plays on after the game's
        switch (IsUnsolvable())
        {
            case LayoutStatus.Unsolvable: ShowReshuffleMessageBox(); break;
            case LayoutStatus.Incorrect: CorrectLayout(); break;
        }
    }

    public LayoutStatus IsUnsolvable()
    {
        if (Layout.Tiles.Count == 0 || FindPair() is not null) return LayoutStatus.Solvable;
        return Layout.Tiles.Count(static tile => tile.IsClickable) == 1 ? LayoutStatus.Incorrect : LayoutStatus.Unsolvable;
    }

    private (Tile, Tile)? FindPair()
    {
        foreach (var (i, first) in Layout.Tiles.Index())
        {
            if (!first.IsClickable) continue;
            for (var j = i + 1; j < Layout.Tiles.Count; j++)
                if (Layout.Tiles[j] is { IsClickable: true } second && second.Id == first.Id) return (first, second);
        }
        return null;
    }

    /// <summary>Blows the only free tile away. It brings no points.</summary>
    public void CorrectLayout()
    {
        if (Layout.Tiles.Find(static tile => tile.IsClickable) is not { } single) return;
        incorrectLayout = true;
        Remove(single);
        TileVision.ShowBombMatchAnimation(single.Vision!, null);
    }

    /// <summary>Whether a tool finds something to do. If not, the game sees to it.</summary>
    public bool CanHint()
    {
        if (Layout.Tiles.Count == 0) return false;
        var status = IsUnsolvable();
        HelpOn();
        return status != LayoutStatus.Unsolvable;
    }

    /// <summary>A free pair, that of the selected tile if it has one; none when there is nothing to take.</summary>
    public void GetHintTiles(out Tile? a, out Tile? b)
    {
        (a, b) = (null, null);
        if (selectedTile is { } selected && Layout.Tiles.Find(tile => tile != selected && tile.IsClickable && tile.Id == selected.Id) is { } partner) (a, b) = (partner, selected);
        else if (FindPair() is var (first, second)) (a, b) = (first, second);
    }

    internal static void Play(string sound) => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", sound);

    public override void Dispose()
    {
        TileVision.OnMatchEnd -= OnMatchEnd;
        base.Dispose();
        OnAction = OnMatchStart = OnMatchAnimEnd = OnReshuffleEnd = OnWrongClick = null;
    }
}

/// <summary>Each pair brings points, also those of the bomb.</summary>
public sealed class MahjongScoreLayer : MiniGameScoreLayer
{
    public MahjongScoreLayer(MahjongGame game)
    {
        var settings = MahjongController.Instance!.Settings!;
        var points = settings.CurrentLevelSettings.BonusGiven ?? settings.BonusGiven;
        game.OnMatchStart += () => AddScore(points, settings.BonusTime);
    }
}
