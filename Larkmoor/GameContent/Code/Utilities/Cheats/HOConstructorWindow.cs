/*
 * Puts together a hidden-object round from toggles and starts it in the place chosen from a list.
 * A mode toggle replaces the game through Build, an anomaly toggle changes it through Set, and
 * Mode turns the game and the morphs switch into the modifier that a launch or a preview uses. The
 * rows keep the choice in their static selected fields, which Mount, UpdateLocationSettings and
 * SpawnNPC read. The other buttons work on the player's data and the tutorials directly.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Tutorials;
using Anomaly = Larkmoor.HiddenObject.HOConstructor.Anomaly;

namespace Larkmoor.Utilities;

public sealed class HOConstructorWindowStarter() : WindowStarter<HOConstructorWindowViewController>("Cheats", "HOConstructorWindow");

/// <summary>Puts a round together and starts it in any room, for nothing.</summary>
public sealed class HOConstructorWindowViewController : LMViewController
{
    private const int MostObjects = 24;

    /// <summary>Anomalies of lists of names.</summary>
    public UIWidget? textModeGroup;
    public Slider? objectsCounter;
    public UILabel? counter, curMode;
    public ScrollView? locationsScroll, npcScroll;
    public Grid? locationsGrid, npcGrid;
    public LocationsListItem? template;
    public NPCListItem? npcTemplate;

    /// <summary>Switched on at first.</summary>
    public Toggle? textMode;

    private HOConstructor.Game? SConstructorGame;
    private bool morphs;

    /// <summary>
    /// The slider's value times MostObjects, rounded to a whole number: 0.5 gives 12, and 0.3 gives
    /// 7 from 7.2.
    /// </summary>
    public int ObjectsCount => (int)MathF.Round(objectsCounter!.Value * MostObjects);

    private static UniversalController Session => UniversalController.Instance;

    public override void Init()
    {
        base.Init();
        foreach (var sector in CurrentGameState.Instance.GetAllModelsInGroup<SectorModel>("Map"))
            foreach (var link in sector.LocationModels)
                if (link.Model is { } location) Add(template!, locationsGrid!).Init(sector, location);
        foreach (var npc in NPCGenerator.Instance.AllMonsters) Add(npcTemplate!, npcGrid!).Init(npc);
        // The grids are laid out once, after all rows are in, and the scrolls are reset last, when
        // the contents have their places.
        locationsGrid!.Reposition();
        npcGrid!.Reposition();
        locationsScroll!.ResetPosition();
        npcScroll!.ResetPosition();
        OnObjectsCountChanged();
        // Mode relies on a game and Set ignores anomalies without one, so a first game is built
        // here instead of waiting for a toggle.
        Build(HOConstructor.CreateClassicGame(), true);
    }

    private static T Add<T>(T template, Grid grid) where T : SceneComponent
    {
        // The copy is switched on by hand, so the template itself can stay inactive in the window.
        var item = SceneObject.Copy(template.SceneObject, grid.SceneObject);
        item.Active = true;
        return item.Get<T>()!;
    }

    public void OnTextModeChecked(bool on)
    {
        // A toggle also reports when it goes off. Only the one going on builds a game, or the mode
        // being left could overwrite the mode just chosen.
        if (on) Build(HOConstructor.CreateClassicGame().SetTextMode(), true);
    }

    public void OnPictureModeChecked(bool on)
    {
        if (on) Build(HOConstructor.CreateClassicGame().SetPictureMode(), false);
    }

    public void OnDiffModeChecked(bool on)
    {
        if (on) Build(HOConstructor.CreateDiffGame(), false);
    }

    public void OnHOPairChecked(bool on)
    {
        if (on) Build(HOConstructor.CreatHOPairGame(), false);
    }

    public void OnHOPicturePairChecked(bool on)
    {
        if (on) Build(HOConstructor.CreatHOPicturePairGame(), false);
    }

    public void OnTextMixChecked(bool on) => Set(Anomaly.TextMix, on);
    public void OnTextCrazyChecked(bool on) => Set(Anomaly.TextCrazy, on);
    public void OnTextUpDownChecked(bool on) => Set(Anomaly.TextUpDown, on);
    public void OnTextRightLeftChecked(bool on) => Set(Anomaly.TextRightLeft, on);
    public void OnTextOneWordChecked(bool on) => Set(Anomaly.TextOneWord, on);
    public void OnRedRewardChecked(bool on) => Set(Anomaly.RedReward, on);
    public void OnMirrorChecked(bool on) => Set(Anomaly.Mirror, on);
    public void OnVerticalMirrorChecked(bool on) => Set(Anomaly.VerticalMirror, on);
    public void OnNightChecked(bool on) => Set(Anomaly.Night, on);
    public void OnWanderingFogChecked(bool on) => Set(Anomaly.WanderingFog, on);
    public void OnHOPictureOneWordChecked(bool on) => Set(Anomaly.PictureOneWord, on);

    /// <summary>Morphs are no anomaly: quests and seasons add them to a round with a list.</summary>
    public void OnMorphChecked(bool on)
    {
        // Kept beside the game and not in it, so the choice outlasts a change of mode, when Build
        // replaces the game.
        morphs = on;
        ShowMode();
    }

    public void OnObjectsCountChanged() => counter!.Text = ObjectsCount.ToText();

    public void OnLauchClicked()
    {
        // Mounting comes first, because the next step writes to the session's
        // CurrentLocationModel, which has to be the chosen place by then.
        if (!Mount()) return;
        // The number of objects is not passed on as such: it is turned into a skill level, whose
        // points are written to the location. When no level fits, the points stay as they were and
        // the round is launched all the same.
        if (Session.HOSettings.GetApproxSkillLevel(ObjectsCount) is { } level) Session.CurrentLocationModel!.HOData.Points = level.Points;
        else Log.Warn($"No stars ask for so many things: {ObjectsCount}");
        Session.HOSceneAndGUIModifier = Mode();
        // The window stays open when the scene could not be launched, so the settings are not
        // lost.
        if (Session.LaunchScene(false)) Close();
    }

    /// <summary>Starts a mini-game, which needs no mode.</summary>
    public void OnLaunchGameClicked()
    {
        if (Mount() && Session.LaunchScene(false)) Close();
    }

    public void UpdateLocationSettings()
    {
        if (LocationsListItem.selected is not { location: { } location, sector: { } sector }) return;
        // Unlike a launch, this writes the mode to the location's own HOData and leaves the
        // session's modifier alone. Nothing is started or mounted here; the preview window takes
        // over.
        location.HOData.CurrentMode = Mode();
        Close();
        HOPreviewWindowController.ShowPreviewWindow(sector, location);
    }

    /// <summary>Gives the player experience: as much as the button's name says.</summary>
    public void AddExperience(Button button) => PlayerController.Instance.PlayerInfo.Experience += Extensions.TryGetInt(button.SceneObject.Name);
    public void AddCoupon() => PlayerController.Instance.PlayerInfo.Coupons++;

    /// <summary>Marks all lessons as learnt.</summary>
    public void ResolveTutorials()
    {
        // With nothing left to learn, neither the energy timer nor the level is touched.
        if (TutorialController.IsAllComplete()) return;
        TutorialController.ResolveAll();
        PlayerController.Instance.StartEnergyTimer(0);
        InstancesManager.LevelsManager!.ReloadLevel();
    }

    public void SpawnNPC()
    {
        if (NPCListItem.selected?.npc is not { } npc) return;
        // The monster is put on the map from the callback, once it is created. The callback holds
        // nothing of this window, so closing it in the next step does no harm.
        NPCGenerator.Instance.CreateNewMonster(npc, "", static monster => MapController.Instance.ShowNPC(monster));
        Close();
    }

    /// <summary>
    /// Makes the chosen place the session's current one, the sector first and then its location.
    /// Returns false with nothing mounted when no row was chosen, and both launch buttons then do
    /// nothing.
    /// </summary>
    private static bool Mount()
    {
        if (LocationsListItem.selected is not { location: { } location } chosen) return false;
        Session.MountSectorModel(chosen.sector, Vector3.Zero);
        Session.MountLocationModel(location);
        return true;
    }

    private void Build(HOConstructor.Game game, bool text)
    {
        SConstructorGame = game;
        // The anomalies in this group concern lists of names, so the group is hidden in the modes
        // built without such a list.
        textModeGroup!.SceneObject.Active = text;
        ShowMode();
    }

    /// <summary>
    /// Adds an anomaly only when the game lacks it, so a toggle that reports "on" twice does not
    /// add it twice. Before the first Build there is no game, and the call is ignored.
    /// </summary>
    private void Set(Anomaly anomaly, bool on)
    {
        if (SConstructorGame is not { } game) return;
        if (!on) game.RemoveAnomaly(anomaly);
        else if (!game.IsHereAnomaly(anomaly)) game.AddAnomaly(anomaly);
        ShowMode();
    }

    /// <summary>
    /// Makes a new modifier at each call from the game and morphs as they are now, so callers need
    /// not keep one up to date. It must not be called before Build has set a game.
    /// </summary>
    private SceneAndGUIModifier Mode()
    {
        var mode = new SceneAndGUIModifier(SConstructorGame!.SceneAndGUIModifiers);
        return morphs ? mode.Add(SceneAndGUIModifier.SceneModifier.HOMorphGame) : mode;
    }

    private void ShowMode()
    {
        // Names the scene's modifiers first and then those of the GUI, separated by spaces. The
        // check is for a toggle that reports before the first Build.
        if (SConstructorGame is not null) curMode!.Text = string.Join(" ", Mode().SceneModifiers.Select(static m => m.ToString()).Concat(Mode().GUIModifiers.Select(static m => m.ToString())));
    }
}

/// <summary>A place in the constructor's list.</summary>
public sealed class LocationsListItem : MonoBehaviourEx
{
    /// <summary>
    /// Static, so the choice outlives the row and its window: another window starts with the place
    /// chosen last, though none of its rows is red.
    /// </summary>
    [NotAuthored] public static LocationsListItem? selected;

    public UILabel? text;
    [NotAuthored] public SectorModel? sector;
    [NotAuthored] public LocationModel? location;

    public void Init(SectorModel where, LocationModel place)
    {
        (sector, location) = (where, place);
        text!.Text = $"{where.Name}.{place.Name}";
    }

    public void OnClicked()
    {
        // The row chosen before may have been destroyed with an earlier window, so its label is
        // touched only if it still exists.
        if (selected.Exists) selected.text!.Color = Color.White;
        selected = this;
        text!.Color = new Color(1, 0, 0);
    }
}

/// <summary>A monster in the constructor's list.</summary>
public sealed class NPCListItem : MonoBehaviourEx
{
    [NotAuthored] public static NPCListItem? selected;

    public UILabel? text;
    [NotAuthored] public NPCModel? npc;

    public void Init(NPCModel monster)
    {
        npc = monster;
        text!.Text = monster.Name;
    }

    public void OnClicked()
    {
        // As with the places, the static may still hold a row of a window that is gone.
        if (selected.Exists) selected.text!.Color = Color.White;
        selected = this;
        text!.Color = new Color(1, 0, 0);
    }
}
