using Larkmoor.Avatars;
using Engine;
using Larkmoor.DailyQuests;
using Larkmoor.Events;

namespace Tour;

/// <summary>What the player does; plans put these steps in an order. Whatever they cost and bring goes into the ledger.</summary>
internal sealed partial class Visit(Player player, string ledgerPath, bool keepsBooks = true)
{
    private const string Close = nameof(ViewController.Close);
    private const int MostWindows = 20;
    private const float RestSeconds = 0.5f, DiarySeconds = 4;

    private Ledger ledger = null!;
    private bool restarted = true;

    /// <summary>A screen is there to be looked at; comes with a name for it.</summary>
    internal event Action<string>? Seen;

    /// <summary>Something is about to happen, or has just begun.</summary>
    internal event Action<Moment>? Reached;

    /// <summary>The places that have a room and that the player's level opens.</summary>
    internal static List<LocationModel> OpenPlaces => [.. Rooms.Where(static place => Ledger.Owner.Level >= place.NeededLevel)];

    private static IEnumerable<LocationModel> Rooms => MapController.Instance.Locations.Where(static place => place.GameType == GameType.HO && Assets.Has(place.AssetName));

    private void See(string screen) => Seen?.Invoke(screen);

    /// <summary>Plays from the program's first frame to a town at rest.</summary>
    internal void Start()
    {
        Reached?.Invoke(Moment.Start);
        player.Await<PlayButtonViewController>();
        ledger = new Ledger(ledgerPath, keepsBooks);
        WindowsManager.OnWindowCreated += EnterRewards;
        QuestModel.QuestData.OnQuestDismissed += EnterQuest;
        See("start");
        player.Press<PlayButtonViewController>(nameof(PlayButtonViewController.OnPlayButtonClicked));
        Arrive();
        See("town");
    }

    /// <summary>Ends the game as the cross of its window does.</summary>
    internal void Quit()
    {
        ledger?.Seal();  // none was begun when the chapter found its own way into the town
        InstancesManager.Quit();
    }

    /// <summary>Answers whatever opens on the way into the town and there, waits for all rewards, and counts them.</summary>
    private void Arrive()
    {
        player.Until("the town", static () => Sight.InTown);
        Reached?.Invoke(DropController.Instance.HasActiveDrops ? Moment.FlyingRewards : Moment.Town);
        Answer(until: static () => !InterfaceActivator.WindowSequenceStarted && !DropController.Instance.HasActiveDrops);
        ledger.Check(restarted);
        restarted = false;
    }

    /// <summary>Deals with windows until no other than the given one stays in front.</summary>
    private void Answer(Func<bool> until, ViewController? above = null)
    {
        for (var i = 0; i < MostWindows; i++)
        {
            player.Until("a window, or rest", () => Sight.Calm && (Sight.Front != above || until()));
            if (Sight.Front != above) Answer(Sight.Front!);
            else if (!player.Wait(IsDiaryComing ? DiarySeconds : RestSeconds, () => Sight.Front != above)) return;
        }
        throw new Stuck("There is no end of windows.");
    }

    /// <summary>A task was done meanwhile: the diary tells so as soon as nothing else happens.</summary>
    private static bool IsDiaryComing => Sight.InTown && DailyQuestController.Instance.UncheckedNewDayQuestNewDailyQuestComplete && MainInterfaceViewController.Instance?.dailyQuestsButton is { SceneObject.ActiveInScene: true };

