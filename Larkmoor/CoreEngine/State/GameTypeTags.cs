namespace Larkmoor;

/// <summary>
/// The words by which saves and design data name classes. Players' files hold them, so a word once used stays, whatever becomes of the class.
/// Every model needs one, and whatever else lies in a slot for any object: stored values, attachments, boxed numbers, lists.
/// </summary>
internal static class GameTypeTags
{
    internal static void Register()
    {
        TypeTags.Register<GenericDataStorageModel>("Storage");
        TypeTags.Register<DynamicAttachmentsStorageModel>("Attachments");
        TypeTags.Register<SerializedDataNode>("Text");
        TypeTags.Register<TimerModel>("TimerNode");
        TypeTags.Register<SettingsModel>("AudioSettings");

        TypeTags.Register<GameSettingsModel>("GameSettings");
        TypeTags.Register<HOSettingsModel>("HOSettings");
        TypeTags.Register<InventoryModel>("Inventory");
        TypeTags.Register<ItemModel>("Item");
        TypeTags.Register<ClothingItemModel>("Clothing");
        TypeTags.Register<EnergyItemModel>("Drink");
        TypeTags.Register<ItemPackModel>("Pack");
        TypeTags.Register<ScratchCardItemModel>("ScratchCard");
        TypeTags.Register<ChatStickerModel>("Sticker");
        TypeTags.Register<CoefficientAmuletModel>("FactorAmulet");
        TypeTags.Register<FlagAmuletModel>("RuleAmulet");
        TypeTags.Register<LocationNeededItemAmuletModel>("PlaceAmulet");
        TypeTags.Register<ShopPriceAmuletModel>("PriceAmulet");
        TypeTags.Register<LocationModel>("Location");
        TypeTags.Register<PlayerInfoModel>("Player");
        TypeTags.Register<PlayerSettingsModel>("PlayerSettings");
        TypeTags.Register<WindowPrioritySettingsModel>("WindowPriorities");

        TypeTags.Register<GenericData<bool>>("Flag");
        TypeTags.Register<GenericData<int>>("Int");
        TypeTags.Register<GenericData<long>>("Long");
        TypeTags.Register<GenericData<float>>("Float");
        TypeTags.Register<GenericData<List<int>>>("Ints");
        TypeTags.Register<GenericData<object>>("Any");
        TypeTags.Register<List<string>>("Texts");

        TypeTags.Register<HOData>("HOData");
        TypeTags.Register<HOStatisticsData>("HOStatistics");
        TypeTags.Register<ItemModelData>("ItemCounters");
        TypeTags.Register<PlayerInfoModifiers>("Amulets");
        TypeTags.Register<SaveFlag>("SaveFlag");
        TypeTags.Register<SaveCorrector.CorrectedFlag>("Corrected");
        TypeTags.Register<List<LarkmoorGameSettings.AppVersion>>("Versions");
        TypeTags.Register<List<Timer>>("Timers");
        TypeTags.Register<TimerLinkData>("TimerLink");
    }
}
