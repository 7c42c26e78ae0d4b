/*
 * Builds the entries of four tabs of TownData: items, the player's means, places with all that
 * belongs to them, and offers with achievements. The models are read when TownData enumerates a
 * page, but notes, values and texts are mostly functions that read the game again at each refresh.
 * The actions work directly on the player's live data, so what they change stays after the window
 * is closed. Held and Give hide whether an item lies in the bag or is a resource of the player.
 */
using System.Globalization;
using System.Reflection;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;
using static Larkmoor.Utilities.TownEntry;

namespace Larkmoor.Utilities;

/// <summary>The pages of the town's data.</summary>
internal static class TownPages
{
    private static PlayerController Controller => PlayerController.Instance;
    private static PlayerInfoModel Player => Controller.PlayerInfo;
    private static CurrentGameState State => CurrentGameState.Instance;

    /// <summary>
    /// The functions look the item up again at each refresh, so a row shows a new count without the
    /// page being read anew. A needed level of 1 or less and a maximum of 0 are left out of the
    /// text.
    /// </summary>
    public static IEnumerable<TownEntry> Items() => State.GetAllModelsInGroup<ItemModel>("Items").Select(static item => Of(item, () => $"{item.Type}, {Price(item)}", () => Held(item).ToString()) with
    {
        Text = () => $"""
            {TextOf(item.DescriptionID)}

            {item.GetFullPath()}
            {item.Type}, {Price(item)}{(item.NeededLevel > 1 ? $", from level {item.NeededLevel}" : "")}
            In the bag: {Held(item)}{(item.MaxCountInInventory > 0 ? $" of {item.MaxCountInInventory}" : "")}
            """ + More(item),
        Actions =
        [
            ("Add 1", () => Give(item, 1)), ("Add 10", () => Give(item, 10)),
            ("Remove 1", () => Give(item, -1)), ("Remove all", () => Controller.Inventory.RemoveInventoryItem(item, -1, ResourceAnalytics.ItemSpentType.Other)),
            .. Special(item),
        ],
    });

    /// <summary>
    /// Items that stand for a resource are counted by the player's controller and not in the bag.
    /// An item that the bag does not have counts as 0.
    /// </summary>
    private static int Held(ItemModel item) =>
        PlayerController.IsItemResource(item.GetFullPath()) ? Controller.GetResourceValueByItem(item.GetFullPath()) : Controller.Inventory.GetInventoryItem(item.GetFullPath())?.Count ?? 0;

    /// <summary>
    /// A negative count takes away, which "Remove 1" relies on. WonderOf also gives its materials
    /// through here, so that resources among them reach the right place.
    /// </summary>
    private static void Give(ItemModel item, int count)
    {
        if (PlayerController.IsItemResource(item.GetFullPath())) Controller.AddResourceByItem(new InventoryModel.Item(item, count));
        else Controller.Inventory.AddInventoryItem(item, count, false);
    }

    /// <summary>
    /// Three cases: what cannot be bought is "not sold", a price of 0 shows the name of the
    /// resource alone, and any other price shows the number before it.
    /// </summary>
    private static string Price(ItemModel item) => item.CanBeBought() ? item.Price == 0 ? item.PriceResource.ToString() : $"{item.Price} {item.PriceResource}" : "not sold";

    /// <summary>
    /// The first case that fits wins. Clothing without an effect passes its case by and ends with
    /// the empty text. The charge is divided by 1000 because TimeOf takes seconds: 90000 becomes 90
    /// and reads "1 min 30 s". The percent format multiplies by 100, so 0.05 reads 5%.
    /// </summary>
    private static string More(ItemModel item) => item switch
    {
        AmuletItemModel amulet => $"\nWorks for {TimeOf(amulet.LifeTime)}" + (Controller.Modifiers.GetModifier(amulet)?.LifeTimer is { } timer ? $", {TimeOf(timer.RemainingTimeSec)} left" : ""),
        ClothingItemModel clothing when clothing.HasEffect => $"\nCoins +{clothing.MoneyInc:0%}, experience +{clothing.ExpInc:0%}, energy -{clothing.EnergyDec:0%}"
            + (clothing.Charged ? $", charged for {TimeOf(clothing.TimeTillChargeEnd / 1000f)}" : ", not charged"),
        ItemPackModel pack => $"\nIn it: {ListOf(pack.ItemsList)}",
        ScratchCardItemModel card => $"\nUnder it: {ListOf(card.UniqItems)}",
        EnergyItemModel drink => $"\nEnergy +{drink.Energy}",
        _ => "",
    };