    private void Answer(ViewController window)
    {
        switch (window)
        {
            case AvatarSelectorViewController:
                See("who are you");
                Deal("a portrait", [(Ledger.Portrait, (int)PlayerInfoModel.AvatarType.Female)], () => player.Press(window, nameof(AvatarSelectorViewController.OnFemaleClick)));
                break;
            case EnterYourNameViewController name:
                See("your name");
                Reached?.Invoke(Moment.Welcome);
                Deal("a name", [(Ledger.Called(name.Input!.Text), 1)], () => player.Press(window, nameof(name.SavePlayerName)));
                break;
            case QuestViewController { data: { IsInProgress: false } quest }:
                See($"{quest.Name} is done");
                if (player.Wait(2 * RestSeconds, () => Sight.Front != window)) return;  // a chapter's present opens over it
                player.Press(window, nameof(QuestViewController.OnDoneClicked));
                break;
            case MessageBoxViewController box:
                throw new Stuck($"The game says: {box.MessageInfo.messageText ?? box.MessageInfo.idMessageText}");
            case DailyBonusWindowController:
                See("the calendar");
                player.Press(window, nameof(DailyBonusWindowController.GetRewardClick));
                break;
            case CongratulationViewController level:
                (string, int)[] shown = [(Ledger.Coins, Sight.Number(level.CoinsLabel)), (Ledger.Energy, Sight.Number(level.EnergyLabel)), (Ledger.Crystals, Sight.Number(level.CrystallsLabel))];
                if (Ledger.RewardOf(level.Level).Take(shown.Length).Except(shown).Any()) throw new Stuck($"Level {level.Level} shows other rewards than it has.");
                Dismiss(window, $"level {level.Level}");
                break;
            case CampaignViewController { IsCampaignEnd: true }:
                See("the last chests");
                player.Press(window, nameof(CampaignViewController.OnCloseClick));
                var question = player.Await<MessageBoxViewController>();
                player.Click("to leave them", () => question.ButtonLeft.SceneObject, () => !window.Exists || !window.IsVisible);
                break;
            default:
                Dismiss(window, window switch
                {
                    BoughtWindowViewController => "a gift",
                    TutorialMessageWindow { StringID: var text } when Sight.Round is not null => $"{text[(text.LastIndexOf('_') + 1)..]} is explained",
                    _ => window.SceneObject.Name,
                });
                break;
        }
    }

    private void Dismiss(ViewController window, string screen)
    {
        See(screen);
        if (window.Exists && window.IsVisible) player.Press(window, Close);  // some go by themselves when they have been looked at long enough
    }

    /// <summary>Does something that the game saves at once, such as a purchase, and enters it in the ledger.</summary>
    private void Deal(string what, (string, int)[] entries, Action act)
    {
        ledger.Enter(what, entries);
        act();
        ledger?.Seal();  // none was begun when the chapter found its own way into the town
    }

    /// <summary>What the game gives of its own accord is entered in the same frame, before it can be saved.</summary>
    private void EnterRewards(ViewController window)
    {
        if (window is HOCompleteWindowViewController won) EnterWin(won.model);
        else if (window is CongratulationViewController) Reached?.Invoke(Moment.Level);
        else if (window is BoughtWindowViewController { ResourceOrigin: ResourceAnalytics.ItemType.Quest } chapter)
        {
            if (chapter.Items.TrueForAll(item => !ledger.Has(item.ItemName))) ledger.Enter("a chapter's present", chapter.Items.ConvertAll(static item => (item.ItemName, item.Count)));  // no chapter pays twice
            Reached?.Invoke(Moment.Chapter);
        }
        else if (window is BoughtWindowViewController { ResourceOrigin: ResourceAnalytics.ItemType.DailyBonus } present)
            ledger.Enter("the day's present", present.Items.ConvertAll(static item => (item.ItemName, item.Count)));
    }

    internal void LookAtOptions() => Dismiss(Open<OptionsViewController>(nameof(MainInterfaceViewController.OnOptionsClick)), "options");
    internal void LookAtAlbums() => Dismiss(Open<CollectionsView>(nameof(CollectionButton.OnCollectionsClick)), "albums");

    /// <summary>Opens the shop and buys a tool in it.</summary>
    internal void BuyTool()
    {
        var bag = Open<ShopWindowViewController>(nameof(MainInterfaceViewController.OnShopClick));
        See("bag");
        player.Press("the tools", () => bag.tabs.First(static tab => tab.Type == ItemModel.ItemType.HOTool).Button);  // it opens on what is new
        player.Wait(2 * RestSeconds);
        Buy(bag);
        Answer(until: static () => true, above: bag);
        Dismiss(bag, "bag with a new tool");
        Arrive();
    }

    private T Open<T>(string method) where T : ViewController
    {
        player.Press<MainInterfaceViewController>(method);
        return player.Await<T>();
    }

