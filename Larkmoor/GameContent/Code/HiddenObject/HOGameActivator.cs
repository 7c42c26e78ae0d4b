using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.HiddenObject;

/// <summary>On the root of every room: starts a round in it.</summary>
public sealed class HOGameActivator : MonoBehaviourEx
{
    /// <summary>From this share of the smaller one, two pictures that overlap are never played together.</summary>
    private const float ExclusiveShare = 0.5f;

    public SceneObject? background;

    /// <summary>Sets of things, of which one is played. A room without them has only <see cref="HOObjects"/>.</summary>
    public List<HOGroup> HOGroups = [];

    /// <summary>What can still be found, or chosen to be.</summary>
    public List<HOObject> HOObjects = [];

    private readonly List<HOVisualObject> hoVisualObjects = [];
    private List<(HOVisualObject, HOVisualObject)> deprecatedPairs = [];
    private InputSink? backgroundInputSink;

    public HOGame? HOGame { get; set; }

    /// <summary>The place of the chosen set among <see cref="HOGroups"/>.</summary>
    public int ActiveGroup { get; private set; }

    /// <summary>The name of the scene's root in its file; a loaded scene is called differently.</summary>
    public string LocationName
    {
        get
        {
            var root = Transform;
            while (root.Parent is { } parent) root = parent;
            return root.SceneObject.Name.Replace("_scene", "");
        }
    }

    public InputSink? BackgroundInputSink => backgroundInputSink ??= background?.Get<InputSink>();

    /// <summary>All pictures in the room that can be found. Emptied, the list reads the room again.</summary>
    public List<HOVisualObject> HOVisualObjects
    {
        get
        {
            if (hoVisualObjects.Count == 0) this.AllBelow(hoVisualObjects);
            return hoVisualObjects;
        }
    }

    /// <summary>Pictures that lie over one another too much to be played together.</summary>
    public List<(HOVisualObject, HOVisualObject)> DeprecatedPairs =>
        deprecatedPairs.Count > 0 ? deprecatedPairs : deprecatedPairs = HOSelections.GetIntersectionsPairs(HOVisualObjects, ExclusiveShare);

    protected override void WhenCreated()
    {
        base.WhenCreated();
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Economy;
        GameController.GameStage = GameController.GameStageType.HO;
    }

    protected override void WhenStarted()
    {
        if (InstancesManager.LevelsManager?.PrevLevel is not null) HOController.Instance.InitGameActivator(this);
        DropController.Instance.ShowDropsWithInit();
    }

    protected override void WhenDestroyed()
    {
        if (HOController.IsExist && HOController.Instance.HOActivator == this) HOController.Instance.DeInitGameActivator();
        base.WhenDestroyed();
    }

    public void CreateGame(SceneAndGUIModifier mode)
    {
        if (HOGroups.Count > 0) InitHOGroup();
        HOGame = new HOGame(this);
        if (mode.GUIModifiers.Count == 0)
        {
            Log.Error("GUIModifiers are not specified.");
            mode.GUIModifiers.Add(SceneAndGUIModifier.GUIModifier.TextMode);
        }
        foreach (var modifier in mode.GUIModifiers) ShowPanel(HOGame, modifier);
        HOGame.ApplyAdditions(mode);
        HOGame.MainPanelViewController?.View?.InitHints();
        DropController.Instance.Init(SceneObject);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();
    }

    private static void ShowPanel(HOGame game, SceneAndGUIModifier.GUIModifier modifier)
    {
        if (ReturnConcreatePanelHOStarter(game, modifier) is not { } starter) return;
        if (modifier == SceneAndGUIModifier.GUIModifier.RedReward)
        {
            game.HOPanelViewControllerAdditional = InstancesManager.WindowsManager.CreateWindow<HORedRewardPanelWindowViewController>(starter);
            game.HOPanelViewControllerAdditional?.View?.Show();
            return;
        }
        var panel = InstancesManager.WindowsManager.CreateWindow<HOPanelViewController>(starter);
        panel?.View?.Show();
        game.HOPanelViewController = panel;
    }

    /// <summary>The window that lists things in this way; none for modes that have no list.</summary>
    public static IWindowStarter? ReturnConcreatePanelHOStarter(HOGame game, SceneAndGUIModifier.GUIModifier modifier) => modifier switch
    {
        SceneAndGUIModifier.GUIModifier.PictureMode => new HOPicturePanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.TextMode => new HOTextPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.TextDiffMode => new HODiffTextPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.TextMixMode => new HOTextMixPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.TextCrazyLetterMode => new HOTextCrazyLetterPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.TextUpDown => new HOTextUpDownPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.TextRightLeft => new HOTextRightLeftPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.TextOneWord => new HOTextOneWordPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.RedReward => new HORedRewardPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.TextHOPairMode => new HOPairTextPanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.PictureHOPairMode => new HOPairPicturePanelWindowStarter(game),
        SceneAndGUIModifier.GUIModifier.PictureOneWord => new HOPictureOneWordPanelWindowStarter(game),
        _ => null,
    };

    /// <summary>Chooses the set of things that is played, and removes the others.</summary>
    public void InitHOGroup()
    {
        var index = HOController.Instance.LocationModel?.GetHOGroupIndex() ?? 0;
        var last = HOGroups.Count - 1;
        // A negative number asks for any of that many sets after the first.
        ActiveGroup = index < 0 ? Randomizer.GetRandValue(0, Math.Min(-index, last) + 1) : Math.Min(index, last);
        var chosen = HOGroups[ActiveGroup];
        HOObjects = chosen.HOObjects;
        foreach (var group in HOGroups)
        {
            if (group == chosen) group.Activate();
            else group.Destroy();
        }
    }

    /// <summary>For authors: takes all things that lie in the room.</summary>
    public void InitForPSDImporter()
    {
        HOObjects = [];
        this.AllBelow(HOObjects, inactive: true);
        foreach (var item in HOObjects) item.Init();
    }
}
