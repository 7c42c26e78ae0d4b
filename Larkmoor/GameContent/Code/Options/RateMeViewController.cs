/*
 * Asks the player for a star rating and sends whoever answers to the store page. ShowIfWanted
 * decides whether a window is created, and the starter hands it the statistics object and the
 * link. Each Star reports its number to PressStar, which keeps the rating that OnRateNowClick
 * later sends, stores and saves. The flames run beside this: TakeFlames collects them once the
 * window has its size, PlaceFlames keeps their draw order in step with the panel, and Close gives
 * them away before the window goes.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Options;

public sealed class RateMeStarter() : WindowStarter<RateMeViewController>("RateMe", "RateMeWindow")
{
    protected override void SetUp(RateMeViewController window)
    {
        (window.gameStats, window.reviewLink) = (GameController.Instance.GameStats, AdsSettingsModel.GooglePlayReviewLink);
    }

    /// <summary>Asks players who know the game by now, and nobody who has answered.</summary>
    public static void ShowIfWanted()
    {
        // The level limit is inclusive: with RateMeStartLevel 5, a player at level 4 is passed
        // over and one at level 5 is asked. Without ads settings nobody is asked.
        var (game, player) = (GameController.Instance, PlayerController.Instance.PlayerInfo);
        if (game.GameStats.WasRated || game.AdsSettings is not { } settings || player.Level < settings.RateMeStartLevel) return;
        var (starter, windows) = (new RateMeStarter(), InstancesManager.WindowsManager);
        // Who reaches several levels at once is asked once.
        if (windows.GetAllWindows(WindowsManager.GetFullWindowTypeName(starter), onlyActive: false).Count == 0) windows.CreateWindow(starter)?.View?.Show();
    }
}

/// <summary>Five stars in a frame of flames. Whatever the player thinks of the game, its page in the store opens.</summary>
public sealed class RateMeViewController : LMViewController
{
    /// <summary>
    /// The first two are added to the fire panel's queue: if that starts at 3000, the flames draw
    /// at 3005 and the border at 3010, so the border covers the flames' edge.
    /// </summary>
    private const int OverBackground = 5, BorderOverBackground = 10, FramesToFire = 30;

    public List<Star> Stars = [];
    public Button? RateMeButton;
    public ParticleSystem? LeftParticle, RightParticle, TopParticle, BottomParticle;

    /// <summary>The flames burn between these two.</summary>
    public UIPanel? FireBackGroundPanel, BorderPanel;

    [NotAuthored] public string reviewLink = "";
    [NotAuthored] public GamePlayingStatsData? gameStats;

    /// <summary>
    /// Empty until TakeFlames and again after Close; PlaceFlames, OnShown and Close rely on that to
    /// leave flames alone that the window does not hold.
    /// </summary>
    private readonly List<ParticleSystem> particles = [];
    /// <summary>
    /// A rating of 0 means that no star was pressed yet, since star ids start at 1.
    /// </summary>
    private int rating, lastRenderQueueVal = -1;

    public override void Init()
    {
        base.Init();
        for (var i = 0; i < Stars.Count; i++) Stars[i].Init(i + 1, PressStar);
        RateMeButton!.Enabled = false;
        OnActualSizeInit += TakeFlames;
    }

    private void TakeFlames(ViewController window)
    {
        // Unsubscribing first keeps a second size event from adding the same four flames again.
        // The list has to be filled before PlaceFlames, which returns at once while it is empty.
        OnActualSizeInit -= TakeFlames;
        particles.AddRange([LeftParticle!, RightParticle!, TopParticle!, BottomParticle!]);
        PlaceFlames();
    }

    protected override void EachFrameLate()
    {
        base.EachFrameLate();
        PlaceFlames();
    }

    private void PlaceFlames()
    {
        // Runs every frame, so the lookups below are made only when the panel's queue has moved
        // since the last time.
        if (particles.Count == 0 || FireBackGroundPanel!.StartingQueue == lastRenderQueueVal) return;
        lastRenderQueueVal = FireBackGroundPanel.StartingQueue;
        foreach (var flame in particles) flame.SceneObject.Need<SetRenderQueue>().SetRenderingQueue(lastRenderQueueVal + OverBackground);
        BorderPanel!.StartingQueue = lastRenderQueueVal + BorderOverBackground;
    }

    public override void OnShown()
    {
        base.OnShown();
        // If the window is closed within these 30 frames, the list is already empty and flames
        // that were handed over are not started again.
        Tweens.AfterFrames(SceneObject, FramesToFire, () =>
        {
            foreach (var flame in particles) flame.Clear();
            foreach (var flame in particles) flame.Play();
        });
    }

    public void PressStar(int id)
    {
        RateMeButton!.Enabled = true;
        rating = id;
        // Lights up to the pressed star: with id 3, stars 1 to 3 are bright and the others dark.
        // Pressing a lower star afterwards therefore takes some back.
        foreach (var star in Stars)
        {
            if (star.id <= id) star.Select();
            else star.DeSelect();
        }
    }

    public void OnRateNowClick()
    {
        // The button is disabled until a star is pressed; this also keeps a rating of 0 from being
        // sent and stored should the click arrive in another way.
        if (rating == 0) return;
        var player = PlayerController.Instance.PlayerInfo;
        Analytics.SendEvent("RatingApplied", ("Rating", rating), ("Level", player.Level), ("Crystals", player.Crystals), ("Coins", player.Coins), ("Energy", player.Energy));
        Extensions.OpenURL(reviewLink);
        (gameStats!.WasRated, gameStats.Rating) = (true, rating);
        // Asked for after WasRated is set, because that mark is what stops ShowIfWanted from
        // asking again. Closing without an answer leaves it unset.
        InstancesManager.SaveSoon();
        Close();
    }

    /// <summary>Closes the window; its flames die down where they burn.</summary>
    public override void Close()
    {
        // Has to come before base.Close: the flames move to the scene layer, keeping their place
        // in the world, so that they do not vanish with the window.
        foreach (var flame in particles)
        {
            flame.Stop();
            flame.Transform.SetParent(SceneLayer!.Transform, true);
            flame.SceneObject.Need<ParticlesMonitor>().StartMonitor();
        }
        particles.Clear();
        base.Close();
    }
}

/// <summary>One of the stars that a player gives.</summary>
public sealed class Star : MonoBehaviourEx, IClicked
{
    public UISprite? BrightSprite;

    private Action<int>? pressed;

    /// <summary>Counts from 1.</summary>
    public int id { get; private set; }

    public void Init(int id, Action<int> pressed)
    {
        (this.id, this.pressed) = (id, pressed);
        DeSelect();
    }

    /// <summary>
    /// A star that was not given its callback by Init ignores clicks.
    /// </summary>
    public void OnClick() => pressed?.Invoke(id);
    public void Select() => BrightSprite!.SceneObject.Active = true;
    public void DeSelect() => BrightSprite!.SceneObject.Active = false;
}
