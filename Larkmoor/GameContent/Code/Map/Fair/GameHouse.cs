/*
 * Opens a board with one booth for each location of the fair's sector, and reports the chosen
 * location through OnLocationChose. The starter passes in the path of a booth to point at; Init
 * builds the booths and remembers the one that matches. Once the window is shown, that booth gets
 * its arrow, and after a calm spell it is chosen as if it had been clicked. Each booth works out
 * by itself whether it is open, locked or still empty.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <param name="hintedLocation">The path of the booth to point at.</param>
public sealed class GameHouseStarter(string hintedLocation) : WindowStarter<GameHouseViewController>("GameHouse", "GameHouse")
{
    /// <summary>
    /// Has to happen before Init, which compares the path while it builds the booths.
    /// </summary>
    protected override void SetUp(GameHouseViewController view) => view.HintedLocation = hintedLocation;
}

/// <summary>The fair's board: a booth for each game, with its price or the level that it wants.</summary>
public sealed class GameHouseViewController : LMViewController
{
    private const string Fair = "GamingHouse";
    private const int TopBooths = 3;
    private const float ChoiceSeconds = 2, Faint = 0.01f;

    public event Action<LocationModel>? OnLocationChose;

    public UILabel? title;
    public Grid? gridTop, gridBottom;
    public GameHouseMiniGameItem? gameItemTemplate;

    [NotAuthored] public string HintedLocation = "";
    private GameHouseMiniGameItem? hintedItem;

    public override void Init()
    {
        base.Init();
        gameItemTemplate!.SceneObject.Active = false;
        // Without the sector the board stays empty, and no hint is awaited.
        if (MapController.GetSectorModel(Fair) is not { } sector) return;
        title!.Text = LocalizationManager.GetLocalizedStringUseID(sector.GetFullPath());
        for (var i = 0; i < sector.LocationModels.Count; i++)
        {
            var link = sector.LocationModels[i];
            // A link without a model is skipped but keeps its place in the count: if the second is
            // missing, the top row gets two booths, not three.
            if (link.Model is not { } location) continue;
            var item = SceneObject.Copy(gameItemTemplate.SceneObject, (i < TopBooths ? gridTop : gridBottom)!.SceneObject).Get<GameHouseMiniGameItem>()!;
            item.SceneObject.Active = true;
            item.Init(location);
            // The event is read at the moment of the click, so listeners that join after Init are
            // heard too.
            item.OnClick += chosen => Guard.Each(OnLocationChose, chosen);
            if (link.Path == HintedLocation) hintedItem = item;
        }
        gridTop!.Reposition();
        gridBottom!.Reposition();
        OnWindowWasShown += ShowHint;
    }

    /// <summary>Points at the booth that the player was sent to, and opens it after a while, unless something else has come up.</summary>
    private void ShowHint(ViewController window)
    {
        // Leaves the event at once, so that the hint and the choice it starts come only once.
        OnWindowWasShown -= ShowHint;
        if (hintedItem is not { } booth) return;
        booth.ShowHint(true);
        StartRoutine(Choose(booth.Model!));
    }

    private IEnumerator<Wait> Choose(LocationModel booth)
    {
        yield return Wait.For(StartRoutine(WindowsQueue.Instance.Calm(ChoiceSeconds)));
        // Checked after the wait, because another window may have come to the front meanwhile;
        // then nothing is chosen and the arrow stays.
        if (InstancesManager.WindowsManager.Front == this) Guard.Each(OnLocationChose, booth);
    }

    public override void ShowAnimation() => AnimateAlpha(Faint, 1, OnShown);
    public override void HideAnimation() => AnimateAlpha(1, Faint, OnHidden);

    protected override void WhenDestroyed()
    {
        OnLocationChose = null;
        base.WhenDestroyed();
    }
}

/// <summary>A booth. Shuttered ones say why.</summary>
public sealed class GameHouseMiniGameItem : MonoBehaviourEx
{
    private const string Locked = "_locked";

    public event Action<LocationModel>? OnClick;

    public UILabel? locationName, EnergyNeededText, LevelText;
    public UISprite? Icon, Lock;

    /// <summary>One of them stands below the booth.</summary>
    public SceneObject? price, LockPanel;

    /// <summary>Falls on open booths.</summary>
    public SceneObject? light;
    public MapArrow? HintArrow;

    public LocationModel? Model { get; private set; }

    public void Init(LocationModel location)
    {
        Model = location;
        // False only for a mini-game whose type is None; a location of another game type counts as
        // existing even with None there.
        var exists = location is not { GameType: GameType.MiniGame, MiniGameType: MiniGameType.None };
        Icon!.SceneObject.Active = exists;
        Lock!.SceneObject.Active = false;
        // All are switched off first, so that a booth without a game, which leaves on the next
        // line, shows none of them.
        foreach (var part in new[] { price, LockPanel, light }) part?.Active = false;
        if (!exists) return;  // room for a game to come
        locationName!.Text = LocalizationManager.GetLocalizedStringUseID(location.GetFullPath());
        // Reaching the level is enough: with 5 needed, a player at 4 is kept out and one at 5 is
        // not.
        var levelMissing = PlayerController.Instance.PlayerInfo.Level < location.NeededLevel;
        // Gives three outcomes: level too low shows the panel, level reached but items needed
        // shows the lock, and neither shows price and light. When both are lacking, only the level
        // is told.
        var isOpen = !levelMissing && location.LocationData.GetItemsNeeded().Count == 0;
        Icon.SpriteName = isOpen ? location.Name : location.Name + Locked;
        LevelText!.Text = LocalizationManager.Fill("ID_Text_Map_LockLevel", location.NeededLevel);
        EnergyNeededText!.Text = $"-{UniversalController.GetLocationEnergyCost(location)}";
        (LockPanel!.Active, price!.Active, light!.Active) = (levelMissing, isOpen, isOpen);
        Lock.SceneObject.Active = !levelMissing && !isOpen;
    }

    public void ShowHint(bool animate) => HintArrow?.Show(animate);
    /// <summary>
    /// Init must have set the model before a click can be passed on.
    /// </summary>
    public void OnButtonClick() => OnClick?.Invoke(Model!);
}
