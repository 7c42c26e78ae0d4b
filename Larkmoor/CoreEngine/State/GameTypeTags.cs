/*
 * Pairs classes of the game state with short, fixed words by a single run of calls to TypeTags,
 * and keeps no state of its own. The words matter wherever a declared type says too little:
 * DataNode holds its children as plain DataNode, and attachments lie in containers of object, so
 * the stored word has to tell which class to make. Design data, saves and the images from which
 * models are copied all depend on this, so Register has to run before the first of them is read or
 * written.
 */
namespace Larkmoor;

/// <summary>
/// The words by which saves and design data name classes. Players' files hold them, so a word once used stays, whatever becomes of the class.
/// Every model needs one, and whatever else lies in a slot for any object: stored values, attachments, boxed numbers, lists.
/// </summary>
internal static class GameTypeTags
{
    /// <summary>
    /// Each class and each word occurs once here, so a word leads back to one class. A renamed or
    /// moved class changes only the type argument; a new one takes a word that is not yet in use,
    /// as a second class under an old word would make stored data ambiguous.
    /// </summary>
    internal static void Register()
    {
        // CurrentGameState.Save adds both storages to the player's root, beside the changed
        // models, so these two words belong to the saves themselves and not only to design data.
        TypeTags.Register<GenericDataStorageModel>("Storage");
        TypeTags.Register<DynamicAttachmentsStorageModel>("Attachments");
        // One letter apart from "Texts" below, which names a bare list of strings and not a node.
        TypeTags.Register<SerializedDataNode>("Text");
        TypeTags.Register<TimerModel>("TimerNode");
        TypeTags.Register<SettingsModel>("AudioSettings");

        // Copies of models depend on these words too. Should a model fail to serialize, DataNode
        // logs it and keeps no image; CreateClone then gives null, and GetModel finds nothing at
        // that path.
        TypeTags.Register<GameSettingsModel>("GameSettings");
        TypeTags.Register<HOSettingsModel>("HOSettings");
        TypeTags.Register<HOWanderingFogSettings>("Fog");
        TypeTags.Register<TextOneWordSettings>("OneWordRounds");
        TypeTags.Register<HORedRewardSettings>("RedRewards");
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
        TypeTags.Register<ShopModel>("Shop");
        TypeTags.Register<RechargeSettingsModel>("ClothesCharging");
        TypeTags.Register<SmartOffersModel>("Offers");
        TypeTags.Register<CollectionModel>("Collection");
        TypeTags.Register<CraftModel>("Recipe");
        TypeTags.Register<DailyBonusModel>("DailyBonus");
        TypeTags.Register<ItemOfferSettingsModel>("RoundOffers");
        TypeTags.Register<AchievementsSettingsCounterModel>("Achievement");
        TypeTags.Register<AchievementsSettingsAmuletCounterModel>("AmuletAchievement");
        TypeTags.Register<AchievementsSettingsItemGroupCounterModel>("ItemAchievement");
        TypeTags.Register<AchievementsSettingsLocationCounterModel>("PlaceAchievement");
        TypeTags.Register<AchievementsSettingsLocationGUIModifierModel>("ListAchievement");
        TypeTags.Register<AchievementsSettingsLocationSceneModifierModel>("SceneAchievement");
        TypeTags.Register<AchievementsSettingsNPCCounterModel>("MonsterAchievement");
        TypeTags.Register<LocationModel>("Location");
        TypeTags.Register<AdsSettingsModel>("Ads");
        TypeTags.Register<CampaignModel>("ChestCampaign");
        TypeTags.Register<FriendsSettingsModel>("FriendsSettings");
        TypeTags.Register<HintBankSettingsModel>("HintPacks");
        TypeTags.Register<LayerListModel>("Layers");
        TypeTags.Register<LeaderboardSettingsModel>("Leaderboards");
        TypeTags.Register<MahjongSettingsModel>("Mahjong");
        TypeTags.Register<MiracleOfTheWorldModel>("Wonder");
        TypeTags.Register<NPCGeneratorSettingsModel>("Walkers");
        TypeTags.Register<NPCModel>("Character");
        TypeTags.Register<NPCTypeModel>("MonsterGroup");
        TypeTags.Register<OwlSettingsModel>("OwlTower");
        TypeTags.Register<PlayerRoomDailyBonusSettings>("RoomBonus");
        TypeTags.Register<PlayerRoomItemModel>("Furniture");
        TypeTags.Register<PlayerRoomModel>("Room");
        TypeTags.Register<PlayerRoomSlotModel>("Slot");
        TypeTags.Register<PushSettingsModel>("Reminders");
        TypeTags.Register<RoadCampaignModel>("RoadCampaign");
        TypeTags.Register<SectorModel>("Sector");
        TypeTags.Register<SnowballCampaignModel>("SnowballCampaign");
        TypeTags.Register<SquirrelCampaignModel>("SquirrelCampaign");
        TypeTags.Register<TournamentSettingsModel>("Tournaments");
        TypeTags.Register<TutorialStageModel>("TutorialStage");
        TypeTags.Register<QuestsChainModel>("QuestChain");
        TypeTags.Register<PlayerInfoModel>("Player");
        TypeTags.Register<PlayerSettingsModel>("PlayerSettings");
        TypeTags.Register<WindowPrioritySettingsModel>("WindowPriorities");

        TypeTags.Register<EnergyCondition>("LowEnergy");
        // Its nested data class has a separate word, "Shows", further down. The two name different
        // objects, and one does not stand in for the other.
        TypeTags.Register<FrequencyCondition>("Frequency");
        TypeTags.Register<HOModeCondition>("RoundMode");
        TypeTags.Register<LevelCondition>("MinLevel");
        TypeTags.Register<LocationCondition>("InPlace");
        TypeTags.Register<MiniGameTypeCondition>("InMiniGame");
        TypeTags.Register<MoneyCondition>("Money");
        TypeTags.Register<SceneAnomaliesCondition>("OddScene");
        TypeTags.Register<TextAnomaliesCondition>("OddTexts");

        // Each closed generic type needs its own line: GenericData<int> does not cover
        // GenericData<long>. A bare int 5 in an object slot comes back as a long, so a test for
        // int fails; inside GenericData<int> it stays an int. Words in this group also stand in
        // the assembly attributes beside GenericData, and the two places have to agree.
        TypeTags.Register<GenericData<bool>>("Flag");
        TypeTags.Register<GenericData<int>>("Int");
        TypeTags.Register<GenericData<long>>("Long");
        TypeTags.Register<GenericData<float>>("Float");
        TypeTags.Register<GenericData<List<int>>>("Ints");
        TypeTags.Register<GenericData<SmartOffersModel.SmartOffer.OfferState>>("OfferState");
        // Its Data is again a slot for any object, so the wrapper's word does not keep the type of
        // a bare number inside.
        TypeTags.Register<GenericData<object>>("Any");
        // The list itself, while "Ints" above is a GenericData around such a list. Code that casts
        // to one gets null from the other.
        TypeTags.Register<List<int>>("Numbers");
        TypeTags.Register<List<string>>("Texts");

        // Attachments fail quietly when a word leads to another class: GetSafeDynamicModelData
        // sees the cast give null, removes the stored object and attaches a new one, and the
        // player's values are gone.
        TypeTags.Register<HOData>("HOData");
        TypeTags.Register<HOStatisticsData>("HOStatistics");
        TypeTags.Register<GenericData<Dictionary<string, int>>>("Counts");
        TypeTags.Register<Drops>("Drops");
        TypeTags.Register<GamePlayingStatsData>("PlayStatistics");
        TypeTags.Register<AdditionalAnalyticsData>("AnalyticsTimes");
        TypeTags.Register<InventoryWatcher>("NewItems");
        TypeTags.Register<CollectionsWatcher>("NewCollections");
        TypeTags.Register<AchievementsWatcher>("NewAchievements");
        TypeTags.Register<AvatarImageData>("AvatarPicture");
        TypeTags.Register<AvatarImageSmallData>("SmallAvatarPicture");
        TypeTags.Register<CampaignModelData>("ChestCampaignData");
        TypeTags.Register<LeaderboardPresentData>("LeaderboardData");
        TypeTags.Register<LocationData>("LocationData");
        TypeTags.Register<MiracleOfTheWorldData>("WonderData");
        TypeTags.Register<NPCData>("Monsters");
        TypeTags.Register<OwlSettingsData>("OwlTowerData");
        TypeTags.Register<PlayerRoomData>("RoomData");
        TypeTags.Register<PlayerRoomItemData>("FurnitureData");
        TypeTags.Register<RoadSettingsData>("RoadCampaignData");
        TypeTags.Register<TournamentSettingsModel.BadgesRewardData>("BadgeChests");
        TypeTags.Register<TutorialStageData>("TutorialStageData");
        TypeTags.Register<ItemModelData>("ItemCounters");
        TypeTags.Register<AchieveCounterData>("AchievementCount");
        TypeTags.Register<AchieveEnergySpentData>("AchievementEnergy");
        TypeTags.Register<AchievePlayerLevelData>("AchievementLevel");
        TypeTags.Register<CollectionData>("CollectionData");
        TypeTags.Register<FrequencyCondition.FrequencyConditionGenericData>("Shows");
        TypeTags.Register<SmartOffersData>("OffersData");
        TypeTags.Register<PlayerInfoModifiers>("Amulets");
        TypeTags.Register<CameraState>("CameraState");
        TypeTags.Register<SaveFlag>("SaveFlag");
        TypeTags.Register<SaveCorrector.CorrectedFlag>("Corrected");
        // The word names the whole list; its type argument gives the class of the elements.
        TypeTags.Register<List<LarkmoorGameSettings.AppVersion>>("Versions");
        TypeTags.Register<List<Timer>>("Timers");
        // DataNode.GetLinkedTimer casts the attachment to this class. Read back as anything else,
        // the link counts as absent, even while its timer runs.
        TypeTags.Register<TimerLinkData>("TimerLink");
    }
}