    /// <summary>
    /// Clothing is asked for first, so it gets "Wear" and "Take off" even if it is also Usable, and
    /// then no "Use". "Charge" is added for clothing with an effect.
    /// </summary>
    private static (string, Action)[] Special(ItemModel item) => item switch
    {
        ClothingItemModel clothing =>
        [
            ("Wear", () => Player.SetDressed(clothing.Type, clothing.GetFullPath())), ("Take off", () => Player.SetUnDressed(clothing.Type, clothing.GetFullPath())),
            .. clothing.HasEffect ? [("Charge", () => ClothRechargeController.Recharge(clothing, 3_600_000, true))] : Array.Empty<(string, Action)>(),
        ],
        { Usable: true } => [("Use", () => item.Use())],
        _ => [],
    };

    /// <summary>
    /// Yields the lines in the order shown: balances, level and avatar, the slots for clothes, the
    /// working amulets, and last the factors that amulets and the like change.
    /// </summary>
    public static IEnumerable<TownEntry> PlayersMeans()
    {
        yield return Balance("Experience", "experience", static () => Player.Experience, static value => Player.Experience = value, 50, 500, 5000);
        yield return new TownEntry("Level", static () => $"the next one at {Player.Settings!.GetXPForLevel(Player.Level + 1)}", static () => Player.Level.ToString()) { Sprite = "trophy" };
        // Balance leaves the note empty; here it is replaced by the present maximum and the energy
        // spent so far.
        yield return Balance("Energy", "energy", static () => Player.Energy, static value => Player.Energy = value, -10, 10, 100) with
        {
            Note = static () => $"of {Player.GetCurrentMaxEnergy()}; {Player.EnergySpent} spent so far",
        };
        yield return Balance("Coins", "coins", static () => Player.Coins, static value => Player.Coins = value, -100, 100, 1000);
        yield return Balance("Crystals", "crystals", static () => Player.Crystals, static value => Player.Crystals = value, -10, 10, 100);
        yield return Balance("Coupons", "coupons", static () => Player.Coupons, static value => Player.Coupons = value, -1, 1, 10);
        yield return new TownEntry("Avatar", static () => "who wears the clothes below", static () => Player.Avatar.ToString())
        {
            Sprite = "backpack",
            Actions = [.. Enum.GetValues<PlayerInfoModel.AvatarType>().Select(static avatar => (avatar.ToString(), (Action)(() => Player.Avatar = avatar)))],
        };
        // The title is the slot's name without its first word: "AvatarHair" becomes "Hair". Each
        // round has its own slot, so the functions of one line do not see that of the next.
        foreach (var (slot, sprite) in new[] { (ItemModel.ItemType.AvatarHair, "ribbon-bow"), (ItemModel.ItemType.AvatarHat, "top-hat"), (ItemModel.ItemType.AvatarTop, "shirt-and-tie"),
            (ItemModel.ItemType.AvatarBottom, "jeans"), (ItemModel.ItemType.AvatarBoots, "red-boot"), (ItemModel.ItemType.AvatarAccessory, "glasses") })
            yield return new TownEntry(slot.ToString()["Avatar".Length..], () => string.Join(", ", Player.GetDressed(slot).Select(static path => NameOf(State.GetModel(path)))),
                () => Player.GetDressed(slot).Count.ToString()) { Collection = "pictures/clothing", Sprite = sprite };
        // The copy keeps the loop going if the list changes between two yields. There is a line
        // for each amulet that works now; when the number of modifiers changes, TownData reads the
        // page anew and the lines follow.
        foreach (var modifier in Controller.Modifiers.modifiers.ToArray())
            if (modifier.Model is { } amulet)
                yield return Of(amulet, static () => "works", () => modifier.LifeTimer is { } timer ? TimeOf(timer.RemainingTimeSec) : "") with
                {
                    Marked = static () => true,
                    Text = () => TextOf(amulet.DescriptionID),
                    Actions = [("End it", () => Controller.Modifiers.CancelAmulet(modifier.AmuletName))],
                };
        foreach (var factor in Factors()) yield return factor;
    }