    /// <summary>One piece, for the fewest coins that the window asks.</summary>
    /// <param name="item">None when the offer's cell tells.</param>
    private void Buy(ViewController window, string? item = null)
    {
        BuyButton? offer = null;
        player.Until("something for coins", () => Sight.Calm && (offer = Sight.AllIn<BuyButton>(window)
            .Where(static b => b.coinIcon!.SceneObject.Active && Sight.Reach(b.SceneObject) is not null).MinBy(static b => Sight.Number(b.price))) is not null);
        for (var cell = offer!.Transform; item is null; cell = cell.Parent!) item = cell.SceneObject.GetBelow<ItemsListTemplate>()?.Model?.GetFullPath();
        var (price, before) = (Sight.Number(offer.price), Held(item));
        Afford(Ledger.Coins, price);
        Reached?.Invoke(Moment.Purchase);
        Deal("a purchase", [(Ledger.Coins, -price), (item, 1)], () =>
        {
            player.Click($"the price of {item}", () => offer.SceneObject, () => Held(item) != before || Sight.Front is ItemInfoWindowViewController);
            if (Held(item) != before) return;
            var card = player.Await<ItemInfoWindowViewController>();  // what is dear is sold there
            player.Click($"the price on the card of {item}", () => card.BuyButton?.SceneObject, () => Held(item) != before);
            player.Until("the card", static () => Sight.Calm);
            if (Sight.Front == card) player.Press(card, Close);  // with all that was needed, it has closed by itself
        });
    }

    private static int Held(string item) => PlayerController.Instance.Inventory.GetInventoryItem(item)?.Count ?? 0;

    /// <summary>The one thing that no player can do: a tour does not wait for energy or levels, nor save up.</summary>
    private void Afford(string resource, int price)
    {
        var missing = price - PlayerController.Instance.GetResourceValueByItem(resource);
        if (missing <= 0) return;
        ledger.Enter("the tour's own present", (resource, missing));
        PlayerController.Instance.AddResourceByItem(new InventoryModel.Item(resource, missing));
    }

    internal void ComeCloseToALevel() => Afford(Ledger.Experience, Ledger.Owner.Settings!.GetXPForLevel(Ledger.Owner.Level + 1) - 1);

    private HOPreviewWindowController GoTo(LocationModel place)
    {
        var building = MapController.FindMapSectorContainingLocation(place)!;
        if (PreviewOpens()) return player.Await<HOPreviewWindowController>();  // the game has led there
        if (place.GameType == GameType.MiniGame) return GoToBooth(building, place);
        if (building.LocationMenu is null) Knock(building);
        if (!PreviewOpens())
        {
            See(NameOf(building.Sector!));
            if (building.LocationMenu is not { Menu1.IsOpen: true }) Knock(building);  // another size of the window closes the ring
            var index = building.Sector!.LocationModels.FindIndex(link => link.Model == place);
            player.Click(place.Name, () => building.LocationMenu?.Buttons[index].SceneObject, PreviewOpens);
        }
        var preview = player.Await<HOPreviewWindowController>();
        return preview.LocationModel == place ? preview : throw new Stuck($"The way to {place.Name} has led to {preview.LocationModel?.Name}.");
    }

    private HOPreviewWindowController GoToBooth(MapSector fair, LocationModel place)
    {
        player.Until("the town at rest", static () => Sight.Calm && Sight.Front is null);
        player.Approach(fair.SceneObject);
        player.Click("the fair", () => fair.SceneObject, static () => Sight.Window<GameHouseViewController>() is not null);
        var booth = Sight.AllIn<GameHouseMiniGameItem>(player.Await<GameHouseViewController>()).First(booth => booth.Model == place);
        player.Press(place.Name, () => booth.GetBelow<Button>());
        return player.Await<HOPreviewWindowController>();
    }

    private static bool PreviewOpens() => Sight.Front is HOPreviewWindowController;

    /// <summary>Drags the town until a building is at hand, and clicks on it: its one place shows, or the ring of its places.</summary>
    private void Knock(MapSector building)
    {
        player.Until("the town at rest", () => Sight.Calm && Sight.Front is null && building.LocationMenu is null);
        player.Approach(building.SceneObject);
        player.Click(building.SectorName, () => building.SceneObject, () => PreviewOpens() || building.LocationMenu is not null);
        player.Until($"the ring of {building.SectorName}", () => PreviewOpens() || building.LocationMenu is { Menu1.IsOpen: true });
    }

    private static string NameOf(DataNode place) => LocalizationManager.GetLocalizedStringUseID(place.GetFullPath());
}
