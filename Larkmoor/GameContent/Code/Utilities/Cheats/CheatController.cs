using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.MiniGames.Flow;
using Larkmoor.MiniGames.Pairs;
using Larkmoor.MiniGames.Puzzle;

namespace Larkmoor.Utilities;

/// <summary>Shows and hides the panels with which developers try rounds out: Tab beside the <see cref="DeveloperOverlay"/>, in the town and in a round.</summary>
public sealed class CheatController : BaseLogicController
{
    private static CheatController? instance;

    private readonly List<SceneObject> hidedCheats = [];

    public static CheatController Instance => instance ??= new CheatController();

    /// <summary>Shows the panels, or hides them. At first they are hidden, so that the game looks as players see it.</summary>
    public void OnTabPress()
    {
        hidedCheats.RemoveAll(static panel => !panel.Exists);
        var shown = new List<CheatPanel>();
        Scenes.AllOf(shown);
        foreach (var panel in hidedCheats) panel.Active = true;
        if (shown.Count == 0 && hidedCheats.Count == 0) Open();
        hidedCheats.Clear();
        foreach (var panel in shown)
        {
            panel.SceneObject.Active = false;
            hidedCheats.Add(panel.SceneObject);
        }
    }

    protected override void InternalDispose() => instance = null;

    /// <summary>Opens the panel for the scene that is played; it closes with that.</summary>
    private static void Open()
    {
        if (InterfaceActivator.instance.Exists) Make("MapCheats", InterfaceActivator.instance.SceneObject);
        else if (UniversalController.Instance.Game?.MainPanelViewController?.View is { } surroundings) Make("HOCheats", surroundings.SceneObject);

        static void Make(string template, SceneObject endsWith)
        {
            var panel = DeveloperOverlay.Make("GUI/Cheats/" + template);
            panel.Name = template;
            LevelsManager.OnLevelEnding += End;

            void End()
            {
                LevelsManager.OnLevelEnding -= End;
                panel.DestroyLater();
            }
        }
    }
}

public abstract class CheatPanel : MonoBehaviourEx;

/// <summary>In the town: opens the window that starts any round.</summary>
public sealed class MapCheats : CheatPanel
{
    public void OnGuildsAndChatsClicked() => InstancesManager.WindowsManager.CreateWindow(new GuildsAndChatAdminPanelStarter())?.View?.Show();
    public void OnOffersClicked() => InstancesManager.WindowsManager.CreateWindow(new OffersTestWindowStarter())?.View?.Show();

    /// <summary>The current offer, or the next one, need not be waited for.</summary>
    public void OnCheatsClickedSkipSmartOfferDelay() => SmartOffersController.Instance.SkipDelay();

    public void OnCheatsClicked() => InstancesManager.WindowsManager.CreateWindow(new HOConstructorWindowStarter())?.View?.Show();
}

/// <summary>The panel for rounds: wins or loses them, and changes what is played.</summary>
public sealed class HOCheats : CheatPanel
{
    /// <summary>Ends it as won.</summary>
    public void CompleteHO()
    {
        if (UniversalController.Instance.Game is not null) UniversalController.Instance.CloseGameFromWin();
    }

    public void NextBG() => UpdateBG(1);
    public void PreviousBG() => UpdateBG(-1);

    /// <summary>Steps through the pictures of a puzzle, or lays other pipes.</summary>
    private static void UpdateBG(int inc)
    {
        if (UniversalController.Instance.Game is PuzzleGame puzzle) puzzle.StepPicture(inc);
        else (UniversalController.Instance.Game as FlowGame)?.GenerateLevel();
    }

    /// <summary>What the player does not see: how pipes were laid, and the shapes of pictures.</summary>
    public void ShowHidden()
    {
        if (UniversalController.Instance.Game is FlowGame flow) flow.ShowValidPathes();
        else (UniversalController.Instance.Game as PairsGame)?.Activator.PolygonsController.DrawLines();
    }

    // Tools that no item stands for.
    public void StartBeetle() => Start(HOBeetleHint.Path, static manager => new HOBeetleHint(manager));
    public void StartPendant() => Start(HOPendantHint.Path, static manager => new HOPendantHint(manager));
    public void StartBoomerang() => Start(HOBoomerangHint.Path, static manager => new HOBoomerangHint(manager));

    private static void Start(string path, Func<HOHintManager, HOHint> make)
    {
        if (UniversalController.Instance.Game is not HOGame { HintManager: { } manager }) return;
        if (!manager.Hints.ContainsKey(path)) manager.Hints.Add(path, make(manager));
        manager.StartHint(path);
    }
}