    /// <summary>
    /// The step is added to the value at the time of the click, not to the one at which the line
    /// was made. The two-part format gives rises a plus sign: 50 reads "+50" and -10 reads "-10".
    /// </summary>
    private static TownEntry Balance(string name, string sprite, Func<int> get, Action<int> set, params int[] steps) => new(name, static () => "", () => get().ToText())
    {
        Sprite = sprite,
        Actions = [.. steps.Select(step => (step.ToString("+0;-0", CultureInfo.InvariantCulture), (Action)(() => set(get() + step))))],
    };

    /// <summary>
    /// Compares each public static field of GlobalModifiers with its value after a reset.
    /// </summary>
    private static IEnumerable<TownEntry> Factors()
    {
        var fields = typeof(GlobalModifiers).GetFields(BindingFlags.Public | BindingFlags.Static);
        // The order matters. Reset brings the usual values, ToDictionary notes them at once, and
        // CalcCoefficients puts the player's own back. Without the last call the game would go on
        // with the reset factors; if the values were noted after it, no line would ever be marked.
        Controller.Modifiers.Reset();
        var usual = fields.ToDictionary(static field => field, ValueOf);
        Controller.Modifiers.CalcCoefficients();
        return fields.Select(field => new TownEntry(field.Name, () => ValueOf(field) == usual[field] ? "" : $"usually {usual[field]}", () => ValueOf(field))
        {
            Sprite = "gear",
            Marked = () => ValueOf(field) != usual[field],
        });
    }

    /// <summary>
    /// Gives text, which Factors also compares, so two numbers that agree to three decimals count
    /// as equal: 1.0004 and 1 both read "1". The highest int reads "any", other ints fall through
    /// to the last case, and a map lists its keys with their values.
    /// </summary>
    private static string ValueOf(FieldInfo factor) => factor.GetValue(null) switch
    {
        float number => number.ToString("0.###", CultureInfo.InvariantCulture),
        int.MaxValue => "any",
        System.Collections.IDictionary map => map.Count == 0 ? "none" : string.Join(", ", map.Keys.Cast<object>().Select(key => string.Create(CultureInfo.InvariantCulture, $"{key} {map[key]}"))),
        var other => other!.ToString()!,
    };

    /// <summary>
    /// The groups follow one another in this order in the list, each made by its own method below.
    /// </summary>
    public static IEnumerable<TownEntry> Places() =>
    [
        .. State.GetAllModelsInGroup<SectorModel>("Map").SelectMany(static sector => sector.LocationModels.Select(link => PlaceOf(sector, link.Model!))),
        .. State.GetAllModelsInGroup<NPCModel>("NPC").Where(static somebody => somebody.Name != "Avatar").Select(CharacterOf),  // players have a page of their own
        .. State.GetAllModelsInGroup<MiracleOfTheWorldModel>(MiracleOfTheWorldModel.MiraclesGroupName).Select(WonderOf),
        .. State.GetAllModelsInGroup<CraftModel>("Craft").Select(RecipeOf),
        .. State.GetAllModelsInGroup<CollectionModel>("Collections").Select(CollectionOf),
        .. State.GetAllModelsInGroup<PlayerRoomModel>("PlayerRooms").Select(RoomOf),
    ];

    /// <summary>
    /// The rewards are shown with the present global factors: 40 coins at a factor of 1.5 read 60.
    /// Which actions there are depends on the kind of place: a room of the player's gets "Locked",
    /// and a mini-game gets one "Play" for each skill level, which passes that level's points to
    /// PlayAt.
    /// </summary>
    private static TownEntry PlaceOf(SectorModel sector, LocationModel place) => new(NameOf(place), () => $"{NameOf(sector)}, from level {place.NeededLevel}", () => $"{place.GetCurrentSkillLevel().Stars} stars")
    {
        Collection = "GUI_Locations",
        Sprite = place.Name,
        Text = () => $"""
            {TextOf(place.GetDefaultLocalizationID() + ".Description")}

            A visit costs {UniversalController.GetLocationEnergyCost(place)} energy and pays
            {string.Join('\n', place.GetLocationLevelsSettings().LocLevels.Select(static level =>
                $"{level.Level} stars: {level.Coins * GlobalModifiers.HOCoinsReward:0} coins, {level.Experience * GlobalModifiers.HOXPReward:0} experience"))}
            Mastery: {place.HOData.Points}
            """,
        Actions =
        [
            ("+400", () => place.HOData.Points += 400), ("+4000", () => place.HOData.Points += 4000), ("Forget", () => place.HOData.Points = 0),
            .. place.GameType == GameType.PlayerRoom ? [("Locked", () => Lock(place))] : Array.Empty<(string, Action)>(),
            .. place.GameType != GameType.MiniGame ? [] : UniversalController.Instance.HOSettings.SkillLevels.Select(level => ($"Play {level.Stars}", (Action)(() => PlayAt(place, level.Points)))),
        ],
    };

