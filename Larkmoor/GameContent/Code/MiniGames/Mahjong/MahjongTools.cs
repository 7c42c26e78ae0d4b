using Larkmoor.HiddenObjectUI;

namespace Larkmoor.MiniGames.Mahjong;

/// <summary>A tool of the board. On a stuck one it ends at once, and the game helps instead.</summary>
public abstract class MahjongTool(HOHintManager manager) : HOHint(manager)
{
    private const float ZoomOutSeconds = 0.5f;

    protected Action? finish;

    /// <summary>Whether the tool is at work, for which it has the view to itself.</summary>
    private bool works;

    protected MahjongGame Game => (MahjongGame)hintManager!.Game;
    protected abstract string Item { get; }

    /// <summary>Seconds of a beat of the light around its button; 0 for a single flare.</summary>
    protected abstract float Glimmer { get; }

    private ToolShine? Shine => Game.MainPanelViewController is { View: { Exists: true } panel } ? panel.GetHitElement(Item)?.Get<ToolShine>() : null;

    public sealed override void StartHint(Action finished)
    {
        finish = finished;
        if (!Game.CanHint() || Game.Layout.Tiles.Count == 0)
        {
            End();
            return;
        }
        works = true;
        Shine?.Play(Glimmer);
        if (CameraZoomer.Instance is not { } zoomer || zoomer.ZoomOut(ZoomOutSeconds) == 0) Begin();
        else zoomer.OnZoomOutFinished += Begin;
    }

    /// <summary>Begins the tool's work, now that the whole board is in sight, and keeps the view there.</summary>
    private void Begin()
    {
        CameraZoomer.Instance?.OnZoomOutFinished -= Begin;
        if (!works) return;
        CameraZoomer.StopZoom(Game.Activator.SceneObject);
        Work();
    }

    protected abstract void Work();

    /// <summary>Tells that the tool's work is over; further calls do nothing.</summary>
    protected void End()
    {
        var ended = finish;
        finish = null;
        ended?.Invoke();
    }

    public override void FinishHint()
    {
        finish = null;
        if (!works) return;
        works = false;
        CameraZoomer.RunZoom(Game.Activator.SceneObject);
        Shine?.Stop();
    }

    public override void Dispose() { }
}

/// <summary>Blows up to five pairs away, one after another.</summary>
public sealed class BombHint(HOHintManager manager) : MahjongTool(manager)
{
    public const string Path = "Items.MahjongTools.Bomb";
    private const int MostPairs = 5;
    private const float Interval = 0.5f;

    protected override string Item => Path;
    protected override float Glimmer => 0.5f;

    private int curMatch;

    /// <summary>The next pair may go at once.</summary>
    private bool afterDelay;

    protected override void Work()
    {
        (curMatch, afterDelay) = (0, true);
        Game.OnMatchAnimEnd += OnMatch;
        OnMatch();
    }

    // Each pair ends while it is being taken, and so this runs again within itself.
    private void OnMatch()
    {
        Game.OnReshuffleEnd -= OnMatch;
        if (finish is null) return;
        if (curMatch == MostPairs || Game.Layout.Tiles.Count == 0)
        {
            End();
            return;
        }
        var status = Game.IsUnsolvable();
        if (status != MahjongGame.LayoutStatus.Solvable)
        {
            afterDelay = status == MahjongGame.LayoutStatus.Unsolvable;
            Game.OnReshuffleEnd += OnMatch;
        }
        else if (afterDelay)
        {
            afterDelay = false;
            curMatch++;
            Game.GetHintTiles(out var a, out var b);
            Game.Match(a!, b!, MahjongGame.BombEffect);
        }
        else
        {
            afterDelay = true;
            Tweens.AfterSeconds(Game.Activator.SceneObject, Interval, OnMatch);
        }
    }

    public override void FinishHint()
    {
        base.FinishHint();
        Game.OnMatchAnimEnd -= OnMatch;
        Game.OnReshuffleEnd -= OnMatch;
    }
}

/// <summary>Gives the remaining tiles new faces, out of a book.</summary>
public sealed class ShuffleHint(HOHintManager manager) : MahjongTool(manager)
{
    public const string Path = "Items.MahjongTools.Shuffle";

    protected override string Item => Path;
    protected override float Glimmer => 1;

    protected override void Work()
    {
        MahjongGame.Play("booster_book_mahjong");
        Game.Activator.book?.Open();
        Game.OnReshuffleEnd += End;
        Game.Reshuffle();
    }

    public override void FinishHint()
    {
        base.FinishHint();
        Game.OnReshuffleEnd -= End;
        if (Game.Activator is { Exists: true, book: { } book }) book.Close();
    }
}

/// <summary>Sends two butterflies to a pair.</summary>
public sealed class MahjongLightBulb(HOHintManager manager) : MahjongTool(manager)
{
    public const string Path = "Items.MahjongTools.MahjongLightBulb";
    private const float Interval = 0.5f;

    protected override string Item => Path;
    protected override float Glimmer => 0;

    protected override void Work()
    {
        Game.GetHintTiles(out var tile1, out var tile2);
        if (tile1 is null || tile2 is null)
        {
            End();
            return;
        }
        MahjongGame.Play("booster_lamp_mahjong");
        Send(tile1);
        Tweens.AfterSeconds(Game.Activator.SceneObject, Interval, () => Send(tile2).OnEndFly += End);
    }

    /// <summary>Sends a butterfly from the tool's button to a tile.</summary>
    private Butterfly Send(Tile tile)
    {
        var activator = Game.Activator;
        var butterfly = SceneObject.Copy(activator.butterflyPrefab!.SceneObject, activator.SceneObject).Get<Butterfly>()!;
        butterfly.SceneObject.SetSceneLayerRecursively();
        var start = Game.MainPanelViewController?.View?.GetHitElement(Path) is { } button
            ? button.Transform.Position.CamToCam_ConvertPosition(guiLayer?.mainCamera, sceneLayer?.mainCamera)
            : Vector3.Zero;
        butterfly.Fly(start, tile.Vision!.Transform.Position, tile.Vision);
        return butterfly;
    }
}
