using Larkmoor.Guilds;
using Larkmoor.MiniGames.ScratchCard;

namespace Larkmoor.Tests;

/// <summary>A test in the town as players get it. It knows them already, unless they are not <see cref="PreparedPlayer.Welcomed"/>.</summary>
public abstract class VisitTest : GameTest
{
    protected static MapController Map => MapController.Instance;
    protected static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    protected static CameraZoomer Camera => CameraZoomer.Instance!;

    protected VisitTest(string language = "en", PreparedPlayer? player = null) : base(language: language, player: player ?? new PreparedPlayer())
    {
        Load();
        if (player is not { Welcomed: false }) Acquaintance.Make(Player);
    }

    /// <summary>Goes to the town and closes whatever greets the player.</summary>
    protected void Enter()
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Arrive("Map");
        CloseWindows();
    }

    /// <summary>Windows that cannot be closed are answered.</summary>
    protected void CloseWindows()
    {
        for (var tries = 0; InstancesManager.WindowsManager.IsNonInitialWindowsExist; tries++)
        {
            var open = InstancesManager.WindowsManager.VisibleViews;
            Assert.True(tries < 60, $"Cannot be closed: {string.Join(", ", open.Select(static window => window.SceneObject.Name))}");
            switch (open.FirstOrDefault(static window => window.InputBlockNeeded))
            {
                case AvatarSelectorViewController { State: ViewController.WindowState.Visible } figures: Host.Tap(figures.GetBelow<Button>()!.SceneObject); break;
                case UpdateCompletedView { State: ViewController.WindowState.Visible } present: present.OnOkClicked(); break;
                case EnterYourNameViewController { State: ViewController.WindowState.Visible, OKButton.Enabled: true } name: name.SavePlayerName(); break;
                case DailyBonusWindowController { State: ViewController.WindowState.Visible, GetRewardButtonRoot.Active: true } calendar: Host.Tap(calendar.GetRewardButton!.SceneObject); break;
                case ScratchCardView { State: ViewController.WindowState.Visible, Game.State: ScratchCardGame.MiniGameState.Active, Cells: var cells }:
                    Host.Tap(cells.First(static cell => cell.State == Cell.StateType.Closed).SceneObject);
                    break;
                case MessageBoxViewController { State: ViewController.WindowState.Visible, MessageInfo.idMessageText: "ID_Text_CampaignView_Exit" } chests: Host.Tap(chests.ButtonLeft.SceneObject); break;
                case UpgradeMiracleViewController { State: ViewController.WindowState.Visible, upgradeButton.Active: true } wonder: wonder.OnUpgradeClicked(); break;  // there is no other way out
                case TournamentEndViewController { tournamentEndPrizeView: { SceneObject.Active: true } won }: won.OnOkClick(); break;
                case TournamentEndViewController { tournamentEndNoPrizeView: { SceneObject.Active: true } thanks }: thanks.OnOkClick(); break;
                default: Host.Press(KeyCode.Escape); break;
            }
            LookAround();
        }
    }

    /// <summary>Between two windows.</summary>
    protected virtual void LookAround() => Host.Step(60);

    protected void Arrive(string scene) =>
        Assert.True(Host.StepUntil(() => Scenes.ActiveName == scene && HasArrived, 2000), $"{LevelsManager.levelLoadingState} in {Scenes.ActiveName}, with {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))}");

    /// <summary>Waits until something is there, and nothing has covered it for some frames: a page shows what is known before it asks for more.</summary>
    protected void Settle(Func<bool> there)
    {
        var still = 0;
        Assert.True(Host.StepUntil(() => (still = there() && InputHelper.State == InputHelper.StateOfInput.ON ? still + 1 : 0) > 10, 4000));
    }

    protected static MapSector Place(string name) => Map.GetSector(name)!;

    /// <summary>Brings a place to the middle of the view and clicks on it.</summary>
    protected void Tap(SceneComponent place)
    {
        Camera.MoveToPoint(place.Transform.Position.ToVector2());
        Host.Step();
        Host.Tap(place.SceneObject);
    }

    protected static HOPreviewWindowController? Preview => InstancesManager.WindowsManager.VisibleViews.OfType<HOPreviewWindowController>().FirstOrDefault(static w => w.IsVisible);

    protected void FindOne(HOGame game)
    {
        Host.StepUntil(static () => InputHelper.State == InputHelper.StateOfInput.ON, 600);  // the round opens
        Host.StepUntil(() => !game.Playable || !DropController.Instance.AreDropsExist(), 600);  // they can lie over things
        var isFound = !game.Playable;
        for (var tries = 0; !isFound && tries < 3; tries++)
        {
            isFound = game.HOActiveObjects.Exists(Find) || game.HOActiveObjects.Exists(FindFromNearer) || !game.Playable;
            if (isFound) continue;
            CloseWindows();  // a click beside it has opened something
            Host.Step(120);  // what lies above may move
        }
        Assert.True(isFound, $"{string.Join(" ", game.HOActiveObjects.Select(static thing => thing.SceneObject.Name))} cannot be found in {UniversalController.Instance.CurrentLocationModel?.Name} {string.Join(" ", UniversalController.Instance.HOSceneAndGUIModifier!.SceneModifiers)}. {refused}");
    }

    private bool Find(HOVisualObject thing) => Find(thing, static _ => { });

    /// <summary>Clicks close to the interface do not reach the room, and two of a pair may not be in view together.</summary>
    private bool FindFromNearer(HOVisualObject thing) => Find(thing, near =>
    {
        Camera.CurrentZoom = 200;
        Camera.MoveToPoint(near.Transform.Position.ToVector2());
        Host.Step();
    });

    private bool Find(HOVisualObject thing, Action<SceneObject> approach)
    {
        try
        {
            if (thing.Get<HOVisualObjectPair>() is { PairItem: { } twin }) Click(twin.SceneObject);
            Click(thing.SceneObject);
        }
        catch (InvalidOperationException e)
        {
            refused = e.Message;
            return false;
        }
        return thing.ObjectInPickUpProcess && Host.StepUntil(() => !thing.Exists, 300);

        void Click(SceneObject one)
        {
            approach(one);
            Host.Tap(one);
        }
    }

    /// <summary>Why the last click on what the game points at did not reach it.</summary>
    protected string refused = "";

    /// <summary>Clicks on what a lesson or the town points at, or on the first thing that is sought; closes a window that has no such thing.</summary>
    protected void FollowPointer()
    {
        if (TutorialArrow.Windows.Keys.FirstOrDefault(static thing => thing.Exists) is { ActiveInScene: true } thing) TryTap(thing);
        else if (MapSector.OpenMenu is { HintedLocation: >= 0 and var hinted } menu) TryTap(menu.Buttons[hinted].Button!.SceneObject);
        else if (Map.Monsters.Find(static monster => monster.Arrow?.IsShowArrow is true) is { } monster) TryTap(monster.SceneObject);
        else if (UniversalController.Instance.Game is HOGame { HOActiveObjects.Count: > 0 } game && !InstancesManager.WindowsManager.IsNonInitialWindowsExist) _ = game.HOActiveObjects.Exists(sought => TryTap(sought.SceneObject));
        else if (InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static w => w is { InputBlockNeeded: true, IsVisible: true }) is { } window and not (QuestViewController or HOPreviewWindowController)) window.Close();
    }

    protected bool TryTap(SceneObject thing)
    {
        try { Host.Tap(thing); }
        catch (InvalidOperationException e)
        {
            refused = e.Message;  // still moving, or covered: a player tries again
            return false;
        }
        return true;
    }

    protected void RiseTo(int level)
    {
        Player.Experience = Player.Settings!.GetXPForLevel(level);
        Host.Step(60);
        CloseWindows();
        Host.Step(30);
    }
}
