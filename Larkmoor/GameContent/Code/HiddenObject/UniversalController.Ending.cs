/*
 * Settles a finished round and leads the player out of it. A win or a loss gathers a data model
 * from the mounted location and the running Game, hands it to a window, and waits for that
 * window's event to call Leave and then CloseGame, which changes the scene. CompleteWindow is
 * shared by these paths and blocks a second ending while its window exists. Order matters: the
 * window's data is read before points and reward slots change. A simulated completion uses the
 * same data and closing steps without a window, and a restart charges the player before it reloads
 * the level.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.Models;
using Larkmoor.Social;
using Larkmoor.Tutorials;
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.HiddenObject;

/// <content>A round is won, lost or left: what it pays, what it changes, and where the player goes from there.</content>
public sealed partial class UniversalController
{
    /// <summary>The names that a mode's icons leave out: every round has them, or they say nothing about the list.</summary>
    private static readonly string[] plainModes = [nameof(SceneModifier.HOClassicGame), nameof(GUIModifier.TextDiffMode), nameof(GUIModifier.TextMorphMode), nameof(SceneModifier.HOPairGame)];

    /// <summary>The open window of a round's end. While there is one, no round can end.</summary>
    public ViewController? CompleteWindow { get; private set; }

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private static bool IsMorphing => HOController.Plays(SceneModifier.HOMorphGame);

    /// <summary>Pays for a won round at once; the window only shows it. So nothing is lost, however soon it is closed.</summary>
    public void CloseGameFromWin()
    {
        // A second call while the window exists would pay the whole round again, so it stops here,
        // as does a call with no game running.
        if (CompleteWindow.Exists || Game is not { } game) return;
        game.EndGame();
        var location = CurrentLocationModel;
        location?.LocationData.ApplyCloneItems();
        var isFirst = TutorialController.IsTutorialLevel;
        // The tutorial level pays a fixed score, whatever was played; elsewhere a game without a
        // score layer counts as 0.
        var score = isFirst ? TargetTutorial8.Expirience : game.ScoreLayer?.Score ?? 0;
        // Has to run before AddPoints, because it adds the score to the location's points itself.
        // With 300 points and a score of 50 it shows 350; run afterwards, it would show 400.
        var data = FillUpCompleteWindow(score);
        if (location is not null) AddPoints(location, score);
        Player.TotalRating += score;
        UpdateWinAchievements();
        if (location is not null) LeaderboardController.Instance.UpdateLocationLeaderboardAfterPull(location.Name, score);

        var drops = DropController.Instance;
        // AddDrop can yield null, hence the nullable list; OfType below leaves such entries out.
        List<DropData?> pay = [drops.AddDrop(PlayerController.XPResource, data.XP, SectorPosition), drops.AddDrop(PlayerController.CoinsResource, data.Coins, SectorPosition)];
        if (isFirst) drops.ApplyDrop([.. pay.OfType<DropData>()]);  // only what was missing flies home
        // Each entry stands for one piece, so the count is 1 here, while the additional rewards
        // below carry their own counts.
        foreach (var item in data.Rewards) drops.AddDrop(item.ItemName, 1, SectorPosition);
        foreach (var item in data.AdditionalRewards)
            if (SquirrelCampaignController.Instance.CampaignActive) drops.AddDrop(item.ItemName, item.Count, SectorPosition);
            else PlayerController.Instance.Inventory.AddInventoryItem(item.ItemName, item.Count, false);  // the town asks about the chests that are left before anything flies
        if (location is not null) MoveCampaignItem(location, data.Rewards);

        // Read before the calls to Win and InitLocation below, so that the way back and the two
        // later checks rest on the state in which the round ended.
        var (target, isFloor, isOnRoad) = (GetTarget(), OwlController.IsOwlMode(location), RoadCampaignOrchestra.IsRoadMode(location));
        var window = InstancesManager.WindowsManager.CreateWindow<HOCompleteWindowViewController>(new HOCompleteWindowStarter(data))?.View;
        CompleteWindow = window;
        // Subscribed before Show, so that even a window that hides at once still leads out of the
        // round.
        window?.OnHideWindow += _ => Leave(target);
        window?.Show();

        // Comes after data.Rewards was read from the slots and paid out.
        UseRewardSlots();
        SendLaunchEvent("Completed");
        Analytics.SendEvent("HOComplete",
        [
            .. CommonLocationParameters(), ("Objects Count", data.ObjCount), .. game.Timer is { } clock ? [("Game Time", clock.CurTimeSec)] : Array.Empty<(string, object)>(),
            ("Score", score), ("TotalScore", GetCurrentSkillPoints()),
        ]);
        if (location is not null) Complete(location);
        if (isFloor) OwlController.Win();
        if (isOnRoad) RoadCampaignOrchestra.Win();
        if (location is not null) InitLocation();
        // Asked for after points, pay and completion have all been changed, so that one save
        // covers them together.
        InstancesManager.SaveSoon();
        if (window is null) Leave(target);  // without a window there is nothing to wait for
    }

    /// <summary>Adds a score to a location's points, and gives the presents for the stars that these reach.</summary>
    private void AddPoints(LocationModel location, int score)
    {
        // The star count from before the points are added; the loop compares it with the level
        // read afresh afterwards. Going from 1 star to 3 asks for the rewards of 1 and then of 2,
        // so a score that jumps several stars skips no present. Without a new star the loop does
        // not run.
        var stars = GetCurrentSkillLevel().Stars;
        location.HOData.Points += score;
        for (; stars < GetCurrentSkillLevel().Stars; stars++)
        {
            List<DropData> gifts = [];
            foreach (var item in GetRewardsForLevel(stars))
                if (DropController.Instance.AddDrop(item.ItemName, item.Count) is { } gift)
                {
                    // Set before ApplyDrop, so that the gift already carries its origin when it is
                    // applied.
                    gift.ResourceOrigin = ResourceAnalytics.ItemType.LocationStarReward;
                    gifts.Add(gift);
                }
            DropController.Instance.ApplyDrop(gifts);
        }
    }

    private static void MoveCampaignItem(LocationModel location, List<InventoryModel.Item> found)
    {
        // Does nothing unless the campaign is running and has its model.
        if (SnowballCampaignController.Instance is not { CampaignActive: true, campaignModel: { } campaign } snowball) return;
        // Runs once for each matching entry: two campaign items among the finds mean two removals
        // here and two additions at random locations.
        foreach (var _ in found.FindAll(item => item.ItemName == campaign.Item.ItemName))
        {
            snowball.RemoveItemFromLocation(location);
            snowball.AddItemToRandomLocation();
        }
    }

    private void Complete(LocationModel location)
    {
        // The statistics are updated before the notice goes out, so that whoever reacts to it
        // finds this completion counted.
        HOStatistics.CompleteHO(location.GetFullPath());
        GameController.Instance.Notify(location, GameController.EventType.HOCompleted);
    }

    /// <summary>Ends a lost round. What it drew is forgotten.</summary>
    public void CloseGameFromFail(bool timeIsUp)
    {
        // The same guard as for a win: a round that already shows its end window cannot also be
        // lost.
        if (CompleteWindow.Exists || Game is not { } game) return;
        game.EndGame();
        CurrentLocationData?.ClearCloneItems();
        SendLaunchEvent("Failed");
        Count(nameof(AchievementTypes.LocationFailed));
        var target = GetTarget();
        var window = InstancesManager.WindowsManager
            .CreateWindow<HOFailWindowViewController>(new HOFailWindowStarter(FillUpFailWindow(timeIsUp), CurrentLocationModel))?.View;
        CompleteWindow = window;
        // Only the exit leads to Leave. A restart takes its own way and still needs
        // CompleteWindow, from which it reads the price.
        window?.OnExit += () => Leave(target);
        window?.OnRestart += OnFailWindowRestart;
        window?.Show();
        if (CurrentLocationModel is { } location) GameController.Instance.Notify(location, GameController.EventType.HOFailed);
        if (OwlController.IsOwlMode(CurrentLocationModel)) OwlController.Lose();
        if (RoadCampaignOrchestra.IsRoadMode(CurrentLocationModel)) RoadCampaignOrchestra.Lose();
        if (window is null) Leave(target);
    }

    /// <summary>Where a round leads back to: tower, road or town.</summary>
    private GameController.GameStageType GetTarget() => OwlController.IsOwlMode(CurrentLocationModel) ? GameController.GameStageType.Owl
        : RoadCampaignOrchestra.IsRoadMode(CurrentLocationModel) ? GameController.GameStageType.RoadCampaign : GameController.GameStageType.Map;

    private void Leave(GameController.GameStageType target)
    {
        // Cleared before the scene changes; a window still held here would keep the next round
        // from ending.
        CompleteWindow = null;
        CloseGame(target);
    }

    public static void CloseGame(GameController.GameStageType target)
    {
        // Road and tower have their own ways back. Everything else tries the previous scene first
        // and falls back to the map when GoByWay does not return true, which includes having no
        // LevelsManager.
        if (target == GameController.GameStageType.RoadCampaign) RoadCampaignOrchestra.GoToRoad();
        else if (target == GameController.GameStageType.Owl) OwlController.GoToOwl();
        // A scene that was opened directly has nothing before it.
        else if (InstancesManager.LevelsManager?.GoByWay(LevelsManager.PreviousLevelName) is not true) GameController.GoToStage(GameController.GameStageType.Map, "");
    }

    /// <summary>Leaves a round without a result.</summary>
    /// <param name="restoreEnergy">Gives back what it cost.</param>
    public void ExitToMap(bool restoreEnergy)
    {
        Game?.EndGame();
        CloseGame(GameController.GameStageType.Map);
        // The price is worked out from the mounted location, so without one nothing is given back.
        if (!restoreEnergy || CurrentLocationModel is not { } location) return;
        if (MiniGameType == MiniGameType.MemoryCards) MapController.Instance.GiveBattlePriceBack();
        else Player.Energy += GetLocationEnergyCost(location);
    }

    /// <summary>Tries again, if the player can pay for it. The restart ends the window; until then it pays only once.</summary>
    public void OnFailWindowRestart()
    {
        // While the level reloads, a second press would take items and energy again.
        if (LevelsManager.IsLevelLoading || CurrentLocationModel is not { } location) return;
        var inventory = PlayerController.Instance.Inventory;
        var needed = location.LocationData.GetItemsNeeded();
        // The price shown in the window comes first, so that the player pays what was displayed;
        // the cost is worked out anew only if no such window is open.
        var price = CompleteWindow is HOFailWindowViewController shown ? shown.Price : GetLocationEnergyCost(location);
        // Both checks come before anything is taken, so a refusal costs nothing. Items are checked
        // first: a player who lacks both hears only about the items. An empty list of needed items
        // passes.
        if (!needed.TrueForAll(inventory.IsEnough)) Refuse("ID_Text_MessageNotEnoughNeededItems");
        else if (Player.Energy < price) Refuse("ID_Text_MessageNotEnoughEnergy");
        else
        {
            foreach (var item in needed) inventory.RemoveInventoryItem(item.ItemName, item.Count, ResourceAnalytics.ItemSpentType.Unlock);
            Player.Energy -= price;
            RestartHO();
            // Sent after payment, so the balances among the common parameters are those that
            // remain.
            Analytics.SendEvent("HOTryAgain", [("EnergyCost", price), .. CommonLocationParameters()]);
        }

        // Opens over the window of the lost round, which stays, so the player can try again after
        // closing the message.
        void Refuse(string id) => MessageBox.ShowMessageBox(CompleteWindow, new MessageBoxViewController.MessageBoxInformation(id)
        {
            OnCloseButtonAction = static bag => bag.MessageBox.Close(),
            BackButtonAction = MessageBoxViewController.BackButtonActionSource.Close,
            IgnoreTimeScale = true,
        });
    }

    /// <summary>Begins anew in the same location.</summary>
    public void RestartHO()
    {
        LevelEnds();
        // Needs a mounted location; OnFailWindowRestart checks for one before it comes here.
        MountLocationModel(CurrentLocationModel!);
        AwaitLevel();
        InstancesManager.LevelsManager?.ReloadLevel();
    }

    /// <summary>Gathers what the window of a won round shows, before the points are added. What cannot be found out keeps its start value.</summary>
    private HOCompleteWindowViewController.DataModel FillUpCompleteWindow(int score)
    {
        var data = HOCompleteWindowViewController.DataModel.zero;
        // An exception is logged and not passed on, so the caller can still finish the round.
        // Fields filled before it keep their values, and those after it stay at their start
        // values.
        try
        {
            data.SectorName = CurrentSectorModel?.GetFullPath() ?? "";
            data.LocationName = CurrentLocationModel?.GetFullPath() ?? "";
            // In a morph round two playing objects count as one thing: 12 playing are shown as 6.
            data.ObjCount = GameType switch
            {
                GameType.HO => HOController.Instance.HowMuchObjectsArePlaying / (IsMorphing ? 2 : 1),
                GameType.MiniGame => miniGameController?.BaseInfo?.ItemsCount ?? 0,
                _ => 1,
            };
            data.TimeStr = Game?.TimePlayed ?? data.TimeStr;
            data.Points = score;
            if (CurrentLocationModel is not { } location) return data;
            data.Skill = location.HOData.Points + score;
            data.Level = GetSkillLevel(data.Skill).Stars;
            data.NextSkill = GetHighSkillPoints(data.Skill);
            // Without a current level, coins and experience keep their start values.
            if (GetCurrentLocationLevel() is not null) (data.Coins, data.XP) = (location.CoinsReward, location.XPReward);
            // A clone, because the location's own data gains the points soon after, while the
            // window needs the state before them.
            data.CopyHOData = (HOData)location.HOData.Clone();
            data.Rewards = GetRewardSlotItems();
            if ((Game as HOGame)?.HOPanelViewControllerAdditional?.View?.GetRewards() is { } parcels) data.AdditionalRewards.Add(parcels);
        }
        catch (Exception e)
        {
            Log.Error($"FillUpCompleteWindow exception: {e.Message} at {e.StackTrace}");
        }
        return data;
    }

    private HOFailWindowViewController.DataModel FillUpFailWindow(bool timeIsUp)
    {
        var data = HOFailWindowViewController.DataModel.zero;
        data.SectorName = CurrentSectorModel?.GetFullPath() ?? "";
        data.LocationFullName = CurrentLocationModel?.GetFullPath() ?? "";
        data.LocationName = CurrentLocationModel?.Name ?? "";
        // Other kinds of game show only the names; the rest keeps its start values.
        if (GameType is not (GameType.HO or GameType.MiniGame)) return data;
        // What was found is the number playing less those still in HOVisualObjects: 12 playing
        // with 4 left gives 8, or 4 in a morph round.
        data.ObjCount = GameType == GameType.MiniGame ? miniGameController?.BaseInfo?.ItemsCount ?? 0
            : (HOController.Instance.HowMuchObjectsArePlaying - ((Game as HOGame)?.HOVisualObjects.Count ?? 0)) / (IsMorphing ? 2 : 1);
        // A lost round adds no points, so the current ones are shown as they are.
        data.Skill = GetCurrentSkillPoints();
        data.NextSkill = GetHighSkillPoints(data.Skill);
        data.TimeIsUp = timeIsUp;
        return data;
    }

    private void UpdateWinAchievements()
    {
        if (CurrentLocationModel is not { } location) return;
        if (Game is HOGame { Mode: { } mode })
        {
            // Every modifier has a counter of its own, so a round that is both mirrored and at
            // night raises two, besides the one for the location below.
            foreach (var modifier in mode.sceneModifiers) Count(nameof(AchievementTypes.LocationCompletedSceneModifier), modifier.ToString());
            foreach (var modifier in mode.guiModifiers) Count(nameof(AchievementTypes.LocationCompletedGUIModifier), modifier.ToString());
        }
        Count(nameof(AchievementTypes.LocationCompleted), location.Name);
    }

    /// <summary>
    /// The strings together name one counter, from the kind down to the detail; if there is none,
    /// nothing happens.
    /// </summary>
    private static void Count(params string[] achievement) => AchievementsController.Instance.GetAchieveData<AchieveCounterData>(achievement)?.AddValue(1).Update();

    private List<(string, object)> CommonLocationParameters()
    {
        // Each name is followed by a space, as in "HOMirrorGame TextMode ". A hidden-object round
        // without a mode gives an empty text, and the parameter is then left out.
        var anomalies = GameType != GameType.HO ? "MiniGame" : HOSceneAndGUIModifier is { } mode ? string.Concat(NamesOf(mode).Select(static name => $"{name} ")) : "";
        return
        [
            ("Location", CurrentLocationModel?.Name ?? ""), ("Mastery", GetCurrentSkillLevel().Stars),
            .. anomalies.Length > 0 ? [("Anomalies", anomalies)] : Array.Empty<(string, object)>(), .. PlayerController.Instance.Balances,
        ];
    }

    /// <summary>
    /// Scene modifiers come first, then those of the list, each in the order in which the round
    /// applies them.
    /// </summary>
    private static IEnumerable<string> NamesOf(SceneAndGUIModifier mode) =>
        mode.sceneModifiers.Select(static m => m.ToString()).Concat(mode.guiModifiers.Select(static m => m.ToString()));

    /// <summary>The names of the icons that say what the mounted location is like.</summary>
    public List<string> GetCurrentModesIcons()
    {
        List<string> icons = [];
        if (CurrentLocationModel is { GameType: GameType.MiniGame } game)
        {
            icons.Add(game.MiniGameType.ToString());
            if (game.HOData.IsMahjongNightMode) icons.Add(nameof(SceneModifier.HONightGame));
        }
        else if (GameType == GameType.HO && HOSceneAndGUIModifier is { } mode)
        {
            icons.AddRange(NamesOf(mode));
            // Remove takes out one match, which is enough since SceneAndGUIModifier.Add refuses
            // duplicates, and it ignores names that are absent. A classic round with TextMode
            // keeps only "TextMode".
            foreach (var plain in plainModes) icons.Remove(plain);
        }
        if (IsTimeRemaining) icons.Add("TimeRemaining");
        return icons;
    }

    /// <summary>Completes a location without playing it; tells what it brought.</summary>
    /// <param name="addResourcesRewards">Pays experience and coins, too.</param>
    public List<InventoryModel.Item> SimulateGameComplete(LocationModel location, bool addResourcesRewards)
    {
        // The other overload works on the mounted location, so this one has to be mounted first.
        MountLocationAndSectorModelByLocationModel(location, Vector3.Zero);
        return SimulateGameComplete(addResourcesRewards);
    }

    public List<InventoryModel.Item> SimulateGameComplete(bool addResourcesRewards)
    {
        var location = CurrentLocationModel!;
        // The slots are filled before FillUpCompleteWindow reads them into data.Rewards, and used
        // up only after that.
        FillUpRewardSlots();
        var data = FillUpCompleteWindow(location.HOData.Points);
        // Counts every playing object as found, without the meter's multiplier: at 10 points a
        // find, 12 objects add 120.
        if (location.GameType == GameType.HO) location.HOData.Points += HOSettings.HowMuchPointsAreGivenFromEachHO * HOController.Instance.HowMuchObjectsArePlaying;
        UseRewardSlots();
        // Added directly and not as drops, since no scene is shown in which they could fly.
        if (addResourcesRewards) (Player.Experience, Player.Coins) = (Player.Experience + data.XP, Player.Coins + data.Coins);
        foreach (var item in data.Rewards) PlayerController.Instance.Inventory.AddInventoryItem(item.ItemName, 1, false);
        Complete(location);
        InitLocation();
        return data.Rewards;
    }
}