    /// <summary>Shows a room of the player's house as one that still asks for a key.</summary>
    private static void Lock(LocationModel room)
    {
        // A room that already asks for something keeps it; otherwise a golden key is added. This
        // goes into the room's live data, so it remains after the window is closed.
        if (room.LocationData.GetItemsNeeded().Count == 0) room.LocationData.AddItemNeeded(new InventoryModel.Item("Items.Keys.GoldenKey", 1));
        TownData.Toggle();
        InstancesManager.WindowsManager.CreateWindow(new UnlockPlayerHouseWindowStarter(room))?.View?.Show();
    }

    /// <summary>Begins a mini-game at once, as for a player with so many points.</summary>
    private static void PlayAt(LocationModel place, int points)
    {
        // The points are set before the place is mounted and launched, so that the game begins
        // with them. They replace the place's mastery for good, and the board gives way only if
        // the launch succeeds.
        place.HOData.Points = points;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        if (UniversalController.Instance.LaunchScene(false)) TownData.Toggle();
    }

    /// <summary>
    /// Makes an entry with the greeting for anybody, and returns it as it is for friends. For the
    /// others a second step replaces the text and adds the actions of a fight.
    /// </summary>
    private static TownEntry CharacterOf(NPCModel npc)
    {
        var entry = new TownEntry(NameOf(npc), () => npc.Type == NPCModel.NPCType.Friend ? "lives here" : $"{NameOf(npc.TypeModel)}, from level {npc.NeededLevel}", () => npc.Type == NPCModel.NPCType.Friend ? "" : $"level {npc.GetLevel()}")
        {
            Collection = "faces",
            Sprite = npc.Name,
            Text = () => $"{TextOf(npc.GetDefaultLocalizationID() + ".Description")}\n\n“{TextOf(npc.HelloTextID)}”",
        };
        if (npc.Type == NPCModel.NPCType.Friend) return entry;
        // Fetched once and held by the text and the actions together, so a change of Total by a
        // button shows at the next refresh.
        var kills = NPCGenerator.Instance.npcData.GetMonsterKillCount(npc.GetFullPath());
        return entry with
        {
            Text = () => $"""
                {TextOf(npc.GetDefaultLocalizationID() + ".Description")}

                Beaten {kills.Total} times: level {npc.GetLevel()}
                It takes {npc.NeededEnergy} energy, {ListOf(npc.ItemsNeeded)}
                It pays {npc.CoinsReward} coins, {npc.ExperienceReward} experience, {ListOf(npc.ItemsReward)}
                and perhaps {ListOf(npc.AdditionalItemsReward)}
                """,
            Actions = [("Fight", () => Fight(npc)), ("Beat it", () => kills.Total++), ("10 times", () => kills.Total += 10), ("Forget", () => kills.Total = 0)],
        };
    }

    /// <summary>Begins a fight that costs nothing. The monster comes to town for it, if it is not there.</summary>
    private static void Fight(NPCModel monster)
    {
        // GetData gives null for a monster that has no state in town, and then a new one is made
        // for the battle. The board is toggled only if the battle starts.
        if (MapController.Instance.StartMonsterBattle(NPCGenerator.Instance.GetData(monster.GetFullPath()) ?? NPCGenerator.Instance.CreateNewState(monster, ""))) TownData.Toggle();
    }

    /// <summary>
    /// Levels are counted from 1 in the text but from 0 in the list, hence i + 1. A single result
    /// is put into a list of one so that ListOf can name it. "Materials" gives what NextItems asks
    /// for, and "Finish" stops the production timer and does nothing if there is none.
    /// </summary>
    private static TownEntry WonderOf(MiracleOfTheWorldModel wonder) => new(TextOf(wonder.NameID), static () => "a wonder", () => wonder.WasBuild ? $"level {wonder.Data!.CurrentLevel}" : "not built")
    {
        Collection = wonder.SpriteCollectionName,
        Sprite = wonder.SpriteName,
        Text = () => $"{TextOf(wonder.BuildDescriptionID)}\n\nBuilt of {ListOf(wonder.ItemsNeeded)}\n" + string.Join('\n', wonder.UpgradeLevels.Select(static (level, i) =>
            $"Level {i + 1}: {ListOf([level.ProductionResult])} in {TimeOf(level.ProductionTime)}{(level.ItemsNeeded.Count > 0 ? $", for {ListOf(level.ItemsNeeded)}" : "")}")),
        Actions = [("Materials", () => wonder.NextItems.ForEach(static item => Give(item.Model!, item.Count))), ("Finish", () => wonder.GetLinkedTimer(wonder.ProductionTimerName)?.Stop(true))],
    };

    /// <summary>
    /// Title and picture are those of the item that comes out, so the recipe is found under that
    /// item's name; the note tells it from the item itself.
    /// </summary>
    private static TownEntry RecipeOf(CraftModel recipe) => Of(recipe.ItemReward.Model!, static () => "a recipe", () => TimeOf(recipe.Time)) with
    {
        Text = () => $"{ListOf(recipe.ItemsNeeded)}\nbecome {ListOf([recipe.ItemReward])}\nin {TimeOf(recipe.Time)}, or at once for {recipe.SpeedUpPrice} {recipe.SpeedUpPriceType}",
    };

    /// <summary>
    /// "Get all" adds both the needed and the additional items, each in its full count, without
    /// looking at what the bag already holds. The other two actions set the counter and hand out no
    /// items here.
    /// </summary>
    private static TownEntry CollectionOf(CollectionModel collection) => new(NameOf(collection), static () => "a collection", () => $"{collection.CollectCount} times")
    {
        Collection = "GUI_Collections",
        Sprite = collection.Name,
        Marked = collection.IsReady,
        Text = () => $"{TextOf(collection.GetDefaultLocalizationID() + ".Description")}\n\n{ListOf(collection.ItemsNeeded)}\nand {ListOf(collection.AdditionalItemsNeeded)}\n" +
            $"become {ListOf([collection.ItemReward, collection.AdditionalItemReward])}, {collection.CoinsReward} coins and {collection.ExperienceReward} experience",
        Actions =
        [
            ("Get all", () => { foreach (var item in collection.ItemsNeeded.Concat(collection.AdditionalItemsNeeded)) Controller.Inventory.AddInventoryItem(item.ItemName, item.Count, false); }),
            ("Once more", () => collection.CollectCount++), ("Forget", () => collection.CollectCount = 0),
        ],
    };

    /// <summary>
    /// The nested data gives the slots, and each is then fetched from the state by its full path,
    /// so the text reads what that model holds. An empty path of the active item means that nothing
    /// stands in the slot.
    /// </summary>
    private static TownEntry RoomOf(PlayerRoomModel room) => new(NameOf(room), () => $"{room.NestedData.Count} slots", () => $"{room.Data.Rating} of {room.MaxRating}")
    {
        Sprite = "padlock",
        Text = () => string.Join('\n', room.NestedData.Values.OfType<PlayerRoomSlotModel>().Select(static slot => State.GetModel<PlayerRoomSlotModel>(slot.GetFullPath())!)
            .Select(static slot => $"{NameOf(slot)}: {(slot.ActiveItemPath == "" ? "empty" : NameOf(State.GetModel(slot.ActiveItemPath)))}, {slot.ItemsCount} to choose from")),
    };

    /// <summary>
    /// Yields the clock first, then the offers, the daily bonuses by weeks, and the achievements.
    /// </summary>
    public static IEnumerable<TownEntry> Offers()
    {
        // The clock moves by whole hours, and the last step, 168, is a week. The other lines of
        // this page show times that can be tried out with it.
        yield return new TownEntry("Clock", static () => "can only be put forward", static () => TimeService.CurSystemTimeDT.ToString("d MMM HH:mm", TimeService.DefaultCulture))
        {
            Sprite = "clock",
            Actions = [.. new[] { 1, 8, 24, 168 }.Select(static hours => ($"+{hours} h", (Action)(() => TimeService.PutForward(TimeSpan.FromHours(hours)))))],
        };
        var chain = State.GetModel<SmartOffersModel>(SmartOffersModel.Path)!;
        // The value is the time left of the offer's own timer or, without one, of the delay timer.
        // With neither it stays empty.
        foreach (var offer in chain.SmartOffers)
            yield return new TownEntry(TextOf(offer.NameID), () => $"shown {offer.Counter} times, {offer.State}", () => (offer.LifeTimer ?? offer.DelayTimer) is { } timer ? TimeOf(timer.RemainingTimeSec) : "")
            {
                // A MaxShowCount of 0 means that there is no limit. "Take it" exists once for each
                // pack: it puts the pack into the bag and then closes the offer as taken, with the
                // pack's name, while "Pass" closes it as not taken.
                Collection = offer.SpriteCollectionName,
                Sprite = offer.SpriteName,
                Marked = () => offer.IsVisible,
                Text = () => $"""
                    {TextOf(offer.NameID + ".Description")}

                    {string.Join('\n', offer.Packs.Select(static pack => $"{NameOf(pack.Pack.Model)}: {ListOf((pack.Pack.Model as ItemPackModel)?.ItemsList ?? [])}"))}
                    {offer.LifeTime} hours long, {(offer.MaxShowCount == 0 ? "any number of times" : $"{offer.MaxShowCount} times at most")}
                    The chain goes on with {(chain.Data.NextOffer == "" ? "nothing" : chain.Data.NextOffer)}
                    """,
                Actions =
                [
                    ("Start", () => offer.InitTimers()), ("Pass", () => offer.CloseOffer(false, "")),
                    .. offer.Packs.Select(pack => ("Take it", (Action)(() => { Controller.Inventory.AddInventoryItem(pack.Pack.ItemName, 1, true); offer.CloseOffer(true, pack.Pack.ItemName); }))),
                ],
            };

        // One line for each week, six in all, which makes 42 days.
        const int Week = 7, Weeks = 6;
        var bonuses = State.GetModel<DailyBonusModel>(DailyBonusModel.Path)!;
        for (var i = 0; i < Weeks; i++)
        {
            // Declared inside the loop, so the text of each line keeps its own week. The title
            // takes the first and the last day, so a week must not be empty.
            var days = bonuses.GetDaysList(i, Week);
            yield return new TownEntry($"Days {days[0].Day} to {days[^1].Day}", static () => "for coming back", static () => "")
            {
                Sprite = "gift",
                Text = () => string.Join('\n', days.Select(static day => $"Day {day.Day}: {ListOf([day.Item])}")),
            };
        }
        foreach (var achievement in State.GetAllModelsInGroup<AchievementsSettingsBaseModel>(AchievementsController.AchievementsGroup)) yield return AchievementOf(achievement);
    }

    /// <summary>
    /// Shows how far an achievement has come and lets developers push it on. The buttons that count
    /// up exist where the data is an AchieveCounterData; the others get just "Take star".
    /// </summary>
    private static TownEntry AchievementOf(AchievementsSettingsBaseModel achievement)
    {
        var (data, stars) = (achievement.GetData(), achievement.AchieveStars);
        // Star is the index of the next star and also the number of those taken. Once all are
        // taken it lies past the end, and Min holds the index at the last: with 3 stars and Star
        // at 3, star 2 counted from 0 gives the goal.
        return new TownEntry(TextOf(achievement.NameID), () => data.WasShown ? $"star {data.Star + 1} announced" : $"{data.GetValue()} of {stars[Math.Min(data.Star, stars.Count - 1)].AchieveValue}", () => $"{data.Star} of {stars.Count}")
        {
            Collection = achievement.SpriteCollectionName,
            Sprite = achievement.SpriteName,
            Marked = () => data.WasShown,
            Text = () => $"{achievement.GetAchieveDescription()}\n\n" + string.Join('\n', stars.Select((star, i) => $"{star.AchieveValue} ({data.GetProgress(i):0}%): {ListOf(star.ItemsReward)}")),
            Actions =
            [
                .. data is AchieveCounterData counter ? [("+1", () => counter.AddValue(1).Update()), ("+10", () => counter.AddValue(10).Update()), ("+100", () => counter.AddValue(100).Update())] : Array.Empty<(string, Action)>(),
                ("Take star", () =>
                {
                    // Nothing happens unless the present star is done and there is still one to
                    // take, so the index below stays within the list.
                    if (!data.IsCurrentStarDone() || data.Star >= stars.Count) return;
                    // The items are read and given before GetCurrentReward and Update run, so they
                    // are those of the star at which Star stood when the button was clicked.
                    foreach (var item in stars[data.Star].ItemsReward) DropController.Instance.AddAndShowDrop(item.ItemName, item.Count, ResourceAnalytics.ItemType.Achieve, achievement.Name, false);
                    data.GetCurrentReward();
                    data.Update();
                }),
            ],
        };
    }
}
